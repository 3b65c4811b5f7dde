#include "articleupkeep/Lieferantensatz.h"

#include "Artikelbuero.h"
#include "Test.h"

class LieferantensatzTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void refusesWhatIsWrong();
    void tellsWhereThePricesAre();
    void deletesItsOwnArticlesOnly();
};

void LieferantensatzTest::refusesWhatIsWrong() {
    Artikelbuero office;
    office.run("Insert into ast_Lieferant (Lieferant) values (5)");
    const Lieferantensatz gut{.Firma = "Velbring", .DB_Name = "Velbring", .Lieferant = "7", .Datenbank = ""};
    const auto meldung = [&](auto aenderung) {
        Lieferantensatz satz = gut;
        aenderung(satz);
        return Meldung([&] { satz.anlegen(); });
    };
    QCOMPARE(meldung([](auto& satz) { satz.Firma = " "; }), "Bitte Lieferant eintragen!");
    for (const char* name : {"", "allgemein", "Rechnung", "Zugang", "a,b", "a;b", "a]", "a=b", "a\nb"})
        QCOMPARE(meldung([&](auto& satz) { satz.DB_Name = name; }),
                 "Bitte eindeutigen Bestandsnamen eintragen!");
    for (const char* nummer : {"", "0", "1,5", "1000", "-1", "x"})
        QCOMPARE(meldung([&](auto& satz) { satz.Lieferant = nummer; }),
                 "Bitte eindeutige Lieferantennummer eintragen!");
    QCOMPARE(meldung([](auto& satz) { satz.Lieferant = "005"; }),
             "Angaben unzulässig.\rBitte eindeutige Lieferantennummer eintragen!");
    QCOMPARE(office.number("Select count(*) from ast_Lieferant"), 1);
}

void LieferantensatzTest::tellsWhereThePricesAre() {
    Artikelbuero office;
    const auto eintrag = [](const char* abschnitt) {
        return INI_Lesen(abschnitt, "Datenbankpfad") + u'|' + INI_Lesen(abschnitt, "Datenbank");
    };
    Lieferantensatz{.Firma = "Velbring",
                    .DB_Name = "Velbring ",
                    .Lieferant = "7",
                    .Datenbank = "<keine>",
                    .VK_Faktor = 1.5}
        .anlegen();
    QCOMPARE(office.rows("Select Lieferant,Firma,DB_Name,VK_Faktor from ast_Lieferant"),
             "7|Velbring|Velbring|1,5/");
    QCOMPARE(eintrag("Velbring"), "C:\\|Velbring.mdb");
    const Lieferantensatz talhoff{
        .Firma = "Talhoff", .DB_Name = "Talhoff", .Lieferant = "8", .Datenbank = "C:\\dn\\t.mdb"};
    QVERIFY(!talhoff.Bestand_bekannt());
    talhoff.anlegen();
    QCOMPARE(eintrag("Talhoff"), "C:\\dn\\|t.mdb");
    QCOMPARE(INI_Lesen("Allgemein", "Datanorm"), "Velbring,Talhoff");

    // A second supplier of the same data leaves them where they are.
    const Lieferantensatz zweiter{.Firma = "T2", .DB_Name = "TALHOFF", .Lieferant = "9", .Datenbank = ""};
    QVERIFY(zweiter.Bestand_bekannt());
    zweiter.anlegen();
    QCOMPARE(eintrag("Talhoff"), "C:\\dn\\|t.mdb");
    QCOMPARE(INI_Lesen("Allgemein", "Datanorm"), "Velbring,Talhoff");
}

void LieferantensatzTest::deletesItsOwnArticlesOnly() {
    Artikelbuero office;
    for (const char* nummer : {"1", "2"}) {
        office.run(QString("Insert into ast_Lieferant (Lieferant) values (%1)").arg(nummer));
        office.run(QString("Insert into AST_Rabattgruppe (Liefer,RGR) values (%1,'R')").arg(nummer));
    }
    office.Liefervon(1, "A");
    office.Liefervon(2, "B");
    office.aufSeite(office.Liefervon(1, "S"), 17);
    QCOMPARE(Meldung([] { Loeschen_Lieferant(1); }), "Es sind Artikel in Benutzung!");
    office.run("Delete from adp_S_Item");
    Loeschen_Lieferant(1);
    QCOMPARE(office.Nummern(), "B_002/");
    QCOMPARE(office.rows("Select Lieferant from ast_Datanorm")
                 + office.rows("Select Lieferant from ast_Lieferant")
                 + office.rows("Select Liefer from AST_Rabattgruppe"),
             "2/2/2/");
}

REGISTER_TEST(LieferantensatzTest)
#include "LieferantensatzTest.moc"
