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
    void queuesWriters_data();
    void queuesWriters();
    void repeatsNothingAloneAfterADeadlock();
    void forgetsABeginningWithoutAnAnswer();
    void waitsForColleaguesInALastStep();
    void countsWhatItInserts();
    void sendsManyStatementsInOneTrip();
    void returnsToAServerThatWasAway();
    void tellsWhyChangesWereTakenBack();
    void bearsSilenceForHalfAMinute();
    void knowsNotWhetherItHasSaved();
    void refusesLettersThatWouldBeLost();
    void keepsBackslashesAtLineEnds();
    void keepsSecrets();

private:
    /// What the server has heard since the last call.
    static QStringList heard();
    std::optional<TestOffice> office_;
    std::optional<Connection> server_;
};

void ServerTest::init() {
    office_.emplace();
    const QByteArray folder = QCoreApplication::applicationDirPath().toUtf8();
    files::writeBytes("C:\\odbcinst.ini", "[FreeTDS]\r\nDriver=" + folder + "/libserver_driver.so\r\n");
    qputenv("ODBCSYSINI", office_->folder().toUtf8());
    qputenv("SERVER_LOG", files::real("C:\\log").toUtf8());
    qputenv("SERVER_ANSWER", "0");
    server_.emplace(DatabaseAddress{.server = "BUERO", .catalogue = "KMZ"});
    server_->open();
    heard();
}

void ServerTest::cleanup() {
    for (const char* name : {"ODBCSYSINI", "SERVER_LOG", "SERVER_ANSWER", "SERVER_DOWN", "SERVER_SILENT"})
        qunsetenv(name);
    server_.reset();
    office_.reset();
}

QStringList ServerTest::heard() {
    const QStringList lines = files::read("C:\\log").split(u'\n', Qt::SkipEmptyParts);
    files::write("C:\\log", "");
    return lines;
}

void ServerTest::queuesWriters_data() {
    QTest::addColumn<Locks>("locks");
    QTest::addColumn<QStringList>("names");
    QTest::newRow("all") << Locks::All << QStringList{"Plenvo Artikel", "Plenvo"};
    QTest::newRow("articles") << Locks::Articles << QStringList{"Plenvo Artikel"};
    QTest::newRow("documents") << Locks::Documents << QStringList{"Plenvo"};
}

void ServerTest::queuesWriters() {
    QFETCH(Locks, locks);
    QFETCH(QStringList, names);
    {
        Transaction change(*server_, locks);
        server_->execute("Update T set n=1");
        Transaction inner(*server_); // asks for no more
        inner.commit();
        change.commit();
    }
    QStringList lines = heard();
    QCOMPARE(lines.takeFirst(), "Begin Transaction");
    for (const QString& name : names) {
        const QString line = lines.takeFirst();
        QVERIFY2(line.contains("sp_getapplock @Resource='" + name + "',@LockMode='Exclusive'"),
                 qPrintable(line));
    }
    QCOMPARE(lines, QStringList({"Update T set n=1", "Save Transaction s2", "Commit Transaction"}));

    qputenv("SERVER_ANSWER", "-1"); // another one is busy for too long
    QVERIFY_THROWS_EXCEPTION(DataError, Transaction(*server_, locks));
    QCOMPARE(heard().last(), "Rollback Transaction");
}

void ServerTest::repeatsNothingAloneAfterADeadlock() {
    const auto update = [&](int n) {
        qputenv("SERVER_DEADLOCK", "1");
        server_->execute("Update T set n=" + QString::number(n));
    };
    update(1);
    QCOMPARE(heard(), QStringList({"Update T set n=1", "Update T set n=1"}));
    {
        Transaction change(*server_);
        heard();
        QVERIFY_THROWS_EXCEPTION(DataError, update(2)); // the server takes all back
        qunsetenv("SERVER_DEADLOCK");
        QVERIFY_THROWS_EXCEPTION(DataError, server_->execute("Update T set n=3"));
        QVERIFY_THROWS_EXCEPTION(DataError, change.commit());
    }
    QCOMPARE(heard(), QStringList({"Update T set n=2", "Select @@Trancount"}));
}

void ServerTest::forgetsABeginningWithoutAnAnswer() {
    qputenv("SERVER_LATE", "1");
    QVERIFY_THROWS_EXCEPTION(DataError, Transaction{*server_});
    heard();
    server_->execute("Update T set n=1"); // the server may have begun: this would never be committed
    QCOMPARE(heard().first(), "Connect");
}

void ServerTest::waitsForColleaguesInALastStep() {
    Transaction import(*server_, Locks::Articles);
    heard();
    import.lockDocuments();
    QVERIFY(heard().value(0).contains("@Resource='Plenvo',@LockMode='Exclusive'"));
}

void ServerTest::countsWhatItInserts() {
    for (const int rows : {0, 3}) {
        qputenv("SERVER_ANSWER", QByteArray::number(rows));
        QCOMPARE(server_->execute("Insert into T (n) Select n from U"), rows);
    }
}

void ServerTest::sendsManyStatementsInOneTrip() {
    qputenv("SERVER_ANSWER", "7");
    QCOMPARE(server_->executeAll({"Update T set n=1", "Insert into T (n) values (2)"}), QList<qint64>{7});
    QCOMPARE(heard(),
             QStringList({"Update T set n=1;Insert into T (n) values (2)", ";Select Scope_identity()"}));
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
        QVERIFY2(error.text().endsWith("wurde nicht übernommen."), qPrintable(error.text()));
    }
    QVERIFY(!heard().contains("Update T set n=2"));
}

void ServerTest::bearsSilenceForHalfAMinute() {
    server_->setCommandTimeout(30);
    const auto waited = [&](const auto& work) {
        const Recordset answered(*server_, "Select n from T");
        qputenv("SERVER_SILENT", "1");
        try {
            work();
        } catch (const DataError&) {
        }
        qunsetenv("SERVER_SILENT");
        const QStringList lines = heard().filter("Waited ");
        return lines.size() == 1 ? lines[0].mid(7).toInt() : -1;
    };
    const auto read = [&] { const Recordset rows(*server_, "Select n from T"); };
    QCOMPARE(waited(read), 30);
    const int begin = waited([&] { const Transaction change(*server_); });
    QVERIFY2(begin > 0 && begin <= 30, qPrintable(QString::number(begin)));
    const LongCommand patient(*server_);
    QVERIFY(waited(read) > 30);
}

void ServerTest::knowsNotWhetherItHasSaved() {
    Transaction change(*server_);
    qputenv("SERVER_DOWN", "1");
    try {
        change.commit();
        QFAIL("No error");
    } catch (const DataError& error) {
        QVERIFY(error.number() != DataError::Lost); // that would mean: not
        QVERIFY2(error.text().contains("ob die Änderung gespeichert ist"), qPrintable(error.text()));
    }
}

void ServerTest::keepsBackslashesAtLineEnds() {
    server_->execute("Update T set Pfad='C:\\Baustelle\\\r\nMaier'");
    QCOMPARE(heard(), QStringList({"Update T set Pfad='C:\\Baustelle\\\\\r", "\r", "Maier'"}));
}

void ServerTest::keepsSecrets() {
    qputenv("SERVER_DOWN", "1");
    DatabaseAddress address = server_->address();
    address.password = "streng geheim";
    Connection other(address);
    QCOMPARE(other.dialect(), Dialect::SqlServer);
    try {
        other.open();
        QFAIL("No error");
    } catch (const DataError& error) {
        QCOMPARE(error.entries().size(), 2);
        for (const DataError::Entry& entry : error.entries())
            QVERIFY2(!entry.text.contains("geheim") && !entry.text.isEmpty(), qPrintable(entry.text));
    }
    QVERIFY(!other.isOpen());
}

void ServerTest::refusesLettersThatWouldBeLost() {
    QVERIFY_THROWS_EXCEPTION(DataError, server_->execute("Update T set Ort=N'Łódź'"));
    server_->execute("Update T set Ort='Köln'");
    QCOMPARE(heard().last(), "Update T set Ort='K?ln'");
}

REGISTER_TEST(ServerTest)
#include "ServerTest.moc"
