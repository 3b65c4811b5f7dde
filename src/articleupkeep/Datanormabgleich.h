#pragma once

#include <QList>

#include <optional>

// What a supplier's price database (articles/Datanorm.h) changes in articles that are there already. All
// throw when it cannot be had.
//
//     Aktualisieren_Datanorm(7, {.Rabattgruppen = true});
//     Berechnen_Preise();

struct Datanormabgleich {
    std::optional<QList<qint64>> Artikel_ids = {}; ///< only for these
    bool Rabattgruppen = false;                    ///< first takes over the supplier's discount groups
    bool Kurztext = false; ///< also changes the articles' texts, and those of what sells them
};

/// Brings list price, discount group and unit of the supplier's articles up to date. Prices to sell at follow
/// with the next calculation.
void Aktualisieren_Datanorm(int Lieferant, const Datanormabgleich& umfang);

/// Adds the supplier's missing discount groups and names the others as the supplier does; discounts set by
/// hand stay.
void Rabattgruppen_auffuellen(int Lieferant);
/// No discount in any of the supplier's groups.
void Rabattgruppen_zuruecksetzen(int Lieferant);
