#pragma once

#include "platform/forms/Controls.h"

class Artikelauswahl;
class Datanorm_eigenschaft;
struct TreeNode;

/// The tree from which positions come: the pages of a price list, services and packages by number, a position
/// of the clerk's own, and the pane that searches the office's articles or a supplier's.
///
///     quellen->Laden_Katalogbaum("aktuelle Preisliste");
///     on(quellen, &Artikelquellen::Aufnehmen, positionen, &Positionsblatt::Artikel_aufnehmen);
///
/// A double-click or Enter takes an article, a click or the arrow keys show it; it can be dragged away, too.
class Artikelquellen : public QWidget {
    Q_OBJECT
public:
    explicit Artikelquellen(QWidget* parent = nullptr);

    /// Without a prefix, "V" is the current price list. The list that is there already is only read again.
    void Laden_Katalogbaum(const QString& titel, const QString& Preisliste = {});
    void Suche_schliessen();
    void eingegeben();  ///< a position has come, perhaps the one for which "Eingabe" was chosen
    void auffrischen(); ///< articles have come, gone or other names

Q_SIGNALS:
    void Aufnehmen(const QList<qint64>& Artikel_ids); ///< into the open document
    /// Of the one that Enter has just taken in the tree; after "Eingabe" also the next position.
    void Menge_getippt(QKeyEvent* taste);
    void geklickt();                          ///< somewhere in the tree, perhaps to drag an article away
    void Artikel_gewaehlt(qint64 Artikel_id); ///< to be looked at
    void Eingabe_Sonderposition();
    void Zubehoer_zeigen(); ///< of the articles in the open document

private:
    void oeffnen(const TreeNode& node);
    Datanorm_eigenschaft* DNPane();

    Label* lb_tree_left;
    Artikelauswahl* tree_left;
    Datanorm_eigenschaft* DNPane_ = nullptr;
    bool aufgenommen_ = false; ///< by Enter or "Eingabe", and still there
    bool geklickt_ = false;    ///< and not reached by the arrow keys, which open nothing on their way
};
