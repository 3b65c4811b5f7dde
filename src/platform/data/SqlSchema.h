#pragma once

#include "platform/data/Field.h"
#include "platform/text/Case.h"

#include <QStringList>

#include <map>

struct sqlite3;
struct sqlite3_stmt;

struct SqlTable {
    struct Column : Field {
        bool notNull = false;
    };
    QString name{}; ///< as it was created
    QList<Column> columns{};
    QString key{}; ///< the counter; "" when there is none

    /// -1 when there is no such column.
    int indexOf(QStringView column) const;
};

/// The tables of the open file. Names are found in any letter case, umlauts included.
class SqlSchema {
public:
    explicit SqlSchema(sqlite3* database);
    ~SqlSchema();
    SqlSchema(const SqlSchema&) = delete;
    SqlSchema& operator=(const SqlSchema&) = delete;

    /// True when a definition, of this process or another one, has changed the file since the last call. What
    /// was read before is then read again.
    bool refresh();

    /// Stands before the names of the tables in the file, which statements write without it.
    void setPrefix(const QString& prefix);
    /// A table's name in the file; one that has the prefix already stays.
    QString fullName(QStringView name) const;
    QStringList withoutPrefix(QStringList names) const;

    QStringList tables();
    /// Valid until refresh(); nullptr when there is no such table.
    const SqlTable* table(QStringView name);
    /// Statements that make the table's indexes.
    QList<QByteArray> indexes(const SqlTable& table);
    QStringList indexes(); ///< "Table.Index" of all tables

private:
    void readNames();
    sqlite3* database_;
    QString prefix_;
    sqlite3_stmt* version_ = nullptr;
    int known_ = -1;
    bool named_ = false;
    std::map<QString, SqlTable, text::Less> tables_; ///< those not asked for yet have no columns
};

/// Quoted for SQLite.
QByteArray sqlName(QStringView name);
