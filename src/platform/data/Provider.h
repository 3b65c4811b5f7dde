#pragma once

#include "platform/data/Connection.h"
#include "platform/data/Rows.h"

#include <optional>

/// The database behind a connection. What fails throws a DataError.
class Provider {
public:
    virtual ~Provider() = default;

    virtual qint64 execute(const QString& sql) = 0;
    virtual QList<qint64> executeAll(const QStringList& statements) {
        QList<qint64> keys;
        for (const QString& sql : statements) {
            execute(sql);
            if (inserts(sql))
                keys << lastKey();
        }
        return keys;
    }
    virtual qint64 lastKey() const = 0;
    virtual void read(const QString& sql, Result& result) = 0;

    /// Level 1 is the transaction itself, those above are savepoints in it.
    virtual void begin(int level, Locks locks) = 0;
    virtual void lockDocuments() {}
    virtual void commit(int level) = 0;
    virtual void rollBack(int level) = 0;
    /// False also when the database has taken the transaction back by itself after an error.
    virtual bool inTransaction() = 0;
    /// Whether the way to the database is gone for good: only a new provider finds it again.
    virtual bool isLost() { return false; }
    /// Asked before each use outside a transaction: a database that has fallen silent must not keep the user
    /// waiting for as long as a statement may take.
    virtual bool answers() { return true; }

    virtual void check() {}
    virtual bool hasLocks() { return true; }

    virtual QStringList tables() = 0;
    virtual QList<Field> columns(const QString& table) = 0;
    virtual QString keyColumn(const QString& table) = 0;
    virtual QStringList indexes() = 0;

    virtual void setTimeout(int seconds) = 0;
    virtual unsigned writeCopy(const QString& path) = 0;
    virtual void readCopy(const QString& path, std::optional<unsigned> state) = 0;
    virtual void setTablePrefix(const QString& /*prefix*/) {} ///< tables of a server have none
    virtual void speak(Dialect /*dialect*/) {}                ///< a server speaks only its own

protected:
    static bool inserts(QStringView sql) { return sql.trimmed().startsWith(u"insert", Qt::CaseInsensitive); }
};
