#include "layoutwindows/FRM_Rechnungstexte.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"

class FRM_RechnungstexteTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init() { text::fixNow(text::dateTime(2026, 12, 24)); }
    void cleanup() { text::fixNow({}); }

    void previewsNumbers();
    void guardsNumberRanges();
    void storesFormatsOfItsPage();
    void storesTexts();
};

/// The window in an office with the last numbers 120 and 7.
struct Fenster {
    Fenster() {
        office.run("Update Nummern set ANummer=120,RNummer=7,MFormat='000' where Nummernkreis=1");
        Nummer_Mahnung.setFormatstring("000");
        window = new FRM_Rechnungstexte;
        window->open();
    }
    ~Fenster() {
        delete window;
        for (cVorgangsnummer* format :
             {&Nummer_Angebot, &Nummer_Auftrag, &Nummer_Rechnung, &Nummer_Mahnung, &Nummer_Provision})
            *format = cVorgangsnummer();
    }

    template<class Control = TextBox>
    Control* box(const char* name, int index = -1) const {
        return findControl<Control>(window, name, index);
    }
    void uebernehmen(int seite) const { box<QPushButton>("Command1", seite)->click(); }
    static QString nummern() {
        return WorkingOffice::rows("Select ANummer,RNummer,ANFormat,AFormat,RFormat,MFormat from Nummern");
    }

    WorkingOffice office;
    QPointer<FRM_Rechnungstexte> window;
};

void FRM_RechnungstexteTest::previewsNumbers() {
    const Fenster fenster;
    fenster.box("tx_ANFormat")->setText("AN-jjmm-00000");
    fenster.box("tx_AFormat")->setText("");
    QCOMPARE(fenster.box<Label>("lb_ANFormat")->text(), "AN-2612-00120");
    QCOMPARE(fenster.box<Label>("LB_Aformat")->text(), "120");
    fenster.box("tx_Anummer")->setText("5");
    QCOMPARE(fenster.box<Label>("lb_ANFormat")->text(), "AN-2612-00005");
    QVERIFY(Nummer_Angebot.Formatstring() != "AN-jjmm-00000");
}

void FRM_RechnungstexteTest::guardsNumberRanges() {
    Fenster fenster;
    fenster.office.run("Insert into Vorgang (Nummer,stufe) values (120,80)");
    auto* nummer = fenster.box<NumberBox>("tx_Anummer");
    const auto setzen = [&](int zahl) {
        nummer->setNumber(zahl);
        fenster.uebernehmen(1);
        return fenster.office.number("Select ANummer from Nummern");
    };
    QCOMPARE(setzen(50), 120);
    QCOMPARE(
        fenster.office.dialogs.asked(),
        QStringList{"Es existieren Vorgänge mit Vorgangsnummer im Bereich 51 bis  1050\rDie Änderung "
                    "wurde nicht ausgeführt!\r\rUm in einem neuen Jahr von vorn zu zählen, stellen Sie das "
                    "Jahr voran: 2026000"});
    QCOMPARE(nummer->text(), "120");
    QCOMPARE(setzen(5000), 5000);
    QCOMPARE(setzen(120), 120); // 120 itself does not count
    QCOMPARE(setzen(-1), 120);
    QCOMPARE(nummer->text(), "120");
    QVERIFY(fenster.office.dialogs.asked().isEmpty());

    fenster.box<NumberBox>("tx_rnummer")->setNumber(99);
    fenster.uebernehmen(2);
    QCOMPARE(fenster.office.number("Select RNummer from Nummern"), 99);
}

void FRM_RechnungstexteTest::storesFormatsOfItsPage() {
    Fenster fenster;
    const QString vorher = fenster.nummern();
    fenster.uebernehmen(1);
    QCOMPARE(fenster.nummern(), vorher); // the dunning format stays
    fenster.box("tx_RFormat")->setText("R'0000");
    fenster.box("tx_AFormat")->setText("");
    fenster.uebernehmen(0);
    QCOMPARE(fenster.office.rows("Select AFormat is Null,RFormat from Nummern").section(u'|', 1), "R'0000/");
    QCOMPARE(Nummer_Rechnung.Formatstring(), "R'0000");
    fenster.office.run("Update Nummern set ANFormat='K-000' where Nummernkreis=1"); // by a colleague
    fenster.uebernehmen(2);
    QCOMPARE(fenster.office.rows("Select ANFormat,AFormat from Nummern"), "K-000|/");

    fenster.box("tx_RFormat")->setText("RE-jjmm"); // all invoices of a month would have that number
    fenster.uebernehmen(0);
    QCOMPARE(fenster.office.dialogs.asked().size(), 1);
    QCOMPARE(Nummer_Rechnung.Formatstring(), "R'0000");

    fenster.box("tx_RFormat")->setText("RE-0000");
    fenster.office.dialogs.answer(Answer::Yes); // stores what was typed
    QVERIFY(fenster.window->unload());
    QCOMPARE(Nummer_Rechnung.Formatstring(), "RE-0000");
}

void FRM_RechnungstexteTest::storesTexts() {
    Fenster fenster;
    files::makeFolder("C:\\Texte");
    files::write("C:\\Texte\\danke.rtf", "{\\rtf1}");
    fenster.office.dialogs.answerPath("C:\\Texte\\danke.rtf");
    fenster.box<QPushButton>("cmd_nach_suchen", 4)->click();
    fenster.office.dialogs.answerPath("");
    fenster.box<QPushButton>("cmd_nach_suchen", 4)->click();
    QCOMPARE(fenster.office.dialogs.asked(), QStringList(2, "Auswahl Nachsatz 2. Mahnung"));
    QCOMPARE(fenster.box("tx_nachquelle", 4)->text(), "C:\\Texte\\danke.rtf");
    QCOMPARE(INI_Lesen("Rechnung", "nachMahnung2"), "Mahnung2_nach.rtf");
    fenster.box("tx_vorquelle", 0)->setText("gibt es nicht.rtf");
    fenster.uebernehmen(0);
    QCOMPARE(INI_Lesen("Rechnung", "nachMahnung2"), "C:\\Texte\\danke.rtf");
    QCOMPARE(INI_Lesen("Rechnung", "vorRechnung"), "gibt es nicht.rtf");
    QCOMPARE(einstellungen.Textdateien["vorRechnung"], "gibt es nicht.rtf");
    const auto fehlende = [&] { return fenster.office.dialogs.asked().join(u'|').section(u'\r', 0, 0); };
    QCOMPARE(fehlende(), "Diese Textdatei gibt es nicht: „gibt es nicht.rtf“");

    // also without a database
    fenster.window->unload();
    oDatenbank->closeall();
    oDatenbank->Name.clear();
    fenster.window = new FRM_Rechnungstexte;
    fenster.window->open();
    QVERIFY(!fenster.box("tx_rnummer")->isVisible() && fenster.box("tx_vorquelle", 0)->isVisible());
    fenster.box("tx_vorquelle", 0)->setText("neu.rtf");
    fenster.uebernehmen(0);
    QCOMPARE(INI_Lesen("Rechnung", "vorRechnung"), "neu.rtf");
    QCOMPARE(fehlende(), "Diese Textdatei gibt es nicht: „neu.rtf“");
}

REGISTER_TEST(FRM_RechnungstexteTest)
#include "FRM_RechnungstexteTest.moc"
