#include "platform/text/Numbers.h"

#include "Test.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"
#include "platform/text/Value.h"

class NumbersTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void writes();
    void reads_data();
    void reads();
    void readsStoredOnes();
    void roundsToStoredWholes_data();
    void roundsToStoredWholes();
    void roundsForDisplay();
    void refusesWhatIsTooLarge();
    void takesOnlyNumbersWithinARange();
    void takesNoFractionWhereWholeNumbersGo();
    void convertsValues();
};

void NumbersTest::writes() {
    QCOMPARE(text::fromNumber(1999 * 0.01), "19,99");
    QCOMPARE(text::fromNumber(0.07 * 100 * 100), "700");
    QCOMPARE(text::fromNumber(-0.5), "-0,5");
    QCOMPARE(text::fromNumber(-0.0), "0");
    QCOMPARE(text::fromNumber(1 / 3.0), "0,333333333333333");
    QCOMPARE(text::fromNumber(0.00001234), "0,00001234");
    QCOMPARE(text::fromNumber(1e20), "100000000000000000000");
    QCOMPARE(text::fromNumber(std::numeric_limits<qint64>::min()), "-9223372036854775808");
    QCOMPARE(text::toPointNumber(-1234.5), "-1234.5");
    QCOMPARE(text::toPointNumber(0.1 + 0.2), "0.3");
}

void NumbersTest::reads_data() {
    QTest::addColumn<QString>("written");
    QTest::addColumn<bool>("isNumber");
    QTest::addColumn<double>("number");
    const auto row = [](const char* written, double number) {
        QTest::newRow(written) << QString(written) << true << number;
    };
    row("1.234,5", 1234.5);
    row("1.000", 1000);
    row("12.345.678", 12345678);
    row(" -3.703,50 ", -3703.5);
    row("50,00-", -50);
    row("50,-", 50);
    row("-50,-", -50);
    row("7,", 7);
    row("+,5", 0.5);
    row("007", 7);
    row("0,1", 0.1);
    row("-0", 0);
    for (const char* other : {"",     " ",   "-",     ",",          "12.5",  "0.125", "1.2345", "12345.678",
                              ".500", "1.",  "1,5,5", "1,234.5",    "5 Stk", "1E5",   "0x1F",   "1 000",
                              "-1-",  "inf", "nan",   "24.12.2026", "5 €",   ",-"})
        QTest::newRow(other) << QString(other) << false << 0.0;
}

void NumbersTest::reads() {
    QFETCH(QString, written);
    QFETCH(bool, isNumber);
    QFETCH(double, number);
    QCOMPARE(text::toNumber(written).has_value(), isNumber);
    QCOMPARE(text::numberOrZero(written), number);
}

void NumbersTest::readsStoredOnes() {
    QCOMPARE(text::storedNumber(u"1.234"), 1234.0);
    QCOMPARE(text::storedNumber(u"1234.5"), 1234.5);
    QCOMPARE(text::storedNumber(u"226295.0"), 226295.0);
    QCOMPARE(text::storedNumber(u"5 Stk"), std::nullopt);
}

void NumbersTest::roundsToStoredWholes_data() {
    QTest::addColumn<double>("number");
    QTest::addColumn<qint64>("whole");
    const auto row = [](const char* name, double number, qint64 whole) {
        QTest::newRow(name) << number << whole;
    };
    row("half down to even", 12.5, 12);
    row("half up to even", 37.5, 38);
    row("negative half", -2.5, -2);
    row("product just below a whole", 4.35 * 100, 435);
    row("product just below a half", 0.285 * 100, 28);
    row("product just above a half", 1.145 * 100, 114);
    row("truly above a half", 2.500001, 3);
    row("large with half", 1234567890123.5, 1234567890124);
    row("beyond 15 digits", 9007199254740991.0, 9007199254740991);
}

void NumbersTest::roundsToStoredWholes() {
    QFETCH(double, number);
    QFETCH(qint64, whole);
    QCOMPARE(text::toWhole(number), whole);
}

void NumbersTest::roundsForDisplay() {
    QCOMPARE(text::roundShown(0.125, 2), 0.13);
    QCOMPARE(text::roundShown(1.005, 2), 1.01); // held as 1.00499999999999989...
    QCOMPARE(text::roundShown(-2.5, 0), -3.0);
    QCOMPARE(text::roundShown(99.995, 2), 100.0);
    QCOMPARE(text::roundShown(0.004, 2), 0.0);
    QCOMPARE(text::roundShown(1250, -2), 1300.0);
}

void NumbersTest::refusesWhatIsTooLarge() {
    QVERIFY_THROWS_EXCEPTION(Error, text::toWhole(1e19));
    QVERIFY_THROWS_EXCEPTION(Error, text::toWhole(std::numeric_limits<double>::quiet_NaN()));
    QVERIFY_THROWS_EXCEPTION(Error, text::toPointNumber(std::numeric_limits<double>::infinity()));
    QVERIFY_THROWS_EXCEPTION(Error, text::toWhole32(2147483648.0));
}

void NumbersTest::takesOnlyNumbersWithinARange() {
    const Range percent = Range{0, 10000} / 100;
    QCOMPARE(text::numberWithin(u"0", percent), 0.0);
    QCOMPARE(text::numberWithin(u" ", percent), 0.0);
    QCOMPARE(text::numberWithin(u"100,00", percent), 100.0);
    for (const QString refused : {"100,01", "-5", "12.5", "abc", "40063813339314006381333931"})
        try {
            text::numberWithin(refused, percent);
            QFAIL(qPrintable(refused));
        } catch (const Error& error) {
            QCOMPARE(error.text(),
                     "„" + refused + "“ geht hier nicht. Bitte eine Zahl von 0 bis 100 eingeben.");
        }
}

void NumbersTest::takesNoFractionWhereWholeNumbersGo() {
    const Range place = {1, 2000, true};
    QCOMPARE(text::numberWithin(u"2,0", place), 2.0);
    try {
        text::numberWithin(u"2,5", place);
        QFAIL("2,5");
    } catch (const Error& error) {
        QCOMPARE(error.text(), "„2,5“ geht hier nicht. Bitte eine ganze Zahl von 1 bis 2.000 eingeben.");
    }
    QVERIFY((place / 100).contains(2.5)); // stored as 250
}

void NumbersTest::convertsValues() {
    QCOMPARE(Value("1.234,5").number(), 1234.5);
    QCOMPARE(Value("12,5").whole(), 12);
    QCOMPARE(Value("abc").wholeOr(-1), -1);
    QCOMPARE(Value().numberOr(3), 3.0);
    QCOMPARE(Value("1234.5").number(), 1234.5);
    QVERIFY_THROWS_EXCEPTION(Error, Value("12.5 Stk").number());
    QVERIFY_THROWS_EXCEPTION(Error, Value().whole());
    QCOMPARE(Value("24.12.2026").date(), Value(text::dateTime(2026, 12, 24)).date());
    QVERIFY_THROWS_EXCEPTION(Error, Value("morgen").date());
}

REGISTER_TEST(NumbersTest)
#include "NumbersTest.moc"
