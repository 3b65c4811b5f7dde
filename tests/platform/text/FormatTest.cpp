#include "platform/text/Format.h"

#include "Test.h"
#include "platform/text/Dates.h"

class FormatTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsValues_data();
    void showsValues();
    void readsDates_data();
    void readsDates();
    void completesTypedDates();
};

Q_DECLARE_METATYPE(Value)

void FormatTest::showsValues_data() {
    QTest::addColumn<Value>("value");
    QTest::addColumn<QString>("pattern");
    QTest::addColumn<QString>("shown");
    const auto row = [](const Value& value, const char* pattern, const char* shown) {
        QTest::addRow("%s as %s", qPrintable(value.text()), pattern)
            << value << QString(pattern) << QString(shown);
    };
    row(1234567.5, "#,##0.00", "1.234.567,50");
    row(-1234.5, "#,##0.00", "-1.234,50");
    row(0, "#,##0.00", "0,00");
    row(0.125, "#,##0.00", "0,13");
    row(1.005, "#,##0.00", "1,01");
    row(999.995, "#,##0.00", "1.000,00");
    row(-0.004, "#,##0.00", "0,00");
    row("12,5", "#,##0.00", "12,50");
    row("nach Aufwand", "#,##0.00", "nach Aufwand");
    row("12.5", "#,##0.00", "12.5");
    row("", "#,##0.00", "");
    row(Value(), "#,##0.00", "");
    row(1234.5, "##0.0", "1234,5");
    row(0.25, "#0.0", "0,3");
    row(2.5, "0", "3");
    row(0, "#####0", "0");
    row(0, "#,###", "");
    row(12.5, ".00", "12,50");
    row(1.95583, "#######0.0#######", "1,95583");
    row(2, "#######0.0#######", "2,0");
    row(42, "000000", "000042");
    row(1234567, "000000", "1234567");
    row("7", "000", "007");
    row(17, "\\R000000", "R000017");
    row(17, "\\R", "R");
    row(1234, "00-00", "12-34");
    row(12345, "00-00", "123-45");
    row(1234567, "0,000,000", "1.234.567");
    row(12, "0,000", "0.012");
    row(0.195, "0.0%", "19,5%");
    row(-3, "0;(0);\\-", "(3)");
    row(0, "0;(0);\\-", "-");
    row(3, "0 \"Stück\"", "3 Stück");
    row("000123", "@", "000123");
    row(1.5, "@", "1,5");
    row("R-7", "7", "R-7"); // a pattern without places asks for nothing
    row("123", "7", "123");
    row(12.5, "", "12,5");

    const QDateTime date = text::dateTime(2026, 3, 7, 14, 5, 9);
    row(date, "dd.mm.yyyy", "07.03.2026");
    row(date, "d.m.yy", "7.3.26");
    row(date, "dddd, d. mmmm yyyy", "Samstag, 7. März 2026");
    row(date, "ddd", "Sa");
    row(date, "hh:mm:ss", "14:05:09");
    row(date, "yyyymmdd hh:nn", "20260307 14:05");
    row(date, "@", "07.03.2026 14:05:09");
    row(date, "#,##0.00", "07.03.2026 14:05:09");
    row("7.3.26", "dd.mm.yyyy", "07.03.2026");
    row("bald", "dd.mm.yyyy", "bald");
    row(5, "dd.mm.yyyy", "5");
}

void FormatTest::showsValues() {
    QFETCH(Value, value);
    QFETCH(QString, pattern);
    QFETCH(QString, shown);
    QCOMPARE(text::format(value, pattern), shown);
}

void FormatTest::readsDates_data() {
    QTest::addColumn<QString>("written");
    QTest::addColumn<QDateTime>("date");
    const auto row = [](const char* written, const QDateTime& date) {
        QTest::newRow(written) << QString(written) << date;
    };
    row("24.12.2026", text::dateTime(2026, 12, 24));
    row(" 1.2.26 ", text::dateTime(2026, 2, 1));
    row("1.2.98", text::dateTime(1998, 2, 1));
    row("24.12.", text::dateTime(2024, 12, 24));
    row("24.12. 13:05", text::dateTime(2024, 12, 24, 13, 5));
    row("31.03.2024 02:30:00", text::dateTime(2024, 3, 31, 2, 30)); // an hour that summer time leaves out
    for (const char* other : {"", "24.12", "29.02.2026", "24.13.2026", "24.12.2026 25:00", "24.12.2026 13",
                              "24.12.2026x", "24.12.026", "1.234", "24.12.2026 13:05:"})
        row(other, QDateTime());
}

void FormatTest::readsDates() {
    QFETCH(QString, written);
    QFETCH(QDateTime, date);
    text::fixNow(text::dateTime(2024, 5, 1));
    const auto read = text::toDate(written);
    text::fixNow({});
    QCOMPARE(read.value_or(QDateTime()), date);
    if (read) {
        QCOMPARE(text::toDate(text::fromDate(*read)), read);
    }
}

void FormatTest::completesTypedDates() {
    const QDate newYear(2027, 1, 4), oldYear(2026, 12, 30), march(2027, 3, 10);
    const QDate leap(2028, 2, 29);
    text::fixNow(text::dateTime(2027, 1, 4));
    // In the shown year, as a document's date, and from the shown date on.
    for (const auto& [shown, typed, same, near, next] :
         {std::tuple(newYear, "30.12.", QDate(2027, 12, 30), QDate(2026, 12, 30), QDate(2027, 12, 30)),
          {newYear, "30.11.", QDate(2027, 11, 30), QDate(2026, 11, 30), QDate(2027, 11, 30)},
          {newYear, "4/1", newYear, newYear, newYear},
          {newYear, "29.2.", QDate(), QDate(), QDate()},
          {newYear, "3", QDate(2027, 1, 3), QDate(2027, 1, 3), QDate(2027, 2, 3)},
          {oldYear, "1501", QDate(2026, 1, 15), QDate(2027, 1, 15), QDate(2027, 1, 15)},
          {oldYear, "15.2.", QDate(2026, 2, 15), QDate(2026, 2, 15), QDate(2027, 2, 15)},
          {oldYear, "31", QDate(2026, 12, 31), QDate(2026, 12, 31), QDate(2026, 12, 31)},
          {oldYear, "15.1.26", QDate(2026, 1, 15), QDate(2026, 1, 15), QDate(2026, 1, 15)},
          {march, "29.2.", QDate(), QDate(), leap},
          {march, "1.3.", QDate(2027, 3, 1), QDate(2027, 3, 1), QDate(2028, 3, 1)},
          {march, "31.4.", QDate(), QDate(), QDate()},
          {march, "x", QDate(), QDate(), QDate()}}) {
        const QString where = shown.toString("dd.MM.yyyy: ") + typed;
        const QDate month(shown.year(), shown.month(), 1);
        for (const auto& [from, year, date] : {std::tuple(month, QDate(shown.year(), 1, 1), same),
                                               {month, text::yearAround(shown), near},
                                               {shown, shown, next}})
            QVERIFY2(text::typedDate(typed, from, year).value_or(QDate()) == date, qPrintable(where));
    }
    for (const auto& [typed, last] :
         {std::pair("4.1.", newYear), {"5.1.", QDate(2026, 1, 5)}, {"1.12.", QDate(2026, 12, 1)}})
        QCOMPARE(text::typedDate(typed, march, text::yearUpToToday()), last);
    const auto cell = text::toDate(u"30.12.");
    text::fixNow({});
    QCOMPARE(cell, text::dateTime(2026, 12, 30));
}

REGISTER_TEST(FormatTest)
#include "FormatTest.moc"
