/*
 * Checks the arithmetic behind an outline: rounding to cents, multiplying quantities down the tree
 * and adding values up it. Trees are given as flat lists in which each row names the index of its
 * parent row, or -1 for none.
 */
#include "gridframe/Hochrechnung.h"

#include "Test.h"

class HochrechnungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void rounds();
    void rollsQuantitiesDown();
    void sumsUp();
};

void HochrechnungTest::rounds() {
    // 0.125 and 0.375 are exact in binary, so they are true ties and go to the even cent.
    QCOMPARE(Runden(0.125), 0.12);
    QCOMPARE(Runden(0.375), 0.38);
    QCOMPARE(Runden(-0.125), -0.12);
    QCOMPARE(Runden(1.005), 1.0);
    QCOMPARE(Runden(21474836480.485), 21474836480.48);
}

void HochrechnungTest::rollsQuantitiesDown() {
    // an article, its part, the part's part, and the same part at the top
    const QList<int> oben = Obere_Zeilen({"0", "5", "6", "7", "6"}, {"", "0", "5", "6", "0"});
    // The row with ID 7 belongs to the 6 in row 2, not to the second 6 further down.
    QCOMPARE(oben, (QList<int>{-1, 0, 1, 2, 0}));
    const auto anzahl = [&](int hochrechnen) {
        QList<Gliederungsmenge> mengen = {{0, 1, 1}, {1, 2, 1}, {2, 3, hochrechnen, 9}, {3, 4, 1}, {1, 5, 1}};
        Mengen_hochrechnen(mengen, oben);
        return QList<double>{mengen[1].Anzahl, mengen[2].Anzahl, mengen[3].Anzahl, mengen[4].Anzahl};
    };
    QCOMPARE(anzahl(1), (QList<double>{2, 6, 24, 5}));
    QCOMPARE(anzahl(0), (QList<double>{2, 3, 12, 5}));
    // With 1 the quantity 3 is multiplied by the parent's 2, with 0 it stands alone, and with 5
    // the preset 9 stays. The child follows with 4*6, 4*3 or 4*9.
    QCOMPARE(anzahl(5), (QList<double>{2, 9, 36, 5}));
}

void HochrechnungTest::sumsUp() {
    QStringList knoten;
    const double summe = Summe_Unterpositionen(
        {-1, 0, 1, 1, 0, -1, 5}, [](int zeile) { return zeile * 10.0; },
        [&](int zeile, double wert) { knoten << QString("%1:%2").arg(zeile).arg(wert); });
    // Rows 2, 3 and 4 are the leaves below row 0. Row 1 is reported with 20+30 in place of its own
    // 10, and the separate tree at row 5 does not count.
    QCOMPARE(summe, 20 + 30 + 40.0);
    QCOMPARE(knoten, QStringList{"1:50"});
}

REGISTER_TEST(HochrechnungTest)
#include "HochrechnungTest.moc"
