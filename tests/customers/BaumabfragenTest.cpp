/*
 * Opens the nodes of a tree one after another and compares the children that a loader fetches from
 * a fresh office's database: customers and staff in one test, documents in the other. A parent
 * must be opened before its child, since the child's node comes into being when the loader runs.
 */
#include "customers/Baumabfragen.h"

#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"

class BaumabfragenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void groupsCustomers();
    void groupsDocuments();
};

void BaumabfragenTest::groupsCustomers() {
    WorkingOffice office;
    for (const char* row : {"'Anton','68165'", "'abel','68309'", "'A','50678'", "'A. Meyer',Null",
                            "'O''Neill',''", "'_Bau','1010'", "Null,'99999'"})
        office.run(QString("Insert into Adressen (Suchname,PLZ) values (%1)").arg(row));
    for (const char* row : {"'Weber','WB','4711'", "'Kurz',Null,'4712'", "'Innendienst','ID',Null"})
        office.run(
            QString("Insert into Mitarbeiter (Suchname,Signatur,Konto_Provision) values (%1)").arg(row));

    Tree tree;
    for (const char* root : {"K", "P", "V", "Kroot"})
        tree.add({.key = root, .text = root, .openable = true});
    tree.setLoader({}, [](const TreeNode& node) { return Adressgruppen(node); });
    const auto open = [&](const char* key) {
        tree.setOpen(key, true);
        return treeText(tree, key);
    };
    QCOMPARE(open("K"), "K_:_+|KA:A+|KO:O+");
    // Names are grouped without regard to case: 'abel' is found under A as Kab. The name 'A' has
    // no second letter and gets the key KA., which leaves KA.. for 'A. Meyer'.
    QCOMPARE(open("KA"), "KA.:A|KA..:A.|Kab:AB|KAn:AN");
    QCOMPARE(tree.node("KA..").tag, "A.");
    QCOMPARE(open("KO"), "KO':O'");
    QCOMPARE(open("K_"), "K_B:_B");
    QCOMPARE(open("KAn"), "");
    // A Null or empty postcode leads to no group, while the customer without a name still counts
    // here, under 9.
    QCOMPARE(open("P"), "P1:BEREICH: 1+|P5:BEREICH: 5+|P6:BEREICH: 6+|P9:BEREICH: 9+");
    QCOMPARE(open("P6"), "P681:PLZ: 681..|P683:PLZ: 683..");
    QCOMPARE(open("V"), "V2:KURZ|V1:WEBER (WB)");
    QCOMPARE(open("Kroot"), "");
    QVERIFY(tree.isOpen("K"));

    const int count = tree.count();
    // Opening a node again must not add its children twice.
    open("K");
    QCOMPARE(tree.count(), count);
}

void BaumabfragenTest::groupsDocuments() {
    WorkingOffice office;
    for (const char* row :
         {"'Anton',Null", "'Berg',80", "'Bohl',100", "'Cramer',120", "'Dorn',120", "'',Null"})
        office.run(QString("Insert into Vorgang (Suchname,Stufe) values (%1)").arg(row));
    office.run("Insert into STL_V_A (Vorgang_id) select Vorgang_id from Vorgang where Suchname='Dorn'");

    Tree tree;
    for (const char* root : {"Angebot", "Auftrag", "Planung"})
        tree.add({.key = root, .text = root, .openable = true});
    tree.setLoader({}, [](const TreeNode& node) { return Vorgangsgruppen(node, true); });
    const auto open = [&](const char* key) {
        tree.setOpen(key, true);
        return treeText(tree, key);
    };
    // A document without a Stufe counts as an offer, as 80 does; the one with an empty name is in
    // no group.
    QCOMPARE(open("Angebot"), "NA:A+|NB:B+");
    QCOMPARE(open("NB"), "NBe:Be+");
    QCOMPARE(open("NBe"), "");
    QCOMPARE(open("Auftrag"), "UB:B+|UC:C+|UD:D+");
    // Cramer has Stufe 120, too, but no row in STL_V_A, so only Dorn is planned.
    QCOMPARE(open("Planung"), "PD:D+");
    QCOMPARE(open("PD"), "PDo:Do+");
}

REGISTER_TEST(BaumabfragenTest)
#include "BaumabfragenTest.moc"
