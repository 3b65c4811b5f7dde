#pragma once

#include "database/Tabellen.h"

// Indexes that the start of every day needs, because it looks for leftovers: ast_Datanorm (Artikel_id),
// adp_S_Text, adp_S_Item and adp_S_Itemtext (Struktur_ID). Drawing dunning numbers: Mahnung (Adressen_id).

/// All tables of the working database with their columns, indexes and first rows, in the order in which they
/// are made.
const QList<Tabelle>& Schema();

/// Manufacturers and suppliers never stay without a first row. Only reads when there are some.
void Leere_Tabellen_fuellen(Connection& cn);
