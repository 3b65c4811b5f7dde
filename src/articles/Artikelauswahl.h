#pragma once

#include "articles/Artikelknoten.h"
#include "platform/data/Recordset.h"
#include "platform/tree/Tree.h"
#include "shell/UI_Modul.h"

#include <QSet>

/// What an article tree shows below its roots.
struct Artikelinhalt {
    /// The articles themselves, below the last groups of numbers and on the pages of the price list.
    bool Artikel = false;
    QString Preisliste = {}; ///< prefix of the one that "V" shows; "" for the current one
    /// Price list and product groups whole, once their root opens, with their codes in the texts ("01.3.4:
    /// Waschtische"). Otherwise they grow like the others.
    bool ganz = false;
    bool nur_mit_Seiten = false; ///< no chapter or register without pages; for a whole price list
    /// Only the pages S for which this holds, such as "exists (select * from adp_S_Item as SI where
    /// SI.Struktur_ID=S.Struktur_ID)", and only what is above them; for a whole price list.
    QString Seitenbedingung = {};
};

/// The tree of the article master. A window gives it roots, and it knows what is below them:
///
///     auto* baum = named(new Artikelauswahl({.Artikel = true}), "TreeL");
///     baum->Wurzel({.key = "V", .text = "Preisliste"});
///     baum->Wurzel({.key = "L", .text = "Leistungen"});
///     baum->setOpen("V", true);
///     on(baum, &Tree::chosen, this, [=, this](const TreeNode& node) { auflisten(baum->Knoten(node)); });
///     on(baum, &Tree::taken, this, [=, this](const TreeNode& node) {
///         if (const qint64 id = baum->Knoten(node).Artikel_id)
///             aufnehmen(id);
///     });
///
/// Each key stands for one root:
///
///     L P S G    services, packages, special services, articles of the level S-ARTIKEL
///     I Q H      discontinued services, packages and articles of that level, without anything below
///     DL         suppliers, each with his articles by number
///     X x        articles without supplier, in use and discontinued
///     R W        discount groups; main product groups with their groups
///     V Z        a price list; the pages of all but the current one
///
/// Other roots are the window's own: it adds them by add(), with a loader for their key where they grow.
/// Menus and drops come from the window, too. After changes in the database call reload().
class Artikelauswahl : public Tree {
    Q_OBJECT
public:
    explicit Artikelauswahl(Artikelinhalt inhalt = {}, QWidget* parent = nullptr);

    void Wurzel(TreeNode node); ///< one of those above, at the top or below a heading of the window's own
    /// All of them in their order, below headings, as far as there is anything: sales, discontinued,
    /// purchase, others.
    void alle_Wurzeln();

    const Artikelinhalt& Inhalt() const { return inhalt_; }
    void setInhalt(const Artikelinhalt& inhalt); ///< what is open is loaded again

    /// What the tree lists below a node: for a window's loader that changes some of it.
    QList<TreeNode> Zweig(const TreeNode& node) const;
    /// What a node of this tree stands for. Remember the answer, not the node: the next reload() may remove
    /// it.
    Artikelknoten Knoten(const TreeNode& node) const;

    /// Marks a whole price list: these pages are bold, all others italic, and so are chapters and registers
    /// with and without any of them. The marks stay until the next ones; none without a value.
    ///
    ///     QSet<qint64> seiten;
    ///     for (Recordset zeilen(cn, "select distinct SI.Struktur_ID from ..."); zeilen.next();)
    ///         seiten << zeilen[0].whole();
    ///     baum->kennzeichnen(seiten);
    void kennzeichnen(const std::optional<QSet<qint64>>& Seiten);

    /// What the tree's pictures mean, for Legende_anzeigen().
    QList<Legendenbild> Legende() { return Artikelbilder(this); }
    /// Gives these pictures to any tree.
    static QList<Legendenbild> Artikelbilder(Tree* tree);

private:
    void markieren(QList<TreeNode>& nodes) const;

    Artikelinhalt inhalt_;
    std::optional<QSet<qint64>> marken_;
};

/// The prefixes of all price lists but the current one.
QStringList Preislisten();

/// Which of the pictures an article has: a row with Stufe, Fremd_artikel and Teile, the number of its parts.
QString Artikelbild(const Recordset& artikel);
