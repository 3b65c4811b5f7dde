/*
 * Carries out the program's SQL on an SQLite file and copies whole databases out and in. A
 * statement goes through the SqlCompiler, which gives a plan and its values; run() or read() then
 * hands each SQL text to a Running, which binds, steps and resets it. Two clocks limit the
 * waiting: deadline_ for a running statement, patience_ for a foreign lock, both set from
 * timeout_. Transactions count by level: 1 is a real one, deeper ones are savepoints. Prepared
 * statements are kept for reuse and must be finalized before the database is closed.
 */
#include "platform/data/EmbeddedProvider.h"

#include "platform/data/SqlEngine.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"

#include <QFile>
#include <QFileInfo>
#include <QRandomGenerator>
#include <QThread>

#include <unistd.h>

namespace {

constexpr int lockPatience = 10; ///< seconds that a user can be kept waiting for another workstation
// When this many are kept, the next new one empties the whole store.
constexpr int mostPrepared = 500;
constexpr int longestPrepared = 10000; ///< lists of thousands of ids come once and never again

[[noreturn]] void cannotOpen(const QString& text) {
    throw DataError(DataError::Locked, text);
}

// Says what a file is that SQLite does not know. Only such a file may be read here: closing one that is in
// use would release the locks of every connection of this program.
QString strangeFile(const QString& path) {
    QFile file(files::real(path));
    // The mark begins at byte 4 and has 15 characters, so 32 bytes are enough. A file that cannot
    // be opened gives no bytes and gets the general message.
    const QByteArray beginning = file.open(QIODevice::ReadOnly) ? file.read(32) : QByteArray();
    if (beginning.mid(4, 15) == "Standard Jet DB" || beginning.mid(4, 15) == "Standard ACE DB")
        return QString("Die Datei \"%1\" ist eine Access-Datenbank. Sie muss erst in eine Datenbank dieses "
                       "Programms übertragen werden.")
            .arg(path);
    return QString("Die Datei \"%1\" ist keine Datenbank dieses Programms.").arg(path);
}

} // namespace

/// A prepared statement with its values; free for the next use, and without locks, when this ends.
class EmbeddedProvider::Running {
public:
    Running(EmbeddedProvider& provider, const QByteArray& sql, const QList<Value>& parameters)
        : provider_(provider), kept_(sql.size() <= longestPrepared),
          statement_(kept_ ? provider.prepared(sql) : engine::prepare(provider.database_, sql)) {
        // Surplus values are ignored, and a parameter without a value stays NULL.
        const int count = qMin(sqlite3_bind_parameter_count(statement_), int(parameters.size()));
        for (int i = 0; i < count; ++i)
            bind(i + 1, parameters[i]);
        // With a time-out of 0 the deadline stays at Forever.
        if (provider.timeout_)
            provider.deadline_ = QDeadlineTimer(qint64(provider.timeout_) * 1000);
    }
    ~Running() {
        // Resetting ends the reading, which outside a transaction gives the lock back. A reset
        // alone keeps the old values, so they are cleared for the next user of a kept statement.
        sqlite3_reset(statement_);
        sqlite3_clear_bindings(statement_);
        if (!kept_)
            sqlite3_finalize(statement_);
        // Otherwise an expired deadline would also interrupt what runs without a Running, such as
        // the sqlite3_exec calls.
        provider_.deadline_ = QDeadlineTimer(QDeadlineTimer::Forever);
    }
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;

    bool next() { return engine::step(provider_.database_, statement_); }
    sqlite3_stmt* statement() const { return statement_; }

    // The kind of the stored cell decides first, then the type of the column: a whole 3 in a
    // Double column is added as 3.0, and a text in a Date column as a date.
    void readRow(Rows& rows, const std::vector<FieldType>& types) const {
        for (int column = 0; column < int(types.size()); ++column) {
            const FieldType type = types[column];
            switch (sqlite3_column_type(statement_, column)) {
            case SQLITE_NULL:
                rows.addNull();
                break;
            case SQLITE_INTEGER:
                if (type == FieldType::Double || type == FieldType::Single)
                    rows.add(sqlite3_column_double(statement_, column));
                else
                    rows.add(qint64(sqlite3_column_int64(statement_, column)));
                break;
            case SQLITE_FLOAT:
                rows.add(sqlite3_column_double(statement_, column));
                break;
            default: {
                const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
                // Asked after the text, so that it is the length of the UTF-8 form just made.
                const int size = sqlite3_column_bytes(statement_, column);
                if (type == FieldType::Date || type == FieldType::DateStamp)
                    rows.addDate(text, size);
                else
                    rows.addText(text, size);
            }
            }
        }
    }

private:
    // A value of none of these kinds is left unbound, which SQLite takes as NULL.
    void bind(int index, const Value& value) {
        if (const auto* whole = std::get_if<qint64>(&value.data())) {
            sqlite3_bind_int64(statement_, index, *whole);
        } else if (const auto* number = std::get_if<double>(&value.data())) {
            sqlite3_bind_double(statement_, index, *number);
        } else if (const auto* date = std::get_if<QDateTime>(&value.data())) {
            bindText(index, toStoredDate(*date));
        } else if (const auto* text = std::get_if<QString>(&value.data())) {
            bindText(index, *text);
        }
    }
    void bindText(int index, const QString& text) {
        // The length is in bytes, two for each UTF-16 unit. SQLITE_TRANSIENT makes SQLite copy the
        // text, which may be a temporary that is gone before the first step.
        sqlite3_bind_text16(statement_, index, text.utf16(), int(text.size() * 2), SQLITE_TRANSIENT);
    }

    EmbeddedProvider& provider_;
    // Must stay declared before statement_, whose initializer reads it.
    bool kept_;
    sqlite3_stmt* statement_;
};

EmbeddedProvider::EmbeddedProvider(const QString& path, int connectTimeout) {
    const QString file = files::real(path);
    if (!QFileInfo(file).isFile())
        cannotOpen(QString("Die Datenbank \"%1\" wurde nicht gefunden.").arg(path));
    if (QFileInfo(file).size() == 0) // SQLite would take it for a new database
        throw DamagedFile(strangeFile(path));
    try {
        database_ = engine::open(path, SQLITE_OPEN_READWRITE);
        // Also limits the waiting for locks during the statements below, until setTimeout() gives
        // another value.
        timeout_ = connectTimeout;
        sqlite3_busy_handler(
            database_,
            [](void* self, int attempt) { return int(static_cast<EmbeddedProvider*>(self)->wait(attempt)); },
            this);
        // SQLite asks about every 10000 steps of its virtual machine; an answer other than 0
        // interrupts the statement.
        sqlite3_progress_handler(
            database_, 10000,
            [](void* self) { return int(static_cast<EmbeddedProvider*>(self)->deadline_.hasExpired()); },
            this);
        // Opening alone does not read the contents; this first query shows whether the file is a
        // database at all.
        const int readable =
            sqlite3_exec(database_, "SELECT 1 FROM sqlite_schema", nullptr, nullptr, nullptr);
        if (readable == SQLITE_NOTADB && engine::isDamaged(database_))
            throw DamagedFile(strangeFile(path));
        if (readable != SQLITE_OK)
            engine::fail(database_);
        // What a commit has answered for stays, whatever happens to the machine. With the journal in a file
        // of its own that ends with each change, the database is always this one file.
        run("PRAGMA journal_mode=DELETE");
        // EXTRA also syncs the directory after the journal is deleted, so that a power cut cannot
        // bring the journal back and undo the commit.
        run("PRAGMA synchronous=EXTRA");
        run("PRAGMA temp_store=MEMORY");
        // A negative size counts in KiB: 65536 of them are 64 MiB.
        run("PRAGMA cache_size=-65536");
        compiler_ = std::make_unique<SqlCompiler>(database_);
    } catch (...) {
        // No destructor runs for an object whose constructor throws, so the handle must be closed
        // here.
        closeFile();
        throw;
    }
}

EmbeddedProvider::~EmbeddedProvider() {
    closeFile();
}

void EmbeddedProvider::forgetPrepared() {
    for (sqlite3_stmt* statement : std::as_const(prepared_))
        sqlite3_finalize(statement);
    prepared_.clear();
}

// Statements and compiler go before the handle they work on. Closing a null handle does nothing,
// so this also serves when opening failed.
void EmbeddedProvider::closeFile() {
    forgetPrepared();
    compiler_.reset();
    sqlite3_close_v2(database_);
    database_ = nullptr;
}

void EmbeddedProvider::createFile(const QString& path) {
    const QString real = files::real(path);
    QFile file(real);
    // NewOnly fails for a file that exists, so an existing database is never overwritten, even if
    // it appears at the last moment.
    if (!file.open(QIODevice::WriteOnly | QIODevice::NewOnly))
        cannotOpen(QFileInfo::exists(real) ? QString("Die Datei \"%1\" gibt es schon.").arg(path)
                                           : QString("Die Datenbank \"%1\" kann nicht angelegt werden: %2")
                                                 .arg(path, file.errorString()));
    file.close();
    sqlite3* database = nullptr;
    // Over a network each page is a way there and back: few and large ones.
    const char* layout = "PRAGMA page_size=16384; PRAGMA user_version=1";
    // The page size is fixed by the first write, here that of user_version, so it must be set
    // before it.
    const bool written =
        sqlite3_open_v2(QFile::encodeName(real).constData(), &database, SQLITE_OPEN_READWRITE, nullptr)
            == SQLITE_OK
        && sqlite3_exec(database, layout, nullptr, nullptr, nullptr) == SQLITE_OK;
    sqlite3_close_v2(database);
    if (!written) {
        file.remove();
        cannotOpen(QString("Die Datenbank \"%1\" kann nicht angelegt werden.").arg(path));
    }
}

// SQLite's own waiting sleeps up to 100 ms at a time, so that busy neighbours may never let one in.
bool EmbeddedProvider::wait(int attempt) {
    // SQLite counts the attempts for one lock from 0, and the first starts the clock: a time-out
    // of 3 gives 3 seconds, 30 gives 10, and 0 gives 10 too.
    if (attempt == 0)
        patience_.setRemainingTime(qint64(1000) * (timeout_ ? qMin(timeout_, lockPatience) : lockPatience));
    // Between 0.2 and 1.2 ms, at random, so that two who wait do not keep in step.
    QThread::usleep(200 + QRandomGenerator::global()->bounded(1000));
    return !patience_.hasExpired();
}

// The statement stays the property of prepared_. As a full store is emptied here, no Running may
// still use a kept statement when another one is asked for.
sqlite3_stmt* EmbeddedProvider::prepared(const QByteArray& sql) {
    if (const auto found = prepared_.constFind(sql); found != prepared_.constEnd())
        return *found;
    if (prepared_.size() >= mostPrepared)
        forgetPrepared();
    sqlite3_stmt* statement = engine::prepare(database_, sql);
    // The key gets bytes of its own, since `sql` may be a mere view made by fromRawData.
    prepared_.insert(QByteArray(sql.constData(), sql.size()), statement);
    return statement;
}

qint64 EmbeddedProvider::run(const QByteArray& sql, const QList<Value>& parameters) {
    Running running(*this, sql, parameters);
    while (running.next()) {
    }
    return sqlite3_changes64(database_);
}

// Without joined rows the statements run one after another and the count of the last is returned.
// Otherwise they run once for each joined row and the counts are added up. The columns of the row
// follow the parameters: with 2 parameters and 3 columns, the row fills ?3 to ?5.
qint64 EmbeddedProvider::run(const SqlPlan& plan, const QList<Value>& parameters) {
    if (plan.joinedRows.isEmpty()) {
        qint64 matched = 0;
        for (const QByteArray& sql : plan.sql)
            matched = run(sql, parameters);
        return matched;
    }
    Rows joined;
    {
        // All rows are fetched and the query is reset before the first change, so the changes
        // cannot disturb what is still being read.
        Running running(*this, plan.joinedRows, parameters);
        const std::vector<FieldType> types(sqlite3_column_count(running.statement()), FieldType::Text);
        joined.clear(int(types.size()));
        while (running.next())
            running.readRow(joined, types);
    }
    qint64 matched = 0;
    QList<Value> values = parameters;
    for (int row = 0; row < joined.count(); ++row) {
        // Cuts off the values of the row before.
        values.resize(parameters.size());
        for (int column = 0; column < joined.columns(); ++column)
            values << joined.value(row, column);
        for (const QByteArray& sql : plan.sql)
            matched += run(sql, values);
    }
    return matched;
}

qint64 EmbeddedProvider::execute(const QString& sql) {
    QList<Value> parameters;
    const SqlPlan& plan = compiler_->compile(sql, dialect_, parameters);
    // Copied, since compile() is called again below and `plan` is not read after that.
    const SqlPlan::Kind kind = plan.kind;
    if (kind == SqlPlan::Insert)
        lastKey_ = 0;
    qint64 matched = 0;
    if (plan.sql.size() == 1 && plan.joinedRows.isEmpty()) {
        matched = run(plan.sql[0], parameters);
    } else {
        // Within a transaction this is a savepoint with the highest possible number, out of the
        // way of the levels that callers use. Several statements thus hold together or not at all.
        const int level = inTransaction() ? std::numeric_limits<int>::max() : 1;
        begin(level, Locks::All);
        try {
            // Once more, since another workstation may have changed the tables until now.
            matched = run(compiler_->compile(sql, dialect_, parameters), parameters);
            commit(level);
        } catch (...) {
            rollBack(level);
            throw;
        }
    }
    // An insert that added no row keeps 0; SQLite would still report the key of an earlier one.
    if (kind == SqlPlan::Insert && matched)
        lastKey_ = sqlite3_last_insert_rowid(database_);
    // SQLite's count is left over from the last change when a statement is no insert, update or
    // delete, so it means nothing for these two kinds.
    return kind == SqlPlan::Define || kind == SqlPlan::Query ? 0 : matched;
}

void EmbeddedProvider::read(const QString& sql, Result& result) {
    QList<Value> parameters;
    const SqlPlan& plan = compiler_->compile(sql, dialect_, parameters);
    if (plan.kind != SqlPlan::Query)
        throw DataError(DataError::Syntax, "Die Anweisung liefert keine Datensätze.");
    result.columns = plan.columns;
    std::vector<FieldType> types;
    for (const Field& field : plan.columns)
        types.push_back(field.type);
    result.rows.clear(int(types.size()));
    Running running(*this, plan.sql[0], parameters);
    while (running.next())
        running.readRow(result.rows, types);
}

void EmbeddedProvider::begin(int level, Locks) {
    // The right to write is taken at once: two who had both only read could not go on to write.
    run(level == 1 ? QByteArray("BEGIN IMMEDIATE") : "SAVEPOINT s" + QByteArray::number(level), {});
}

void EmbeddedProvider::commit(int level) {
    run(level == 1 ? QByteArray("COMMIT") : "RELEASE s" + QByteArray::number(level), {});
}

// SQLite ends a transaction by itself after some errors, such as a full disk; a ROLLBACK would
// then fail and hide the first error.
void EmbeddedProvider::rollBack(int level) {
    if (!inTransaction())
        return;
    if (level == 1) {
        run("ROLLBACK");
    } else {
        run("ROLLBACK TO s" + QByteArray::number(level), {});
        // ROLLBACK TO undoes the changes but leaves the savepoint standing; the release removes
        // it.
        commit(level);
    }
}

bool EmbeddedProvider::inTransaction() {
    return !sqlite3_get_autocommit(database_);
}

bool EmbeddedProvider::answers() {
    // Stays 0, for not moved, if SQLite cannot tell.
    int moved = 0;
    sqlite3_file_control(database_, "main", SQLITE_FCNTL_HAS_MOVED, &moved);
    return !moved;
}

void EmbeddedProvider::check() {
    if (engine::isDamaged(database_))
        throw engine::damaged(database_);
}

bool EmbeddedProvider::hasLocks() {
    return engine::hasLocks(database_);
}

// A number that changes with the contents; two of them can be compared only on the same
// connection. writeCopy() returns it and readCopy() compares it.
unsigned EmbeddedProvider::state() const {
    unsigned state = 0;
    sqlite3_file_control(database_, "main", SQLITE_FCNTL_DATA_VERSION, &state);
    return state;
}

namespace {

/// Another database file, open to be read. One that is damaged is refused.
class Copy {
public:
    explicit Copy(const QString& path) {
        if (!files::fileExists(path) || QFileInfo(files::real(path)).size() == 0)
            cannotOpen(QString("Die Datenbank \"%1\" wurde nicht gefunden.").arg(path));
        try {
            database = engine::open(path, SQLITE_OPEN_READONLY);
            engine::extend(database);
            // Ends at the first fault; a sound file gives the single row "ok".
            engine::Rows check(database, "PRAGMA integrity_check(1)");
            if (!check.next() || check.text(0) != "ok")
                throw engine::damaged(database);
        } catch (const DataError& error) { // no fault of the open database
            // The destructor does not run after a throw in here. `check` has already gone, and the
            // new error is a plain DataError, so damage of the other file is not taken for damage
            // of this one.
            sqlite3_close_v2(database);
            cannotOpen(error.text());
        }
    }
    ~Copy() { sqlite3_close_v2(database); }
    Copy(const Copy&) = delete;
    Copy& operator=(const Copy&) = delete;

    sqlite3* database = nullptr;
};

} // namespace

// The new file is made empty first, which VACUUM INTO accepts, then filled, synced to the disk and
// checked. After a failure it is removed. The result is the state that was copied, for a later
// readCopy().
unsigned EmbeddedProvider::writeCopy(const QString& path) {
    const QString real = files::real(path);
    if (QFileInfo::exists(real))
        cannotOpen(QString("Die Datei \"%1\" gibt es schon.").arg(path));
    try {
        files::createLike(files::pathText(QFile::decodeName(sqlite3_db_filename(database_, "main"))), path);
    } catch (const Error& error) {
        cannotOpen(error.text());
    }
    QFile copy(real);
    // Copying may take longer than a command, so there is no deadline meanwhile; a lock is still
    // waited for up to lockPatience. Each way out restores the time-out.
    const auto restore = qScopeGuard([this, usual = std::exchange(timeout_, 0)] { timeout_ = usual; });
    try {
        run("VACUUM INTO ?1", {real});
        // Taken before another statement can see newer contents.
        const unsigned copied = state();
        // ReadWrite opens the file without cutting off its contents.
        if (!copy.open(QIODevice::ReadWrite) || fsync(copy.handle()) != 0)
            cannotOpen(
                QString("Die Datei \"%1\" kann nicht geschrieben werden: %2").arg(path, copy.errorString()));
        copy.close();
        try {
            const Copy sound(path);
        } catch (const DataError&) {
            check(); // SQLite copies some damage without a word
            throw;
        }
        return copied;
    } catch (...) {
        copy.remove();
        throw;
    }
}

/// The highest key that each table has ever given. Of a damaged database it tells what is left.
QHash<QString, qint64> EmbeddedProvider::givenKeys() const {
    QHash<QString, qint64> keys;
    const auto add = [](void* into, int, char** values, char**) {
        static_cast<QHash<QString, qint64>*>(into)->insert(QString::fromUtf8(values[0]),
                                                           QByteArray(values[1]).toLongLong());
        return 0;
    };
    // The result is not tested: without the table the map is empty, and after an error the rows
    // read so far remain.
    sqlite3_exec(database_, "SELECT name,seq FROM sqlite_sequence", add, &keys, nullptr);
    return keys;
}

void EmbeddedProvider::keepKeys(const QHash<QString, qint64>& keys) {
    begin(1, Locks::All);
    try {
        // Only higher keys are carried over. If 120 was given and the copy knows 100, the entry
        // becomes 120 and the next key is 121. A table without entry counts as 0.
        const QHash<QString, qint64> now = givenKeys();
        for (const auto& [table, key] : keys.asKeyValueRange())
            if (key > now.value(table)) {
                run("DELETE FROM sqlite_sequence WHERE name=?1", {table});
                // Selecting from the schema adds nothing for a table that the copy does not have.
                run("INSERT INTO sqlite_sequence SELECT name,?2 FROM sqlite_schema WHERE type='table' AND "
                    "name=?1",
                    {table, key});
            }
        commit(1);
    } catch (...) {
        rollBack(1);
        throw;
    }
}

// Replaces the contents of the open database by those of the file at `path`, but keeps the count
// of given keys. With a `state`, it refuses if the database has changed since then.
void EmbeddedProvider::readCopy(const QString& path, std::optional<unsigned> state) {
    forgetPrepared();
    // Checked in full before any lock is taken, so the others can work on meanwhile.
    const Copy copy(path);
    // From here on nobody else can change it, until the keys have been told. In this order: a connection that
    // keeps its locks would keep one while it waits, and a colleague could not end his saving.
    run("BEGIN EXCLUSIVE");
    run("PRAGMA locking_mode=EXCLUSIVE");
    auto release = qScopeGuard([this] {
        // The mode alone frees nothing: SQLite gives the lock back at the next access, hence the
        // small query.
        sqlite3_exec(database_, "PRAGMA locking_mode=NORMAL; SELECT 1 FROM sqlite_schema", nullptr, nullptr,
                     nullptr);
    });
    const bool changed = state && *state != this->state();
    const QHash<QString, qint64> keys = givenKeys();
    // The transfer needs a database without open transaction. The exclusive mode keeps the lock
    // beyond its end.
    rollBack(1);
    if (changed)
        cannotOpen("An der Datenbank wird gerade gearbeitet.");
    forgetPrepared();
    sqlite3_backup* transfer = sqlite3_backup_init(database_, "main", copy.database, "main");
    if (!transfer)
        engine::fail(database_);
    // -1 copies all pages in one go.
    sqlite3_backup_step(transfer, -1);
    if (sqlite3_backup_finish(transfer) != SQLITE_OK) // takes an unfinished one back
        engine::fail(database_);
    // That transaction is the one in keepKeys(), so nobody can insert a row between the transfer
    // and the raising of the keys.
    run("PRAGMA locking_mode=NORMAL"); // as soon as the next transaction has ended
    release.dismiss();
    keepKeys(keys);
}
