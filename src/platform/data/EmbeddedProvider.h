#pragma once

#include "platform/data/Provider.h"

#include <QDeadlineTimer>
#include <QHash>

struct sqlite3_stmt;

/// The working database in one SQLite file, shared by several workstations: locks are held for single
/// statements and transactions only, and whoever comes upon one waits for a while.
class EmbeddedProvider : public Provider {
public:
    /// `path` as everywhere in the program; the file must exist.
    EmbeddedProvider(const QString& path, int connectTimeout);
    ~EmbeddedProvider() override;
    static void createFile(const QString& path);

    qint64 execute(const QString& sql) override;
    qint64 lastKey() const override { return lastKey_; }
    void read(const QString& sql, Result& result) override;

    void begin(int level, Locks locks) override;
    void commit(int level) override;
    void rollBack(int level) override;
    bool inTransaction() override;
    bool answers() override; ///< not when another file has taken this one's place
    void check() override;
    bool hasLocks() override;

    QStringList tables() override { return compiler_->tables(); }
    QList<Field> columns(const QString& table) override { return compiler_->columns(table); }
    QString keyColumn(const QString& table) override { return compiler_->keyColumn(table); }
    QStringList indexes() override { return compiler_->indexes(); }

    void setTimeout(int seconds) override { timeout_ = seconds; }
    unsigned writeCopy(const QString& path) override;
    void readCopy(const QString& path, std::optional<unsigned> state) override;
    void setTablePrefix(const QString& prefix) override { compiler_->setPrefix(prefix); }
    void speak(Dialect dialect) override { dialect_ = dialect; }

private:
    class Running;
    sqlite3_stmt* prepared(const QByteArray& sql);
    qint64 run(const QByteArray& sql, const QList<Value>& parameters);
    qint64 run(const SqlPlan& plan, const QList<Value>& parameters);
    void run(const char* sql) { run(QByteArray::fromRawData(sql, qstrlen(sql)), {}); }
    bool wait(int attempt); ///< for a lock of another workstation; false to give up
    unsigned state() const; ///< as of the last lock
    QHash<QString, qint64> givenKeys() const;
    void keepKeys(const QHash<QString, qint64>& keys); ///< none of them is given again
    void forgetPrepared();
    void closeFile();

    sqlite3* database_ = nullptr;
    std::unique_ptr<SqlCompiler> compiler_;
    QHash<QByteArray, sqlite3_stmt*> prepared_;
    QDeadlineTimer deadline_{QDeadlineTimer::Forever}; ///< of the running statement
    QDeadlineTimer patience_;                          ///< of the lock that is waited for
    int timeout_ = 0;
    Dialect dialect_ = Dialect::Embedded;
    qint64 lastKey_ = 0;
};
