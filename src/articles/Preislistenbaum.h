#pragma once

#include "platform/tree/Tree.h"

// The price list of the catalogue as a tree. Its keys are the same everywhere: "V" the price list, "V01" a
// register, "V01.3" a chapter, "v17" a page (its Struktur_id), "v17.4711" an article on it, whose number is
// in the node's tag. The pictures are those of Artikelbilder().

/// Adds what is below a node of such a tree and opens it; a page's articles only with `Artikel`. Windows
/// whose trees have other nodes, too, call Subnodes_Artikelstamm().
///
/// A price list is named by the prefix of its pages; the current one has none.
void Subnodes_Preisliste(Tree* tree, const TreeNode& node, const QString& Preisliste = {},
                         bool Artikel = false);

struct Preislistenbaum {
    QString Preisliste = {};
    bool nur_mit_Seiten = false; ///< no chapter or register without pages
    /// Only the pages S for which this holds, such as "exists (select * from adp_s_item as SI where
    /// SI.Struktur_id=S.Struktur_id)".
    QString Seitenbedingung = {};
};

/// The pages at or below a node of such a tree, as a condition on "adp_Struktur as S".
QString Seiten_von(const TreeNode& node, const QString& Preisliste = {});

/// Adds all registers, chapters and pages at once, below the node with the key `oben` or, for "", at the top.
/// Their texts begin with their place: "01.3.4: Waschtische".
///
///     Laden_Preislistenbaum(tree, "V", {.nur_mit_Seiten = true});
void Laden_Preislistenbaum(Tree* tree, const QString& oben, const Preislistenbaum& art = {});
