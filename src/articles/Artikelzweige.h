#pragma once

#include "articles/Artikelauswahl.h"

/// What the article tree lists below a node, as the database has it now. The value of each child is the
/// Artikelknoten of the node above, narrowed down. For Artikelauswahl alone.
QList<TreeNode> Artikelzweig(const TreeNode& node, const Artikelknoten& knoten, const Artikelinhalt& inhalt);
/// The same for nodes of the price list.
QList<TreeNode> Preislistenzweig(const TreeNode& node, const Artikelknoten& knoten,
                                 const Artikelinhalt& inhalt);
