#include "start/Einstellungstext.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"

class EinstellungstextTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void behaeltDoppeltesUndObenstehendes();
    void erklaertSchluessel_data();
    void erklaertSchluessel();
    void erklaertAlleEinstellungenNeuerBueros();
};

void EinstellungstextTest::behaeltDoppeltesUndObenstehendes() {
    const TestOffice office;
    files::write("C:\\a.ini",
                 "; Kopf\r\nlose=1\r\n\r\n [A]\r\nx=1=2 ; alt\r\nx=3\r\nnur Text\r\n[B]\r\n[a]\r\ny=\r\n");
    const QList<Abschnitt> abschnitte = Abschnitte_lesen("C:\\a.ini");
    QCOMPARE(abschnitte.size(), 4);
    QCOMPARE(abschnitte[1].Name(), "A");
    QCOMPARE(Schluessel(abschnitte[1].Zeilen[0]), "x");
    QCOMPARE(Wert(abschnitte[1].Zeilen[0]), "1=2 ");
    Abschnitte_schreiben("C:\\a.ini", abschnitte);
    QCOMPARE(files::read("C:\\a.ini"), "lose=1\r\n[A]\r\nx=1=2 \r\nx=3\r\nnur Text\r\n[B]\r\n[a]\r\ny=\r\n");
}

void EinstellungstextTest::erklaertSchluessel_data() {
    QTest::addColumn<QString>("schluessel");
    QTest::addColumn<QString>("abschnitt");
    QTest::addColumn<QString>("text");
    QTest::newRow("several lines") << "pfad"
                                   << "a"
                                   << "eins\r\nzwei";
    QTest::newRow("a longer key that follows at once is another") << "Pfad"
                                                                  << "A"
                                                                  << "eins\r\nzwei";
    QTest::newRow("one further down joins in") << "Zahl"
                                               << "A"
                                               << "drei\r\nfünf";
    QTest::newRow("only below the section") << "Zahl"
                                            << "B"
                                            << "fünf";
    QTest::newRow("none above the section") << "Pfad"
                                            << "B"
                                            << "";
}

void EinstellungstextTest::erklaertSchluessel() {
    const TestOffice office;
    files::write("C:\\hilfe.dat",
                 "[A]\r\nPfad=\r\n;eins\r\n;zwei\r\nPfadname=\r\n;vier\r\n\r\nZahl\r\n;drei\r\n\r\n"
                 "[B]\r\nZahlen=\r\n;fünf");
    QFETCH(QString, schluessel);
    QFETCH(QString, abschnitt);
    QTEST(Hilfetext("C:\\hilfe.dat", schluessel, abschnitt), "text");
}

void EinstellungstextTest::erklaertAlleEinstellungenNeuerBueros() {
    const WorkingOffice office;
    for (const Abschnitt& abschnitt : Abschnitte_lesen(INI_Datei))
        for (const QString& zeile : abschnitt.Zeilen)
            QVERIFY2(
                !Hilfetext(TEST_DATA "/../../src/start/parameter.dat", Schluessel(zeile), abschnitt.Name())
                     .isEmpty(),
                qPrintable(abschnitt.Kopf + zeile));
}

REGISTER_TEST(EinstellungstextTest)
#include "EinstellungstextTest.moc"
