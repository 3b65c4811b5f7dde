#pragma once

#include "platform/text/Value.h"

// Money is whole hundredths. Whatever is computed from it is rounded to the hundredth at once,
// halves away from zero, as it is printed; sums are sums of rounded amounts. An Error when a result is larger
// than any document may be.

/// A price times a quantity, which counts with six decimals. Every line total on the screen, in sums and on
/// paper comes from here.
///
///     Zeilenbetrag(333, 2.5)          833: 3,33 for 2.5 pieces
qint64 Zeilenbetrag(qint64 preis, double menge);

/// What falls to a part when an amount is spread over the whole: Anteil(netto, 1900, 10000) is 19 percent.
qint64 Anteil(qint64 betrag, qint64 teil, qint64 ganzes);

/// A percentage of an amount.
qint64 Prozent(qint64 betrag, double prozent);

/// A price of the article master as it is shown there: older ones may have decimals of a hundredth.
qint64 Artikelpreis(const Value& hundertstel);

/// What is asked for an article where customers pay a percentage of the list price: only those of the
/// discount type "R" are open to discounts.
qint64 Verkaufspreis(qint64 liste, QStringView Rabtyp, double prozent);

/// As it is printed: "1.234,56".
QString Betragstext(qint64 betrag);
