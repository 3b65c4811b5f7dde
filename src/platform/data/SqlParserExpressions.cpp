#include "platform/data/SqlParser.h"

SqlExpression SqlParser::operation(const char* name, int place, std::vector<SqlExpression> parts) const {
    return {.kind = SqlExpression::Operation, .place = place, .name = name, .parts = std::move(parts)};
}

std::vector<SqlExpression> SqlParser::expressions() {
    std::vector<SqlExpression> all;
    do {
        all.push_back(expression());
    } while (take(","));
    return all;
}

// From the loosest binding to the tightest: OR, AND, NOT, comparisons, sums, products, single values.

SqlExpression SqlParser::expression() {
    const auto chain = [this](const char* word, const auto& part) {
        SqlExpression first = part();
        const int at = place();
        if (!take(word))
            return first;
        std::vector<SqlExpression> parts;
        parts.push_back(std::move(first));
        do
            parts.push_back(part());
        while (take(word));
        return operation(word, at, std::move(parts));
    };
    return chain("OR", [&] { return chain("AND", [this] { return negation(); }); });
}

SqlExpression SqlParser::negation() {
    const Level level(*this);
    const int at = place();
    return take("NOT") ? operation("NOT", at, {negation()}) : comparison();
}

SqlExpression SqlParser::comparison() {
    const Level level(*this);
    SqlExpression left = sum();
    for (;;) {
        enter();
        const int place = this->place();
        if (take("IS")) {
            const bool negated = take("NOT");
            expect("NULL");
            left = operation("IS NULL", place, {std::move(left)});
            if (negated)
                left = operation("NOT", place, {std::move(left)});
            continue;
        }
        const bool negated =
            at("NOT") && (follows("IN") || follows("LIKE") || follows("BETWEEN")) && take("NOT");
        if (take("IN")) {
            left = inList(std::move(left));
        } else if (take("LIKE")) {
            left = operation("LIKE", place, {std::move(left), sum()});
        } else if (take("BETWEEN")) {
            SqlExpression lowest = sum();
            expect("AND");
            left = operation("BETWEEN", place, {std::move(left), std::move(lowest), sum()});
        } else {
            const char* found = nullptr;
            for (const char* sign : {"=", "<>", "<=", ">=", "<", ">", "!="})
                if (!found && take(sign))
                    found = sign;
            if (!found)
                return left;
            left = operation(found, place, {std::move(left), sum()});
        }
        if (negated)
            left = operation("NOT", place, {std::move(left)});
    }
}

SqlExpression SqlParser::inList(SqlExpression value) {
    SqlExpression in{.kind = SqlExpression::In, .place = place()};
    in.parts.push_back(std::move(value));
    expect("(");
    if (at("SELECT")) {
        in.query = std::make_shared<SqlSelect>(select());
    } else {
        for (SqlExpression& element : expressions())
            in.parts.push_back(std::move(element));
    }
    expect(")");
    return in;
}

SqlExpression SqlParser::sum() {
    const Level level(*this);
    SqlExpression left = product();
    for (;;) {
        enter();
        const int place = this->place();
        const char* sign = take("+") ? "+" : take("-") ? "-" : take("&") ? "&" : nullptr;
        if (!sign)
            return left;
        left = operation(sign, place, {std::move(left), product()});
    }
}

SqlExpression SqlParser::product() {
    const Level level(*this);
    SqlExpression left = value();
    for (;;) {
        enter();
        const int place = this->place();
        const char* sign = take("*") ? "*" : take("/") ? "/" : nullptr;
        if (!sign)
            return left;
        left = operation(sign, place, {std::move(left), value()});
    }
}

SqlExpression SqlParser::value() {
    const Level level(*this);
    const int place = this->place();
    if (now_->isLiteral()) {
        ++now_;
        return {.kind = SqlExpression::Literal, .place = place, .literal = literals_++};
    }
    if (take("-")) {
        SqlExpression inner = value();
        if (inner.kind == SqlExpression::Literal && now_[-1].kind != SqlToken::Text) {
            inner.negative = !inner.negative;
            return inner;
        }
        return operation("NEGATIVE", place, {std::move(inner)});
    }
    if (take("+"))
        return value();
    if (take("*"))
        return {.kind = SqlExpression::Star, .place = place};
    if (take("NULL"))
        return {.kind = SqlExpression::Null, .place = place};
    if (take("CASE"))
        return cases();
    if (take("EXISTS")) {
        expect("(");
        SqlExpression exists{.kind = SqlExpression::Exists, .place = place};
        exists.query = std::make_shared<SqlSelect>(select());
        expect(")");
        return exists;
    }
    if (take("(")) {
        if (at("SELECT")) {
            SqlExpression query{.kind = SqlExpression::Query, .place = place};
            query.query = std::make_shared<SqlSelect>(select());
            expect(")");
            return query;
        }
        SqlExpression inner = expression();
        expect(")");
        return inner;
    }
    if (!atName() && !at("LEFT") && !at("RIGHT"))
        fail("Hier fehlt ein Wert");
    return nameOrCall();
}

SqlExpression SqlParser::nameOrCall() {
    SqlExpression result{.kind = SqlExpression::Column, .place = place()};
    if ((at("LEFT") || at("RIGHT")) && follows("(")) // keywords elsewhere
        result.name = (now_++)->text.toString();
    else
        result.name = name();
    if (take("(")) {
        result.kind = SqlExpression::Function;
        if (!at(")"))
            result.parts = expressions();
        expect(")");
    } else if (take(".")) {
        result.table = result.name;
        result.name.clear();
        if (take("*"))
            result.kind = SqlExpression::Star;
        else if (now_->kind == SqlToken::Name || now_->kind == SqlToken::Quoted)
            result.name = (now_++)->text.toString();
        else
            fail("Hier fehlt ein Name");
    }
    return result;
}

SqlExpression SqlParser::cases() {
    SqlExpression all{.kind = SqlExpression::Case, .place = place()};
    std::optional<SqlExpression> compared;
    if (!at("WHEN"))
        compared = expression();
    while (take("WHEN")) {
        const int place = this->place();
        SqlExpression condition = expression();
        if (compared)
            condition = operation("=", place, {*compared, std::move(condition)});
        all.parts.push_back(std::move(condition));
        expect("THEN");
        all.parts.push_back(expression());
    }
    all.parts.push_back(take("ELSE") ? expression() : SqlExpression{.place = place()});
    expect("END");
    return all;
}
