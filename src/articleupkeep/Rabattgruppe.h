#pragma once

#include <QString>

// A supplier's articles know their discount group by its short name, the RGR: without it they cost their list
// price.

/// The group has articles, as a condition on AST_Rabattgruppe.
inline constexpr char Rabattgruppe_benutzt[] =
    "exists (select * from ast_Datanorm as DN where DN.Lieferant=AST_Rabattgruppe.Liefer and "
    "DN.RGR=AST_Rabattgruppe.RGR)";

/// With its articles and the services that sell them. An Error when the supplier has another one of that
/// name, or a colleague has renamed it meanwhile.
void Umbenennen_Rabattgruppe(qint64 Rabattgruppe_id, const QString& bisher, const QString& RGR);
