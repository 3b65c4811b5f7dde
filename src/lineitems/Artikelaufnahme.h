#pragma once

#include "documents/Vorgangsstand.h"

/// Turns article numbers into priced positions of the open document.
///
///     Artikelaufnahme aufnahme(stand);
///     int stelle = 0;
///     aufnahme.Aufnahme_Artikel("PU-100", stelle);      now the row behind its positions
class Artikelaufnahme {
public:
    explicit Artikelaufnahme(Vorgangsstand& stand) : stand_(stand) {}

    /// The number in that row becomes a position with the article's text and prices, for the discount group
    /// in force. "4711" is "4711_001", too, if nothing else is called so. One that the article master does
    /// not know makes a free position with the text Nicht_gefunden, unless it was one with a text before;
    /// prices stay. A new row without a quantity gets 1, unless one was given (`mitMenge`): 0.
    void Suchen_Artikelnummer(int stelle, bool mitMenge = true);

    /// Prices all positions anew, as the article master has them now; an article's new number comes, too.
    /// Titles, free positions, quantities and texts of their own stay, and so do typed prices of what has no
    /// list price.
    void Aktualisieren_Preise();

    /// Tells of a position that costs nothing because its article has no price to be sold at; "" without one.
    QString Preishinweis() const;

    /// Says which article a position is after its number was typed, and changes nothing else of it.
    static void Artikel_zuordnen(Position& position);

    /// Adds an article from row `stelle` on, which then is the row behind it. One that has a service among
    /// its parts becomes a title with a position for each part; purchased parts are sold as the articles
    /// derived from them. True when its prices are only proposals: those of the price list "Sonstige".
    bool Aufnahme_Artikel(const QString& Matchcode, int& stelle);
    /// A purchased one is sold as the article derived from it. Nothing comes of one that is gone.
    bool Aufnahme_Artikel(qint64 Artikel_id, int& stelle);

private:
    void zuordnen(Position& position, bool mitMenge) const;
    void uebernehmen(const Recordset& artikel, Position& position) const;
    bool nach_Nummer(Position& position) const;
    bool nach_kurzer_Nummer(Position& position) const;
    bool nach_Artikel(Position& position) const;
    cl_EPositionen& positionen() const { return stand_.oVorgang->Positionen; }

    Vorgangsstand& stand_;
};
