#include "dbtools/Datenbankdatei.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "database/Datenbankkopien.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Guard.h"

#include <csignal>
#include <sys/resource.h>

class DatenbankdateiTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void savesAndRestores();
    void restoresWhatIsBroken_data();
    void restoresWhatIsBroken();
    void keepsTheLastStates();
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
             "Datenbank wurde in: \rC:\\KMZ.SAV gesichert.");
    buero.run("Insert into Adressen (Suchname) values ('Otto')");
    const QString schluss = buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes});
    QCOMPARE(buero.namen(), "Lindt/");
    QCOMPARE(DB_Zugang, 2);

    // Whoever restored by mistake, and once more to be sure, finds the state before it.
    buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes});
    QCOMPARE(schluss, "Datenbank wurde wiederhergestellt\r\rDer Stand davor liegt in: \rC:\\"
                          + buero.staende().value(0));
    files::copy("C:\\" + buero.staende().value(0), "C:\\KMZ.SAV");
    buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes});
    QCOMPARE(buero.namen(), "Lindt/Otto/");

    QCOMPARE(buero.ausfuehren(Datenbank_sichern, {Answer::Ok, Answer::Yes}),
             "Datenbank wurde in: \rC:\\KMZ.SAV gesichert.");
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
    schaden(datei);
    datei.close();
    const QByteArrayList vorher =
        datei.exists() ? QByteArrayList{files::readBytes("C:\\KMZ.MDB")} : QByteArrayList();
    files::write("C:\\KMZ.MDB-journal", "alte Seiten"); // of a program that was killed

    oDatenbank->Ado_Login(true);
    QVERIFY(buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes})
                .startsWith("Datenbank wurde wiederhergestellt"));
    QCOMPARE(DB_Zugang, 2);
    oDatenbank->checkopen();
    kollege.execute("Insert into Adressen (Suchname) values ('Otto')");
    QCOMPARE(buero.namen(), "Lindt/Otto/");
    QVERIFY(!files::fileExists("C:\\KMZ.MDB-journal"));
    QByteArrayList aufbewahrt;
    for (const QString& stand : files::list("C:\\", "KMZ *.SAV"))
        aufbewahrt << files::readBytes("C:\\" + stand);
    QCOMPARE(aufbewahrt, vorher);
}

void DatenbankdateiTest::keepsTheLastStates() {
    const Buero buero;
    files::write("C:\\KMZ vor dem Umbau.SAV", "des Benutzers");
    QStringList alle;
    for (int i = 0; i < 12; ++i)
        alle << files::nameOf(Stand_aufbewahren());
    QCOMPARE(buero.staende(), alle.last(10) << "KMZ vor dem Umbau.SAV");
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
