/*
 * Writes the sources of a query as SQL and enters each in the scope under a fresh alias, so that
 * conditions and columns can then be looked up. source() handles a single table or nested query
 * and passes joins to join(), which comes back to source() for its left side and to side() for its
 * right. Both sides must be in the scope before their ON condition is written, and they enter it
 * from left to right.
 */
#include "platform/data/SqlWriter.h"

// The reference is taken from a pointer that may be null, so this relies on fail() not returning.
const SqlTable& SqlWriter::table(const QString& name, int place) {
    const SqlTable* table = schema_.table(name);
    if (!table)
        tokens_.fail(DataError::Missing, QString("Die Tabelle „%1“ gibt es nicht").arg(name), place);
    return *table;
}

bool SqlWriter::means(const QString& name, const SqlScope::Source& source, bool byTable) const {
    return byTable ? text::same(schema_.fullName(name), source.table) : text::same(name, source.name);
}

// Names given in the query win over table names. With "a AS b, b AS c" the name b means the first
// source, though the second one's table is called b.
const SqlScope::Source* SqlWriter::sourceNamed(const QString& name, const SqlScope& scope) const {
    for (const bool byTable : {false, true})
        for (const SqlScope::Source& source : scope.sources)
            if (means(name, source, byTable))
                return &source;
    return nullptr;
}

QByteArray SqlWriter::source(const SqlSource& source, SqlScope& scope) {
    if (!source.sides.empty())
        return join(source, scope);
    // The number is taken before a nested query is written, so an outer t1 may hold t2 and t3. The
    // counter is shared, which keeps aliases distinct across all levels.
    SqlScope::Source found{.alias = "t" + QByteArray::number(++aliases_), .name = source.alias};
    QByteArray sql;
    if (source.query) {
        refuseOnServer(source.alias.isEmpty(), "Diese Abfrage braucht einen Namen", source.place);
        // The nested query gets the outer scope, not this one, so it cannot see the sources beside
        // it.
        const Query inner = query(*source.query, scope.outer, Source);
        for (const Field& column : inner.columns) {
            found.columns << column;
            // Counted after the column was added, so the names begin with c1. Both lists must stay
            // in step, entry by entry.
            found.written << "c" + QByteArray::number(found.columns.size());
        }
        sql = "(" + inner.sql + ")";
    } else {
        const SqlTable& table = this->table(source.table, source.place);
        found.table = table.name;
        if (found.name.isEmpty())
            found.name = source.table;
        for (const Field& column : table.columns) {
            found.columns << column;
            found.written << sqlName(column.name);
        }
        sql = sqlName(table.name);
    }
    sql += " AS " + found.alias;
    scope.sources.push_back(std::move(found));
    return sql;
}

/// What stands on the right of a join.
QByteArray SqlWriter::side(const SqlSource& source, SqlScope& scope) {
    // The brackets keep a join on the right together as one operand, with its own ON inside.
    return source.sides.empty() ? this->source(source, scope) : "(" + join(source, scope) + ")";
}

QByteArray SqlWriter::join(const SqlSource& join, SqlScope& scope) {
    const QByteArray left = source(join.sides[0], scope);
    const SqlSource& right = join.sides[1];
    if (join.join != "LEFT JOIN" || right.join != "LEFT JOIN") {
        const QByteArray sql = left + " " + join.join + " " + side(right, scope);
        return join.on ? sql + " ON " + condition(*join.on, scope).sql : sql;
    }
    // "A left join (B left join C on c) on b" is "A left join B on b left join C on c", where SQLite can use
    // the indexes of B and C, if b does not look at C and c holds for no missing row of B.
    const size_t firstB = scope.sources.size();
    // B takes the scope entries from firstB up to firstC, and C those from firstC to the end.
    // Either may be several tables.
    const QByteArray b = side(right.sides[0], scope);
    const size_t firstC = scope.sources.size();
    const QByteArray c = side(right.sides[1], scope);
    const QByteArray onC = condition(*right.on, scope).sql, onB = condition(*join.on, scope).sql;
    const auto mentions = [&](const QByteArray& sql, size_t from, size_t to) {
        for (size_t i = from; i < to; ++i)
            if (sql.contains(scope.sources[i].alias + "."))
                return true;
        return false;
    };
    // Tells whether c fails when B's columns are null. A comparison with a bare column of B does,
    // and one such part is enough under AND. OR does not count, as its other branch might hold,
    // nor does a function around the column, which could turn null into a value.
    const auto comparesB = [&](const SqlExpression& condition, const auto& self) -> bool {
        if (condition.name == "AND")
            return std::any_of(condition.parts.begin(), condition.parts.end(),
                               [&](const SqlExpression& part) { return self(part, self); });
        return condition.name == "="
               && std::any_of(condition.parts.begin(), condition.parts.end(), [&](const SqlExpression& side) {
                      return side.kind == SqlExpression::Column
                             && mentions(term(side, scope).sql, firstB, firstC);
                  });
    };
    // For a row of A without a B, c cannot hold either, so both forms give one row with B and C
    // null. If one test fails, the brackets have to stay.
    if (mentions(onB, firstC, scope.sources.size()) || !comparesB(*right.on, comparesB))
        return left + " LEFT JOIN (" + b + " LEFT JOIN " + c + " ON " + onC + ") ON " + onB;
    return left + " LEFT JOIN " + b + " ON " + onB + " LEFT JOIN " + c + " ON " + onC;
}
