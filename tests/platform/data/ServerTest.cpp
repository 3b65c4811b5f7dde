#include "Test.h"
#include "TestOffice.h"
#include "platform/data/Recordset.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"

/// What the program tells a server, and how it bears its absence: seen by a driver of our own.
class ServerTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cleanup();
    void queuesWriters();
    void countsWhatItInserts();
    void returnsToAServerThatWasAway();
    void tellsWhyChangesWereTakenBack();
    void refusesLettersThatWouldBeLost();
    void keepsSecrets();

private:
    /// What the server has heard since the last call.
    static QStringList heard();
    std::optional<TestOffice> office_;
    std::optional<Connection> server_;
};

void ServerTest::init() {
    office_.emplace();
    files::write("C:\\odbcinst.ini", "[FreeTDS]\r\nDriver=" + QCoreApplication::applicationDirPath()
                                         + "/libserver_driver.so\r\n");
    qputenv("ODBCSYSINI", office_->folder().toUtf8());
    qputenv("SERVER_LOG", files::real("C:\\log").toUtf8());
    qputenv("SERVER_ANSWER", "0");
    server_.emplace(DatabaseAddress{.server = "BUERO", .catalogue = "KMZ"});
    server_->open();
    heard();
}

void ServerTest::cleanup() {
    for (const char* name : {"ODBCSYSINI", "SERVER_LOG", "SERVER_ANSWER", "SERVER_DOWN"})
        qunsetenv(name);
    server_.reset();
    office_.reset();
}

QStringList ServerTest::heard() {
    const QStringList lines = files::read("C:\\log").split(u'\n', Qt::SkipEmptyParts);
    files::write("C:\\log", "");
    return lines;
}

void ServerTest::queuesWriters() {
    {
        Transaction change(*server_);
        server_->execute("Update T set n=1");
        change.commit();
    }
    QStringList lines = heard();
    QVERIFY2(lines.value(1).contains("sp_getapplock @Resource='Plenvo',@LockMode='Exclusive'"),
             qPrintable(lines.join(u'\n')));
    lines.removeAt(1);
    QCOMPARE(lines, QStringList({"Begin Transaction", "Update T set n=1", "Commit Transaction"}));

    qputenv("SERVER_ANSWER", "-1"); // another one is busy for too long
    QVERIFY_THROWS_EXCEPTION(DataError, Transaction{*server_});
    QCOMPARE(heard().last(), "Rollback Transaction");
}

void ServerTest::countsWhatItInserts() {
    for (const int rows : {0, 3}) {
        qputenv("SERVER_ANSWER", QByteArray::number(rows));
        QCOMPARE(server_->execute("Insert into T (n) Select n from U"), rows);
    }
}

void ServerTest::returnsToAServerThatWasAway() {
    qputenv("SERVER_DOWN", "1");
    QVERIFY_THROWS_EXCEPTION(DataError, Recordset(*server_, "Select n from T"));
    QVERIFY_THROWS_EXCEPTION(DataError, Transaction{*server_});
    QVERIFY(server_->isOpen());
    qunsetenv("SERVER_DOWN");
    heard();
    Transaction change(*server_);
    QCOMPARE(heard().first(), "Connect");
}

void ServerTest::tellsWhyChangesWereTakenBack() {
    try {
        Transaction change(*server_);
        qputenv("SERVER_DOWN", "1");
        QVERIFY_THROWS_EXCEPTION(DataError, server_->execute("Update T set n=1"));
        qunsetenv("SERVER_DOWN");
        server_->execute("Update T set n=2"); // must not stand alone
        QFAIL("No error");
    } catch (const DataError& error) {
        QCOMPARE(error.number(), int(DataError::Lost));
        QVERIFY2(error.text().contains("The line is dead"), qPrintable(error.text()));
    }
    QVERIFY(!heard().contains("Update T set n=2"));
}

void ServerTest::keepsSecrets() {
    qputenv("SERVER_DOWN", "1");
    DatabaseAddress address = server_->address();
    address.password = "streng geheim";
    Connection other(address);
    QCOMPARE(other.dialect(), Dialect::SqlServer);
    QVERIFY_THROWS_EXCEPTION(DataError, other.open());
    QVERIFY(!other.isOpen());
    QCOMPARE(other.errors().size(), 2);
    for (const DataError::Entry& entry : other.errors())
        QVERIFY2(!entry.text.contains("geheim") && !entry.text.isEmpty(), qPrintable(entry.text));
}

void ServerTest::refusesLettersThatWouldBeLost() {
    QVERIFY_THROWS_EXCEPTION(DataError, server_->execute("Update T set Ort=N'Łódź'"));
    server_->execute("Update T set Ort='Köln'");
    QCOMPARE(heard().last(), "Update T set Ort='K?ln'");
}

REGISTER_TEST(ServerTest)
#include "ServerTest.moc"
