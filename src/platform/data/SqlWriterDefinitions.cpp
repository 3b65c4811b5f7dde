#include "platform/data/SqlTypes.h"
#include "platform/data/SqlWriter.h"

namespace {

QByteArray columnText(const SqlDefinition::Column& column) {
    QByteArray sql = sqlName(column.name) + " " + sql::declaration(column);
    if (column.counter) // AUTOINCREMENT: the key of a deleted row is never given again
        return sql + " PRIMARY KEY AUTOINCREMENT";
    if (column.isText())
        sql += " COLLATE " + QByteArray(sql::collation);
    return column.notNull ? sql + " NOT NULL" : sql;
}

QByteArray tableText(const QByteArray& name, const QList<QByteArray>& columns) {
    return "CREATE TABLE " + name + " (" + columns.join(", ") + ")";
}

SqlDefinition::Column columnOf(const SqlTable& table, const SqlTable::Column& column) {
    SqlDefinition::Column same;
    static_cast<Field&>(same) = column;
    same.notNull = column.notNull;
    same.counter = column.name == table.key;
    return same;
}

bool sameType(const Field& a, const Field& b) {
    return a.type == b.type && a.size == b.size;
}

/// An index's name is its own in the whole file, but only in its table for the program.
QString indexName(const SqlTable& table, const QString& index) {
    return table.name + u'.' + index;
}

} // namespace

void SqlWriter::write(const SqlDefinition& definition) {
    plan_.kind = SqlPlan::Define;
    if (definition.kind == SqlDefinition::CreateTable) {
        createTable(definition);
        return;
    }
    const SqlTable& table = this->table(definition.table, definition.place);
    const QByteArray name = sqlName(table.name);
    switch (definition.kind) {
    case SqlDefinition::CreateTable:
        break;
    case SqlDefinition::DropTable:
        plan_.sql << "DROP TABLE " + name;
        break;
    case SqlDefinition::AddColumns:
        for (const SqlDefinition::Column& column : definition.columns) {
            if (table.indexOf(column.name) >= 0)
                fail(QString("Die Spalte „%1“ gibt es schon").arg(column.name), definition.place);
            plan_.sql << "ALTER TABLE " + name + " ADD COLUMN " + columnText(column);
        }
        break;
    case SqlDefinition::AlterColumn:
        changeType(table, definition);
        break;
    case SqlDefinition::DropColumn:
        plan_.sql << "ALTER TABLE " + name + " DROP COLUMN " + sqlName(partName(table, definition.parts[0]));
        break;
    case SqlDefinition::AddKey:
        addKey(table, definition);
        break;
    case SqlDefinition::CreateIndex:
        createIndex(table, definition, definition.unique);
        break;
    case SqlDefinition::DropIndex:
        if (!schema_.indexes().contains(indexName(table, definition.index), Qt::CaseInsensitive))
            fail(QString("Den Index „%1“ gibt es nicht").arg(definition.index), definition.place);
        plan_.sql << "DROP INDEX " + sqlName(indexName(table, definition.index));
        break;
    }
}

void SqlWriter::createTable(const SqlDefinition& definition) {
    if (schema_.table(definition.table))
        fail(QString("Die Tabelle „%1“ gibt es schon").arg(definition.table), definition.place);
    SqlTable made{.name = schema_.fullName(definition.table)};
    QList<QByteArray> columns;
    for (const SqlDefinition::Column& column : definition.columns) {
        if (made.indexOf(column.name) >= 0)
            fail(QString("Die Spalte „%1“ gibt es schon").arg(column.name), definition.place);
        static_cast<Field&>(made.columns.emplace_back()) = column;
        if (column.counter)
            made.key = column.name;
        columns << columnText(column);
    }
    plan_.sql << tableText(sqlName(made.name), columns);
    if (!definition.parts.empty())
        addKey(made, definition);
}

/// A counter is the table's key from the beginning; any other key is a unique index.
void SqlWriter::addKey(const SqlTable& table, const SqlDefinition& definition) {
    if (definition.parts.size() != 1 || !text::same(definition.parts[0].column, table.key))
        createIndex(table, definition, true);
}

void SqlWriter::createIndex(const SqlTable& table, const SqlDefinition& definition, bool unique) {
    const QString name = indexName(table, definition.index);
    if (schema_.indexes().contains(name, Qt::CaseInsensitive))
        fail(QString("Den Index „%1“ gibt es schon").arg(definition.index), definition.place);
    QList<QByteArray> parts;
    for (const SqlDefinition::Part& part : definition.parts)
        parts << sqlName(partName(table, part)) + (part.descending ? " DESC" : "");
    plan_.sql << (unique ? "CREATE UNIQUE INDEX " : "CREATE INDEX ") + sqlName(name) + " ON "
                     + sqlName(table.name) + " (" + parts.join(',') + ")";
}

QString SqlWriter::partName(const SqlTable& table, const SqlDefinition::Part& part) const {
    const int index = table.indexOf(part.column);
    if (index < 0)
        fail(QString("Die Tabelle „%1“ hat diese Spalte nicht").arg(table.name), part.place);
    return table.columns[index].name;
}

/// SQLite cannot change a column's type: the table is written anew, its values converted, its counter and
/// indexes kept. Nothing happens when the column has this type already.
void SqlWriter::changeType(const SqlTable& table, const SqlDefinition& definition) {
    const SqlDefinition::Column& wanted = definition.columns[0];
    const int index = table.indexOf(wanted.name);
    if (index < 0)
        fail(QString("Die Tabelle „%1“ hat diese Spalte nicht").arg(table.name), definition.place);
    if (sameType(table.columns[index], wanted))
        return;
    if (table.columns[index].name == table.key)
        fail("Der Typ eines Schlüssels lässt sich nicht ändern", definition.place);

    strict_ = true;
    QList<QByteArray> columns, values;
    for (int i = 0; i < table.columns.size(); ++i) {
        SqlDefinition::Column column = columnOf(table, table.columns[i]);
        SqlTerm value{.sql = sqlName(column.name), .type = column, .column = true};
        if (i == index) {
            column.type = wanted.type;
            column.size = wanted.size;
            value = converted(value, column, true);
        }
        columns << columnText(column);
        values << value.sql;
    }
    const QByteArray name = sqlName(table.name), made = sqlName(table.name + " neu");
    plan_.sql << tableText(made, columns)
              << "INSERT INTO " + made + " SELECT " + values.join(',') + " FROM " + name;
    if (!table.key.isEmpty()) {
        const auto text = [](const QByteArray& quoted) {
            return "'" + quoted.mid(1, quoted.size() - 2).replace('\'', "''") + "'";
        };
        plan_.sql << "DELETE FROM sqlite_sequence WHERE name=" + text(made)
                  << "INSERT INTO sqlite_sequence (name,seq) SELECT " + text(made)
                         + ",seq FROM sqlite_sequence WHERE name=" + text(name);
    }
    plan_.sql << "DROP TABLE " + name << "ALTER TABLE " + made + " RENAME TO " + name;
    plan_.sql << schema_.indexes(table);
}
