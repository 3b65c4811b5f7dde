#include "platform/data/SqlParser.h"
#include "platform/data/SqlTypes.h"

SqlDefinition SqlParser::create() {
    SqlDefinition result{.kind = SqlDefinition::CreateTable, .place = place()};
    if (take("TABLE")) {
        result.table = name();
        tableParts(result);
        filegroup();
        return result;
    }
    result.kind = SqlDefinition::CreateIndex;
    result.unique = take("UNIQUE");
    if (!take("NONCLUSTERED"))
        take("CLUSTERED");
    expect("INDEX");
    result.index = name();
    expect("ON");
    result.table = name();
    indexParts(result);
    filegroup();
    return result;
}

/// SQL Server's "ON [PRIMARY]" behind a table, key or index says where the server keeps it.
void SqlParser::filegroup() {
    if (take("ON"))
        name();
}

void SqlParser::tableParts(SqlDefinition& table) {
    table.index = "PK_" + table.table;
    expect("(");
    do {
        if (take("CONSTRAINT"))
            table.index = name();
        if (take("PRIMARY")) {
            expect("KEY");
            indexParts(table);
            continue;
        }
        table.columns.push_back(column());
        if (table.columns.back().key)
            table.parts.push_back({table.columns.back().name, false, table.place});
    } while (take(","));
    expect(")");
}

void SqlParser::indexParts(SqlDefinition& index) {
    expect("(");
    do {
        const int place = this->place();
        const QString column = name();
        const bool descending = take("DESC");
        if (!descending)
            take("ASC");
        index.parts.push_back({column, descending, place});
    } while (take(","));
    expect(")");
}

SqlDefinition SqlParser::alter() {
    SqlDefinition result{.kind = SqlDefinition::AddColumns, .place = place()};
    expect("TABLE");
    result.table = name();
    if (take("WITH"))
        expect("NOCHECK");
    if (take("ADD")) {
        if (take("CONSTRAINT")) {
            result.kind = SqlDefinition::AddKey;
            result.index = name();
            expect("PRIMARY");
            expect("KEY");
            if (!take("NONCLUSTERED"))
                take("CLUSTERED");
            indexParts(result);
            filegroup();
            return result;
        }
        take("COLUMN");
        do {
            result.columns.push_back(column());
        } while (take(","));
        return result;
    }
    if (take("ALTER")) {
        take("COLUMN");
        result.kind = SqlDefinition::AlterColumn;
        result.columns.push_back(column());
        return result;
    }
    expect("DROP");
    take("COLUMN");
    result.kind = SqlDefinition::DropColumn;
    const int place = this->place();
    result.parts.push_back({name(), false, place});
    return result;
}

SqlDefinition SqlParser::drop() {
    SqlDefinition result{.kind = SqlDefinition::DropTable, .place = place()};
    if (take("TABLE")) {
        result.table = name();
        return result;
    }
    result.kind = SqlDefinition::DropIndex;
    expect("INDEX");
    result.index = name();
    if (take(".")) { // "drop index Table.Index" of SQL Server
        result.table = result.index;
        result.index = name();
    } else {
        expect("ON");
        result.table = name();
    }
    return result;
}

SqlDefinition::Column SqlParser::column() {
    SqlDefinition::Column column;
    column.name = name();
    type(column);
    for (;;) {
        if (take("NOT")) {
            expect("NULL");
            column.notNull = true;
        } else if (take("PRIMARY")) {
            expect("KEY");
            column.key = true;
        } else if (take("IDENTITY")) {
            column.counter = true;
            if (take("(")) {
                expressions();
                expect(")");
            }
        } else if (take("CONSTRAINT")) {
            name();
        } else if (!take("NULL")) {
            return column;
        }
    }
}

void SqlParser::type(SqlDefinition::Column& column) {
    const int place = this->place();
    const QString type = name();
    QList<int> sizes;
    const bool unlimited = at("(") && follows("MAX");
    if (unlimited) {
        now_ += 2;
        expect(")");
    } else if (take("(")) {
        do {
            if (now_->kind != SqlToken::Whole)
                fail("Hier fehlt eine Länge");
            sizes << (now_++)->text.toInt();
        } while (take(","));
        expect(")");
    }
    const auto known = sql::typeNamed(unlimited ? "memo" : type, sizes);
    if (!known)
        tokens_.fail("Unbekannter Datentyp", place);
    const QString name = column.name;
    static_cast<Field&>(column) = *known;
    column.name = name;
    column.counter = type.compare(u"counter", Qt::CaseInsensitive) == 0;
}
