#include "platform/data/ConnectionState.h"
#include "platform/data/EmbeddedProvider.h"
#include "platform/data/OdbcProvider.h"

Connection::Connection() : state_(std::make_shared<State>()) {}

Connection::Connection(const DatabaseAddress& address) : Connection() {
    setAddress(address);
}

Connection::~Connection() = default;

void Connection::createFile(const QString& path) {
    EmbeddedProvider::createFile(path);
}

void Connection::setAddress(const DatabaseAddress& address) {
    if (isOpen())
        throw DataError(DataError::AlreadyOpen, "Die Datenbank ist noch geöffnet.");
    state_->address = address;
    state_->dialect = address.file.isEmpty() ? Dialect::SqlServer : Dialect::Embedded;
}

const DatabaseAddress& Connection::address() const {
    return state_->address;
}

void Connection::setTablePrefix(const QString& prefix) {
    state_->tablePrefix = prefix;
    if (state_->provider)
        state_->provider->setTablePrefix(prefix);
}

void Connection::State::connect() {
    provider.reset();
    fileLost = false;
    if (!address.file.isEmpty())
        provider = std::make_unique<EmbeddedProvider>(address.file, connectTimeout);
    else if (!address.catalogue.isEmpty())
        provider = std::make_unique<OdbcProvider>(address, connectTimeout);
    else
        throw DataError(DataError::Locked, "Es ist keine Datenbank angegeben.");
    provider->setTimeout(commandTimeout);
    provider->setTablePrefix(tablePrefix);
    provider->speak(dialect);
}

void Connection::open() {
    if (isOpen())
        throw DataError(DataError::AlreadyOpen, "Die Datenbank ist schon geöffnet.");
    state_->connect();
    state_->open = true;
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

int Connection::commandTimeout() const {
    return state_->commandTimeout;
}

qint64 Connection::execute(const QString& sql) {
    return state_->with([&](Provider& provider) { return provider.execute(sql); });
}

QList<qint64> Connection::executeAll(const QStringList& statements) {
    return state_->with([&](Provider& provider) { return provider.executeAll(statements); });
}

qint64 Connection::lastKey() const {
    return state_->with([](Provider& provider) { return provider.lastKey(); });
}

void Connection::check() const {
    state_->with([](Provider& provider) { provider.check(); });
}

bool Connection::hasLocks() const {
    return state_->with([](Provider& provider) { return provider.hasLocks(); });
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

Transaction::Transaction(Connection& connection, Locks locks) : connection_(connection) {
    Connection::State& state = *connection.state_;
    try {
        state.withNew([&](Provider& provider) { provider.begin(state.level + 1, locks); });
    } catch (const DataError& error) {
        if (state.level == 0 && error.number() == DataError::Timeout)
            state.provider.reset(); // it may have begun all the same, and would never be committed
        throw;
    }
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

void Transaction::lockDocuments() {
    connection_.state_->with([](Provider& provider) { provider.lockDocuments(); });
}

void Transaction::commit() {
    Connection::State& state = *connection_.state_;
    if (state.level != level_)
        throw DataError(DataError::Lost, "Die zusammengehörenden Änderungen wurden schon abgeschlossen.");
    try {
        state.with([&](Provider& provider) { provider.commit(level_); });
    } catch (const LostFile&) {
        if (level_ > 1)
            throw;
        throw CommitInDoubt();
    }
    state.level = level_ - 1;
    open_ = false;
}
