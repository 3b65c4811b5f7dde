#include "gridframe/cGridTabelle.h"

#include "Gridbuero.h"

class cGridTabelleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsTotals();
    void computesTerms();
    void storesEdits();
    void refusesWhatDoesNotFit();
    void reportsFailedQueries();
    void copiesOutlines();
};

static const QStringList Stueckliste = {
    "Create table Artikel (Artikel_id counter Constraint [PK_A] Primary Key, Matchcode text (10), Rabatt "
    "text "
    "(5), EK_Manuell numeric (18,0), Gewicht float, Stand datetime)",
    "Create table AST_A_A (A_A_id counter Constraint [PK_AA] Primary Key, Artikel_id integer, Artikel_n_id "
    "integer, Menge float, Hochrechnen integer)",
    "Insert into Artikel (Matchcode,EK_Manuell,Gewicht,Stand) values ('PU-100',1234,0.5,#12/24/2026#)",
    "Insert into Artikel (Matchcode,EK_Manuell) values ('RO-20',333)",
    "Insert into AST_A_A (Artikel_id,Artikel_n_id,Menge,Hochrechnen) values (9,1,2.5,1)",
    "Insert into AST_A_A (Artikel_id,Artikel_n_id,Menge,Hochrechnen) values (9,2,1.5,0)"};

static const QString Quelle = "AST_A_A as AA left join Artikel as A on A.Artikel_id=AA.Artikel_n_id";

static const cFeldliste Teile = {
    cFeld::Versteckt("V_ID", "AA.Artikel_id"),
    cFeld::Versteckt("ID", "AA.Artikel_n_id"),
    cFeld::Versteckt("Ebene", "1"),
    cFeld::Versteckt("AA_ID", "AA.A_A_id"),
    cFeld::Versteckt("A_ID", "A.Artikel_id"),
    {.Feldname = "Menge",
     .SQLTerm = "AA.Menge",
     .Formatstring = "#,##0.00",
     .EditFeldname = "AST_A_A,AA_ID,Menge"},
    {.Feldname = "Hochrechnen",
     .SQLTerm = "AA.hochrechnen",
     .Header = "Ber.",
     .Auswahl = {{"0", "nein"}, {"1", "ja"}}},
    {.Feldname = "Anzahl", .SQLTerm = "0", .Formatstring = "#,##0.00", .Readonly = true},
    {.Feldname = "Matchcode", .SQLTerm = "A.Matchcode", .EditFeldname = "Artikel,A_ID,Matchcode"},
    {.Feldname = "EK_Manuell",
     .SQLTerm = "A.EK_Manuell",
     .Formatstring = "#,##0.00",
     .Faktor = 100,
     .EditFeldname = "Artikel,A_ID,EK_Manuell"},
    {.Feldname = "EK_Summe",
     .SQLTerm = "(AA.Menge*A.EK_Manuell)",
     .Formatstring = "#,##0.00",
     .Faktor = 100,
     .Subtotal = true},
};

void cGridTabelleTest::showsTotals() {
    Gridbuero buero;
    buero.execute(Stueckliste);
    cGridTabelle tabelle(Teile, buero.datenbank);
    tabelle.cShowGrid(buero.grid, Quelle, "AA.Artikel_id=9", "AA.A_A_id");
    QCOMPARE(buero.spalte("Anzahl"), "1|2,5|1,5");
    QCOMPARE(buero.grid->shown(2, "EK_Summe") + "+" + buero.grid->shown(3, "EK_Summe") + "="
                 + buero.grid->shown(1, "EK_Summe"),
             "30,85+5,00=35,85");
    QCOMPARE(buero.grid->shown(3, "Hochrechnen"), "nein");
    QVERIFY(!buero.tippen(1, "Menge", "3") && !buero.tippen(2, "EK_Summe", "3"));

    buero.execute({"Update AST_A_A set Menge=1 where A_A_id=1"});
    tabelle.fg_refresh();
    QCOMPARE(buero.spalte("EK_Summe"), "17,34|12,34|4,995");

    cGridTabelle leere(Teile, buero.datenbank);
    leere.cShowGrid(buero.grid, Quelle, "AA.Artikel_id=0");
    QCOMPARE(buero.spalte("EK_Summe"), "0");
}

void cGridTabelleTest::computesTerms() {
    Gridbuero buero;
    buero.execute(Stueckliste);
    cFeldliste felder = Teile;
    felder["EK_Summe"].Rechnung = [](const Zeilenzahl& zahl) { return zahl("Anzahl") * zahl("EK_Manuell"); };
    cGridTabelle tabelle(felder, buero.datenbank);
    QStringList ereignisse;
    on(&tabelle, &cGridTabelle::DataModified, buero.grid,
       [&](int row, int col) { ereignisse << QString("%1/%2").arg(row).arg(col); });
    tabelle.cShowGrid(buero.grid, Quelle, {}, "AA.A_A_id");
    QCOMPARE(buero.spalte("EK_Summe"), "35,85|30,85|5");
    QVERIFY(buero.tippen(3, "EK_Manuell", "3"));
    QCOMPARE(buero.spalte("EK_Summe"), "35,35|30,85|4,5");
    tabelle.cSpalteEdit("Matchcode", "RO-20", "Menge", "10");
    QCOMPARE(buero.spalte("EK_Summe"), "60,85|30,85|30");
    tabelle.cSpalteEdit("Matchcode", "fehlt", "Menge", "0");
    QCOMPARE(ereignisse, (QStringList{"3/10", "-1/-1"}));
}

void cGridTabelleTest::storesEdits() {
    Gridbuero buero;
    buero.execute(Stueckliste);
    cGridTabelle tabelle(
        cFeldliste{
            cFeld::Versteckt("A_ID", "A.Artikel_id"),
            {.Feldname = "Nr", .SQLTerm = "A.Matchcode", .EditFeldname = "Artikel,a_id,Matchcode"},
            {.Feldname = "EK",
             .SQLTerm = "A.EK_Manuell",
             .Faktor = 100,
             .EditFeldname = "Artikel,A_ID,EK_Manuell"},
            {.Feldname = "Gewicht", .SQLTerm = "A.Gewicht", .EditFeldname = "Artikel,A_ID,Gewicht"},
            {.Feldname = "Stand",
             .SQLTerm = "A.Stand",
             .Formatstring = "dd.mm.yyyy",
             .EditFeldname = "Artikel,A_ID,Stand"},
        },
        buero.datenbank);
    tabelle.cShowGrid(buero.grid, "Artikel as A", {}, "A.Artikel_id");
    const auto gespeichert = [&] {
        return buero.lesen("Select Matchcode,EK_Manuell,Gewicht,Stand from Artikel where Artikel_id=1");
    };
    QVERIFY(buero.tippen(1, "Nr", "O'Neill"));
    QVERIFY(buero.tippen(1, "EK", "1.012,345"));
    QVERIFY(buero.tippen(1, "Gewicht", "0,125"));
    QVERIFY(buero.tippen(1, "Stand", "1.2.2027"));
    QCOMPARE(gespeichert(), "O'Neill|101235|0,125|01.02.2027/");
    QVERIFY(buero.tippen(1, "EK", ""));
    QVERIFY(buero.tippen(1, "Stand", ""));
    QCOMPARE(gespeichert(), "O'Neill|0|0,125|/");
    QCOMPARE(buero.office.dialogs.asked(), QStringList());
}

void cGridTabelleTest::refusesWhatDoesNotFit() {
    Gridbuero buero;
    buero.execute(Stueckliste);
    cFeldliste felder = Teile;
    felder["Matchcode"].EditFeldname = "Artikel,A_ID,Matchcode";
    felder << cFeld{.Feldname = "Stand", .SQLTerm = "A.Stand", .EditFeldname = "Artikel,A_ID,Stand"};
    cGridTabelle tabelle(felder, buero.datenbank);
    tabelle.cShowGrid(buero.grid, Quelle, {}, "AA.A_A_id");
    buero.tippen(2, "Menge", "viel");
    buero.tippen(2, "Menge", "");
    buero.tippen(2, "Stand", "morgen");
    QCOMPARE(buero.office.dialogs.asked(), (QStringList{"Unzulässige Eingabe eines numerischen Wertes!",
                                                        "Unzulässige Eingabe eines numerischen Wertes!",
                                                        "Unzulässige Eingabe eines Datums!"}));
    QCOMPARE(buero.grid->shown(2, "Menge"), "2,50");
    QCOMPARE(buero.lesen("Select Menge from AST_A_A where A_A_id=1"), "2,5/");
    QCOMPARE(buero.lesen("Select Stand from Artikel where Artikel_id=1"), "24.12.2026/");

    QVERIFY(buero.tippen(2, "Matchcode", "0123456789ab")); // the editor takes no more than fits
    QCOMPARE(buero.lesen("Select Matchcode from Artikel where Artikel_id=1"), "0123456789/");

    buero.execute({"Delete from Artikel where Artikel_id=2"});
    QVERIFY(!buero.tippen(3, "Matchcode", "x"));
    QCOMPARE(buero.grid->text(3, "Matchcode"), "RO-20");
    QCOMPARE(buero.office.dialogs.asked().size(), 1);
}

void cGridTabelleTest::reportsFailedQueries() {
    Gridbuero buero;
    buero.execute(Stueckliste);
    cGridTabelle tabelle({{"Matchcode"}}, buero.datenbank);
    tabelle.cShowGrid(buero.grid, "Artikel");
    tabelle.cShowGrid(buero.grid, "Artikl");
    const QStringList gefragt = buero.office.dialogs.asked();
    QVERIFY(gefragt.size() == 1 && gefragt[0].startsWith("Fehler:-2147217865\n"));
    QCOMPARE(buero.spalte("Matchcode"), "PU-100|RO-20");
    QVERIFY(buero.tippen(1, "Matchcode", "x"));
}

// Kit 5 holds 6 and 7, and 6 holds 8.
void cGridTabelleTest::copiesOutlines() {
    Gridbuero buero;
    buero.execute({"Create table Plan (Plan_id counter Constraint [PK_P] Primary Key, V_id integer, Menge "
                   "float, Preis numeric (18,0), Datum_Stand datetime)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (5,0,2,0)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (6,5,3,0)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (7,5,1,50)",
                   "Insert into Plan (Plan_id,V_id,Menge,Preis) values (8,6,4,150)"});
    cGridTabelle tabelle(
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
    bool kopie = false;
    on(&tabelle, &cGridTabelle::DataRekursion, buero.grid, [&](int row) {
        const QString teile = "P.V_id=" + buero.grid->text(row, "ID");
        kopie ? tabelle.cTempInsert(row, "Plan as P", teile, "P.Plan_id")
              : tabelle.cInsert(row, "Plan as P", teile, "P.Plan_id");
    });
    tabelle.cShowGrid(buero.grid, "Plan as P", "P.V_id=0");
    tabelle.cBerechnenGrid();
    QCOMPARE(buero.spalte("ID") + ' ' + buero.spalte("EBENE"), "0|5|6|8|7 0|1|2|3|2");
    QCOMPARE(buero.spalte("Anzahl") + ' ' + buero.spalte("Summe"), "1|2|6|24|2 37|37|36|36|1");
    QVERIFY(!tabelle.HasChanged());

    kopie = true;
    tabelle.cTempInsert(1, "Plan as P", "P.Plan_id=5");
    QVERIFY(tabelle.HasChanged());
    QVERIFY(buero.tippen(2, "Menge", "9")); // of the copy
    tabelle.cSaveGrid();
    QVERIFY(!tabelle.HasChanged());
    QCOMPARE(buero.lesen(
                 "Select Plan_id,V_id,Menge,Preis from Plan where Plan_id>7 or Plan_id=5 order by Plan_id"),
             "5|0|2|0/8|6|4|150/9|0|9|0/10|9|3|0/11|10|4|150/12|9|1|50/");
    QCOMPARE(buero.spalte("ID") + ' ' + buero.spalte("V_ID"), "0|9|10|11|12|5|6|8|7 |0|9|10|9|0|5|6|5");
    QVERIFY(buero.tippen(2, "Menge", "1"));
    QCOMPARE(buero.lesen("Select Menge from Plan where Plan_id=9"), "1/");
}

REGISTER_TEST(cGridTabelleTest)
#include "cGridTabelleTest.moc"
