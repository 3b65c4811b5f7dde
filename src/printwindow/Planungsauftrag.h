#pragma once

#include <QList>

/// What is printed of planned orders.
enum class Planungsliste {
    Artikelliste = 1, ///< all articles with their quantities
    Stueckliste = 2,  ///< the positions taken apart, level by level
    Lieferschein = 3, ///< the same of one delivery, followed by a packing list for each of its groups
    Packliste = 4,    ///< the articles of one delivery
    Bestellung = 5,   ///< what a supplier has to deliver for the order
};

/// A list of one or more planned orders.
struct Planungsauftrag {
    Planungsliste Liste;
    QList<qint64> ids = {}; ///< Vorgang_id of the orders, in the order in which they are printed
    /// The delivery (Liefer_id) of a delivery note or packing list, 0 for what is outstanding; the number of
    /// an order list's supplier, 0 for the articles without any.
    qint64 SubID = 0;
    bool mitLieferanten = false; ///< Artikelliste: a column with the suppliers
    bool mitNullmengen = false;  ///< Artikelliste, Stueckliste: rows of quantity 0, too
};
