#pragma once

#include "platform/data/Recordset.h"
#include "platform/tree/Tree.h"
#include "shell/UI_Modul.h"

// Trees of the article master grow as the user opens them: first the first characters of the article numbers,
// then some more, below them the articles.
//
//     tree->add({.key = "L", .text = "Leistungen", .openable = true});
//     on(tree, &Tree::opened, this, [this](const TreeNode& node) { Subnodes_Artikelstamm(tree, node); });
//
// What a node stands for is in its key; a window makes the roots that it wants:
//
//     L P S G         services, packages, special services, articles of the level S-ARTIKEL
//     X x             articles without supplier, in use and discontinued
//     DL              suppliers: "DL007", then their articles by number: "DL007DAB"
//     R W             discount groups; main product groups, then product groups: "W10.1020"
//     V Z             the current price list; the pages of all others: Preislistenbaum.h
//
//     LAB LABC        groups of article numbers that begin with "AB", "ABC"
//     LABC.4711       an article: the key of its group and its id, which Key_Suffix() gives; its number is in
//                     the node's tag

struct Artikelbaum {
    /// Lists the articles below the last groups (L, P, S and DL) and on the pages of the price list.
    bool Artikel = false;
    QString Preisliste = {}; ///< which one "V" shows, "Sonstige" for instance; "" for the current one
};

/// Adds what is below a node that has no children yet, and opens it.
void Subnodes_Artikelstamm(Tree* tree, const TreeNode& node, const Artikelbaum& art = {});

/// The articles of a group in use, as a condition on "Artikel as A"; "" for a node that is no such group.
QString Gruppenbedingung(const TreeNode& node);

/// The roots of the whole article master, each with its kinds of articles, as far as there are any: sales,
/// discontinued, purchase, others.
void nodes_Artikelstamm(Tree* tree);

/// Which of those pictures an article has: a row with Stufe, Fremd_artikel and Teile, the number of its
/// parts.
QString Artikelbild(const Recordset& artikel);

/// Gives a tree the pictures of all these nodes. What they mean, for Legende_anzeigen().
QList<Legendenbild> Artikelbilder(Tree* tree);
