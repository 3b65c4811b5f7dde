#pragma once

#include "platform/tree/Tree.h"
#include "shell/Dokumentart.h"

#include <optional>

// Keys of the nodes that stand for a row, as the transaction tree uses them: "K1.9" a customer, "n0.17" a
// quotation, "u0.17" an order, "r0.5" an invoice or credit note, "m0.3" a dunning letter.

bool istKunde(const QString& key);
QString Vorgangskey(Beleg vorgangstyp, qint64 id);

/// The document that a node stands for.
struct Belegknoten {
    Beleg vorgangstyp;
    qint64 id;
};
/// Nothing for a node that is no document.
std::optional<Belegknoten> Belegknoten_von(const TreeNode& node);

/// A customer's documents as the nodes below his, invoices below their order. Without `Rechnung` there are
/// neither invoices nor dunning letters.
QList<TreeNode> Kundenvorgaenge(const QString& kunde, bool Rechnung = true);
