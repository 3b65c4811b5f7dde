#pragma once

#include "platform/tree/Tree.h"

// What the window's own trees list, as the database has it now. A node's last number is the id of what it
// stands for.
//
//     baum->add(Hauptknoten({.key = Gruppenwurzel, .text = "Alternative Gruppen", .openable = true}));
//     baum->setLoader(Gruppenwurzel, Gruppenzweig);

inline constexpr char Gruppenwurzel[] = "AG1", Merkmalswurzel[] = "MG1", Fragenwurzel[] = "root_Fragenstamm";

/// Groups below the root ("AG1.7"), the articles of one below that ("AG1.7.4711").
QList<TreeNode> Gruppenzweig(const TreeNode& node);
/// All questions ("MG1.12") with their answers ("MG1.12.40").
QList<TreeNode> Merkmalszweig(const TreeNode& wurzel);
/// All questions ("F.12") with those that follow them ("F.12.17"). One that follows another and leads to
/// further ones stands in both places. The selector begins with those that lead to others: one that does not
/// is never asked, and says so.
QList<TreeNode> Fragenzweig(const TreeNode& wurzel);

/// Gives the pictures of these nodes to a tree, and lets a press with Shift show their keys.
void Wissensbaum_einrichten(Tree* tree);
