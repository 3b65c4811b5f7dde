#include "start/Plenvo_start.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "shell/UI_Modul.h"
#include "start/DB_login.h"
#include "start/Sitzungsende.h"

#include <QDesktopServices>

#include <csignal>

class Plenvo_startTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cleanup();
    void meldetFehlendeEinstellungen();
    void oeffnetDieArbeitsdatenbank();
    void fuehrtMitPfeilenDurchDieKnoepfe();
    void bleibtOhneDatenbankBenutzbar();
    void bleibtBeiDerGewaehltenDatenbank();
    void bleibtOffenWennEinFensterBleibt();
    void fragtVorDemAbmelden();

public:
    Q_INVOKABLE void ordner(const QUrl& url) { geoeffnet_ = QDir::cleanPath(url.toLocalFile()); }

private:
    void starten() {
        QVERIFY(INI_Pfad_setzen(office_->folder() + "/Plenvo.ini"));
        fenster_ = new Plenvo_start;
        fenster_->starten();
    }
    QString status() const { return findControl<StatusLine>(fenster_, "StatusBar1")->text(1); }

    std::unique_ptr<WorkingOffice> office_;
    QPointer<Plenvo_start> fenster_;
    QString geoeffnet_;
};

void Plenvo_startTest::init() {
    office_ = std::make_unique<WorkingOffice>();
    geoeffnet_.clear();
    QDesktopServices::setUrlHandler("file", this, "ordner");
}

void Plenvo_startTest::cleanup() {
    if (fenster_)
        fenster_->unload();
    QDesktopServices::unsetUrlHandler("file");
    office_.reset();
}

void Plenvo_startTest::meldetFehlendeEinstellungen() {
    QVERIFY(!INI_Pfad_setzen("/nirgends/Mein Büro.ini"));
    QVERIFY(!INI_Pfad_setzen("  "));
    QCOMPARE(office_->dialogs.asked(),
             QStringList({"File: '/nirgends/Mein Büro.ini' nicht gefunden!\r"
                          "Überprüfen Sie bitte die Aufrufbedingungen des Programms.",
                          "File: '" + QApplication::applicationFilePath() + ".INI' nicht gefunden!\r"
                              + "Überprüfen Sie bitte die Aufrufbedingungen des Programms."}));
}

void Plenvo_startTest::oeffnetDieArbeitsdatenbank() {
    starten();
    QCOMPARE(status(), "Login: C:\\KMZ.MDB");
    auto* unterlagen = findControl<QPushButton>(fenster_, "auswahl_cmd", 5);
    unterlagen->click();
    QCOMPARE(geoeffnet_, office_->folder() + "/Unterlagen");
    einstellungen.Pfad_Unterlagen = "C:\\Fehlt\\";
    unterlagen->click();
    QCOMPARE(geoeffnet_, office_->folder());
    QCOMPARE(office_->dialogs.asked(), QStringList());
}

void Plenvo_startTest::fuehrtMitPfeilenDurchDieKnoepfe() {
    starten();
    QVERIFY(QTest::qWaitForWindowActive(fenster_));
    auto* knopf = findControl<QPushButton>(fenster_, "Umschalt_cmd", 2);
    knopf->setFocus();
    const auto bei = [&](Qt::Key taste) {
        QTest::keyClick(QApplication::focusWidget(), taste);
        return QApplication::focusWidget()->pos() - knopf->pos();
    };
    const QPoint darunter = bei(Qt::Key_Down);
    QVERIFY(darunter.x() == 0 && darunter.y() > 0);
    QVERIFY(bei(Qt::Key_Right).x() > 0);
    QCOMPARE(bei(Qt::Key_Left), darunter);
    QCOMPARE(bei(Qt::Key_Up), QPoint());
    QCOMPARE(bei(Qt::Key_Up), QPoint());
}

void Plenvo_startTest::bleibtOhneDatenbankBenutzbar() {
    oDatenbank.reset();
    files::move("C:\\KMZ.MDB", "C:\\weg");
    starten();
    QCOMPARE(status(), "Login gescheitert!");
    QCOMPARE(office_->dialogs.asked().size(), 1);
    for (const auto& [knopf, index] : {std::pair("auswahl_cmd", 5), {"Umschalt_cmd", 2}}) {
        findControl<QPushButton>(fenster_, knopf, index)->click();
        QCOMPARE(office_->dialogs.asked(), QStringList("Sie besitzen keinen Zugang zur Arbeitsdatenbank!"));
    }
    QCOMPARE(geoeffnet_, "");
    files::move("C:\\weg", "C:\\KMZ.MDB");
    findControl<QPushButton>(fenster_, "auswahl_cmd", 5)->click();
    QCOMPARE(status(), "Login: C:\\KMZ.MDB");
    QVERIFY(!geoeffnet_.isEmpty());
}

/// One that does not fit is tried again; nobody works in the office's own without having chosen it.
void Plenvo_startTest::bleibtBeiDerGewaehltenDatenbank() {
    starten();
    files::copy("C:\\KMZ.MDB", "C:\\Andere.mdb");
    Connection andere({.file = "C:\\Andere.mdb"});
    andere.open();
    andere.execute("Update db_version set Version=99");
    auto* wahl = new DB_login;
    findControl<TextBox>(wahl, "tx_Datenbank")->setText("C:\\Andere.mdb");
    findControl<QPushButton>(wahl, "Command1")->click();
    findControl<QPushButton>(wahl, "Command2")->click();
    QCOMPARE(status(), "Login gescheitert!");
    auto* unterlagen = findControl<QPushButton>(fenster_, "auswahl_cmd", 5);
    unterlagen->click();
    QVERIFY(office_->dialogs.asked().last().endsWith("Gewählt ist: C:\\Andere.mdb"));
    andere.execute("Update db_version set Version=5");
    unterlagen->click();
    QCOMPARE(status(), "Login: C:\\Andere.mdb");
}

void Plenvo_startTest::bleibtOffenWennEinFensterBleibt() {
    struct Ungespeichert : Window {
        Ungespeichert() : Window("Vorgang_edit") {}
        Closing mayClose() override { return gespeichert ? Closing::Close : Closing::Stay; }
        bool gespeichert = false;
    };
    starten();
    auto* vorgang = new Ungespeichert;
    Fenster_Vorgang = vorgang;
    Fenster_Kunden = new Window("Kunden_alle");
    QVERIFY(!fenster_->unload());
    QVERIFY(!Fenster_Kunden && Fenster_Vorgang);
    oDatenbank->checkopen();
    QVERIFY(oDatenbank->cn.isOpen());
    vorgang->gespeichert = true;
    QVERIFY(fenster_->unload());
}

void Plenvo_startTest::fragtVorDemAbmelden() {
    struct Angebot : Window {
        Angebot() : Window("Vorgang_edit") {}
        Closing mayClose() override { return ++gefragt, einverstanden ? Closing::Close : Closing::Stay; }
        int gefragt = 0;
        bool einverstanden = false;
    };
    starten();
    std::signal(SIGINT, SIG_IGN);
    std::signal(SIGHUP, SIG_DFL);
    Sitzungsende_beachten(fenster_);
    const auto zurueck = qScopeGuard([] {
        for (const int signal : {SIGTERM, SIGHUP})
            std::signal(signal, SIG_DFL);
    });
    QVERIFY(std::signal(SIGINT, SIG_DFL) == SIG_IGN); // whoever started it so means it
    auto* angebot = new Angebot;
    Fenster_Vorgang = angebot;
    angebot->open();
    std::raise(SIGHUP); // its terminal is closed
    QTRY_COMPARE(angebot->gefragt, 1);
    angebot->gefragt = 0;
    std::raise(SIGTERM);
    repaintNow(); // a command that is at work ends first
    QCOMPARE(angebot->gefragt, 0);
    QTRY_COMPARE(angebot->gefragt, 1);

    // Who agrees stays until the program is ended, and isn't asked again unless he goes on working.
    angebot->einverstanden = true;
    QVERIFY(Window::askAll(fenster_));
    QVERIFY(Fenster_Vorgang && angebot->isVisible());
    QTest::keyClick(angebot, Qt::Key_X);
    QVERIFY(Window::askAll(fenster_));
    QCOMPARE(angebot->gefragt, 3);
    QVERIFY(fenster_->unload());
    QCOMPARE(angebot->gefragt, 3);
}

REGISTER_TEST(Plenvo_startTest)
#include "Plenvo_startTest.moc"
