#pragma once

#include "platform/tree/Tree.h"

// Trees of documents and customers grow as the user opens them: first the first letters of the search names,
// then the first two, below them what the window lists itself.
//
//     tree->setLoader({}, [](const TreeNode& node) { return Adressgruppen(node); });
//
// Both give the next groups below a node, none for a node that has none here. A group's tag holds its first
// letters as they are stored; its key is one letter for the kind of tree and the same letters, with a "."
// where another group has that key. With `Eintraege_folgen` the last groups can be opened, too, since the
// window lists documents or customers below them.

/// Below the roots "Angebot", "Auftrag" and "Planung" (orders with a planning) that a window has made: "N",
/// "U" or "P" with the first letters of documents.
QList<TreeNode> Vorgangsgruppen(const TreeNode& node, bool Eintraege_folgen = false);

/// Below "K" or "S" (customers by search name), "D" (those with documents), "P" (by postcode), "A" and "Q"
/// (by search name and postcode, of the address archive), "V" (sales staff) and "M" (all employees).
QList<TreeNode> Adressgruppen(const TreeNode& node, bool Eintraege_folgen = false);

/// Conditions on rows of Adressen, which the query calls by that name: that documents name the customer, and
/// that one of them names this employee as its salesperson.
QString SQL_hat_Dokumente(const QString& Adressen);
QString SQL_Kunde_von(const QString& Adressen, const QString& Mitarbeiter_id);

/// Letters of the first and of the second groups. No customer's search name is shorter than the second.
inline constexpr int Suchname_Laenge[] = {1, 2};
