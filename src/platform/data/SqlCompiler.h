#pragma once

#include "platform/data/Connection.h"

struct sqlite3;

/// What the compiler makes of one statement of the program. The statement's literals are the plan's
/// parameters, so that one plan serves all statements of the same shape.
struct SqlPlan {
    enum Kind { Query, Insert, Update, Delete, Define };
    Kind kind = Query;

    /// SQLite's text with parameters ?1, ?2, ..., not all of which need occur. Several statements for some
    /// definitions; they run in one transaction.
    QList<QByteArray> sql;

    /// An UPDATE over a join changes its target once for each joined row, each time on the values left by the
    /// row before: when this is not empty, it is read whole first, and sql runs for each of its rows, whose
    /// columns are bound behind the literals.
    QByteArray joinedRows;

    /// Of a query: the columns as the program expects them, and where each comes from ("" for an expression).
    struct Column : Field {
        QString table;     ///< real name of the table
        QString tableName; ///< alias or name by which the statement calls it
        QString column;
    };
    QList<Column> columns;
};

/// Translates the program's SQL, written for the embedded database or for SQL Server, into SQLite's. It
/// parses the whole statement, resolves names against the schema in any letter case, infers types and writes
/// new text from that. Errors are DataErrors that name the place in the statement.
///
///     SqlCompiler compiler(handle);
///     QList<Value> parameters;
///     const SqlPlan& plan = compiler.compile(sql, Dialect::Embedded, parameters);
class SqlCompiler {
public:
    /// Registers the functions and the collation that the written SQL needs, too.
    explicit SqlCompiler(sqlite3* database);
    ~SqlCompiler();
    SqlCompiler(const SqlCompiler&) = delete;
    SqlCompiler& operator=(const SqlCompiler&) = delete;

    /// The plan stays valid until the next call. Parameters come converted to the type of the column that
    /// they are written to.
    const SqlPlan& compile(const QString& sql, Dialect dialect, QList<Value>& parameters);

    /// Stands before all names of tables in the file. Statements and the names below do without it.
    void setPrefix(const QString& prefix);

    /// The schema, read from the file when another process or a definition changed it.
    QStringList tables();
    QList<Field> columns(const QString& table);
    /// Real name of the table's counter key; "" when it has none.
    QString keyColumn(const QString& table);
    QStringList indexes(); ///< "Table.Index"

private:
    struct State;
    std::unique_ptr<State> state_;
};

/// How SQLite keeps values, for whoever binds or reads them: whole numbers and numbers as they are, texts as
/// UTF-8, dates as "2026-12-24 13:05:09", money exact to four decimals.
QString toStoredDate(const QDateTime& date);
QDateTime fromStoredDate(QStringView text);
