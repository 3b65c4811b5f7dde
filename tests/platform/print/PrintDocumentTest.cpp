#include "platform/print/PrintDocument.h"

#include "Test.h"
#include "platform/text/Error.h"

class PrintDocumentTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void measuresWhatItPrints_data();
    void measuresWhatItPrints();
    void textFlowsOverPages();
    void tablesBreakBetweenRowsAndInTallOnes();
    void drawsTheLinesOfEachBorderCode_data();
    void drawsTheLinesOfEachBorderCode();
    void newPageHandlerPrintsInPeace();
    void footerIsThatOfTheMomentWhenAPageIsLeft();
    void cellsKeepTheirPlaces();
    void noLineOfAParagraphStandsAlone();
    void listsStandBehindTheirBullets();
    void fitsTextIntoAHeight();
    void formattedTextKeepsItsFormatsAndPictures();
    void lettersKeepTheirPlacesAtEveryZoom();
    void thinPicturesShowAtEveryZoom();
    void refusesToPrintBeforeTheStart();
};

namespace {

/// The texts of all pages in their order.
QStringList textsOf(const PrintDocument& document, int page = 0) {
    QStringList texts;
    for (int i = page ? page : 1; i <= (page ? page : document.pageCount()); ++i) {
        for (const QString& step : document.steps(i)) {
            if (step.startsWith("text"))
                texts << step.section(u'"', 1, 1);
        }
    }
    return texts;
}

const QString rtf =
    "{\\rtf1\\ansi{\\fonttbl{\\f0 Arial;}}\\f0\\fs24 Gro\\'df und \\b fett\\b0\\par klein\\par}";

} // namespace

void PrintDocumentTest::measuresWhatItPrints_data() {
    QTest::addColumn<QString>("text");
    QTest::addColumn<double>("lineSpacing");
    QTest::addColumn<double>("space");
    QTest::newRow("plain") << "Angebot" << 100.0 << 0.0;
    QTest::newRow("line ends") << "eins\rzwei\r\ndrei\n\nfünf" << 120.0 << 100.0;
    QTest::newRow("spacing 0") << "eins\rzwei" << 0.0 << 0.0;
    QTest::newRow("wrapped") << QString("Wärmedämmung ").repeated(20) << 100.0 << 33.0;
    QTest::newRow("formatted") << rtf << 150.0 << 200.0;
    QTest::newRow("empty") << "" << 100.0 << 0.0;
}

void PrintDocumentTest::measuresWhatItPrints() {
    QFETCH(const QString, text);
    QFETCH(const double, lineSpacing);
    QFETCH(const double, space);
    PrintDocument document;
    document.start("Test");
    document.settings.lineSpacing = lineSpacing;
    document.settings.spaceBefore = document.settings.spaceAfter = space;

    QRectF measured = document.measure(text);
    QCOMPARE(measured.topLeft(), QPointF(1440, 1440));
    QVERIFY(measured.height() > 2 * space + 100);
    document.text(text);
    QCOMPARE(document.y, measured.bottom());

    const PrintTable table{{{3000}, {2000, Qt::AlignRight}}, {{"1", text}, {text}}};
    measured = document.measure(table);
    QCOMPARE(measured.width(), 5000);
    document.table(table);
    QCOMPARE(document.y, measured.bottom());
    QCOMPARE(document.pageCount(), 1);
}

void PrintDocumentTest::textFlowsOverPages() {
    QStringList lines;
    for (int i = 0; i < 200; ++i)
        lines << QString::number(i);
    PrintDocument document;
    document.start("Test");
    document.text(lines.join(u'\r'));
    document.end();
    QCOMPARE(document.pageCount(), 4); // 60 lines of 230 twips fit on an A4 page
    QCOMPARE(textsOf(document), lines);
    QCOMPARE(textsOf(document, 2).first(), "60");
}

void PrintDocumentTest::tablesBreakBetweenRowsAndInTallOnes() {
    PrintDocument document;
    document.settings.tableBorder = PrintSettings::All;
    document.start("Test");
    document.y = 14800;
    const QStringList lines{"a", "b", "c", "d"};
    document.table({{{3000}}, {{"davor"}, {lines.join(u'\r')}}});
    QCOMPARE(textsOf(document, 1), QStringList{"davor"});
    QCOMPARE(textsOf(document, 2), lines);

    // Nothing of a row that is taller than a page gets lost, and the page before it is filled.
    QStringList tall;
    for (int i = 0; i < 100; ++i)
        tall << QString::number(i);
    document.start("Test");
    document.y = 14800;
    document.table({{{3000}, {3000}}, {{"links", tall.join(u'\r')}, {"danach"}}});
    QCOMPARE(document.pageCount(), 3);
    QStringList expected = tall;
    expected.prepend("links");
    QCOMPARE(textsOf(document), expected << "danach");
    QVERIFY(textsOf(document, 1).size() > 2);
}

void PrintDocumentTest::drawsTheLinesOfEachBorderCode_data() {
    QTest::addColumn<int>("code");
    QTest::addColumn<QString>("lines"); // h: across, v: down; at the outer edges, then inside
    QTest::newRow("none") << 0 << "";
    QTest::newRow("frame") << 1 << "hhvv";
    QTest::newRow("free") << 2 << "";
    QTest::newRow("frame, rows") << 4 << "hhhvv";
    QTest::newRow("columns") << 5 << "v";
    QTest::newRow("rows, columns") << 6 << "hhhv";
    QTest::newRow("all") << 7 << "hhhvvv";
    QTest::newRow("rows") << 11 << "hhh";
    QTest::newRow("unknown") << 99 << "hhhvvv";
}

void PrintDocumentTest::drawsTheLinesOfEachBorderCode() {
    QFETCH(const int, code);
    QFETCH(const QString, lines);
    PrintDocument document;
    document.start("Test");
    document.settings.tableBorder = code;
    document.table({{{1000}, {1000}}, {{"a", "b"}, {"c", "d"}}});
    QString drawn;
    for (const QString& step : document.steps(1)) {
        const QStringList words = step.split(u' ');
        if (words[0] == "line")
            drawn += words[1].section(u',', 1) == words[2].section(u',', 1) ? u'h' : u'v';
    }
    QCOMPARE(drawn, lines);
}

void PrintDocumentTest::newPageHandlerPrintsInPeace() {
    PrintDocument document;
    QList<int> pages;
    document.onNewPage([&] {
        pages << document.pageCount();
        document.settings.bold = true;
        document.settings.marginTop = 3000;
        document.y = 16000;
        document.text(QString("Briefkopf\r").repeated(20)); // beyond the page's end
        document.newPage();
    });
    document.start("Test");
    QCOMPARE(document.y, 3000);
    QCOMPARE(document.settings.bold, false);
    document.newPage();
    document.text("Inhalt");
    QCOMPARE(pages, QList<int>({1, 2}));
    QCOMPARE(document.steps(2).last(), "text 1440,3000 \"Inhalt\" 10");

    document.onNewPage([] { throw Error("Kein Logo"); });
    QVERIFY_THROWS_EXCEPTION(Error, document.newPage());
    document.onNewPage({});
    document.newPage();
    QCOMPARE(document.pageCount(), 4);
}

void PrintDocumentTest::footerIsThatOfTheMomentWhenAPageIsLeft() {
    PrintDocument document;
    document.start("Test");
    document.setFooter("||Seite: 1");
    document.newPage();
    document.setFooter("Stand|eins\nzwei|Seite: 2");
    document.settings.marginLeft = 5000; // of the text: the footer stays where it is
    document.end();
    QCOMPARE(textsOf(document, 1), QStringList{"Seite: 1"});
    QCOMPARE(textsOf(document, 2), QStringList({"Stand", "eins", "zwei", "Seite: 2"}));
    QCOMPARE(document.steps(2).first(), "text 1440,15478 \"Stand\" 6");

    document.start("Test");
    document.end();
    QVERIFY(document.steps(1).isEmpty());
}

void PrintDocumentTest::cellsKeepTheirPlaces() {
    PrintDocument document;
    document.start("Test");
    // A column of one twip only keeps a distance; more cells than columns, and fewer.
    const PrintTable table{{{1}, {3000, Qt::AlignRight}, {2000, Qt::AlignHCenter}},
                           {{" ", "12,50", "x", "zu viel"}, {}}};
    const double row = document.measure(PrintTable{{{1000}}, {{""}}}).height();
    QCOMPARE(document.measure(table).height(), 2 * row);
    document.table(table);
    const QStringList steps = document.steps(1);
    QCOMPARE(textsOf(document), QStringList({"12,50", "x"}));
    QCOMPARE(steps[0].section(u' ', 1, 1).section(u',', 0, 0).toInt() + 500,
             1440 + 3001 - 60); // 5 digits wide
    QCOMPARE(steps[1].section(u' ', 1, 1).section(u',', 0, 0).toInt() + 50, 1440 + 3001 + 1000);

    // A number that is too long stays whole and ends where the column does.
    document.start("Test");
    document.table({{{3000}, {500, Qt::AlignRight}}, {{"", "1.234.567,89"}}});
    QCOMPARE(textsOf(document), QStringList{"1.234.567,89"});
    const int left = document.steps(1).first().section(u' ', 1, 1).section(u',', 0, 0).toInt();
    QVERIFY2(qAbs(left + 1150 - (1440 + 3500 - 60)) < 20, qPrintable(QString::number(left)));
}

void PrintDocumentTest::noLineOfAParagraphStandsAlone() {
    PrintDocument document;
    document.start("Test");
    const double line = document.measure("A").height();
    const QString words = QString("Wärmedämmung ").repeated(40); // 6 lines
    const int lines = int(std::round(document.measure(words).height() / line));
    QVERIFY(lines >= 4);
    const double bottom = document.pageHeight() - document.settings.marginBottom;
    for (const auto& [room, here] : {std::pair{1, 0}, {2, 2}, {lines - 1, lines - 2}, {lines, lines}}) {
        document.start("Test");
        document.y = bottom - room * line;
        document.text(words);
        QCOMPARE(document.steps(1).size(), here);
    }

    document.start("Test");
    document.y = bottom - (lines + 2) * line;
    document.text(words + "\n\n\nMit freundlichen Grüßen\nBauer\n");
    QCOMPARE(document.steps(1).size(), lines - 2);
}

void PrintDocumentTest::listsStandBehindTheirBullets() {
    PrintDocument document;
    document.start("Test");
    document.text("• " + QString("Wärmedämmung ").repeated(10) + "\nBauer");
    QStringList left;
    for (const QString& step : document.steps(1))
        left << step.section(u' ', 1, 1).section(u',', 0, 0);
    QCOMPARE(left, QStringList({"1440", "1566", "1440"}));
}

void PrintDocumentTest::fitsTextIntoAHeight() {
    PrintDocument document;
    const double line = document.measure("A").height();
    const QString lines = "eins\nzwei\ndrei";
    QCOMPARE(document.fit(lines, 3 * line), lines.length());
    QCOMPARE(document.fit(lines, 3 * line - 1), 10); // with the line's end
    QCOMPARE(document.fit(lines, line - 1), 0);

    const QString text = QString("Wärmedämmung ").repeated(100);
    const int between = document.fit(text, 4 * line);
    const int inColumn = document.fit(text, 4 * line, 3000);
    QVERIFY(0 < inColumn && inColumn < between && between < text.length());
    QCOMPARE(text[between - 1], u' ');
    QCOMPARE(document.measure(text.left(between)).height(), 4 * line);
    document.settings.fontSize *= 2; // a plain text has the font in force
    QVERIFY(document.fit(text, 4 * line) < between / 2);
}

void PrintDocumentTest::formattedTextKeepsItsFormatsAndPictures() {
    QImage picture(30, 20, QImage::Format_RGB32);
    picture.fill(Qt::red);
    QBuffer png;
    png.open(QIODevice::WriteOnly);
    picture.save(&png, "PNG");
    const QString withPicture =
        "{\\rtf1\\ansi{\\colortbl;\\red255\\green0\\blue0;}\\fs20 Logo {\\pict\\pngblip\\picwgoal900"
        "\\pichgoal600 "
        + QString(png.data().toHex()) + "} hier\\par}";
    PrintDocument document;
    document.start("Test");
    document.settings.textColor = qRgb(0, 0, 255);
    document.text(rtf);
    QCOMPARE(document.steps(1),
             QStringList({"text 1440,1440 \"Groß und \" 12 #0000ff", document.steps(1).value(1),
                          "text 1440,1716 \"klein\" 12 #0000ff"}));
    QVERIFY(document.steps(1)[1].endsWith("\"fett\" 12 bold #0000ff"));

    const double top = document.y;
    document.text(withPicture);
    QVERIFY(document.y > top + 600);
    const QStringList steps = document.steps(1).mid(3);
    QCOMPARE(steps.size(), 3);
    const int left = steps[1].section(u' ', 1, 1).section(u',', 0, 0).toInt();
    const int right = steps[2].section(u' ', 1, 1).section(u',', 0, 0).toInt();
    QVERIFY(steps[1].startsWith("picture") && right >= left + 900 && right < left + 960);
}

void PrintDocumentTest::lettersKeepTheirPlacesAtEveryZoom() {
    PrintDocument document;
    document.start("Test");
    document.text(QString("i").repeated(150));
    const auto lastInk = [&](double zoom) {
        QImage page(qRound(document.pageWidth() * zoom / 15), 200, QImage::Format_RGB32);
        page.fill(Qt::white);
        QPainter painter(&page);
        painter.scale(zoom / 15, zoom / 15);
        document.paintPage(painter, 1);
        for (int x = page.width() - 1; x >= 0; --x) {
            for (int y = 0; y < page.height(); ++y) {
                if (qGray(page.pixel(x, y)) < 200)
                    return x / zoom;
            }
        }
        return 0.0;
    };
    const double real = lastInk(1.5);
    for (const double zoom : {0.5, 0.73, 1.0, 1.25})
        QVERIFY2(qAbs(lastInk(zoom) - real) < 1.5 / zoom, qPrintable(QString::number(zoom)));
}

void PrintDocumentTest::thinPicturesShowAtEveryZoom() {
    QImage ink(40, 2, QImage::Format_RGB32);
    ink.fill(Qt::black);
    PrintDocument document;
    document.start("Test");
    document.picture(ink, {0, 303, 300, 6});
    for (const double zoom : {0.25, 0.63, 1.0}) {
        QImage page(20, 30, QImage::Format_RGB32);
        page.fill(Qt::white);
        QPainter painter(&page);
        painter.scale(zoom / 15, zoom / 15);
        document.paintPage(painter, 1);
        QVERIFY2(qGray(page.pixel(2, qRound(303 * zoom / 15))) < 100, qPrintable(QString::number(zoom)));
    }
}

void PrintDocumentTest::refusesToPrintBeforeTheStart() {
    PrintDocument document;
    QVERIFY_THROWS_EXCEPTION(Error, document.text("Angebot"));
    document.start("Test");
    document.end();
    QVERIFY_THROWS_EXCEPTION(Error, document.newPage());
    QCOMPARE(document.pageCount(), 1);
}

REGISTER_TEST(PrintDocumentTest)
#include "PrintDocumentTest.moc"
