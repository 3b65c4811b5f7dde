#include "Vorgangsbuero.h"
#include "platform/text/Error.h"

class cl_EPositionenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void roundsEachLine();
    void numbersRows();
    void pricesOptionalPositions();
    void tellsOfChanges();
    void spreadsFixedPrices_data();
    void spreadsFixedPrices();
    void appliesDiscounts_data();
    void appliesDiscounts();
    void sumsUp();
};

void cl_EPositionenTest::roundsEachLine() {
    QCOMPARE(Zeilenbetrag(11436, 0.335), 3831);
    QCOMPARE(Zeilenbetrag(25, 0.5), 13);
    QCOMPARE(Zeilenbetrag(-25, 0.5), -13);
    QCOMPARE(Zeilenbetrag(1005, 0.1), 101);
    QCOMPARE(Zeilenbetrag(9'000'000'000'00, 10), 9'000'000'000'000);
    QVERIFY_THROWS_EXCEPTION(Error, Zeilenbetrag(9'000'000'000'00, 9e9));
    QCOMPARE(Anteil(10005, 1900, 10000), 1901);
    QCOMPARE(Prozent(24650, 1.75), 431);
}

void cl_EPositionenTest::numbersRows() {
    cl_EPositionen positionen;
    Vorgangsbuero::eingeben(positionen, {"0|Heizung|TITEL 1", "1|PU-100|Pumpe|2|120",
                                         "2|PU-200|Bessere|2|150", "0|Bad|TITEL 2", "1|R|Rohr|0,5|0,25"});
    positionen.einfuegen(1);
    QVERIFY(!positionen.Leer());
    positionen[4].Menge = 7; // a position that becomes a title
    positionen.Fertig();
    QCOMPARE(Vorgangsbuero::zeilen(positionen, &Position::Pos, &Position::Titel, &Position::Menge),
             "|TITEL 1|0/||0/1||2/Opt.||2/|TITEL 2|0/2||0,5/");
}

void cl_EPositionenTest::pricesOptionalPositions() {
    cl_EPositionen positionen;
    Vorgangsbuero::eingeben(positionen, {"0|Heizung|TITEL 1", "2|X|vor allen|1|9", "1|PU-100|Pumpe|2|120",
                                         "2|PU-200|Bessere|2|150", "2|PU-50|Kleinere|1|100", "0|Bad|TITEL 2",
                                         "2|WT|Waschtisch|1|50"});
    QString preise;
    for (int i = 0; i < positionen.size(); ++i)
        preise += QString("%1|%2/").arg(positionen.Einzelpreis(i)).arg(positionen.Gesamt(i));
    QCOMPARE(preise, "0|0/900|900/12000|24000/3000|6000/-2000|-14000/0|0/5000|5000/");
    QCOMPARE(positionen.Summe(&Position::VK), 24000);
}

void cl_EPositionenTest::tellsOfChanges() {
    cl_EPositionen positionen;
    QVERIFY(positionen.Leer());
    QString gemeldet;
    connect(&positionen, &Positionsmelder::eingefuegt, this,
            [&](int i) { gemeldet += QString("+%1").arg(i); });
    connect(&positionen, &Positionsmelder::entfernt, this, [&](int i) { gemeldet += QString("-%1").arg(i); });
    connect(&positionen, &Positionsmelder::geaendert, this, [&] { gemeldet += "!"; });
    Vorgangsbuero::eingeben(positionen, {"1|A|a|1|1", "1|B|b|1|1"});
    positionen.entfernen(0);
    positionen.PosRabatt(&Position::Liste, 50);
    QCOMPARE(gemeldet, "+0+1!-0!");
}

/// "R 10x3" is a position of three pieces with a list price of 10 that is open to discounts, "F 15x1" a fixed
/// price, and "R 20x1 " has no list price.
static void fuellen(cl_EPositionen& positionen, const QString& text) {
    for (const QString& teil : text.split("; ", Qt::SkipEmptyParts)) {
        const QStringList zahlen = teil.mid(2).trimmed().split(u'x');
        const qint64 preis = text::toHundredths(*text::toNumber(zahlen[0]));
        positionen.einfuegen(positionen.size(), {.typ = Postyp::Position,
                                                 .Menge = *text::toNumber(zahlen[1]),
                                                 .Rabtyp = teil.left(1),
                                                 .VK = preis,
                                                 .Liste = teil.endsWith(u' ') ? 0 : preis});
    }
}

static QString Preise(const cl_EPositionen& positionen) {
    QStringList preise;
    for (const Position& position : positionen)
        preise << QString::number(position.VK);
    return preise.join(u' ') + " = " + QString::number(positionen.Summe(&Position::VK));
}

void cl_EPositionenTest::spreadsFixedPrices_data() {
    QTest::addColumn<qint64>("netto");
    QTest::addColumn<QString>("positionen");
    QTest::addColumn<QString>("preise");
    const auto fall = [](const char* name, qint64 netto, const char* positionen, const char* preise) {
        QTest::newRow(name) << netto << QString(positionen) << QString(preise);
    };
    fall("rest of -3 to the first", 10000, "R 10x3; R 10x4", "1428 1429 = 10000");
    fall("rest too small", 10000, "R 10x3; R 10x3", "1667 1667 = 10002");
    fall("single pieces", 5000, "R 7x1; R 7x1; R 7x1", "1666 1667 1667 = 5000");
    fall("fixed ones stay", 10000, "R 10x3; R 20x2; F 15x1", "1214 2429 1500 = 10000");
    fall("fractions take no rest", 1000, "R 1x2,5; R 1x1", "286 285 = 1000");
    fall("negative quantity", -1000, "R 1x-1; R 1x-1; R 1x-1", "334 333 333 = -1000");
    fall("several rounds", 5, "R 1x1; R 1x1; R 0x1", "2 3 0 = 5");
    fall("large", 9'000'000'000, "R 123456,78x1; R 0,01x1", "8999999271 729 = 9000000000");
    fall("nothing to spread over", 5000, "F 7x1", "-");
    fall("all quantities 0", 5000, "R 7x0", "-");
    fall("no positions", 5000, "", "-");
    fall("without a list price", 4000, "R 20x1 ; R 10x1; R 30x1", "2000 500 1500 = 4000");
    fall("others cost more", 1999, "R 20x1 ; R 10x1", "-");
}

void cl_EPositionenTest::spreadsFixedPrices() {
    QFETCH(qint64, netto);
    QFETCH(QString, positionen);
    cl_EPositionen liste;
    fuellen(liste, positionen);
    QTEST(liste.Festpreis(netto) ? Preise(liste) : QString("-"), "preise");
}

void cl_EPositionenTest::appliesDiscounts_data() {
    QTest::addColumn<double>("prozent");
    QTest::addColumn<QString>("preise");
    QTest::newRow("85") << 85.0 << "1049 1000 3 = 2052";
    QTest::newRow("90") << 90.0 << "1111 1000 3 = 2114";
    QTest::newRow("100 resets") << 100.0 << "1234 500 3 = 1737";
    QTest::newRow("99,99") << 99.99 << "1234 1000 3 = 2237";
}

void cl_EPositionenTest::appliesDiscounts() {
    QFETCH(double, prozent);
    cl_EPositionen positionen;
    fuellen(positionen, "R 12,34x1; F 10x1; R 0,03x1 ");
    positionen[0].VK = 7;
    positionen[1].Liste = 500;
    positionen.PosRabatt(&Position::Liste, prozent);
    QTEST(Preise(positionen), "preise");
}

void cl_EPositionenTest::sumsUp() {
    cl_EPositionen positionen;
    fuellen(positionen, "R 10x3; R 0,25x0,5; F 5x2");
    positionen[2].VK = 600;
    positionen[0].EK = 700;
    QCOMPARE(positionen.Summe(&Position::VK), 4213);
    QCOMPARE(positionen.Summe(&Position::Liste), 4013);
    QCOMPARE(positionen.Summe(&Position::VK, true), 3013);
    QCOMPARE(positionen.Summe(&Position::EK), 2100);
    QCOMPARE(positionen.Summe_VKMin(), 1800 + 8 + 1200);
}

REGISTER_TEST(cl_EPositionenTest)
#include "cl_EPositionenTest.moc"
