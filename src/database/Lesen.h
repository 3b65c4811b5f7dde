#pragma once

#include "platform/data/Recordset.h"

// Short ways to read what a query finds.
//
//     const QList<qint64> ids = Ids_lesen(cn, "Select Artikel_id from Artikel where Stufe=102");

/// The first column, without Nulls.
QList<qint64> Ids_lesen(Connection& cn, const QString& sql);
QStringList Texte_lesen(Connection& cn, const QString& sql);

/// A column that not every table or query of its kind has: Null where it is missing.
Value Feldwert(const Recordset& rs, QAnyStringView feld);
