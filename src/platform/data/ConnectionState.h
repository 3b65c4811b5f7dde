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
    bool fileLost = false;              ///< the provider's file handle may be of no use any more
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
                if (!provider || fileLost || !provider->answers()) // the server was away for a while
                    connect();
            } else if (!provider || !provider->inTransaction()) {
                throw DataError(DataError::Lost,
                                "Nach einem Fehler wurde nichts gespeichert. Bitte versuchen "
                                "Sie es noch einmal.\n"
                                    + cause);
            }
            return work(*provider);
        } catch (const DataError& error) {
            fileLost |= dynamic_cast<const LostFile*>(&error) != nullptr;
            if (level > 0 && cause.isEmpty())
                cause = error.text();
            throw;
        }
    }

    /// The same for what changes nothing: when it finds that the connection was lost, it tries a new one.
    template<class Work>
    auto withNew(Work work) {
        try {
            return with(work);
        } catch (const DataError& error) {
            const bool lost = fileLost || (provider && provider->isLost());
            if (level > 0 || error.number() == DataError::Timeout || !lost)
                throw;
        }
        return with(work);
    }
};
