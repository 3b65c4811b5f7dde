#pragma once

#include "platform/data/Provider.h"

#include <functional>
#include <optional>

/// A query that also reads the key of its first table, as a last column of its own: by that its rows are
/// found again when they are changed.
struct KeyedQuery {
    QString sql;
    QString table;
    QString tableName; ///< as the query calls it
    QString key;

    /// Empty when the rows do not stand for rows of the table: groups, sums, a union, or no key.
    static std::optional<KeyedQuery> of(const QString& sql, Provider& provider);
    /// Whether this column of the result can be written.
    bool holds(const SqlPlan::Column& column) const;
};

struct WrittenText {
    QString table, column, text;
};
/// The texts that an INSERT or UPDATE writes as they stand.
QList<WrittenText> writtenTexts(const QString& sql);

/// Finds out which column of which table each result column shows, for a database that does not say so.
void findOrigins(const QString& sql, const std::function<QList<Field>(const QString&)>& columnsOf,
                 QList<SqlPlan::Column>& result);
