/*
 * Holds a query to the rules for groups, DISTINCT and sorting, and reports the place of the first
 * expression that breaks one. checkGroups() decides whether rows are gathered at all, then sends
 * the columns and the HAVING condition down through checkGrouped(); checkOrder() does the like for
 * a sort value. Both rest on same(), which decides whether two expressions mean one thing.
 */
#include "platform/data/SqlFunctions.h"
#include "platform/data/SqlWriter.h"

#include <algorithm>

// SQL Server is stricter than the embedded database. Statements in its dialect are refused here as there, so
// that tests without a server find them.

void SqlWriter::refuseOnServer(bool wrong, const char* reason, int place) const {
    if (wrong && server_)
        fail(reason, place);
}

/// Where one row stands for many, each column must be one that they share.
void SqlWriter::checkGroups(const SqlSelect& select, const SqlScope& scope) {
    // One column that sums up is enough to gather the rows, even without GROUP BY, so a plain
    // column beside it is refused.
    const bool grouped = !select.groupBy.empty() || select.having
                         || std::any_of(select.columns.begin(), select.columns.end(),
                                        [](const SqlSelect::Column& column) { return sumsUp(column.value); });
    if (!grouped)
        return;
    for (const SqlSelect::Column& column : select.columns)
        checkGrouped(column.value, select, scope);
    if (select.having)
        checkGrouped(*select.having, select, scope);
}

void SqlWriter::checkGrouped(const SqlExpression& expression, const SqlSelect& select,
                             const SqlScope& scope) {
    // The whole is compared before its parts: under GROUP BY a + b the column a + b passes here,
    // though a alone would fail below.
    if (std::any_of(select.groupBy.begin(), select.groupBy.end(),
                    [&](const SqlExpression& group) { return same(expression, group, scope); }))
        return;
    if (expression.kind == SqlExpression::Star
        || (expression.kind == SqlExpression::Column && find(expression, scope)))
        fail("Diese Spalte steht nicht unter „Group by“", expression.place);
    if (expression.kind != SqlExpression::Function) {
        for (const SqlExpression& part : expression.parts)
            checkGrouped(part, select, scope);
        return;
    }
    if (isSum(expression.name))
        return;
    // Arguments marked 'i' are left out of the check. The marks are read by position, so a
    // function needs one for each argument.
    const SqlFunction* function = sqlFunction(expression.name, expression.parts.size());
    for (size_t i = 0; i < expression.parts.size(); ++i)
        if (function ? function->arguments[i] != 'i' : i > 0) // convert() begins with a type
            checkGrouped(expression.parts[i], select, scope);
}

/// Rows without doubles are sorted only by what they show, groups by what their rows share.
void SqlWriter::checkOrder(const SqlSelect& select, const SqlExpression& value, const SqlScope& scope) {
    if (select.distinct
        && std::none_of(select.columns.begin(), select.columns.end(),
                        [&](const SqlSelect::Column& column) { return same(column.value, value, scope); }))
        fail("Danach lässt sich nicht sortieren: Die Spalte gehört nicht zur Abfrage", value.place);
    if (!select.groupBy.empty())
        checkGrouped(value, select, scope);
}

bool SqlWriter::same(const SqlExpression& a, const SqlExpression& b, const SqlScope& scope) {
    // Nested queries never count as the same, so a doubtful case is refused rather than let
    // through.
    if (a.kind != b.kind || a.parts.size() != b.parts.size() || a.query || b.query)
        return false;
    switch (a.kind) {
    case SqlExpression::Column: {
        // Two spellings of one column, with and without its table, are equal if both lead to the
        // same SQL. If either is not found, the names decide.
        const auto first = find(a, scope), second = find(b, scope);
        return first && second ? first->sql == second->sql : text::same(a.name, b.name);
    }
    case SqlExpression::Literal:
        return a.negative == b.negative
               && tokens_.literals()[size_t(a.literal)].text == tokens_.literals()[size_t(b.literal)].text;
    default:
        if (!text::same(a.name, b.name) || !text::same(a.table, b.table))
            return false;
        // Parts are compared in order, so a + b is not the same as b + a.
        for (size_t i = 0; i < a.parts.size(); ++i)
            if (!same(a.parts[i], b.parts[i], scope))
                return false;
        return true;
    }
}
