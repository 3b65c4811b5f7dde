#include "documents/Vorgangswahl.h"

#include "Vorgangsbuero.h"
#include "documents/Vorgangsablauf.h"

class VorgangswahlTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void followsTheUserAlone();
    void knowsWhatCanFollowNow();
};

void VorgangswahlTest::followsTheUserAlone() {
    Vorgangsstand stand;
    Vorgangswahl wahl(stand);
    const QSignalSpy gewechselt(&wahl, &Vorgangswahl::gewechselt);
    stand.oVorgang->id_Kunde = 5;
    QCOMPARE(wahl.jetzt(), Gewaehltes{.id_Kunde = 5});
    stand.oVorgang->id_Vorgang = 17; // stored
    QVERIFY(wahl.jetzt().ist(Beleg::Angebot, 17));
    QCOMPARE(gewechselt.size(), 0);

    const Gewaehltes auftrag{
        .wo = Gewaehltes::Baum, .id_Kunde = 6, .vorgangstyp = Beleg::Auftrag, .ids = {18}};
    for (int klick = 0; klick < 2; ++klick)
        wahl.setzen(auftrag);
    QCOMPARE(gewechselt.size(), 1);
    stand.oVorgang = std::make_unique<Cl_Vorgang>(Beleg::Angebot);
    QCOMPARE(wahl.jetzt(), auftrag);

    // Who looks for somebody means the new document again when he stores it.
    stand.oVorgang->id_Kunde = 5;
    for (const auto& [gewaehlter, danach] : {std::pair(6, 6), {5, 5}, {0, 5}}) {
        wahl.setzen({.wo = Gewaehltes::Baum, .id_Kunde = gewaehlter});
        wahl.neuer_gespeichert();
        QCOMPARE(wahl.jetzt().id_Kunde, danach);
        QCOMPARE(wahl.jetzt().wo == Gewaehltes::Baum, danach == 6);
    }

    wahl.setzen(auftrag);
    wahl.setzen({.wo = Gewaehltes::Buch, .vorgangstyp = Beleg::Angebot});
    QCOMPARE(wahl.jetzt().id_Kunde, 6); // a book by itself is nobody's
    wahl.setzen({.wo = Gewaehltes::Buch, .vorgangstyp = Beleg::Angebot, .ids = {1, 2}});
    QCOMPARE(wahl.jetzt().id_Kunde, 0); // of several
}

void VorgangswahlTest::knowsWhatCanFollowNow() {
    Vorgangsbuero buero;
    const auto angebot = Neuer_Vorgang(Beleg::Angebot, 1);
    buero.eingeben(angebot->Positionen, {"1|PU-100|Pumpe|2|12,5"});
    angebot->speichern();
    const auto kann = [](Beleg typ, qint64 id) {
        const Gewaehltes beleg{.id_Kunde = 1, .vorgangstyp = typ, .ids = {id}};
        return QString(beleg.ueberfuehrbar() ? "AB" : "") + (beleg.abrechenbar() ? "SR" : "");
    };
    QCOMPARE(kann(Beleg::Angebot, 1), "AB");
    Auftrag_aus_Angebot(1)->speichern();
    QCOMPARE(kann(Beleg::Angebot, 1) + kann(Beleg::Auftrag, 2), "SR");
    for (const int art : {Art_Anzahlung, Art_Rechnung}) {
        const auto rechnung = Schlussrechnung_aus_Auftrag(2);
        rechnung->Vorgangstyp_id = art;
        rechnung->speichern();
        QCOMPARE(kann(Beleg::Rechnung, 1), art == Art_Anzahlung ? "SR" : "");
    }
    QCOMPARE(kann(Beleg::Auftrag, 2), "");
    Rechnung_stornieren(2);
    QCOMPARE(kann(Beleg::Auftrag, 2), "SR");
}

REGISTER_TEST(VorgangswahlTest)
#include "VorgangswahlTest.moc"
