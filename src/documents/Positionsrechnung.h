#pragma once

#include "documents/Betrag.h"

#include <QList>

/// What prices and sums need of a position. cl_EPositionen fills these from the grid and writes the new
/// prices back; title rows and optional positions are left out.
struct Positionswert {
    double Menge = 0;
    qint64 Preis = 0;   ///< of one piece, in hundredths
    qint64 Bezug = 0;   ///< the price that new ones are derived from: list or purchase price
    bool Rabatt = true; ///< discount type "R"; others keep their price

    Betrag Gesamt() const { return Betrag::Zeile(Preis, Menge); }
};

Betrag Summe(const QList<Positionswert>& positionen);

/// Prices the discountable positions in proportion to their Bezug, so that all positions together cost
/// `netto`. Hundredths that rounding leaves over go to positions with a whole quantity, the first ones first.
/// False when there is nothing to spread it over.
bool Festpreis_verteilen(QList<Positionswert>& positionen, Betrag netto);

/// A percentage of a price in hundredths.
qint64 Rabattpreis(qint64 bezug, double prozent);
/// Prices them at a percentage of their Bezug; at 100 every position returns to it.
void Rabatt_anwenden(QList<Positionswert>& positionen, double prozent);
