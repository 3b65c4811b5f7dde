#include "Test.h"
#include "documents/Belegsummen.h"
#include "documents/Positionsrechnung.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

class PreiseTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void countsExactly();
    void spreadsFixedPrices_data();
    void spreadsFixedPrices();
    void appliesDiscounts_data();
    void appliesDiscounts();
    void sumsUp_data();
    void sumsUp();
};

void PreiseTest::countsExactly() {
    Betrag summe;
    for (int i = 0; i < 1000; ++i)
        summe += Betrag::Zeile(1005, 0.1); // 1,005 each
    QCOMPARE(summe.Hundertstel(), 100500);
    QCOMPARE(Betrag::Zeile(25, 0.5).Hundertstel(), 12);
    QCOMPARE(Betrag::Zeile(75, 0.5).Hundertstel(), 38);
    QCOMPARE(Betrag::Zeile(-75, 0.5).Hundertstel(), -38);
    QCOMPARE(Betrag::Zeile(333, 2.5).Wert(), 8.325);
    QCOMPARE(Betrag::Zeile(9'000'000'000'00, 10).Hundertstel(), 9'000'000'000'000);
    QVERIFY_THROWS_EXCEPTION(Error, Betrag::Zeile(9'000'000'000'00, 11));
}

/// "R 10x3" is a discountable position of three pieces with a list price of 10, "F 15x1" a fixed price.
static QList<Positionswert> Positionen(const QString& text) {
    QList<Positionswert> positionen;
    for (const QString& teil : text.split("; ", Qt::SkipEmptyParts)) {
        const QStringList zahlen = teil.mid(2).split(u'x');
        const qint64 preis = text::toHundredths(*text::toNumber(zahlen[0]));
        positionen << Positionswert{
            .Menge = *text::toNumber(zahlen[1]), .Preis = preis, .Bezug = preis, .Rabatt = teil[0] == u'R'};
    }
    return positionen;
}

static QString Preise(const QList<Positionswert>& positionen) {
    QStringList preise;
    for (const Positionswert& position : positionen)
        preise << QString::number(position.Preis);
    return preise.join(u' ') + " = " + text::fromNumber(Summe(positionen).Wert());
}

void PreiseTest::spreadsFixedPrices_data() {
    QTest::addColumn<double>("netto");
    QTest::addColumn<QString>("positionen");
    QTest::addColumn<QString>("preise");
    QTest::newRow("rest of -3 to the first") << 100.0 << "R 10x3; R 10x4"
                                             << "1428 1429 = 100";
    QTest::newRow("rest too small") << 100.0 << "R 10x3; R 10x3"
                                    << "1667 1667 = 100,02";
    QTest::newRow("single pieces") << 50.0 << "R 7x1; R 7x1; R 7x1"
                                   << "1666 1667 1667 = 50";
    QTest::newRow("fixed ones stay") << 100.0 << "R 10x3; R 20x2; F 15x1"
                                     << "1214 2429 1500 = 100";
    QTest::newRow("fractions take no rest") << 10.0 << "R 1x2,5; R 1x1"
                                            << "286 285 = 10";
    QTest::newRow("negative quantity") << -10.0 << "R 1x-1; R 1x-1; R 1x-1"
                                       << "334 333 333 = -10";
    QTest::newRow("several rounds") << 0.05 << "R 1x1; R 1x1; R 0x1"
                                    << "3 2 0 = 0,05";
    QTest::newRow("large") << 90'000'000.0 << "R 123456,78x1; R 0,01x1"
                           << "8999999271 729 = 90000000";
    QTest::newRow("nothing to spread over") << 50.0 << "F 7x1"
                                            << "-";
    QTest::newRow("all quantities 0") << 50.0 << "R 7x0"
                                      << "-";
    QTest::newRow("no positions") << 50.0 << ""
                                  << "-";
}

void PreiseTest::spreadsFixedPrices() {
    QFETCH(double, netto);
    QFETCH(QString, positionen);
    QList<Positionswert> werte = Positionen(positionen);
    const bool verteilt = Festpreis_verteilen(werte, Betrag::Wert(netto));
    QTEST(verteilt ? Preise(werte) : QString("-"), "preise");
}

void PreiseTest::appliesDiscounts_data() {
    QTest::addColumn<double>("prozent");
    QTest::addColumn<QString>("preise");
    QTest::newRow("85") << 85.0 << "1049 1000 = 20,49";
    QTest::newRow("90") << 90.0 << "1111 1000 = 21,11";
    QTest::newRow("100 resets") << 100.0 << "1234 500 = 17,34";
    QTest::newRow("99,99") << 99.99 << "1234 1000 = 22,34";
}

void PreiseTest::appliesDiscounts() {
    QFETCH(double, prozent);
    QList<Positionswert> werte = Positionen("R 12,34x1; F 10x1");
    werte[0].Preis = 7;
    werte[1].Bezug = 500;
    Rabatt_anwenden(werte, prozent);
    QTEST(Preise(werte), "preise");
}

void PreiseTest::sumsUp_data() {
    QTest::addColumn<double>("netto");
    QTest::addColumn<qint64>("nachlass");
    QTest::addColumn<int>("satz");
    QTest::addColumn<QString>("summen"); // net, tax, gross
    const auto zeile = [](const char* name, double netto, qint64 nachlass, int satz, const char* summen) {
        QTest::newRow(name) << netto << nachlass << satz << QString(summen);
    };
    zeile("plain", 100, 0, 1600, "10000 1600 11600");
    zeile("tiny", 0.03, 0, 1600, "3 0 3");
    zeile("reverse charge", 100, 0, 0, "10000 0 10000");
    zeile("discount", 1000, Nachlass_aus_Prozent(Betrag::Wert(1000), 10), 1600, "90000 14400 104400");
    // Stored and loaded again the same sums come out.
    zeile("discount is rounded", 246.5, Nachlass_aus_Prozent(Betrag::Wert(246.5), 1.75), 1900,
          "24219 4602 28821");
    zeile("gross discount", 1000, Nachlass_aus_Brutto(11600, 1600), 1600, "90000 14400 104400");
    zeile("half a cent before the discount", 10.005, 1, 0, "999 0 999");
    zeile("credit note", -100.005, 0, 1900, "-10000 -1901 -11901");
}

void PreiseTest::sumsUp() {
    QFETCH(double, netto);
    QFETCH(qint64, nachlass);
    QFETCH(int, satz);
    const Belegsummen summen = Belegsummen_berechnen(Betrag::Wert(netto), nachlass, satz);
    QTEST(QString("%1 %2 %3").arg(summen.Netto).arg(summen.MwSt).arg(summen.Brutto), "summen");
}

REGISTER_TEST(PreiseTest)
#include "PreiseTest.moc"
