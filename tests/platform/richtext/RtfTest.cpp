#include "ProcessorTime.h"
#include "Test.h"
#include "platform/richtext/RichText.h"
#include "platform/text/CodePages.h"

#include <QFile>
#include <QTextBlock>

class RtfTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void readsFilesOfOtherWriters_data();
    void readsFilesOfOtherWriters();
    void readsFormats_data();
    void readsFormats();
    void readsCharacters_data();
    void readsCharacters();
    void readsPlainText();
    void keepsWhatAChangeElsewhereDoesNotTouch();
    void writesTheSameAgain_data();
    void writesTheSameAgain();
    void showsPictures();
    void survivesBrokenText_data();
    void survivesBrokenText();
    void readsLargeTextsInLinearTime();
    void staysInProportionToBrokenText();
};

static QString stored(const char* file) {
    QFile source(QString(TEST_DATA "/") + file);
    if (!source.open(QIODevice::ReadOnly))
        qFatal("%s is missing", file);
    return text::decode(source.readAll());
}

/// The text with a change at its end, so that it is written anew.
static RichText changed(const QString& rtf) {
    RichText text = RichText::fromRtf(rtf);
    text.select(text.length(), 0);
    text.replaceSelection("!");
    return text;
}

static QString withoutLineEnds(QString text) {
    return text.remove(u'\r').remove(u'\n');
}

/// One line for each stretch of one format: "Arial 10 b: text".
static QStringList runs(const RichText& text) {
    QStringList lines;
    for (QTextBlock block = text.document().begin(); block.isValid(); block = block.next()) {
        for (auto part = block.begin(); !part.atEnd(); ++part) {
            RichText one = text;
            one.select(part.fragment().position(), part.fragment().length());
            QString line = *one.fontName() + u' ' + QString::number(*one.fontSize());
            if (*one.bold())
                line += " b";
            if (*one.italic())
                line += " i";
            if (*one.underline())
                line += " u";
            if (*one.color() != qRgb(0, 0, 0))
                line += u' ' + QColor(*one.color()).name();
            if (*one.alignment() != Qt::AlignLeft)
                line += *one.alignment() == Qt::AlignRight ? " right" : " other";
            lines << line + ": " + text.plainText().mid(one.selectionStart(), one.selectionLength());
        }
    }
    return lines;
}

void RtfTest::readsFilesOfOtherWriters_data() {
    QTest::addColumn<QStringList>("expected");
    QTest::newRow("Wordpad.rtf") << QStringList{
        "Arial 10: Sehr geehrte Damen und Herren,",
        "Arial 10: für ",
        "Arial 10 b: 1.234,50 €",
        "Arial 10:  liefern wir ",
        "Arial 10 u #ff0000: sofort",
        "Arial 10: :",
        "Arial 10: •\tTüren",
        "Arial 10: •\tFenster",
        "Arial 12.5 right: Müller & Söhne\r",
        "Arial 12.5 right: \uFFFC",
    };
    QTest::newRow("Word.rtf") << QStringList{
        "Arial 11 b: Sehr geehrter Herr Wałę",
        "Arial 11: ,",
        "Arial 11: \uFFFC",
        "Arial 11:  unsere Seite ",
        "Arial 11 u #0000ff: example.com",
        "Arial 11: , „gut“ – Ω 12\u00A0mm",
        "Arial 11: Artikel",
        "Arial 11: \t",
        "Arial 11: Preis",
        "Arial 11: Ende",
    };
    QTest::newRow("Writer.rtf") << QStringList{
        "Arial 10: Straße", "Arial 10 i: kursiv", "Arial 10 #008000: \t17,\u202F€",
        "Arial 9 other: H", "Arial 9 other: 2",   "Arial 9 other: O",
    };
}

void RtfTest::readsFilesOfOtherWriters() {
    QFETCH(QStringList, expected);
    const QString rtf = stored(QTest::currentDataTag());
    const RichText text = RichText::fromRtf(rtf);
    QCOMPARE(runs(text).join(u'\n'), expected.join(u'\n'));
    QCOMPARE(text.rtf(), rtf);
    QCOMPARE(RichText(text).rtf(), rtf);
    QCOMPARE(runs(RichText::fromRtf(withoutLineEnds(rtf))), expected);
}

void RtfTest::readsFormats_data() {
    QTest::addColumn<QStringList>("expected");
    const auto row = [](const char* rtf, const QStringList& expected) { QTest::newRow(rtf) << expected; };
    row("{\\rtf1 x}", {"Arial 12: x"});
    row(" \r\n{\\rtf1 x}\r\n", {"Arial 12: x"});
    row("{\\rtf1\\deff1{\\fonttbl{\\f0 Arial;}{\\f1 Courier New;}}\\f0 a\\plain b}",
        {"Arial 12: a", "Courier New 12: b"});
    row("{\\rtf1\\fonttbl\\f0 x}", {"Arial 12: x"});
    row("{\\rtf1{\\fonttbl\\f0\\fswiss Arial;\\f7\\froman Times;}\\f7\\fs16 a{\\b b}c}",
        {"Times 8: a", "Times 8 b: b", "Times 8: c"});
    row("{\\rtf1\\fs24\\plquarter1 a\\fs24 b}", {"Arial 12.25: a", "Arial 12: b"});
    row("{\\rtf1\\pard\\qr a\\par b\\par\\pard c}",
        {"Arial 12 right: a", "Arial 12 right: b", "Arial 12: c"});
    row("{\\rtf1\\qr a\\par\\qc{\\b b}}", {"Arial 12 right: a", "Arial 12 b other: b"});
    row("{\\rtf1\\b1 a\\b0 b\\ul c\\ul0 d}",
        {"Arial 12 b: a", "Arial 12: b", "Arial 12 u: c", "Arial 12: d"});
}

void RtfTest::readsFormats() {
    QFETCH(QStringList, expected);
    QCOMPARE(runs(RichText::fromRtf(QTest::currentDataTag())), expected);
}

void RtfTest::readsCharacters_data() {
    QTest::addColumn<QString>("expected");
    const auto row = [](const char* rtf, const QString& expected) { QTest::newRow(rtf) << expected; };
    row("a\\par", "a");
    row("a\\par\\par", "a\r");
    row("a\\\nb\\line c\\tab d", "a\rb\rc\td");
    row("\\u8364?1 \\u8364\\'801 {\\uc2\\u8364??1} \\uc0\\u8364 1", "€1 €1 €1 €1");
    row("\\u8364{}1 \\u8364\\par 1", "€1 €\r1");
    row("\\u-10179?\\u-8704?", "😀");
    row("\\'fc\\'80\\'FC\\'g \\{\\}\\\\", "ü€üg {}\\");
    row("ü€", "ü€");
    row("\\lquote a\\rquote\\~b\\emdash\\endash\\bullet", "‘a’\u00A0b—–•");
    row("{\\*\\unknown gone{\\b gone}}a{\\v gone}b{\\*\\bin3 }}}c", "abc");
    row("{\\fonttbl{\\f1\\fcharset204 Arial Cyr;}{\\f2\\fcharset128 MS "
        "Mincho;}}{\\f1\\'c4\\'e0}{\\f2\\'93\\'fa\\'83A}",
        "Да日ア");
    row("\\upr{a}{\\*\\ud{b}}", "a");
    row("{\\field{\\*\\fldinst PAGE }{\\fldrslt 7}} von 9", "7 von 9");
    row("\\trowd\\cellx9\\pard\\intbl a\\par b\\cell\\row\\pard c\\par", "a\rb\rc");
    row("{\\field{\\*\\fldinst SYMBOL 179 \\\\f \"Symbol\" \\\\s 12}{\\fldrslt\\f3\\fs24}} 5 kW", "≥ 5 kW");
}

void RtfTest::readsCharacters() {
    QFETCH(QString, expected);
    const QString rtf = QString("{\\rtf1\\ansi %1}").arg(QTest::currentDataTag());
    QCOMPARE(RichText::fromRtf(rtf).plainText(), expected);
}

void RtfTest::readsPlainText() {
    const RichText text = RichText::fromRtf("{a}\r\nb\nc");
    QCOMPARE(text.plainText(), "{a}\rb\rc");
    QCOMPARE(runs(text), (QStringList{"Arial 10: {a}", "Arial 10: b", "Arial 10: c"}));
    QCOMPARE(RichText::fromRtf("").plainText(), "");
}

void RtfTest::keepsWhatAChangeElsewhereDoesNotTouch() {
    RichText text = RichText::fromRtf(stored("Word.rtf"));
    text.select(0, 4);
    text.replaceSelection("Hallo");
    const QString written = text.rtf();
    const QStringList parts{
        "89504e470d0a1a0a0000000d49484452000000080000000408020000003c",
        "{\\nonshppict{\\pict\\picw212\\pich106\\picwgoal1200\\pichgoal600\\wmetafile8 010009}}",
        "HYPERLINK \"https://example.com/a\"",
        "{\\*\\bkmkstart Anrede}",
        "{\\info{\\title Angebot}",
        "\\paperw11906\\paperh16838",
        "Kopfzeile",
        "\\cellx2930\\cellx5930\\pard\\intbl Artikel\\cell\\qr Preis\\cell\\row",
    };
    for (const QString& part : parts)
        QVERIFY2(written.contains(part), qPrintable(part + "\n" + written));
    QCOMPARE(RichText::fromRtf(written).plainText(), text.plainText());

    // A row that lost a cell is a paragraph like others.
    text.select(int(text.plainText().indexOf(u'\t')), 1);
    text.replaceSelection("");
    QVERIFY(text.rtf().contains("ArtikelPreis\\par"));
}

void RtfTest::writesTheSameAgain_data() {
    QTest::addColumn<QString>("rtf");
    for (const char* file : {"Wordpad.rtf", "Word.rtf", "Writer.rtf"})
        QTest::newRow(file) << changed(stored(file)).rtf();
    RichText text = RichText::fromPlain("Für 5 €\r\n\r\n-7 {Ω}\t1\\2 \u2028😀");
    QTest::newRow("plain") << text.rtf();
    text.select(1, 3);
    text.setFontName("Süß {}");
    text.setFontSize(12.25);
    text.setColor(qRgb(1, 2, 3));
    text.select(9, 1);
    text.setBold(true);
    QTest::newRow("formatted") << text.rtf();
    QTest::newRow("justified") << changed("{\\rtf1 a\\par\\qj b}").rtf();
}

void RtfTest::writesTheSameAgain() {
    QFETCH(QString, rtf);
    for (const QChar c : rtf)
        QVERIFY(c < QChar(0x7F));
    RichText again = RichText::fromRtf(withoutLineEnds(rtf));
    again.select(0, 0);
    again.replaceSelection("!");
    again.select(0, 1);
    again.replaceSelection("");
    QCOMPARE(again.rtf(), rtf);
}

void RtfTest::showsPictures() {
    const auto picture = [](const char* file) {
        const RichText text = RichText::fromRtf(stored(file));
        QTextCursor cursor(text.document().findBlock(int(text.plainText().indexOf(u'\uFFFC'))));
        cursor.setPosition(int(text.plainText().indexOf(u'\uFFFC')) + 1);
        const QTextImageFormat format = cursor.charFormat().toImageFormat();
        const QString base64 = format.name().section(u',', 1);
        return std::pair(QSizeF(format.width(), format.height()),
                         QImage::fromData(QByteArray::fromBase64(base64.toLatin1())));
    };
    QCOMPARE(picture("Word.rtf").first, QSizeF(80, 40));
    QCOMPARE(picture("Word.rtf").second.pixel(3, 3), qRgb(200, 30, 30));
    QCOMPARE(picture("Wordpad.rtf").first, QSizeF(4, 2)); // a metafile around a bitmap
    QCOMPARE(picture("Wordpad.rtf").second.pixel(3, 1), qRgb(30, 30, 200));
}

void RtfTest::survivesBrokenText_data() {
    QTest::addColumn<QString>("rtf");
    const auto row = [](const char* name, const QString& rtf) { QTest::newRow(name) << "{\\rtf1" + rtf; };
    row("nothing more", "");
    row("ends in a word", "\\");
    row("ends in a character", " a\\'");
    row("closed too often", " a}}}} b");
    row("never closed", "{{{{\\b a");
    row("deep", QString(1'000'000, u'{') + "a" + QString(1'000'000, u'}'));
    row("kept and deep", " a{\\*\\x" + QString(1'000'000, u'{'));
    row("many pictures without end", QString("{\\pict ").repeated(20'000));
    row("too much binary data", "\\bin2000000000 abc");
    row("numbers", "\\fs-99999999999999\\li99999999999\\u99999999999 \\u-1 \\f-1\\cf-1\\cf99\\uc-5 a\\fs0 b");
    row("kept group named like a style", " a{\\*\\s1{b}} c");
    row("tables", "\\row\\cell\\cellx\\cell\\row\\trowd\\row\\intbl\\cell a");
    row("picture without data", "\\pict a{\\pict}{\\pict\\pngblip\\picwgoal-5 zz}{\\pict\\dibitmap0 28}");
    row("metafile", "{\\pict\\wmetafile8 " + QString("00").repeated(18) + "ffffff7f430f}");
    row("characters of the document itself",
        "\\u-1 ?\\u-560 ?\\u-559 ?\\u8233 ?\\u-4 ?a\uFDD0\uFFFC\u2029\u007F");
    row("no tables", "{\\fonttbl}{\\colortbl}{\\fonttbl;;{\\f0;}}\\f0\\cf1 a");
    for (const char* file : {"Wordpad.rtf", "Word.rtf", "Writer.rtf"})
        QTest::newRow(file) << stored(file);
}

void RtfTest::survivesBrokenText() {
    QFETCH(QString, rtf);
    const auto survives = [](const QString& broken) {
        const RichText text = changed(broken);
        QCOMPARE(RichText::fromRtf(text.rtf()).plainText(), text.plainText());
    };
    survives(rtf);
    if (rtf.size() > 5000)
        return;
    // Cut off anywhere, and with characters that stand in the wrong place.
    for (qsizetype cut = 6; cut < rtf.size(); cut += 7)
        survives(rtf.first(cut));
    QRandomGenerator random(1);
    for (int i = 0; i < 300; ++i) {
        QString broken = rtf;
        for (int change = 0; change < 4 && rtf.size() > 6; ++change)
            broken[random.bounded(6, int(rtf.size()))] = u"{}\\ 0a'*"[random.bounded(8)];
        survives(broken);
    }
}

void RtfTest::readsLargeTextsInLinearTime() {
    const QString paragraph =
        "W\\'f6rter, {\\b fett} {\\*\\bkmkstart a}und {\\pict\\wmetafile8 00} {\\*\\y z}Bilder.\\par ";
    const auto seconds = [&](int paragraphs) {
        const QString rtf = "{\\rtf1 " + paragraph.repeated(paragraphs) + "}";
        return processorTime([&] {
            if (changed(rtf).rtf().size() < rtf.size() / 2)
                qFatal("text is lost");
        });
    };
    const double small = seconds(1'000), large = seconds(10'000); // 1 MB
    QVERIFY2(large < small * 30, qPrintable(QString("%1 s, %2 s").arg(small).arg(large)));
}

void RtfTest::staysInProportionToBrokenText() {
    const QString rows = "{\\rtf1\\trowd" + QString("\\cellx1").repeated(5'000)
                         + QString("\\intbl a\\cell\\row").repeated(5'000) + "}";
    const QString edgesAnew = "{\\rtf1" + QString("\\cellx1\\cell\\row").repeated(5'000) + "}";
    for (const QString& rtf : {rows, edgesAnew})
        QVERIFY(changed(rtf).rtf().size() < 10 * rtf.size());

    const auto seconds = [](int size) {
        QString pictures = "{\\rtf1";
        for (int i = 0; i < 300; ++i)
            pictures += QString("{\\pict\\picwgoal%1\\pichgoal%2}").arg(size + i).arg(size - i);
        return processorTime([&] { QCOMPARE(RichText::fromRtf(pictures).length(), 300); });
    };
    const double small = seconds(900), large = seconds(9900);
    QVERIFY2(large < small * 30, qPrintable(QString("%1 s, %2 s").arg(small).arg(large)));
}

REGISTER_TEST(RtfTest)
#include "RtfTest.moc"
