#include "FailingDisk.h"
#include "Test.h"
#include "TestOffice.h"
#include "platform/data/KeyedQuery.h"
#include "platform/data/OdbcProvider.h"
#include "platform/data/Recordset.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"

#include <QSemaphore>
#include <QtEndian>

#include <csignal>
#include <future>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

class ConnectionTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void refusesWhatIsNoDatabase_data();
    void refusesWhatIsNoDatabase();
    void countsMatchedRows();
    void statementsRunWholeOrNotAtAll();
    void takesBackWhatIsNotCommitted();
    void endsStatementsThatTakeTooLong();
    void sharesTheFile();
    void keepsEverythingWhenKilled();
    void writesCopies();
    void takesCopiesOver();
    void takesNothingOverInPart();
    void tellsDamageFromAFailingShare();
    void opensNoForeignJournal();
    void knowsNotWhetherItHasSaved();
    void knowsWhichTextsAreWritten();
    void reportsServersWithoutSecrets();
    void tellsNoServerThePasswordInPlainText();
};

/// What the database reports of `work`; empty when it succeeds.
template<class Work>
static QList<DataError::Entry> errors(Work work) {
    try {
        work();
        return {};
    } catch (const DataError& error) {
        return error.entries();
    }
}
/// The number of the DataError that `work` throws; 0 for none.
template<class Work>
static int failure(Work work) {
    const QList<DataError::Entry> all = errors(work);
    return all.isEmpty() ? 0 : all[0].number;
}

static int count(Connection& connection, const QString& table) {
    return int(Recordset(connection, "Select * from " + table).rowCount());
}

static Connection& withTable(TestOffice& office) {
    Connection& connection = office.database();
    connection.execute("Create table Artikel (Artikel_id counter Constraint [PK_Artikel] Primary Key)");
    connection.execute("Alter table Artikel add column Matchcode TEXT (10)");
    connection.execute("Alter table Artikel add column VK LONG");
    return connection;
}

void ConnectionTest::refusesWhatIsNoDatabase_data() {
    QTest::addColumn<QByteArray>("content");
    QTest::addColumn<QString>("says");
    QTest::newRow("missing") << QByteArray() << "nicht gefunden";
    QTest::newRow("empty") << QByteArray("") << "keine Datenbank";
    QTest::newRow("text") << QByteArray("[Allgemein]\r\n").repeated(100) << "keine Datenbank";
    QTest::newRow("old office") << QByteArray("\0\1\0\0Standard Jet DB\0", 20) + QByteArray(4096, 'x')
                                << "Access-Datenbank";
}

void ConnectionTest::refusesWhatIsNoDatabase() {
    QFETCH(QByteArray, content);
    QFETCH(QString, says);
    const TestOffice office;
    const QString path = "C:\\alt.mdb";
    if (!content.isNull())
        files::writeBytes(path, content);
    Connection connection({.file = path});
    const QList<DataError::Entry> reported = errors([&] { connection.open(); });
    QVERIFY(!connection.isOpen());
    QCOMPARE(reported.size(), 1);
    QCOMPARE(reported[0].number, int(DataError::Locked));
    QVERIFY2(reported[0].text.contains(says), qPrintable(reported[0].text));
    QCOMPARE(files::fileExists(path), !content.isNull());
    QCOMPARE(failure([&] { connection.execute("Select 1"); }), int(DataError::NotOpen));
}

void ConnectionTest::countsMatchedRows() {
    TestOffice office;
    Connection& connection = withTable(office);
    QCOMPARE(connection.execute("Insert into Artikel (Matchcode,VK) values ('A',1)"), 1);
    QCOMPARE(connection.lastKey(), 1);
    connection.execute("Insert into Artikel (Matchcode,VK) values ('B',1)");
    QCOMPARE(connection.lastKey(), 2);
    QCOMPARE(connection.execute("Update Artikel set VK=VK"), 2);
    QCOMPARE(connection.execute("Create table T (id counter Constraint [PK_T] Primary Key)"), 0);
    QCOMPARE(connection.execute("Insert into Artikel (Matchcode) select Matchcode from Artikel where VK=5"),
             0);
    QCOMPARE(connection.lastKey(), 0);
    QCOMPARE(connection.execute("Delete from Artikel"), 2);
}

void ConnectionTest::statementsRunWholeOrNotAtAll() {
    TestOffice office;
    Connection& connection = withTable(office);
    connection.execute("Insert into Artikel (Matchcode,VK) values ('kurz',1)");
    connection.execute("Insert into Artikel (Matchcode,VK) values ('zu lang',1)");
    const QString join = "Update Artikel as A inner join Artikel as B on A.Artikel_id=B.Artikel_id "
                         "set A.VK=5, A.Matchcode=B.Matchcode+' und';";
    QCOMPARE(connection.execute("Update Artikel as A, Artikel as B set A.VK=A.VK+B.VK"), 4);
    QCOMPARE(Recordset(connection, "Select VK from Artikel").allText(), "3\r3\r");
    connection.execute("Update Artikel set VK=1");

    connection.execute("Update Artikel set Matchcode='zu langer' where Artikel_id=2");
    const QList<DataError::Entry> reported = errors([&] { connection.execute(join); });
    QCOMPARE(reported.size(), 1);
    QCOMPARE(reported[0].number, int(DataError::Refused));
    QCOMPARE(Recordset(connection, "Select Matchcode,VK from Artikel").allText(), "kurz\t1\rzu langer\t1\r");
}

void ConnectionTest::takesBackWhatIsNotCommitted() {
    TestOffice office;
    Connection& connection = withTable(office);
    const auto insert = [&](const QString& name) {
        connection.execute("Insert into Artikel (Matchcode) values ('" + name + "')");
    };
    {
        Transaction outer(connection);
        insert("A");
        {
            const Transaction inner(connection);
            insert("B");
        }
        {
            Transaction inner(connection);
            insert("C");
            inner.commit();
        }
        QVERIFY(failure([&] { insert("viel zu lang"); })); // ends nothing but itself
        outer.commit();
    }
    {
        const Transaction forgotten(connection);
        insert("D");
    }
    QCOMPARE(Recordset(connection, "Select Matchcode from Artikel").allText(), "A\rC\r");
    {
        const Transaction cut(connection);
        insert("E");
        connection.close();
    }
    connection.open();
    QCOMPARE(count(connection, "Artikel"), 2);
}

void ConnectionTest::endsStatementsThatTakeTooLong() {
    TestOffice office;
    Connection& connection = withTable(office);
    for (int i = 0; i < 3; ++i)
        connection.execute("Insert into Artikel (VK) values (1)");
    for (int i = 0; i < 6; ++i)
        connection.execute("Insert into Artikel (VK) select VK from Artikel");
    connection.setCommandTimeout(1);
    const QString all = "Artikel as A, Artikel as B, Artikel as C, Artikel as D, Artikel as E";
    QCOMPARE(failure([&] { Recordset(connection, "Select count(*) as n from " + all); }),
             int(DataError::Timeout));
    QCOMPARE(count(connection, "Artikel"), 192);
    {
        Transaction transaction(connection);
        connection.execute("Insert into Artikel (VK) values (2)");
        QCOMPARE(
            failure([&] { connection.execute("Insert into Artikel (VK) select sum(A.VK) from " + all); }),
            int(DataError::Timeout));
        // The database has taken back everything: what follows must not stand alone.
        QCOMPARE(failure([&] { connection.execute("Insert into Artikel (VK) values (3)"); }),
                 int(DataError::Lost));
        QCOMPARE(failure([&] { transaction.commit(); }), int(DataError::Lost));
    }
    QCOMPARE(count(connection, "Artikel"), 192);
}

void ConnectionTest::sharesTheFile() {
    TestOffice office;
    Connection& mine = withTable(office);
    Connection other(mine.address());
    other.open();
    other.setCommandTimeout(1);
    const QString insert = "Insert into Artikel (VK) values (1)";

    const Recordset rows(other, "Select * from Artikel"); // holds no lock
    {
        Transaction transaction(mine);
        mine.execute(insert);
        QCOMPARE(count(other, "Artikel"), 0);
        QCOMPARE(failure([&] { const Transaction second(other); }), int(DataError::Locked));
        transaction.commit();
    }
    other.execute(insert);
    QCOMPARE(count(mine, "Artikel"), 2);
}

// Each transaction moves money between two accounts; the pipe says when it is committed.
[[noreturn]] static void moveMoney(const DatabaseAddress& address, int pipe) {
    Connection connection(address);
    connection.open();
    for (;;) {
        Transaction transaction(connection);
        connection.execute("Update Konto set Betrag=Betrag-1 where id=1");
        connection.execute("Update Konto set Betrag=Betrag+1 where id=2");
        transaction.commit();
        if (write(pipe, "x", 1) != 1)
            _exit(1);
    }
}

void ConnectionTest::keepsEverythingWhenKilled() {
    const TestOffice office;
    const QString path = "C:\\Konto.mdb";
    Connection::createFile(path);
    const DatabaseAddress address{.file = path};
    int moved = 0;
    for (int round = 0; round < 10; ++round) {
        {
            Connection connection(address);
            connection.open();
            if (round == 0) {
                connection.execute("Create table Konto (id counter Constraint [PK_Konto] Primary Key)");
                connection.execute("Alter table Konto add column Betrag LONG");
                connection.execute("Insert into Konto (Betrag) values (0)");
                connection.execute("Insert into Konto (Betrag) values (0)");
            }
        }
        int ends[2];
        QCOMPARE(pipe(ends), 0);
        const pid_t child = fork();
        if (child == 0)
            moveMoney(address, ends[1]);
        ::close(ends[1]);
        char one;
        for (int i = 0; i < 5 + round * 3; ++i)
            moved += int(read(ends[0], &one, 1));
        QTest::qSleep(round % 3);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(ends[0], &one, 1) == 1)
            ++moved;
        ::close(ends[0]);

        Connection connection(address);
        connection.open();
        Recordset konto(connection, "Select Betrag from Konto order by id");
        const qint64 first = konto.value(0, 0).whole(), second = konto.value(1, 0).whole();
        QCOMPARE(first, -second);
        // The last commit may not have been told.
        QVERIFY2(second == moved || second == moved + 1,
                 qPrintable(QString("%1 of %2").arg(second).arg(moved)));
        moved = int(second);
    }
}

void ConnectionTest::writesCopies() {
    TestOffice office;
    Connection& connection = withTable(office);
    connection.execute("Insert into Artikel (Matchcode) values ('PU')");
    QFile::setPermissions(office.folder() + "/test.mdb", QFile::ReadOwner | QFile::WriteOwner);
    const QString path = "C:\\Sicherung\\test.mdb";
    QVERIFY(failure([&] { connection.writeCopy(path); })); // no such folder
    files::makeFolder("C:\\Sicherung");
    connection.writeCopy(path);
    QCOMPARE(failure([&] { connection.writeCopy(path); }), int(DataError::Locked));
    QCOMPARE(QFile::permissions(files::real(path)), QFile::permissions(office.folder() + "/test.mdb"));
    Connection copy({.file = path});
    copy.open();
    copy.execute("Insert into Artikel (Matchcode) values ('pu')");
    QCOMPARE(copy.lastKey(), 2);
    QCOMPARE(count(copy, "Artikel where Matchcode='PU'"), 2);
}

void ConnectionTest::takesCopiesOver() {
    TestOffice office;
    Connection& connection = withTable(office);
    connection.execute("Insert into Artikel (Matchcode) values ('PU')");
    connection.setCommandTimeout(1);
    Connection colleague(connection.address());
    colleague.open();
    QCOMPARE(count(colleague, "Artikel"), 1);
    const unsigned copied = connection.writeCopy("C:\\kopie.mdb");
    const auto takeOver = [&](std::optional<unsigned> state = {}) {
        return failure([&] { connection.readCopy("C:\\kopie.mdb", state); });
    };

    // Whoever writes meanwhile loses nothing.
    {
        Transaction busy(colleague);
        colleague.execute("Insert into Artikel (Matchcode) values ('WT')");
        QCOMPARE(takeOver(copied), int(DataError::Locked));
        busy.commit();
    }
    QCOMPARE(takeOver(copied), int(DataError::Locked));
    QCOMPARE(count(connection, "Artikel"), 2);
    {
        connection.setCommandTimeout(10);
        QSemaphore begun;
        const auto saving = std::async(std::launch::async, [&] {
            Transaction change(colleague);
            colleague.execute("Update Artikel set VK=1");
            begun.release();
            QTest::qSleep(100);
            change.commit();
        });
        begun.acquire();
        QCOMPARE(takeOver(), 0); // when he has ended
    }

    // The colleague goes on with what was taken over, and with its tables.
    colleague.execute("Create table Neu (N_id counter Constraint [PK_N] Primary Key, Wert integer)");
    QCOMPARE(takeOver(), 0);
    QCOMPARE(count(colleague, "Artikel"), 1);
    QVERIFY(!colleague.hasTable("Neu"));
    colleague.execute("Insert into Artikel (Matchcode) values ('AR')");
    QCOMPARE(colleague.lastKey(), 3); // a window may still show the article that had 2
    QCOMPARE(count(connection, "Artikel where Matchcode='AR'"), 1);

    // Packed
    for (int i = 0; i < 12; ++i)
        connection.execute("Insert into Artikel (Matchcode) select Matchcode from Artikel");
    connection.execute("Delete from Artikel where Artikel_id>1");
    const auto size = [&](const char* name) { return QFileInfo(office.folder() + "/" + name).size(); };
    const qint64 before = size("test.mdb");
    connection.readCopy("C:\\klein.mdb", connection.writeCopy("C:\\klein.mdb"));
    QVERIFY(size("test.mdb") < before);
    QCOMPARE(count(colleague, "Artikel"), 1);
}

/// A full disk, here as a limit on the size of files, leaves the old state.
void ConnectionTest::takesNothingOverInPart() {
    TestOffice office;
    Connection& connection = withTable(office);
    connection.writeCopy("C:\\leer.mdb");
    for (int i = 0; i < 15; ++i)
        connection.execute(i == 0 ? "Insert into Artikel (Matchcode) values ('PU-200')"
                                  : "Insert into Artikel (Matchcode) select Matchcode from Artikel");
    connection.writeCopy("C:\\voll.mdb");
    connection.readCopy("C:\\leer.mdb");
    connection.execute("Insert into Artikel (Matchcode) values ('PU')");

    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    const auto signal = ::signal(SIGXFSZ, SIG_IGN);
    const rlimit full = {.rlim_cur = rlim_t(1) << 17, .rlim_max = usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    const int refused = failure([&] { connection.readCopy("C:\\voll.mdb"); });
    setrlimit(RLIMIT_FSIZE, &usual);
    ::signal(SIGXFSZ, signal);
    QCOMPARE(refused, int(DataError::Locked));
    QCOMPARE(count(connection, "Artikel"), 1);

    QFile damaged(office.folder() + "/voll.mdb");
    QVERIFY(damaged.open(QIODevice::ReadWrite));
    damaged.seek(100'000);
    damaged.write(QByteArray(50'000, 'x'));
    damaged.close();
    QCOMPARE(failure([&] { connection.readCopy("C:\\voll.mdb"); }), int(DataError::Locked));
    QCOMPARE(count(connection, "Artikel"), 1);
}

void ConnectionTest::tellsDamageFromAFailingShare() {
    TestOffice office;
    Connection& connection = withTable(office);
    connection.execute("Insert into Artikel (Matchcode) values ('PU')");
    Connection colleague(connection.address());
    colleague.setConnectTimeout(1);
    const auto opening = [&] {
        const QList<DataError::Entry> reported = errors([&] { colleague.open(); });
        colleague.close();
        return reported.isEmpty() ? QString() : reported[0].text;
    };
    QString said;
    {
        const FailingDisk locks(
            "fcntl", +[](int, int, void*) { return errno = ENOLCK, -1; });
        said = opening();
    }
    QVERIFY2(said.contains("Dateisperren"), qPrintable(said));
    {
        const UnreadableDisk reads;
        said = opening();
    }
    QVERIFY2(said.endsWith("antwortet nicht richtig."), qPrintable(said));
    { // nonsense, but only once
        static bool answered;
        answered = false;
        const FailingDisk reads(
            "pread64", +[](int file, void* into, size_t size, off_t at) {
                const ssize_t read = pread(file, into, size, at);
                if (!std::exchange(answered, true))
                    memset(into, 'x', size);
                return read;
            });
        QCOMPARE(opening(), "");
    }
}

void ConnectionTest::opensNoForeignJournal() {
    TestOffice office;
    withTable(office).close();
    const QByteArray victim = files::real("C:\\Plenvo.ini").toUtf8();
    files::write("C:\\Plenvo.ini", "[Allgemein]");
    QByteArray journal = QByteArray::fromHex("d9d505f920a163d7") + QByteArray(504, '\0');
    const auto number = [](quint32 value) {
        const quint32 stored = qToBigEndian(value);
        return QByteArray(reinterpret_cast<const char*>(&stored), 4);
    };
    quint32 sum = 0;
    for (const char c : victim)
        sum += quint32(c);
    journal += QByteArray(4, '\xff') + victim + number(quint32(victim.size())) + number(sum)
               + QByteArray::fromHex("d9d505f920a163d7");
    files::writeBytes("C:\\test.mdb-journal", journal);
    const QList<DataError::Entry> reported = errors([&] { office.database().open(); });
    QVERIFY(files::fileExists("C:\\Plenvo.ini"));
    QVERIFY(reported.size() == 1 && reported[0].text.contains("test.mdb-journal"));
}

void ConnectionTest::knowsNotWhetherItHasSaved() {
    TestOffice office;
    Connection& connection = withTable(office);
    for (const bool stored : {false, true}) {
        {
            Transaction change(connection);
            connection.execute("Insert into Artikel (VK) values (1)");
            const LostCommit share(stored);
            QVERIFY_THROWS_EXCEPTION(CommitInDoubt, change.commit());
        }
        QCOMPARE(count(connection, "Artikel"), int(stored));
        connection.execute("Delete from Artikel");
    }
}

void ConnectionTest::knowsWhichTextsAreWritten() {
    const auto written = [](const QString& sql) {
        QStringList texts;
        for (const WrittenText& one : writtenTexts(sql))
            texts << one.table + u'.' + one.column + u'=' + one.text;
        return texts.join(u'|');
    };
    QCOMPARE(written("Insert into Adressen (Nummer,Ort) values (5,N'Łódź')"), "Adressen.Ort=Łódź");
    QCOMPARE(written("Update Adressen set Ort=N'Ł''a',Nummer=Nummer+1,LKZ='PL' where Ort=N'Łódź'"),
             "Adressen.Ort=Ł'a|Adressen.LKZ=PL");
}

void ConnectionTest::reportsServersWithoutSecrets() {
    const QString driver = OdbcProvider::driverText({.server = "B", .catalogue = "KMZ", .password = "a;b}c"});
    QVERIFY2(driver.contains("PWD={a;b}c};") && driver.contains("Encryption={require};"), qPrintable(driver));
    const std::pair<const char*, const char*> servers[] = {
        {"BUERO", "Server={BUERO};Port={1433};"},
        {"127.0.0.1, 9", "Server={127.0.0.1};Port={9};"},
        {"(local)", "Server={localhost};Port={1433};"},
        {".\\SQLEXPRESS", "Server={localhost\\SQLEXPRESS};Database"},
        {"BUERO\\NAME,9", "Server={BUERO};Port={9};"},
    };
    for (const auto& [source, wanted] : servers) {
        const QString text = OdbcProvider::driverText({.server = source});
        QVERIFY2(text.contains(wanted), qPrintable(text));
    }
    // The driver's own quoting cannot carry this; it must not become another setting.
    QVERIFY(failure([&] { OdbcProvider::driverText({.password = "};Server={x"}); }));
}

void ConnectionTest::tellsNoServerThePasswordInPlainText() {
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address = {
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    auto* any = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    QVERIFY(bind(server, any, size) == 0 && listen(server, 1) == 0 && getsockname(server, any, &size) == 0);
    const timeval patience = {.tv_sec = 60, .tv_usec = 0};
    setsockopt(server, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    const pid_t child = fork(); // the driver stays loaded
    if (child == 0) {
        Connection connection({.server = QString("127.0.0.1,%1").arg(ntohs(address.sin_port)),
                               .catalogue = "KMZ",
                               .user = "Otto",
                               .password = "geheim"});
        connection.setConnectTimeout(60);
        const QList<DataError::Entry> reported = errors([&] { connection.open(); });
        _exit(reported.value(0).text.contains("abgebrochen, vielleicht weil") ? 0 : 1);
    }
    const int client = accept(server, nullptr, nullptr);
    char heard[4096];
    const QByteArray plain = QByteArray::fromHex("0401001a00000100" // greets, and knows no encryption
                                                 "00000b0006"
                                                 "0100110001"
                                                 "ff"
                                                 "0f0010000000"
                                                 "02");
    QVERIFY(read(client, heard, sizeof heard) > 0 && write(client, plain, size_t(plain.size())) > 0);
    QCOMPARE(read(client, heard, sizeof heard), 0);
    int told = -1;
    waitpid(child, &told, 0);
    QCOMPARE(told, 0);
    ::close(client);
    ::close(server);
}

REGISTER_TEST(ConnectionTest)
#include "ConnectionTest.moc"
