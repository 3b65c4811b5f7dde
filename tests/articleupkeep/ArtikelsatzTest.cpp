#include "articleupkeep/Artikelsatz.h"

#include "Artikelbuero.h"
#include "Test.h"
#include "articles/Artikelpreise.h"
#include "articleupkeep/Artikeleigenschaften.h"
#include "articleupkeep/Artikelloeschung.h"
#include "articleupkeep/Lieferantensatz.h"
#include "database/Arbeitsdatenbank.h"

class ArtikelsatzTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void makesAndRenamesArticles();
    void keepsPricesAtAnotherSupplier();
    void copiesServices();
    void pricesHours();
    void deletesOrDiscontinues();
    void keepsWhatDocumentsUse();
    void changesProperties();
};

static QString Links() {
    return WorkingOffice::rows("Select Lieferant,KBN,EK,VK_Faktor from ast_Datanorm");
}

void ArtikelsatzTest::makesAndRenamesArticles() {
    Artikelbuero office;
    office.run("Insert into ast_Lieferant (Lieferant,Firma,VK_Faktor) values (7,'Velbring',1.5)");
    const Artikelangaben rohr{.Nummer = " 4711", .Kurztext = "Rohr 1/2'", .Lieferant = 7, .KBN = "4711"};
    const qint64 id = Neuanlage_Artikel(rohr);
    const QString zeile = "Select Matchcode,Kurztext,Stufe,VK_Liste,VK_Faktor,Aktualisierung_EK from Artikel "
                          "where Artikel_id="
                          + office.zahl(id);
    QCOMPARE(office.rows(zeile), "4711_007|Rohr 1/2'|100|0|1,5|1/");
    QCOMPARE(Links(), "7|4711|0|1,5/");
    QCOMPARE(Meldung([&] { Neuanlage_Artikel(rohr); }), "Artikel-Nr. bereits vorhanden!");
    QCOMPARE(Meldung([&] { Neuanlage_Artikel({.Nummer = " ", .Kurztext = "", .KBN = ""}); }),
             "Bitte Artikel angeben!");

    const qint64 eigener = Neuanlage_Artikel({.Nummer = "4711", .Kurztext = "", .KBN = ""});
    QCOMPARE(office.Nummern(), "4711_0/4711_007/");
    QCOMPARE(office.rows("Select VK_Faktor from Artikel where Matchcode='4711_0'"), "1/");

    // Its own number is free to it; a supplier's link changes or goes, but never comes.
    Umbenennen_Artikel(id, {.Nummer = "4711", .Kurztext = "Rohr", .Lieferant = 7, .KBN = "47-11"});
    QCOMPARE(Links(), "7|47-11|0|1,5/");
    QCOMPARE(Meldung([&] { Umbenennen_Artikel(eigener, rohr); }), "Artikel-Nr. bereits vergeben!");
    Umbenennen_Artikel(id, {.Nummer = "4712", .Kurztext = "Rohr", .KBN = ""});
    Umbenennen_Artikel(eigener, rohr);
    QCOMPARE(office.Nummern(), "4711_007/4712_0/");
    QCOMPARE(Links(), "");

    // A number of the office's own making stays; it gets an end where nothing else tells the supplier.
    const Artikelangaben eigene{.Nummer = "ROHR", .Kurztext = "neu", .Lieferant = 7, .KBN = ""};
    office.run("Update Artikel set Matchcode='ROHR' where Matchcode='4712_0'"); // it came with a file
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant) values (" + office.zahl(id) + ",7)");
    Umbenennen_Artikel(id, eigene);
    QCOMPARE(office.Nummern(), "4711_007/ROHR/");
    office.run("Delete from ast_Datanorm");
    Umbenennen_Artikel(id, eigene);
    QCOMPARE(office.Nummern(), "4711_007/ROHR_007/");
}

void ArtikelsatzTest::keepsPricesAtAnotherSupplier() {
    Artikelbuero office;
    const qint64 id = office.Liefervon(1, "A");
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('R',1,0.35)");
    office.run("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent) values ('R',2,0.1)");
    office.run("Update ast_Datanorm set EK=1001,RGR='R'");
    office.run("Update Artikel set Aktualisierung_EK=1,Aktualisierung_VK=1,VK_Faktor=2");
    Umbenennen_Artikel(id, {.Nummer = "A", .Kurztext = "", .Lieferant = 2, .KBN = "A"});
    Berechnen_Preise();
    QCOMPARE(office.rows("Select EK,VK_Liste from Artikel"), "651|1302/");
}

void ArtikelsatzTest::copiesServices() {
    Artikelbuero office;
    const qint64 quelle = Neuanlage_Leistung({.Nummer = "WC", .Kurztext = "WC montieren", .Stufe = 102});
    const qint64 teil = office.Artikel("T");
    office.Teil(quelle, teil, 3);
    office.run("Update Artikel set Rabatt='R',VPE=2.5,Einheit='St',VK_Liste=12345,Auslauf_Artikel=1 where "
               "Matchcode='WC'");
    const qint64 kopie = Kopieren_Leistung(quelle, {.Nummer = "WC2", .Kurztext = "WC", .Stufe = 101}, true);
    QCOMPARE(
        office.rows("Select Kurztext,Produkttyp,Stufe,Rabatt,VPE,Einheit,VK_Liste,VK_Faktor,Auslauf_Artikel "
                    "from Artikel where Matchcode='WC2'"),
        "WC|WC|102|R|2,5|St|12345|1|/");
    QCOMPARE(office.rows("Select Artikel_n_id,nn,Menge,hochrechnen from Ast_A_A where Artikel_id="
                         + office.zahl(kopie)),
             office.zahl(teil) + "|3|2|0/");
    Kopieren_Leistung(quelle, {.Nummer = "WC3", .Kurztext = "", .Stufe = 102}, false);
    QCOMPARE(office.number("Select count(*) from Ast_A_A"), 2);
    QCOMPARE(Meldung([&] { Kopieren_Leistung(99, {.Nummer = "X", .Kurztext = "", .Stufe = 102}, true); }),
             "Der Artikel ist nicht mehr vorhanden.");
    QCOMPARE(Meldung([&] { Umbenennen_Leistung(quelle, "WC", "neu"); }), "Artikel-Nr. bereits vergeben!");
    Umbenennen_Leistung(quelle, "WC1", "neu");
    QCOMPARE(office.Nummern("Kurztext='neu' and Produkttyp='neu'"), "WC1/");
}

void ArtikelsatzTest::pricesHours() {
    Artikelbuero office;
    Neuanlage_Leistung({.Nummer = "LOHN", .Kurztext = "", .Stufe = arbeitsdatenbank.Stufe_Arbeitszeit});
    office.run("Update Artikel set EK_Manuell=5000,VK_Faktor=1.5");
    Berechnen_Preise();
    QCOMPARE(office.rows("Select Stufe,VK_Liste from Artikel"), "50|7500/");
}

void ArtikelsatzTest::deletesOrDiscontinues() {
    Artikelbuero office;
    const qint64 frei = office.Liefervon(1, "FREI"), teil = office.Liefervon(1, "TEIL"),
                 verkauft = office.Liefervon(1, "VERKAUFT"), seite = office.Artikel("SEITE");
    const qint64 paket = office.Artikel("PAKET", 101), leistung = office.Artikel("VERKAUFT", 102);
    office.Teil(paket, teil);
    office.Teil(paket, seite, 2);
    office.Teil(leistung, verkauft);
    office.Teil(office.Artikel("EIGENE", 102), teil); // of the office's own making
    office.run("Insert into adp_Struktur (Register) values ('A.1.1')");
    office.aufSeite(seite, 1);
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant) values (0,1)");
    for (const qint64 id : {frei, teil}) // with a group of alternatives
        office.run("Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id,Gruppe_n_id) values ("
                   + office.zahl(id) + ",0,5)");

    // The service that sold one of them goes with it, which keeps the article this time.
    const Loeschergebnis ergebnis = Loeschen_Artikel({frei, teil, verkauft, seite});
    QCOMPARE(ergebnis.Meldung(), "2 Artikel wurden gelöscht.\r3 Artikel wurden Auslauf-Artikel.\r"
                                 "Die Preisliste zeigt sie weiter, bis Sie sie dort entfernen: Seite A.1.1.");
    QCOMPARE(office.Nummern("Auslauf_Artikel=1"), "SEITE/TEIL_001/VERKAUFT_001/");
    QCOMPARE(office.Nummern("Auslauf_Artikel is Null"), "EIGENE/PAKET/");
    QCOMPARE(office.number("Select count(*) from ast_Datanorm"), 3);
    QCOMPARE(office.number("Select count(*) from Ast_A_A"), 3);
    QCOMPARE(office.rows("Select Artikel_id from Ast_Zubehör_A"), office.zahl(teil) + u'/');
    QCOMPARE(Loeschen_Artikel({verkauft}).geloescht, 1);
    QCOMPARE(Meldung([] { Loeschen_Artikel({}); }), "Keine Artikel zum Löschen ausgewählt!");
}

void ArtikelsatzTest::keepsWhatDocumentsUse() {
    Artikelbuero office;
    QList<qint64> alle;
    for (const char* beleg : {"Vorgang_pos (Artikel_id)", "Rechnung_pos (Artikel_id)", "STL_V_A (Artikel_id)",
                              "STL_V_A (Artikel_n_id)", "STL_L_A (Artikel_id)"}) {
        alle << office.Liefervon(1, office.zahl(alle.size()));
        office.run(QString("Insert into %1 values (%2)").arg(beleg).arg(alle.last()));
    }
    office.run("Insert into Vorgang_pos (Artikel_id) values (Null)");
    const Loeschergebnis ergebnis = Loeschen_Artikel(alle + QList{office.Liefervon(2, "FREI")});
    QCOMPARE(ergebnis.Meldung(), "1 Artikel wurden gelöscht.\r5 Artikel wurden Auslauf-Artikel.");
    QCOMPARE(office.number("Select count(*) from Artikel where Auslauf_Artikel=1"), 5);
    QCOMPARE(Meldung([] { Loeschen_Lieferant(1); }), "Es sind Artikel in Benutzung!");
}

void ArtikelsatzTest::changesProperties() {
    Artikelbuero office;
    QList<qint64> ids;
    for (int i = 0; i < 1001; ++i) // more than one statement takes
        ids << office.Artikel("A" + office.zahl(i));
    const qint64 anderer = office.Liefervon(1, "B");
    Artikeleigenschaften{.Einheit = "m", .Rabatt = "fest", .Auslauf_Artikel = true, .VK_Faktor = 2.5}.setzen(
        ids);
    QCOMPARE(office.number(
                 "Select count(*) from Artikel where Einheit='m' and Rabatt='F' and Auslauf_Artikel=1 and "
                 "VK_Faktor=2.5 and Fremd_artikel is Null"),
             1001);
    Artikeleigenschaften{.Einheit = "", .Lagergruppe = "Keller"}.setzen(ids + QList{anderer});
    QCOMPARE(office.number("Select count(*) from Artikel where Einheit is Null"), 1002);
    QCOMPARE(office.rows("Select Lagergruppe from ast_Datanorm"), "Keller/");
    QCOMPARE(Meldung([&] { Artikeleigenschaften{}.setzen(ids); }), "Es wurde keine Aktion ausgewählt");
}

REGISTER_TEST(ArtikelsatzTest)
#include "ArtikelsatzTest.moc"
