#include "articles/Artikelauswahl.h"

#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"

class ArtikelauswahlTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void groupsArticles();
    void listsArticles();
    void listsGroupsAndSuppliers();
    void showsWhatThereIs();
    void opensThePriceList();
    void loadsWholePriceLists();
    void tellsWhatBelongsToANode();
    void marksPages();
};

static void Artikel(const char* zeilen, const char* spalten = "Matchcode,Stufe,Auslauf_Artikel") {
    for (const QString& zeile : QString(zeilen).split(u'|'))
        WorkingOffice::run(QString("Insert into Artikel (%1) values (%2)").arg(spalten, zeile));
}

/// A tree whose nodes the test opens.
struct Probebaum : Artikelauswahl {
    explicit Probebaum(const QStringList& wurzeln, const Artikelinhalt& inhalt = {})
        : Artikelauswahl(inhalt) {
        for (const QString& wurzel : wurzeln)
            Wurzel({.key = wurzel, .text = wurzel});
    }
    QString oeffnen(const QString& key) {
        setOpen(key, true);
        return treeText(*this, key);
    }
};

void ArtikelauswahlTest::groupsArticles() {
    WorkingOffice office;
    Artikel("'WT150',102,Null|'WT155',102,0|'WA1',102,1|'W_1',102,0|'K',102,0|'O''N1',102,0|'WTP',101,0|"
            "'ZZZ',9,1|'WT150_001',100,0|'HD1_001',100,1|'HD2_0',100,0|'HD3_0',100,1|'WT1X001',100,0|"
            "'HD4_000',100,0|'W_0',100,0");
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (1,'Ost')");
    Probebaum tree({"L", "P", "S", "X", "x", "DL", "I"});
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
    tree.oeffnen("DL");
    QCOMPARE(tree.oeffnen("DL001"), "DL001DHD:HD+|DL001DWT:WT+");
    QCOMPARE(tree.oeffnen("DL001DWT"), "DL001DWT1:WT1");
    QCOMPARE(tree.oeffnen("I"), "");
    QVERIFY(tree.isOpen("L"));
    const int anzahl = tree.count();
    tree.oeffnen("L");
    QCOMPARE(tree.count(), anzahl);
}

void ArtikelauswahlTest::listsArticles() {
    WorkingOffice office;
    Artikel("'WT2','Zwei',102,1|'WT1','Eins',102,0|'WT','Kurz',102,0|'WT1P','Paket',101,0|"
            "'WT1S','Sonder',9,0|'WT1_001','Einkauf',100,0",
            "Matchcode,Kurztext,Stufe,Fremd_artikel");
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (1,'Ost')");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (6,1,'4711')");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (6,1,'4712')");
    office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id) values (1,6)");
    Probebaum tree({"L", "P", "DL"}, {.Artikel = true});
    tree.oeffnen("L");
    QCOMPARE(tree.oeffnen("LWT"), "LWT1:WT1+|LWT2:WT2+|LWT.3:WT - Kurz");
    QCOMPARE(tree.oeffnen("LWT1"), "LWT1.2:WT1 - Eins|LWT1.5:WT1S - Sonder");
    QCOMPARE(tree.oeffnen("LWT2"), "LWT2.1:WT2 - Zwei");
    QCOMPARE(tree.node("LWT2.1").picture, "Leistung_voll");
    QCOMPARE(tree.node("LWT1.2").picture, "Leistung");
    QCOMPARE(tree.Knoten(tree.node("LWT1.2")).Artikel_id, 2);
    QCOMPARE(tree.oeffnen("LWT2.1"), "");
    for (const char* key : {"DL", "DL001", "DL001DWT"})
        tree.oeffnen(key);
    QCOMPARE(tree.oeffnen("DL001DWT1"), "DL001DWT1.6:4711 - Einkauf");
}

void ArtikelauswahlTest::listsGroupsAndSuppliers() {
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

void ArtikelauswahlTest::showsWhatThereIs() {
    WorkingOffice office;
    Artikelauswahl tree;
    tree.alle_Wurzeln();
    QCOMPARE(treeText(tree, ""), "root:Artikelstamm(Verkauf)|root1:Artikelstamm(Einkauf)");
    QCOMPARE(treeText(tree, "root"), "L:Leistungen+|P:Pakete+|S:Sonderleistungen+");
    tree.clear();
    Artikel("'A',102,1|'B',8,0");
    office.run("Insert into adp_register (Reg,Kapitel) values ('01',0)");
    office.run("Insert into adp_Struktur (Pref,Reg) values ('Sonstige','01')");
    tree.alle_Wurzeln();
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

void ArtikelauswahlTest::opensThePriceList() {
    WorkingOffice office;
    Preisliste();
    Artikel("'B','Becken',102|'A','Armatur',102", "Matchcode,Kurztext,Stufe");
    for (const char* zeile : {"1,1,2", "1,2,1", "1,99,3"})
        office.run(QString("Insert into adp_S_Item (Struktur_ID,Item_ID,nn) values (%1)").arg(zeile));
    Probebaum tree({"V"}, {.Artikel = true});
    QCOMPARE(tree.oeffnen("V"), "V01:01 - Sanitär+|V02:02 - Heizung+");
    QCOMPARE(tree.oeffnen("V01"), "V01.1:01.1 - Waschtische+|V01.3:01.3 - Wannen+");
    QCOMPARE(tree.oeffnen("V01.1"), "v2:01.1.2 - Norda+|v1:01.1.10 - Liva+");
    QCOMPARE(tree.oeffnen("v1"), "v1.2:A Armatur|v1.1:B Becken");
    tree.setInhalt({.Preisliste = "Sonstige"});
    QCOMPARE(treeText(tree, "V"), "V01:01 - Altes+");
    QCOMPARE(Probebaum({"Z"}).oeffnen("Z"), "v3:01.1.1 - Alt");
}

void ArtikelauswahlTest::loadsWholePriceLists() {
    WorkingOffice office;
    Preisliste();
    const auto laden = [](const Artikelinhalt& inhalt) {
        Probebaum tree({"V"}, inhalt);
        tree.setOpen("V", true);
        QStringList zweige;
        for (const QString& reg : tree.children("V"))
            for (const QString& kapitel : tree.children(reg) + QStringList(tree.childCount(reg) == 0, reg))
                zweige << tree.node(kapitel).text + "(" + treeText(tree, kapitel) + ")";
        return zweige.join(u' ');
    };
    QCOMPARE(laden({.ganz = true}),
             "01.1: Waschtische(v2:01.1.2: Norda|v1:01.1.10: Liva) 01.3: Wannen() 02: Heizung() "
             "03.1: Armaturen(v4:03.1.1: Armaturen)");
    QCOMPARE(laden({.ganz = true, .Seitenbedingung = "S.Nametext='Liva'"}),
             "01.1: Waschtische(v1:01.1.10: Liva)");
    QCOMPARE(laden({.Preisliste = "Sonstige", .ganz = true, .nur_mit_Seiten = true}),
             "01.1: Alt(v3:01.1.1: Alt)");
}

void ArtikelauswahlTest::tellsWhatBelongsToANode() {
    WorkingOffice office;
    Preisliste();
    Artikel("'WT1',102,0,'10','20','KER'|'WT2',102,1,'10','.','KER'|'WTP',101,0,'20',Null,Null|"
            "'HD1_001',100,0,Null,Null,Null|'HD2_0',100,0,Null,Null,Null|'HD.1_007',100,0,Null,Null,Null",
            "Matchcode,Stufe,Auslauf_Artikel,Hauptwarengruppe,Warengruppe,Rabatt");
    for (const char* zeile : {"1,1", "1,3", "4,4", "3,2"})
        office.run(QString("Insert into adp_S_Item (Struktur_ID,Item_ID) values (%1)").arg(zeile));
    office.run("Insert into AST_Warengruppen (Hauptwarengruppe,Warengruppe) values ('10','.')");
    office.run("Insert into Rabattgruppen (Rabattgruppe,Bezeichnung) values ('KER','Keramik')");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (6,7,'1')");
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (7,'West')");

    Probebaum tree({"L", "I", "P", "X", "DL", "W", "R", "V", "Z"}, {.Artikel = true});
    tree.add({.key = "Suche", .text = "Suche"});
    const auto artikel = [&](const QStringList& weg) {
        for (const QString& key : weg)
            tree.setOpen(key, true);
        const QString welche = tree.Knoten(tree.node(weg.last())).Artikelbedingung();
        return welche.isEmpty() ? "-" : office.rows("Select A.Artikel_id from Artikel as A where " + welche);
    };
    QCOMPARE(artikel({"L"}), "1/");
    QCOMPARE(artikel({"L", "LWT", "LWT1"}), "1/");
    QCOMPARE(artikel({"LWT1", "LWT1.1"}), "1/");
    QCOMPARE(artikel({"I"}), "2/");
    QCOMPARE(artikel({"X", "XHD"}), "5/");
    QCOMPARE(artikel({"DL"}), "4/5/6/");
    QCOMPARE(artikel({"DL", "DL007"}), "6/");
    QCOMPARE(artikel({"DL007DHD", "DL007DHD.", "DL007DHD..6"}), "6/");
    QCOMPARE(artikel({"W", "W10"}), "1/2/");
    QCOMPARE(artikel({"W10", "W10.."}), "2/");
    QCOMPARE(artikel({"R", "RKER"}), "1/2/");
    QCOMPARE(artikel({"V"}), "1/3/4/");
    QCOMPARE(artikel({"V", "V01"}), "1/3/");
    QCOMPARE(artikel({"V01", "V01.1", "v1"}), "1/3/");
    QCOMPARE(artikel({"v1", "v1.3"}), "3/");
    QCOMPARE(tree.Knoten(tree.node("v1.3")).Seite_id, 1);
    QCOMPARE(tree.Knoten(tree.node("v1")).Stelle, (QStringList{"01", "1", "10"}));
    QCOMPARE(artikel({"Z"}), "2/");
    QCOMPARE(artikel({"Suche"}), "-");
}

void ArtikelauswahlTest::marksPages() {
    WorkingOffice office;
    Preisliste();
    Probebaum tree({"V"}, {.ganz = true});
    const auto marken = [&] {
        QString text;
        for (const char* key : {"V", "V01", "V01.1", "v1", "v2", "V01.3", "V03"}) {
            const TreeNode node = tree.node(key);
            text += node.bold ? 'b' : node.italic ? 'i' : '-';
        }
        return text;
    };
    tree.setOpen("V", true);
    QCOMPARE(marken(), "bbb--bb");
    tree.kennzeichnen(QSet<qint64>{1});
    QCOMPARE(marken(), "bbbbiii");
    tree.reload();
    QCOMPARE(marken(), "bbbbiii");
    tree.kennzeichnen({});
    QCOMPARE(marken(), "bbb--bb");
}

REGISTER_TEST(ArtikelauswahlTest)
#include "ArtikelauswahlTest.moc"
