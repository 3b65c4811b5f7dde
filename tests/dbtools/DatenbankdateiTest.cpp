#include "dbtools/Datenbankdatei.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"
#include "platform/forms/Guard.h"

#include <csignal>
#include <sys/resource.h>

class DatenbankdateiTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void savesAndRestores();
    void restoresWhatCannotBeOpened();
    void packsWhileColleaguesHaveItOpen();
    void keepsEverythingWhenTheDiskIsFull();
    void changesNothingWhenDeclined();
};

struct Buero : WorkingOffice {
    Buero() : WorkingOffice(Dialect::Embedded) { run("Insert into Adressen (Suchname) values ('Lindt')"); }
    QString namen() const { return rows("Select Suchname from Adressen"); }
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
    QCOMPARE(buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes}),
             "Datenbank wurde wiederhergestellt");
    QCOMPARE(buero.namen(), "Lindt/");
    QCOMPARE(DB_Zugang, 2);

    // Whoever restored by mistake finds the state before it.
    files::copy("C:\\KMZ.$$$", "C:\\KMZ.SAV");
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

void DatenbankdateiTest::restoresWhatCannotBeOpened() {
    Buero buero;
    buero.ausfuehren(Datenbank_sichern, {Answer::Ok});
    oDatenbank->closeall();
    files::remove("C:\\KMZ.MDB");
    oDatenbank->Ado_Login(true);
    QCOMPARE(oDatenbank->ok, 0);
    QCOMPARE(buero.ausfuehren(Datenbank_wiederherstellen, {Answer::Ok, Answer::Yes}),
             "Datenbank wurde wiederhergestellt");
    QCOMPARE(DB_Zugang, 2);
    oDatenbank->checkopen();
    QCOMPARE(buero.namen(), "Lindt/");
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
