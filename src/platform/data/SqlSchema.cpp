#include "platform/data/SqlSchema.h"

#include "platform/data/SqlEngine.h"
#include "platform/data/SqlTypes.h"

QByteArray sqlName(QStringView name) {
    QByteArray quoted = name.toUtf8();
    quoted.replace('"', "\"\"");
    return '"' + quoted + '"';
}

int SqlTable::indexOf(QStringView column) const {
    for (int i = 0; i < columns.size(); ++i)
        if (text::same(columns[i].name, column))
            return i;
    return -1;
}

SqlSchema::SqlSchema(sqlite3* database) : database_(database) {}

SqlSchema::~SqlSchema() {
    sqlite3_finalize(version_);
}

bool SqlSchema::refresh() {
    if (!version_)
        version_ = engine::prepare(database_, "PRAGMA schema_version");
    engine::step(database_, version_);
    const int version = sqlite3_column_int(version_, 0);
    sqlite3_reset(version_);
    if (version == known_)
        return false;
    known_ = version;
    tables_.clear();
    named_ = false;
    return true;
}

void SqlSchema::readNames() {
    if (std::exchange(named_, true))
        return;
    engine::Rows rows(database_, "SELECT name FROM sqlite_schema WHERE type='table'"
                                 " AND name NOT LIKE 'sqlite\\_%' ESCAPE '\\' ORDER BY rowid");
    while (rows.next())
        tables_[rows.text(0)].name = rows.text(0);
}

void SqlSchema::setPrefix(const QString& prefix) {
    prefix_ = prefix;
    known_ = -1; // what names meant before
}

QString SqlSchema::fullName(QStringView name) const {
    const bool has = name.size() > prefix_.size() && text::startsWith(name, prefix_);
    return has ? name.toString() : prefix_ + name.toString();
}

QStringList SqlSchema::withoutPrefix(QStringList names) const {
    for (QString& name : names)
        if (text::startsWith(name, prefix_))
            name.remove(0, prefix_.size());
    return names;
}

QStringList SqlSchema::tables() {
    readNames();
    QStringList names;
    for (const auto& entry : tables_)
        names << entry.first;
    return names;
}

const SqlTable* SqlSchema::table(QStringView name) {
    readNames();
    const auto found = tables_.find(fullName(name));
    if (found == tables_.end())
        return nullptr;
    SqlTable& table = found->second;
    if (!table.columns.isEmpty())
        return &table;
    engine::Rows rows(database_, "PRAGMA table_info(" + sqlName(table.name) + ")");
    while (rows.next()) {
        SqlTable::Column column;
        static_cast<Field&>(column) = sql::typeDeclared(rows.text(2));
        column.name = rows.text(1);
        column.notNull = rows.number(3) != 0;
        table.columns << column;
        if (rows.number(5) == 1 && column.type == FieldType::Integer)
            table.key = column.name;
    }
    return &table;
}

QList<QByteArray> SqlSchema::indexes(const SqlTable& table) {
    QList<QByteArray> statements;
    engine::Rows rows(database_,
                      "SELECT sql, tbl_name FROM sqlite_schema WHERE type='index' AND sql NOT NULL");
    while (rows.next())
        if (text::same(rows.text(1), table.name))
            statements << rows.text(0).toUtf8();
    return statements;
}

QStringList SqlSchema::indexes() {
    QStringList names;
    engine::Rows rows(database_, "SELECT name FROM sqlite_schema WHERE type='index' AND sql NOT NULL");
    while (rows.next())
        names << rows.text(0);
    return names;
}
