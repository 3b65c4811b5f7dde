#include "shell/cVorgangsnummer.h"

#include "Test.h"
#include "platform/text/Dates.h"

class cVorgangsnummerTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void writesNumbers_data();
    void writesNumbers();
    void keepsItsDate();
};

void cVorgangsnummerTest::writesNumbers_data() {
    QTest::addColumn<QString>("format");
    QTest::addColumn<int>("nummer");
    QTest::addColumn<bool>("datum");
    QTest::addColumn<QString>("ergebnis");
    QTest::addColumn<int>("stellen");
    const auto row = [](const char* format, int nummer, bool datum, const char* ergebnis, int stellen) {
        QTest::addRow("%s %d%s", format, nummer, datum ? " dated" : "")
            << QString(format) << nummer << datum << QString(ergebnis) << stellen;
    };
    row("jjmm0000", 42, true, "03030042", 4);
    row("jjmm0000", 42, false, "0042", 4);
    row("R-0000/jj", 7, true, "R-0007/03", 4);
    row("m/jj-000", 42, true, "3/03-042", 3);
    row("00-00", 123, true, "01-23", 4);
    row("jjjjmm", 42, true, "200303", 0);
    row("jj000", 1234, true, "031234", 3);
    row("RE-00/00", 123456, true, "RE-1234/56", 4);
    row("R@00", 12345, true, "R12345", 2);
    row("jjjjjmmm", 1, true, "02003003", 0);
    row("0", 12345, true, "12345", 1);
    row("", 0, false, "0", 1);
    row("@00", 123, true, "123", 2);
    row("@00", 5, true, "05", 2);
    row("MM0", 5, true, "MM5", 1);
}

void cVorgangsnummerTest::writesNumbers() {
    QFETCH(QString, format);
    QFETCH(int, nummer);
    QFETCH(bool, datum);
    cVorgangsnummer vorgang(format);
    vorgang.setValue(nummer);
    if (datum)
        vorgang.setDatum(text::dateTime(2003, 3, 14));
    QTEST(vorgang.FormatedNumber(), "ergebnis");
    QTEST(int(vorgang.Formatstring_Nummer().size()), "stellen");
}

void cVorgangsnummerTest::keepsItsDate() {
    cVorgangsnummer vorgang;
    QCOMPARE(vorgang.FormatedDate(), "");
    vorgang.setDatum("14.03.2003");
    vorgang.setDatum("bald");
    vorgang.setDatum({});
    QCOMPARE(vorgang.FormatedDate(), "14.03.2003");
}

REGISTER_TEST(cVorgangsnummerTest)
#include "cVorgangsnummerTest.moc"
