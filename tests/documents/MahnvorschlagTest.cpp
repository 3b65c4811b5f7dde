#include "documents/Mahnvorschlag.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "database/OffenePosten.h"
#include "documents/Vorgangsablauf.h"
#include "platform/text/Dates.h"

class MahnvorschlagTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); }
    void cleanupTestCase() { text::fixNow({}); }
    void proposesWhatIsOverdue();
    void takesNoFeeForACredit();
    void leavesRaisedLevels();
    void lowersLevelsWithDeletedLetters();
    void findsInvoicesByNumber();
};

/// Number, customer, kind, due, level, open amount
static void Rechnung(const QString& werte, const char* storno = "Null") {
    static const QStringList arten{"Rechnung", "Teilrechnung", "Gutschrift", "Anzahlung"};
    const QStringList teile = werte.split(u',');
    WorkingOffice::run("Insert into Rechnung (Nummer,Adressen_id,Vorgangstyp_id,Vorgangsart,Datum_bis,"
                       "Mahnstufe,Brutto_offen,VK_brutto,Datum_Storno) values ("
                       + teile[0] + "," + teile[1] + "," + teile[2] + ",'" + arten[teile[2].toInt()] + "',"
                       + teile[3] + "," + teile[4] + ",'" + teile[5] + "','99900'," + storno + ")");
}

static QString Text(const Mahnpositionen& positionen) {
    QStringList zeilen;
    for (const Mahnposition& zeile : positionen)
        zeilen
            << QString("%1 %2 %3 %4").arg(zeile.Nummer, zeile.Kurztext).arg(zeile.Offen).arg(zeile.Faellig);
    return zeilen.join(u'/');
}

void MahnvorschlagTest::proposesWhatIsOverdue() {
    const WorkingOffice buero;
    Rechnung("1,5,0,#02/28/2026#,Null,11900");
    Rechnung("2,5,3,#01/01/2026#,1,500");
    Rechnung("3,5,0,#01/01/2026#,4,0"); // paid
    Rechnung("4,5,0,#01/01/2026#,4,100", "#01/02/2026#");
    Rechnung("5,6,0,#01/01/2026#,4,100"); // another customer's
    Rechnung("6,5,0,#03/02/2026#,0,100"); // can be paid today
    Rechnung("7,5,0,Null,0,100");

    const auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 5);
    QVERIFY(Erzeugen_Mahnvorschlag(*mahnung));
    QCOMPARE(Text(mahnung->Gemahnte), "000002 Anzahlung 500 500/000001 Rechnung 11900 11900");
    QCOMPARE(mahnung->Vorgangsart, "1. Mahnung");
    mahnung->Summen_berechnen();
    QCOMPARE(mahnung->Brutto_SQL_VALUE, 12400);
    mahnung->speichern();
    QCOMPARE(buero.rows("Select Rechnung_id,VK_Zahlung from Mahnung_pos order by nn"), "2|500/1|11900/");

    const auto andere = Neuer_Vorgang(Beleg::Mahnung, 6);
    Erzeugen_Mahnvorschlag(*andere);
    QCOMPARE(andere->Vorgangsart, "3. Mahnung");

    // Who has a credit is not reminded of less than that, and its level counts for nothing.
    Rechnung("8,7,0,#02/28/2026#,1,8100");
    Rechnung("9,7,0,#05/01/2026#,3,-8100"); // paid too much
    Rechnung("10,7,2,#01/01/2026#,3,500");  // a credit note of old with the wrong sign
    const auto keine = Neuer_Vorgang(Beleg::Mahnung, 7);
    QVERIFY(!Erzeugen_Mahnvorschlag(*keine));
    QCOMPARE(keine->Vorgangsart, "Erinnerung");
    QVERIFY(keine->Leer());
    Rechnung("11,7,0,#03/01/2026#,0,100");
    QVERIFY(Erzeugen_Mahnvorschlag(*keine));
    QCOMPARE(Text(keine->Gemahnte),
             "000008 Rechnung 8100 8100/000011 Rechnung 100 100/000009 Rechnung -8100 -8100");
    QCOMPARE(keine->Vorgangsart, "1. Mahnung");
}

void MahnvorschlagTest::takesNoFeeForACredit() {
    const WorkingOffice buero;
    Rechnung("1,5,0,#02/28/2026#,0,11900");
    Rechnung("2,5,0,#02/28/2026#,0,5000");
    Rechnung("3,5,0,#03/02/2026#,0,100"); // can be paid today
    const auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 5);
    Erzeugen_Mahnvorschlag(*mahnung);
    mahnung->Zusatz_SQL_VALUE = 750;
    mahnung->speichern();
    const auto zahlen = [&](int nummer, int betrag) {
        buero.run(QString("Insert into Zahlungen (Rechnung_id,Betrag,Datum_Zahlung) values "
                          "(%1,'%2',#02/10/2026#)")
                      .arg(nummer)
                      .arg(betrag));
    };
    // Each invoice is paid with so much more than it asks for; the first one's customer gets some back.
    const auto naechste = [&](int erste, int zweite, int dritte, int zurueck = 0) {
        int nummer = 0;
        for (const int mehr : {erste, zweite, dritte})
            zahlen(++nummer, 99900 + mehr);
        zahlen(1, -zurueck);
        Berechnen_OP({1, 2, 3});
        Rechnung("4,5,0,#02/28/2026#,0,2000");
        const auto neue = Neuer_Vorgang(Beleg::Mahnung, 5);
        Erzeugen_Mahnvorschlag(*neue);
        buero.run("Delete from Rechnung where Nummer=4");
        buero.run("Delete from Zahlungen");
        return Text(neue->Gemahnte);
    };
    const QString vierte = "000004 Rechnung 2000 2000";
    QCOMPARE(naechste(750, 0, 0), vierte);
    QCOMPARE(naechste(1000, 0, 0), "000001 Rechnung -250 -250/" + vierte);
    QCOMPARE(naechste(500, 500, 0), "000002 Rechnung -250 -250/" + vierte); // one fee
    QCOMPARE(naechste(0, 0, 750), vierte + "/000003 Rechnung -750 -750");   // nobody was asked for it

    buero.run("Insert into Rechnung (Nummer,Adressen_id,Vorgangstyp_id,VK_brutto,Datum_Rechnung) values "
              "(1,5,2,'-1000',#02/20/2026#)");
    QCOMPARE(naechste(0, 0, 0), "000001 Rechnung -1000 -1000/" + vierte); // paid without the fee
    QCOMPARE(naechste(750, 0, 0, 1000), vierte);
    buero.run("Update Rechnung set Datum_Rechnung=#02/01/2026# where Vorgangstyp_id=2");
    QCOMPARE(naechste(750 - 1000, 0, 0), vierte); // the rest was paid with the fee
    buero.run("Delete from Rechnung where Vorgangstyp_id=2");

    buero.run("Update Rechnung set Vorgang_id=7,Vorgangstyp_id=case Nummer when 1 then 3 else 0 end where "
              "Nummer in (1,3)");
    QCOMPARE(naechste(0, 0, 750 - 99900), vierte); // the final invoice of a dunned down payment
}

void MahnvorschlagTest::leavesRaisedLevels() {
    const WorkingOffice buero;
    Rechnung("1,5,0,#02/28/2026#,0,11900");
    Rechnung("2,5,0,#02/28/2026#,0,11900");
    const auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 5);
    Erzeugen_Mahnvorschlag(*mahnung);
    const auto stufen = [&](int erste, int zweite) {
        mahnung->Gemahnte[0].Mahnstufe = erste;
        mahnung->Gemahnte[1].Mahnstufe = zweite;
        mahnung->speichern();
        return buero.rows("Select Mahnstufe from Rechnung order by Nummer");
    };
    QCOMPARE(stufen(0, 1), "0/1/");
    Mahnstufe_erhoehen({mahnung->id_Vorgang}); // printed
    QCOMPARE(stufen(0, 1), "1/2/");            // another date, say
    QCOMPARE(stufen(0, 3), "1/3/");
    buero.run("Update Rechnung set Mahnstufe=3"); // by later letters
    Mahnstufe_erhoehen({mahnung->id_Vorgang});    // printed again
    QCOMPARE(buero.rows("Select Mahnstufe from Rechnung order by Nummer"), "3/4/");

    // Typed before the letter had a customer, it may turn out to be another one's.
    const auto fremde = Neuer_Vorgang(Beleg::Mahnung, 6);
    fremde->Gemahnte.einfuegen(0, *Mahnposition_suchen("1"));
    QVERIFY_THROWS_EXCEPTION(Error, fremde->speichern());
}

void MahnvorschlagTest::lowersLevelsWithDeletedLetters() {
    const WorkingOffice buero;
    Rechnung("1,5,0,#02/28/2026#,0,11900");
    const auto mahnen = [] {
        const auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 5);
        Erzeugen_Mahnvorschlag(*mahnung);
        mahnung->speichern();
        Mahnstufe_erhoehen({mahnung->id_Vorgang});
        return mahnung->id_Vorgang;
    };
    const auto stufe_ohne = [&](const QList<qint64>& mahnungen) {
        Vorgaenge_loeschen(Beleg::Mahnung, mahnungen);
        return buero.number("Select Mahnstufe from Rechnung");
    };
    const qint64 erinnerung = mahnen(), erste = mahnen(), zweite = mahnen();
    QCOMPARE(Loeschfolge(Beleg::Mahnung, {erste}), "");
    QCOMPARE(stufe_ohne({erste}), 3);
    QCOMPARE(Loeschfolge(Beleg::Mahnung, {zweite}),
             "Diese Rechnungen fallen dann auf eine frühere Mahnstufe zurück: R000001");
    QCOMPARE(stufe_ohne({zweite}), 1);
    QCOMPARE(stufe_ohne({mahnen(), mahnen(), mahnen(), mahnen()}), 1); // up to the court
    QCOMPARE(stufe_ohne({erinnerung}), 0);
}

void MahnvorschlagTest::findsInvoicesByNumber() {
    const WorkingOffice buero;
    Rechnung("7,5,2,#01/01/2026#,0,-100");
    Rechnung("7,5,0,#03/03/2026#,2,300");
    Rechnung("8,5,2,#03/02/2026#,0,-200");
    Rechnung("9,5,0,#01/01/2026#,0,100", "#01/02/2026#");
    const auto gefunden = [](const QString& nummer) {
        const auto zeile = Mahnposition_suchen(nummer);
        return zeile ? QString("%1 %2 %3").arg(zeile->Rechnung_id).arg(zeile->Offen).arg(zeile->Faellig)
                     : QString();
    };
    QCOMPARE(gefunden("000007"), "2 300 0");  // not due yet
    QCOMPARE(gefunden("R000007"), "2 300 0"); // as lists show it
    QCOMPARE(gefunden(" 8"), "3 -200 -200");
    for (const char* keine : {"9", "10", "G000007", "", "7 or 1=1"})
        QCOMPARE(gefunden(keine), "");
    QCOMPARE(Mahnposition_lesen(1)->Offen, -100);
    QVERIFY(Mahnposition_suchen("7", 5) && !Mahnposition_suchen("7", 6));
}

REGISTER_TEST(MahnvorschlagTest)
#include "MahnvorschlagTest.moc"
