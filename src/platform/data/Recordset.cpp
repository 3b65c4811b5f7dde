#include "platform/data/Recordset.h"

#include "platform/data/ConnectionState.h"
#include "platform/data/KeyedQuery.h"
#include "platform/data/RowFilter.h"
#include "platform/data/SqlTypes.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"

#include <optional>

struct Recordset::State {
    std::weak_ptr<Connection::State> connection;
    bool open = false;
    Result result;
    QList<Field> fields;
    QHash<QString, int> names;
    std::optional<KeyedQuery> keyed; ///< its key stands behind the last field

    bool filtered = false;
    std::vector<int> shown; ///< rows that the filter leaves
    int row = -1;
    QMap<int, Value> changes; ///< of the current row

    Connection::State& database() const {
        const auto state = connection.lock();
        if (!state)
            throw DataError(DataError::NotOpen, "Die Datenbank ist nicht geöffnet.");
        return *state;
    }

    int realRow(int number) const { return filtered ? shown[size_t(number)] : number; }
    int count() const { return filtered ? int(shown.size()) : result.rows.count(); }

    void checkOpen() const {
        if (!open)
            throw DataError(DataError::NotOpen, "Die Abfrage ist nicht geöffnet.");
    }
    int currentRow() const {
        checkOpen();
        if (row < 0 || row >= count())
            throw DataError(DataError::NoRow, "Hier steht kein Datensatz.");
        return realRow(row);
    }
    void checkField(int field) const {
        if (field < 0 || field >= fields.size())
            throw DataError(DataError::NoSuchField,
                            QString("Ein Feld mit der Nummer %1 gibt es nicht.").arg(field));
    }

    int find(QAnyStringView name) const {
        return names.value(name.visit([](auto text) {
            if constexpr (std::is_same_v<decltype(text), QStringView>)
                return text::fold(text);
            else
                return text::fold(text.toString());
        }),
                           -1);
    }
    int field(QAnyStringView name) const {
        checkOpen();
        const int index = find(name);
        if (index < 0)
            throw DataError(DataError::NoSuchField,
                            QString("Das Feld \"%1\" gibt es in der Abfrage nicht.").arg(name.toString()));
        return index;
    }

    void read(const QString& sql, Access access);
    void nameFields();
    void update();
    QString condition(int at) const; ///< that finds the row again
};

void Recordset::State::read(const QString& sql, Access access) {
    Connection::State& database = this->database();
    open = filtered = false;
    row = -1;
    changes.clear();
    database.withNew([&](Provider& provider) {
        keyed = access == Updatable ? KeyedQuery::of(sql, provider) : std::nullopt;
        provider.read(keyed ? keyed->sql : sql, result);
    });
    fields.clear();
    for (const Field& field : std::as_const(result.columns))
        fields << field;
    if (keyed)
        fields.removeLast();
    nameFields();
    open = true;
}

void Recordset::State::nameFields() {
    names.clear();
    const auto add = [this](const QString& name, int field) {
        const QString folded = text::fold(name);
        if (!names.contains(folded))
            names.insert(folded, field);
    };
    for (int i = 0; i < fields.size(); ++i)
        add(fields[i].name, i);
    for (int i = 0; i < fields.size(); ++i) {
        const SqlPlan::Column& from = result.columns[i];
        if (from.column.isEmpty())
            continue;
        add(from.tableName + u'.' + from.column, i);
        if (text::same(fields[i].name, from.tableName + u'.' + from.column)) // one of several equal names
            add(from.column, i);
    }
}

/// The value as the column keeps it. A text is what a user typed.
static Value converted(const Value& value, const Field& field) {
    if (!field.isText() && value.isEmpty()) // a cell that was cleared
        return {};
    const bool noNumber = field.isNumber() && value.isText() && !text::isNumber(value.text());
    const auto result = noNumber ? std::nullopt : sql::converted(value, field);
    if (!result)
        throw DataError(DataError::Refused,
                        QString("\"%1\" passt nicht in das Feld \"%2\".").arg(value.text(), field.name));
    return *result;
}

static QString literal(const Value& value, Dialect dialect) {
    if (value.isNull())
        return "Null";
    if (value.isNumber())
        return text::toPointNumber(value.number());
    if (value.isDate())
        return value.date().toString(dialect == Dialect::Embedded ? "#MM/dd/yyyy HH:mm:ss#"
                                                                  : "''yyyyMMdd HH:mm:ss''");
    return u'\'' + value.text().replace("'", "''") + u'\'';
}

QString Recordset::State::condition(int at) const {
    return " where [" + keyed->key
           + "]=" + literal(result.rows.value(at, int(fields.size())), database().dialect);
}

void Recordset::State::update() {
    const int at = currentRow();
    const QMap<int, Value> written =
        std::exchange(changes, {}); // whatever happens now, they are no longer pending
    if (written.isEmpty())
        return;
    Connection::State& database = this->database();
    QStringList columns, assignments;
    for (auto change = written.begin(); change != written.end(); ++change) {
        columns << u'[' + result.columns[change.key()].column + u']';
        assignments << columns.last() + u'=' + literal(change.value(), database.dialect);
    }
    const QString table = " [" + keyed->table + "] ", where = condition(at);
    database.with([&](Provider& provider) {
        Result stored; // may differ from what was set: "12,5" in a column of whole numbers is 12
        if (provider.execute("Update" + table + "set " + assignments.join(u',') + where) > 0)
            provider.read("Select " + columns.join(u',') + " from" + table + where, stored);
        if (stored.rows.count() == 0)
            throw DataError(DataError::NoRow, "Der Datensatz wurde inzwischen gelöscht.");
        int column = 0;
        for (const int field : written.keys())
            result.rows.replace(at, field, stored.rows.value(0, column++));
    });
}

Recordset::Recordset() : state_(std::make_unique<State>()) {}

Recordset::Recordset(Connection& connection, const QString& sql, Access access) : Recordset() {
    open(connection, sql, access);
}

Recordset::~Recordset() = default;
Recordset::Recordset(Recordset&&) noexcept = default;
Recordset& Recordset::operator=(Recordset&&) noexcept = default;

void Recordset::open(Connection& connection, const QString& sql, Access access) {
    state_->connection = connection.state_;
    state_->read(sql, access);
}

void Recordset::close() {
    state_->open = false;
    state_->result = {};
    state_->fields.clear();
    state_->names.clear();
    state_->shown = {};
    state_->row = -1;
}

bool Recordset::isOpen() const {
    return state_->open;
}

const QList<Field>& Recordset::fields() const {
    return state_->fields;
}

int Recordset::fieldIndex(QAnyStringView name) const {
    return state_->find(name);
}

int Recordset::rowCount() const {
    return state_->count();
}

bool Recordset::next() {
    return goTo(state_->row + 1);
}

int Recordset::row() const {
    return state_->row;
}

bool Recordset::goTo(int row) {
    state_->checkOpen();
    state_->changes.clear();
    state_->row = qBound(-1, row, state_->count());
    return row >= 0 && row < state_->count();
}

Value Recordset::operator[](QAnyStringView name) const {
    return (*this)[state_->field(name)];
}

Value Recordset::operator[](int field) const {
    const int row = state_->currentRow();
    state_->checkField(field);
    const auto change = state_->changes.constFind(field);
    return change != state_->changes.constEnd() ? *change : state_->result.rows.value(row, field);
}

Value Recordset::value(int row, int field) const {
    state_->checkOpen();
    state_->checkField(field);
    if (row < 0 || row >= state_->count())
        throw DataError(DataError::NoRow, "Hier steht kein Datensatz.");
    return state_->result.rows.value(state_->realRow(row), field);
}

QString Recordset::allText(QStringView fieldSeparator, QStringView rowEnd) const {
    state_->checkOpen();
    QString text;
    const int fields = int(state_->fields.size());
    for (int row = 0; row < state_->count(); ++row) {
        for (int field = 0; field < fields; ++field) {
            if (field)
                text += fieldSeparator;
            text += state_->result.rows.value(state_->realRow(row), field).text();
        }
        text += rowEnd;
    }
    return text;
}

void Recordset::setFilter(const QString& condition) {
    State& state = *state_;
    state.checkOpen();
    state.changes.clear();
    std::vector<int> shown;
    if (!condition.trimmed().isEmpty()) {
        const RowFilter filter(condition, [&](const QString& name) { return state.field(name); });
        for (int row = 0; row < state.result.rows.count(); ++row)
            if (filter.shows(state.result.rows, row))
                shown.push_back(row);
    }
    state.filtered = !condition.trimmed().isEmpty();
    state.shown = std::move(shown);
    state.row = -1;
}

void Recordset::set(QAnyStringView name, const Value& value) {
    const int field = state_->field(name);
    state_->currentRow();
    if (!state_->keyed || !state_->keyed->holds(state_->result.columns[field]))
        throw DataError(DataError::Refused,
                        QString("Das Feld \"%1\" kann hier nicht geändert werden.").arg(name.toString()));
    state_->changes[field] = converted(value, state_->fields[field]);
}

void Recordset::update() {
    state_->update();
}

Value Recordset::reread(int row, int field) {
    const int at = state_->realRow(row);
    const SqlPlan::Column& column = state_->result.columns[field];
    if (!state_->keyed || !state_->keyed->holds(column))
        return value(row, field);
    Result now;
    state_->database().with([&](Provider& provider) {
        provider.read("Select [" + column.column + "] from [" + state_->keyed->table + u']'
                          + state_->condition(at),
                      now);
    });
    if (now.rows.count() > 0)
        state_->result.rows.replace(at, field, now.rows.value(0, 0));
    return value(row, field);
}
