#pragma once

#include "gridframe/cl_fgAllgemein.h"
#include "platform/tree/Tree.h"

// The orders that can be planned: as a tree with the roots "Auftrag" and "Planung" (those that are planned),
// grouped by their search names, then by customers, and as a list.

/// What is below a node of that tree, for its loader.
QList<TreeNode> Planungszweig(const TreeNode& node);

/// The order that a node stands for; 0 for all others.
qint64 Auftrag_von(const TreeNode& node);

/// Lists the orders at or below a node; `Vorgang_ID` is their key. With their prices instead of when they are
/// to be delivered, they are sorted by name.
std::unique_ptr<cl_fgAllgemein> Auftraege_zeigen(Grid* grid, const TreeNode& node, bool mit_Preisen = false);
