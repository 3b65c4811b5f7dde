#pragma once

#include "documents/Vorgangsstand.h"

/// Turns article numbers into priced positions of the open document.
class Artikelaufnahme {
public:
    explicit Artikelaufnahme(Vorgangsstand& stand) : stand_(stand) {}

    /// The number in that row becomes a position with the article's text and prices, for the discount group
    /// in force. One that the article master does not know makes a free position, marked in red.
    void Suchen_Artikelnummer(int Row);

    /// Adds an article below the current row. One that has a service among its parts becomes a title with a
    /// position for each part; purchased parts are sold as the articles derived from them. True when its
    /// prices are only proposals: those of the price list "Sonstige".
    bool Aufnahme_Artikel(const QString& Matchcode);

private:
    Vorgangsstand& stand_;
};
