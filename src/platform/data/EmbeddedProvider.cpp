#include "platform/data/EmbeddedProvider.h"

#include "platform/files/Paths.h"

#include <QFile>
#include <QFileInfo>

#include <sqlite3.h>
#include <unistd.h>

namespace {

constexpr int lockPatience = 10; ///< seconds that a user can be kept waiting for another workstation
constexpr int mostPrepared = 500;

[[noreturn]] void cannotOpen(const QString& text) {
    throw DataError(DataError::Locked, text);
}

// Says what a file is that SQLite does not know. Only such a file may be read here: closing one that is in
// use would release the locks of every connection of this program.
QString strangeFile(const QString& path) {
    QFile file(files::real(path));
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
        : provider_(provider), statement_(provider.prepared(sql)) {
        const int count = qMin(sqlite3_bind_parameter_count(statement_), int(parameters.size()));
        for (int i = 0; i < count; ++i)
            bind(i + 1, parameters[i]);
        if (provider.timeout_)
            provider.deadline_ = QDeadlineTimer(provider.timeout_ * 1000);
    }
    ~Running() {
        sqlite3_reset(statement_);
        sqlite3_clear_bindings(statement_);
        provider_.deadline_ = QDeadlineTimer(QDeadlineTimer::Forever);
    }
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;

    bool next() {
        const int code = sqlite3_step(statement_);
        if (code != SQLITE_ROW && code != SQLITE_DONE)
            provider_.fail(code);
        return code == SQLITE_ROW;
    }
    sqlite3_stmt* statement() const { return statement_; }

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
        sqlite3_bind_text16(statement_, index, text.utf16(), int(text.size() * 2), SQLITE_TRANSIENT);
    }

    EmbeddedProvider& provider_;
    sqlite3_stmt* statement_;
};

EmbeddedProvider::EmbeddedProvider(const QString& path, int connectTimeout) : path_(path) {
    const QString file = files::real(path);
    if (!QFileInfo(file).isFile())
        cannotOpen(QString("Die Datenbank \"%1\" wurde nicht gefunden.").arg(path));
    if (QFileInfo(file).size() == 0) // SQLite would take it for a new database
        cannotOpen(strangeFile(path));
    try {
        if (sqlite3_open_v2(QFile::encodeName(file).constData(), &database_, SQLITE_OPEN_READWRITE, nullptr)
            != SQLITE_OK)
            cannotOpen(
                QString("Die Datenbank \"%1\" kann nicht geöffnet werden: Der Zugriff wurde verweigert.")
                    .arg(path));
        sqlite3_extended_result_codes(database_, 1);
        sqlite3_busy_timeout(database_,
                             1000 * (connectTimeout ? qMin(connectTimeout, lockPatience) : lockPatience));
        sqlite3_progress_handler(
            database_, 10000,
            [](void* self) { return int(static_cast<EmbeddedProvider*>(self)->deadline_.hasExpired()); },
            this);
        // What a commit has answered for stays, whatever happens to the machine. With the journal in a file
        // of its own that ends with each change, the database is always this one file.
        run("PRAGMA journal_mode=DELETE");
        run("PRAGMA synchronous=EXTRA");
        run("PRAGMA temp_store=MEMORY");
        run("PRAGMA cache_size=-65536");
        run("SELECT count(*) FROM sqlite_schema");
        compiler_ = std::make_unique<SqlCompiler>(database_);
    } catch (...) {
        closeFile();
        throw;
    }
}

EmbeddedProvider::~EmbeddedProvider() {
    closeFile();
}

void EmbeddedProvider::closeFile() {
    for (sqlite3_stmt* statement : std::as_const(prepared_))
        sqlite3_finalize(statement);
    prepared_.clear();
    compiler_.reset();
    sqlite3_close_v2(database_);
    database_ = nullptr;
}

void EmbeddedProvider::createFile(const QString& path) {
    const QString real = files::real(path);
    QFile file(real);
    if (!file.open(QIODevice::WriteOnly | QIODevice::NewOnly))
        cannotOpen(QFileInfo::exists(real) ? QString("Die Datei \"%1\" gibt es schon.").arg(path)
                                           : QString("Die Datenbank \"%1\" kann nicht angelegt werden: %2")
                                                 .arg(path, file.errorString()));
    file.close();
    sqlite3* database = nullptr;
    const bool written =
        sqlite3_open_v2(QFile::encodeName(real).constData(), &database, SQLITE_OPEN_READWRITE, nullptr)
            == SQLITE_OK
        && sqlite3_exec(database, "PRAGMA user_version=1", nullptr, nullptr, nullptr) == SQLITE_OK;
    sqlite3_close_v2(database);
    if (!written) {
        file.remove();
        cannotOpen(QString("Die Datenbank \"%1\" kann nicht angelegt werden.").arg(path));
    }
}

void EmbeddedProvider::setTimeout(int seconds) {
    timeout_ = seconds;
    sqlite3_busy_timeout(database_, 1000 * (seconds ? qMin(seconds, lockPatience) : lockPatience));
}

sqlite3_stmt* EmbeddedProvider::prepared(const QByteArray& sql) {
    if (const auto found = prepared_.constFind(sql); found != prepared_.constEnd())
        return *found;
    if (prepared_.size() >= mostPrepared) {
        for (auto entry = prepared_.begin(); entry != prepared_.end();) {
            if (sqlite3_stmt_busy(*entry)) {
                ++entry;
            } else {
                sqlite3_finalize(*entry);
                entry = prepared_.erase(entry);
            }
        }
    }
    sqlite3_stmt* statement = nullptr;
    const int code = sqlite3_prepare_v3(database_, sql.constData(), int(sql.size()),
                                        SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
    if (code != SQLITE_OK)
        fail(code);
    prepared_.insert(QByteArray(sql.constData(), sql.size()), statement);
    return statement;
}

qint64 EmbeddedProvider::run(const QByteArray& sql, const QList<Value>& parameters) {
    Running running(*this, sql, parameters);
    while (running.next()) {
    }
    return sqlite3_changes64(database_);
}

qint64 EmbeddedProvider::run(const SqlPlan& plan, const QList<Value>& parameters) {
    if (plan.joinedRows.isEmpty()) {
        qint64 matched = 0;
        for (const QByteArray& sql : plan.sql)
            matched = run(sql, parameters);
        return matched;
    }
    Rows joined;
    {
        Running running(*this, plan.joinedRows, parameters);
        const std::vector<FieldType> types(sqlite3_column_count(running.statement()), FieldType::Text);
        joined.clear(int(types.size()));
        while (running.next())
            running.readRow(joined, types);
    }
    qint64 matched = 0;
    QList<Value> values = parameters;
    for (int row = 0; row < joined.count(); ++row) {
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
    if (plan.kind == SqlPlan::Insert)
        lastKey_ = 0;
    qint64 matched = 0;
    if (plan.sql.size() == 1 && plan.joinedRows.isEmpty()) {
        matched = run(plan.sql[0], parameters);
    } else {
        const int level = inTransaction() ? std::numeric_limits<int>::max() : 1;
        begin(level);
        try {
            matched = run(plan, parameters);
            commit(level);
        } catch (...) {
            rollBack(level);
            throw;
        }
    }
    if (plan.kind == SqlPlan::Insert && matched)
        lastKey_ = sqlite3_last_insert_rowid(database_);
    return plan.kind == SqlPlan::Define || plan.kind == SqlPlan::Query ? 0 : matched;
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
    result.rows.finish();
}

void EmbeddedProvider::begin(int level) {
    // The right to write is taken at once: two who had both only read could not go on to write.
    run(level == 1 ? QByteArray("BEGIN IMMEDIATE") : "SAVEPOINT s" + QByteArray::number(level), {});
}

void EmbeddedProvider::commit(int level) {
    run(level == 1 ? QByteArray("COMMIT") : "RELEASE s" + QByteArray::number(level), {});
}

void EmbeddedProvider::rollBack(int level) {
    if (!inTransaction())
        return;
    if (level == 1) {
        run("ROLLBACK");
    } else {
        run("ROLLBACK TO s" + QByteArray::number(level), {});
        commit(level);
    }
}

bool EmbeddedProvider::inTransaction() {
    return !sqlite3_get_autocommit(database_);
}

void EmbeddedProvider::writeCopy(const QString& path) {
    const QString real = files::real(path);
    if (QFileInfo::exists(real))
        cannotOpen(QString("Die Datei \"%1\" gibt es schon.").arg(path));
    QFile copy(real);
    try {
        run("VACUUM INTO ?1", {real});
        if (!copy.open(QIODevice::ReadWrite) || fsync(copy.handle()) != 0)
            cannotOpen(
                QString("Die Datei \"%1\" kann nicht geschrieben werden: %2").arg(path, copy.errorString()));
    } catch (...) {
        copy.remove();
        throw;
    }
}

void EmbeddedProvider::fail(int code) {
    const QString answer = QString::fromUtf8(sqlite3_errmsg(database_));
    const QString column = answer.section(": ", 1); // of "UNIQUE constraint failed: Artikel.Matchcode"
    switch (code) {
    case SQLITE_CONSTRAINT_UNIQUE:
    case SQLITE_CONSTRAINT_PRIMARYKEY:
    case SQLITE_CONSTRAINT_ROWID:
        throw DataError(DataError::Syntax, QString("Diesen Wert gibt es schon: %1").arg(column));
    case SQLITE_CONSTRAINT_NOTNULL:
        throw DataError(DataError::Refused, QString("Hier muss ein Wert stehen: %1").arg(column));
    default:
        break;
    }
    switch (code & 0xFF) {
    case SQLITE_BUSY:
    case SQLITE_LOCKED:
        throw DataError(DataError::Locked,
                        "Die Datenbank wird gerade von einem anderen Arbeitsplatz benutzt. Bitte "
                        "versuchen Sie es noch einmal.");
    case SQLITE_INTERRUPT:
        throw DataError(
            DataError::Timeout,
            QString("Die Datenbank hat nicht innerhalb von %1 Sekunden geantwortet.").arg(timeout_));
    case SQLITE_READONLY:
        throw DataError(DataError::Locked, QString("Die Datenbank \"%1\" ist schreibgeschützt.").arg(path_));
    case SQLITE_FULL:
        throw DataError(DataError::Locked, "Auf dem Datenträger der Datenbank ist kein Platz mehr.");
    case SQLITE_NOTADB:
        throw DataError(DataError::Locked, strangeFile(path_));
    case SQLITE_CORRUPT:
        throw DataError(DataError::Locked, QString("Die Datenbank \"%1\" ist beschädigt.").arg(path_));
    case SQLITE_IOERR:
    case SQLITE_CANTOPEN:
        throw DataError(
            DataError::Locked,
            QString("Auf die Datenbank \"%1\" kann nicht zugegriffen werden: %2").arg(path_, answer));
    case SQLITE_CONSTRAINT:
    case SQLITE_MISMATCH:
    case SQLITE_TOOBIG:
        throw DataError(DataError::Refused, answer);
    default:
        throw DataError(DataError::Syntax, answer);
    }
}
