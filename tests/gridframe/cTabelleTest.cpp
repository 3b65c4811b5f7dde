#include "gridframe/cTabelle.h"

#include "Gridbuero.h"

class cTabelleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void rollsUpBillsOfMaterials();
    void listsArticles();
    void totalsPositions();
};

// A pump station (2 of them) of a pump, 3 pipes each and a kit that holds pipes again; and loose pipes.
static const QStringList Stuecke = {
    "Create table STL (ID integer, V_ID integer, Ebene integer, Menge float, Hochrechnen integer, Matchcode "
    "text (10), EK integer)",
    "Insert into STL values (5,0,1,2,1,'STATION',0)",
    "Insert into STL values (6,0,1,1,1,'ROHR',50)",
    "Insert into STL values (7,5,2,1,0,'PUMPE',10000)",
    "Insert into STL values (8,5,2,3,1,'ROHR',50)",
    "Insert into STL values (9,5,2,1,1,'SATZ',0)",
    "Insert into STL values (10,9,3,0.25,1,'ROHR',50)",
    "Insert into STL values (11,9,3,1,1,Null,7)"};

static const cFeldliste Blatt = {
    cFeld::Versteckt("V_ID"),
    cFeld::Versteckt("ID"),
    cFeld::Versteckt("Ebene"),
    {.Feldname = "Menge", .Readonly = true},
    {.Feldname = "Matchcode", .Readonly = true},
    cFeld::Versteckt("Hochrechnen"),
    {.Feldname = "EK_Manuell", .SQLTerm = "EK", .Formatstring = "#,##0.00", .Faktor = 100},
    {.Feldname = "Anzahl", .SQLTerm = "0", .Readonly = true},
    {.Feldname = "EK_Summe", .SQLTerm = "0", .Formatstring = "#,##0.00", .Faktor = 100},
};

void cTabelleTest::rollsUpBillsOfMaterials() {
    Gridbuero buero;
    buero.execute(Stuecke);
    cTabelle blatt(Blatt, buero.datenbank);
    blatt.cShowGrid(buero.grid, "STL", {}, "Ebene,ID");
    QCOMPARE(buero.spalte("Matchcode"), "Vorgang|STATION|PUMPE|ROHR|SATZ|ROHR||ROHR");
    QCOMPARE(buero.spalte("Anzahl"), "|2|1|6|2|0,5|2|1");
    QCOMPARE(buero.spalte("EK_Summe"), "103,89|103,39|100|3|0,39|0,25|0,14|0,5");
    QCOMPARE(buero.spalte("EK_Manuell"), "|51,7|100|0,5|0,2|0,5|0,07|0,5");

    QList<int> ereignisse;
    on(&blatt, &cTabelle::DataModified, buero.grid, [&](int row) { ereignisse << row; });
    QVERIFY(buero.tippen(4, "EK_Manuell", "1")); // holds for all pipes
    QCOMPARE(buero.spalte("EK_Summe"), "107,64|106,64|100|6|0,64|0,5|0,14|1");
    QVERIFY(buero.tippen(7, "EK_Manuell", "0")); // without a number: for itself alone
    QCOMPARE(buero.grid->text(1, "EK_Summe"), "107,5");
    QCOMPARE(ereignisse, (QList<int>{-1, 4, 7}));
}

void cTabelleTest::listsArticles() {
    Gridbuero buero;
    buero.execute(Stuecke);
    buero.execute({"Insert into STL values (12,0,1,0,1,'NICHTS',50)"});
    cTabelle blatt(Blatt, buero.datenbank), material({cFeld::Versteckt("V_ID", "0"),
                                                      cFeld::Versteckt("ID", "1"),
                                                      cFeld::Versteckt("A_ID", "0"),
                                                      cFeld::Versteckt("Ebene", "1"),
                                                      {"Anzahl", "1"},
                                                      {"Matchcode"},
                                                      {"EK_Manuell", "EK", "", 1200, "", 100},
                                                      {"EK_Summe", "0"}},
                                                     buero.datenbank);
    blatt.cShowGrid(buero.grid, "STL", {}, "Ebene,ID");
    Grid grid;
    material.cShowGrid(&grid, "STL");
    blatt.cArtikelliste(material);
    const auto zeile = [&](int row) {
        return grid.text(row, "Matchcode") + ' ' + grid.text(row, "Anzahl") + ' '
               + grid.text(row, "EK_Summe");
    };
    QCOMPARE(grid.rowCount(), 4);
    QCOMPARE(zeile(2) + '/' + zeile(3) + '/' + zeile(4), "PUMPE 1 100/ROHR 7,5 3,75/ 2 0,14");
    QCOMPARE(grid.text(1, "EK_Summe"), "103,89");
}

void cTabelleTest::totalsPositions() {
    Gridbuero buero;
    buero.execute(
        {"Create table Pos (ID counter Constraint [PK_P] Primary Key, Menge float, Preis text (30))",
         "Insert into Pos (Menge,Preis) values (2,'1000')", "Insert into Pos (Menge,Preis) values (5,Null)"});
    cTabelle blatt({cFeld::Versteckt("V_ID", "0"),
                    cFeld::Versteckt("ID"),
                    cFeld::Versteckt("Ebene", "1"),
                    {"Anzahl", "Menge"},
                    {"VK", "Preis", "", 1200, "", 100},
                    {"VK_Preis", "Preis", "", 1200, "", 100},
                    {"VK_Gesamt", "0"}},
                   buero.datenbank);
    blatt.cShowGrid(buero.grid, "Pos", {}, "ID");
    QCOMPARE(buero.spalte("VK") + ' ' + buero.spalte("VK_Gesamt"), "20|10| 20|20|0");
    QVERIFY(buero.tippen(2, "Anzahl", "3"));
    QCOMPARE(buero.spalte("VK") + ' ' + buero.spalte("VK_Gesamt"), "30|10| 30|30|0");
    blatt.cSubstitute("VK_Preis", "Anzahl");
    QCOMPARE(buero.spalte("VK_Gesamt"), "34|9|25");
}

REGISTER_TEST(cTabelleTest)
#include "cTabelleTest.moc"
