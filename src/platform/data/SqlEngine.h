#pragma once

#include "platform/data/DataError.h"

#include <QByteArray>
#include <QString>

#include <sqlite3.h>

/// SQLite itself: what the compiler runs on it directly, and what it adds to its language.
namespace engine {

/// Opens a file, but none that brings a journal of several databases: SQLite would delete the file that it
/// names, whatever that is. This program writes none.
sqlite3* open(const QString& path, int flags);

/// Registers the collation and the functions that written SQL uses:
///
///     become(x, type, size)   x as a column of that type holds it; an error when it cannot
///     try_become(..)          ... or Null
void extend(sqlite3* database);

/// Throws what SQLite reported last, as a DataError.
[[noreturn]] void fail(sqlite3* database);

DamagedFile damaged(sqlite3* database);
/// Whether a connection of its own finds the file damaged, too: a share that fails answers nonsense.
bool isDamaged(sqlite3* database);

/// Where locks work, nobody else can hold a new file of our own.
bool hasLocks(sqlite3* database);

sqlite3_stmt* prepare(sqlite3* database, const QByteArray& sql);
/// False behind the last row.
bool step(sqlite3* database, sqlite3_stmt* statement);

/// The rows of a small query of our own.
class Rows {
public:
    Rows(sqlite3* database, const QByteArray& sql)
        : database_(database), statement_(prepare(database, sql)) {}
    ~Rows() { sqlite3_finalize(statement_); }
    Rows(const Rows&) = delete;
    Rows& operator=(const Rows&) = delete;

    bool next() { return step(database_, statement_); }
    QString text(int column) const {
        return QString::fromUtf8(reinterpret_cast<const char*>(sqlite3_column_text(statement_, column)));
    }
    int number(int column) const { return sqlite3_column_int(statement_, column); }

private:
    sqlite3* database_;
    sqlite3_stmt* statement_;
};

} // namespace engine
