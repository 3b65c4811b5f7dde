#include "platform/data/SqlWriter.h"

#include "platform/data/SqlTypes.h"

SqlWriter::SqlWriter(SqlSchema& schema, const SqlTokens& tokens, Dialect dialect, SqlPlan& plan)
    : schema_(schema), tokens_(tokens), plan_(plan), parameters_(tokens.literals().size()),
      server_(dialect == Dialect::SqlServer) {}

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
        if (one->distinct || (select.next && !select.unionAll))
            for (const Output& column : part.columns)
                refuseOnServer(column.term.isLongText(), "Lange Texte lassen sich nicht vergleichen",
                               one->columns[0].value.place);
        if (part.columns.size() != parts[0].columns.size())
            fail("Die Teile der Abfrage haben verschieden viele Spalten", one->columns[0].value.place);
    }
    unify(parts, place, wanted);

    Query query;
    bool sorted = false;
    const SqlSelect* one = &select;
    for (const Part& part : parts) {
        query.sql += selectList(part, *one, place) + part.tail;
        if (one->next)
            query.sql += one->unionAll ? " UNION ALL " : " UNION ";
        sorted |= one->distinct || (one->next && !one->unionAll);
        one = one->next.get();
    }
    for (const Output& output : parts[0].columns) {
        SqlPlan::Column column = output.term.column ? output.term.from : SqlPlan::Column();
        static_cast<Field&>(column) = output.term.type.value_or(Field());
        column.name = place == Outermost ? fullName(parts[0], output) : output.name;
        query.columns << column;
    }

    if (!select.orderBy.empty()) {
        refuseOnServer(place != Outermost && place != Stored && !select.top,
                       "Nur die äußere Abfrage lässt sich sortieren", select.orderBy[0].value.place);
        query.sql += order(select, parts[0]);
    } else if (sorted && place == Outermost) { // rows without doubles have always come in order
        for (size_t i = 0; i < parts[0].columns.size(); ++i)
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
    for (size_t i = 0; i < parts[0].columns.size(); ++i) {
        std::optional<Field> type;
        for (const Part& part : parts)
            type = common(type, part.columns[i].term.type);
        if (qsizetype(i) < wanted.size())
            type = wanted[qsizetype(i)];
        for (Part& part : parts)
            if (type)
                part.columns[i].term = converted(part.columns[i].term, *type, place == Stored);
    }
}

void SqlWriter::read(Part& part, const SqlSelect& select, Place place) {
    if (select.from)
        part.tail = " FROM " + source(*select.from, part.scope);
    readColumns(part, select, place);
    part.tail += whereClause(select.where, part.scope);
    for (size_t i = 0; i < select.groupBy.size(); ++i) {
        const SqlTerm group = term(select.groupBy[i], part.scope);
        refuseOnServer(group.isLongText(), "Lange Texte lassen sich nicht vergleichen",
                       select.groupBy[i].place);
        part.tail += (i ? "," : " GROUP BY ") + collated(group);
    }
    if (select.having)
        part.tail += " HAVING " + condition(*select.having, part.scope).sql;
    if (server_)
        checkGroups(select, part.scope);
}

void SqlWriter::readColumns(Part& part, const SqlSelect& select, Place place) {
    int unnamed = 1000;
    for (const SqlSelect::Column& column : select.columns) {
        if (column.value.kind == SqlExpression::Star && place == Exists) {
            part.columns.push_back({{.sql = "1"}, {}});
        } else if (column.value.kind == SqlExpression::Star) {
            readStar(part, column.value);
        } else {
            Output output{term(column.value, part.scope), column.alias, !column.alias.isEmpty()};
            refuseOnServer(place == Source && !output.renamed && !output.term.column,
                           "Diese Spalte braucht einen Namen", column.value.place);
            if (!output.renamed)
                output.name = output.term.column ? column.value.name : "Expr" + QString::number(unnamed++);
            part.columns.push_back(std::move(output));
        }
    }
}

void SqlWriter::readStar(Part& part, const SqlExpression& star) {
    bool found = false;
    for (const SqlScope::Source& source : part.scope.sources) {
        if (!star.table.isEmpty() && !text::same(star.table, source.name))
            continue;
        found = true;
        for (int i = 0; i < source.columns.size(); ++i)
            part.columns.push_back({columnTerm(source, i), source.columns[i].name});
    }
    if (!found)
        fail("Diese Tabelle gehört nicht zur Abfrage", star.place);
}

QByteArray SqlWriter::selectList(const Part& part, const SqlSelect& select, Place place) {
    QList<QByteArray> columns;
    for (const Output& output : part.columns) {
        const SqlTerm& term = output.term;
        const bool computedMoney = term.type && term.type->type == FieldType::Money && !term.column;
        columns << (computedMoney && place == Outermost ? "round(" + term.sql + ",4)" : collated(term));
        if (place == Source)
            columns.last() += " AS c" + QByteArray::number(columns.size());
    }
    return (select.distinct ? "SELECT DISTINCT " : "SELECT ") + columns.join(',');
}

/// Of columns that share a name, those that the statement does not rename get that of their table in front.
QString SqlWriter::fullName(const Part& part, const Output& column) {
    const QString& table = column.term.from.tableName;
    if (column.term.column && !column.renamed)
        for (const Output& other : part.columns)
            if (other.term.column && !other.renamed && other.term.from.tableName != table
                && text::same(other.name, column.name))
                return table + u'.' + column.name;
    return column.name;
}

QByteArray SqlWriter::order(const SqlSelect& select, const Part& first) {
    QByteArray sql;
    for (const SqlSelect::Order& order : select.orderBy) {
        const SqlExpression& value = order.value;
        size_t position = 0; // from 1
        if (value.kind == SqlExpression::Literal) {
            parameters_[size_t(value.literal)].written = true;
            position = tokens_.literals()[size_t(value.literal)].text.toUInt();
            if (position == 0 || position > first.columns.size())
                fail("Eine Spalte mit dieser Nummer hat die Abfrage nicht", value.place);
        } else if (value.kind == SqlExpression::Column && value.table.isEmpty()) {
            for (size_t i = first.columns.size(); i > 0; --i)
                if (text::same(first.columns[i - 1].name, value.name)) {
                    refuseOnServer(position, "So heißen mehrere Spalten der Abfrage", value.place);
                    position = i;
                }
        }
        if (!position && select.next)
            fail("Danach lässt sich eine Vereinigung nicht sortieren", value.place);
        const SqlTerm sorted = position ? first.columns[position - 1].term : term(value, first.scope);
        refuseOnServer(sorted.isLongText(), "Lange Texte lassen sich nicht sortieren", value.place);
        if (server_ && !position)
            checkOrder(select, value, first.scope);
        sql += sql.isEmpty() ? " ORDER BY " : ",";
        sql += position ? QByteArray::number(position) : collated(sorted);
        if (order.descending)
            sql += " DESC";
    }
    return sql;
}

QByteArray SqlWriter::whereClause(const std::optional<SqlExpression>& where, const SqlScope& scope) {
    return where ? " WHERE " + condition(*where, scope).sql : QByteArray();
}
