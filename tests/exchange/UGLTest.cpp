#include "exchange/UGL.h"

#include "Test.h"
#include "TestOffice.h"
#include "exchange/Auftragsdatei.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"

class UGLTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init() { text::fixNow(text::dateTime(2026, 3, 1)); }
    void cleanup() { text::fixNow({}); }
    void writesFixedColumns();
    void readsWhatItWrote();
    void refusesWhatHasNoPlace();
    void checksTheHeader();
    void readsForeignPositions();
    void writesOrderTexts();
};

static Position Zeile(const QString& nummer, const QString& text, double menge, qint64 vk, qint64 liste) {
    Position p;
    p.typ = Postyp::Position;
    p.Nummer = nummer;
    p.Kurztext = text;
    p.Menge = menge;
    p.Einheit = "m";
    p.Rabtyp = "R";
    p.VK = p.EK = vk;
    p.Liste = liste;
    return p;
}

void UGLTest::writesFixedColumns() {
    TestOffice office;
    Position titel = Zeile("", "Bad", 0, 0, 0), option = Zeile("O", "Option", 1, 1, 1);
    titel.typ = Postyp::Titel;
    option.typ = Postyp::Option;
    QList<Position> positionen = {titel, Zeile("RO-15", "Rohr\nfür Öl", 2.5, 1234, 1500), option};
    office.dialogs.answerPath("C:\\a.ugl");
    QVERIFY(Export_UGL({.art = UGL_Kopf::Angebot, .Nummer = 123, .Suchname = "Lindt"}, positionen));
    const QList<QByteArray> zeilen = files::readBytes("C:\\a.ugl").split('\n');
    QCOMPARE(zeilen.size(), 4); // the last line is ended, too
    QCOMPARE(zeilen[0], "KOP" + QByteArray(20, ' ') + "AN000000000000123Lindt" + QByteArray(45, ' ')
                            + "00000000000012320260301EUR04.00" + QByteArray(40, ' ') + "20260301\r");
    QCOMPARE(zeilen[1], "POA00000000010000000001RO-15          00000002500Rohr f\x81r \x99l"
                            + QByteArray(69, ' ') + "000000015000000000030850000000000" + QByteArray(18, ' ')
                            + " H m  2B\r");
    QCOMPARE(zeilen[2], "END\r");

    positionen[1].Einheit.clear();
    UGL_schreiben("C:\\b.ugl",
                  {.art = UGL_Kopf::Bestellung,
                   .Nummer = 7,
                   .Suchname = "",
                   .Anschrift = UGL_Kopf::Lieferanschrift{"Lindt", "", "", "Am Tor 1", " 50829 ", "Köln"}},
                  positionen);
    const QList<QByteArray> bestellung = files::readBytes("C:\\b.ugl").split('\n');
    QCOMPARE(bestellung[0].mid(23, 2), "BE");
    QCOMPARE(bestellung[1].size(), 163);
    QCOMPARE(bestellung[1].mid(123), "   50829 K\x94ln" + QByteArray(26, ' ') + '\r');
    QCOMPARE(bestellung[2].mid(140, 1) + bestellung[2].mid(183, 5), "1St.1B");
}

void UGLTest::readsWhatItWrote() {
    TestOffice office;
    const QList<Position> positionen = {
        Zeile("RO-15", "Rohr", 2.5, 1234, 1500),
        // Broken between and within words
        Zeile("RO-16", "Kupferrohr in Stangen, halbhart, blank,  nach Norm", 1, 100, 0),
        Zeile("RO-17", "Kupferrohr in Stangen, halbhart, mit Kunststoffmantel weiß", 1, 100, 0),
    };
    UGL_schreiben("C:\\a.ugl", {}, positionen);
    const UGL_Inhalt inhalt = UGL_lesen("C:\\a.ugl");
    QCOMPARE(inhalt.Positionen.size(), 3);
    for (int i = 0; i < positionen.size(); ++i) {
        QCOMPARE(inhalt.Positionen[i].Kurztext, positionen[i].Kurztext.simplified());
        Position gelesen = inhalt.Positionen[i];
        gelesen.Kurztext = positionen[i].Kurztext;
        QVERIFY(gelesen == positionen[i]);
    }
    QCOMPARE(inhalt.Abweichungen, QStringList());
    UGL_schreiben("C:\\a.ugl", {.art = UGL_Kopf::Bestellung, .Suchname = ""}, positionen);
    QCOMPARE(UGL_lesen("C:\\a.ugl").Positionen.value(0).Liste, 1500);
}

void UGLTest::refusesWhatHasNoPlace() {
    TestOffice office;
    office.dialogs.answerPath("C:\\a.ugl");
    QVERIFY(!Export_UGL({.art = UGL_Kopf::Auftrag, .Nummer = 1, .Suchname = ""}, {Zeile("A", "", -1, 5, 5)}));
    QCOMPARE(office.dialogs.asked().value(1),
             "Position 1 (A): Für negative oder so große Zahlen ist in dieser Datei kein Platz.");
    QVERIFY(!files::fileExists("C:\\a.ugl"));
}

static QByteArray Kopf(const QByteArray& version) {
    return "KOP" + QByteArray(113, ' ') + version + QByteArray(48, ' ') + "\r\n";
}

void UGLTest::checksTheHeader() {
    TestOffice office;
    const std::pair<QByteArray, QString> faelle[] = {
        {"", "Keine gültige UGL-Datei!"},
        {"\r\n" + Kopf("04.00"), "Keine gültige UGL-Datei!"},
        {Kopf("04.00").mid(5), "Keine gültige UGL-Datei!"},
        {Kopf("xx.00"), "Keine gültige UGL-Datei!"},
        {Kopf("01.00"), "Falsche UGL-Version; muss mindestens 2.0 sein!"},
    };
    for (const auto& [datei, meldung] : faelle) {
        files::writeBytes("C:\\a.ugl", datei);
        office.dialogs.answerPath("C:\\a.ugl");
        QVERIFY(!Import_UGL());
        QCOMPARE(office.dialogs.asked().value(1), meldung);
    }
    office.dialogs.answerPath("");
    QVERIFY(!Import_UGL());
}

void UGLTest::readsForeignPositions() {
    TestOffice office;
    const auto position = [](const QByteArray& menge, const QByteArray& liste, const QByteArray& betrag,
                             char kennzeichen) {
        return "POA" + QByteArray(20, '0') + QByteArray("X").leftJustified(15) + menge
               + QByteArray("Rohr").leftJustified(40) + QByteArray("15 mm").leftJustified(40) + liste + betrag
               + QByteArray(31, ' ') + "m  " + kennzeichen + "B";
    };
    files::writeBytes("C:\\a.ugl",
                      Kopf("02.00") + "ADR\r\n" + position("00001000000", "000000018992", "00000012300", '2')
                          + "\r\n" + position("00000000000", "000000005000", "00000000300", '3')
                          + "\r\nEND\r\n" + position("00000001000", "           0", "00000000300", '2')
                          + "\r\n" + position("00000001000", "           0", "00000000300", '2').chopped(1));
    office.dialogs.answerPath("C:\\a.ugl");
    const auto positionen = Import_UGL();
    QVERIFY(positionen);
    QString text;
    for (const Position& p : *positionen)
        text += QString("%1 %2 %3 %4|").arg(p.Kurztext).arg(p.Menge).arg(p.VK).arg(p.Liste);
    QCOMPARE(text, "Rohr 15 mm 1000 12 19|Rohr 15 mm 1 300 300|Rohr 15 mm 1 300 300|");
    QCOMPARE(office.dialogs.asked().value(1),
             "Durch gerundete Einzelpreise ändern sich Beträge:\nX Rohr 15 mm: 120,00 statt 123,00");
}

void UGLTest::writesOrderTexts() {
    TestOffice office;
    Position titel = Zeile("T", "", 0, 0, 0);
    titel.typ = Postyp::Titel;
    Export_Auftrag("C:\\a.txt", "17", "Lindt", {titel, Zeile("12345678901234567890", "", 2.5, 1, 1)});
    QCOMPARE(files::readBytes("C:\\a.txt"), "V 26030117 Lindt\r\nA     1234567890123456700002500\r\n");
}

REGISTER_TEST(UGLTest)
#include "UGLTest.moc"
