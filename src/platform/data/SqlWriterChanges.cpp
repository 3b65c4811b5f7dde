#include "platform/data/SqlWriter.h"

int SqlWriter::column(const SqlTable& table, const SqlExpression& column) const {
    const int index = table.indexOf(column.name);
    if (index < 0)
        fail(QString("Die Tabelle „%1“ hat diese Spalte nicht").arg(table.name), column.place);
    return index;
}

void SqlWriter::write(const SqlInsert& insert) {
    plan_.kind = SqlPlan::Insert;
    strict_ = true;
    const SqlTable& table = this->table(insert.table, insert.place);
    QList<Field> types;
    QByteArray names;
    const auto add = [&](const Field& column) {
        types << column;
        names += (names.isEmpty() ? "" : ",") + sqlName(column.name);
    };
    for (const SqlExpression& column : insert.columns)
        add(table.columns[this->column(table, column)]);
    if (insert.columns.empty())
        for (const Field& column : table.columns)
            add(column);

    const Query values = query(insert.select, nullptr, Stored, types);
    if (values.columns.size() != types.size())
        fail("Es sind nicht so viele Werte wie Spalten", insert.place);
    plan_.sql << "INSERT INTO " + sqlName(table.name) + "(" + names + ") " + values.sql;
}

void SqlWriter::write(const SqlUpdate& update) {
    plan_.kind = SqlPlan::Update;
    strict_ = true;
    refuseOnServer(!update.target.alias.isEmpty() || !update.target.sides.empty(),
                   "Hinter „Update“ steht nur eine Tabelle", update.target.place);
    if (update.from || !update.target.sides.empty()) {
        writeJoined(update);
        return;
    }
    SqlScope scope;
    const QByteArray target = source(update.target, scope);
    plan_.sql << "UPDATE " + target + " SET " + assignments(update, scope.sources[0], scope)
                     + whereClause(update.where, scope);
}

QByteArray SqlWriter::assignments(const SqlUpdate& update, const SqlScope::Source& target,
                                  const SqlScope& scope) {
    const SqlTable& table = this->table(target.table, update.target.place);
    QByteArray sql;
    for (const SqlUpdate::Assignment& assignment : update.assignments) {
        const Field& column = table.columns[this->column(table, assignment.column)];
        sql += (sql.isEmpty() ? "" : ",") + sqlName(column.name) + "="
               + converted(term(assignment.value, scope), column, true).sql;
    }
    return sql;
}

/// The table that changes is the one that owns the first column of SET (the embedded database) or that UPDATE
/// names (SQL Server).
void SqlWriter::writeJoined(const SqlUpdate& update) {
    SqlScope scope;
    const QByteArray from = source(update.from ? *update.from : update.target, scope);
    const SqlExpression& first = update.assignments[0].column;
    const SqlScope::Source* target = nullptr;
    if (update.from) {
        target = sourceNamed(update.target.table, scope);
    } else {
        const SqlTerm column = term(first, scope);
        for (const SqlScope::Source& source : scope.sources)
            if (column.sql.startsWith(source.alias + "."))
                target = &source;
    }
    if (!target || target->table.isEmpty())
        fail("Diese Tabelle gehört nicht zur Abfrage", update.target.place);

    const QByteArray rowid = target->alias + ".rowid";
    const QByteArray where = whereClause(update.where, scope);
    carried_ = {rowid};
    scope.changing = target;
    plan_.sql << "UPDATE " + sqlName(target->table) + " AS " + target->alias + " SET "
                     + assignments(update, *target, scope) + " WHERE rowid=?"
                     + QByteArray::number(parameters_.size() + 1);
    plan_.joinedRows = "SELECT " + carried_.join(',') + " FROM " + from + where;
    if (update.from) // SQL Server changes each row once, however many match it
        plan_.joinedRows += " GROUP BY " + rowid;
}

void SqlWriter::write(const SqlDelete& deletion) {
    plan_.kind = SqlPlan::Delete;
    strict_ = true;
    refuseOnServer(deletion.starred || (deletion.target.isEmpty() && !deletion.from.alias.isEmpty()),
                   "So lässt sich nicht löschen", deletion.place);
    SqlScope scope;
    const QByteArray from = source(deletion.from, scope);
    const QByteArray where = whereClause(deletion.where, scope);
    if (scope.sources.size() == 1 && !scope.sources[0].table.isEmpty()) {
        plan_.sql << "DELETE FROM " + from + where;
        return;
    }
    const SqlScope::Source* target = sourceNamed(deletion.target, scope);
    if (!target || target->table.isEmpty())
        fail("Aus welcher Tabelle soll gelöscht werden?", deletion.place);
    plan_.sql << "DELETE FROM " + sqlName(target->table) + " WHERE rowid IN (SELECT " + target->alias
                     + ".rowid FROM " + from + where + ")";
}
