#pragma once

#include "platform/data/Connection.h"
#include "platform/data/Provider.h"

struct Connection::State {
    QString text, tablePrefix;
    Dialect dialect = Dialect::Jet;
    int connectTimeout = 15, commandTimeout = 30;
    int level = 0; ///< of transactions
    std::unique_ptr<Provider> provider;
    QList<DataError::Entry> errors;

    /// Does what `work` does with the open database and keeps the errors.
    template<class Work>
    auto with(Work work) {
        errors.clear();
        try {
            if (!provider)
                throw DataError(DataError::NotOpen, "Die Datenbank ist nicht geöffnet.");
            if (level > 0 && !provider->inTransaction())
                throw DataError(DataError::Lost, "Die zusammengehörenden Änderungen wurden nach einem Fehler "
                                                 "zurückgenommen.");
            return work(*provider);
        } catch (const DataError& error) {
            errors = error.entries();
            throw;
        }
    }
};
