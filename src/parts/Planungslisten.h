#pragma once

#include "database/cl_Datenbank.h"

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

    bool operator==(const Planungsauftrag&) const = default;
};

// What the lists of planned orders read from the database. Screen, paper and file agree when they all ask
// here.

/// Where the rows of a list come from: "from ... where ... order by ...". VA is a row of the bill of
/// materials, LA one of a delivery, DN the article as the supplier of an order list knows it.
///
///     Tabelle->fg_show(fgrid, Planungsabfrage({Planungsliste::Bestellung, {7}, 1}));
///
/// All but Stueckliste and Lieferschein have one row per article: further columns need an aggregate there, as
/// in "sum(VA.Menge_gesamt)" or "max(DN.EK)".
QString Planungsabfrage(const Planungsauftrag& auftrag);

/// The suppliers for whom an order has an order list, by name: Lieferant, Firma.
Recordset Planungslieferanten(qint64 Vorgang_id);
