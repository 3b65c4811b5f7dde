#pragma once

#include <QStringList>

#include <optional>

// Every article has four prices, all in whole hundredths:
//
//     EK          what it costs: the supplier's price less its discount group (none takes nothing off), or
//                 the sum of its parts
//     EK_Manuell  what sales prices start from. Follows EK while Aktualisierung_EK is 1; that is switched off
//                 where it is known, but neither a supplier nor a part to compute it from
//     VK          EK_Manuell times VK_Faktor. What follows its parts and has no factor (1 or Null) costs as
//                 much as they do: by their list prices, or by their VK where they have none
//     VK_Liste    follows VK while Aktualisierung_VK is 1 and there is anything to compute from

/// Holds for a discount group RG that no price follows. Older offices have 35 for 0.35, and 1 for 0.01: what
/// such a group leaves of a price is none.
inline constexpr char falscher_Rabatt[] = "(RG.Prozent<0 or RG.Prozent>=1)";
/// What an article costs at its supplier, as a term on Artikel: the price that these calculations give EK.
QString EK_beim_Lieferanten();

/// Holds for a package or service that would get another price if it were calculated now: its parts have
/// changed. A term on Artikel.
QString Teile_geaendert();

/// What the parts of an article cost together; so does what was never calculated.
qint64 EK_der_Teile(qint64 Artikel_id);

/// For the whole article master, or for some articles and all that they consist of, from the parts up.
///
///     Berechnen_Preise();
///     Berechnen_Preise({.Artikel_ids = gewaehlte, .LP_Faktor = 1.25});
struct Preisberechnung {
    std::optional<QList<qint64>> Artikel_ids = {};
    // Of these, not of their parts:
    std::optional<double> LP_Faktor = {}; ///< VK_Liste becomes EK_Manuell times this; VK stays
    bool LP_festhalten = false;           ///< VK_Liste stays from now on
};
/// A line for each article that contains itself, and for each discount group that takes off the whole
/// price or more: such articles keep their prices. More name what can't be priced, the parts without a price
/// that this is for, and what is sold without a list price.
QStringList Berechnen_Preise(const Preisberechnung& auftrag = {});
/// Names what has one of these as a part, and would get another price if it were calculated, too.
QStringList Veraltete_mit(const QList<qint64>& Artikel_ids);
/// The services that sell these articles by the articles' own factor or by a lower one than this. A higher
/// one is meant, such as the night's surcharge on an hour.
QList<qint64> Mit_bisherigem_Faktor(const QList<qint64>& Artikel_ids, double VK_Faktor);
/// Names what costs more than its typed list price, be it on purpose.
QStringList Unter_Einkaufspreis(const std::optional<QList<qint64>>& Artikel_ids = {});
/// What a supplier takes for his articles, or for these of them, whose typed purchase price is lower.
QMap<QString, qint64> Teurer_als_getippt(int Lieferant, const std::optional<QList<qint64>>& Artikel_ids = {});
/// Of articles that have come or changed.
inline void Preise_aktualisieren(const QList<qint64>& Artikel_ids) {
    Berechnen_Preise({.Artikel_ids = Artikel_ids});
}
