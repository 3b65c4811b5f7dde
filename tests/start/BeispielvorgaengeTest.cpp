#include "start/Beispielvorgaenge.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"

class BeispielvorgaengeTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void givesTheSampleOfficeItsBooks();
    void saysWhichStepIsWrong();
};

void BeispielvorgaengeTest::givesTheSampleOfficeItsBooks() {
    TestOffice office;
    Buero_anlegen(office.folder(), {SAMPLE "/every-office", SAMPLE "/sample-office"}, Vorgaenge_nachspielen);
    QVERIFY(!files::fileExists("C:\\Vorgaenge.tsv"));
    oDatenbank = std::make_unique<cl_Datenbank>();
    oDatenbank->Login_ini("Allgemein", false);
    const auto abmelden = qScopeGuard([] { oDatenbank.reset(); });
    const Datenbankzugang offen;
    const auto anzahl = [](const QString& was) {
        return Recordset(oDatenbank->cn, "Select count(*) from " + was).value(0, 0).whole();
    };
    for (const QString was :
         {"Vorgang where stufe=80 and Datum_Überführung is Null", "Vorgang where stufe=100",
          "Rechnung where Brutto_offen='0' and Datum_Storno is Null",
          "Rechnung where Brutto_offen<>'0' and Brutto_offen<>VK_brutto",
          "Rechnung where Brutto_offen=VK_brutto and Mahnstufe>0", "Rechnung where not Datum_Storno is Null",
          "Rechnung where Vorgangstyp_id=2", "Mahnung", "Vorgangstext", "STL_V_A where Menge_geliefert>0",
          "STL_L_A where Liefer_id=0"})
        QVERIFY2(anzahl(was) > 0, qPrintable(was));
    QCOMPARE(anzahl("Zahlungen where Rechnung_id=0"), 0);
}

void BeispielvorgaengeTest::saysWhichStepIsWrong() {
    TestOffice office;
    const QString vorgaenge = office.folder() + "/Vorlage";
    QVERIFY(QDir().mkpath(vorgaenge));
    QFile datei(vorgaenge + "/Vorgaenge.tsv");
    QVERIFY(datei.open(QIODevice::WriteOnly));
    datei.write("Tag\tWas\tBeleg\tZu\n-3\tAngebot\tA1\tNiemand\n");
    datei.close();
    QString fehler;
    try {
        Buero_anlegen(office.folder() + "/neu", {SAMPLE "/every-office", vorgaenge}, Vorgaenge_nachspielen);
    } catch (const Error& error) {
        fehler = error.text();
    }
    QCOMPARE(fehler, "„C:\\Vorgaenge.tsv“, Zeile 2: „Niemand“ gibt es nicht");
    QVERIFY(!QFile::exists(office.folder() + "/neu"));
}

REGISTER_TEST(BeispielvorgaengeTest)
#include "BeispielvorgaengeTest.moc"
