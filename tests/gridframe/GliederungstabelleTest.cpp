/*
 * Loads a tree of parts from a table into an outline grid, copies a branch of it and saves the
 * copy. The table emits DataRekursion for a row, and the handler answers by inserting that row's
 * children, so the tree is built level by level. Copied rows stay pending until cSaveGrid() writes
 * them as new records.
 */
#include "gridframe/Gliederungstabelle.h"

#include "Gridbuero.h"

class GliederungstabelleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void copiesOutlines();
};

// Kit 5 holds 6 and 7, and 6 holds 8.
void GliederungstabelleTest::copiesOutlines() {
    Gridbuero buero;
    buero.execute({"Create table Plan (Plan_id counter Constraint [PK_P] Primary Key, V_id integer, Menge "
                   "float, Preis numeric (18,0), Datum_Stand datetime)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (5,0,2,0)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (6,5,3,0)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (7,5,1,50)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (8,6,4,150)"});
    // Anzahl and Summe are selected as 0 and get their values in the grid. The factor of 100 on
    // Preis makes a stored 150 count as 1.5.
    Gliederungstabelle tabelle(
        {{.Feldname = "ID", .SQLTerm = "P.Plan_id"},
         {.Feldname = "V_ID", .SQLTerm = "P.V_id", .EditFeldname = "Plan,ID,V_id"},
         {"EBENE", "0"},
         {"SUBITEMS", "(Select count(*) from Plan as U where U.V_id=P.Plan_id)"},
         {.Feldname = "Menge", .SQLTerm = "P.Menge", .EditFeldname = "Plan,ID,Menge"},
         {"Anzahl", "0"},
         {.Feldname = "Preis", .SQLTerm = "P.Preis", .Faktor = 100, .EditFeldname = "Plan,ID,Preis"},
         {.Feldname = "Summe",
          .SQLTerm = "0",
          .Rechnung = [](const Zeilenzahl& zahl) { return zahl("Anzahl") * zahl("Preis"); },
          .Subtotal = true}},
        buero.datenbank);
    // The handler captures this flag by reference, so setting it later makes the same recursion
    // insert pending copies instead of saved records.
    bool kopie = false;
    on(&tabelle, &Gliederungstabelle::DataRekursion, buero.grid, [&](int row) {
        const QString teile = "P.V_id=" + buero.grid->text(row, "ID");
        kopie ? tabelle.cTempInsert(row, "Plan as P", teile, "P.Plan_id")
              : tabelle.cInsert(row, "Plan as P", teile, "P.Plan_id");
    });
    tabelle.cShowGrid(buero.grid, "Plan as P", "P.V_id=0");
    tabelle.cBerechnenGrid();
    QCOMPARE(buero.spalte("ID") + ' ' + buero.spalte("EBENE"), "0|5|6|8|7 0|1|2|3|2");
    // Quantities multiply down the tree: 2, 2*3=6, 6*4=24 and 2*1=2. Record 8 then costs 24*1.5=36
    // and record 7 2*0.5=1, which add up to 37 in their parents.
    QCOMPARE(buero.spalte("Anzahl") + ' ' + buero.spalte("Summe"), "1|2|6|24|2 37|37|36|36|1");
    QVERIFY(!tabelle.HasChanged());

    kopie = true;
    tabelle.cTempInsert(1, "Plan as P", "P.Plan_id=5");
    QVERIFY(tabelle.HasChanged());
    QVERIFY(buero.tippen(2, "Menge", "9")); // of the copy
    tabelle.cSaveGrid();
    QVERIFY(!tabelle.HasChanged());
    // Only the copy has the quantity 9; record 5 keeps its 2. The copied children point to the new
    // keys of their parents, 10 and 12 to 9, and 11 to 10.
    QCOMPARE(buero.lesen(
                 "Select Plan_id,V_id,Menge,Preis from Plan where Plan_id>7 or Plan_id=5 order by Plan_id"),
             "5|0|2|0/8|6|4|150/9|0|9|0/10|9|3|0/11|10|4|150/12|9|1|50/");
    QCOMPARE(buero.spalte("ID") + ' ' + buero.spalte("V_ID"), "0|9|10|11|12|5|6|8|7 |0|9|10|9|0|5|6|5");
    // Once saved, the copy is an ordinary row, and an edit reaches the database without another
    // cSaveGrid().
    QVERIFY(buero.tippen(2, "Menge", "1"));
    QCOMPARE(buero.lesen("Select Menge from Plan where Plan_id=9"), "1/");
}

REGISTER_TEST(GliederungstabelleTest)
#include "GliederungstabelleTest.moc"
