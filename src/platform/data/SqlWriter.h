#pragma once

#include "platform/data/SqlCompiler.h"
#include "platform/data/SqlSchema.h"
#include "platform/data/SqlTokens.h"
#include "platform/data/SqlTree.h"

#include <deque>

/// How a literal of the statement reaches SQLite.
struct SqlParameter {
    std::optional<Field> type; ///< that it is converted to
    bool negative = false;
    bool written = false; ///< stands in SQLite's text as it is: a plan serves only statements that share it
};

/// An expression in SQLite's words, and what is known of its value.
struct SqlTerm {
    QByteArray sql{};
    std::optional<Field> type{}; ///< none: Null, which fits all
    int literal = -1;            ///< nothing but this literal
    bool column = false;         ///< nothing but a column, whose collation SQLite knows
    bool condition = false;      ///< holds or does not: no value for SQL Server
    SqlPlan::Column from{};      ///< that column

    bool isText() const { return type && type->isText(); }
    bool isLongText() const { return type && type->type == FieldType::LongText; }
    bool isNumber() const { return type && type->isNumber(); }
    bool isDate() const { return type && type->isDate(); }
};

/// What the FROM of a query brings, and the queries around it.
struct SqlScope {
    struct Source {
        QByteArray alias; ///< our own, each once in the statement
        QString name;     ///< by which the statement calls it
        QString table{};  ///< its real name
        QList<Field> columns{};
        QList<QByteArray> written{}; ///< the columns' names for SQLite
    };
    const SqlScope* outer = nullptr;
    std::deque<Source> sources; ///< they stay where they are

    /// While a joined UPDATE writes its SET: the table that changes. The values of all others are bound from
    /// the row that was read.
    const Source* changing = nullptr;
};

/// Writes a parsed statement in SQLite's words: looks names up, infers types and converts where the sides of
/// an operation differ.
class SqlWriter {
public:
    SqlWriter(SqlSchema& schema, const SqlTokens& tokens, Dialect dialect, SqlPlan& plan);
    void write(const SqlStatement& statement);
    std::vector<SqlParameter> takeParameters() { return std::move(parameters_); }

private:
    struct Query {
        QByteArray sql;
        QList<SqlPlan::Column> columns;
    };
    enum Place {
        Outermost,
        Inner,
        Exists, ///< only whether there are rows
        Source, ///< in FROM: its columns are called "c1", "c2", ...
        Stored, ///< its rows are inserted
    };
    struct Output {
        SqlTerm term;
        QString name;
        bool renamed = false; ///< by "as"
    };
    struct Part { ///< of a union
        SqlScope scope;
        std::vector<Output> columns;
        QByteArray tail; ///< what follows the select list
    };

    // SqlWriter.cpp: queries
    Query query(const SqlSelect& select, const SqlScope* outer, Place place, const QList<Field>& wanted = {});
    void read(Part& part, const SqlSelect& select, Place place);
    void readColumns(Part& part, const SqlSelect& select, Place place);
    void readStar(Part& part, const SqlExpression& star);
    static QByteArray selectList(const Part& part, const SqlSelect& select, Place place);
    void unify(std::deque<Part>& parts, Place place, const QList<Field>& wanted);
    QByteArray order(const SqlSelect& select, const Part& first);
    static QString fullName(const Part& part, const Output& column);

    // SqlWriterSources.cpp
    QByteArray source(const SqlSource& source, SqlScope& scope);
    QByteArray side(const SqlSource& source, SqlScope& scope);
    QByteArray join(const SqlSource& join, SqlScope& scope);
    const SqlTable& table(const QString& name, int place);
    /// Whether a name means this source: that by which the statement calls it, or that of its table.
    bool means(const QString& name, const SqlScope::Source& source, bool byTable) const;
    const SqlScope::Source* sourceNamed(const QString& name, const SqlScope& scope) const;
    QByteArray whereClause(const std::optional<SqlExpression>& where, const SqlScope& scope);

    // SqlWriterChanges.cpp
    void write(const SqlSelect& select);
    void write(const SqlInsert& insert);
    void write(const SqlUpdate& update);
    void writeJoined(const SqlUpdate& update);
    void write(const SqlDelete& deletion);
    int column(const SqlTable& table, const SqlExpression& column) const;
    QByteArray assignments(const SqlUpdate& update, const SqlScope::Source& target, const SqlScope& scope);

    // SqlWriterDefinitions.cpp
    void write(const SqlDefinition& definition);
    void createTable(const SqlDefinition& definition);
    void changeType(const SqlTable& table, const SqlDefinition& definition);
    QString partName(const SqlTable& table, const SqlDefinition::Part& part) const;
    void addKey(const SqlTable& table, const SqlDefinition& definition);
    void createIndex(const SqlTable& table, const SqlDefinition& definition, bool unique);

    // SqlWriterServer.cpp: what SQL Server refuses
    void refuseOnServer(bool wrong, const char* reason, int place) const;
    void checkGroups(const SqlSelect& select, const SqlScope& scope);
    void checkGrouped(const SqlExpression& expression, const SqlSelect& select, const SqlScope& scope);
    void checkOrder(const SqlSelect& select, const SqlExpression& value, const SqlScope& scope);
    bool same(const SqlExpression& a, const SqlExpression& b, const SqlScope& scope);

    // SqlWriterExpressions.cpp
    SqlTerm term(const SqlExpression& expression, const SqlScope& scope); ///< a value
    SqlTerm condition(const SqlExpression& expression, const SqlScope& scope);
    SqlTerm any(const SqlExpression& expression, const SqlScope& scope);
    SqlTerm literal(const SqlExpression& literal);
    SqlTerm column(const SqlExpression& column, const SqlScope& scope);
    std::optional<SqlTerm> find(const SqlExpression& column, const SqlScope& scope, bool byTable);
    std::optional<SqlTerm> find(const SqlExpression& column, const SqlScope& scope); ///< either way
    static SqlTerm columnTerm(const SqlScope::Source& source, int index);
    void carry(SqlTerm& column);
    SqlTerm operation(const SqlExpression& operation, const SqlScope& scope);
    SqlTerm arithmetic(const SqlExpression& operation, SqlTerm left, SqlTerm right);
    SqlTerm function(const SqlExpression& call, const SqlScope& scope);
    SqlTerm argument(const SqlExpression& part, char kind, const SqlScope& scope);
    SqlTerm convertCall(const SqlExpression& call, const SqlScope& scope);
    SqlTerm cases(const SqlExpression& cases, const SqlScope& scope);
    SqlTerm in(const SqlExpression& in, const SqlScope& scope);
    SqlTerm comparison(const QByteArray& sign, SqlTerm left, SqlTerm right, int place);
    /// Makes the two comparable and says whether the left one needs a collation.
    void match(SqlTerm& left, SqlTerm& right);
    static QByteArray collated(const SqlTerm& term);
    static std::optional<Field> common(const std::optional<Field>& a, const std::optional<Field>& b);
    /// In a query a value that cannot be converted gives Null, in a change it is an error. What is `stored`
    /// must also fit the column's range.
    SqlTerm converted(SqlTerm term, const Field& type, bool stored = false);

    [[noreturn]] void fail(const QString& reason, int place) const { tokens_.fail(reason, place); }

    SqlSchema& schema_;
    const SqlTokens& tokens_;
    SqlPlan& plan_;
    std::vector<SqlParameter> parameters_;
    bool server_;
    bool strict_ = server_;
    int aliases_ = 0;
    QList<QByteArray> carried_; ///< values of other tables that a joined UPDATE takes from the row read
};
