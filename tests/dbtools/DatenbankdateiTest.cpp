#include "dbtools/Datenbankdatei.h"

#include "FailingDisk.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "database/Datenbankkopien.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Guard.h"
#include "platform/text/Dates.h"

#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

class DatenbankdateiTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void savesAndRestores();
    void restoresWhatIsBroken_data();
    void restoresWhatIsBroken();
    void keepsTheLastStates();
    void goesOnWithoutAMachineThatFailed();
    void packsWhileColleaguesHaveItOpen();
    void keepsEverythingWhenTheDiskIsFull();
    void changesNothingWhenDeclined();
};

struct Buero : WorkingOffice {
    Buero() : WorkingOffice(Dialect::Embedded) { run("Insert into Adressen (Suchname) values ('Lindt')"); }
    QString namen() const { return rows("Select Suchname from Adressen"); }
    static QStringList staende() { return files::list("C:\\", "KMZ *"); }
    /// The command as the menu runs it; the last thing that it says.
    template<class Befehl>
    QString ausfuehren(Befehl befehl, const QList<Answer>& antworten) {
        for (const Answer antwort : antworten)
            dialogs.answer(antwort);
        guarded(befehl);
        return dialogs.asked().value(antworten.size());
    }
};

void DatenbankdateiTest::savesAndRestores() {
    Buero buero;
    QCOMPARE(buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok}),
             "Es existiert keine Sicherungsdatei für die Datenbank!");
    QCOMPARE(buero.ausfuehren(Datenbank_sichern, {Answer::Ok}),
             "Datenbank wurde in: \r" + files::real("KMZ.SAV") + " gesichert.");
    buero.run("Insert into Adressen (Suchname) values ('Otto')");
    const QString schluss = buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes});
    QCOMPARE(buero.namen(), "Lindt/");
    QCOMPARE(DB_Zugang, 2);

    // Whoever restored by mistake, and once more to be sure, finds the state before it.
    buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes});
    QCOMPARE(schluss, "Datenbank wurde wiederhergestellt\r\rDer Stand davor liegt in: \r"
                          + files::real(buero.staende().value(0)));
    files::copy("C:\\" + buero.staende().value(0), "C:\\KMZ.SAV");
    buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes});
    QCOMPARE(buero.namen(), "Lindt/Otto/");

    QCOMPARE(buero.ausfuehren(Datenbank_sichern, {Answer::Ok, Answer::Yes}),
             "Datenbank wurde in: \r" + files::real("KMZ.SAV") + " gesichert.");
    const auto abgelehnt = [&] {
        return buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes})
                   .startsWith("Datenbank wurde nicht wiederhergestellt!")
               && buero.namen() == "Lindt/Otto/";
    };
    buero.run("Update db_version set Version=99"); // a later program's
    buero.ausfuehren(Datenbank_sichern, {Answer::Ok, Answer::Yes});
    buero.run("Update db_version set Version=5");
    QVERIFY(abgelehnt());
    files::write("C:\\KMZ.SAV", "kein Büro");
    QVERIFY(abgelehnt());
}

using Schaden = std::function<void(QFile&)>;

/// Dies just before its change would hold: the journal that takes it back stays.
static void killedWhileSaving() {
    if (fork() == 0) {
        const FailingDisk killed(
            "unlink", +[](const char*) { return raise(SIGKILL); });
        Connection cn(oDatenbank->cn.address());
        cn.open();
        cn.execute("Insert into Adressen (Suchname) values ('Kranz')");
        _exit(0);
    }
    wait(nullptr);
}

void DatenbankdateiTest::restoresWhatIsBroken_data() {
    QTest::addColumn<Schaden>("schaden");
    const auto ueberschrieben = [](qint64 ab) {
        return [ab](QFile& datei) { datei.seek(ab), datei.write(QByteArray(60'000, 'x')); };
    };
    QTest::newRow("missing") << Schaden([](QFile& datei) { datei.remove(); });
    QTest::newRow("empty") << Schaden([](QFile& datei) { datei.resize(0); });
    QTest::newRow("cut off") << Schaden([](QFile& datei) { datei.resize(datei.size() / 2); });
    QTest::newRow("header gone") << Schaden(ueberschrieben(0));
    QTest::newRow("damaged inside") << Schaden(ueberschrieben(100'000));
    QTest::newRow("index wrong") << Schaden([](QFile& datei) { // which a copy takes over without a word
        datei.seek(datei.readAll().indexOf("Lindt")), datei.write("Kranz");
    });
    QTest::newRow("empty, killed") << Schaden([](QFile& datei) { killedWhileSaving(), datei.resize(0); });
    QTest::newRow("missing, killed") << Schaden([](QFile& datei) { killedWhileSaving(), datei.remove(); });
}

void DatenbankdateiTest::restoresWhatIsBroken() {
    QFETCH(const Schaden, schaden);
    Buero buero;
    buero.ausfuehren(Datenbank_sichern, {Answer::Ok});
    Connection kollege(oDatenbank->cn.address());
    kollege.open();
    oDatenbank->closeall();
    QFile datei(buero.folder() + "/KMZ.MDB");
    QVERIFY(datei.open(QIODevice::ReadWrite));
    const auto rechte =
        QFile::ReadOwner | QFile::WriteOwner | QFile::ReadUser | QFile::WriteUser | QFile::ReadGroup;
    datei.setPermissions(rechte);
    schaden(datei);
    datei.close();
    const QByteArrayList vorher =
        datei.exists() ? QByteArrayList{files::readBytes("C:\\KMZ.MDB")} : QByteArrayList();
    if (!files::fileExists("C:\\KMZ.MDB-journal"))
        files::write("C:\\KMZ.MDB-journal", "alte Seiten");

    oDatenbank->Ado_Login(true);
    QVERIFY(buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes})
                .startsWith("Datenbank wurde wiederhergestellt"));
    QCOMPARE(DB_Zugang, 2);
    oDatenbank->checkopen();
    kollege.execute("Insert into Adressen (Suchname) values ('Otto')");
    QCOMPARE(buero.namen(), "Lindt/Otto/");
    QVERIFY(!files::fileExists("C:\\KMZ.MDB-journal"));
    if (!vorher.isEmpty())
        QCOMPARE(QFile::permissions(datei.fileName()), rechte);
    QByteArrayList aufbewahrt;
    for (const QString& stand : files::list("C:\\", "KMZ *.SAV"))
        aufbewahrt << files::readBytes("C:\\" + stand);
    QCOMPARE(aufbewahrt, vorher);
}

void DatenbankdateiTest::keepsTheLastStates() {
    const Buero buero;
    const QStringList eigene = {"KMZ 2020-03-07 14.05.33 vor dem Umbau.SAV", "KMZ 2020-03-07 14.05.33.zip",
                                "KMZ vor dem Umbau.SAV"};
    for (const QString& datei : eigene)
        files::write("C:\\" + datei, "des Benutzers");
    const auto wiederherstellen = qScopeGuard([] { text::fixNow({}); });
    QStringList alle;
    for (int i = 0; i < 14; ++i) { // the clock is wrong for a while, and two come in one second
        text::fixNow(text::dateTime(i == 1 ? 2099 : i == 13 ? 1980 : 2026, 3, 7, 14, 5, i / 2));
        alle << files::nameOf(Stand_aufbewahren());
    }
    QCOMPARE(alle[1], "KMZ 2099-03-07 14.05.00.SAV");
    QCOMPARE(alle[13], "KMZ 1980-03-07 14.05.06.SAV");
    QStringList geblieben = alle.last(10) + eigene;
    geblieben.sort();
    QCOMPARE(buero.staende(), geblieben);
}

void DatenbankdateiTest::goesOnWithoutAMachineThatFailed() {
    Buero buero;
    buero.ausfuehren(Datenbank_sichern, {Answer::Ok});
    for (const char* gesperrt : {"4711\nplenvo\nBUERO2\n", ""}) { // its name may not have come through
        for (const char* rest : {"KMZ.4711.NEU", "KMZ.4711.NEU-journal"})
            files::write(QString("C:\\") + rest, "halb");
        files::write("C:\\KMZ.LCK", gesperrt);
        QFile sperre(buero.folder() + "/KMZ.LCK");
        QVERIFY(sperre.open(QIODevice::ReadWrite));
        sperre.setFileTime(QDateTime::currentDateTime().addSecs(-600), QFileDevice::FileModificationTime);
        sperre.close();
        const QList<Answer> ersetzen = {Answer::Ok, Answer::Yes};
        QVERIFY(buero.ausfuehren(Datenbank_sichern, ersetzen + QList{Answer::No})
                    .contains("wurde nicht gesichert"));
        QCOMPARE(buero.ausfuehren(Datenbank_sichern, ersetzen + QList{Answer::Yes}),
                 "Datenbank wurde in: \r" + files::real("KMZ.SAV") + " gesichert.");
        QCOMPARE(files::list("C:\\", "KMZ.*").join(u' '), "KMZ.MDB KMZ.SAV");
    }
}

[[noreturn]] static void dauernd_speichern() noexcept {
    Connection cn(oDatenbank->cn.address());
    cn.open();
    for (int i = 1;; ++i) {
        cn.execute("Update Adressen set Nummer=" + QString::number(i));
        QTest::qSleep(10);
    }
}

void DatenbankdateiTest::packsWhileColleaguesHaveItOpen() {
    Buero buero;
    Connection kollege(oDatenbank->cn.address());
    kollege.open();
    buero.run("Create table Ballast (B_id counter Constraint [PK_B] Primary Key, Wert TEXT (50))");
    for (int i = 0; i < 14; ++i)
        buero.run(i == 0 ? "Insert into Ballast (Wert) values ('sehr viel davon')"
                         : "Insert into Ballast (Wert) select Wert from Ballast");
    buero.run("Drop table Ballast");
    const auto groesse = [&] { return QFileInfo(buero.folder() + "/KMZ.MDB").size(); };
    const qint64 vorher = groesse();
    QCOMPARE(buero.ausfuehren(Datenbank_komprimieren, {Answer::Ok}),
             "Datenbank wurde komprimiert/repariert.");
    QVERIFY(groesse() < vorher);
    kollege.execute("Insert into Adressen (Suchname) values ('Otto')");
    QCOMPARE(buero.namen(), "Lindt/Otto/");

    // Whoever goes on saving loses nothing: then it isn't packed.
    buero.run("Update Adressen set Nummer=0");
    const pid_t anderer = fork();
    QVERIFY(anderer >= 0);
    if (anderer == 0)
        dauernd_speichern();
    const auto beenden = qScopeGuard([&] { kill(anderer, SIGKILL), waitpid(anderer, nullptr, 0); });
    const auto stand = [&] { return buero.number("Select max(Nummer) from Adressen"); };
    constexpr int geduld = 60'000; // on a busy machine he may not get a turn for a while
    QTRY_VERIFY_WITH_TIMEOUT(stand() > 0, geduld);
    const qint64 davor = stand();
    QString ergebnis;
    for (const QDeadlineTimer ende(geduld); !ergebnis.contains("nicht") && !ende.hasExpired();)
        ergebnis = buero.ausfuehren(Datenbank_komprimieren, {Answer::Ok});
    const qint64 danach = stand();
    QVERIFY2(ergebnis.contains("wird gerade gearbeitet"), qPrintable(ergebnis));
    QVERIFY(danach > davor);
}

void DatenbankdateiTest::keepsEverythingWhenTheDiskIsFull() {
    Buero buero;
    buero.ausfuehren(Datenbank_sichern, {Answer::Ok});
    buero.run("Insert into Adressen (Suchname) values ('Otto')");
    const QByteArray sicherung = files::readBytes("C:\\KMZ.SAV");

    rlimit sonst;
    getrlimit(RLIMIT_FSIZE, &sonst);
    const auto signal = ::signal(SIGXFSZ, SIG_IGN);
    const rlimit voll = {.rlim_cur = rlim_t(sicherung.size()) / 2, .rlim_max = sonst.rlim_max};
    setrlimit(RLIMIT_FSIZE, &voll);
    const QString gesichert = buero.ausfuehren(Datenbank_sichern, {Answer::Ok, Answer::Yes}),
                  komprimiert = buero.ausfuehren(Datenbank_komprimieren, {Answer::Ok}),
                  wiederhergestellt = buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes});
    setrlimit(RLIMIT_FSIZE, &sonst);
    ::signal(SIGXFSZ, signal);

    QVERIFY2(gesichert.startsWith("Datenbank wurde nicht gesichert!"), qPrintable(gesichert));
    QVERIFY2(komprimiert.startsWith("Datenbank wurde nicht komprimiert!"), qPrintable(komprimiert));
    QVERIFY2(wiederhergestellt.startsWith("Datenbank wurde nicht wiederhergestellt!"),
             qPrintable(wiederhergestellt));
    QCOMPARE(files::readBytes("C:\\KMZ.SAV"), sicherung);
    QCOMPARE(buero.namen(), "Lindt/Otto/");
    QCOMPARE(files::list("C:\\", "KMZ.*").join(u' '), "KMZ.MDB KMZ.SAV");
}

void DatenbankdateiTest::changesNothingWhenDeclined() {
    Buero buero;
    buero.ausfuehren(Datenbank_sichern, {Answer::Ok});
    const QByteArray sicherung = files::readBytes("C:\\KMZ.SAV");
    buero.run("Insert into Adressen (Suchname) values ('Otto')");
    for (const auto befehl : {Datenbank_komprimieren, Datenbank_sichern, Datenbank_wiederherstellen})
        QCOMPARE(buero.ausfuehren(befehl, {Answer::Cancel}), "");
    QCOMPARE(buero.ausfuehren(Datenbank_sichern, {Answer::Ok, Answer::No}),
             "Datenbank wurde nicht gesichert!");
    QCOMPARE(buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::No}),
             "Datenbank wurde nicht wiederhergestellt!");
    QCOMPARE(files::readBytes("C:\\KMZ.SAV"), sicherung);
    QCOMPARE(buero.namen(), "Lindt/Otto/");
}

REGISTER_TEST(DatenbankdateiTest)
#include "DatenbankdateiTest.moc"
