#include "gridframe/cGridTabelle.h"

#include "Gridbuero.h"

class cGridTabelleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsTotals();
    void computesTerms();
    void storesEdits();
    void asksBeforeItReplaces();
    void refusesWhatDoesNotFit();
    void reportsFailedQueries();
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

/// The same with sums that follow what is typed.
static cFeldliste rechnende_Teile() {
    cFeldliste felder = Teile;
    felder["EK_Summe"].Rechnung = [](const Zeilenzahl& zahl) { return zahl("Anzahl") * zahl("EK_Manuell"); };
    return felder;
}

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
    cGridTabelle tabelle(rechnende_Teile(), buero.datenbank);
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

void cGridTabelleTest::asksBeforeItReplaces() {
    Gridbuero buero;
    buero.execute(Stueckliste);
    buero.execute({"Update AST_A_A set Artikel_n_id=1"});
    cGridTabelle tabelle(rechnende_Teile(), buero.datenbank);
    tabelle.cShowGrid(buero.grid, Quelle, {}, "AA.A_A_id");
    const auto EK = [&] { return buero.lesen("Select EK_Manuell from Artikel where Artikel_id=1"); };
    QVERIFY(buero.tippen(2, "EK_Manuell", "5"));
    QVERIFY(buero.tippen(3, "EK_Manuell", "6")); // of the same article
    buero.execute({"Update Artikel set EK_Manuell=700,Matchcode='NEU' where Artikel_id=1"});
    QVERIFY(buero.tippen(2, "EK_Manuell", "7")); // both think the same
    QCOMPARE(buero.office.dialogs.asked(), QStringList());

    const QString frage = "Der Eintrag wurde inzwischen an einem anderen Arbeitsplatz geändert.\rDort steht "
                          "jetzt: %1\rSoll Ihre Fassung die des anderen Arbeitsplatzes ersetzen ?";
    buero.execute({"Update Artikel set EK_Manuell=800 where Artikel_id=1"});
    buero.office.dialogs.answer(Answer::No);
    QVERIFY(!buero.tippen(2, "EK_Manuell", "9"));
    QCOMPARE(buero.spalte("EK_Summe"), "30,5|20|10,5");
    QCOMPARE(EK(), "800/");
    QVERIFY(buero.tippen(2, "EK_Manuell", "9")); // he has seen it now
    QCOMPARE(EK(), "900/");
    buero.execute({"Update Artikel set EK_Manuell=1000 where Artikel_id=1"});
    buero.office.dialogs.answer(Answer::Yes);
    QVERIFY(buero.tippen(3, "EK_Manuell", "11"));
    QCOMPARE(EK(), "1100/");
    QCOMPARE(buero.office.dialogs.asked(), QStringList({frage.arg("8,00"), frage.arg("10,00")}));
    QCOMPARE(buero.lesen("Select Matchcode from Artikel where Artikel_id=1"), "NEU/");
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

REGISTER_TEST(cGridTabelleTest)
#include "cGridTabelleTest.moc"
