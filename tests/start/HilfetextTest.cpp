#include "start/Hilfetext.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"

class HilfetextTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void erklaertSchluessel_data();
    void erklaertSchluessel();
    void erklaertAlleEinstellungenNeuerBueros();
};

void HilfetextTest::erklaertSchluessel_data() {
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

void HilfetextTest::erklaertSchluessel() {
    const TestOffice office;
    files::write("C:\\hilfe.dat",
                 "[A]\r\nPfad=\r\n;eins\r\n;zwei\r\nPfadname=\r\n;vier\r\n\r\nZahl\r\n;drei\r\n\r\n"
                 "[B]\r\nZahlen=\r\n;fünf");
    QFETCH(QString, schluessel);
    QFETCH(QString, abschnitt);
    QTEST(Hilfetext(IniFile::read("C:\\hilfe.dat"), schluessel, abschnitt), "text");
}

void HilfetextTest::erklaertAlleEinstellungenNeuerBueros() {
    const WorkingOffice office;
    const IniFile hilfe = IniFile::read(TEST_DATA "/../../src/start/parameter.dat");
    for (const IniFile::Section& abschnitt : IniFile::read(INI_Datei).sections)
        for (const QString& zeile : abschnitt.lines)
            if (const QString key = IniFile::keyOf(zeile); !key.isEmpty())
                QVERIFY2(!Hilfetext(hilfe, key, abschnitt.name()).isEmpty(),
                         qPrintable(abschnitt.heading + zeile));
}

REGISTER_TEST(HilfetextTest)
#include "HilfetextTest.moc"
