#include "layoutwindows/Blattmarken.h"

#include "Test.h"

static const QSizeF A4(11906, 16838);

class BlattmarkenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void keepsWithinBounds_data();
    void keepsWithinBounds();
    void takesTheDataBoxAlong();
    void movesByTenths();
    void dividesThePage();

private:
    static const Blattmarke& marke(std::string_view name);
};

const Blattmarke& BlattmarkenTest::marke(std::string_view name) {
    for (const Blattmarke& marke : Blattmarke::alle())
        if (marke.Name == name)
            return marke;
    qFatal("no such marker");
}

void BlattmarkenTest::keepsWithinBounds_data() {
    QTest::addColumn<int>("von");
    QTest::addColumn<int>("bis");
    QTest::newRow("tx_pageleft") << 0 << 2381;
    QTest::newRow("tx_pageright") << 0 << 2381;
    QTest::newRow("tx_pagetop") << 0 << 3367;
    QTest::newRow("tx_pagebottom") << 1 << 3368;
    QTest::newRow("tx_kopfleft") << 1300 << 2380; // not left of the left margin
    QTest::newRow("tx_Kopfright") << 0 << 2381;
    QTest::newRow("tx_adressetop") << 748 << 5051; // two centimetres of the upper margin at most
    QTest::newRow("tx_numfeldtop") << 2000 << 5051;
}

void BlattmarkenTest::keepsWithinBounds() {
    QFETCH(int, von);
    QFETCH(int, bis);
    const Blattmarke& art = marke(QTest::currentDataTag());
    Drucklayout vorher;
    vorher.PageMarginTop = 2000;
    for (const int wert : {von, bis}) {
        Drucklayout blatt = vorher;
        QVERIFY(art.setzen(blatt, wert, A4));
        QCOMPARE(blatt.*art.Wert, wert);
    }
    for (const int wert : {von - 1, bis + 1}) {
        Drucklayout blatt = vorher;
        QVERIFY(!art.setzen(blatt, wert, A4));
        QVERIFY(blatt == vorher);
    }
}

void BlattmarkenTest::takesTheDataBoxAlong() {
    Drucklayout blatt;
    blatt.NumMarginTop = 1500;
    QVERIFY(marke("tx_pagetop").setzen(blatt, 1800, A4));
    QCOMPARE(blatt.NumMarginTop, 1800);
    QVERIFY(marke("tx_pagetop").setzen(blatt, 900, A4));
    QCOMPARE(blatt.NumMarginTop, 1800);
}

void BlattmarkenTest::movesByTenths() {
    Drucklayout blatt;
    blatt.PageMarginright = 600; // shown as 1,1
    const Blattmarke& rechts = marke("tx_pageright");
    QVERIFY(rechts.schieben(blatt, 1, A4));
    QCOMPARE(blatt.PageMarginright, 680); // 1,2
    QVERIFY(rechts.schieben(blatt, -100, A4));
    QCOMPARE(blatt.PageMarginright, 0);

    // From a place that a larger sheet allowed
    blatt.PageMarginright = 5000;
    QVERIFY(rechts.schieben(blatt, -1, A4));
    QCOMPARE(blatt.PageMarginright, 2381);

    // The left margin leaves no room.
    blatt.PageMarginleft = 2381;
    QVERIFY(!marke("tx_kopfleft").schieben(blatt, 1, A4));
}

void BlattmarkenTest::dividesThePage() {
    const Blattaufteilung teile({}, A4);
    QCOMPARE(teile.Druckbereich, QRectF(1300, 400, 10006, 15438));
    QCOMPARE(teile.Adresslinie.p1(), QPointF(1300, 1000));
    QCOMPARE(teile.Nummernfeld.topRight(), QPointF(10506, 3000));

    const Blattaufteilung mit_Briefpapier({}, A4, 2200);
    QCOMPARE(mit_Briefpapier.Druckbereich, QRectF(1300, 2200, 10006, 13638));
    QCOMPARE(mit_Briefpapier.Raender, teile.Druckbereich);
}

REGISTER_TEST(BlattmarkenTest)
#include "BlattmarkenTest.moc"
