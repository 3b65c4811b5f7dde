#include "documents/Belegsummen.h"

#include "Test.h"

class BelegsummenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void sumsUp_data();
    void sumsUp();
};

void BelegsummenTest::sumsUp_data() {
    QTest::addColumn<qint64>("netto");
    QTest::addColumn<qint64>("nachlass");
    QTest::addColumn<int>("satz");
    QTest::addColumn<QString>("summen"); // net, tax, gross
    const auto zeile = [](const char* name, qint64 netto, qint64 nachlass, int satz, const char* summen) {
        QTest::newRow(name) << netto << nachlass << satz << QString(summen);
    };
    zeile("plain", 10000, 0, 1600, "10000 1600 11600");
    zeile("tiny", 3, 0, 1600, "3 0 3");
    zeile("half a cent of tax", 50, 0, 1900, "50 10 60");
    zeile("reverse charge", 10000, 0, 0, "10000 0 10000");
    zeile("discount", 24650, Prozent(24650, 1.75), 1900, "24219 4602 28821");
    zeile("gross discount", 100000, Netto_aus_Brutto(11600, 1600), 1600, "90000 14400 104400");
    zeile("credit note", -10005, 0, 1900, "-10005 -1901 -11906");
}

void BelegsummenTest::sumsUp() {
    QFETCH(qint64, netto);
    QFETCH(qint64, nachlass);
    QFETCH(int, satz);
    const Belegsummen summen = Belegsummen_berechnen(netto, nachlass, satz);
    QTEST(QString("%1 %2 %3").arg(summen.Netto).arg(summen.MwSt).arg(summen.Brutto), "summen");
}

REGISTER_TEST(BelegsummenTest)
#include "BelegsummenTest.moc"
