#include "editor/Dokumenttexte.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "documents/Vorgangsablauf.h"
#include "platform/files/Files.h"
#include "platform/forms/Window.h"

#include <QVBoxLayout>

class DokumenttexteTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void keepsTextsLetterForLetter();
    void countsChanges();
    void loadsStandardTexts_data();
    void loadsStandardTexts();
    void readsFiles();
    void writesFiles();
};

/// The texts of a new quotation that has a position.
struct Texte : WorkingOffice {
    Texte() {
        auto* layout = new QVBoxLayout(&window);
        layout->addWidget(texte.Zusatztexte());
        layout->addWidget(texte.Anschreiben());
        stand.oVorgang = Neuer_Vorgang(Beleg::Angebot, 0);
        stand.oVorgang->Positionen.einfuegen(0, {.typ = Postyp::Position});
        texte.zeigen(*stand.oVorgang);
    }
    RichTextBox* box(const char* name) const { return findControl<RichTextBox>(&window, name); }
    TextBox* file(int index) const { return findControl<TextBox>(&window, "tx_quelle", index); }
    void click(const char* button, int index) const {
        findControl<PictureButton>(&window, button, index)->click();
    }
    QString shown() const { return box("RichTextBoxV")->plain() + u'/' + box("RichTextBoxN")->plain(); }
    static QString path(const QString& name) { return einstellungen.Pfad_Druckvorlagen + name; }

    Vorgangsstand stand;
    Dokumenttexte texte{stand};
    QWidget window;
};

static const QString strange =
    "{\\rtf1\\ansi{\\fonttbl{\\f0 Arial;}}\\unknown7 {\\b  Gr\\'fc\\'dfe}\\par\r\n}\r\n";

void DokumenttexteTest::keepsTextsLetterForLetter() {
    Texte texte;
    Cl_Vorgang& vorgang = *texte.stand.oVorgang;
    for (const int i : {0, 1, 2})
        vorgang.Set_RTF(i, QString(strange).replace("Arial", "Arial" + QString::number(i)));
    texte.texte.zeigen(vorgang);
    QVERIFY(!texte.stand.geaendert());
    Cl_Vorgang saved(Beleg::Angebot);
    texte.texte.uebertragen(saved);
    for (const int i : {0, 1, 2})
        QCOMPARE(saved.RTF(i), vorgang.RTF(i));

    texte.box("RichTextBox0")->setRtf("{\\rtf1 \\par  \\par}");
    texte.texte.uebertragen(saved);
    QCOMPARE(saved.RTF(0), "");
}

void DokumenttexteTest::countsChanges() {
    Texte texte;
    const auto changed = [&] {
        const bool result = texte.stand.geaendert();
        texte.stand.setGeaendert(false);
        return result;
    };
    for (const char* name : {"RichTextBox0", "RichTextBoxV", "RichTextBoxN"}) {
        QTest::keyClicks(texte.box(name), "ab");
        QVERIFY(changed());
        QTest::keyClick(texte.box(name), Qt::Key_Z, Qt::ControlModifier); // it may have been stored meanwhile
        QVERIFY(changed());
        QTest::keyClicks(texte.box(name), "ab");
        QVERIFY(changed());
        texte.box(name)->select(0, 1);
        QVERIFY(!changed());
        texte.box(name)->setBold(true);
        QVERIFY(changed());
        QTest::keyClick(texte.box(name), Qt::Key_Left);
        QVERIFY(changed());
        QTest::keyClick(texte.box(name), Qt::Key_C, Qt::ControlModifier);
        QVERIFY(!changed());
    }
}

void DokumenttexteTest::loadsStandardTexts_data() {
    QTest::addColumn<Beleg>("type");
    QTest::addColumn<QString>("kind");
    QTest::addColumn<QString>("shown");
    QTest::newRow("quotation") << Beleg::Angebot << "Nachtrag"
                               << "vorAngebot/nachAngebot";
    QTest::newRow("order") << Beleg::Auftrag << ""
                           << "vorAuftrag/nachAuftrag";
    QTest::newRow("invoice") << Beleg::Rechnung << "Rechnung"
                             << "vorRechnung/nachRechnung";
    QTest::newRow("credit note") << Beleg::Rechnung << "Gutschrift"
                                 << "vorGutschrift/nachGutschrift";
    QTest::newRow("advance") << Beleg::Rechnung << "Anzahlung"
                             << "vorSonstige/nachSonstige";
    QTest::newRow("reminder") << Beleg::Mahnung << "Erinnerung"
                              << "vorErinnerung/nachErinnerung";
    QTest::newRow("third letter") << Beleg::Mahnung << "3. Mahnung"
                                  << "vorMahnung3/nachMahnung3";
    QTest::newRow("court") << Beleg::Mahnung << "Mahnbescheid"
                           << "vorRechnung/nachRechnung";
}

void DokumenttexteTest::loadsStandardTexts() {
    Texte texte;
    for (auto file = einstellungen.Textdateien.begin(); file != einstellungen.Textdateien.end(); ++file) {
        file.value() = file.key() + ".rtf";
        files::write(texte.path(file.value()), "{\\rtf1 " + file.key() + "}");
    }
    const Cl_Vorgang rechnung(Beleg::Rechnung);
    texte.texte.Standardtexte_laden(rechnung);
    texte.stand.oVorgang->id_Vorgang = 1; // a stored document may become another kind, too
    QTest::keyClick(texte.box("RichTextBoxV"), Qt::Key_X);
    QTest::keyClick(texte.box("RichTextBoxV"), Qt::Key_Backspace); // which leaves the office's text
    QFETCH(Beleg, type);
    QFETCH(QString, kind);
    Cl_Vorgang vorgang(type);
    while (vorgang.Vorgangstyp_id < vorgang.art.Arten.size()
           && vorgang.art.Arten[vorgang.Vorgangstyp_id].Name != kind)
        ++vorgang.Vorgangstyp_id;
    texte.texte.Standardtexte_laden(vorgang);
    QTEST(texte.shown(), "shown");

    // A file that is not there leaves the text alone; the other may lie anywhere.
    texte.texte.Standardtexte_laden(rechnung);
    files::makeFolder("C:\\Texte");
    files::write("C:\\Texte\\danke.rtf", "{\\rtf1 Danke}");
    einstellungen.Textdateien["vorAuftrag"] = "fehlt.rtf";
    einstellungen.Textdateien["nachAuftrag"] = "C:\\Texte\\danke.rtf";
    texte.texte.Standardtexte_laden(Cl_Vorgang(Beleg::Auftrag));
    QCOMPARE(texte.shown(), "vorRechnung/Danke");
    QTest::keyClick(texte.box("RichTextBoxN"), Qt::Key_X); // the user's own text stays
    const QString own = texte.shown();
    texte.box("RichTextBoxV")->setRtf("wie besprochen"); // came with the document
    texte.texte.Standardtexte_laden(Cl_Vorgang(Beleg::Auftrag));
    QCOMPARE(texte.shown(), "wie besprochen/" + own.section(u'/', 1));
    QVERIFY(texte.dialogs.asked().isEmpty());
}

void DokumenttexteTest::readsFiles() {
    Texte texte;
    files::makeFolder("C:\\Texte");
    files::write("C:\\Texte\\Brief.rtf", strange);
    texte.dialogs.answerPath("C:\\Texte\\Brief.rtf");
    texte.click("cmd_anschreiben_suchen", 0);
    QCOMPARE(texte.dialogs.asked(), QStringList{"Auswahl Anschreiben"});
    QCOMPARE(texte.box("RichTextBox0")->rtf(), strange);
    QCOMPARE(texte.file(0)->text(), "Brief.rtf");
    QVERIFY(texte.stand.geaendert());

    texte.stand.setGeaendert(false);
    texte.dialogs.answerPath("C:\\Texte\\weg.rtf");
    texte.click("cmd_anschreiben_suchen", 0);
    QCOMPARE(texte.dialogs.asked().value(1), "Fehler bei Übernahme des Files 'C:\\Texte\\weg.rtf'");
    texte.dialogs.answerPath("");
    texte.click("cmd_anschreiben_suchen", 0);
    QCOMPARE(texte.box("RichTextBox0")->rtf(), strange);
    QCOMPARE(texte.file(0)->text(), "Brief.rtf");
    QVERIFY(!texte.stand.geaendert());

    QTest::keyClick(texte.box("RichTextBox0"), Qt::Key_X);
    for (const Answer verwerfen : {Answer::Back, Answer::Discard}) {
        texte.dialogs.answerPath("C:\\Texte\\Brief.rtf");
        texte.dialogs.answer(verwerfen);
        texte.click("cmd_anschreiben_suchen", 0);
        QCOMPARE(texte.box("RichTextBox0")->rtf() == strange, verwerfen == Answer::Discard);
    }

    // One that was stored with the document
    texte.stand.oVorgang->id_Vorgang = 1;
    texte.stand.oVorgang->Set_RTF(0, "{\\rtf1 Ihr Auftrag}");
    texte.texte.zeigen(*texte.stand.oVorgang);
    texte.dialogs.answerPath("C:\\Texte\\Brief.rtf");
    texte.dialogs.answer(Answer::Back);
    texte.click("cmd_anschreiben_suchen", 0);
    QCOMPARE(texte.box("RichTextBox0")->plain(), "Ihr Auftrag");
}

void DokumenttexteTest::writesFiles() {
    Texte texte;
    const auto save = [&](const QString& name) {
        texte.file(2)->setText(name);
        texte.click("cmd_anschreiben_speichern", 2);
        return texte.file(2)->text();
    };
    texte.box("RichTextBoxN")->setRtf(strange);
    save(" ");
    QVERIFY(texte.dialogs.asked().value(0).startsWith(
        "Bitte Filename zur Speicherung der Textressource angeben!"));
    QCOMPARE(save("A"), "A.RTF");
    QCOMPARE(save("gruss.rtf"), "gruss.rtf");
    QCOMPARE(files::read(texte.path("A.RTF")), strange);

    texte.box("RichTextBoxN")->setRtf("{\\rtf1 neu}\r\n");
    texte.dialogs.answer(Answer::No);
    save("A");
    QCOMPARE(texte.dialogs.asked(), QStringList{"Ein RTF-File '" + texte.path("A.RTF")
                                                + "' existiert bereits!\rSoll das File ersetzt werden ?"});
    QCOMPARE(files::read(texte.path("A.RTF")), strange);
    texte.dialogs.answer(Answer::Yes);
    save("A");
    QCOMPARE(files::read(texte.path("A.RTF")), "{\\rtf1 neu}\r\n");
    QVERIFY(!texte.stand.geaendert());
}

REGISTER_TEST(DokumenttexteTest)
#include "DokumenttexteTest.moc"
