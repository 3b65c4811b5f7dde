#include "Gridbuero.h"
#include "gridframe/cl_fgAllgemein.h"
#include "gridframe/cl_flexgrid1.h"

class SonderlistenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void computesWhatIsOpen();
    void writesSupplierData();
};

void SonderlistenTest::computesWhatIsOpen() {
    Gridbuero buero;
    buero.execute(
        {"Create table Plan (Plan_id counter Constraint [PK_P] Primary Key, Gesamt float, Geliefert float)",
         "Insert into Plan (Gesamt,Geliefert) values (1010,4)", "Insert into Plan (Gesamt) values (5)"});
    cl_fgAllgemein liste(
        {{"Gesamt"},
         {"Geliefert"},
         {.Feldname = "Offen",
          .Rechnung = [](const Zeilenzahl& zahl) { return zahl("Gesamt") - zahl("Geliefert"); }},
         {"HOCHRECHNEN", "1"}},
        buero.datenbank);
    liste.fg_show(buero.grid, "from Plan order by Plan_id", cl_flexgrid::Eingabe::Speichern);
    QCOMPARE(buero.spalte("Offen"), "1.006,00|");
    QCOMPARE(buero.grid->shown(1, "HOCHRECHNEN"), "ja");
    QVERIFY(buero.tippen(2, "Geliefert", "1,5") && !buero.tippen(2, "Offen", "1"));
    QCOMPARE(buero.spalte("Offen"), "1.006,00|3,50");
    liste.fg_refresh();
    QCOMPARE(buero.spalte("Offen"), "1.006,00|3,50");
}

void SonderlistenTest::writesSupplierData() {
    Gridbuero buero;
    buero.execute({"Create table Ast_Datanorm (DN_id integer, KBN text (20))",
                   "Insert into Ast_Datanorm values (17,'alt')",
                   "Create table Preise (DN_id integer, VPE_Korrektur integer, Preis integer, EK integer)",
                   "Insert into Preise values (17,0,100,50)", "Insert into Preise values (18,0,100,50)"});
    cl_flexgrid1 liste({cFeld::Versteckt("ID", "P.DN_id"),
                        {"KBN", "D.KBN"},
                        {"VPE_KORREKTUR", "P.VPE_Korrektur"},
                        {.Feldname = "VK", .SQLTerm = "P.Preis", .Faktor = 100},
                        cFeld::Versteckt("EK_Cent", "P.EK"),
                        {.Feldname = "EK", .SQLTerm = "P.EK", .Faktor = 100, .Editfeld = "EK_Cent"}},
                       "Preise", "ID", buero.datenbank);
    liste.cShowGrid(buero.grid, "Preise as P left join Ast_Datanorm as D on D.DN_id=P.DN_id", {}, "P.DN_id");
    QVERIFY(buero.tippen(1, "KBN", "neu") && buero.tippen(1, "VK", "12,5"));
    QCOMPARE(buero.grid->shown(1, "VPE_KORREKTUR"), "nein");
    QCOMPARE(buero.lesen("Select * from Ast_Datanorm"), "17|neu/");
    QCOMPARE(buero.lesen("Select * from Preise"), "17|0|1250|50/18|0|100|50/");

    QVERIFY(buero.tippen(1, "EK", "7,505") && buero.tippen(2, "EK", "x")); // which is none
    QCOMPARE(buero.spalte("EK") + "/" + buero.spalte("EK_Cent"), "7,5|0,5/750|50");
    QCOMPARE(buero.lesen("Select EK from Preise"), "750/50/");
}

REGISTER_TEST(SonderlistenTest)
#include "SonderlistenTest.moc"
