#include "platform/data/SqlCompiler.h"

#include "platform/data/SqlEngine.h"
#include "platform/data/SqlParser.h"
#include "platform/data/SqlTypes.h"
#include "platform/data/SqlWriter.h"

#include <QHash>

// The way of a statement: SqlTokens cuts it into words, SqlParser makes the tree of SqlTree.h, SqlWriter
// looks up its names in SqlSchema and writes SQLite's text. SqlFunctions lists the functions of the program's
// SQL, SqlTypes the types of columns; what SQLite cannot do itself is in SqlEngine.

namespace {

constexpr int mostPlans = 500;
/// Lists of thousands of ids come once and never again.
constexpr int longestKept = 10000;

struct Compiled {
    SqlPlan plan;
    std::vector<SqlParameter> parameters;
    QStringList written; ///< the literals that stand in the plan's text

    bool serves(const std::vector<SqlToken>& literals) const {
        qsizetype next = 0;
        for (size_t i = 0; i < parameters.size(); ++i)
            if (parameters[i].written && literals[i].text != written[next++])
                return false;
        return true;
    }
};

Value valueOf(const SqlToken& literal) {
    switch (literal.kind) {
    case SqlToken::Whole: {
        bool fits = false;
        const qint64 whole = literal.text.toLongLong(&fits);
        return fits ? Value(whole) : Value(literal.text.toDouble());
    }
    case SqlToken::Number:
        return literal.text.toDouble();
    case SqlToken::Text: {
        QString text = literal.text.toString();
        const QChar quote = literal.quote;
        return text.replace(QString(2, quote), quote);
    }
    case SqlToken::Date:
        if (const auto date = sql::dateIn(literal.text))
            return *date;
        return {};
    default:
        return {};
    }
}

/// SQL Server calls the types of dates and money by other codes.
void renameTypes(QList<SqlPlan::Column>& columns) {
    for (Field& column : columns) {
        if (column.type == FieldType::Date) {
            column.type = FieldType::DateStamp;
        } else if (column.type == FieldType::Money) {
            column.type = FieldType::Decimal;
            column.precision = 18;
        }
    }
}

} // namespace

struct SqlCompiler::State {
    explicit State(sqlite3* database) : schema(database) {}
    SqlSchema schema;
    QHash<QString, Compiled> plans[2]; ///< by shape, for each dialect
    Compiled latest;                   ///< one that is not kept

    const Compiled& compile(const SqlTokens& tokens, Dialect dialect);
    static Value parameter(const SqlTokens& tokens, size_t index, const SqlParameter& parameter);
};

const Compiled& SqlCompiler::State::compile(const SqlTokens& tokens, Dialect dialect) {
    if (schema.refresh())
        for (auto& known : plans)
            known.clear();
    auto& known = plans[dialect == Dialect::SqlServer];
    const auto found = known.constFind(tokens.shape());
    if (found != known.constEnd() && found->serves(tokens.literals()))
        return *found;

    Compiled made;
    SqlWriter writer(schema, tokens, dialect, made.plan);
    writer.write(SqlParser(tokens).statement());
    made.parameters = writer.takeParameters();
    for (size_t i = 0; i < made.parameters.size(); ++i)
        if (made.parameters[i].written)
            made.written << tokens.literals()[i].text.toString();
    if (dialect == Dialect::SqlServer)
        renameTypes(made.plan.columns);

    if (made.plan.kind == SqlPlan::Define || tokens.shape().size() > longestKept) {
        latest = std::move(made);
        return latest;
    }
    if (known.size() >= mostPlans)
        known.clear();
    return *known.emplace(tokens.shape(), std::move(made));
}

Value SqlCompiler::State::parameter(const SqlTokens& tokens, size_t index, const SqlParameter& parameter) {
    const SqlToken& literal = tokens.literals()[index];
    Value value = valueOf(literal);
    if (value.isNull())
        tokens.fail(DataError::Refused, "Dieses Datum gibt es nicht", literal.place);
    if (parameter.negative)
        value = literal.kind == SqlToken::Whole ? Value(-value.whole()) : Value(-value.number());
    if (!parameter.type)
        return value;
    if (const auto converted = sql::converted(value, *parameter.type))
        return *converted;
    const QString refusal = sql::refusal(value, *parameter.type);
    if (!parameter.type->name.isEmpty())
        throw DataError(DataError::Refused, parameter.type->name + ": " + refusal);
    tokens.fail(DataError::Refused, refusal, literal.place);
}

SqlCompiler::SqlCompiler(sqlite3* database) {
    engine::extend(database);
    state_ = std::make_unique<State>(database);
}

SqlCompiler::~SqlCompiler() = default;

const SqlPlan& SqlCompiler::compile(const QString& sql, Dialect dialect, QList<Value>& parameters) {
    const SqlTokens tokens(sql, dialect);
    const Compiled& compiled = state_->compile(tokens, dialect);
    parameters.clear();
    parameters.reserve(qsizetype(compiled.parameters.size()));
    for (size_t i = 0; i < compiled.parameters.size(); ++i)
        parameters << State::parameter(tokens, i, compiled.parameters[i]);
    return compiled.plan;
}

void SqlCompiler::setPrefix(const QString& prefix) {
    state_->schema.setPrefix(prefix);
}

QStringList SqlCompiler::tables() {
    state_->schema.refresh();
    return state_->schema.withoutPrefix(state_->schema.tables());
}

QList<Field> SqlCompiler::columns(const QString& table) {
    state_->schema.refresh();
    const SqlTable* found = state_->schema.table(table);
    return found ? QList<Field>(found->columns.begin(), found->columns.end()) : QList<Field>();
}

QString SqlCompiler::keyColumn(const QString& table) {
    state_->schema.refresh();
    const SqlTable* found = state_->schema.table(table);
    return found ? found->key : QString();
}

QStringList SqlCompiler::indexes() {
    return state_->schema.withoutPrefix(state_->schema.indexes());
}
