#include "Test.h"
#include "TestOffice.h"
#include "layouts/cl_Formeditor_druck.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/text/Error.h"

class BriefpapierTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void writesFixedColumns();
    void readsWhatItCan();
    void refusesOtherFilesWhole();
    void printsOnEachPage();
    void reportsPicturesOnce();
};

static const QString Datei = "C:\\Brief.flt";

static void Bild_anlegen(const QString& pfad) {
    QImage bild(4, 4, QImage::Format_RGB32);
    bild.fill(Qt::blue);
    QVERIFY(bild.save(files::real(pfad)));
}

void BriefpapierTest::writesFixedColumns() {
    TestOffice office;
    Briefpapier papier;
    papier.Zeilen = {{567.5, -120, 12345, 566.5, "{\\rtf1 a\\b\r\nfett\\\\neu\r\n\\par}"}, {1, 2, 3, 4, ""}};
    papier.Bilder = {{1, 2, 3, 4, ""}, {1, 2, 3, 1e9, "C:\\blau.png"}};
    papier.Logos = {{10500, 20, 30, 40}};
    papier.Grenzlinie = {0, 2000, 11906, 2000};
    datei_speichern(papier, Datei);
    QCOMPARE(office.dialogs.asked(), QStringList{"Datei gespeichert"});
    QCOMPARE(files::read(Datei), "T  568    -120   12345  566    {\\rtf1 a\\b fett\\\\neu\\par}\r\n"
                                 "B  1      2      3      99999  C:\\blau.png\r\n"
                                 "L  10500  20     30     40     \r\n"
                                 "D  0      2000   11906  2000   \r\n");

    Bild_anlegen("C:\\blau.png");
    const Briefpapier gelesen = datei_laden(Datei);
    QCOMPARE(gelesen.Zeilen[0].Top, -120);
    QCOMPARE(gelesen.Zeilen[0].Height, 12345);
    QCOMPARE(gelesen.Bilder[0].Pfad, "C:\\blau.png");
    QCOMPARE(gelesen.Logos[0].Left, 10500);
    QCOMPARE(gelesen.Grenzlinie.X2, 11906);
}

void BriefpapierTest::readsWhatItCan() {
    TestOffice office;
    files::write(Datei, "t  kleingeschrieben\r\n\r\n"
                        "B  1      2      3      4      C:\\fort.jpg\r\n"
                        "T  1      2      3      4\r\n"
                        "D  0      1      2      3\r\n"
                        "D  0      7      2      7      \r\n");
    const Briefpapier papier = datei_laden(Datei);
    QCOMPARE(office.dialogs.asked(), QStringList{"Datei:C:\\fort.jpg\rkonnte nicht gefunden werden!"});
    QCOMPARE(papier.Bilder.size(), 1); // the file may come back
    QCOMPARE(papier.Zeilen.size(), 1);
    QCOMPARE(papier.Grenzlinie.Y1, 7);
}

void BriefpapierTest::refusesOtherFilesWhole() {
    TestOffice office;
    files::write(Datei, "Tabelle der Briefe\r\n");
    QVERIFY_THROWS_EXCEPTION(Error, datei_laden(Datei));
}

void BriefpapierTest::printsOnEachPage() {
    TestOffice office;
    PrintDocument document;
    cl_Formeditor_druck briefpapier;
    document.onNewPage([&] { briefpapier.NeueSeite(document); });
    briefpapier.laden_Briefpapier("C:\\fehlt.flt");
    document.start("ohne");
    QCOMPARE(document.y, 1440);
    QCOMPARE(document.steps(1), QStringList());

    files::write(Datei, "T  500    600    0      4000   Haustechnik\r\n"
                        "D  0      2000   11906  2000\r\n");
    briefpapier.laden_Briefpapier(Datei);
    briefpapier.laden_Briefpapier(Datei); // takes the place of the first
    document.start("mit");
    document.newPage();
    QCOMPARE(document.steps(2).size(), 1);
    QVERIFY(document.steps(2).first().contains("Haustechnik"));
    QCOMPARE(document.y, 2000);
}

void BriefpapierTest::reportsPicturesOnce() {
    TestOffice office;
    files::write("C:\\kaputt.jpg", "kein Bild");
    files::write(Datei, "B  1      2      3      4      C:\\kaputt.jpg\r\n"
                        "L  100    200    1200   2000\r\n"
                        "L  1      1      1      1\r\n");
    PrintDocument document;
    cl_Formeditor_druck briefpapier;
    briefpapier.laden_Briefpapier(Datei);
    briefpapier.laden_logo("C:\\logo.png");
    document.onNewPage([&] { briefpapier.NeueSeite(document); });
    document.start("ohne Logo");
    document.newPage();
    QCOMPARE(office.dialogs.asked(), (QStringList{"Datei: C:\\kaputt.jpg\rKonnte nicht geöffnet werden!",
                                                  "Logo: C:\\logo.png\rKonnte nicht geöffnet werden!"}));

    Bild_anlegen("C:\\blau.png");
    briefpapier.laden_logo("C:\\blau.png");
    document.newPage();
    QCOMPARE(document.steps(3).size(), 1); // only the first logo box
    // In its own proportions, in the corner of the box.
    QVERIFY2(document.steps(3).first().startsWith("picture 100,200 1300,1400"),
             qPrintable(document.steps(3).first()));
}

REGISTER_TEST(BriefpapierTest)
#include "BriefpapierTest.moc"
