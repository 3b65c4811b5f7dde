#include "platform/data/SqlFunctions.h"
#include "platform/data/SqlTypes.h"
#include "platform/data/SqlWriter.h"

static const Field whole{.type = FieldType::Integer}, number{.type = FieldType::Double},
    anyText{.type = FieldType::Text}, date{.type = FieldType::Date};

static SqlTerm made(const QByteArray& sql, const std::optional<Field>& type) {
    return {.sql = sql, .type = type};
}

static SqlTerm truth(const QByteArray& sql) {
    return {.sql = sql, .type = whole, .condition = true};
}

SqlTerm SqlWriter::term(const SqlExpression& expression, const SqlScope& scope) {
    SqlTerm value = any(expression, scope);
    refuseOnServer(value.condition, "Eine Bedingung ist kein Wert", expression.place);
    return value;
}

SqlTerm SqlWriter::condition(const SqlExpression& expression, const SqlScope& scope) {
    SqlTerm condition = any(expression, scope);
    refuseOnServer(!condition.condition, "Ein Wert ist keine Bedingung", expression.place);
    return condition;
}

SqlTerm SqlWriter::any(const SqlExpression& expression, const SqlScope& scope) {
    switch (expression.kind) {
    case SqlExpression::Null:
        return made("NULL", {});
    case SqlExpression::Literal:
        return literal(expression);
    case SqlExpression::Column:
        return column(expression, scope);
    case SqlExpression::Star:
        fail("„*“ steht hier nicht richtig", expression.place);
    case SqlExpression::Operation:
        return operation(expression, scope);
    case SqlExpression::Function:
        return function(expression, scope);
    case SqlExpression::Case:
        return cases(expression, scope);
    case SqlExpression::In:
        return in(expression, scope);
    case SqlExpression::Exists:
        return truth("EXISTS(" + query(*expression.query, &scope, Exists).sql + ")");
    case SqlExpression::Query: {
        const Query inner = query(*expression.query, &scope, Inner);
        if (inner.columns.size() != 1)
            fail("Diese Abfrage muss genau eine Spalte haben", expression.place);
        return made("(" + inner.sql + ")", inner.columns[0]);
    }
    }
    Q_UNREACHABLE();
}

SqlTerm SqlWriter::literal(const SqlExpression& literal) {
    parameters_[size_t(literal.literal)].negative = literal.negative;
    SqlTerm term{.sql = "?" + QByteArray::number(literal.literal + 1), .literal = literal.literal};
    switch (tokens_.literals()[size_t(literal.literal)].kind) {
    case SqlToken::Whole:
        term.type = whole;
        break;
    case SqlToken::Date:
        term.type = date;
        break;
    case SqlToken::Text:
        term.type = anyText;
        break;
    default:
        term.type = number;
    }
    return term;
}

/// Whether a value of this type is one of the other without a change.
static bool fits(const SqlTerm& term, const Field& type, bool stored) {
    const Field& own = *term.type;
    const bool isChecked = term.column || !stored;
    switch (type.type) {
    case FieldType::Text:
        return own.isText() && (type.size == 0 || (own.size > 0 && own.size <= type.size));
    case FieldType::LongText:
    case FieldType::Guid:
        return own.isText();
    case FieldType::Date:
    case FieldType::DateStamp:
        return own.isDate();
    case FieldType::Integer:
        return own.type == FieldType::Integer && isChecked;
    case FieldType::Money:
    case FieldType::Decimal:
        return own.type == FieldType::Integer || (own.type == type.type && isChecked);
    case FieldType::Single:
    case FieldType::Double:
        return own.isNumber();
    }
    return false;
}

SqlTerm SqlWriter::converted(SqlTerm term, const Field& type, bool stored) {
    if (!term.type)
        return term;
    if (term.literal >= 0) {
        parameters_[size_t(term.literal)].type = type;
        term.type = type;
        return term;
    }
    if (fits(term, type, stored))
        return term;
    if (term.isDate() && type.isText())
        term.sql = "date_text(" + term.sql + ")";
    return made((strict_ ? "become(" : "try_become(") + term.sql + "," + QByteArray::number(int(type.type))
                    + "," + QByteArray::number(type.size) + ")",
                type);
}

std::optional<SqlTerm> SqlWriter::find(const SqlExpression& column, const SqlScope& scope) {
    const auto found = find(column, scope, false);
    return found ? found : find(column, scope, true);
}

SqlTerm SqlWriter::columnTerm(const SqlScope::Source& source, int index) {
    const Field& column = source.columns[index];
    SqlTerm term{.sql = source.alias + "." + source.written[index], .type = column, .column = true};
    term.from.table = source.table;
    term.from.tableName = source.name;
    term.from.column = column.name;
    return term;
}

SqlTerm SqlWriter::column(const SqlExpression& column, const SqlScope& scope) {
    for (const SqlScope* around = &scope; around; around = around->outer)
        if (const auto found = find(column, *around, false))
            return *found;
    // A table can be called by its own name though it has an alias, unless another one has that name.
    for (const SqlScope* around = &scope; around; around = around->outer)
        if (const auto found = find(column, *around, true))
            return *found;
    fail(QString("Unbekannte Spalte „%1“")
             .arg(column.table.isEmpty() ? column.name : column.table + u'.' + column.name),
         column.place);
}

std::optional<SqlTerm> SqlWriter::find(const SqlExpression& column, const SqlScope& scope, bool byTable) {
    std::optional<SqlTerm> found;
    for (const SqlScope::Source& source : scope.sources) {
        if (!column.table.isEmpty() && !means(column.table, source, byTable))
            continue;
        for (int i = 0; i < source.columns.size(); ++i) {
            if (!text::same(source.columns[i].name, column.name))
                continue;
            if (found)
                fail("Diese Spalte gibt es in mehreren Tabellen der Abfrage", column.place);
            found = columnTerm(source, i);
            if (scope.changing && scope.changing != &source)
                carry(*found);
        }
    }
    return found;
}

/// Lets the value come from the row that a joined UPDATE has read.
void SqlWriter::carry(SqlTerm& column) {
    qsizetype index = carried_.indexOf(column.sql);
    if (index < 0) {
        index = carried_.size();
        carried_ << column.sql;
    }
    column.sql = "?" + QByteArray::number(qsizetype(parameters_.size()) + index + 1);
    column.column = false;
}

/// SQLite understands no more than some ninety brackets in each other: halves of halves need few.
static QByteArray chain(const QList<QByteArray>& parts, const QByteArray& word) {
    if (parts.size() == 1)
        return parts[0];
    const qsizetype half = parts.size() / 2;
    return "(" + chain(parts.first(half), word) + word + chain(parts.sliced(half), word) + ")";
}

SqlTerm SqlWriter::operation(const SqlExpression& operation, const SqlScope& scope) {
    const QString& name = operation.name;
    if (name == "AND" || name == "OR") {
        QList<QByteArray> parts;
        for (const SqlExpression& part : operation.parts)
            parts << condition(part, scope).sql;
        return truth(chain(parts, " " + name.toLatin1() + " "));
    }
    if (name == "NOT")
        return truth("(NOT " + condition(operation.parts[0], scope).sql + ")");
    SqlTerm left = term(operation.parts[0], scope);
    if (name == "IS NULL")
        return truth("(" + left.sql + " IS NULL)");
    if (name == "NEGATIVE")
        return left.isNumber() ? made("(-" + left.sql + ")", left.type)
                               : made("(-" + converted(left, number).sql + ")", number);

    SqlTerm right = term(operation.parts[1], scope);
    if (name == "LIKE")
        return truth("matches(" + converted(left, anyText).sql + "," + converted(right, anyText).sql + ")");
    if (name == "BETWEEN") {
        const SqlTerm lowest = comparison(">=", left, right, operation.place);
        const SqlTerm highest = comparison("<=", left, term(operation.parts[2], scope), operation.place);
        return truth("(" + lowest.sql + " AND " + highest.sql + ")");
    }
    if (name == "&") {
        refuseOnServer(true, "Texte verbindet „+“", operation.place);
        const auto orEmpty = [this](const SqlTerm& term) {
            return "ifnull(" + converted(term, anyText).sql + ",'')";
        };
        return made("(" + orEmpty(left) + "||" + orEmpty(right) + ")", anyText);
    }
    if (name == "+" || name == "-" || name == "*" || name == "/")
        return arithmetic(operation, std::move(left), std::move(right));
    return comparison(name.toLatin1(), std::move(left), std::move(right), operation.place);
}

SqlTerm SqlWriter::arithmetic(const SqlExpression& operation, SqlTerm left, SqlTerm right) {
    const QByteArray sign = operation.name.toLatin1();
    refuseOnServer(left.isLongText() || right.isLongText(), "Lange Texte lassen sich nicht verbinden",
                   operation.place);
    // "+" joins texts. With a number on one side the text is one, too: amounts are kept in text columns.
    if (sign == "+" && !left.isNumber() && !right.isNumber() && (left.isText() || right.isText()))
        return made("(" + converted(left, anyText).sql + "||" + converted(right, anyText).sql + ")", anyText);
    if (left.isDate() || right.isDate())
        fail("Mit einem Datum lässt sich so nicht rechnen", operation.place);
    if (!left.isNumber())
        left = converted(left, number);
    if (!right.isNumber())
        right = converted(right, number);
    if (sign == "/" && server_ && left.type->type == FieldType::Integer
        && right.type->type == FieldType::Integer)
        return made("divide_whole(" + left.sql + "," + right.sql + ")", whole);
    if (sign == "/")
        return made(strict_ ? "divide(" + left.sql + "," + right.sql + ")"
                            : "(1.0*" + left.sql + "/" + right.sql + ")",
                    number);
    return made("(" + left.sql + sign + right.sql + ")", common(left.type, right.type).value_or(whole));
}

std::optional<Field> SqlWriter::common(const std::optional<Field>& a, const std::optional<Field>& b) {
    if (!a || !b)
        return a ? a : b;
    if (a->isText() && b->isText()) {
        Field text = a->type == FieldType::LongText ? *a : *b;
        text.size = a->size > 0 && b->size > 0 ? qMax(a->size, b->size) : 0;
        return text;
    }
    if (a->isNumber() && b->isNumber()) {
        for (const FieldType wider : {FieldType::Double, FieldType::Single, FieldType::Money})
            if (a->type == wider || b->type == wider)
                return Field{.type = wider};
        return whole;
    }
    return a->isDate() && b->isDate() ? date : anyText;
}

void SqlWriter::match(SqlTerm& left, SqlTerm& right) {
    if (!left.type || !right.type)
        return;
    for (const auto& [one, other] : {std::pair(&left, &right), std::pair(&right, &left)}) {
        if (one->isText() && other->isNumber())
            *one = converted(*one, number);
        else if (one->isText() && other->isDate())
            *one = converted(*one, date);
    }
}

QByteArray SqlWriter::collated(const SqlTerm& term) {
    return term.isText() && !term.column ? "(" + term.sql + " COLLATE " + sql::collation + ")" : term.sql;
}

SqlTerm SqlWriter::comparison(const QByteArray& sign, SqlTerm left, SqlTerm right, int place) {
    refuseOnServer(left.isLongText() || right.isLongText(), "Lange Texte lassen sich nicht vergleichen",
                   place);
    match(left, right);
    return truth("(" + (right.column ? left.sql : collated(left)) + sign + right.sql + ")");
}

SqlTerm SqlWriter::in(const SqlExpression& in, const SqlScope& scope) {
    SqlTerm left = term(in.parts[0], scope);
    refuseOnServer(left.isLongText(), "Lange Texte lassen sich nicht vergleichen", in.place);
    if (in.query) {
        QList<Field> wanted;
        if (left.type)
            wanted << Field{.type = left.type->type};
        const Query inner = query(*in.query, &scope, Inner, wanted);
        if (inner.columns.size() != 1)
            fail("Diese Abfrage muss genau eine Spalte haben", in.place);
        return truth("(" + collated(left) + " IN (" + inner.sql + "))");
    }
    // Lists of thousands of ids stand in the text: SQLite is slow in reading as many parameters
    constexpr size_t longList = 50;
    const bool isLong = in.parts.size() > longList && left.isNumber();
    QByteArray list;
    for (size_t i = 1; i < in.parts.size(); ++i) {
        if (i > 1)
            list += ',';
        const SqlExpression& part = in.parts[i];
        if (isLong && part.kind == SqlExpression::Literal && !part.negative) {
            const SqlToken& token = tokens_.literals()[size_t(part.literal)];
            if (token.kind == SqlToken::Whole) {
                parameters_[size_t(part.literal)].written = true;
                list += token.text.toLatin1();
                continue;
            }
        }
        SqlTerm element = term(part, scope);
        match(left, element);
        list += element.sql;
    }
    return truth("(" + collated(left) + " IN (" + list + "))");
}

SqlTerm SqlWriter::cases(const SqlExpression& cases, const SqlScope& scope) {
    std::vector<SqlTerm> terms;
    std::optional<Field> type;
    const auto isCondition = [&](size_t i) { return i % 2 == 0 && i + 1 < cases.parts.size(); };
    for (size_t i = 0; i < cases.parts.size(); ++i) {
        terms.push_back(isCondition(i) ? condition(cases.parts[i], scope) : term(cases.parts[i], scope));
        if (!isCondition(i))
            type = common(type, terms.back().type);
    }
    QByteArray sql = "CASE";
    for (size_t i = 0; i < terms.size(); ++i)
        sql += isCondition(i) ? " WHEN " + terms[i].sql
                              : (i + 1 < terms.size() ? " THEN " : " ELSE ")
                                    + (type ? converted(terms[i], *type) : terms[i]).sql;
    return made("(" + sql + " END)", type);
}

/// An argument of the kind that the table of functions wants.
SqlTerm SqlWriter::argument(const SqlExpression& part, char kind, const SqlScope& scope) {
    if (part.kind == SqlExpression::Star && kind == 'c')
        return {.sql = "*"};
    if (part.kind == SqlExpression::Column && kind == 'i')
        return {.sql = "'" + part.name.toUtf8() + "'"};
    refuseOnServer(kind == 'i', "Hier steht ein Wort ohne Anführungszeichen", part.place);
    SqlTerm value = kind == 'b' ? condition(part, scope) : term(part, scope);
    if (kind == 't')
        return converted(value, anyText);
    if (kind == 'd')
        return converted(value, date);
    return kind == 'n' && !value.isNumber() ? converted(value, number) : value;
}

/// The text with the arguments for "%1", "%2", ...
static QByteArray filled(const QByteArray& text, const std::vector<SqlTerm>& arguments) {
    QByteArray sql;
    for (qsizetype i = 0; i < text.size(); ++i) {
        if (text[i] == '%')
            sql += arguments[size_t(text[++i] - '1')].sql;
        else
            sql += text[i];
    }
    return sql;
}

SqlTerm SqlWriter::function(const SqlExpression& call, const SqlScope& scope) {
    if (call.name.compare(u"convert", Qt::CaseInsensitive) == 0 && call.parts.size() == 2)
        return convertCall(call, scope);
    const SqlFunction* function = sqlFunction(call.name, call.parts.size());
    if (!function)
        fail("Unbekannte Funktion oder falsche Zahl von Werten", call.place);
    refuseOnServer(function->embeddedOnly, "Diese Funktion kennt der SQL Server nicht", call.place);

    std::vector<SqlTerm> arguments;
    std::optional<Field> shared;
    for (size_t i = 0; i < call.parts.size(); ++i) {
        arguments.push_back(argument(call.parts[i], function->arguments[i], scope));
        if (function->arguments[i] == 'v')
            shared = common(shared, arguments[i].type);
    }
    for (size_t i = 0; i < arguments.size(); ++i)
        if (function->arguments[i] == 'v' && shared)
            arguments[i] = converted(arguments[i], *shared);
    QByteArray sql = function->sql;
    if (strict_)
        sql.replace("try_", "");
    sql = filled(sql, arguments);

    switch (function->result) {
    case SqlFunction::Whole:
        return made(sql, whole);
    case SqlFunction::Number:
        return made(sql, number);
    case SqlFunction::Text:
        return made(sql, anyText);
    case SqlFunction::Date:
        return made(sql, date);
    case SqlFunction::OfValues:
        return made(sql, shared);
    case SqlFunction::Sum:
        return made(sql, arguments[0].type && arguments[0].type->type == FieldType::Money ? *arguments[0].type
                                                                                          : number);
    }
    Q_UNREACHABLE();
}

/// "convert(float,Betrag)", "convert(varchar,Kapitel)"
SqlTerm SqlWriter::convertCall(const SqlExpression& call, const SqlScope& scope) {
    std::optional<Field> type = sql::typeNamed(call.parts[0].name);
    if (!type)
        fail("Unbekannter Datentyp", call.parts[0].place);
    type->size = 0;
    SqlTerm term = this->term(call.parts[1], scope);
    if (server_ && type->type == FieldType::Integer && term.isNumber()) // which cuts decimals off
        return made("CAST(" + term.sql + " AS INTEGER)", type);
    term = converted(term, *type);
    return made(term.sql, type);
}
