#include "platform/data/OdbcProvider.h"

#include "platform/data/KeyedQuery.h"
#include "platform/text/Case.h"
#include "platform/text/CodePages.h"
#include "platform/text/Dates.h"

#include <QRegularExpression>

#include <sqlext.h>

namespace {

// Seconds that a user can be kept waiting for a colleague, and that an import waits for those who save.
constexpr int patience = 10, longPatience = 120;
constexpr const char *articles = "Plenvo Artikel", *documents = "Plenvo";

SQLWCHAR* wide(const QString& text) {
    static_assert(sizeof(SQLWCHAR) == sizeof(ushort));
    return const_cast<SQLWCHAR*>(text.utf16());
}

int errorNumber(const QString& state, SQLINTEGER native) {
    constexpr SQLINTEGER deadlock = 1205, tooLong = 2628; // the driver has no states for them
    if (native == deadlock)
        return DataError::Locked;
    if (native == tooLong)
        return DataError::Refused;
    static const QHash<QString, int> numbers = {
        {"42S02", DataError::Missing}, {"22001", DataError::Refused}, {"22003", DataError::Refused},
        {"22007", DataError::Refused}, {"22008", DataError::Refused}, {"22018", DataError::Refused},
        {"HYT00", DataError::Timeout}, {"HYT01", DataError::Timeout},
    };
    const bool access = state.startsWith("08") || state.startsWith("28") || state.startsWith("IM");
    return numbers.value(state, access ? DataError::Locked : DataError::Syntax);
}

/// Everything that the driver reports of its last call, with its own numbers on demand.
QList<DataError::Entry> reports(SQLSMALLINT kind, SQLHANDLE handle, QList<SQLINTEGER>* natives = nullptr) {
    static const QRegularExpression senders("^(\\[[^\\]]*\\])+");
    constexpr SQLINTEGER ended = 3621; // "The statement has been terminated."
    QList<DataError::Entry> entries;
    SQLWCHAR state[6], text[2048];
    SQLINTEGER native = 0;
    SQLSMALLINT size = 0;
    for (SQLSMALLINT number = 1; SQL_SUCCEEDED(
             SQLGetDiagRecW(kind, handle, number, state, &native, text, SQLSMALLINT(std::size(text)), &size));
         ++number) {
        if (natives && native != 0)
            *natives << native;
        if (native != ended)
            entries << DataError::Entry{
                errorNumber(QString::fromUtf16(reinterpret_cast<char16_t*>(state), 5), native),
                QString::fromUtf16(reinterpret_cast<char16_t*>(text)).remove(senders)};
    }
    if (entries.isEmpty())
        entries << DataError::Entry{DataError::Syntax, "Der Datenbanktreiber meldet einen Fehler ohne Text."};
    return entries;
}

Field described(const QString& name, SQLSMALLINT sqlType, SQLULEN size, SQLSMALLINT scale) {
    Field field{name};
    switch (sqlType) {
    case SQL_BIT:
    case SQL_TINYINT:
    case SQL_SMALLINT:
    case SQL_INTEGER:
    case SQL_BIGINT:
        field.type = FieldType::Integer;
        break;
    case SQL_REAL:
        field.type = FieldType::Single;
        break;
    case SQL_FLOAT:
    case SQL_DOUBLE:
        field.type = FieldType::Double;
        break;
    case SQL_DECIMAL:
    case SQL_NUMERIC:
        field.type = FieldType::Decimal;
        field.precision = int(size);
        field.scale = scale;
        break;
    case SQL_DATE:
    case SQL_TIMESTAMP:
    case SQL_TYPE_DATE:
    case SQL_TYPE_TIMESTAMP:
        field.type = FieldType::DateStamp;
        break;
    case SQL_GUID:
        field.type = FieldType::Guid;
        break;
    case SQL_LONGVARCHAR:
    case SQL_WLONGVARCHAR:
        field.type = FieldType::LongText;
        break;
    default:
        field.size = size > 8000 ? 0 : int(size);
    }
    return field;
}

} // namespace

class OdbcProvider::Statement {
public:
    explicit Statement(OdbcProvider& provider) : provider_(provider) {
        if (!SQL_SUCCEEDED(SQLAllocHandle(SQL_HANDLE_STMT, provider.connection_, &handle_)))
            throw provider.explained(reports(SQL_HANDLE_DBC, provider.connection_));
        // When the time is up the driver asks the server to stop, and waits as long again for its answer.
        SQLSetStmtAttr(handle_, SQL_ATTR_QUERY_TIMEOUT,
                       reinterpret_cast<SQLPOINTER>(qintptr((provider.timeout_ + 1) / 2)), 0);
    }
    ~Statement() { SQLFreeHandle(SQL_HANDLE_STMT, handle_); }
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    SQLHANDLE handle() const { return handle_; }

    /// False when there is nothing (more).
    bool check(SQLRETURN code) const {
        if (code == SQL_NO_DATA)
            return false;
        if (!SQL_SUCCEEDED(code))
            throw provider_.explained(reports(SQL_HANDLE_STMT, handle_));
        return true;
    }

    void run(QString sql) {
        // In a text the server takes a backslash and a line end for a continued line and drops both.
        static const QRegularExpression continued("\\\\(\r?\n)");
        sql.replace(continued, "\\\\\\1\\1");
        check(SQLExecDirectW(handle_, wide(sql), SQLINTEGER(sql.size())));
        provider_.heard_.start();
    }
    bool nextResult() { return check(SQLMoreResults(handle_)); }
    bool nextRow() { return check(SQLFetch(handle_)); }

    int columnCount() const {
        SQLSMALLINT count = 0;
        check(SQLNumResultCols(handle_, &count));
        return count;
    }
    qint64 matched() const {
        SQLLEN count = 0;
        check(SQLRowCount(handle_, &count));
        return qMax<qint64>(count, 0);
    }

    Field describe(int column) const {
        SQLWCHAR name[256];
        SQLSMALLINT length = 0, type = 0, scale = 0, nullable = 0;
        SQLULEN size = 0;
        check(SQLDescribeColW(handle_, SQLUSMALLINT(column + 1), name, SQLSMALLINT(std::size(name)), &length,
                              &type, &size, &scale, &nullable));
        return described(QString::fromUtf16(reinterpret_cast<char16_t*>(name), length), type, size, scale);
    }

    /// Columns must be read from left to right, each once.
    Value value(int column, const Field& field) const {
        if (field.isDate()) {
            SQL_TIMESTAMP_STRUCT date{};
            if (!get(column, SQL_C_TYPE_TIMESTAMP, date))
                return {};
            return text::dateTime(date.year, date.month, date.day, date.hour, date.minute, date.second);
        }
        if (field.type == FieldType::Integer || (field.type == FieldType::Decimal && field.scale == 0)) {
            SQLBIGINT number = 0;
            return get(column, SQL_C_SBIGINT, number) ? Value(qint64(number)) : Value();
        }
        if (field.isNumber()) {
            double number = 0;
            return get(column, SQL_C_DOUBLE, number) ? Value(number) : Value();
        }
        Value text = textValue(column);
        if (field.type == FieldType::Guid && !text.isNull()) // as the embedded database keeps them
            return QString("{%1}").arg(text.text().remove(u'{').remove(u'}').toUpper());
        return text;
    }

private:
    template<class T>
    bool get(int column, SQLSMALLINT kind, T& into) const {
        SQLLEN size = 0;
        check(SQLGetData(handle_, SQLUSMALLINT(column + 1), kind, &into, sizeof into, &size));
        return size != SQL_NULL_DATA;
    }

    Value textValue(int column) const {
        QString text("");
        SQLWCHAR part[4096];
        SQLLEN size = 0; // in bytes, of all that was left
        while (check(SQLGetData(handle_, SQLUSMALLINT(column + 1), SQL_C_WCHAR, part, sizeof part, &size))) {
            if (size == SQL_NULL_DATA)
                return {};
            const bool more = size == SQL_NO_TOTAL || size > SQLLEN(sizeof part - sizeof *part);
            text += QStringView(reinterpret_cast<char16_t*>(part),
                                more ? qsizetype(std::size(part) - 1) : qsizetype(size / sizeof *part));
            if (!more)
                break;
        }
        return text;
    }

    OdbcProvider& provider_;
    SQLHANDLE handle_ = nullptr;
};

/// The driver asks for the port of "host\NAME" by itself.
QString OdbcProvider::driverText(const DatabaseAddress& address) {
    const QString port = address.server.section(u',', 1).trimmed();
    QString server = address.server.section(u',', 0, 0).trimmed();
    const QString host = server.section(u'\\', 0, 0);
    if (!port.isEmpty())
        server = host;
    if (host.isEmpty() || host == "." || text::same(host, u"(local)"))
        server.replace(0, host.size(), "localhost");
    QList<std::pair<const char*, QString>> parts = {
        {"Driver", "FreeTDS"},
        {"Server", server},
        {"Database", address.catalogue},
        {"UID", address.user},
        {"PWD", address.password},
        {"ClientCharset", "UTF-8"},
        // Without it the driver tries one version after the other, and waits for ever at the second.
        {"TDS_Version", "7.4"},
        {"Encryption", "require"}, // or a server could ask for the password in plain text
    };
    if (!server.contains(u'\\'))
        parts.insert(2, {"Port", port.isEmpty() ? QString("1433") : port});
    QString result;
    for (const auto& [name, value] : parts) {
        // In braces everything is part of the value but this.
        if (value.contains("};"))
            throw DataError(DataError::Locked,
                            QString("Die Verbindungsangabe \"%1\" enthält \"};\".").arg(name));
        result += QString("%1={%2};").arg(name, value);
    }
    return result;
}

OdbcProvider::OdbcProvider(const DatabaseAddress& address, int connectTimeout) {
    const QString told = driverText(address);
    SQLAllocHandle(SQL_HANDLE_ENV, SQL_NULL_HANDLE, &environment_);
    SQLSetEnvAttr(environment_, SQL_ATTR_ODBC_VERSION, reinterpret_cast<SQLPOINTER>(SQL_OV_ODBC3), 0);
    SQLAllocHandle(SQL_HANDLE_DBC, environment_, &connection_);
    SQLSetConnectAttr(connection_, SQL_ATTR_LOGIN_TIMEOUT,
                      reinterpret_cast<SQLPOINTER>(qintptr(connectTimeout)), 0);
    const SQLRETURN code = SQLDriverConnectW(connection_, nullptr, wide(told), SQLSMALLINT(told.size()),
                                             nullptr, 0, nullptr, SQL_DRIVER_NOPROMPT);
    if (!SQL_SUCCEEDED(code)) {
        constexpr SQLINTEGER noLogin = 20002; // alone: nobody has refused it, it was not sent
        QList<SQLINTEGER> natives;
        QList<DataError::Entry> entries = reports(SQL_HANDLE_DBC, connection_, &natives);
        entries.prepend({DataError::Locked,
                         natives == QList{noLogin}
                             ? "Die Anmeldung am SQL Server ist abgebrochen, vielleicht weil er keine "
                               "verschlüsselte annimmt. Unverschlüsselt könnten andere das Kennwort lesen."
                             : "Der SQL Server ist nicht erreichbar oder weist die Anmeldung ab."});
        disconnect();
        throw DataError(entries);
    }
    timeout_ = connectTimeout;
    execute("Set Dateformat dmy"); // as texts hold dates
}

OdbcProvider::~OdbcProvider() {
    disconnect();
}

void OdbcProvider::disconnect() {
    SQLDisconnect(connection_);
    SQLFreeHandle(SQL_HANDLE_DBC, connection_);
    SQLFreeHandle(SQL_HANDLE_ENV, environment_);
}

bool OdbcProvider::isLost() {
    SQLUINTEGER dead = SQL_CD_FALSE;
    return SQL_SUCCEEDED(
               SQLGetConnectAttr(connection_, SQL_ATTR_CONNECTION_DEAD, &dead, sizeof dead, nullptr))
           && dead == SQL_CD_TRUE;
}

/// The driver tells in English, and in its own words, that nobody answers any more.
DataError OdbcProvider::explained(QList<DataError::Entry> reports) {
    const QString undone =
        inTransaction_ ? " Was gerade gespeichert oder importiert werden sollte, wurde nicht übernommen."
                       : "";
    if (reports[0].number == DataError::Timeout)
        reports.prepend({DataError::Timeout, "Der SQL Server hat nicht rechtzeitig geantwortet." + undone});
    else if (isLost())
        reports.prepend({inTransaction_ ? DataError::Lost : DataError::Locked,
                         "Die Verbindung zum SQL Server ist abgebrochen." + undone});
    return DataError(reports);
}

/// What takes only a moment has a limit of its own as long as the answer lives.
auto OdbcProvider::within(int seconds) {
    return qScopeGuard([this, usual = std::exchange(timeout_, seconds)] { timeout_ = usual; });
}

bool OdbcProvider::answers() {
    constexpr int silence = 5000;
    if (isLost())
        return false;
    if (!heard_.hasExpired(silence))
        return true;
    const auto limit = within(patience);
    try {
        Statement(*this).run("Select 1");
        return true;
    } catch (const DataError&) {
        return false;
    }
}

// After some errors the server has taken the whole transaction back. A single statement that two
// workstations' locks have stopped was taken back, too: it comes again.
template<class Work>
void OdbcProvider::attempt(Work work, int tries) {
    try {
        work();
    } catch (const DataError& error) {
        if (tries > 1 && !inTransaction_ && error.number() == DataError::Locked && !isLost())
            return attempt(work, tries - 1);
        if (inTransaction_) {
            try {
                Statement count(*this);
                count.run("Select @@Trancount");
                inTransaction_ = count.nextRow() && count.value(0, count.describe(0)).wholeOr(0) > 0;
            } catch (const DataError&) {
                inTransaction_ = false;
            }
        }
        throw;
    }
}

qint64 OdbcProvider::execute(const QString& sql) {
    QList<qint64> keys;
    return send({sql}, keys);
}

QList<qint64> OdbcProvider::executeAll(const QStringList& statements) {
    constexpr qsizetype most = 500; // the server reads a trip whole before it answers, and has a time limit
    QList<qint64> keys;
    for (qsizetype i = 0; i < statements.size(); i += most) {
        QList<qint64> some;
        send(statements.mid(i, most), some);
        keys << some;
    }
    return keys;
}

qint64 OdbcProvider::send(const QStringList& statements, QList<qint64>& keys) {
    QStringList batch;
    for (const QString& sql : statements) {
        checkLetters(sql);
        const QString verb = QStringView(sql).trimmed().left(6).toString().toLower();
        if (verb != "update" && verb != "delete" && !inserts(sql))
            tables_.clear(); // a definition
        batch << (inserts(sql) ? sql + "\n;Select Scope_identity()" : sql);
    }
    qint64 matched = 0;
    attempt([&] {
        matched = 0;
        keys.clear();
        Statement statement(*this);
        statement.run(batch.join(u';'));
        do {
            if (statement.columnCount() == 0) {
                matched += statement.matched();
                continue;
            }
            // To its end, or else its row would count as one more.
            while (statement.nextRow())
                keys << statement.value(0, statement.describe(0)).wholeOr(0);
        } while (statement.nextResult());
    });
    if (!keys.isEmpty())
        lastKey_ = keys.last();
    return matched;
}

void OdbcProvider::read(const QString& sql, Result& result) {
    attempt([&] {
        Statement statement(*this);
        statement.run(sql);
        const int count = statement.columnCount();
        if (!count)
            throw DataError(DataError::Syntax, "Die Anweisung liefert keine Datensätze.");
        result.columns.clear();
        for (int column = 0; column < count; ++column)
            result.columns << SqlPlan::Column{statement.describe(column), {}, {}, {}};
        result.rows.clear(count);
        while (statement.nextRow())
            for (int column = 0; column < count; ++column)
                result.rows.add(statement.value(column, result.columns[column]));
    });
    try {
        findOrigins(
            sql, [this](const QString& table) { return columns(table); }, result.columns);
    } catch (const DataError&) {
        // The server knows more SQL than we do. The rows are there, only "A.Name" does not find their fields.
    }
}

void OdbcProvider::begin(int level, Locks locks) {
    const auto limit = within(2 * patience);
    execute(level == 1 ? QString("Begin Transaction") : QString("Save Transaction s%1").arg(level));
    inTransaction_ = true;
    if (level > 1)
        return;
    try {
        const QDeadlineTimer end(patience * 1000);
        if (locks != Locks::Documents)
            lock(articles, patience * 1000);
        if (locks != Locks::Articles)
            lock(documents, int(end.remainingTime()));
    } catch (const DataError&) {
        if (!isLost())
            rollBack(1);
        inTransaction_ = false;
        throw;
    }
}

void OdbcProvider::lockDocuments() {
    lock(documents, longPatience * 1000);
}

/// Until the transaction ends; everybody takes the articles before the documents.
void OdbcProvider::lock(const char* name, int milliseconds) {
    const auto limit = within(2 * (milliseconds / 1000 + 5));
    Statement statement(*this);
    statement.run(
        QString(
            "Set Nocount On;Declare @answer int;Exec @answer=sp_getapplock @Resource='%1',"
            "@LockMode='Exclusive',@LockOwner='Transaction',@LockTimeout=%2;Set Nocount Off;Select @answer")
            .arg(name)
            .arg(milliseconds));
    while (statement.columnCount() == 0 && statement.nextResult()) {
    }
    if (!statement.nextRow() || statement.value(0, statement.describe(0)).wholeOr(-1) < 0)
        throw DataError(DataError::Locked,
                        "Die Datenbank wird gerade von einem anderen Arbeitsplatz benutzt. Bitte "
                        "versuchen Sie es noch einmal.");
}

/// The server would put a "?" for each letter that an older column cannot hold.
void OdbcProvider::checkLetters(const QString& sql) {
    if (text::fits(sql))
        return;
    for (const WrittenText& written : writtenTexts(sql))
        if (!text::fits(written.text) && isNarrow(written.table, written.column))
            throw DataError(DataError::Refused,
                            QString("%1: „%2“ hat Buchstaben, die diese Spalte der Datenbank nicht aufnimmt")
                                .arg(written.column, written.text));
}

bool OdbcProvider::isNarrow(const QString& table, const QString& column) {
    Statement statement(*this);
    statement.run(QString("Select [%1] from [%2] where 1=0").arg(column, table));
    SQLLEN type = 0;
    statement.check(
        SQLColAttributeW(statement.handle(), 1, SQL_DESC_CONCISE_TYPE, nullptr, 0, nullptr, &type));
    return type == SQL_CHAR || type == SQL_VARCHAR || type == SQL_LONGVARCHAR;
}

void OdbcProvider::commit(int level) {
    if (level > 1) // a savepoint ends with its transaction
        return;
    try {
        execute("Commit Transaction");
    } catch (const DataError& error) {
        if (error.number() != DataError::Timeout && !isLost())
            throw;
        throw CommitInDoubt();
    }
    inTransaction_ = false;
}

void OdbcProvider::rollBack(int level) {
    if (!inTransaction_)
        return;
    execute(level == 1 ? QString("Rollback Transaction") : QString("Rollback Transaction s%1").arg(level));
    inTransaction_ = level > 1;
}

QStringList OdbcProvider::names(const QString& sql) {
    Statement statement(*this);
    statement.run(sql);
    QStringList names;
    while (statement.nextRow())
        names << statement.value(0, Field{}).text();
    return names;
}

/// Those that the driver lists have two of the server's own among them, in every database.
QStringList OdbcProvider::tables() {
    return names("Select name from sys.tables");
}

QList<Field> OdbcProvider::columns(const QString& table) {
    QList<Field>& fields = tables_[text::fold(table)];
    if (!fields.isEmpty())
        return fields;
    try {
        attempt([&] {
            fields.clear();
            Statement statement(*this);
            statement.run(QString("Select * from [%1] where 1=0").arg(QString(table).replace("]", "]]")));
            for (int column = 0; column < statement.columnCount(); ++column)
                fields << statement.describe(column);
        });
    } catch (const DataError& error) {
        if (error.number() != DataError::Missing)
            throw;
    }
    return fields;
}

QString OdbcProvider::keyColumn(const QString& table) {
    Statement statement(*this);
    statement.check(SQLPrimaryKeysW(statement.handle(), nullptr, 0, nullptr, 0, wide(table), SQL_NTS));
    QStringList names;
    while (statement.nextRow())
        names << statement.value(3, Field{}).text();
    return names.size() == 1 ? names[0] : QString();
}

QStringList OdbcProvider::indexes() {
    return names("Select object_name(object_id)+'.'+name from sys.indexes where not name is Null");
}

[[noreturn]] static void copiedOnTheServer() {
    throw DataError(DataError::Refused, "Eine Datenbank auf einem SQL Server wird auf dem Server gesichert.");
}

unsigned OdbcProvider::writeCopy(const QString&) {
    copiedOnTheServer();
}

void OdbcProvider::readCopy(const QString&, std::optional<unsigned>) {
    copiedOnTheServer();
}
