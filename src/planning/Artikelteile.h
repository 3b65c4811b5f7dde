#pragma once

#include "planning/Stueckliste.h"

/// Articles as rows of a bill of materials, in this order; those that are gone are left out.
QList<Planungszeile> Artikelzeilen_lesen(const QList<qint64>& Artikel_ids);

/// What they consist of, and what that consists of, down to the last part: one query for each level.
Teileverzeichnis Teile_lesen(QList<qint64> Artikel_ids);

/// The fields of both, of "Artikel as A", and what they say.
extern const char Artikelfelder[];
Planungszeile Artikelzeile(const class Recordset& artikel);
