#pragma once

#include "parts/Stueckliste.h"

/// How much of each row goes out, by the rows' ids.
using Liefermengen = QHash<qint64, double>;

/// A row of a delivery: goods, or what they belong to.
struct Lieferposten {
    int Zeile;    ///< in the bill of materials
    int oben;     ///< in the delivery, -1 at the top
    double Menge; ///< 0 for a row with parts
};
/// The rows that a delivery consists of.
QList<Lieferposten> Lieferung_von(const Stueckliste& liste, const Liefermengen& mengen);

/// What is still to be delivered.
Liefermengen offene_Mengen(const Stueckliste& liste);

/// Enters into `mengen` that so many of a row go out; of one with parts, what they consist of. Never more
/// than is open.
void Liefermenge_eintragen(const Stueckliste& liste, int zeile, double menge, Liefermengen& mengen);
