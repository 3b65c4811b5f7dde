/*
 * Parses statements to find which table columns stand behind them. KeyedQuery::of() adds the key
 * of the first table to a query, writtenTexts() lists the texts that an insert or update writes,
 * and findOrigins() notes for the columns of a result where they come from. Each parses the text
 * anew, and a statement that does not fit gives an empty answer or leaves the result as it was.
 */
#include "platform/data/KeyedQuery.h"

#include "platform/data/SqlFunctions.h"
#include "platform/data/SqlParser.h"
#include "platform/text/Case.h"

#include <algorithm>

// With an alias, SQL knows the table only by that name.
static const QString& nameOf(const SqlSource& source) {
    return source.alias.isEmpty() ? source.table : source.alias;
}

/// Where the list of columns of the outer query ends.
static int placeOfFrom(const SqlTokens& tokens) {
    // In "SELECT (SELECT MAX(a) FROM t) FROM u" the first FROM stands at depth 1 and is passed
    // over; the place of the second is returned.
    int depth = 0;
    for (const SqlToken& token : tokens.all()) {
        if (token.is(QLatin1StringView("(")))
            ++depth;
        else if (token.is(QLatin1StringView(")")))
            --depth;
        else if (depth == 0 && token.is(QLatin1StringView("FROM")))
            return token.place;
    }
    return -1;
}

std::optional<KeyedQuery> KeyedQuery::of(const QString& sql, Provider& provider) {
    const SqlTokens tokens(sql);
    const SqlStatement statement = SqlParser(tokens).statement();
    const auto* select = std::get_if<SqlSelect>(&statement);
    // In a query with DISTINCT, a union, groups or sums, a row does not stand for one row of a
    // table, or a further column would change the result.
    if (!select || !select->from || select->distinct || select->next || !select->groupBy.empty()
        || std::any_of(select->columns.begin(), select->columns.end(),
                       [](const SqlSelect::Column& column) { return sumsUp(column.value); }))
        return {};
    // Goes down the left side of nested joins to the table written first.
    const SqlSource* first = &*select->from;
    while (!first->sides.empty())
        first = &first->sides.front();
    const QString key = first->table.isEmpty() ? QString() : provider.keyColumn(first->table);
    if (key.isEmpty())
        return {};
    const int from = placeOfFrom(tokens);
    // With the key Id, "SELECT Name FROM Kunden k" becomes "SELECT Name ,[k].[Id] as [row key]
    // FROM Kunden k". The key comes last, so the other columns keep their positions.
    return KeyedQuery{sql.left(from) + QString(",[%1].[%2] as [row key] ").arg(nameOf(*first), key)
                          + sql.mid(from),
                      first->table, nameOf(*first), key};
}

// Compares the alias, not the table, so that a table joined to itself counts only where its key
// was taken. Computed columns have no column name and do not belong.
bool KeyedQuery::holds(const SqlPlan::Column& column) const {
    return !column.column.isEmpty() && text::same(column.tableName, tableName);
}

QList<WrittenText> writtenTexts(const QString& sql) {
    QList<WrittenText> texts;
    const SqlTokens tokens(sql, Dialect::SqlServer);
    const auto add = [&](const QString& table, const SqlExpression& column, const SqlExpression& value) {
        // Only a bare literal counts; a text within a larger expression is left out.
        if (value.kind != SqlExpression::Literal)
            return;
        const SqlToken& literal = tokens.literals()[size_t(value.literal)];
        if (literal.kind == SqlToken::Text)
            texts << WrittenText{table, column.name, literal.text.toString().replace("''", "'")};
    };
    const SqlStatement statement = SqlParser(tokens).statement();
    if (const auto* insert = std::get_if<SqlInsert>(&statement)) {
        // Columns and values pair by position, as far as the shorter list goes.
        for (size_t i = 0; i < qMin(insert->columns.size(), insert->select.columns.size()); ++i)
            add(insert->table, insert->columns[i], insert->select.columns[i].value);
    } else if (const auto* update = std::get_if<SqlUpdate>(&statement)) {
        for (const SqlUpdate::Assignment& assignment : update->assignments)
            add(update->target.table, assignment.column, assignment.value);
    }
    return texts;
}

// Lists the tables from left to right, the order in which "*" shows their columns. The pointers
// lead into the parsed statement, which must outlive them.
static void collect(const SqlSource& source, std::vector<const SqlSource*>& all) {
    if (source.sides.empty())
        all.push_back(&source);
    for (const SqlSource& side : source.sides)
        collect(side, all);
}

void findOrigins(const QString& sql, const std::function<QList<Field>(const QString&)>& columnsOf,
                 QList<SqlPlan::Column>& result) {
    const SqlTokens tokens(sql);
    const SqlStatement statement = SqlParser(tokens).statement();
    const auto* select = std::get_if<SqlSelect>(&statement);
    if (!select || !select->from || select->next)
        return;
    std::vector<const SqlSource*> sources;
    collect(*select->from, sources);

    // Moves on by one for each column of the result, known origin or not, to keep in step: if a
    // has 3 columns, b.x in "SELECT a.*, b.x" is entry 3, counted from 0.
    auto shown = result.begin();
    const auto add = [&](const SqlSource* source, const QString& column) {
        if (shown == result.end())
            return;
        if (source && !source->table.isEmpty()) {
            shown->table = source->table;
            shown->tableName = nameOf(*source);
            shown->column = column;
        }
        ++shown;
    };
    for (const SqlSelect::Column& column : select->columns) {
        const SqlExpression& value = column.value;
        const auto meant = [&](const SqlSource* source) {
            return value.table.isEmpty() || text::same(nameOf(*source), value.table);
        };
        if (value.kind == SqlExpression::Star) {
            for (const SqlSource* source : sources) {
                if (!meant(source))
                    continue;
                if (source->query) // a table made by a query: what follows cannot be counted
                    return;
                for (const Field& field : columnsOf(source->table))
                    add(source, field.name);
            }
        } else if (value.kind == SqlExpression::Column) {
            const auto has = [&](const SqlSource* source) {
                if (!meant(source))
                    return false;
                // A named or single table needs no look at its columns. Otherwise the first table
                // that has the column is taken.
                if (!value.table.isEmpty() || sources.size() == 1)
                    return true;
                const QList<Field> fields = columnsOf(source->table);
                return std::any_of(fields.begin(), fields.end(),
                                   [&](const Field& field) { return text::same(field.name, value.name); });
            };
            const auto source = std::find_if(sources.begin(), sources.end(), has);
            add(source == sources.end() ? nullptr : *source, value.name);
        } else {
            // A computed value has no origin but takes up its place.
            add(nullptr, {});
        }
    }
}
