#pragma once

#include <QList>
#include <QString>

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

/// What has become of a supplier's articles. Those that his database lacks keep their prices.
struct Abgleichergebnis {
    qint64 aktualisiert = 0;
    qint64 alle = 0;   ///< that he delivers
    qint64 fehlen = 0; ///< in his database, of those that were meant

    QString Meldung() const;
};

/// Brings list price, discount group and unit of the supplier's articles up to date. Prices to sell at follow
/// with the next calculation.
Abgleichergebnis Aktualisieren_Datanorm(int Lieferant, const Datanormabgleich& umfang);

/// Adds the supplier's missing discount groups and names the others as the supplier does; discounts set by
/// hand stay.
void Rabattgruppen_auffuellen(int Lieferant);
/// No discount in any of the supplier's groups.
void Rabattgruppen_zuruecksetzen(int Lieferant);
