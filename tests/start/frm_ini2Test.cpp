#include "start/frm_ini2.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "shell/Einstellungen.h"

#include <sys/stat.h>

class frm_ini2Test : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase();
    void init();
    void cleanup();
    void speichertWasGeaendertWurde();
    void verdecktKennwoerter();
    void fuegtInDenGezeigtenAbschnittEin();
    void nimmtDasLetzteSpeichernZurueck();
    void fragtVorDemSchliessen();

private:
    void zeige(const QString& abschnitt) {
        for (const QString& key : baum()->children({}))
            if (baum()->node(key).text == abschnitt)
                Q_EMIT baum()->chosen(baum()->node(key));
    }
    void tippe(int row, const QString& text) {
        tabelle()->edit(row, 1);
        QTest::keyClicks(QApplication::focusWidget(), text);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    }
    void druecke(const QString& name) { findControl<QAbstractButton>(fenster_, name)->click(); }
    Tree* baum() const { return findControl<Tree>(fenster_, "TreeL"); }
    Grid* tabelle() const { return findControl<Grid>(fenster_, "VSFlexGrid1"); }

    std::unique_ptr<TestOffice> office_;
    QPointer<frm_ini2> fenster_;
};

void frm_ini2Test::initTestCase() {
    QFile::copy(TEST_DATA "/../../src/start/parameter.dat",
                QApplication::applicationDirPath() + "/parameter.dat");
}

void frm_ini2Test::init() {
    office_ = std::make_unique<TestOffice>();
    INI_Datei = "C:\\Büro.ini";
    files::write(INI_Datei, "; Büro\r\n[Allgemein]\r\nSignatur=HO\r\n; Rechner\r\nServer=alt ; weg\r\n\r\n"
                            "[Zugang]\r\nSQL_Kennwort=geheim\r\n[Zugang]\r\nSQL_Kennwort=auch\r\n");
    QVERIFY(QFile::setPermissions(files::real(INI_Datei), QFile::ReadOwner | QFile::WriteOwner));
    fenster_ = new frm_ini2;
    fenster_->open();
    QVERIFY(QTest::qWaitForWindowActive(fenster_));
}

void frm_ini2Test::cleanup() {
    if (fenster_) {
        office_->dialogs.answer(Answer::No);
        fenster_->unload();
    }
    office_.reset();
}

void frm_ini2Test::speichertWasGeaendertWurde() {
    zeige("[Allgemein]");
    tippe(2, "srv=1");
    tabelle()->setCurrent(1);
    QTest::keyClick(tabelle(), Qt::Key_Delete);
    tippe(1, "a;b");
    QCOMPARE(office_->dialogs.asked().size(), 1);
    INI_Schreiben("Allgemein", "Filter", "an"); // another window, meanwhile
    INI_Schreiben("Allgemein", "Signatur", "XY");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_S, Qt::ControlModifier);
    QCOMPARE(files::read(INI_Datei),
             "; Büro\r\n[Allgemein]\r\n; Rechner\r\nServer=srv=1\r\n"
             "Filter=an\r\n[Zugang]\r\nSQL_Kennwort=geheim\r\n[Zugang]\r\nSQL_Kennwort=auch\r\n");
    for (const char* datei : {"Büro.ini", "Büro.ini_old"}) {
        struct stat jetzt = {};
        QCOMPARE(::stat(QFile::encodeName(office_->folder() + "/" + datei), &jetzt), 0);
        QCOMPARE(jetzt.st_mode & 0777, 0600u);
    }
}

void frm_ini2Test::verdecktKennwoerter() {
    zeige("[Zugang]");
    tabelle()->edit(1, 1);
    auto* feld = qobject_cast<QLineEdit*>(QApplication::focusWidget());
    QVERIFY(feld && feld->text().isEmpty() && feld->echoMode() == QLineEdit::Password);
    QTest::keyClicks(feld, "neu");
    QTest::keyClick(feld, Qt::Key_Return);
    QVERIFY(!tabelle()->text(1, 1).contains("neu"));
    for (const QString& abschnitt : baum()->children({}))
        for (const QString& zeile : baum()->children(abschnitt))
            QVERIFY(!baum()->node(zeile).text.contains("neu")
                    && !baum()->node(zeile).text.contains("geheim"));
    druecke("cmd1");
    QVERIFY(files::read(INI_Datei).contains("SQL_Kennwort=neu\r\n"));
}

void frm_ini2Test::fuegtInDenGezeigtenAbschnittEin() {
    zeige("[Allgemein]");
    baum()->select(baum()->children({}).last()); // not shown yet
    druecke("cmd3");
    auto* liste = findControl<ComboBox>(fenster_, "Combo1");
    QVERIFY(liste->findText("Datenbank") >= 0 && liste->findText("Signatur") < 0);
    liste->chooseText("Datenbank");
    druecke("Command2");
    druecke("cmd1");
    QVERIFY(files::read(INI_Datei).contains("Server=alt ; weg\r\nDatenbank=\r\n[Zugang]"));
}

void frm_ini2Test::nimmtDasLetzteSpeichernZurueck() {
    const QString vorher = files::read(INI_Datei);
    zeige("[Allgemein]");
    tippe(1, "X");
    druecke("cmd1");
    tippe(1, "Y");
    office_->dialogs.answer(Answer::Discard);
    druecke("cmd2");
    QCOMPARE(files::read(INI_Datei), vorher);
    zeige("[Allgemein]");
    QCOMPARE(tabelle()->text(1, 1), "HO");
}

void frm_ini2Test::fragtVorDemSchliessen() {
    zeige("[Allgemein]");
    tabelle()->edit(1, 1);
    QTest::keyClicks(QApplication::focusWidget(), "X"); // still being typed
    office_->dialogs.answer(Answer::Cancel);
    QVERIFY(!fenster_->unload());
    office_->dialogs.answer(Answer::Yes);
    QVERIFY(fenster_->unload());
    QCOMPARE(office_->dialogs.asked(), QStringList({"Ini Datei speichern ?", "Ini Datei speichern ?"}));
    QCOMPARE(INI_Lesen("Allgemein", "Signatur"), "X");
}

REGISTER_TEST(frm_ini2Test)
#include "frm_ini2Test.moc"
