#pragma once

#include "platform/data/Connection.h"

/// Columns of a row and their values in SQL.
using Satzwerte = QList<std::pair<QString, QString>>;

/// Changes the row with this key, or adds one for 0. Returns its key.
///
///     const qint64 id = Satz_schreiben(cn, "Konto", "Konto_id", 0,
///                                      {{"Konto", SQL_Text(konto)}, {"Kontoname", SQL_Text(name)}});
qint64 Satz_schreiben(Connection& cn, const QString& tabelle, const QString& key, qint64 id,
                      const Satzwerte& werte);

/// The new values of those columns that differ; both hold the same columns in the same order.
Satzwerte Geaenderte_Werte(const Satzwerte& alte, const Satzwerte& neue);

/// A colleague has stored the same since it was read; whoever catches it lets the user choose.
class Fremde_Aenderung : public Error {
public:
    explicit Fremde_Aenderung(const QString& was) ///< "Der Vorgang"
        : Error(was + " wurde inzwischen an einem anderen Arbeitsplatz geändert.") {}
};
