#include "Druckbuero.h"
#include "database/OffenePosten.h"

class RSSummenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void printsStoredAmounts_data();
    void printsStoredAmounts();
    void takesOffWhatWasPaidBefore_data();
    void takesOffWhatWasPaidBefore();
    void showsTheSecondCurrency();
    void staysTogether();
};

static QStringList Summen(Druckbuero& buero, Beleg typ, qint64 id, int Variante = 1) {
    const Dokumentlayout_Werte layout;
    buero.druck.NeuerAuftrag("Test");
    const int kopf = buero.Zeilen(1).size(); // of the letterhead
    const Summenblock summen = RSSummen(typ, id, Variante);
    const double hoehe = summen.Hoehe(buero.druck, layout), oben = buero.druck.y;
    summen.drucken(buero.druck, layout);
    QTest::qCompare(buero.druck.y - oben, hoehe, "printed", "measured", __FILE__, __LINE__);
    const QStringList alle = buero.Zeilen(1);
    QStringList zeilen;
    for (const QString& zeile : alle)
        if (zeile.contains(u'[') || zeile.contains(u'(') || zeile.contains("MwSt"))
            zeilen << zeile;
    QTest::qVerify(alle.size() - kopf == zeilen.size(), "lines", "", __FILE__, __LINE__);
    return zeilen;
}

void RSSummenTest::printsStoredAmounts_data() {
    QTest::addColumn<Beleg>("typ");
    QTest::addColumn<QString>("werte");
    QTest::addColumn<int>("Variante");
    QTest::addColumn<QStringList>("zeilen");
    // Older documents have no VK_brutto.
    const QString preise = "VK_preis='10000',Nachlass_netto='0',MWST_Satz='1900',VK_mwst='1900'";
    QTest::newRow("quotation") << Beleg::Angebot << preise << 1
                               << QStringList{"Gesamt Netto [EUR] :|100,00", "MwSt. 19,0% [EUR] :|19,00",
                                              "Gesamt Brutto [EUR] :|119,00"};
    QTest::newRow("list price, discount")
        << Beleg::Angebot
        << "VK_preis='10000',Nachlass_netto='1',MWST_Satz='700',VK_mwst='700',VK_brutto='10699',"
           "VK_Liste='123456789012'"
        << 3
        << QStringList{"Listenpreis [EUR] :|1.234.567.890,12",
                       "Gesamt Netto [EUR] :|100,00",
                       "Nachlass [EUR] :|-0,01",
                       "Netto [EUR] :|99,99",
                       "MwSt. 7,0% [EUR] :|7,00",
                       "Gesamt Brutto [EUR] :|106,99"};
    QTest::newRow("invoice, cancelled")
        << Beleg::Rechnung << preise + ",Datum_Storno=#12/24/2026#" << 1
        << QStringList{"Gesamt Netto [EUR] :|-100,00", "MwSt. 19,0% [EUR] :|-19,00",
                       "Rechnungsbetrag [EUR] :|-119,00"};
    QTest::newRow("reverse charge") << Beleg::Rechnung
                                    << "VK_preis='10000',VK_mwst='0',VK_brutto='10000',Steuerschuld=1" << 1
                                    << QStringList{"Gesamt Netto [EUR] :|100,00"};
    QTest::newRow("dunning letter") << Beleg::Mahnung << "VK_preis='10000',Versandkosten='0'" << 1
                                    << QStringList{"Fälliger Betrag [EUR] :|100,00",
                                                   "Mahngebühr [EUR] :|0,00", "Zahlbetrag [EUR] :|100,00"};
}

void RSSummenTest::printsStoredAmounts() {
    QFETCH(const Beleg, typ);
    QFETCH(const QString, werte);
    QFETCH(const int, Variante);
    const QString& tabelle = Dokumentart::von(typ).Tabelle;
    Druckbuero buero;
    buero.run("Insert into " + tabelle + " (Nummer) values (1)");
    buero.run("Update " + tabelle + " set " + werte);
    QTEST(Summen(buero, typ, 1, Variante), "zeilen");
}

void RSSummenTest::takesOffWhatWasPaidBefore_data() {
    QTest::addColumn<QString>("storno");
    QTest::addColumn<QString>("alle"); // what they have in common
    QTest::addColumn<QStringList>("zeilen");
    QTest::newRow("valid") << "Null"
                           << ""
                           << QStringList{"Gesamt Netto [EUR] :|500,00",
                                          "MwSt. 19,0% [EUR] :|95,00",
                                          "Brutto [EUR] :|595,00",
                                          "abzgl. Anzahlung 000001 v. 01.02.2026 [EUR]:|-119,00",
                                          "(Netto: -100,00 EUR MwSt. 19,0%: -19,00 EUR)",
                                          "zzgl. Gutschrift G000001 v. 05.02.2026 [EUR]:|11,90",
                                          "(Netto: 10,00 EUR MwSt. 19,0%: 1,90 EUR)",
                                          "abzgl. Teilrechnung 000002 v. 01.03.2026 [EUR]:|-50,00",
                                          "Restbetrag [EUR] :|437,90",
                                          "Im Restbetrag sind 77,90 EUR MwSt. enthalten."};
    QTest::newRow("without tax, with discounts")
        << "Null"
        << "Steuerschuld=1,Nachlass_netto='500'"
        << QStringList{"Gesamt Netto [EUR] :|500,00",
                       "Nachlass [EUR] :|-5,00",
                       "Netto [EUR] :|495,00",
                       "abzgl. Anzahlung 000001 v. 01.02.2026 [EUR]:|-95,00",
                       "zzgl. Gutschrift G000001 v. 05.02.2026 [EUR]:|15,00",
                       "abzgl. Teilrechnung 000002 v. 01.03.2026 [EUR]:|-45,00",
                       "Restbetrag [EUR] :|370,00"};
    const QStringList storniert{"Gesamt Netto [EUR] :|-500,00",
                                "MwSt. 19,0% [EUR] :|-95,00",
                                "Brutto [EUR] :|-595,00",
                                "abzgl. Anzahlung 000001 v. 01.02.2026 [EUR]:|119,00",
                                "(Netto: 100,00 EUR MwSt. 19,0%: 19,00 EUR)",
                                "zzgl. Gutschrift G000001 v. 05.02.2026 [EUR]:|-11,90",
                                "(Netto: -10,00 EUR MwSt. 19,0%: -1,90 EUR)",
                                "abzgl. Teilrechnung 000002 v. 01.03.2026 [EUR]:|50,00",
                                "Restbetrag [EUR] :|-437,90",
                                "Im Restbetrag sind -77,90 EUR MwSt. enthalten."};
    QTest::newRow("cancelled") << "#12/24/2026#"
                               << "" << storniert;
    QTest::newRow("cancelled, and its parts on that day")
        << "#12/24/2026#"
        << "Datum_Storno=#12/24/2026# where Nummer<3" << storniert;
    QStringList ohne_Teil = storniert;
    ohne_Teil.removeAt(7);
    ohne_Teil[7] = "Restbetrag [EUR] :|-487,90";
    QTest::newRow("written after a part was cancelled, and cancelled itself on that day")
        << "#12/24/2026#"
        << "Datum_Stand=#12/24/2026 10:00:00#,Datum_Storno=#12/24/2026 09:00:00# where Nummer in (2,4)"
        << ohne_Teil;
    QTest::newRow("cancelled, and billed in parts again, dated back")
        << "#12/24/2026#"
        << "Adressen_id=5 where Nummer=5" << storniert;
}

void RSSummenTest::takesOffWhatWasPaidBefore() {
    QFETCH(const QString, storno);
    QFETCH(const QString, alle);
    Druckbuero buero;
    buero.run("Insert into Vorgang (Nummer) values (7)");
    const auto rechnung = [&](const char* nummer, const char* art, int typ, const char* werte) {
        buero.run(QString("Insert into Rechnung (Vorgang_id,Nummer,Vorgangsart,Vorgangstyp_id,Datum_Rechnung,"
                          "VK_preis,VK_mwst,VK_brutto,Steuerschuld,Datum_Storno,MWST_Satz,Nachlass_netto,"
                          "Adressen_id) values (1,%1,'%2',%3,%4,'1900','0',5)")
                      .arg(nummer, art)
                      .arg(typ)
                      .arg(werte));
    };
    rechnung("2", "Teilrechnung", Art_Teilrechnung, "#03/01/2026#,'5000','0','5000',1,Null");
    rechnung("1", "Anzahlung", Art_Anzahlung, "#02/01/2026#,'10000','1900','11900',0,Null");
    rechnung("1", "Gutschrift", Art_Gutschrift, "#02/05/2026#,'-1000','-190','-1190',0,Null");
    rechnung("3", "Anzahlung", Art_Anzahlung, "#02/01/2026#,'10000','1900','11900',0,#03/01/2026#");
    rechnung("4", "Rechnung", Art_Rechnung, qPrintable("#04/01/2026#,'50000','9500','59500',0," + storno));
    rechnung("5", "Anzahlung", Art_Anzahlung, "#02/01/2026#,'10000','1900','11900',0,Null");
    buero.run("Update Rechnung set Adressen_id=6 where Nummer=5"); // the order had another customer then
    buero.run("Update Rechnung set Datum_Stand=Datum_Rechnung");
    if (!alle.isEmpty())
        buero.run("Update Rechnung set " + alle);
    QTEST(Summen(buero, Beleg::Rechnung, 5), "zeilen");
    QCOMPARE(Summen(buero, Beleg::Rechnung, 2).size(), 3); // down payments take nothing off

    // On a page of their own they begin with the sum that they are taken from.
    const Dokumentlayout_Werte layout;
    buero.druck.NeuerAuftrag("Test");
    const Summenblock summen = RSSummen(Beleg::Rechnung, 5);
    buero.druck.y =
        buero.druck.pageHeight() - buero.druck.settings.marginBottom - summen.Hoehe(buero.druck, layout) + 10;
    summen.drucken(buero.druck, layout);
    QFETCH(const QStringList, zeilen);
    const QStringList zweite = buero.Zeilen(2);
    QCOMPARE(zweite.indexOf(zeilen[2]) + 1, zweite.indexOf(zeilen[3]));
}

void RSSummenTest::showsTheSecondCurrency() {
    Druckbuero buero;
    buero.run("Insert into Mahnung (VK_preis,Versandkosten) values ('10000','0')");
    einstellungen.Waehrung = "DM";
    einstellungen.Zweitwaehrung = "CHF";
    einstellungen.Zweitwaehrung_Faktor = 2;
    QCOMPARE(Summen(buero, Beleg::Mahnung, 1).first(2),
             (QStringList{"Fälliger Betrag [ DM ] :|100,00", "[CHF] :|50,00"}));
}

/// Sums that do not fit go on on the next page together; what is taken off repeats the sum above it.
void RSSummenTest::staysTogether() {
    Druckbuero buero;
    buero.druck.NeuerAuftrag("Test");
    Summenblock summen;
    summen.Summe("Brutto", 10000, 0);
    summen.Uebertrag("Übertrag", 10000);
    summen.Hinweis("abzüglich", "1,00");
    summen.Summe("Rest", 9900, 0);
    const Dokumentlayout_Werte layout;
    const double unten = buero.druck.pageHeight() - buero.druck.settings.marginBottom;
    buero.druck.y = unten - summen.Hoehe(buero.druck, layout) + 10;
    summen.drucken(buero.druck, layout);
    QVERIFY(buero.Zeilen(1).contains("Brutto [EUR] :|100,00"));
    const QStringList zweite = buero.Zeilen(2);
    const int anfang = int(zweite.indexOf("Übertrag [EUR] :|100,00"));
    QCOMPARE(zweite.mid(anfang, 3),
             (QStringList{"Übertrag [EUR] :|100,00", "abzüglich|1,00", "Rest [EUR] :|99,00"}));
}

REGISTER_TEST(RSSummenTest)
#include "RSSummenTest.moc"
