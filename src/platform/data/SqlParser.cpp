#include "platform/data/SqlParser.h"

#include "platform/data/DataError.h"

#include <algorithm>

bool SqlParser::take(const char* word) {
    if (!at(word))
        return false;
    ++now_;
    return true;
}

void SqlParser::expect(const char* word) {
    if (!take(word))
        fail(QString("Hier fehlt „%1“").arg(word));
}

void SqlParser::enter() {
    constexpr int deepest = 500;
    if (++depth_ > deepest)
        fail("Die Anweisung ist zu tief geschachtelt");
}

bool SqlParser::atName() const {
    static constexpr const char* keywords[] = {
        "AND",   "AS",     "ASC",   "BETWEEN", "CASE",   "DESC", "ELSE", "END",   "EXISTS", "FROM", "FULL",
        "GROUP", "HAVING", "IN",    "INNER",   "INTO",   "IS",   "JOIN", "LEFT",  "LIKE",   "NOT",  "NULL",
        "ON",    "OR",     "ORDER", "RIGHT",   "SELECT", "SET",  "THEN", "UNION", "VALUES", "WHEN", "WHERE"};
    return now_->kind == SqlToken::Quoted
           || (now_->kind == SqlToken::Name
               && std::none_of(std::begin(keywords), std::end(keywords),
                               [this](const char* keyword) { return at(keyword); }));
}

QString SqlParser::name() {
    if (!atName())
        fail("Hier fehlt ein Name");
    return (now_++)->text.toString();
}

QString SqlParser::alias() {
    if (take("AS"))
        return now_->kind == SqlToken::Text ? (now_++)->text.toString() : name();
    return atName() ? name() : QString();
}

SqlStatement SqlParser::statement() {
    identityInsert();
    SqlStatement statement = oneStatement();
    while (take(";"))
        identityInsert();
    if (now_->kind != SqlToken::End)
        fail("Hier endet die Anweisung, der Text geht aber weiter");
    return statement;
}

/// SQL Server wants to be told before and after a counter is given a value; the embedded database takes it
/// anyway.
void SqlParser::identityInsert() {
    if (!at("SET") || !follows("IDENTITY_INSERT"))
        return;
    now_ += 2;
    name();
    if (!take("ON"))
        expect("OFF");
    take(";");
}

SqlStatement SqlParser::oneStatement() {
    if (at("SELECT"))
        return select();
    if (take("INSERT"))
        return insert();
    if (take("UPDATE"))
        return update();
    if (take("DELETE"))
        return deleteRows();
    if (take("CREATE"))
        return create();
    if (take("ALTER"))
        return alter();
    if (take("DROP"))
        return drop();
    fail("Keine SQL-Anweisung");
}

SqlSelect SqlParser::select() {
    const Level level(*this);
    SqlSelect first = selectPart();
    SqlSelect* last = &first;
    while (take("UNION")) {
        enter();
        last->unionAll = take("ALL");
        last->next = std::make_shared<SqlSelect>(selectPart());
        last = last->next.get();
    }
    if (take("ORDER")) {
        expect("BY");
        do {
            SqlExpression value = expression();
            const bool descending = take("DESC");
            if (!descending)
                take("ASC");
            first.orderBy.push_back({std::move(value), descending});
        } while (take(","));
    }
    return first;
}

SqlSelect SqlParser::selectPart() {
    SqlSelect select;
    expect("SELECT");
    select.distinct = take("DISTINCT");
    if (!select.distinct)
        take("ALL");
    if (at("TOP") && now_[1].kind == SqlToken::Whole) {
        ++now_;
        select.top = value();
    }
    selectList(select);
    if (take("FROM"))
        select.from = sources();
    if (take("WHERE"))
        select.where = expression();
    if (take("GROUP")) {
        expect("BY");
        select.groupBy = expressions();
    }
    if (take("HAVING"))
        select.having = expression();
    return select;
}

void SqlParser::selectList(SqlSelect& select) {
    do {
        SqlExpression value = expression();
        select.columns.push_back({std::move(value), alias()});
    } while (take(","));
}

SqlSource SqlParser::sources() {
    const Level level(*this);
    SqlSource left = joinedSource();
    while (take(",")) {
        enter();
        const int place = left.place;
        SqlSource right = joinedSource();
        left = {.place = place, .join = ",", .sides = {std::move(left), std::move(right)}};
    }
    return left;
}

SqlSource SqlParser::joinedSource() {
    SqlSource left = source();
    for (QByteArray words = joinWords(); !words.isEmpty(); words = joinWords()) {
        enter();
        const int place = left.place;
        SqlSource right = source();
        left = {.place = place, .join = words, .sides = {std::move(left), std::move(right)}};
        expect("ON");
        left.on = expression();
    }
    return left;
}

QByteArray SqlParser::joinWords() {
    if (take("JOIN"))
        return "JOIN";
    for (const char* side : {"INNER", "LEFT", "RIGHT"}) {
        if (!take(side))
            continue;
        take("OUTER");
        expect("JOIN");
        return side == QByteArrayView("INNER") ? QByteArray("JOIN") : side + QByteArray(" JOIN");
    }
    return {};
}

SqlSource SqlParser::source() {
    SqlSource source;
    source.place = place();
    if (!take("(")) {
        source.table = name();
        source.alias = alias();
        return source;
    }
    if (at("SELECT")) {
        source.query = std::make_shared<SqlSelect>(select());
        expect(")");
        source.alias = alias();
        return source;
    }
    source = sources();
    expect(")");
    return source;
}

SqlInsert SqlParser::insert() {
    SqlInsert insert;
    expect("INTO");
    insert.place = place();
    insert.table = name();
    if (take("(")) {
        do {
            insert.columns.push_back(nameOrCall());
        } while (take(","));
        expect(")");
    }
    if (!take("VALUES")) {
        insert.select = select();
        return insert;
    }
    expect("(");
    for (SqlExpression& value : expressions())
        insert.select.columns.push_back({std::move(value), {}});
    expect(")");
    return insert;
}

SqlUpdate SqlParser::update() {
    SqlUpdate update;
    update.target = sources();
    expect("SET");
    do {
        if (!atName())
            fail("Hier fehlt ein Name");
        SqlExpression column = nameOrCall();
        expect("=");
        update.assignments.push_back({std::move(column), expression()});
    } while (take(","));
    if (take("FROM"))
        update.from = sources();
    if (take("WHERE"))
        update.where = expression();
    return update;
}

/// "delete from T", "delete * from T as A", "delete A.* from ..", and "delete T from .." or "delete from T
/// from .." of SQL Server.
SqlDelete SqlParser::deleteRows() {
    SqlDelete result;
    result.place = place();
    result.starred = take("*");
    if (!result.starred && !at("FROM")) {
        result.target = name();
        result.starred = take(".");
        if (result.starred)
            expect("*");
    }
    expect("FROM");
    result.from = sources();
    if (at("FROM")) {
        if (!result.target.isEmpty() || !result.from.sides.empty() || result.from.query)
            fail("Hier darf kein zweites „FROM“ stehen");
        ++now_;
        result.target = result.from.table;
        result.from = sources();
    }
    if (take("WHERE"))
        result.where = expression();
    return result;
}
