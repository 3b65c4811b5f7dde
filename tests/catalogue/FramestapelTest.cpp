#include "catalogue/Framestapel.h"

#include "Test.h"

class FramestapelTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void fillsColumnsAndGoesOnBelow();
    void passesOverColumns();
};

static QString naechster(Framestapel& stapel, const QString& name, double hoehe,
                         const Spalten& spalten = {}) {
    stapel.platzieren(name, spalten);
    Framesatz& hier = stapel.hier();
    const QString ort = QString("%1,%2 %3").arg(hier.Left).arg(hier.ymax).arg(hier.Breite);
    hier.ymax += hoehe;
    return ort;
}

void FramestapelTest::fillsColumnsAndGoesOnBelow() {
    Framestapel stapel({"0", 900, 10000, 300, 300});
    QCOMPARE(naechster(stapel, "Titel", 500), "900,300 10000");
    QCOMPARE(naechster(stapel, "Titel", 100), "900,800 10000");
    QCOMPARE(naechster(stapel, "F", 0, {{3000}, {restliche_Breite}, {2000}}), "900,900 3000");
    QCOMPARE(naechster(stapel, "F.1", 400), "900,900 3000");
    QCOMPARE(naechster(stapel, "F.1", 400), "900,1300 3000");
    QCOMPARE(naechster(stapel, "F.2", 200), "3900,900 7000");
    QCOMPARE(naechster(stapel, "Hinweis", 100), "900,1700 10000"); // below both, above column 3
    QCOMPARE(naechster(stapel, "F.3", 2000), "10900,900 2000");
    QCOMPARE(naechster(stapel, "Ende", 0), "900,2900 10000");
    stapel.fortsetzen(1000);
    QCOMPARE(naechster(stapel, "Ende", 0), "900,1000 10000");
}

void FramestapelTest::passesOverColumns() {
    Framestapel stapel({"0", 0, 9000, 0, 0});
    naechster(stapel, "F", 0, {{1000}, {2000}, {3000}});
    QCOMPARE(naechster(stapel, "F.3", 0), "3000,0 3000");
    QCOMPARE(naechster(stapel, "G", 0, {{1000}, {2000}}), "0,0 1000");
    QCOMPARE(naechster(stapel, "G.7", 0), "1000,0 2000"); // there are only two
}

REGISTER_TEST(FramestapelTest)
#include "FramestapelTest.moc"
