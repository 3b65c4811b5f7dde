/*
 * Covers the calculations and the record order that an outline of parts relies on. Terms are
 * evaluated from a table of data rows, whose tags are the terms themselves. The tree functions
 * work on parallel lists of IDs and parent IDs or on parent row indexes, and the expected lists
 * refer to rows by their position.
 */
#include "Test.h"
#include "gridframe/Gliederung.h"
#include "gridframe/Rechenterm.h"

class RechnenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void rounds();
    void computesTerms_data();
    void computesTerms();
    void rollsQuantitiesDown();
    void sumsUp();
    void ordersRecords();
};

void RechnenTest::rounds() {
    QCOMPARE(Runden(0.125), 0.12);
    QCOMPARE(Runden(0.375), 0.38);
    QCOMPARE(Runden(-0.125), -0.12);
    // The double nearest to 1.005 lies slightly below it, so this is no tie and rounds down.
    QCOMPARE(Runden(1.005), 1.0);
    // Counted in cents, this amount is far beyond the range of a 32-bit integer.
    QCOMPARE(Runden(21474836480.485), 21474836480.48);
}

void RechnenTest::computesTerms_data() {
    QTest::addColumn<double>("left");
    QTest::addColumn<QString>("right"); // "-": no result
    const auto row = [](const char* term, double left, const char* right) {
        QTest::newRow(term) << left << right;
    };
    row("a", 10, "10");
    // vonRechts() takes everything to the right of an operator as its operand, whatever the
    // precedence.
    row("a*b+c", 41, "50"); // 10*4+1, 10*(4+1)
    row("a+b*c", 14, "14");
    row("a-b-c", 5, "7");
    row("(a+b)*c", 14, "14");
    row("a*(b+c)", 50, "50");
    // From the left this is (10-5)-1, from the right 10-(5-1).
    row("a-(b+c)-c", 4, "6");
    row("a/(b+c)", 2, "2");
    row("((a+b)*c)", 14, "14");
    row("-a*b", -40, "40");
    row("a*2,5", 25, "25");
    row("a/0", 0, "0");
    row("a * b", 0, "-"); // there is no column "a "
    row("a+x", 10, "-");
    // berechnen() tolerates the unclosed bracket and still gives 10*5, but vonRechts() refuses the
    // term.
    row("a*(b+c", 50, "-");
    row("a)", 10, "-");
    row("", 0, "-");
}

void RechnenTest::computesTerms() {
    const Rechenterm term(QTest::currentDataTag());
    // An empty optional tells the term that there is no such column, which differs from a column
    // holding 0.
    const auto werte = [](const QString& name) -> std::optional<double> {
        return name == "a"   ? std::optional(10.0)
               : name == "b" ? std::optional(4.0)
               : name == "c" ? std::optional(1.0)
                             : std::nullopt;
    };
    QFETCH(double, left);
    QCOMPARE(term.berechnen(werte), left);
    const auto rechts = term.vonRechts(werte);
    QTEST(rechts ? QString::number(*rechts) : QString("-"), "right");
}

void RechnenTest::rollsQuantitiesDown() {
    // an article, its part, the part's part, and the same part at the top
    const QList<int> oben = Obere_Zeilen({"0", "5", "6", "7", "6"}, {"", "0", "5", "6", "0"});
    // The top row has no parent and gets -1. The ID 6 occurs twice, and 7 is assigned to the one
    // above it.
    QCOMPARE(oben, (QList<int>{-1, 0, 1, 2, 0}));
    const auto anzahl = [&](int hochrechnen) {
        QList<Gliederungsmenge> mengen = {{0, 1, 1}, {1, 2, 1}, {2, 3, hochrechnen, 9}, {3, 4, 1}, {1, 5, 1}};
        Mengen_hochrechnen(mengen, oben);
        return QList<double>{mengen[1].Anzahl, mengen[2].Anzahl, mengen[3].Anzahl, mengen[4].Anzahl};
    };
    QCOMPARE(anzahl(1), (QList<double>{2, 6, 24, 5}));
    QCOMPARE(anzahl(0), (QList<double>{2, 3, 12, 5}));
    // The preset 9 replaces 2*3, and the row below builds on it with 4*9=36.
    QCOMPARE(anzahl(5), (QList<double>{2, 9, 36, 5}));
}

void RechnenTest::sumsUp() {
    QStringList knoten;
    const double summe = Summe_Unterpositionen(
        {-1, 0, 1, 1, 0, -1, 5}, [](int zeile) { return zeile * 10.0; },
        [&](int zeile, double wert) { knoten << QString("%1:%2").arg(zeile).arg(wert); });
    QCOMPARE(summe, 20 + 30 + 40.0);
    // Only the inner node below the top is reported; the total of row 0 is the return value.
    QCOMPARE(knoten, QStringList{"1:50"});
}

void RechnenTest::ordersRecords() {
    // Parents come before their children: 5 is first, then 8, then 6 followed by its child 7.
    QCOMPARE(Gliederungsfolge({"5", "6", "7", "8"}, {"0", "5", "6", "5"}), (QList<int>{0, 3, 1, 2}));
    // Records whose parent is not in the list count as top records and keep their order.
    QCOMPARE(Gliederungsfolge({"1", "2", "3"}, {"0", "99", ""}), (QList<int>{0, 1, 2}));
}

REGISTER_TEST(RechnenTest)
#include "RechnenTest.moc"
