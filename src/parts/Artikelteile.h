#pragma once

#include "parts/Stueckliste.h"

/// Articles as rows of a bill of materials, in this order; those that are gone are left out.
QList<Stuecklistenzeile> Artikelzeilen_lesen(const QList<qint64>& Artikel_ids);

/// What they consist of, and what that consists of, down to the last part: one query for each level.
Teileverzeichnis Teile_lesen(QList<qint64> Artikel_ids);

/// The article in the current row of a query with Artikel_id, Stufe, Matchcode, Kurztext, Einheit, LSGruppe
/// and EK_Manuell.
Stuecklistenzeile Artikelzeile(const class Recordset& artikel);
