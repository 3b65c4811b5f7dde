#include "gridframe/cl_flexgrid.h"

#include "Gridbuero.h"

class cl_flexgridTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void buildsUnions();
    void showsAndRefreshes();
    void writesEdits();
    void keepsEditsForItsOwner();
    void survivesRefusedQueries();
    void answersOneListPerGrid();
};

static const QStringList Rechnungen = {
    "Create table Rechnung (Rechnung_id counter Constraint [PK_R] Primary Key, Nummer integer, Suchname text "
    "(10), VK_Brutto text (30), Datum datetime)",
    "Insert into Rechnung (Nummer,Suchname,VK_Brutto,Datum) values (7,'Union Bau','123456',#12/24/2026#)",
    "Insert into Rechnung (Nummer,Suchname,VK_Brutto) values (8,'Tab\tbau','50')"};

static const cFeldliste Rechnungsfelder = {
    cFeld::Versteckt("ID", "R.Rechnung_id"),
    {"Nummer", "R.Nummer", "Re.-Nr.", 1000, "\\R000000"},
    {"Kunde", "R.Suchname"},
    {"VK_Brutto", "R.VK_Brutto", "Betrag", 1300, "#,##0.00", 100},
    {.Feldname = "Datum", .SQLTerm = "R.Datum", .Formatstring = "dd.mm.yyyy", .Readonly = true},
};

void cl_flexgridTest::buildsUnions() {
    cFeldliste felder = {{"ID", "R.id"}, {"Name"}};
    QCOMPARE(
        felder.SQL("from R where Name='Union Bau' or id in (Select id from (Select id from R union Select "
                   "id from M))"),
        "Select R.id as ID,Name from R where Name='Union Bau' or id in (Select id from (Select id from R "
        "union Select id from M))");
    felder["id"].Unionterme = {"M.id"};
    QCOMPARE(felder.SQL("from R UNION from M order by 1"),
             "Select R.id as ID,Name from R UNION Select M.id as ID,Name  from M order by 1");
    QCOMPARE(cFeldliste().SQL("from R"), "Select * from R");
    QVERIFY_THROWS_EXCEPTION(Error, felder["Nr"]);
}

void cl_flexgridTest::showsAndRefreshes() {
    Gridbuero buero;
    buero.execute(Rechnungen);
    cl_flexgrid liste(Rechnungsfelder, buero.datenbank);
    liste.Schluessel = "ID";
    liste.fg_show(buero.grid,
                  "from Rechnung as R where R.Suchname like 'Union%' or R.Nummer=8 order by R.Nummer");
    Grid& grid = *buero.grid;
    QCOMPARE(grid.rowCount(), 2);
    QCOMPARE(grid.text(1, "VK_Brutto"), "1234,56");
    QStringList gezeigt;
    for (int spalte = 0; spalte < grid.columnCount(); ++spalte)
        gezeigt << grid.shown(1, spalte);
    QCOMPARE(gezeigt, (QStringList{"", "1", "R000007", "Union Bau", "1.234,56", "24.12.2026"}));
    QCOMPARE(grid.text(2, "Kunde"), "Tab\tbau");
    QVERIFY(grid.isColumnHidden(1) && !buero.tippen(1, "Kunde", "x"));

    QCOMPARE(liste.cGridSpalteText("Kunde"), "");
    grid.setCurrent(2);
    QCOMPARE(liste.cGridSpalteTextListe("ID"), "2");
    QCOMPARE(liste.cGridSpalteTextListe("ID", true), "1,2");
    QVERIFY_THROWS_EXCEPTION(Error, liste.cGridSpalteTextListe("Kunde"));

    buero.execute({"Delete from Rechnung where Nummer=7"});
    liste.fg_refresh();
    QCOMPARE(buero.spalte("Nummer"), "8");
    QCOMPARE(liste.cGridSpalteText("Nummer"), "8");
    buero.execute(
        {"Insert into Rechnung (Nummer,Suchname) values (6,'Union')", "Delete from Rechnung where Nummer=8"});
    liste.fg_refresh();
    QCOMPARE(liste.cGridSpalteTextListe("ID"), ""); // no other row in its place
}

void cl_flexgridTest::writesEdits() {
    Gridbuero buero;
    buero.execute(Rechnungen);
    cl_flexgrid liste(Rechnungsfelder, buero.datenbank);
    liste.fg_show(buero.grid, "from Rechnung as R order by R.Nummer", cl_flexgrid::Eingabe::Speichern);
    QVERIFY(buero.tippen(1, "Kunde", "O'Neill"));
    QVERIFY(buero.tippen(1, "VK_Brutto", "1.000,5"));
    QVERIFY(buero.tippen(2, "VK_Brutto", ""));
    QVERIFY(!buero.tippen(1, "Datum", "1.1.2027"));
    QVERIFY(!buero.tippen(1, "Nummer", "x"));
    QCOMPARE(buero.office.dialogs.asked().size(), 1);
    QCOMPARE(buero.grid->text(1, "Nummer"), "7");
    QCOMPARE(buero.grid->shown(1, "VK_Brutto"), "1.000,50");
    QCOMPARE(buero.lesen("Select Nummer,Suchname,VK_Brutto from Rechnung"), "7|O'Neill|100050/8|Tab\tbau|/");

    for (const auto& [antwort, bleibt] : {std::pair(Answer::No, "Kranz/"), {Answer::Yes, "Lindt/"}}) {
        buero.execute({"Update Rechnung set Suchname='Kranz',VK_Brutto=5 where Nummer=7"}); // a colleague
        buero.office.dialogs.answer(antwort);
        buero.tippen(1, "Kunde", "Lindt");
        QVERIFY(buero.office.dialogs.asked().value(0).contains("\rDort steht jetzt: Kranz\r"));
        QCOMPARE(buero.lesen("Select Suchname from Rechnung where Nummer=7"), bleibt);
        QCoreApplication::processEvents();
        QCOMPARE(buero.grid->text(1, "Kunde") + u'/', bleibt);
        if (antwort == Answer::No)
            buero.execute({"Update Rechnung set Suchname='Kraus' where Nummer=7"});
        liste.fg_refresh();
    }
}

void cl_flexgridTest::keepsEditsForItsOwner() {
    Gridbuero buero;
    buero.execute(Rechnungen);
    cFeldliste felder = Rechnungsfelder;
    felder << cFeld::Versteckt("VK", "R.VK_Brutto");
    felder["VK_Brutto"].Editfeld = "VK";
    cl_flexgrid liste(felder, buero.datenbank);
    liste.fg_show(buero.grid, "from Rechnung as R order by R.Nummer", cl_flexgrid::Eingabe::Behalten);
    buero.grid->removeRow(1);
    buero.grid->addRow();
    QVERIFY(buero.tippen(2, "Kunde", "neu"));
    QVERIFY(buero.tippen(1, "VK_Brutto", "12,345"));
    QCOMPARE(buero.spalte("VK"), "1234|");
    QVERIFY(buero.tippen(1, "VK_Brutto", "x")); // the amount from before
    QCOMPARE(buero.spalte("VK") + buero.spalte("VK_Brutto") + buero.spalte("Kunde"), "50|0,5|Tab\tbau|neu");
    QCOMPARE(buero.lesen("Select VK_Brutto from Rechnung"), "123456/50/");
}

void cl_flexgridTest::survivesRefusedQueries() {
    Gridbuero buero;
    cl_flexgrid liste(Rechnungsfelder, buero.datenbank);
    liste.fg_show(buero.grid, "from Rechnung as R where R.Nummer=7"); // there is no such table yet
    QCOMPARE(buero.office.dialogs.asked().size(), 1);
    buero.execute(Rechnungen);
    liste.fg_refresh();
    QCOMPARE(buero.spalte("Nummer"), "7");
    liste.felder["Kunde"].ParameterSQL = "Select Suchname as D,Suchname as N from Kunden"; // refused, too
    liste.fg_show(buero.grid, "from Rechnungen as R");
    QCOMPARE(buero.office.dialogs.asked().size(), 1);
    QCOMPARE(buero.grid->rowCount(), 0);
    QCOMPARE(buero.grid->text(0, 2), "Re.-Nr.");
    QVERIFY(buero.grid->updatesEnabled());
}

void cl_flexgridTest::answersOneListPerGrid() {
    Gridbuero buero;
    buero.execute(Rechnungen);
    cFeldliste felder = Rechnungsfelder;
    felder << cFeld::Versteckt("VK", "R.VK_Brutto");
    felder["Nummer"].Editfeld = "VK";
    auto alte = std::make_unique<cl_flexgrid>(felder, buero.datenbank);
    alte->fg_show(buero.grid, "from Rechnung as R", cl_flexgrid::Eingabe::Behalten);
    cl_flexgrid neue(Rechnungsfelder, buero.datenbank);
    neue.fg_show(buero.grid, "from Rechnung as R", cl_flexgrid::Eingabe::Behalten);
    QVERIFY(buero.tippen(1, "Nummer", "9"));
    QCOMPARE(buero.grid->text(1, "Nummer"), "9");
    alte.reset();
    delete buero.grid; // windows may go in any order
}

REGISTER_TEST(cl_flexgridTest)
#include "cl_flexgridTest.moc"
