/*
 * Evaluates small formulas over named columns in two ways. Each data row holds a term, which is
 * also its tag, and the results expected from berechnen() and vonRechts(); computesTerms() parses
 * the tag and supplies a=10, b=4 and c=1.
 */
#include "gridframe/Rechenterm.h"

#include "Test.h"

class RechentermTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void computesTerms_data();
    void computesTerms();
};

void RechentermTest::computesTerms_data() {
    QTest::addColumn<double>("left");
    QTest::addColumn<QString>("right"); // "-": no result
    const auto row = [](const char* term, double left, const char* right) {
        QTest::newRow(term) << left << right;
    };
    row("a", 10, "10");
    row("a*b+c", 41, "50"); // 10*4+1, 10*(4+1)
    // berechnen() multiplies before it adds; going strictly from the left would give 50.
    row("a+b*c", 14, "14");
    // From the left this is (10-4)-1, from the right 10-(4-1).
    row("a-b-c", 5, "7");
    row("(a+b)*c", 14, "14");
    row("a*(b+c)", 50, "50");
    row("a-(b+c)-c", 4, "6");
    row("a/(b+c)", 2, "2");
    row("((a+b)*c)", 14, "14");
    row("-a*b", -40, "40");
    row("a*2,5", 25, "25");
    row("a/0", 0, "0");
    row("a * b", 0, "-"); // there is no column "a "
    // An unknown name counts as 0 in berechnen(), while vonRechts() gives no result.
    row("a+x", 10, "-");
    row("a*(b+c", 50, "-");
    row("a)", 10, "-");
    row("", 0, "-");
}

void RechentermTest::computesTerms() {
    const Rechenterm term(QTest::currentDataTag());
    const auto werte = [](const QString& name) -> std::optional<double> {
        return name == "a"   ? std::optional(10.0)
               : name == "b" ? std::optional(4.0)
               : name == "c" ? std::optional(1.0)
                             : std::nullopt;
    };
    QFETCH(double, left);
    QCOMPARE(term.berechnen(werte), left);
    const auto rechts = term.vonRechts(werte);
    // The dash keeps a missing result apart from a computed 0, which a/0 yields.
    QTEST(rechts ? QString::number(*rechts) : QString("-"), "right");
}

REGISTER_TEST(RechentermTest)
#include "RechentermTest.moc"
