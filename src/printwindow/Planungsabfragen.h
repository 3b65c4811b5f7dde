#pragma once

#include "gridframe/cFeldliste.h"
#include "printwindow/Planungsauftrag.h"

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

/// The columns of a list on paper.
cFeldliste Planungsfelder(const Planungsauftrag& auftrag);

/// The suppliers for whom an order has an order list, by name: Lieferant, Firma.
Recordset Planungslieferanten(qint64 Vorgang_id);
