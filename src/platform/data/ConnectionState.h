#pragma once

#include "platform/data/Connection.h"
#include "platform/data/Provider.h"

struct Connection::State {
    DatabaseAddress address;
    QString tablePrefix;
    Dialect dialect = Dialect::Embedded;
    int connectTimeout = 15, commandTimeout = 30;
    int level = 0; ///< of transactions
    bool open = false;
    std::unique_ptr<Provider> provider; ///< none when the connection was lost
    QString cause;                      ///< why the database has taken the transaction back

    void connect();

    /// Does what `work` does with the open database.
    template<class Work>
    auto with(Work work) {
        try {
            if (!open)
                throw DataError(DataError::NotOpen, "Die Datenbank ist nicht geöffnet.");
            if (level == 0) {
                cause.clear();
                if (!provider || !provider->answers()) // the server was away for a while
                    connect();
            } else if (!provider || !provider->inTransaction()) {
                throw DataError(DataError::Lost,
                                "Die zusammengehörenden Änderungen wurden nach einem Fehler zurückgenommen.\n"
                                    + cause);
            }
            return work(*provider);
        } catch (const DataError& error) {
            if (level > 0 && cause.isEmpty())
                for (const DataError::Entry& entry : error.entries())
                    cause += entry.text + u'\n';
            throw;
        }
    }

    /// The same for what changes nothing: when it finds that the connection was lost, it tries a new one.
    template<class Work>
    auto withNew(Work work) {
        try {
            return with(work);
        } catch (const DataError& error) {
            if (level > 0 || error.number() == DataError::Timeout || !provider || !provider->isLost())
                throw;
        }
        return with(work);
    }
};
