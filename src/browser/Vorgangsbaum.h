#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"
#include "platform/tree/Tree.h"

class Vorgangssuche;

/// The left column of the transaction window: the tree of customers and their documents, below it the search
/// for numbers while its node is chosen. It remembers the chosen nodes and tells the window what to open.
/// Keys of nodes: browser/Kundenvorgaenge.h.
class Vorgangsbaum : public QWidget {
    Q_OBJECT
public:
    explicit Vorgangsbaum(Vorgangsstand& stand, QWidget* parent = nullptr);

    /// `mit_Journalen`: with the branches whose documents a journal lists; answer Journal_zeigen then.
    void Laden_Vorgangsbaum(bool mit_Journalen = false);
    /// Shows this customer alone, with all documents, and selects the one with that key, or the open one.
    /// Nothing happens for 0.
    void Anzeigen_Kundenknoten(qint64 id_Kunde, const QString& dokument = {});
    /// Reads the documents of the customer in view and of the open document's again, after one was cancelled
    /// or deleted.
    void Kundenknoten_auffrischen();

    void waehlen(const QString& key); ///< as if the user had; nothing happens without such a node
    TreeNode gewaehlter_Knoten() const { return tree_left->selected(); }

    // Nodes as they were when the user chose them; empty when he has chosen others since.
    TreeNode Kundenknoten;   ///< customer in view
    qint64 id_Kunde() const; ///< his id
    TreeNode Vorgangsknoten; ///< document that "Überf.", "SR" and "Guts." start from

Q_SIGNALS:
    void Dokument_oeffnen(Beleg vorgangstyp, qint64 id);
    /// The user has selected another node; the toolbar shows what can be done with it.
    void Knoten_gewaehlt(const TreeNode& node);
    /// Half a second later: a journal node is to be listed. With Enter the user goes there, too.
    void Journal_zeigen(const TreeNode& node, bool betreten);

private:
    void Auswahl(const TreeNode& node);
    void merken(const TreeNode& node);
    void oeffnen(const TreeNode& node);
    void Taste(QKeyEvent* event);

    QList<TreeNode> Zweig(const TreeNode& node) const;
    static QList<TreeNode> Kunden(const TreeNode& gruppe);
    static QList<TreeNode> Konten();
    void einziger_Kunde(const QString& key);

    Vorgangsstand& stand_;
    Tree* tree_left;
    Vorgangssuche* Frm_search;
    Label* Lb_Treeitem; ///< shows a node's key while Alt and the right button are held
};
