#include "FailingDisk.h"
#include "Vorgangsbuero.h"
#include "database/Schema.h"
#include "documents/Vorgangsablauf.h"
#include "platform/text/Dates.h"

#include <random>

class Cl_VorgangTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init() { text::fixNow(text::dateTime(2026, 12, 24, 13, 5, 9)); }
    void cleanup() { text::fixNow({}); }

    void storesAndLoads();
    void storesTheTitlesOfAllKinds();
    void knowsWhetherItStillSaysWhatIsStored();
    void storesOnlyWhatChanged();
    void leavesNothingBehindAfterAFailure();
    void storesOnceWhenTheConnectionBreaks_data();
    void storesOnceWhenTheConnectionBreaks();
    void keepsTextsThatCannotBeReplaced();
    void readsOldRows();
    void turnsIntoTheNextKind();
    void percentageStaysOne();
    void keepsStoredSums();
    void holdsFixedPrices();
    void noticesWhatColleaguesStore();
    void sharesNoNumberAfterARestoring();
    void findsTheArticlesThatColleaguesReplace();
    void dunsInvoices();
    void storesCommissions();
    void addsThePrefix();
};

static const QStringList Zeilen = {"0|Heizung|TITEL 1", "1|PU-100|Pumpe O'Neil|2,5|12,5",
                                   "2|PU-200|Bessere|1|20", "1||frei\tmit Tabulator|1.250|0,01"};

void Cl_VorgangTest::storesAndLoads() {
    Vorgangsbuero buero;
    buero.run("Update Nummern set ANummer=16");
    Cl_Vorgang angebot(Beleg::Angebot);
    angebot.Laden();
    QCOMPARE(angebot.nummer, 0);
    QVERIFY(angebot.Datum(0).isNull());
    angebot.id_Kunde = 5;
    angebot.suchname = "Lindt";
    angebot.Set_Datum(0, text::today());
    angebot.Set_Lieferanschrift(7, "Bäk");
    angebot.Set_RTF(2, "{\\rtf1 Danke}");
    buero.eingeben(angebot.Positionen, Zeilen);
    angebot.Positionen[1].Langposition = true;
    angebot.Positionen[1].Langtext = "{\\rtf1 lang}";
    angebot.Positionen[1].EK = 750;
    angebot.Positionen[1].Einheit = "Stk";
    angebot.Positionen[1].Abbildung = "C:\\Bilder\\Pumpe.jpg";
    angebot.Positionen.einfuegen(2); // never filled
    angebot.Festpreis_uebernehmen();
    angebot.Nachlass_prozent_geben(10);
    QVERIFY(angebot.speichern());
    QCOMPARE(angebot.nummer, 17);

    const QString kopf =
        "Select Nummer,stufe,Datum_Stand,Vorgangsdatum,Datum_bis,Suchname,lOrt,lPLZ,VK_Preis,"
        "Nachlass_netto,Fest_Brutto,Rabatt_prozent,Rabatt_netto from Vorgang";
    QCOMPARE(buero.rows(kopf), "17|80|24.12.2026 13:05:09|24.12.2026||Lindt|Bäk||4375|438|0|1|0/");
    QCOMPARE(buero.rows("Select nn,Postyp,Titel,Matchcode,Kurztext,Menge_gesamt,VK_Preis,VK_Liste,EK_preis,"
                        "Artikel_id,Langposition,Langtext from Vorgang_pos order by nn"),
             "1|0|TITEL 1||Heizung|0|0|0|0|0|0|/"
             "2|1||PU-100|Pumpe O'Neil|2,5|1250|1250|750|0|1|{\\rtf1 lang}/"
             "3|2||PU-200|Bessere|1|2000|2000|0|0|0|/"
             "4|1|||frei\tmit Tabulator|1250|1|1|0|0|0|/");
    QCOMPARE(buero.zeilen(angebot.Positionen, &Position::id, &Position::Pos), "1|/2|1/0|/3|Opt./4|2/");
    angebot.Positionen.entfernen(2);
    const QList<Position> gespeichert(angebot.Positionen.begin(), angebot.Positionen.end());

    Cl_Vorgang geladen(Beleg::Angebot);
    geladen.Laden(angebot.id_Vorgang);
    QVERIFY(std::ranges::equal(geladen.Positionen, gespeichert));
    QCOMPARE(geladen.RTF(0) + geladen.RTF(2) + geladen.RTF(3), "{\\rtf1 Danke}");
    QCOMPARE(geladen.Vorgabe(), Preisvorgabe::Prozent);
    QVERIFY(geladen.speichern());
    QCOMPARE(buero.rows("Select count(*) from Vorgang"), "1/");
    QVERIFY(std::ranges::equal(geladen.Positionen, gespeichert));
}

void Cl_VorgangTest::storesTheTitlesOfAllKinds() {
    const Vorgangsbuero buero;
    const auto gespeichert = [](const Dokumentart& art, const QString& titel) {
        Cl_Vorgang vorgang(art.Typ);
        vorgang.Laden();
        vorgang.id_Kunde = 5;
        vorgang.Vorgangsart = titel;
        vorgang.speichern();
        Cl_Vorgang gelesen(art.Typ);
        gelesen.Laden(vorgang.id_Vorgang);
        return gelesen.Vorgangsart;
    };
    for (const Dokumentart& art : Dokumentart::mit_Reiter()) {
        for (const Dokumentart::Unterart& unterart : art.Arten)
            QCOMPARE(gespeichert(art, unterart.Name), unterart.Name);
        const QString lang = "Letzte Mahnung vor dem Mahnbescheid"; // somebody may call one so
        QCOMPARE(gespeichert(art, lang), lang);
    }
}

void Cl_VorgangTest::knowsWhetherItStillSaysWhatIsStored() {
    Vorgangsbuero buero;
    Cl_Vorgang rechnung(Beleg::Rechnung);
    rechnung.Laden();
    rechnung.id_Kunde = 5;
    rechnung.Set_Datum(0, text::now());
    rechnung.Set_Lieferanschrift(7, "Bonn ");
    buero.eingeben(rechnung.Positionen, Zeilen);
    rechnung.Nachlass_geben(100);
    QVERIFY(!rechnung.unveraendert());
    QVERIFY(rechnung.speichern());
    QVERIFY(rechnung.unveraendert());

    using Aenderung = std::function<void(Cl_Vorgang&)>;
    const std::pair<Aenderung, bool> faelle[] = {
        {[](auto& r) { r.suchname = "Lindt", r.Bearbeiter_id = 2, r.Set_RTF(2, "Danke"); }, true},
        {[](auto& r) { r.Set_Datum(0, text::today()), r.Set_Lieferanschrift(7, "Bonn"); }, true},
        {[](auto& r) { r.Positionen.einfuegen(1); }, true}, // still empty
        {[](auto& r) { r.id_Kunde = 6; }, false},
        {[](auto& r) { r.Set_Lieferanschrift(7, "Bonn 7"); }, false},
        {[](auto& r) { r.Vorgangstyp_id = Art_Gutschrift; }, false},
        {[](auto& r) { r.Set_Datum(1, text::today()); }, false},
        {[](auto& r) { r.Positionen[1].Kurztext += "7"; }, false},
        {[](auto& r) { r.Nachlass_geben(101); }, false},
    };
    for (const auto& [aendern, unveraendert] : faelle) {
        Cl_Vorgang geladene(Beleg::Rechnung);
        geladene.Laden(rechnung.id_Vorgang);
        QVERIFY(geladene.unveraendert());
        aendern(geladene);
        QCOMPARE(geladene.unveraendert(), unveraendert);
    }
}

void Cl_VorgangTest::storesOnlyWhatChanged() {
    Vorgangsbuero buero;
    Cl_Vorgang rechnung(Beleg::Rechnung);
    rechnung.Laden();
    rechnung.id_Kunde = 5;
    buero.eingeben(rechnung.Positionen, {"1|A|a|1|1", "1|B|b|1|1", "1|C|c|1|1"});
    rechnung.speichern();

    buero.run("Insert into Rechnung_pos (Rechnung_id,nn,Postyp) values (99,1,1)");
    buero.run("Delete from Rechnung_pos where Matchcode='C'"); // by another workstation
    rechnung.Positionen.entfernen(0);
    buero.eingeben(rechnung.Positionen, {"1|D|d|1|1"});
    rechnung.speichern();
    QCOMPARE(buero.rows("Select Rechnung_Pos_ID,Rechnung_id,nn,Matchcode from Rechnung_pos order by 2,3"),
             "2|1|1|B/5|1|2|C/6|1|3|D/4|99|1|/");
    QCOMPARE(buero.zeilen(rechnung.Positionen, &Position::id), "2/5/6/");

    while (!rechnung.Positionen.isEmpty())
        rechnung.Positionen.entfernen(0);
    rechnung.speichern();
    QCOMPARE(buero.rows("Select Rechnung_id from Rechnung_pos"), "99/");

    buero.run("Delete from Rechnung");
    QVERIFY_THROWS_EXCEPTION(Error, rechnung.speichern());
    QVERIFY_THROWS_EXCEPTION(Error, rechnung.Laden(1));
}

void Cl_VorgangTest::leavesNothingBehindAfterAFailure() {
    Vorgangsbuero buero;
    Cl_Vorgang angebot(Beleg::Angebot);
    angebot.Laden();
    buero.eingeben(angebot.Positionen, Zeilen);
    QVERIFY_THROWS_EXCEPTION(Error, angebot.speichern()); // no customer
    QCOMPARE(angebot.nummer, 0);

    angebot.id_Kunde = 5;
    angebot.Positionen[3].Menge = 1e15; // no sum holds that
    QVERIFY_THROWS_EXCEPTION(Error, angebot.speichern());
    angebot.Positionen[3].Menge = 1250;

    angebot.Positionen[3].Nummer = QString(31, u'x'); // longer than its column
    QVERIFY_THROWS_EXCEPTION(DataError, angebot.speichern());
    QCOMPARE(buero.zeilen(angebot.Positionen, &Position::id), "0/0/0/0/");
    QCOMPARE(angebot.id_Vorgang, 0);
    QCOMPARE(buero.number("Select count(*) from Vorgang") + buero.number("Select count(*) from Vorgang_pos"),
             0);

    QCOMPARE(angebot.nummer, 0);
    angebot.Positionen[3].Nummer.clear();
    QVERIFY(angebot.speichern());
    QCOMPARE(angebot.nummer, 1); // none is missing
    QCOMPARE(buero.rows("Select Kurztext from Vorgang_pos where Postyp=0"), "Heizung/");

    // The same for a stored one: nothing is lost.
    angebot.Positionen.entfernen(1);
    angebot.Positionen[2].Kurztext = QString(256, u'x');
    QVERIFY_THROWS_EXCEPTION(Error, angebot.speichern());
    QCOMPARE(buero.number("Select count(*) from Vorgang_pos"), 4);
}

void Cl_VorgangTest::storesOnceWhenTheConnectionBreaks_data() {
    QTest::addColumn<bool>("doch_gespeichert");
    QTest::newRow("not stored") << false;
    QTest::newRow("stored, and nobody knows") << true;
}

void Cl_VorgangTest::storesOnceWhenTheConnectionBreaks() {
    QFETCH(bool, doch_gespeichert);
    const Vorgangsbuero buero;
    Cl_Vorgang rechnung(Beleg::Rechnung);
    rechnung.Laden();
    rechnung.id_Kunde = 5;
    buero.eingeben(rechnung.Positionen, Zeilen);
    const auto abgebrochen = [&] {
        const LostCommit freigabe(doch_gespeichert);
        QVERIFY_THROWS_EXCEPTION(DataError, rechnung.speichern());
    };
    const auto gespeichert = [&] {
        return buero.rows("Select Nummer,(select count(*) from Rechnung_pos as P where "
                          "P.Rechnung_id=R.Rechnung_id) as n from Rechnung as R")
               + buero.rows("Select count(*) from Rechnung_pos");
    };
    abgebrochen(); // a new one
    buero.eingeben(rechnung.Positionen, {"1|PU-300|Dritte|1|5"});
    abgebrochen(); // once more
    QVERIFY(rechnung.speichern());
    QCOMPARE(gespeichert(), "1|5/5/");
    rechnung.Positionen.entfernen(0);
    abgebrochen();                 // one that was stored before
    QVERIFY(rechnung.speichern()); // and isn't a colleague's now
    QCOMPARE(gespeichert(), "1|4/4/");

    // In the same second a colleague's gets the key and number that this one would have had.
    Cl_Vorgang weitere(Beleg::Rechnung), kollege(Beleg::Rechnung);
    for (Cl_Vorgang* neue : {&weitere, &kollege}) {
        neue->Laden();
        neue->id_Kunde = neue == &weitere ? 5 : 6;
        buero.eingeben(neue->Positionen, {"1|PU-100|Pumpe|1|5"});
    }
    {
        const LostCommit freigabe(doch_gespeichert);
        QVERIFY_THROWS_EXCEPTION(CommitInDoubt, weitere.speichern());
    }
    QVERIFY(kollege.speichern());
    QVERIFY(weitere.speichern());
    QCOMPARE(buero.rows("Select Adressen_id from Rechnung order by Adressen_id"), "5/5/6/");
}

void Cl_VorgangTest::keepsTextsThatCannotBeReplaced() {
    Vorgangsbuero buero;
    Cl_Vorgang angebot(Beleg::Angebot);
    angebot.Laden();
    angebot.id_Kunde = 5;
    angebot.Set_RTF(0, "Brief");
    angebot.Set_RTF(1, "davor");
    QVERIFY(angebot.speichern());

    buero.run("Alter table Anschreiben drop column anschreiben");
    angebot.Set_RTF(0, "neuer Brief");
    angebot.Set_RTF(1, {});
    angebot.suchname = "Lindt";
    QVERIFY(!angebot.speichern());
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(buero.rows("Select count(*) from Anschreiben") + buero.rows("Select count(*) from Vorgangstext"),
             "1/0/");
    QCOMPARE(buero.rows("Select Suchname from Vorgang"), "Lindt/");
}

void Cl_VorgangTest::readsOldRows() {
    Vorgangsbuero buero;
    buero.run("Insert into Vorgang (Nummer,stufe) values (7,80)");
    buero.run("Insert into Vorgang (Nummer,stufe,Rabatt_prozent,Nachlass_netto) values (7,100,1,'0')");
    buero.run("Insert into Vorgang_pos (Vorgang_id,nn) values (2,1)"); // without a type
    buero.run("Insert into Vorgang_pos (Vorgang_id,nn,Postyp,VK_preis,VK_Liste,Menge_gesamt,Rabtyp,Langtext) "
              "values (2,2,1,'1250','1500',2,'F','alt')");
    Cl_Vorgang auftrag(Beleg::Auftrag);
    auftrag.Laden(2);
    QCOMPARE(auftrag.Bezugsvorgang_id, 1);
    QCOMPARE(auftrag.Datum(0), Value(text::now()));
    QVERIFY(auftrag.Datum(1).isNull());
    QCOMPARE(auftrag.Vorgabe(), Preisvorgabe::Gesamt);
    QCOMPARE(buero.zeilen(auftrag.Positionen, &Position::typ, &Position::VK, &Position::Liste,
                          &Position::Langtext),
             "-1|0|0|/1|1250|1500|/");

    auftrag.id_Kunde = 5;
    QVERIFY(auftrag.speichern());
    QCOMPARE(buero.rows("Select Vorgang_Pos_ID,nn from Vorgang_pos"), "2|1/");

    // Net less discount, with the tax of its rate: that of the office when there is none, and 0 is one.
    for (const auto& [spalten, summen] : std::initializer_list<std::pair<const char*, const char*>>{
             {"VK_brutto='107100.0'", "1900|17100|107100"},
             {"VK_mwst='17100'", "1900|17100|107100"},
             {"MWST_Satz=Null", "1900|17100|107100"},
             {"MWST_Satz='7.6'", "760|6840|96840"},
             {"MWST_Satz='0'", "0|0|90000"},
             {"VK_Preis=Null,Nachlass_netto=Null", "1900|475|2975"}}) {
        buero.run("Update Vorgang set VK_Preis='100000',Nachlass_netto='10000',VK_mwst=Null,VK_brutto=Null,"
                  "MWST_Satz='1900'");
        buero.run(QString("Update Vorgang set ") + spalten);
        Arbeitsdatenbank_oeffnen();
        auftrag.Laden(2);
        auftrag.Summen_berechnen();
        QCOMPARE(QString("%1|%2|%3")
                     .arg(auftrag.MWST_SATZ_SQL_VALUE)
                     .arg(auftrag.MWST_SQL_VALUE)
                     .arg(auftrag.Brutto_SQL_VALUE),
                 summen);
    }

    buero.run("Update Vorgang_pos set VK_preis='1234.5'");
    auftrag.Laden(2);
    QCOMPARE(auftrag.Positionen[0].VK, 1234);
    buero.run("Update Vorgang_pos set VK_preis='teuer'");
    try {
        auftrag.Laden(2);
        QFAIL("read");
    } catch (const Error& fehler) {
        QVERIFY2(fehler.text().startsWith("Auftrag 7: "), qPrintable(fehler.text()));
    }
}

void Cl_VorgangTest::turnsIntoTheNextKind() {
    Vorgangsbuero buero;
    Cl_Vorgang angebot(Beleg::Angebot);
    angebot.Laden();
    angebot.id_Kunde = 5;
    angebot.Nachlass_geben(500);
    buero.eingeben(angebot.Positionen, Zeilen);
    angebot.Positionen[1].Langposition = true;
    angebot.Positionen[1].Langtext = "{\\rtf1 lang}";
    angebot.speichern();

    const auto auftrag = Auftrag_aus_Angebot(angebot.id_Vorgang);
    QCOMPARE(buero.zeilen(auftrag->Positionen, &Position::id, &Position::Pos, &Position::Nummer,
                          &Position::Menge, &Position::VK, &Position::Langtext),
             "0|||0|0|/0|1|PU-100|2,5|1250|{\\rtf1 lang}/0|Opt.|PU-200|1|2000|/0|2||1250|1|/");
    QVERIFY(auftrag->speichern());
    QCOMPARE(buero.rows("Select Nummer,stufe,Datum_Überführung from Vorgang order by stufe"),
             QString("%1|80|24.12.2026 13:05:09/%1|100|/").arg(angebot.nummer));
    QCOMPARE(buero.number("Select count(*) from Vorgang_pos"), 8);

    Cl_Vorgang rechnung(Beleg::Rechnung);
    rechnung.Laden();
    rechnung.id_Kunde = 5;
    rechnung.Vorgangsart = "Rechnung";
    rechnung.Bezugsvorgang_id = auftrag->id_Vorgang;
    rechnung.ZuLaden("Vorgang", auftrag->id_Vorgang, false);
    rechnung.speichern();
    QCOMPARE(buero.rows("Select Vorgang_id,Brutto_offen from Rechnung"),
             QString("%1|4611/").arg(auftrag->id_Vorgang));

    Cl_Vorgang gutschrift(Beleg::Rechnung);
    gutschrift.Laden();
    gutschrift.id_Kunde = 5;
    gutschrift.nummer = rechnung.nummer;
    gutschrift.Vorgangsart = "Gutschrift";
    gutschrift.Vorgangstyp_id = 2;
    gutschrift.ZuLaden("Rechnung", rechnung.id_Vorgang, false);
    QCOMPARE(buero.zeilen(gutschrift.Positionen, &Position::Menge), "0/-2,5/-1/-1250/");
    QCOMPARE(gutschrift.Nachlass_netto_SQL_Value, -500);
    gutschrift.Positionen.entfernen(3); // this one was delivered
    gutschrift.speichern();
    QCOMPARE(buero.rows("Select Brutto_offen from Rechnung order by Rechnung_id"), "1317/0/");

    // No credit notes after all: each gets a number of its own, and the invoice is open again.
    const auto ungespeicherte = Gutschrift_aus_Rechnung(rechnung.id_Vorgang);
    for (Cl_Vorgang* weitere : {&gutschrift, ungespeicherte.get()}) {
        weitere->Vorgangstyp_id = Art_Rechnung;
        weitere->Bezugsvorgang_id = 0;
        weitere->speichern();
    }
    QCOMPARE(buero.rows("Select Nummer from Rechnung order by Rechnung_id"), "1/2/3/");
    QCOMPARE(buero.number("Select Brutto_offen from Rechnung where Nummer=1"), 4611);
    gutschrift.Vorgangstyp_id = Art_Gutschrift; // it was one after all
    gutschrift.speichern();
    QCOMPARE(buero.rows("Select Nummer,Brutto_offen from Rechnung order by Rechnung_id"),
             "1|1317/1|0/3|-4611/");

    // Single positions, between others.
    angebot.Laden(angebot.id_Vorgang);
    QCOMPARE(angebot.Positionen.ZuLaden(2, "Vorgang", auftrag->id_Vorgang, {8, 6}, true, false), 2);
    QCOMPARE(buero.zeilen(angebot.Positionen, &Position::Pos, &Position::Menge),
             "|0/1|2,5/2|2,5/3|1250/Opt.|1/4|1250/");
}

void Cl_VorgangTest::percentageStaysOne() {
    Vorgangsbuero buero;
    Cl_Vorgang auftrag(Beleg::Auftrag);
    auftrag.Laden();
    auftrag.id_Kunde = 5;
    auftrag.Nachlass_prozent_geben(12.5); // before there is anything to take it from
    buero.eingeben(auftrag.Positionen, {"1|A|a|1|100", "1|B|b|3|10,01", "1|SL|c|2|20"});
    auftrag.speichern();
    const auto kopf = [&](const char* tabelle) {
        return buero.rows(QString("Select VK_Preis,Nachlass_netto,Nachlass_prozent,Rabatt_prozent from ")
                          + tabelle);
    };
    QCOMPARE(kopf("Vorgang"), "17003|2125|12,5|1/");

    const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag.id_Vorgang);
    rechnung->Positionen[0].Menge = 2;
    rechnung->speichern();
    QCOMPARE(kopf("Rechnung"), "27003|3375|12,5|1/");
    const auto gutschrift = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
    QCOMPARE(gutschrift->Nachlass_netto_SQL_Value, -3375);
    gutschrift->Positionen.entfernen(0); // this one was delivered
    gutschrift->speichern();
    QCOMPARE(gutschrift->Nachlass_netto_SQL_Value, -875);
    QCOMPARE(gutschrift->Netto_SQL_VALUE, -7003);

    // Also of an amount that the invoice took off, or added.
    for (const int prozent : {10, -10}) {
        rechnung->Nachlass_geben(270 * prozent);
        rechnung->speichern();
        const auto teil = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
        QCOMPARE(teil->Nachlass_netto_SQL_Value, -270 * prozent);
        teil->Positionen.entfernen(0);
        teil->Summen_berechnen();
        QCOMPARE(teil->Nachlass_netto_SQL_Value, -70 * prozent);
        teil->Positionen.einfuegen(
            0, {.typ = Postyp::Position, .Nummer = "SL", .Kurztext = "Kulanz", .Menge = -1, .VK = 50});
        teil->Positionen.entfernen(1);
        teil->Positionen[1].Kurztext = "beschädigt"; // and still the invoice's
        QVERIFY(teil->Nachlass_gilt_weiter());
        teil->speichern();
        teil->Laden(teil->id_Vorgang);
        teil->Positionen.entfernen(1);
        QVERIFY(!teil->Nachlass_gilt_weiter());
        teil->Positionen.entfernen(0);
        QVERIFY(teil->Nachlass_gilt_weiter()); // it may be typed anew
    }

    // From before there was the column, and rounded otherwise.
    buero.run("Update Vorgang set Nachlass_prozent=Null,Nachlass_netto='2126'");
    auftrag.Laden(auftrag.id_Vorgang);
    QCOMPARE(auftrag.Nachlass_prozent(), 12.504); // the shortest one that gives it
    auftrag.speichern();
    QCOMPARE(auftrag.Nachlass_netto_SQL_Value, 2126);
    auftrag.Positionen.entfernen(0);
    auftrag.Summen_berechnen();
    QCOMPARE(auftrag.Nachlass_netto_SQL_Value, 876);
}

void Cl_VorgangTest::keepsStoredSums() {
    Vorgangsbuero buero;
    Cl_Vorgang rechnung(Beleg::Rechnung);
    rechnung.Laden();
    rechnung.id_Kunde = 5;
    buero.eingeben(rechnung.Positionen, {"1|A|a|3|100"});
    rechnung.Festpreis_geben(40000);
    rechnung.speichern();
    const QString summen = "Select VK_Preis,VK_mwst,VK_brutto,Brutto_offen from Rechnung";
    QCOMPARE(buero.rows(summen), "33612|6388|40000|40000/");

    // Computed by another rule long ago, and paid.
    buero.run("Update Rechnung set VK_Preis='33610',VK_mwst='6386',VK_brutto='39996'");
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (1,'39996')");
    rechnung.Laden(1);
    rechnung.Set_RTF(1, "neuer Text");
    rechnung.speichern();
    QCOMPARE(buero.rows(summen), "33610|6386|39996|0/");
    rechnung.Positionen[0].Menge = 2;
    rechnung.speichern();
    QCOMPARE(buero.rows(summen), "22408|4258|26666|-13330/");
}

/// By the square metre, hardly any prices add up to a round sum.
void Cl_VorgangTest::holdsFixedPrices() {
    std::minstd_rand zufall;
    for (int i = 0; i < 500; ++i) {
        Cl_Vorgang angebot(Beleg::Angebot);
        angebot.MWST_SATZ_SQL_VALUE = i % 4 == 0 ? 0 : 1900;
        double groesste = 0;
        for (auto n = zufall() % 12; n < 12; ++n) {
            const double menge = double(1 + zufall() % 20'000) / (i % 5 == 0 ? 20'000 : 100);
            angebot.Positionen.einfuegen(0, {.typ = Postyp::Position,
                                             .Menge = menge,
                                             .Rabtyp = "R",
                                             .Liste = 500 + qint64(zufall() % 10'000)});
            groesste = qMax(groesste, menge);
        }
        const qint64 liste = angebot.Positionen.Summe(&Position::Liste),
                     preis = (liste / 1000 + 1) * (i % 5 == 0 ? 10'000 : 1000);
        angebot.Festpreis_geben(preis);
        const qint64 nachlass = angebot.Nachlass_netto_SQL_Value, netto = angebot.Netto_SQL_VALUE - nachlass;
        QCOMPARE(angebot.Brutto_SQL_VALUE, preis);
        QVERIFY(std::abs(angebot.MWST_SQL_VALUE - Anteil(netto, angebot.MWST_SATZ_SQL_VALUE, 10'000)) <= 5);
        QVERIFY(nachlass >= 0 && double(nachlass) <= groesste + 1);
        for (const Position& position : std::as_const(angebot.Positionen)) {
            const double anteil = double(position.Liste) * double(netto) / double(liste);
            QVERIFY(std::abs(double(position.VK) - anteil) <= qMax(3.0, anteil / 50));
        }
    }
}

void Cl_VorgangTest::noticesWhatColleaguesStore() {
    Vorgangsbuero buero;
    Cl_Vorgang meins(Beleg::Angebot), seins(Beleg::Angebot);
    meins.Laden();
    meins.id_Kunde = 5;
    buero.eingeben(meins.Positionen, {"1|A|a|1|100"});
    meins.speichern();
    meins.speichern(); // one's own saves disturb nobody

    seins.Laden(meins.id_Vorgang);
    buero.eingeben(seins.Positionen, {"1|B|b|1|100"});
    seins.speichern(); // within the same second
    Vorgangsnummer_aendern(Beleg::Angebot, seins.id_Vorgang, 77);
    meins.Positionen[0].Menge = 3;
    QVERIFY_THROWS_EXCEPTION(Fremde_Aenderung, meins.speichern());
    const QString positionen = "Select Matchcode,Menge_gesamt from Vorgang_pos order by nn";
    QCOMPARE(buero.rows(positionen), "A|1/B|1/");
    QVERIFY(meins.speichern(true));
    QCOMPARE(buero.rows(positionen), "A|3/");
    QCOMPARE(buero.rows("Select Nummer from Vorgang"), "77/");
    QVERIFY(meins.speichern());
    QVERIFY_THROWS_EXCEPTION(Fremde_Aenderung, seins.speichern());
}

void Cl_VorgangTest::sharesNoNumberAfterARestoring() {
    Vorgangsbuero buero;
    Cl_Vorgang offener(Beleg::Rechnung), neuer(Beleg::Rechnung);
    for (Cl_Vorgang* vorgang : {&offener, &neuer}) {
        vorgang->Laden();
        vorgang->id_Kunde = vorgang == &offener ? 5 : 6;
        buero.eingeben(vorgang->Positionen, {"1|PU-100|Pumpe|1|5"});
    }
    QVERIFY(offener.speichern());
    buero.run("Delete from Rechnung");
    buero.run("Update Nummern set RNummer=0");
    QVERIFY(neuer.speichern());
    QVERIFY_THROWS_EXCEPTION(Error, offener.speichern()); // was deleted
    QVERIFY(offener.speichern());
    QCOMPARE(buero.rows("Select Nummer,Adressen_id from Rechnung order by Nummer"), "1|6/2|5/");
}

void Cl_VorgangTest::findsTheArticlesThatColleaguesReplace() {
    Vorgangsbuero buero;
    const auto artikel = [&](int id, const QString& nummer) {
        buero.run(QString("Insert into Artikel (Artikel_id,Matchcode) Values (%1,'%2')").arg(id).arg(nummer));
    };
    artikel(1, "ALT");
    artikel(2, "BLEIBT");
    Cl_Vorgang angebot(Beleg::Angebot);
    angebot.Laden();
    angebot.id_Kunde = 5;
    buero.eingeben(angebot.Positionen, {"1|BLEIBT|a|1|1", "1|ALT|b|1|1"});
    angebot.Positionen[0].Artikel_id = 2;
    angebot.Positionen[1].Artikel_id = 1;
    QVERIFY(angebot.speichern());

    // Another desk merges the one of the stored row, imports another anew and deletes a third.
    buero.eingeben(angebot.Positionen, {"1|IMPORT|c|1|1", "1|WEG|Pumpe|1|1", "1||d|1|1"});
    angebot.Positionen[2].Artikel_id = 7;
    angebot.Positionen[3].Artikel_id = 8;
    buero.run("Update Vorgang_pos set Artikel_id=2 where Artikel_id=1");
    buero.run("Delete from Artikel where Artikel_id=1");
    artikel(9, "IMPORT");
    QVERIFY(angebot.speichern());
    QCOMPARE(buero.rows("Select Matchcode,Kurztext,Artikel_id from Vorgang_pos order by nn"),
             "BLEIBT|a|2/ALT|b|2/IMPORT|c|9/WEG|Pumpe|0/|d|0/");
    QCOMPARE(buero.dialogs.asked().value(0).section(u'\r', 1), "4 WEG Pumpe");
    QVERIFY(angebot.speichern());
    QVERIFY(buero.dialogs.asked().isEmpty());

    // The stored row's own article is there, but the position names another one now.
    angebot.Positionen[0].Nummer = "WEG";
    angebot.Positionen[0].Artikel_id = 8;
    QVERIFY(angebot.speichern());
    QCOMPARE(angebot.Positionen[0].Artikel_id, 0);
}

void Cl_VorgangTest::dunsInvoices() {
    Vorgangsbuero buero;
    for (int i = 0; i < 3; ++i)
        buero.run("Insert into Rechnung (Mahnstufe) values (0)");
    Cl_Vorgang mahnung(Beleg::Mahnung);
    mahnung.Laden();
    mahnung.id_Kunde = 5;
    mahnung.Vorgangsart = "Mahnung";
    mahnung.Vorgangstyp_id = 2;
    mahnung.Zusatz_SQL_VALUE = 250;
    for (int i = 1; i <= 2; ++i) {
        mahnung.Gemahnte.einfuegen(i - 1, {.Mahnstufe = i,
                                           .Nummer = "R00" + QString::number(i), // without a type
                                           .Rechnungsbetrag = 500,
                                           .Datum_Rechnung = text::dateTime(2026, 2, 1),
                                           .Offen = 123'456'789'01,
                                           .Rechnung_id = i + 1});
        mahnung.Gemahnte.Fertig();
    }
    QVERIFY(mahnung.speichern());
    QCOMPARE(mahnung.nummer, 1);
    QCOMPARE(buero.rows("Select Mahnstufe from Rechnung order by Rechnung_id"), "0/1/2/");
    QCOMPARE(
        buero.rows("Select Datum_Rechnung,Datum_Zahlung,VK_Offen,VK_Zahlung from Mahnung_pos where nn=1"),
        "01.02.2026||12345678901|0/");

    Cl_Vorgang geladen(Beleg::Mahnung);
    geladen.Laden(1);
    QCOMPARE(geladen.Zusatz_SQL_VALUE, 250);
    QCOMPARE(geladen.Vorgangsart, "Mahnung");
    QCOMPARE(geladen.Vorgangstyp_id, 2);
    QCOMPARE(mahnung.Gemahnte[0].Datum_Rechnung, Value(text::dateTime(2026, 2, 1)));
    QCOMPARE(mahnung.Gemahnte[1].Offen, 123'456'789'01);
    geladen.suchname = "Bad";
    QVERIFY(geladen.speichern());
    QCOMPARE(buero.rows("Select Suchname,VK_Liste,VK_brutto from Mahnung"), "Bad|1000|250/");
}

void Cl_VorgangTest::storesCommissions() {
    Vorgangsbuero buero;
    Cl_Vorgang provision(Beleg::Provision);
    provision.Laden();
    provision.Provisionen.einfuegen(0, {.typ = Postyp::Position,
                                        .Nummer = "A17",
                                        .Vorgang = "Heizung",
                                        .Datum_Vorgang = text::dateTime(2026, 12, 24),
                                        .VK = 100'050,
                                        .Provision = 1234,
                                        .Vorgang_id = 17});
    QVERIFY(provision.speichern());
    QCOMPARE(buero.rows("Select Provision_id,Vorgang_id,Nummer,Vorgang,Datum_Vorgang,VK_Preis,Betrag from "
                        "Provision_pos"),
             "1|17|A17|Heizung|24.12.2026|100050|1234/");
    provision.Laden(provision.id_Vorgang);
    QCOMPARE(buero.zeilen(provision.Provisionen, &Provisionsposition::Nummer, &Provisionsposition::VK,
                          &Provisionsposition::Provision),
             "A17|100050|1234/");
}

void Cl_VorgangTest::addsThePrefix() {
    Vorgangsbuero buero;
    oDatenbank->cn.setTablePrefix("ab_");
    for (const char* tabelle :
         {"db_version", "Vorgang", "Vorgang_pos", "Nummern", "Anschreiben", "Vorgangstext"})
        Tabelle_pruefen(oDatenbank->cn, *std::find_if(Schema().begin(), Schema().end(),
                                                      [&](const Tabelle& t) { return t.Name == tabelle; }));
    Cl_Vorgang angebot(Beleg::Angebot);
    angebot.Laden();
    angebot.id_Kunde = 5;
    buero.eingeben(angebot.Positionen, Zeilen);
    QVERIFY(angebot.speichern());
    angebot.Laden(angebot.id_Vorgang);
    QCOMPARE(angebot.Positionen.size(), 4);
    QCOMPARE(buero.number("Select count(*) from ab_Vorgang_pos"), 4);
}

REGISTER_TEST(Cl_VorgangTest)
#include "Cl_VorgangTest.moc"
