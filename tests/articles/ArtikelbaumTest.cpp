#include "articles/Artikelbaum.h"

#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"
#include "articles/Preislistenbaum.h"

class ArtikelbaumTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void groupsArticles();
    void listsArticles();
    void listsGroupsAndSuppliers();
    void showsWhatThereIs();
    void opensThePriceList();
    void loadsWholePriceLists();
};

static void Artikel(const char* zeilen, const char* spalten = "Matchcode,Stufe,Auslauf_Artikel") {
    for (const QString& zeile : QString(zeilen).split(u'|'))
        WorkingOffice::run(QString("Insert into Artikel (%1) values (%2)").arg(spalten, zeile));
}

/// A tree whose nodes the test opens.
struct Probebaum : Tree {
    explicit Probebaum(const QStringList& wurzeln) {
        for (const QString& wurzel : wurzeln)
            add({.key = wurzel, .text = wurzel});
    }
    QString oeffnen(const QString& key, const Artikelbaum& art = {}) {
        Subnodes_Artikelstamm(this, node(key), art);
        return treeText(*this, key);
    }
};

void ArtikelbaumTest::groupsArticles() {
    WorkingOffice office;
    Artikel("'WT150',102,Null|'WT155',102,0|'WA1',102,1|'W_1',102,0|'K',102,0|'O''N1',102,0|'WTP',101,0|"
            "'ZZZ',9,1|'WT150_001',100,0|'HD1_001',100,1|'HD2_0',100,0|'HD3_0',100,1|'WT1X001',100,0|"
            "'HD4_000',100,0|'W_0',100,0");
    Probebaum tree({"L", "P", "S", "X", "x", "DL001", "I"});
    QCOMPARE(tree.oeffnen("L"), "LK:K+|LO':O'+|LW_:W_+|LWT:WT+");
    QCOMPARE(tree.oeffnen("LWT"), "LWT1:WT1");
    QCOMPARE(tree.oeffnen("LW_"), "LW_1:W_1"); // "_" is no wildcard here
    QCOMPARE(tree.oeffnen("LO'"), "LO'N:O'N");
    QCOMPARE(tree.oeffnen("LWT1"), "");
    QCOMPARE(tree.oeffnen("P"), "PWT:WT+");
    QCOMPARE(tree.oeffnen("S"), "SZZ:ZZ+");
    QCOMPARE(tree.oeffnen("X"), "XHD:HD+|XW_:W_+");
    QCOMPARE(tree.oeffnen("XHD"), "XHD2:HD2|XHD4:HD4");
    QCOMPARE(tree.oeffnen("XW_"), "XW_0:W_0");
    QCOMPARE(tree.oeffnen("x"), "xHD:HD+");
    QCOMPARE(tree.oeffnen("xHD"), "xHD3:HD3");
    QCOMPARE(tree.oeffnen("DL001"), "DL001DHD:HD+|DL001DWT:WT+");
    QCOMPARE(tree.oeffnen("DL001DWT"), "DL001DWT1:WT1");
    QCOMPARE(tree.oeffnen("I"), "");
    QVERIFY(tree.isOpen("L"));
    const int anzahl = tree.count();
    tree.oeffnen("L");
    QCOMPARE(tree.count(), anzahl);
}

void ArtikelbaumTest::listsArticles() {
    WorkingOffice office;
    Artikel("'WT2','Zwei',102,1|'WT1','Eins',102,0|'WT','Kurz',102,0|'WT1P','Paket',101,0|"
            "'WT1S','Sonder',9,0|'WT1_001','Einkauf',100,0",
            "Matchcode,Kurztext,Stufe,Fremd_artikel");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (6,1,'4711')");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (6,1,'4712')");
    office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id) values (1,6)");
    const Artikelbaum art{.Artikel = true};
    Probebaum tree({"L", "P", "DL001"});
    tree.oeffnen("L", art);
    QCOMPARE(tree.oeffnen("LWT", art), "LWT1:WT1+|LWT2:WT2+|LWT.3:WT - Kurz");
    QCOMPARE(tree.oeffnen("LWT1", art), "LWT1.2:WT1 - Eins|LWT1.5:WT1S - Sonder");
    QCOMPARE(tree.oeffnen("LWT2", art), "LWT2.1:WT2 - Zwei");
    QCOMPARE(tree.node("LWT2.1").picture, "Leistung_voll");
    QCOMPARE(tree.node("LWT1.2").picture, "Leistung");
    QCOMPARE(tree.node("LWT1.2").tag, "WT1");
    QCOMPARE(tree.oeffnen("LWT2.1", art), "");
    tree.oeffnen("DL001", art);
    tree.oeffnen("DL001DWT", art);
    QCOMPARE(tree.oeffnen("DL001DWT1", art), "DL001DWT1.6:4711 - Einkauf");
}

void ArtikelbaumTest::listsGroupsAndSuppliers() {
    WorkingOffice office;
    office.run("Delete from ast_Lieferant");
    for (const char* zeile : {"12,'Ost',Null", "7,Null,'West'"})
        office.run(QString("Insert into ast_Lieferant (Lieferant,Firma,DB_Name) values (%1)").arg(zeile));
    for (const char* zeile : {"Warengruppen|'10',Null,'Keramik'", "Warengruppen|'10','1020','WC'",
                              "Warengruppen|'20','','Heizung'", "AST_Warengruppen|'10','','Bad'",
                              "AST_Warengruppen|'10','1010','Becken'", "AST_Warengruppen|'30','3010',Null"})
        office.run(QString("Insert into %1 (Hauptwarengruppe,Warengruppe,Bezeichnung) values (%2)")
                       .arg(QString(zeile).section(u'|', 0, 0), QString(zeile).section(u'|', 1)));
    office.run("Insert into Rabattgruppen (Rabattgruppe,Bezeichnung) values ('KER','Keramik')");
    Probebaum tree({"DL", "W", "R"});
    QCOMPARE(tree.oeffnen("DL"), "DL007:West+|DL012:Ost+");
    QCOMPARE(tree.oeffnen("W"), "W10:Bad+|W20:Heizung+|W30:30+");
    QCOMPARE(tree.oeffnen("W10"), "W10.1010:Becken|W10.1020:WC");
    QCOMPARE(tree.oeffnen("W30"), "W30.3010:3010");
    QCOMPARE(tree.oeffnen("R"), "RKER:KER - Keramik");
}

void ArtikelbaumTest::showsWhatThereIs() {
    WorkingOffice office;
    Tree tree;
    nodes_Artikelstamm(&tree);
    QCOMPARE(treeText(tree, ""), "root:Artikelstamm(Verkauf)|root1:Artikelstamm(Einkauf)");
    QCOMPARE(treeText(tree, "root"), "L:Leistungen+|P:Pakete+|S:Sonderleistungen+");
    tree.clear();
    Artikel("'A',102,1|'B',8,0");
    office.run("Insert into adp_register (Reg,Kapitel) values ('01',0)");
    office.run("Insert into adp_Struktur (Pref,Reg) values ('Sonstige','01')");
    nodes_Artikelstamm(&tree);
    QCOMPARE(treeText(tree, ""), "root:Artikelstamm(Verkauf)|root_auslauf:Auslaufpositionen(Verkauf)|"
                                 "root1:Artikelstamm(Einkauf)|root2:Sonstige");
    QCOMPARE(treeText(tree, "root"), "V:Preisliste+|L:Leistungen+|P:Pakete+|S:Sonderleistungen+");
    QCOMPARE(treeText(tree, "root_auslauf"), "Z:Preisliste(alt)+|I:Leistungen(alt)|Q:Pakete(alt)");
    QCOMPARE(treeText(tree, "root2"), "X8:Typ  8");
}

static void Preisliste() {
    for (const char* zeile : {"Null,'01',0,'Sanitär'", "Null,'01',3,'Wannen'", "Null,'01',1,'Waschtische'",
                              "Null,'02',0,'Heizung'", "'Sonstige','01',0,'Altes'", "Null,Null,Null,Null"})
        WorkingOffice::run(
            QString("Insert into adp_register (Pref,Reg,Kapitel,Nametext) values (%1)").arg(zeile));
    for (const char* zeile : {"Null,'01',1,10,'Liva'", "'','01',1,2,'Norda'", "'Sonstige','01',1,1,'Alt'",
                              "Null,'03',1,1,'Armaturen'"})
        WorkingOffice::run(
            QString("Insert into adp_Struktur (Pref,Reg,Kapitel,Seite,Nametext) values (%1)").arg(zeile));
}

void ArtikelbaumTest::opensThePriceList() {
    WorkingOffice office;
    Preisliste();
    Artikel("'B','Becken',102|'A','Armatur',102", "Matchcode,Kurztext,Stufe");
    for (const char* zeile : {"1,1,2", "1,2,1", "1,99,3"})
        office.run(QString("Insert into adp_S_Item (Struktur_ID,Item_ID,nn) values (%1)").arg(zeile));
    const Artikelbaum art{.Artikel = true};
    Probebaum tree({"V", "Z"});
    QCOMPARE(tree.oeffnen("V"), "V01:01 - Sanitär+|V02:02 - Heizung+");
    QCOMPARE(tree.oeffnen("V01"), "V01.1:01.1 - Waschtische+|V01.3:01.3 - Wannen+");
    QCOMPARE(tree.oeffnen("V01.1", art), "v2:01.1.2 - Norda+|v1:01.1.10 - Liva+");
    QCOMPARE(tree.oeffnen("v1", art), "v1.2:A Armatur|v1.1:B Becken");
    QCOMPARE(tree.oeffnen("Z"), "v3:01.1.1 - Alt");
    tree.clear();
    tree.add({.key = "V"});
    QCOMPARE(tree.oeffnen("V", {.Preisliste = "Sonstige"}), "V01:01 - Altes+");
}

void ArtikelbaumTest::loadsWholePriceLists() {
    WorkingOffice office;
    Preisliste();
    const auto laden = [](const Preislistenbaum& art) {
        Tree tree;
        Laden_Preislistenbaum(&tree, {}, art);
        QStringList zweige;
        for (const QString& reg : tree.children({}))
            for (const QString& kapitel : tree.children(reg) + QStringList(tree.childCount(reg) == 0, reg))
                zweige << tree.node(kapitel).text + "(" + treeText(tree, kapitel) + ")";
        return zweige.join(u' ');
    };
    QCOMPARE(laden({}), "01.1: Waschtische(v2:01.1.2: Norda|v1:01.1.10: Liva) 01.3: Wannen() 02: Heizung() "
                        "03.1: Armaturen(v4:03.1.1: Armaturen)");
    QCOMPARE(laden({.Seitenbedingung = "S.Nametext='Liva'"}), "01.1: Waschtische(v1:01.1.10: Liva)");
    QCOMPARE(laden({.Preisliste = "Sonstige", .nur_mit_Seiten = true}), "01.1: Alt(v3:01.1.1: Alt)");
}

REGISTER_TEST(ArtikelbaumTest)
#include "ArtikelbaumTest.moc"
