#include "documents/Vorgangsablauf.h"

#include "Vorgangsbuero.h"
#include "database/OffenePosten.h"
#include "platform/text/Dates.h"

#include <sys/wait.h>
#include <unistd.h>

class VorgangsablaufTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init() { text::fixNow(text::dateTime(2026, 12, 24, 13, 5, 9)); }
    void cleanup() { text::fixNow({}); }

    void goesFromQuotationToCreditNote();
    void keepsKindSalesmanAndReverseCharge();
    void tellsAPartFromTheFinalInvoice();
    void doubtsAFinalInvoiceThatIsTooSmall();
    void comparesWithTheCancelledFinalInvoice();
    void tellsWhatAChangeLeavesAsItIs();
    void leavesABilledOrderToItsCustomer();
    void billsAnOrderToOneCustomer();
    void creditsAtTheInvoicesRate();
    void doubtsWhatACreditNoteTakesBack();
    void leavesAdvancesPaid();
    void convertsOnlyWhatIsThereAndOpen();
    void refusesTheSecondOfTwoColleagues();
    void billsAnOrderOnceHoweverManyTry();
    void takesSumsAndTaxAlong();
    void cancelsAndTakesItBack();
    void refusesCreditNotesThatClaim();
    void deletesWhatMayGo();
    void deletesPayments();
    void changesNumbers();
    void countsOnFromTheHighestNumber();
};

static std::unique_ptr<Cl_Vorgang> Gespeichertes_Angebot(Vorgangsbuero& buero, qint64 kunde) {
    auto angebot = Neuer_Vorgang(Beleg::Angebot, kunde);
    buero.eingeben(angebot->Positionen, {"0|Heizung|1", "1|PU-100|Pumpe|3|12,34", "1|PU-200|Rohr|2,5|83,33"});
    angebot->suchname = "Lindt";
    angebot->Set_Lieferanschrift(7, "Bäk");
    angebot->Nachlass_geben(429);
    angebot->Summen_berechnen();
    angebot->speichern();
    return angebot;
}

void VorgangsablaufTest::goesFromQuotationToCreditNote() {
    Vorgangsbuero buero;
    buero.run("Update Nummern set ANummer=16,RNummer=119");
    const auto angebot = Gespeichertes_Angebot(buero, 5);

    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    QVERIFY(auftrag->speichern());
    QCOMPARE(buero.rows("Select stufe,Nummer,Adressen_id,Suchname,lOrt,VK_Preis,Nachlass_netto,MWST_Satz,"
                        "VK_mwst,VK_brutto,Datum_Überführung from Vorgang order by stufe"),
             "80|17|5|Lindt|Bäk|24535|429|1900|4580|28686|24.12.2026 13:05:09/"
             "100|17|5|Lindt|Bäk|24535|429|1900|4580|28686|/");

    const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    QVERIFY(rechnung->speichern());
    const auto gutschrift = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
    QVERIFY(gutschrift->speichern());
    const QString bezug = QString::number(auftrag->id_Vorgang);
    QCOMPARE(buero.rows("Select Nummer,Vorgangsart,Vorgangstyp_id,Vorgang_id,VK_Preis,Nachlass_netto,"
                        "VK_mwst,VK_brutto,Brutto_offen from Rechnung order by Rechnung_id"),
             "120|Rechnung|0|" + bezug + "|24535|429|4580|28686|0/120|Gutschrift|2|" + bezug
                 + "|-24535|-429|-4580|-28686|0/");
}

void VorgangsablaufTest::keepsKindSalesmanAndReverseCharge() {
    Vorgangsbuero buero;
    const auto angebot = Gespeichertes_Angebot(buero, 5);
    angebot->Vorgangsart = "Badsanierung";
    angebot->Vertreter_id = 7;
    angebot->speichern();
    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    auftrag->speichern();
    QCOMPARE(buero.rows("Select Vorgangsart,Vertreter_id from Vorgang"), "Badsanierung|7/Badsanierung|7/");
    const auto anzahlung = Neuer_Vorgang(Beleg::Rechnung, 5);
    Auftrag_zuordnen(*anzahlung, auftrag->id_Vorgang);
    QCOMPARE(anzahlung->Vertreter_id, 7);
    QCOMPARE(anzahlung->Vorgangsart, "Rechnung");

    anzahlung->Vorgangstyp_id = Art_Anzahlung;
    anzahlung->Steuerschuld = true;
    anzahlung->MWST_SATZ_SQL_VALUE = 0;
    buero.eingeben(anzahlung->Positionen, {"1||Anzahlung|1|100"});
    anzahlung->speichern();
    const auto Steuerschuld = [&](qint64 kunde) {
        const auto naechste = Neuer_Vorgang(Beleg::Rechnung, kunde);
        Auftrag_zuordnen(*naechste, auftrag->id_Vorgang);
        return naechste->Steuerschuld;
    };
    QVERIFY(Steuerschuld(5) && !Steuerschuld(6));
    const auto schluss = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    QVERIFY(schluss->Steuerschuld);
    QCOMPARE(schluss->Brutto_SQL_VALUE, 24535 - 429);
    Rechnung_stornieren(anzahlung->id_Vorgang);
    QVERIFY(Steuerschuld(5)); // only its positions were wrong
}

void VorgangsablaufTest::tellsAPartFromTheFinalInvoice() {
    Vorgangsbuero buero;
    const auto auftrag = Auftrag_aus_Angebot(Gespeichertes_Angebot(buero, 5)->id_Vorgang);
    auftrag->speichern(); // 241,06 net
    const auto rechnung = [&](int art, const QString& netto) {
        auto neue = Neuer_Vorgang(Beleg::Rechnung, 5);
        Auftrag_zuordnen(*neue, auftrag->id_Vorgang);
        neue->Vorgangstyp_id = art;
        buero.eingeben(neue->Positionen, {"1||Abschlag|1|" + netto});
        neue->Summen_berechnen();
        return neue;
    };
    const auto fraglich = [&](const QString& netto) {
        return !Schlussrechnungshinweis(*rechnung(Art_Rechnung, netto)).isEmpty();
    };
    QCOMPARE(Schlussrechnungshinweis(*rechnung(Art_Rechnung, "50")),
             "Diese Rechnung wird die Schlußrechnung ihres Auftrags, berechnet aber nur 50,00 von 241,06 EUR "
             "netto.");
    QVERIFY(!fraglich("200")); // it was measured
    rechnung(Art_Teilrechnung, "100")->speichern();
    QCOMPARE(Schlussrechnungshinweis(*rechnung(Art_Rechnung, "50")),
             "Diese Rechnung wird die Schlußrechnung ihres Auftrags, berechnet aber nur 50,00 von 241,06 EUR "
             "netto.\rSie zieht selbst ab, was schon berechnet ist, und braucht dafür die vollen Mengen. Zu "
             "zahlen bleiben -59,50 EUR.");
    QVERIFY(fraglich("141,06") && fraglich("200") && !fraglich("241,06")); // with some more work
    QCOMPARE(Schlussrechnungshinweis(*rechnung(Art_Teilrechnung, "50")), "");
    const auto teil = rechnung(Art_Teilrechnung, "100");
    teil->speichern();
    teil->Vorgangstyp_id = Art_Rechnung; // afterwards
    QVERIFY(!Schlussrechnungshinweis(*teil).isEmpty());
    QVERIFY(fraglich("60"));
    const auto schluss = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    QCOMPARE(Schlussrechnungshinweis(*schluss), "");
    QCOMPARE(Abschlaege_lesen(*schluss).Brutto, 23'800);
}

void VorgangsablaufTest::doubtsAFinalInvoiceThatIsTooSmall() {
    Vorgangsbuero buero;
    const auto auftrag = Auftrag_aus_Angebot(Gespeichertes_Angebot(buero, 5)->id_Vorgang);
    auftrag->speichern(); // 241,06 net
    const auto anzahlung = Neuer_Vorgang(Beleg::Rechnung, 5);
    Auftrag_zuordnen(*anzahlung, auftrag->id_Vorgang);
    anzahlung->Vorgangstyp_id = Art_Anzahlung;
    buero.eingeben(anzahlung->Positionen, {"1||Anzahlung|1|10"});
    anzahlung->speichern();
    const auto schluss = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    const auto fraglich = [&](qint64 weniger) {
        schluss->Nachlass_geben(429 + weniger);
        return !Schlussrechnungshinweis(*schluss).isEmpty();
    };
    QVERIFY(!fraglich(2000)); // it was measured
    // The down payment, which is taken off on paper; also when it is taken off a fixed price.
    QVERIFY(fraglich(1000) && fraglich(1001));
    QVERIFY(fraglich(13000) && !fraglich(0));
    schluss->speichern();
    QVERIFY(!fraglich(0) && fraglich(13000));
}

void VorgangsablaufTest::comparesWithTheCancelledFinalInvoice() {
    Vorgangsbuero buero;
    const auto auftrag = Auftrag_aus_Angebot(Gespeichertes_Angebot(buero, 5)->id_Vorgang);
    auftrag->speichern();
    const auto hinweis = [&] {
        return Ersatzhinweis(*Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang)).section(u'.', 0, 0);
    };
    const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    QCOMPARE(hinweis(), "");
    buero.eingeben(rechnung->Positionen, {"1||Mehrarbeit|1|100"});
    rechnung->speichern();
    Rechnung_stornieren(rechnung->id_Vorgang);
    QCOMPARE(hinweis(), "Die stornierte Rechnung R000001 betrug 341,06, diese beträgt 241,06 EUR netto");
    const auto teil = Neuer_Vorgang(Beleg::Rechnung, 5); // it should have been one
    Auftrag_zuordnen(*teil, auftrag->id_Vorgang);
    teil->Vorgangstyp_id = Art_Teilrechnung;
    buero.eingeben(teil->Positionen, {"1||Abschlag|1|100"});
    teil->speichern();
    QCOMPARE(hinweis(), "");
}

void VorgangsablaufTest::tellsWhatAChangeLeavesAsItIs() {
    Vorgangsbuero buero;
    const auto angebot = Gespeichertes_Angebot(buero, 5);
    const auto aendern = [&](Cl_Vorgang& vorgang) {
        buero.eingeben(vorgang.Positionen, {"1||Mehrarbeit|1|100"});
        vorgang.Summen_berechnen();
        const QStringList hinweise = Aenderungshinweise(vorgang);
        vorgang.speichern();
        return hinweise.value(hinweise.size() - 1).section(u',', 0, 0);
    };
    QCOMPARE(aendern(*angebot), "");
    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    auftrag->speichern();
    QCOMPARE(aendern(*auftrag), "");
    buero.run("Update Vorgang set stufe=120 where stufe=100");
    buero.run("Insert into STL_V_A (Vorgang_id) values (" + QString::number(auftrag->id_Vorgang) + ")");
    QCOMPARE(aendern(*auftrag), "Der Auftrag ist schon geplant");
    angebot->Laden(angebot->id_Vorgang);
    QCOMPARE(aendern(*angebot), "Aus diesem Angebot ist schon ein Auftrag geworden");
    Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang)->speichern();
    QCOMPARE(aendern(*auftrag), "Der Auftrag ist schon berechnet");
}

void VorgangsablaufTest::leavesABilledOrderToItsCustomer() {
    Vorgangsbuero buero;
    const auto auftrag = Auftrag_aus_Angebot(Gespeichertes_Angebot(buero, 5)->id_Vorgang);
    auftrag->speichern();
    Cl_Vorgang kopie(Beleg::Auftrag); // open at another workstation
    kopie.Laden(auftrag->id_Vorgang);
    const auto anzahlung = Neuer_Vorgang(Beleg::Rechnung, 5);
    Auftrag_zuordnen(*anzahlung, auftrag->id_Vorgang);
    buero.eingeben(anzahlung->Positionen, {"1||Anzahlung|1|100"});
    anzahlung->speichern();

    kopie.id_Kunde = 6;
    QVERIFY_THROWS_EXCEPTION(Error, kopie.speichern());
    kopie.Kundenwechsel_pruefen(5); // he can go back
    Rechnung_stornieren(anzahlung->id_Vorgang);
    QVERIFY(kopie.speichern());
    QCOMPARE(buero.rows("Select Adressen_id from Vorgang where stufe=100"), "6/");
}

/// What it refuses with, or "".
template<class Aufgabe>
static QString abgelehnt(const Aufgabe& aufgabe) {
    try {
        aufgabe();
    } catch (const Error& fehler) {
        return fehler.text().section(u'\n', 0, 0);
    }
    return {};
}

void VorgangsablaufTest::billsAnOrderToOneCustomer() {
    Vorgangsbuero buero;
    const auto auftrag = Auftrag_aus_Angebot(Gespeichertes_Angebot(buero, 5)->id_Vorgang);
    auftrag->speichern();
    const auto rechnung = [&](int art, qint64 kunde) {
        auto neue = Neuer_Vorgang(Beleg::Rechnung, kunde);
        Auftrag_zuordnen(*neue, auftrag->id_Vorgang);
        neue->Vorgangstyp_id = art;
        neue->Vorgangsart = neue->art.Arten[art].Name;
        buero.eingeben(neue->Positionen, {"1||Abschlag|1|100"});
        return neue;
    };
    const QString gegen_Anzahlung = "Die Anzahlung 1 zum selben Auftrag hat einen anderen Kunden.",
                  gegen_Rechnung = "Die Rechnung 3 zum selben Auftrag hat einen anderen Kunden.",
                  zu_spaet = "Der Auftrag besitzt inzwischen eine Schlußrechnung.";

    const auto anzahlung = rechnung(Art_Anzahlung, 5), teilrechnung = rechnung(Art_Teilrechnung, 6);
    anzahlung->speichern();
    teilrechnung->speichern();
    const auto gutschrift = Gutschrift_aus_Rechnung(anzahlung->id_Vorgang);
    gutschrift->speichern();
    QCOMPARE(abgelehnt([&] { anzahlung->Kundenwechsel_pruefen(6); }),
             "Die Gutschrift 1 hat einen anderen Kunden.");
    Vorgaenge_loeschen(Beleg::Rechnung, {gutschrift->id_Vorgang});
    teilrechnung->Vorgangstyp_id = Art_Rechnung;
    QCOMPARE(abgelehnt([&] { teilrechnung->speichern(); }), gegen_Anzahlung);
    Rechnung_stornieren(teilrechnung->id_Vorgang);

    const auto spaete = rechnung(Art_Anzahlung, 5); // typed before a colleague's final invoice
    const auto schluss = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    schluss->speichern();
    QCOMPARE(abgelehnt([&] { spaete->speichern(); }), zu_spaet);
    anzahlung->Vorgangstyp_id = Art_Teilrechnung;
    anzahlung->speichern();
    anzahlung->Vorgangstyp_id = Art_Anzahlung;
    anzahlung->speichern();
    QCOMPARE(abgelehnt([&] { Storno_aufheben({teilrechnung->id_Vorgang}); }), gegen_Rechnung);
    QCOMPARE(abgelehnt([&] { anzahlung->Kundenwechsel_pruefen(6); }), gegen_Rechnung);
    schluss->id_Kunde = 6;
    QCOMPARE(abgelehnt([&] { schluss->speichern(); }), gegen_Anzahlung);

    // Those that an older program has mixed can be corrected.
    buero.run("Update Rechnung set Adressen_id=6 where Nummer=3");
    anzahlung->Set_RTF(1, "neuer Text");
    anzahlung->speichern();
    anzahlung->id_Kunde = 6;
    anzahlung->speichern();
    QCOMPARE(buero.rows("Select Adressen_id,Brutto_offen from Rechnung where Datum_Storno is Null"),
             "6|0/6|28686/");
}

void VorgangsablaufTest::creditsAtTheInvoicesRate() {
    Vorgangsbuero buero;
    for (const bool steuerschuld : {false, true}) {
        auto rechnung = Neuer_Vorgang(Beleg::Rechnung, 5); // without an order
        buero.eingeben(rechnung->Positionen, {"1|PU-100|Pumpe|1|100"});
        rechnung->MWST_SATZ_SQL_VALUE = steuerschuld ? 0 : 700;
        rechnung->Steuerschuld = steuerschuld;
        rechnung->Summen_berechnen();
        rechnung->speichern();
        const auto gutschrift = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
        QCOMPARE(gutschrift->Brutto_SQL_VALUE, steuerschuld ? -10000 : -10700);
        QCOMPARE(gutschrift->Steuerschuld, steuerschuld);
        QCOMPARE(gutschrift->Bezugsvorgang_id, 0);
    }
}

void VorgangsablaufTest::doubtsWhatACreditNoteTakesBack() {
    Vorgangsbuero buero;
    const auto mit_Rueckgabe = Neuer_Vorgang(Beleg::Rechnung, 5),
               rechnung = Neuer_Vorgang(Beleg::Rechnung, 5), gerundete = Neuer_Vorgang(Beleg::Rechnung, 5);
    buero.eingeben(rechnung->Positionen, {"1|PU-100|Pumpe|10|100"});
    buero.eingeben(mit_Rueckgabe->Positionen, {"1|PU-100|Pumpe|2|100", "1||Altteil|1|-50"});
    buero.eingeben(gerundete->Positionen, {"1|PU-100|Pumpe|2|136,46"});
    for (const auto& einer : {rechnung.get(), mit_Rueckgabe.get(), gerundete.get()})
        einer->speichern();
    const auto hinweis = [&](const Cl_Vorgang& von, double menge, const QStringList& dazu = {}) {
        const auto gutschrift = Gutschrift_aus_Rechnung(von.id_Vorgang);
        gutschrift->Positionen[0].Menge = menge;
        buero.eingeben(gutschrift->Positionen, dazu);
        gutschrift->Summen_berechnen();
        const QString text = Gutschrifthinweis(*gutschrift);
        if (text.isEmpty())
            gutschrift->speichern();
        return text;
    };
    QCOMPARE(hinweis(*mit_Rueckgabe, -2), "");
    for (int i = 0; i < 2; ++i) // each has more VAT than half of it
        QCOMPARE(hinweis(*gerundete, -1), "");
    QCOMPARE(hinweis(*rechnung, -4), "");
    QCOMPARE(hinweis(*rechnung, -10), "Damit sind für diese Rechnung 476,00 EUR zu viel gutgeschrieben.");
    QCOMPARE(hinweis(*rechnung, -1, {"1||Kulanz|1|100"}), // nothing would be left of either
             "Die Position 2 hat kein Minus: Sie wird berechnet, nicht gutgeschrieben.");
    QCOMPARE(hinweis(*rechnung, -6), "");
    const auto ganz_ohne = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
    ganz_ohne->Positionen[0].Menge = 20;
    ganz_ohne->Summen_berechnen();
    QCOMPARE(Gutschrifthinweis(*ganz_ohne), ""); // it can't be stored
    QVERIFY_THROWS_EXCEPTION(Error, ganz_ohne->speichern());

    const auto einzelne = Neuer_Vorgang(Beleg::Rechnung, 5);
    einzelne->Vorgangstyp_id = Art_Gutschrift;
    buero.eingeben(einzelne->Positionen, {"1|PU-100|Pumpe|-2|100", "1||Abzug|1|50"});
    einzelne->Summen_berechnen();
    QVERIFY(!Gutschrifthinweis(*einzelne).isEmpty());
    einzelne->speichern();
    QCOMPARE(Gutschrifthinweis(*einzelne), ""); // asked once
}

void VorgangsablaufTest::leavesAdvancesPaid() {
    Vorgangsbuero buero;
    const auto angebot = Gespeichertes_Angebot(buero, 5);
    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    auftrag->speichern();
    auto anzahlung = Neuer_Vorgang(Beleg::Rechnung, 5);
    anzahlung->Vorgangsart = "Anzahlung";
    anzahlung->Vorgangstyp_id = 3;
    anzahlung->Bezugsvorgang_id = auftrag->id_Vorgang;
    buero.eingeben(anzahlung->Positionen, {"1||Anzahlung|1|100"});
    anzahlung->speichern();
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (1,'11900')");
    Berechnen_OP({1});
    Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang)->speichern(); // counts the payment

    const QString offen = "Select Brutto_offen from Rechnung order by Rechnung_id";
    QCOMPARE(buero.rows(offen), "0/16786/");
    anzahlung->Laden(1);
    anzahlung->Set_RTF(1, "neuer Text");
    anzahlung->speichern();
    QCOMPARE(buero.rows(offen), "0/16786/");
    anzahlung->Vorgangstyp_id = Art_Rechnung; // would take off the advances again
    QVERIFY_THROWS_EXCEPTION(Error, anzahlung->speichern());
    buero.run("Update Zahlungen set Betrag='900'");
    Cl_Vorgang schluss(Beleg::Rechnung);
    schluss.Laden(2);
    const qint64 bezug = std::exchange(schluss.Bezugsvorgang_id, 0);
    schluss.speichern(); // leaves its order: the payment is not for it any more
    QCOMPARE(buero.rows(offen), "11000/28686/");
    schluss.Bezugsvorgang_id = bezug;
    schluss.speichern();
    QCOMPARE(buero.rows(offen), "0/27786/");
    Rechnung_stornieren(2);
    QCOMPARE(buero.rows(offen), "11000/0/");

    QCOMPARE(Abzugshinweis({1}), "");
    Storno_aufheben({2});
    const QString abzug = "Die Schlußrechnung 2 zieht die Anzahlung 1 ab und muß neu gedruckt werden.";
    QCOMPARE(Abzugshinweis({1, 2}), abzug);
    QVERIFY(Stornohinweis(1).startsWith(abzug + "\rSoll eine neue Anzahlung die alte ersetzen"));
    Gutschrift_aus_Rechnung(1)->speichern();
    QCOMPARE(Stornohinweis(3), abzug);

    QCOMPARE(Zahlungshinweis({1}), ""); // it is open anyway
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (2,'27786')");
    buero.run("Insert into Rechnung (Nummer,Vorgang_id,Vorgangstyp_id,VK_brutto,Datum_Rechnung) values "
              "(9,99,0,'100',#01/01/2020#)");
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (4,'100')");
    QCOMPARE(Zahlungshinweis({1, 3}), "Dann sind auch diese Schlußrechnungen wieder offen: R000002, R000009");
    Zahlungen_loeschen({1, 2});
    QCOMPARE(Vorgaenge_loeschen(Beleg::Rechnung, {1, 3}).size(), 0);
    QCOMPARE(Vorgaenge_loeschen(Beleg::Rechnung, {1, 3, 2}).size(), 3);
}

void VorgangsablaufTest::convertsOnlyWhatIsThereAndOpen() {
    Vorgangsbuero buero;
    const auto angebot = Gespeichertes_Angebot(buero, 5);
    QVERIFY_THROWS_EXCEPTION(Error, Auftrag_aus_Angebot(99));
    QVERIFY_THROWS_EXCEPTION(Error, Gutschrift_aus_Rechnung(angebot->id_Vorgang));

    // Two colleagues convert the same one.
    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    auftrag->speichern();
    QVERIFY_THROWS_EXCEPTION(Error, Auftrag_aus_Angebot(angebot->id_Vorgang));
    const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    rechnung->speichern();
    QVERIFY_THROWS_EXCEPTION(Error, Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang));
    Rechnung_stornieren(rechnung->id_Vorgang);
    Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
}

void VorgangsablaufTest::refusesTheSecondOfTwoColleagues() {
    Vorgangsbuero buero;
    const auto angebot = Gespeichertes_Angebot(buero, 5);
    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang),
               zweiter = Auftrag_aus_Angebot(angebot->id_Vorgang);
    QVERIFY(auftrag->speichern());
    QVERIFY(auftrag->speichern());
    QVERIFY_THROWS_EXCEPTION(Error, zweiter->speichern());
    const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang),
               zweite = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    buero.eingeben(auftrag->Positionen, {"1||Nachtrag|1|100"});
    QVERIFY(auftrag->speichern());
    QVERIFY_THROWS_EXCEPTION(Error, rechnung->speichern()); // once
    QVERIFY(rechnung->speichern());
    QVERIFY_THROWS_EXCEPTION(Error, zweite->speichern());
    QCOMPARE(buero.rows("Select stufe from Vorgang order by stufe"), "80/100/");
    QCOMPARE(buero.rows("Select Nummer from Rechnung"), "1/");
    QCOMPARE(buero.rows("Select RNummer from Nummern where Nummernkreis=1"), "1/"); // no gap
    QCOMPARE(zweite->nummer, 0);

    // One has opened the invoice before the other cancels it.
    Cl_Vorgang offene(Beleg::Rechnung);
    offene.Laden(rechnung->id_Vorgang);
    Rechnung_stornieren(offene.id_Vorgang);
    QVERIFY_THROWS_EXCEPTION(Error, Rechnung_stornieren(offene.id_Vorgang));
    QVERIFY_THROWS_EXCEPTION(Error, offene.speichern());
    Storno_aufheben({offene.id_Vorgang});
    QVERIFY(offene.speichern());

    // What shares a number gets the one that the other has given away meanwhile.
    const auto gutschrift = Gutschrift_aus_Rechnung(offene.id_Vorgang),
               doppelte = Gutschrift_aus_Rechnung(offene.id_Vorgang);
    Vorgangsnummer_aendern(Beleg::Rechnung, offene.id_Vorgang, 55);
    QVERIFY(gutschrift->speichern());
    QVERIFY_THROWS_EXCEPTION(Error, doppelte->speichern()); // once
    QCOMPARE(buero.rows("Select Nummer,Brutto_offen from Rechnung"), "55|0/55|0/");
    const auto neues = Gespeichertes_Angebot(buero, 5), neuer = Auftrag_aus_Angebot(neues->id_Vorgang);
    Vorgangsnummer_aendern(Beleg::Angebot, neues->id_Vorgang, 77);
    buero.eingeben(neues->Positionen, {"1||Nachtrag|1|100"});
    QVERIFY(neues->speichern());
    neuer->Vorgangstyp_id = 2; // the office's own kinds of orders, as the window counts them
    QVERIFY_THROWS_EXCEPTION(Error, neuer->speichern()); // once
    QVERIFY(neuer->speichern());
    QCOMPARE(buero.number("Select count(*) from Vorgang where Nummer=77"), 2);
}

/// Programs of their own, which have all made the final invoice before the first one saves it.
void VorgangsablaufTest::billsAnOrderOnceHoweverManyTry() {
    Vorgangsbuero buero;
    const auto auftrag = Auftrag_aus_Angebot(Gespeichertes_Angebot(buero, 5)->id_Vorgang);
    auftrag->speichern();
    constexpr int Arbeitsplaetze = 4;
    int meldungen[2], start[2];
    QVERIFY(pipe(meldungen) == 0 && pipe(start) == 0);
    const auto melden = [&](char was) {
        if (write(meldungen[1], &was, 1) != 1)
            _exit(1);
    };
    char was = 0;
    oDatenbank->closeall();
    for (int i = 0; i < Arbeitsplaetze; ++i) {
        if (fork() != 0)
            continue;
        ::close(start[1]);
        oDatenbank->checkopen();
        const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
        melden('b');
        [[maybe_unused]] const auto los = read(start[0], &was, 1); // ends when the other side is closed
        try {
            melden(rechnung->speichern() ? 'j' : 'f');
        } catch (const Error& fehler) {
            melden(fehler.text() == "Der Auftrag besitzt inzwischen eine Schlußrechnung." ? 'n' : 'f');
        }
        _exit(0);
    }
    ::close(meldungen[1]);
    QByteArray gemeldet;
    while (read(meldungen[0], &was, 1) == 1) {
        gemeldet += was;
        if (gemeldet.size() == Arbeitsplaetze)
            ::close(start[1]);
    }
    ::close(meldungen[0]);
    ::close(start[0]);
    while (wait(nullptr) > 0) {
    }
    std::ranges::sort(gemeldet);
    QCOMPARE(gemeldet, QByteArray("bbbbjnnn"));
    oDatenbank->checkopen();
    QCOMPARE(buero.number("Select count(*) from Rechnung"), 1);
}

void VorgangsablaufTest::takesSumsAndTaxAlong() {
    Vorgangsbuero buero;
    for (const int satz : {700, 0, 1900}) {
        auto angebot = Neuer_Vorgang(Beleg::Angebot, 5);
        buero.eingeben(angebot->Positionen, {"1|A|a|3|100", "1|B|b|1|0,07"});
        angebot->MWST_SATZ_SQL_VALUE = satz;
        angebot->Steuerschuld = satz == 0;
        angebot->Nachlass_brutto_geben(7500);
        const qint64 brutto = angebot->Brutto_SQL_VALUE;
        angebot->speichern();
        const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
        auftrag->speichern();
        const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
        rechnung->speichern();
        const auto gutschrift = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
        gutschrift->speichern();
        for (const Cl_Vorgang* einer : {auftrag.get(), rechnung.get()}) {
            QCOMPARE(einer->Brutto_SQL_VALUE, brutto);
            QCOMPARE(einer->Nachlass_brutto(), 7500);
            QCOMPARE(einer->MWST_SATZ_SQL_VALUE, satz);
            QCOMPARE(einer->Steuerschuld, satz == 0);
        }
        QCOMPARE(gutschrift->Brutto_SQL_VALUE, -brutto);
        QCOMPARE(gutschrift->MWST_SQL_VALUE, -rechnung->MWST_SQL_VALUE);
    }
    for (const auto& [damals, heute] : {std::pair(1600, 1900), {700, 700}, {0, 0}}) {
        buero.run("Update Vorgang set MWST_Satz=" + QString::number(damals));
        QCOMPARE(Kopie_von(Beleg::Angebot, 1, 5)->MWST_SATZ_SQL_VALUE, heute);
    }
    // The replacement of a cancelled one is taxed like it, unless its order was corrected since.
    Cl_Vorgang rechnung(Beleg::Rechnung);
    rechnung.Laden(buero.number("Select max(Rechnung_id) from Rechnung where Vorgangstyp_id=0"));
    Rechnung_stornieren(rechnung.id_Vorgang);
    Cl_Vorgang auftrag(Beleg::Auftrag);
    auftrag.Laden(rechnung.Bezugsvorgang_id);
    text::fixNow(text::dateTime(2026, 12, 24, 14, 0));
    for (const auto& [satz, dann] : {std::pair(0, 1900), {700, 700}}) {
        auftrag.MWST_SATZ_SQL_VALUE = satz; // 0 as before
        auftrag.speichern();
        QCOMPARE(
            Schlussrechnung_aus_Auftrag(auftrag.id_Vorgang, Ersatz_fuer(rechnung).get())->MWST_SATZ_SQL_VALUE,
            dann);
    }
    rechnung.Steuerschuld = true;
    QVERIFY(Schlussrechnung_aus_Auftrag(auftrag.id_Vorgang, Ersatz_fuer(rechnung).get())->Steuerschuld);
    buero.run("Update Vorgang set MWST_Satz=Null,Datum_Überführung=Null where stufe=80");
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(Auftrag_aus_Angebot(1)->MWST_SATZ_SQL_VALUE, 1900); // as old ones were
}

/// Invoices as "Nummer|Vorgangstyp_id|VK_brutto", with ids from 1.
static void Rechnungen(const QStringList& zeilen) {
    for (const QString& zeile : zeilen)
        WorkingOffice::run("Insert into Rechnung (Vorgang_id,Nummer,Vorgangstyp_id,VK_brutto) values (0,"
                           + QString(zeile).replace(u'|', u',') + ")");
    QList<qint64> ids(zeilen.size());
    std::iota(ids.begin(), ids.end(), 1);
    Berechnen_OP(ids);
}

void VorgangsablaufTest::cancelsAndTakesItBack() {
    Vorgangsbuero buero;
    Rechnungen({"120|0|11900", "120|2|-5000", "121|0|2000"});
    const QString offen = "Select Datum_Storno,Brutto_offen from Rechnung order by Rechnung_id";
    QCOMPARE(buero.rows(offen), "|6900/|0/|2000/");
    Rechnung_stornieren(2); // the credit note
    QCOMPARE(buero.rows(offen), "|11900/24.12.2026 13:05:09|0/|2000/");
    text::fixNow(text::dateTime(2026, 12, 24, 13, 6, 7)); // it doesn't come back with its invoice
    Rechnung_stornieren(1);
    Storno_aufheben({1});
    QCOMPARE(buero.rows(offen), "|11900/24.12.2026 13:05:09|0/|2000/");
    Storno_aufheben({2, 3});
    QCOMPARE(buero.rows(offen), "|6900/|0/|2000/");

    // A credit note goes with its invoice.
    QVERIFY(Stornohinweis(1).contains("Gutschriften"));
    Rechnung_stornieren(1);
    QCOMPARE(buero.rows(offen), "24.12.2026 13:06:07|0/24.12.2026 13:06:07|0/|2000/");
    QVERIFY_THROWS_EXCEPTION(Error, Storno_aufheben({2}));
    QVERIFY_THROWS_EXCEPTION(Error, Gutschrift_aus_Rechnung(1));
    Storno_aufheben({1});
    QCOMPARE(buero.rows(offen), "|6900/|0/|2000/");
    QVERIFY_THROWS_EXCEPTION(Error, Rechnung_stornieren(99));

    // An order has one final invoice.
    buero.run("Update Rechnung set Vorgang_id=7");
    for (const qint64 id : {1, 3})
        Rechnung_stornieren(id);
    QVERIFY_THROWS_EXCEPTION(Error, Storno_aufheben({1, 3}));
    Storno_aufheben({1});
    QVERIFY_THROWS_EXCEPTION(Error, Storno_aufheben({3}));
    QCOMPARE(buero.number("Select count(*) from Rechnung where Datum_Storno is Null"),
             2); // with the credit note
}

void VorgangsablaufTest::refusesCreditNotesThatClaim() {
    const Vorgangsbuero buero;
    const auto speichern = [](Cl_Vorgang& rechnung, int preis) {
        if (rechnung.Positionen.isEmpty())
            rechnung.Positionen.einfuegen(0, {.typ = Postyp::Position, .Menge = 1});
        rechnung.Positionen[0].VK = preis;
        rechnung.speichern();
    };
    const auto gutschrift = Neuer_Vorgang(Beleg::Rechnung, 5);
    gutschrift->Vorgangstyp_id = Art_Gutschrift;
    QVERIFY_THROWS_EXCEPTION(Error, speichern(*gutschrift, 100));
    speichern(*gutschrift, -100);
    // That of an invoice which gave money back takes it again.
    const auto rechnung = Neuer_Vorgang(Beleg::Rechnung, 5);
    speichern(*rechnung, -100);
    Gutschrift_aus_Rechnung(rechnung->id_Vorgang)->speichern();
    QCOMPARE(buero.rows("Select Brutto_offen from Rechnung"), "-119/0/0/");
}

void VorgangsablaufTest::deletesWhatMayGo() {
    Vorgangsbuero buero;
    const auto angebot = Gespeichertes_Angebot(buero, 5);
    const qint64 anderes = Gespeichertes_Angebot(buero, 6)->id_Vorgang;
    auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    auftrag->Set_RTF(0, "Brief");
    auftrag->Set_RTF(1, "davor");
    auftrag->speichern();

    QCOMPARE(Vorgaenge_loeschen(Beleg::Angebot, {angebot->id_Vorgang, anderes}).size(), 1);
    QVERIFY(Loeschhinweis(Beleg::Angebot).startsWith("Es konnten nicht alle selektierten Angebote"));
    QCOMPARE(buero.number("Select count(*) from Vorgang_pos"), 6);
    buero.run("Update Vorgang set stufe=130 where stufe=100"); // planned
    QCOMPARE(Vorgaenge_loeschen(Beleg::Angebot, {angebot->id_Vorgang}).size(), 0);
    const QString geplanter = QString::number(auftrag->id_Vorgang);
    buero.run("Insert into STL_V_A (Vorgang_id) values (" + geplanter + ")");
    buero.run("Insert into STL_L_A (Vorgang_id,Liefer_id) values (" + geplanter + ",0)"); // outstanding
    QCOMPARE(Loeschfolge(Beleg::Auftrag, {auftrag->id_Vorgang}), "Die Planung wird mit gelöscht.");
    buero.run("Update STL_L_A set Liefer_id=1");
    QCOMPARE(Loeschfolge(Beleg::Auftrag, {auftrag->id_Vorgang}),
             "Die Planung und die gebuchten Lieferungen werden mit gelöscht.");

    const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    rechnung->speichern();
    QCOMPARE(Loeschfolge(Beleg::Auftrag, {auftrag->id_Vorgang}), "");
    QCOMPARE(Loeschfolge(Beleg::Auftrag, {auftrag->id_Vorgang, 99}),
             "Gelöscht werden nur Aufträge ohne Rechnung: 0 von 2.");
    QVERIFY(
        Loeschfolge(Beleg::Rechnung, {rechnung->id_Vorgang, 99}).endsWith("in keiner Liste mehr: R000001"));
    QCOMPARE(Vorgaenge_loeschen(Beleg::Auftrag, {auftrag->id_Vorgang}).size(), 0);
    Rechnung_stornieren(rechnung->id_Vorgang);
    QCOMPARE(Vorgaenge_loeschen(Beleg::Auftrag, {auftrag->id_Vorgang}).size(), 0);
    Storno_aufheben({rechnung->id_Vorgang});
    QCOMPARE(buero.number("Select count(*) from Anschreiben"), 1);

    for (const char* beleg : {"Zahlungen", "Mahnung_pos"}) {
        buero.run(QString("Insert into %1 (Rechnung_id) values (%2)").arg(beleg).arg(rechnung->id_Vorgang));
        QCOMPARE(Vorgaenge_loeschen(Beleg::Rechnung, {rechnung->id_Vorgang}).size(), 0);
        buero.run(QString("Delete from ") + beleg);
    }
    const auto gutschreiben = [&] {
        const auto gutschrift = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
        gutschrift->speichern();
        return gutschrift->id_Vorgang;
    };
    const qint64 erste = gutschreiben(), zweite = gutschreiben();
    QCOMPARE(Vorgaenge_loeschen(Beleg::Rechnung, {rechnung->id_Vorgang}).size(), 0);
    QCOMPARE(Vorgaenge_loeschen(Beleg::Rechnung, {erste}).size(), 0); // "G000001/2" would change its number
    QCOMPARE(Vorgaenge_loeschen(Beleg::Rechnung, {zweite}).size(), 1);
    QCOMPARE(Vorgaenge_loeschen(Beleg::Rechnung, {erste}).size(), 1);
    QCOMPARE(buero.rows("Select Brutto_offen from Rechnung"), "28686/");
    QCOMPARE(
        Vorgaenge_loeschen(Beleg::Rechnung, {rechnung->id_Vorgang, gutschreiben(), gutschreiben()}).size(),
        3); // together

    buero.run("Insert into Vorgangstext (Tabelle,Id) values ('Rechnung',"
              + QString::number(auftrag->id_Vorgang) + ")");
    QCOMPARE(Vorgaenge_loeschen(Beleg::Auftrag, {auftrag->id_Vorgang}).size(), 1);
    QCOMPARE(buero.rows("Select Vorgang_id,Datum_Überführung from Vorgang"),
             QString::number(angebot->id_Vorgang) + "|/");
    QCOMPARE(buero.rows("Select Tabelle from Vorgangstext"), "Rechnung/");
    QCOMPARE(buero.number("Select count(*) from Anschreiben")
                 + buero.number("Select count(*) from Rechnung_pos"),
             0);
    QCOMPARE(Vorgaenge_loeschen(Beleg::Angebot, {angebot->id_Vorgang}).size(), 1);
    QCOMPARE(buero.number("Select count(*) from Vorgang_pos"), 0);

    // Whole or not at all
    const qint64 letztes = Gespeichertes_Angebot(buero, 5)->id_Vorgang;
    buero.run("Drop table Anschreiben");
    QVERIFY_THROWS_EXCEPTION(DataError, Vorgaenge_loeschen(Beleg::Angebot, {letztes}));
    QCOMPARE(buero.number("Select count(*) from Vorgang_pos"), 3);
}

void VorgangsablaufTest::deletesPayments() {
    Vorgangsbuero buero;
    for (int id : {1, 1, 2})
        buero.run(QString("Insert into Zahlungen (Rechnung_id,Betrag) values (%1,'500')").arg(id));
    Rechnungen({"120|0|11900", "121|0|2000"});
    QCOMPARE(buero.rows("Select Brutto_offen from Rechnung"), "10900/1500/");
    Zahlungen_loeschen({2, 3});
    QCOMPARE(buero.rows("Select Brutto_offen from Rechnung"), "11400/2000/");
}

void VorgangsablaufTest::changesNumbers() {
    Vorgangsbuero buero;
    const auto angebot = Gespeichertes_Angebot(buero, 5);
    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    auftrag->speichern();
    const auto anderes = Gespeichertes_Angebot(buero, 6);
    const auto nummern = [&] { return buero.rows("Select Nummer from Vorgang order by Vorgang_id"); };
    const QString vorher = nummern();
    for (const int vergeben : {anderes->nummer, auftrag->nummer, 0, -3})
        QVERIFY(!Vorgangsnummer_aendern(Beleg::Auftrag, auftrag->id_Vorgang, vergeben));
    QCOMPARE(nummern(), vorher);
    QVERIFY(Vorgangsnummer_aendern(Beleg::Auftrag, auftrag->id_Vorgang, 50));
    QCOMPARE(nummern(), QString("50/50/%1/").arg(anderes->nummer));

    // Dunning letters: of the same customer.
    for (const char* werte : {"5,1", "5,2", "6,3"})
        buero.run(QString("Insert into Mahnung (Adressen_id,Nummer) values (%1)").arg(werte));
    QVERIFY(!Vorgangsnummer_aendern(Beleg::Mahnung, 1, 2));
    QVERIFY(Vorgangsnummer_aendern(Beleg::Mahnung, 1, 3));
    QCOMPARE(buero.rows("Select Nummer from Mahnung"), "3/2/3/");
}

void VorgangsablaufTest::countsOnFromTheHighestNumber() {
    Vorgangsbuero buero;
    for (const char* werte : {"80,1", "130,40"})
        buero.run(QString("Insert into Vorgang (stufe,Nummer) values (%1)").arg(werte));
    QVERIFY(Vorgangsnummer_aendern(Beleg::Angebot, 1, 60));
    QCOMPARE(Gespeichertes_Angebot(buero, 5)->nummer, 61);
    buero.run("Delete from Vorgang where Nummer=61");
    QVERIFY(Vorgangsnummer_aendern(Beleg::Angebot, 1, 30)); // the order planned under 40 keeps its number
    QCOMPARE(Gespeichertes_Angebot(buero, 5)->nummer, 41);

    Rechnungen({"120|0|1", "120|2|-1"});
    QVERIFY(Vorgangsnummer_aendern(Beleg::Rechnung, 1, 150));
    QCOMPARE(buero.rows("Select Nummer from Rechnung"), "150/150/");
    QCOMPARE(Hoechste_Nummer(Dokumentart::von(Beleg::Rechnung), 150), 0); // without both
    QCOMPARE(buero.rows("Select ANummer,RNummer from Nummern where Nummernkreis=1"), "41|150/");
    Rechnungen({"0|0|1", "0|0|1"}); // without a number, they do not belong together
    QVERIFY(Vorgangsnummer_aendern(Beleg::Rechnung, 3, 151));
    QCOMPARE(buero.rows("Select Nummer from Rechnung order by Rechnung_id"), "150/150/151/0/");
}

REGISTER_TEST(VorgangsablaufTest)
#include "VorgangsablaufTest.moc"
