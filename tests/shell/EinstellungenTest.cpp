/*
 * Writes small INI files, reads and changes them through the INI functions, and loads them into
 * the global einstellungen. INI_Datei is global as well, so schreiben() sets it before each test's
 * first access, after TestOffice has been constructed. INI_Laden() has to run again after the file
 * is rewritten, because einstellungen keeps the values of the last load. The print layouts are
 * read from and saved to the same file.
 */
#include "shell/Einstellungen.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"

class EinstellungenTest : public QObject {
    Q_OBJECT

    static void schreiben(const QString& text) {
        INI_Datei = "C:\\Test.ini";
        files::write(INI_Datei, text);
    }

private Q_SLOTS:
    void liest() {
        TestOffice office;
        schreiben("oben=1\r\n[sonstige] x\r\n MwSt-Satz = 7 ; "
                  "ermäßigt\r\nWährung=\r\nZahl=abc\r\nviel=99999999999\r\n"
                  "[Rechnung]\r\nvorAngebot=a.rtf\r\n[Sonstige]\r\nMwSt-Satz=19\r\nnur=hier\r\n");
        QCOMPARE(INI_Lesen("Sonstige", "mwst-satz"), "19"); // the last block
        // A key that is present but empty gives "", not the default.
        QCOMPARE(INI_Lesen("Sonstige", "WÄHRUNG", "EUR"), "");
        // A repeated block can override a key that the first one has, as with 19 above, but a key
        // found only in the later block stays unknown.
        QCOMPARE(INI_Lesen("Sonstige", "nur", "x"), "x");
        // Lines before the first block belong to none.
        QCOMPARE(INI_Lesen("Sonstige", "oben", "x"), "x");
        // Text that is no number gives 0, and so does one too large for the type; the default of
        // 400 is for a missing key.
        QCOMPARE(INI_Lesen_Zahl("Sonstige", "Zahl", 400), 0);
        QCOMPARE(INI_Lesen_Zahl("Sonstige", "viel", 400), 0);
        QCOMPARE(INI_Lesen_Zahl("Sonstige", "fehlt", 400), 400);
    }

    void schreibt() {
        TestOffice office;
        schreiben("; Büro\r\n\r\n[A]\r\nx=1 ; alt\r\n\r\ny=2\r\n[B]\r\nx=3");
        // The whole line is replaced, so the caller's spelling X appears and the remark behind the
        // old value is lost. The block name keeps its own spelling.
        INI_Schreiben("a", "X", "9");
        INI_Schreiben("A", "neu", "1");
        INI_Schreiben("B", "neu", "2");
        // The line break becomes two blanks; otherwise [A] would start a block of its own when the
        // file is next read.
        INI_Schreiben("C", "Straße", "Weg 1\r\n[A]");
        // Blank lines are gone, new keys stand at the end of their block, and the last line of the
        // old file has received its missing line end.
        QCOMPARE(files::read(INI_Datei), "; Büro\r\n[A]\r\nX=9\r\ny=2\r\nneu=1\r\n[B]\r\nx=3\r\nneu=2\r\n"
                                         "[C]\r\nStraße=Weg 1  [A]\r\n");
        files::remove(INI_Datei);
        // Writing does not create a missing file.
        QVERIFY_THROWS_EXCEPTION(Error, INI_Schreiben("A", "x", "1"));
    }

    void laedtDenStart() {
        TestOffice office;
        schreiben(
            "[Allgemein]\r\nPreisliste=C:\\Daten\\Preisliste\r\n"
            "[Rechnung]\r\nMwSt-Satz=16\r\nZweitWährung=Euro\r\nZweitWährungFaktor=viel\r\nProv_VK=2,5\r\n"
            "[Preisliste]\r\nPreviewGesamt=\r\n[Laufwerke]\r\np=/mnt/preise\r\n");
        // The folder has to exist before loading, which then enters its path in the file with a
        // closing backslash.
        files::makeFolder("C:\\Daten\\Ressourcen");
        INI_Laden();
        QCOMPARE(files::real("P:\\2026.xml"), "/mnt/preise/2026.xml");
        QCOMPARE(einstellungen.MwSt_Satz, 16);
        // The factor in the file is unreadable, but for the euro the fixed rate applies and no
        // message appears.
        QCOMPARE(einstellungen.Zweitwaehrung_Faktor, 1.95583);
        QCOMPARE(einstellungen.Prov_VK, 2.5);
        // The entry without a value counts as switched on; the one that is missing counts as off.
        QVERIFY(einstellungen.Preview_Gesamt && !einstellungen.Preview_Register);
        QVERIFY(files::folderExists("C:\\Daten\\Preisliste\\Abbildungen"));
        QCOMPARE(einstellungen.Pfad_Druckvorlagen, "C:\\Daten\\Preisliste\\Abbildungen\\");
        QCOMPARE(INI_Lesen("Allgemein", "Ressourcen"), "C:\\Daten\\Ressourcen\\");
        QCOMPARE(office.dialogs.asked(), QStringList());

        // Empty paths, a folder that is not there, a negative tax rate and a factor with a decimal
        // point: loading goes on with substitutes and reports the two wrong numbers.
        schreiben("[Allgemein]\r\nDatenpfad=\r\nPreisliste=\r\nDruckvorlagen=P:\\fehlt\r\n[Rechnung]"
                  "\r\nvorRechnung=Gruß.rtf\r\n"
                  "[Sonstige]\r\nMwSt-Satz=-5\r\nZweitWährung=CHF\r\nZweitWährungFaktor=0.95\r\n");
        INI_Laden();
        QCOMPARE(Textdatei("vorRechnung"), "P:\\fehlt\\Gruß.rtf"); // where the user has to look
        QCOMPARE(einstellungen.Pfad_Preisliste, "C:\\Preisliste\\");
        files::write("C:\\Gruß.rtf", "");
        QCOMPARE(Textdatei("vorRechnung"), "C:\\Gruß.rtf"); // the office's folder takes its place
        QCOMPARE(einstellungen.MwSt_Satz, 19);
        QCOMPARE(einstellungen.Zweitwaehrung, "");
        QCOMPARE(
            office.dialogs.asked(),
            (QStringList{"Angabe des Faktors der Zweitwährung fehlerhaft!\rBis zur Korrektur wird CHF nicht "
                         "gedruckt",
                         "Angabe des MwSt-Satzes fehlerhaft!\rBis zur Korrektur wird 19,0 benutzt"}));

        // What a new office begins with, and another desk has changed the database's currency since.
        Zweitwaehrung_speichern("EUR", "1");
        QCOMPARE(einstellungen.Zweitwaehrung, "");
        // Written with a comma the factor is accepted, and the currency takes effect without
        // another load.
        Zweitwaehrung_speichern("CHF", "0,95");
        QCOMPARE(einstellungen.Zweitwaehrung, "CHF");
    }

    void haeltDrucklayouts() {
        TestOffice office;
        schreiben("");
        // Serves as the basis for comparison in each save below: it tells which fields the caller
        // has changed.
        const Drucklayout bisher = Laden_Drucklayout("Vordruck");
        Drucklayout layout = bisher;
        layout.Druckername = "Laser";
        layout.FormLayout = "Brief.flt";
        layout.NumMarginTop = -5;
        // The same layout goes to both names, but a named one does not keep FormLayout and the
        // standard one does not keep Druckername.
        speichern_Drucklayout("Vordruck", layout, bisher);
        speichern_Drucklayout("Standard", layout, bisher);
        QCOMPARE(Laden_Drucklayout("Vordruck").Druckername, "Laser");
        QCOMPARE(Laden_Drucklayout("Vordruck").FormLayout, "");
        QCOMPARE(Laden_Drucklayout().FormLayout, "Brief.flt");
        QCOMPARE(Laden_Drucklayout().NumMarginTop, -5);
        QVERIFY(Laden_Drucklayout().Druckername != "Laser");
        QCOMPARE(INI_Lesen("Vordruck", "PageMarginleft"), "1300"); // also what nobody has set

        // A colleague's changes stay.
        Drucklayout anderes = bisher;
        // Just this field differs from bisher and is written. NumMarginTop is unchanged in the
        // caller's copy, so the stored -5 is not overwritten with the older value.
        anderes.PageMarginleft = 700;
        speichern_Drucklayout("Standard", anderes, bisher);
        QCOMPARE(Laden_Drucklayout().PageMarginleft, 700);
        QCOMPARE(Laden_Drucklayout().NumMarginTop, -5);
        QCOMPARE(Laden_Drucklayout().FormLayout, "Brief.flt");
    }
};

REGISTER_TEST(EinstellungenTest)
#include "EinstellungenTest.moc"
