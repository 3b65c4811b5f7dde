#include "platform/data/ConnectionState.h"
#include "platform/data/ConnectionText.h"
#include "platform/data/EmbeddedProvider.h"
#include "platform/data/OdbcProvider.h"
#include "platform/text/Case.h"

Connection::Connection() : state_(std::make_shared<State>()) {}

Connection::Connection(const QString& connectionString) : Connection() {
    setConnectionString(connectionString);
}

Connection::~Connection() = default;

void Connection::createFile(const QString& path) {
    EmbeddedProvider::createFile(path);
}

QString Connection::quoted(const QString& value) {
    return ConnectionText::quoted(value);
}

void Connection::setConnectionString(const QString& connectionString) {
    if (isOpen())
        throw DataError(DataError::AlreadyOpen, "Die Datenbank ist noch geöffnet.");
    state_->text = connectionString;
    const bool sqlServer = text::startsWith(ConnectionText(connectionString)["Provider"], u"SQLOLEDB");
    state_->dialect = sqlServer ? Dialect::SqlServer : Dialect::Jet;
}

QString Connection::connectionString() const {
    return state_->text;
}

void Connection::setTablePrefix(const QString& prefix) {
    state_->tablePrefix = prefix;
    if (state_->provider)
        state_->provider->setTablePrefix(prefix);
}

void Connection::State::connect() {
    provider.reset();
    const ConnectionText parts(text);
    if (text::startsWith(parts["Provider"], u"SQLOLEDB"))
        provider = std::make_unique<OdbcProvider>(OdbcProvider::driverText(parts), connectTimeout);
    else if (text::startsWith(parts["Provider"], u"Microsoft.Jet.OLEDB"))
        provider = std::make_unique<EmbeddedProvider>(parts["Data Source"], connectTimeout);
    else
        throw DataError(DataError::Locked,
                        QString("Die Art der Datenbank \"%1\" ist nicht bekannt.").arg(parts["Provider"]));
    provider->setTimeout(commandTimeout);
    provider->setTablePrefix(tablePrefix);
    provider->speak(dialect);
}

void Connection::open() {
    State& state = *state_;
    state.errors.clear();
    try {
        if (isOpen())
            throw DataError(DataError::AlreadyOpen, "Die Datenbank ist schon geöffnet.");
        state.connect();
        state.open = true;
    } catch (const DataError& error) {
        state.errors = error.entries();
        throw;
    }
}

void Connection::close() {
    state_->provider.reset();
    state_->open = false;
    state_->level = 0;
}

bool Connection::isOpen() const {
    return state_->open;
}

Dialect Connection::dialect() const {
    return state_->dialect;
}

void Connection::speak(Dialect dialect) {
    state_->dialect = dialect;
    if (state_->provider)
        state_->provider->speak(dialect);
}

void Connection::setConnectTimeout(int seconds) {
    state_->connectTimeout = seconds;
}

void Connection::setCommandTimeout(int seconds) {
    state_->commandTimeout = seconds;
    if (state_->provider)
        state_->provider->setTimeout(seconds);
}

qint64 Connection::execute(const QString& sql) {
    return state_->with([&](Provider& provider) { return provider.execute(sql); });
}

qint64 Connection::lastKey() const {
    return state_->with([](Provider& provider) { return provider.lastKey(); });
}

const QList<DataError::Entry>& Connection::errors() const {
    return state_->errors;
}

bool Connection::hasTable(const QString& table) const {
    return !columns(table).isEmpty();
}

QStringList Connection::tables() const {
    return state_->with([](Provider& provider) { return provider.tables(); });
}

QList<Field> Connection::columns(const QString& table) const {
    return state_->with([&](Provider& provider) { return provider.columns(table); });
}

QStringList Connection::indexes() const {
    return state_->with([](Provider& provider) { return provider.indexes(); });
}

unsigned Connection::writeCopy(const QString& path) const {
    return state_->with([&](Provider& provider) { return provider.writeCopy(path); });
}

void Connection::readCopy(const QString& path, std::optional<unsigned> state) {
    state_->with([&](Provider& provider) { provider.readCopy(path, state); });
}

Transaction::Transaction(Connection& connection) : connection_(connection) {
    Connection::State& state = *connection.state_;
    state.withNew([&](Provider& provider) { provider.begin(state.level + 1); });
    level_ = ++state.level;
}

Transaction::~Transaction() {
    Connection::State& state = *connection_.state_;
    if (!open_ || state.level < level_)
        return;
    state.level = level_ - 1;
    try {
        if (state.provider)
            state.provider->rollBack(level_);
    } catch (const DataError&) {
        // The database takes the changes back by itself when the connection ends.
        state.provider.reset();
    }
}

void Transaction::commit() {
    Connection::State& state = *connection_.state_;
    if (state.level != level_)
        throw DataError(DataError::Lost, "Die zusammengehörenden Änderungen wurden schon abgeschlossen.");
    state.with([&](Provider& provider) { provider.commit(level_); });
    state.level = level_ - 1;
    open_ = false;
}
