#pragma once

#include "platform/data/DataError.h"
#include "platform/data/Field.h"
#include "platform/text/Value.h"

#include <memory>
#include <optional>

/// The SQL that a connection understands.
enum class Dialect {
    Embedded,  ///< "MSJET": the embedded database, a file ending in ".MDB"
    SqlServer, ///< "SQL7.0"
};

/// Where a database is: a file, or without one a catalogue on an SQL Server.
struct DatabaseAddress {
    QString file = {};
    QString server = {}; ///< "host", "host,port" or "host\NAME"; "" is this machine
    QString catalogue = {}, user = {}, password = {};
};

/// A connection to the embedded database file or to SQL Server.
///
///     Connection connection({.file = "C:\\Daten\\KMZ.MDB"});
///     connection.open();
///     Transaction transaction(connection);
///     connection.execute("Insert into Artikel (Matchcode) values ('PU-100')");
///     const qint64 id = connection.lastKey();
///     transaction.commit();
///
/// Everything that fails throws a DataError. Statements are built from the literal helpers of the database
/// room, never from raw input.
class Connection {
public:
    Connection();
    explicit Connection(const DatabaseAddress& address);
    ~Connection();
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    /// Makes a new, empty database file; an Error when there is a file already.
    static void createFile(const QString& path);

    /// Only while closed.
    void setAddress(const DatabaseAddress& address);
    const DatabaseAddress& address() const;

    /// Stands before the names of all tables of an embedded database; statements write them without it.
    void setTablePrefix(const QString& prefix);

    /// The file must exist and be a database of ours.
    void open();
    void close(); ///< rolls back what is not committed; a closed connection stays closed
    bool isOpen() const;
    Dialect dialect() const;
    /// Lets the embedded database read statements written for SQL Server: tests run both wordings against it.
    void speak(Dialect dialect);

    /// Seconds until an answer must have come; 0 waits for ever.
    void setConnectTimeout(int seconds);
    void setCommandTimeout(int seconds);
    int commandTimeout() const;

    /// Runs one statement, whole or not at all. The number of rows that it matched; 0 for CREATE and ALTER.
    qint64 execute(const QString& sql);
    /// Runs several, to a server hundreds at a time, and returns the keys that the database gave the rows
    /// of all INSERTs. When one is refused, others may have been carried out: call it within a transaction.
    QList<qint64> executeAll(const QStringList& statements);
    /// Key that the database gave the row of the last INSERT.
    qint64 lastKey() const;

    /// Reads a whole database file: a DamagedFile when something in it is.
    void check() const;
    /// Without locks, as on some network shares, nothing can be stored.
    bool hasLocks() const;
    bool hasTable(const QString& table) const;
    QStringList tables() const;
    /// The table's columns in their order; empty when there is no such table.
    QList<Field> columns(const QString& table) const;
    /// All indexes that have been created, each as "Table.Index".
    QStringList indexes() const;

    /// Writes the open database, packed, into a new file and checks it. Returns the state that it copied.
    unsigned writeCopy(const QString& path) const;
    /// Takes over all that another database file holds, whole or not at all; who else has this one open goes
    /// on with it, and gets no key that one of his rows had. With a state only while the database is still in
    /// it:
    ///
    ///     connection.readCopy(path, connection.writeCopy(path)); // packs it, and loses nobody's work
    void readCopy(const QString& path, std::optional<unsigned> state = {});

private:
    friend class Recordset;
    friend class Transaction;
    struct State;
    std::shared_ptr<State> state_; ///< recordsets look whether it still lives
};

/// What a transaction on a server has to itself: whoever reads a value in order to change it is alone with
/// it. The embedded database knows one lock for all.
enum class Locks {
    All,       ///< first the articles, then the documents
    Articles,  ///< what takes long with them and leaves colleagues' documents alone: imports, prices
    Documents, ///< documents, plannings, payments, addresses: goes on during a colleague's import
};

/// Holds what belongs together: without commit() its end takes everything back. Inside another one it is a
/// savepoint, with the locks of the outer one.
///
///     Transaction import(connection, Locks::Articles);
///     ...
///     import.lockDocuments(); // to delete what none of them uses
///     import.commit();
class Transaction {
public:
    explicit Transaction(Connection& connection, Locks locks = Locks::All);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;
    /// Waits for colleagues who are saving. Only where the articles are locked.
    void lockDocuments();
    void commit();

private:
    Connection& connection_;
    int level_;
    bool open_ = true;
};

/// While it lives, the statements of a long command may take longer than those that a window waits for.
class LongCommand {
public:
    explicit LongCommand(Connection& connection, int seconds = 300)
        : connection_(connection), usual_(connection.commandTimeout()) {
        connection.setCommandTimeout(seconds);
    }
    ~LongCommand() { connection_.setCommandTimeout(usual_); }
    LongCommand(const LongCommand&) = delete;
    LongCommand& operator=(const LongCommand&) = delete;

private:
    Connection& connection_;
    int usual_;
};
