#pragma once

#include "platform/data/Provider.h"

#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QHash>

/// SQL Server through ODBC. Statements reach the server as they are written.
class OdbcProvider : public Provider {
public:
    OdbcProvider(const DatabaseAddress& address, int connectTimeout);
    ~OdbcProvider() override;
    /// What the driver is told. It holds the password.
    static QString driverText(const DatabaseAddress& address);

    qint64 execute(const QString& sql) override;
    QList<qint64> executeAll(const QStringList& statements) override;
    qint64 lastKey() const override { return lastKey_; }
    void read(const QString& sql, Result& result) override;

    void begin(int level, Locks locks) override;
    void lockDocuments() override;
    void commit(int level) override;
    void rollBack(int level) override;
    bool inTransaction() override { return inTransaction_; }
    bool isLost() override;
    bool answers() override;

    QStringList tables() override;
    QList<Field> columns(const QString& table) override;
    QString keyColumn(const QString& table) override;
    QStringList indexes() override;

    void setTimeout(int seconds) override { timeout_ = seconds; }
    unsigned writeCopy(const QString& path) override;
    void readCopy(const QString& path, std::optional<unsigned> state) override;

private:
    class Statement;
    template<class Work>
    void attempt(Work work, int tries = 3);
    auto within(int seconds);
    void disconnect();
    qint64 send(const QStringList& statements, QList<qint64>& keys);
    QStringList names(const QString& sql); ///< the only column of a query
    void lock(const char* name, int milliseconds);
    DataError explained(QList<DataError::Entry> reports);
    void checkLetters(const QString& sql);
    bool isNarrow(const QString& table, const QString& column);

    void* environment_ = nullptr;
    void* connection_ = nullptr;
    QElapsedTimer heard_; ///< since its last answer
    int timeout_ = 0;
    bool inTransaction_ = false;
    qint64 lastKey_ = 0;
    QHash<QString, QList<Field>> tables_; ///< by folded name, until something is defined anew
};
