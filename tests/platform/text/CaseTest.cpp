#include "platform/text/Case.h"

#include "Test.h"
#include "platform/text/CodePages.h"

class CaseTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void changesLettersOneToOne();
    void agreesOnEveryLetter();
    void finds();
    void sorts();
    void ordersConsistently();
    void matchesPatterns_data();
    void matchesPatterns();
    void survivesPatternsOfManyPercents();
    void convertsCodePages();
};

void CaseTest::changesLettersOneToOne() {
    QCOMPARE(text::upper(u"Datum_Überführung, Straße, 5 µm"), u"DATUM_ÜBERFÜHRUNG, STRAßE, 5 µM");
    QCOMPARE(text::lower(u"MÜLLER"), u"müller");
    QVERIFY(text::same(u"DATUM_ÜBERFÜHRUNG", u"Datum_Überführung"));
    QVERIFY(!text::same(u"Muller", u"Müller"));
    QVERIFY(!text::same(u"Rohr", u"Rohre"));
}

void CaseTest::agreesOnEveryLetter() {
    for (int i = 0; i < 0x10000; ++i) {
        const QChar c{char16_t(i)};
        const QStringView letter(&c, 1);
        if (!text::same(text::upper(letter), letter) || !text::same(text::lower(letter), letter)
            || text::fold(text::upper(letter)) != text::fold(letter))
            QFAIL(qPrintable(QString::number(i, 16)));
    }
}

void CaseTest::finds() {
    QCOMPARE(text::find(u"Kaltwasser-Ölpumpe", u"ÖLP"), 11);
    QCOMPARE(text::find(u"aXbx", u"x", 2), 3);
    QCOMPARE(text::find(u"ab", u"abc"), -1);
    QCOMPARE(text::find(u"ab", u"", 2), 2);
    QVERIFY(text::startsWith(u"Überlauf", u"üBER"));
    QVERIFY(!text::startsWith(u"Üb", u"über"));
}

void CaseTest::sorts() {
    const QStringList sorted = {"",      "_Muster",   "1 Rohr", "10",      "2",
                                "Äpfel", "Apfelsine", "Muller", "müller",  "Mullers",
                                "Özmen", "Strasse",   "Straße", "Straßen", "Zange"};
    QStringList mixed(sorted.rbegin(), sorted.rend());
    std::sort(mixed.begin(), mixed.end(), text::Less());
    QCOMPARE(mixed, sorted);
}

// The database sorts and groups by compare(); an order that contradicts itself would lose rows.
void CaseTest::ordersConsistently() {
    const QString letters = "aAäÄsSßeæÆ1-€";
    QStringList all = {""};
    for (qsizetype from = 0, length = 0; length < 2; ++length)
        for (const qsizetype end = all.size(); from < end; ++from)
            for (const QChar letter : letters)
                all << all[from] + letter;
    all << "😀"
        << "ss"
        << "assa"
        << "aßa";
    std::sort(all.begin(), all.end(), text::Less());
    for (qsizetype i = 0; i < all.size(); ++i)
        for (qsizetype k = i; k < all.size(); ++k) {
            const int order = text::compare(all[i], all[k]);
            QVERIFY(order <= 0);
            QCOMPARE(order == 0, text::same(all[i], all[k]));
            QCOMPARE(text::compare(all[k], all[i]), -order);
        }
}

void CaseTest::matchesPatterns_data() {
    QTest::addColumn<QString>("written");
    QTest::addColumn<QString>("pattern");
    QTest::addColumn<bool>("matches");
    const auto row = [](const char* written, const char* pattern, bool matches) {
        QTest::addRow("%s like %s", written, pattern) << QString(written) << QString(pattern) << matches;
    };
    row("Ölpumpe", "%ÖLP%", true);
    row("KA-12", "ka%", true);
    row("KA-12", "ka", false);
    row("", "%", true);
    row("", "_", false);
    row("abcabd", "%ab_", true);
    row("abcabd", "%abc", false);
    row("A_1", "a[_]1", true);
    row("AB1", "a[_]1", false);
    row("50%", "50[%]", true);
    row("k7", "[a-f,K][!0-5]", true);
    row("g7", "[a-f]_", false);
    row("a-b", "a[-]b", true);
    row("[offen", "[OFF%", true);
}

void CaseTest::matchesPatterns() {
    QFETCH(QString, written);
    QFETCH(QString, pattern);
    QTEST(text::like(written, pattern), "matches");
}

void CaseTest::survivesPatternsOfManyPercents() {
    QVERIFY(!text::like(QString(10000, u'a'), QString("%a").repeated(50) + "%b"));
}

void CaseTest::convertsCodePages() {
    using text::CodePage;
    QByteArray all;
    for (int i = 0; i < 256; ++i)
        all += char(i);
    for (const CodePage page : {CodePage::Windows1252, CodePage::Dos850})
        QCOMPARE(text::encode(text::decode(all, page), page), all);
    QCOMPARE(text::encode(u"Öl „5 €“"), "\xD6l \x84"
                                        "5 \x80\x93");
    QCOMPARE(text::encode(u"Öl ß ²", CodePage::Dos850), "\x99l \xE1 \xFD");
    QCOMPARE(text::encode(u"a😀б"), "a??");
    QVERIFY(text::fits(u"5 €") && !text::fits(u"5 €", CodePage::Dos850));
}

REGISTER_TEST(CaseTest)
#include "CaseTest.moc"
