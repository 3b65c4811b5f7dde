#pragma once

#include "documents/Vorgangswahl.h"
#include "platform/forms/Controls.h"
#include "platform/tree/Tree.h"

class Vorgangssuche;

/// The left column of the transaction window: the tree of customers and their documents, below it the search
/// for numbers while its node is chosen. It tells the window at what the user points, and what to open. Keys
/// of nodes: browser/Kundenvorgaenge.h.
class Vorgangsbaum : public QWidget {
    Q_OBJECT
public:
    explicit Vorgangsbaum(Vorgangsstand& stand, QWidget* parent = nullptr);

    /// `mit_Journalen`: with the branches whose documents a journal lists; answer Journal_zeigen then.
    void Laden_Vorgangsbaum(bool mit_Journalen = false);
    /// Shows this customer's documents and selects the one with that key, or the open one. Where he isn't in
    /// the tree, he takes the place of the others. Nothing happens for 0.
    void Anzeigen_Kundenknoten(qint64 id_Kunde, const QString& dokument = {});
    /// Reads all documents in the tree again; the user goes on seeing what he sees.
    void auffrischen();

    void waehlen(const QString& key); ///< nothing happens without such a node
    TreeNode gewaehlter_Knoten() const { return tree_left->selected(); }
    Gewaehltes gewaehltes() const; ///< for what that node stands

Q_SIGNALS:
    void Dokument_oeffnen(Beleg vorgangstyp, qint64 id);
    /// The user points at a customer, a document or nobody, perhaps again.
    void gewaehlt(const Gewaehltes& gewaehltes);
    /// Half a second after a journal node was clicked, it is to be listed. With Enter the user goes there,
    /// too.
    void Journal_zeigen(const TreeNode& node, bool betreten);

private:
    void Auswahl(const TreeNode& node);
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
