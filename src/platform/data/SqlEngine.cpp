#include "platform/data/SqlEngine.h"

#include "platform/data/DataError.h"
#include "platform/data/SqlCompiler.h"
#include "platform/data/SqlTypes.h"
#include "platform/files/Paths.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"

#include <QFileInfo>
#include <QTemporaryFile>

#include <cerrno>
#include <cmath>

namespace {

QString text(sqlite3_value* value) {
    return QString::fromUtf8(reinterpret_cast<const char*>(sqlite3_value_text(value)),
                             sqlite3_value_bytes(value));
}

bool isNull(sqlite3_value* value) {
    return sqlite3_value_type(value) == SQLITE_NULL;
}

Value valueOf(sqlite3_value* value) {
    switch (sqlite3_value_type(value)) {
    case SQLITE_INTEGER:
        return qint64(sqlite3_value_int64(value));
    case SQLITE_FLOAT:
        return sqlite3_value_double(value);
    case SQLITE_NULL:
        return {};
    default:
        return text(value);
    }
}

void answer(sqlite3_context* context, const QString& text) {
    const QByteArray utf8 = text.toUtf8();
    sqlite3_result_text(context, utf8.constData(), int(utf8.size()), SQLITE_TRANSIENT);
}

void answer(sqlite3_context* context, const Value& value) {
    if (const auto* whole = std::get_if<qint64>(&value.data()))
        sqlite3_result_int64(context, *whole);
    else if (const auto* number = std::get_if<double>(&value.data()))
        sqlite3_result_double(context, *number);
    else if (const auto* date = std::get_if<QDateTime>(&value.data()))
        answer(context, toStoredDate(*date));
    else if (!value.isNull())
        answer(context, std::get<QString>(value.data()));
}

/// The statement ends with this error.
void refuse(sqlite3_context* context, const QString& reason) {
    const QByteArray utf8 = reason.toUtf8();
    sqlite3_result_error(context, utf8.constData(), int(utf8.size()));
    sqlite3_result_error_code(context, SQLITE_MISMATCH);
}

using Arguments = sqlite3_value**;

/// become(value, type, size) and try_become(..)
template<bool Must>
void become(sqlite3_context* context, int, Arguments arguments) {
    const Value value = valueOf(arguments[0]);
    const Field type{.type = FieldType(sqlite3_value_int(arguments[1])),
                     .size = sqlite3_value_int(arguments[2])};
    if (const auto converted = sql::converted(value, type))
        answer(context, *converted);
    else if (Must)
        refuse(context, sql::refusal(value, type));
}

/// The nearest whole number, which may be larger than a column holds.
template<bool Must>
void whole(sqlite3_context* context, int, Arguments arguments) {
    const auto number = sql::converted(valueOf(arguments[0]), {.type = FieldType::Double});
    if (number && number->isNull())
        return;
    if (number && std::abs(number->number()) < 9e18)
        sqlite3_result_int64(context, text::toWhole(number->number()));
    else if (Must)
        refuse(context, sql::refusal(valueOf(arguments[0]), {.type = FieldType::Integer}));
}

/// A division where dividing by zero must not pass for a missing value.
void divide(sqlite3_context* context, int, Arguments arguments) {
    if (isNull(arguments[0]) || isNull(arguments[1]))
        return;
    const double divisor = sqlite3_value_double(arguments[1]);
    if (divisor == 0)
        refuse(context, "Division durch Null");
    else
        sqlite3_result_double(context, sqlite3_value_double(arguments[0]) / divisor);
}

void divideWhole(sqlite3_context* context, int, Arguments arguments) {
    if (isNull(arguments[0]) || isNull(arguments[1]))
        return;
    const qint64 divisor = sqlite3_value_int64(arguments[1]);
    if (divisor == 0)
        refuse(context, "Division durch Null");
    else
        sqlite3_result_int64(context, sqlite3_value_int64(arguments[0]) / divisor);
}

void dateText(sqlite3_context* context, int, Arguments arguments) {
    if (!isNull(arguments[0]))
        answer(context, text::fromDate(fromStoredDate(text(arguments[0]))));
}

/// The pattern stays the same from row to row: it is decoded once.
void matches(sqlite3_context* context, int, Arguments arguments) {
    if (isNull(arguments[0]) || isNull(arguments[1]))
        return;
    auto* pattern = static_cast<QString*>(sqlite3_get_auxdata(context, 1));
    if (pattern) {
        sqlite3_result_int(context, text::like(text(arguments[0]), *pattern));
        return;
    }
    pattern = new QString(text(arguments[1]));
    sqlite3_result_int(context, text::like(text(arguments[0]), *pattern));
    sqlite3_set_auxdata(context, 1, pattern, [](void* old) { delete static_cast<QString*>(old); });
}

void upperText(sqlite3_context* context, int, Arguments arguments) {
    if (!isNull(arguments[0]))
        answer(context, text::upper(text(arguments[0])));
}

/// A number as text, with a blank where the minus would stand.
void numberText(sqlite3_context* context, int, Arguments arguments) {
    if (isNull(arguments[0]))
        return;
    const double number = sqlite3_value_double(arguments[0]);
    if (std::isfinite(number))
        answer(context, (number < 0 ? "" : " ") + text::toPointNumber(number));
}

void now(sqlite3_context* context, int, Arguments) {
    answer(context, toStoredDate(text::now()));
}

qint64 part(const QString& interval, const QDateTime& date, bool counted) {
    const QDate day = date.date();
    const qint64 seconds = date.toSecsSinceEpoch();
    const QString name = interval.toLower();
    if (name == "yyyy" || name == "yy" || name == "year")
        return day.year();
    if (name == "m" || name == "mm" || name == "month")
        return counted ? day.year() * 12 + day.month() : day.month();
    if (name == "d" || name == "dd" || name == "day")
        return counted ? day.toJulianDay() : day.day();
    if (name == "h" || name == "hh" || name == "hour")
        return counted ? seconds / 3600 : date.time().hour();
    if (name == "n" || name == "mi" || name == "minute")
        return counted ? seconds / 60 : date.time().minute();
    if (name == "s" || name == "ss" || name == "second")
        return counted ? seconds : date.time().second();
    return -1;
}

/// date_part(interval, date); with a second date the number of interval boundaries between them.
void datePart(sqlite3_context* context, int count, Arguments arguments) {
    if (isNull(arguments[1]) || isNull(arguments[count - 1]))
        return;
    const QString interval = text(arguments[0]);
    const bool difference = count == 3;
    const qint64 first = part(interval, fromStoredDate(text(arguments[1])), difference);
    if (first < 0)
        refuse(context, QString("Unbekannter Zeitabschnitt „%1“").arg(interval));
    else
        sqlite3_result_int64(
            context, difference ? part(interval, fromStoredDate(text(arguments[2])), true) - first : first);
}

/// What two texts compare as: see text::compare(), whose order this is. Texts differ early and mostly in
/// plain letters, so these are compared as they lie there.
class Order {
public:
    Order() {
        for (int i = 0; i < 128; ++i) {
            int below = 0;
            for (int j = 0; j < 128; ++j)
                below += text::compare(QString(QChar(j)), QString(QChar(i))) < 0;
            place_[size_t(i)] = uchar(below);
        }
    }
    int compare(const uchar* a, int sizeA, const uchar* b, int sizeB) const {
        const int shorter = qMin(sizeA, sizeB);
        int at = 0;
        while (at < shorter && (a[at] == b[at] || (isPlain(a[at], b[at]) && place_[a[at]] == place_[b[at]])))
            ++at;
        if (at == shorter)
            return sizeA - sizeB;
        if (isPlain(a[at], b[at]))
            return place_[a[at]] - place_[b[at]];
        while (at > 0 && (a[at] & 0xC0) == 0x80) // back to the letter's beginning
            --at;
        while (at > 0 && (b[at] & 0xC0) == 0x80)
            --at;
        const auto rest = [at](const uchar* text, int size) {
            return QString::fromUtf8(reinterpret_cast<const char*>(text) + at, size - at);
        };
        return text::compare(rest(a, sizeA), rest(b, sizeB));
    }

private:
    static bool isPlain(uchar a, uchar b) { return (a | b) < 128; }
    std::array<uchar, 128> place_;
};

int compareTexts(void*, int sizeA, const void* a, int sizeB, const void* b) {
    static const Order order;
    return order.compare(static_cast<const uchar*>(a), sizeA, static_cast<const uchar*>(b), sizeB);
}

} // namespace

void engine::extend(sqlite3* database) {
    constexpr struct {
        const char* name;
        int arguments;
        void (*function)(sqlite3_context*, int, Arguments);
        bool constant = true; ///< same arguments, same answer
    } functions[] = {
        {"become", 3, become<true>},  {"try_become", 3, become<false>},
        {"whole", 1, whole<true>},    {"try_whole", 1, whole<false>},
        {"divide", 2, divide},        {"divide_whole", 2, divideWhole},
        {"date_text", 1, dateText},   {"matches", 2, matches},
        {"upper_text", 1, upperText}, {"number_text", 1, numberText},
        {"date_part", 2, datePart},   {"date_part", 3, datePart},
        {"now", 0, now, false},
    };
    for (const auto& function : functions)
        sqlite3_create_function_v2(database, function.name, function.arguments,
                                   SQLITE_UTF8 | (function.constant ? SQLITE_DETERMINISTIC : 0), nullptr,
                                   function.function, nullptr, nullptr, nullptr);
    sqlite3_create_collation_v2(database, sql::collation, SQLITE_UTF8, nullptr, compareTexts, nullptr);
}

/// Why the system refused. SQLite tells it in English, and so does the system where a disk or share fails.
static QString reason(sqlite3* database) {
    switch (const int code = sqlite3_system_errno(database)) {
    case 0:
    case EIO:
    case ESTALE:
    case ENOTCONN:
    case ETIMEDOUT:
    case EHOSTDOWN:
        return "Der Datenträger antwortet nicht richtig.";
    default:
        return qt_error_string(code);
    }
}

static LostFile unreachable(const QString& path, sqlite3* database) {
    return LostFile(
        QString("Auf die Datenbank \"%1\" kann nicht zugegriffen werden: %2").arg(path, reason(database)));
}

static bool namesOtherFiles(const QString& journal) {
    const QByteArray mark = QByteArray::fromHex("d9d505f920a163d7");
    QFile file(journal);
    return file.open(QIODevice::ReadOnly) && file.size() >= mark.size()
           && file.seek(file.size() - mark.size()) && file.readAll() == mark;
}

sqlite3* engine::open(const QString& path, int flags) {
    sqlite3* database = nullptr;
    auto close = qScopeGuard([&] { sqlite3_close_v2(database); });
    if (sqlite3_open_v2(QFile::encodeName(files::real(path)).constData(), &database, flags, nullptr)
        != SQLITE_OK)
        throw unreachable(path, database);
    const QString journal =
        QFile::decodeName(sqlite3_filename_journal(sqlite3_db_filename(database, "main")));
    if (namesOtherFiles(journal))
        throw DataError(DataError::Locked,
                        QString("Die Datenbank \"%1\" wird nicht geöffnet: Die Datei \"%2\" neben ihr stammt "
                                "nicht von diesem Programm und würde dabei andere Dateien löschen.")
                            .arg(path, files::pathText(journal)));
    close.dismiss();
    return database;
}

static QString fileOf(sqlite3* database) {
    return files::pathText(QFile::decodeName(sqlite3_db_filename(database, "main")));
}

DamagedFile engine::damaged(sqlite3* database) {
    return DamagedFile(QString("Die Datenbank \"%1\" ist beschädigt.").arg(fileOf(database)));
}

bool engine::isDamaged(sqlite3* database) {
    sqlite3* fresh = nullptr;
    sqlite3_stmt* check = nullptr;
    int code = sqlite3_open_v2(sqlite3_db_filename(database, "main"), &fresh, SQLITE_OPEN_READWRITE, nullptr);
    if (code == SQLITE_OK) {
        sqlite3_busy_timeout(fresh, 10'000);
        extend(fresh);
        code = sqlite3_prepare_v2(fresh, "PRAGMA integrity_check(1)", -1, &check, nullptr);
    }
    if (code == SQLITE_OK)
        code = sqlite3_step(check);
    const bool unreachable = code == SQLITE_CANTOPEN || code == SQLITE_IOERR || code == SQLITE_BUSY
                             || code == SQLITE_LOCKED || code == SQLITE_NOMEM;
    const bool sound = code == SQLITE_ROW
                       && qstrcmp(reinterpret_cast<const char*>(sqlite3_column_text(check, 0)), "ok") == 0;
    sqlite3_finalize(check);
    sqlite3_close_v2(fresh);
    return !unreachable && !sound;
}

bool engine::hasLocks(sqlite3* database) {
    QTemporaryFile own(QFileInfo(QFile::decodeName(sqlite3_db_filename(database, "main"))).path()
                       + "/XXXXXX.lck");
    if (!own.open())
        return true; // not known
    sqlite3* probe = nullptr;
    const bool works = sqlite3_open(QFile::encodeName(own.fileName()).constData(), &probe) != SQLITE_OK
                       || sqlite3_exec(probe, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr) != SQLITE_BUSY;
    sqlite3_close(probe);
    return works;
}

void engine::fail(sqlite3* database) {
    const QString answer = QString::fromUtf8(sqlite3_errmsg(database));
    const QString column = answer.section(": ", 1); // of "UNIQUE constraint failed: Artikel.Matchcode"
    const int code = sqlite3_extended_errcode(database);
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
        if (!hasLocks(database))
            throw DataError(DataError::Locked, "Der Datenträger der Datenbank kennt keine Dateisperren. "
                                               "Bitte lassen Sie sie für diese Freigabe einschalten.");
        throw DataError(DataError::Locked,
                        "Die Datenbank wird gerade von einem anderen Arbeitsplatz benutzt. Bitte "
                        "versuchen Sie es noch einmal.");
    case SQLITE_INTERRUPT:
        throw DataError(DataError::Timeout, "Die Datenbank hat zu lange nicht geantwortet.");
    case SQLITE_READONLY:
        throw DataError(DataError::Locked, "Die Datenbank ist schreibgeschützt.");
    case SQLITE_FULL:
        throw DataError(DataError::Locked, "Auf dem Datenträger der Datenbank ist kein Platz mehr.");
    case SQLITE_NOTADB:
    case SQLITE_CORRUPT:
        if (isDamaged(database))
            throw damaged(database);
        throw LostFile("Die Datenbank ließ sich nicht richtig lesen. Bitte versuchen Sie es noch einmal.");
    case SQLITE_IOERR:
    case SQLITE_CANTOPEN:
        throw unreachable(fileOf(database), database);
    case SQLITE_CONSTRAINT:
    case SQLITE_MISMATCH:
    case SQLITE_TOOBIG:
        throw DataError(DataError::Refused, answer);
    default:
        throw DataError(DataError::Syntax, answer);
    }
}

sqlite3_stmt* engine::prepare(sqlite3* database, const QByteArray& sql) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(database, sql.constData(), int(sql.size()), &statement, nullptr) != SQLITE_OK)
        fail(database);
    return statement;
}

bool engine::step(sqlite3* database, sqlite3_stmt* statement) {
    const int code = sqlite3_step(statement);
    if (code != SQLITE_ROW && code != SQLITE_DONE) {
        sqlite3_reset(statement);
        fail(database);
    }
    return code == SQLITE_ROW;
}
