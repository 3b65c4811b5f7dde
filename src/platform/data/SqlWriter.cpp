#include "platform/data/SqlWriter.h"

#include "platform/data/SqlTypes.h"

SqlWriter::SqlWriter(SqlSchema& schema, const SqlTokens& tokens, SqlPlan& plan)
    : schema_(schema), tokens_(tokens), plan_(plan), parameters_(tokens.literals().size()) {}

void SqlWriter::write(const SqlStatement& statement) {
    std::visit([this](const auto& known) { write(known); }, statement);
}

void SqlWriter::write(const SqlSelect& select) {
    Query query = this->query(select, nullptr, Outermost);
    plan_.kind = SqlPlan::Query;
    plan_.sql << query.sql;
    plan_.columns = std::move(query.columns);
}

SqlWriter::Query SqlWriter::query(const SqlSelect& select, const SqlScope* outer, Place place,
                                  const QList<Field>& wanted) {
    std::deque<Part> parts;
    for (const SqlSelect* one = &select; one; one = one->next.get()) {
        Part& part = parts.emplace_back();
        part.scope.outer = outer;
        read(part, *one, place);
        if (part.terms.size() != parts[0].terms.size())
            fail("Die Teile der Abfrage haben verschieden viele Spalten", one->columns[0].value.place);
    }
    unify(parts, place, wanted);

    Query query;
    bool sorted = parts[0].distinct;
    const SqlSelect* one = &select;
    for (const Part& part : parts) {
        query.sql += part.distinct ? "SELECT DISTINCT " : "SELECT ";
        for (size_t i = 0; i < part.terms.size(); ++i) {
            const SqlTerm& term = part.terms[i];
            const bool computedMoney = term.type && term.type->type == FieldType::Money && !term.column;
            query.sql += i ? "," : "";
            query.sql += computedMoney ? "round(" + term.sql + ",4)" : collated(term);
            if (place == Source)
                query.sql += " AS c" + QByteArray::number(i + 1);
        }
        query.sql += part.tail;
        if (one->next)
            query.sql += one->unionAll ? " UNION ALL " : " UNION ";
        sorted |= one->next && !one->unionAll;
        one = one->next.get();
    }
    for (size_t i = 0; i < parts[0].terms.size(); ++i) {
        const SqlTerm& term = parts[0].terms[i];
        SqlPlan::Column column = term.column ? term.from : SqlPlan::Column();
        static_cast<Field&>(column) = term.type.value_or(Field());
        column.name = parts[0].names[qsizetype(i)];
        query.columns << column;
    }
    if (place == Outermost)
        nameDoubles(query.columns);

    if (!select.orderBy.empty()) {
        query.sql += order(select, parts[0]);
    } else if (sorted && place == Outermost) { // rows without doubles have always come in order
        for (size_t i = 0; i < parts[0].terms.size(); ++i)
            query.sql += (i ? "," : " ORDER BY ") + QByteArray::number(i + 1);
    }
    if (select.top)
        query.sql += " LIMIT " + literal(*select.top).sql;
    return query;
}

/// Gives the columns of a union's parts one type, or that which the query is wanted for.
void SqlWriter::unify(std::deque<Part>& parts, Place place, const QList<Field>& wanted) {
    if (parts.size() == 1 && wanted.isEmpty())
        return;
    for (size_t i = 0; i < parts[0].terms.size(); ++i) {
        std::optional<Field> type;
        for (const Part& part : parts)
            type = common(type, part.terms[i].type);
        if (qsizetype(i) < wanted.size())
            type = wanted[qsizetype(i)];
        for (Part& part : parts)
            if (type)
                part.terms[i] = converted(part.terms[i], *type, place == Stored);
    }
}

void SqlWriter::read(Part& part, const SqlSelect& select, Place place) {
    part.distinct = select.distinct;
    if (select.from)
        part.tail = " FROM " + source(*select.from, part.scope);
    selectList(part, select, place);
    part.tail += whereClause(select.where, part.scope);
    for (size_t i = 0; i < select.groupBy.size(); ++i)
        part.tail += (i ? "," : " GROUP BY ") + collated(term(select.groupBy[i], part.scope));
    if (select.having)
        part.tail += " HAVING " + term(*select.having, part.scope).sql;
}

void SqlWriter::selectList(Part& part, const SqlSelect& select, Place place) {
    int unnamed = 1000;
    for (const SqlSelect::Column& column : select.columns) {
        if (column.value.kind == SqlExpression::Star) {
            if (place != Exists) {
                star(part, column.value);
                continue;
            }
            part.terms.push_back({.sql = "1"});
            part.names << QString();
            continue;
        }
        part.terms.push_back(term(column.value, part.scope));
        part.names << (!column.alias.isEmpty()                      ? column.alias
                       : column.value.kind == SqlExpression::Column ? column.value.name
                                                                    : "Expr" + QString::number(unnamed++));
    }
}

void SqlWriter::star(Part& part, const SqlExpression& star) {
    bool found = false;
    for (const SqlScope::Source& source : part.scope.sources) {
        if (!star.table.isEmpty() && !text::same(star.table, source.name))
            continue;
        found = true;
        for (const Field& field : source.columns) {
            const SqlExpression column{
                .kind = SqlExpression::Column, .place = star.place, .name = field.name, .table = source.name};
            part.terms.push_back(term(column, part.scope));
            part.names << field.name;
        }
    }
    if (!found)
        fail("Diese Tabelle gehört nicht zur Abfrage", star.place);
}

/// The columns of a join that have one name each get that of their table in front.
void SqlWriter::nameDoubles(QList<SqlPlan::Column>& columns) {
    QHash<QString, int> seen;
    const auto isPlain = [](const SqlPlan::Column& column) { return text::same(column.name, column.column); };
    for (const SqlPlan::Column& column : std::as_const(columns))
        if (isPlain(column))
            ++seen[text::fold(column.name)];
    for (SqlPlan::Column& column : columns)
        if (isPlain(column) && seen[text::fold(column.name)] > 1)
            column.name = column.tableName + u'.' + column.name;
}

QByteArray SqlWriter::order(const SqlSelect& select, const Part& first) {
    QByteArray sql;
    for (const SqlSelect::Order& order : select.orderBy) {
        const SqlExpression& value = order.value;
        qsizetype position = -1;
        if (value.kind == SqlExpression::Literal) {
            parameters_[size_t(value.literal)].written = true;
            position = tokens_.literals()[size_t(value.literal)].text.toInt() - 1;
            if (position < 0 || position >= qsizetype(first.terms.size()))
                fail("Eine Spalte mit dieser Nummer hat die Abfrage nicht", value.place);
        } else if (value.kind == SqlExpression::Column && value.table.isEmpty()) {
            for (qsizetype i = 0; i < first.names.size() && position < 0; ++i)
                if (text::same(first.names[i], value.name))
                    position = i;
        }
        if (position < 0 && select.next)
            fail("Danach lässt sich eine Vereinigung nicht sortieren", value.place);
        sql += sql.isEmpty() ? " ORDER BY " : ",";
        sql += position >= 0 ? QByteArray::number(position + 1) : collated(term(value, first.scope));
        if (order.descending)
            sql += " DESC";
    }
    return sql;
}

QByteArray SqlWriter::whereClause(const std::optional<SqlExpression>& where, const SqlScope& scope) {
    return where ? " WHERE " + term(*where, scope).sql : QByteArray();
}

QByteArray SqlWriter::source(const SqlSource& source, SqlScope& scope) {
    if (!source.sides.empty()) {
        const QByteArray left = this->source(source.sides[0], scope);
        QByteArray right = this->source(source.sides[1], scope);
        if (!source.sides[1].sides.empty())
            right = "(" + right + ")";
        return left + " " + source.join + " " + right
               + (source.on ? " ON " + term(*source.on, scope).sql : "");
    }
    SqlScope::Source found{.alias = "t" + QByteArray::number(++aliases_), .name = source.alias};
    QByteArray sql;
    if (source.query) {
        const Query inner = query(*source.query, scope.outer, Source);
        for (const Field& column : inner.columns) {
            found.columns << column;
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

const SqlTable& SqlWriter::table(const QString& name, int place) {
    const SqlTable* table = schema_.table(name);
    if (!table)
        tokens_.fail(DataError::Missing, QString("Die Tabelle „%1“ gibt es nicht").arg(name), place);
    return *table;
}
