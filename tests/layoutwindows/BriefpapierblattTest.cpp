#include "layoutwindows/Briefpapierblatt.h"

#include "Test.h"
#include "TestOffice.h"
#include "layoutwindows/Textmass.h"

class BriefpapierblattTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void findsTheFirstThatCovers();
    void keepsItemsWithinReach();
    void knowsWhatFurtherPagesCover();
    void keepsTheLinesOfANarrowText_data();
    void keepsTheLinesOfANarrowText();
};

using E = Blattelement;
static constexpr QSizeF A4(11906, 16838);

void BriefpapierblattTest::findsTheFirstThatCovers() {
    TestOffice office;
    Drucklayout layout;
    layout.PageMarginright = 600;
    layout.NumMarginTop = 3000;
    Briefpapierblatt blatt(layout, A4);
    blatt.beginnen(
        Briefpapier{{{1000, 1000, 400, 2000, "a"}, {2000, 1000, 400, 2000, "b"}},
                    {{1000, 1200, 800, 2000, "C:\\fehlt.jpg"}, {280, 5953, 6, 230, "C:\\Falz.jpg"}},
                    {},
                    {}});
    const std::pair<QPointF, E> stellen[] = {
        {{1500, 1100}, {E::Zeile, 0}},
        {{2500, 1100}, {E::Zeile, 0}},
        {{3000, 1400}, {E::Zeile, 0}},
        {{3001, 1400}, {E::Zeile, 1}},
        {{1500, 1300}, {E::Zeile, 0}},
        {{1500, 1500}, {E::Bild, 0}},
        {{3001, 1900}, {}},
        {{500, 2060}, {E::Grenzlinie}},
        {{500, 2061}, {}},
        {{11000, 3100}, {E::numMarginTop}},
        {{11000, 3101}, {}},
    };
    for (const auto& [stelle, element] : stellen)
        QVERIFY2(blatt.finden(stelle) == element, qPrintable(QDebug::toString(stelle)));
    QVERIFY(blatt.finden({500, 2061}, 50) == E{E::Grenzlinie}); // a few pixels from a thin line
    QVERIFY(blatt.finden({400, 6000}, 50) == (E{E::Bild, 1}));
    QVERIFY(blatt.finden({3001, 1900}, 50) == E());
    QVERIFY(!blatt.geaendert());
}

void BriefpapierblattTest::keepsItemsWithinReach() {
    TestOffice office;
    Briefpapierblatt blatt({}, A4);
    blatt.beginnen(Briefpapier{{}, {{-5000, 100, 1000, 2000, "C:\\fehlt.jpg"}}, {{0, 0, 1000, 2000}}, {}});
    const auto nach = [&](const E& element, const QRectF& platz) {
        blatt.setPlatz(element, platz);
        return blatt.Platz(element);
    };
    QCOMPARE(nach({E::Logo}, {-9000, 90000, 2000, 1000}), QRectF(-1433, 16271, 2000, 1000));
    QCOMPARE(nach({E::Logo}, {0, 0, 1e9, 1000}).width(), 99999);       // as much as a file can hold
    QCOMPARE(nach({E::Bild}, {-5000, 200, 2000, 1000}).left(), -5000); // was so and is not changed
    QCOMPARE(nach({E::Bild}, {300, 200, 2000, 6}).height(), 6);
    QCOMPARE(nach({E::Bild}, {300, 400, 2000, 6}).height(), 6); // lines stay thin
    QVERIFY(nach({E::Grenzlinie}, {0, 1e6, 0, 0}).top() < A4.height() - 1000);

    blatt.beginnen(Briefpapier{{}, {}, {}, {500, 100, 9000, 100}});
    blatt.setPlatz({E::Grenzlinie}, {500, 700, 0, 0});
    QCOMPARE(blatt.Briefpapier.Grenzlinie, (Linie_Typ{0, 700, A4.width(), 700}));
}

void BriefpapierblattTest::knowsWhatFurtherPagesCover() {
    Drucklayout layout;
    layout.AdrMarginTop = layout.NumMarginTop = 3000;
    Briefpapierblatt blatt(layout, A4);
    blatt.beginnen(Briefpapier{{}, {}, {{5000, 500, 2000, 3000}}, {0, 2000, A4.width(), 2000}});
    QCOMPARE(blatt.Kopf_unter_Grenze(), 2500);
    blatt.setPlatz({E::Logo}, {5000, 500, 3000, 1501}); // by rounding alone
    QVERIFY(!blatt.Kopf_unter_Grenze());
    blatt.setPlatz({E::Logo}, {5000, 1900, 3000, 1200}); // beside the address
    QVERIFY(!blatt.Kopf_unter_Grenze());
}

void BriefpapierblattTest::keepsTheLinesOfANarrowText_data() {
    QTest::addColumn<QString>("text");
    QTest::addColumn<double>("breite");
    QTest::newRow("one line") << "Haustechnik Beispiel GmbH" << 9000.0;
    QTest::newRow("wrapped") << "Heizung Lüftung Sanitär Klima Solar Wartung Notdienst rund um die Uhr"
                             << 3000.0;
    QTest::newRow("number") << "12345678" << 9000.0;
    QTest::newRow("large")
        << "{\\rtf1{\\fonttbl{\\f0 Times New Roman;}}\\f0\\fs72\\i Stuff GmbH\\par\\fs16 seit 1950}"
        << 9000.0;
}

void BriefpapierblattTest::keepsTheLinesOfANarrowText() {
    QFETCH(QString, text);
    QFETCH(double, breite);
    const RichText inhalt = RichText::fromRtf(text);
    const auto Zeilen = [&](double weite) {
        PrintDocument document;
        document.start("Probe");
        document.textBox(inhalt, 0, 0, weite);
        QStringList zeilen;
        for (const QString& schritt : document.steps(1))
            zeilen << schritt.section(u'"', 1, 1);
        return zeilen;
    };
    const double schmal = min_width_rtf(inhalt, breite, 100);
    QVERIFY(schmal < breite);
    QCOMPARE(Zeilen(schmal), Zeilen(breite));
    if (qstrcmp(QTest::currentDataTag(), "number") == 0)
        QVERIFY(schmal > 700); // though numbers never break
    else
        QVERIFY(Zeilen(schmal - 50) != Zeilen(breite));
}

REGISTER_TEST(BriefpapierblattTest)
#include "BriefpapierblattTest.moc"
