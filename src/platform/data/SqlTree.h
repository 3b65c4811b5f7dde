#pragma once

#include "platform/data/Field.h"

#include <memory>
#include <optional>
#include <variant>
#include <vector>

// A statement as the parser understands it: names as written, nothing looked up yet.

struct SqlSelect;

struct SqlExpression {
    enum Kind {
        Null,
        Literal,
        Column,
        Star,      ///< "*" or "A.*"
        Operation, ///< `name` is its sign or word in capitals, "NEGATIVE" for the minus before a value;
                   ///< "AND" and "OR" join any number of parts
        Function,
        Case, ///< condition, value, condition, value, ..., otherwise
        In,   ///< a value and either the list behind it or `query`
        Exists,
        Query, ///< a query with one value
    };
    Kind kind = Null;
    int place = 0; ///< in the statement, for error messages
    QString name{};
    QString table{};  ///< what stands before the point of a column or star
    int literal = -1; ///< which of the statement's literals
    bool negative = false;
    std::vector<SqlExpression> parts{};
    std::shared_ptr<SqlSelect> query{};
};

/// What a FROM names: a table, a query in brackets, or a join of two sources.
struct SqlSource {
    int place = 0;
    QString table{};
    QString alias{};
    std::shared_ptr<SqlSelect> query{};
    QByteArray join{}; ///< ",", "JOIN" or "LEFT JOIN"
    std::vector<SqlSource> sides{};
    std::optional<SqlExpression> on{};
};

struct SqlSelect {
    struct Column {
        SqlExpression value;
        QString alias;
    };
    struct Order {
        SqlExpression value;
        bool descending;
    };
    bool distinct = false;
    std::optional<SqlExpression> top;
    std::vector<Column> columns;
    std::optional<SqlSource> from;
    std::optional<SqlExpression> where, having;
    std::vector<SqlExpression> groupBy;
    std::vector<Order> orderBy; ///< of the whole union
    /// The next part of a union.
    std::shared_ptr<SqlSelect> next;
    bool unionAll = false; ///< with that part
};

struct SqlInsert {
    int place = 0;
    QString table;
    std::vector<SqlExpression> columns; ///< none: all, in the table's order
    SqlSelect select;                   ///< of VALUES, too: a query without FROM
};

struct SqlUpdate {
    struct Assignment {
        SqlExpression column, value;
    };
    SqlSource target;              ///< the embedded database joins here ...
    std::optional<SqlSource> from; ///< ... and SQL Server there
    std::vector<Assignment> assignments;
    std::optional<SqlExpression> where;
};

struct SqlDelete {
    int place = 0;
    bool starred = false; ///< "delete * ..", "delete A.* .."
    QString target;       ///< table or alias whose rows go; "" for that of `from`
    SqlSource from;
    std::optional<SqlExpression> where;
};

struct SqlDefinition {
    enum Kind { CreateTable, DropTable, AddColumns, AlterColumn, DropColumn, AddKey, CreateIndex, DropIndex };
    struct Column : Field {
        bool counter = false;
        bool key = false;
        bool notNull = false;
    };
    Kind kind;
    int place = 0;
    QString table{};
    QString index{};
    bool unique = false;
    std::vector<Column> columns{};
    /// Of an index or key.
    struct Part {
        QString column;
        bool descending;
        int place;
    };
    std::vector<Part> parts{};
};

using SqlStatement = std::variant<SqlSelect, SqlInsert, SqlUpdate, SqlDelete, SqlDefinition>;
