#pragma once

#include "gridframe/cGridTabelle.h"

// What a package or service consists of, in its order.

/// As a list to read, with what the parts cost and a sum at the top:
///
///     Tabelle_Hinterlegung = Bestandteile_zeigen(AStGrid, id);    // keep it as long as the grid shows it
std::unique_ptr<cGridTabelle> Bestandteile_zeigen(Grid* grid, qint64 Artikel_id);

/// To be edited: quantities, order, and whether they are multiplied.
std::unique_ptr<cGridTabelle> Bestandteile_bearbeiten(Grid* grid, qint64 Artikel_id);

/// The same rows for other views. Fields: A_ID (the part), AA_ID (its row in Ast_A_A), Menge, Einheit,
/// Hochrechnen, Matchcode, Stufe, Bezeichnung, EK_Manuell. A part whose article is gone has no A_ID.
Recordset Bestandteile_lesen(qint64 Artikel_id);

/// A package with a service among its parts is sold part by part. `Artikel_id` is a column of the statement.
QString SQL_einzeln_verkauft(const QString& Artikel_id);
