#pragma once

#include "platform/data/Recordset.h"

#include <array>

// Short ways to read what a query finds.
//
//     const QList<qint64> ids = Ids_lesen(cn, "Select Artikel_id from Artikel where Stufe=102");

/// The first column, without Nulls.
QList<qint64> Ids_lesen(Connection& cn, const QString& sql);
QStringList Texte_lesen(Connection& cn, const QString& sql);

/// The columns of a postal address. Those of a document's delivery begin with an "l".
inline constexpr std::array Anschriftspalten = {"Anschrift1", "Anschrift2", "Anschrift3", "Strasse",
                                                "LKZ",        "PLZ",        "Ort"};
/// Such an address as paper shows it: names and street, then country, postcode and town. Two that give the
/// same are the same.
std::array<QString, 2> Postanschrift(const Recordset& rs, const QString& vorsatz = {});

/// A column that not every table or query of its kind has: Null where it is missing.
Value Feldwert(const Recordset& rs, QAnyStringView feld);
