#include "platform/data/RowFilter.h"

#include "platform/data/SqlParser.h"
#include "platform/data/SqlTypes.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"

namespace {

using Cell = std::function<Value(const Rows&, int)>;
using Test = RowFilter::Test;

/// Below, at or above 0; empty when one is Null.
std::optional<int> compare(const Value& a, const Value& b) {
    if (a.isNull() || b.isNull())
        return {};
    const auto order = [](const auto& x, const auto& y) { return x < y ? -1 : y < x ? 1 : 0; };
    if (a.isDate() || b.isDate()) {
        const auto x = a.isDate() ? a.date() : sql::dateIn(a.text());
        const auto y = b.isDate() ? b.date() : sql::dateIn(b.text());
        if (x && y)
            return order(*x, *y);
    } else if (a.isNumber() || b.isNumber()) {
        const auto x = a.isNumber() ? a.number() : text::storedNumber(a.text());
        const auto y = b.isNumber() ? b.number() : text::storedNumber(b.text());
        if (x && y)
            return order(*x, *y);
    }
    return text::compare(a.text(), b.text());
}

Value literal(const SqlToken& token) {
    switch (token.kind) {
    case SqlToken::Whole:
        return token.text.toLongLong();
    case SqlToken::Number:
        return token.text.toDouble();
    case SqlToken::Date: {
        const auto date = sql::dateIn(token.text);
        return date ? Value(*date) : Value();
    }
    default:
        return token.text.toString().replace("''", "'");
    }
}

struct Builder {
    const SqlTokens& tokens;
    const std::function<int(const QString&)>& field;

    Cell cell(const SqlExpression& expression) const {
        if (expression.kind == SqlExpression::Column) {
            const int column = field(expression.table.isEmpty() ? expression.name
                                                                : expression.table + u'.' + expression.name);
            return [column](const Rows& rows, int row) { return rows.value(row, column); };
        }
        if (expression.kind != SqlExpression::Literal)
            tokens.fail("Ein Filter vergleicht nur Felder und feste Werte", expression.place);
        Value value = literal(tokens.literals()[size_t(expression.literal)]);
        if (expression.negative)
            value = -value.number();
        return [value](const Rows&, int) { return value; };
    }

    Test comparison(const SqlExpression& expression, const Cell& a, const Cell& b) const {
        const auto when = [&](auto holds) -> Test {
            return [a, b, holds](const Rows& rows, int row) -> std::optional<bool> {
                const auto order = compare(a(rows, row), b(rows, row));
                return order ? std::optional<bool>(holds(*order)) : std::nullopt;
            };
        };
        const QString& sign = expression.name;
        if (sign == "=")
            return when([](int order) { return order == 0; });
        if (sign == "<>" || sign == "!=")
            return when([](int order) { return order != 0; });
        if (sign == "<")
            return when([](int order) { return order < 0; });
        if (sign == "<=")
            return when([](int order) { return order <= 0; });
        if (sign == ">")
            return when([](int order) { return order > 0; });
        if (sign == ">=")
            return when([](int order) { return order >= 0; });
        if (sign == "LIKE")
            return [a, b](const Rows& rows, int row) -> std::optional<bool> {
                const Value text = a(rows, row), pattern = b(rows, row);
                if (text.isNull() || pattern.isNull())
                    return {};
                return text::like(text.text(), pattern.text());
            };
        tokens.fail("Das kann ein Filter nicht prüfen", expression.place);
    }

    static Test both(Test a, Test b) {
        return [a = std::move(a), b = std::move(b)](const Rows& rows, int row) -> std::optional<bool> {
            const auto x = a(rows, row);
            if (x && !*x)
                return false;
            const auto y = b(rows, row);
            return y && !*y ? y : x ? y : x;
        };
    }
    static Test no(Test a) {
        return [a = std::move(a)](const Rows& rows, int row) -> std::optional<bool> {
            const auto x = a(rows, row);
            return x ? std::optional<bool>(!*x) : std::nullopt;
        };
    }

    Test test(const SqlExpression& expression) const {
        const auto& parts = expression.parts;
        if (expression.kind == SqlExpression::In && !expression.query) {
            const SqlExpression equal{
                .kind = SqlExpression::Operation, .place = expression.place, .name = "="};
            Test none = [](const Rows&, int) { return true; };
            for (size_t i = 1; i < parts.size(); ++i)
                none = both(none, no(comparison(equal, cell(parts[0]), cell(parts[i]))));
            return no(none);
        }
        if (expression.kind != SqlExpression::Operation)
            tokens.fail("Hier fehlt ein Vergleich", expression.place);
        if (expression.name == "AND" || expression.name == "OR") { // a or b: not (not a and not b)
            const auto part = [&](size_t i) {
                return expression.name == "OR" ? no(test(parts[i])) : test(parts[i]);
            };
            Test all = part(0);
            for (size_t i = 1; i < parts.size(); ++i)
                all = both(std::move(all), part(i));
            return expression.name == "OR" ? no(std::move(all)) : all;
        }
        if (expression.name == "NOT")
            return no(test(parts[0]));
        if (expression.name == "IS NULL")
            return [value = cell(parts[0])](const Rows& rows, int row) { return value(rows, row).isNull(); };
        if (parts.size() != 2)
            tokens.fail("Das kann ein Filter nicht prüfen", expression.place);
        return comparison(expression, cell(parts[0]), cell(parts[1]));
    }
};

} // namespace

RowFilter::RowFilter(const QString& condition, const std::function<int(const QString&)>& field) {
    const QString sql = "Select * where " + condition;
    const SqlTokens tokens(sql);
    const SqlStatement statement = SqlParser(tokens).statement();
    const auto* select = std::get_if<SqlSelect>(&statement);
    if (!select || !select->where)
        tokens.fail("Der Filter ist keine Bedingung", 0);
    test_ = Builder{tokens, field}.test(*select->where);
}
