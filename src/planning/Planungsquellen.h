#pragma once

#include "platform/forms/Panes.h"

class Artikelauswahl;
class Datanorm_eigenschaft;
class Grid;
class cl_flexgrid;
struct TreeNode;

/// Where the articles of a planning come from: the groups of the article master, and below the tree what is
/// in the chosen one. A supplier's node opens the pane with his price database.
///
/// Articles are dragged away, or taken by a double-click or Enter.
class Planungsquellen : public Splitter {
    Q_OBJECT
public:
    Planungsquellen();
    ~Planungsquellen() override;

    void Suche_schliessen();

Q_SIGNALS:
    void aufgenommen(const QList<qint64>& Artikel_ids);

private:
    void zeigen(const TreeNode& node);
    void Sortiment_zeigen(const TreeNode& node);
    QList<qint64> gewaehlte() const;
    void aufnehmen();

    Artikelauswahl* vtree;
    Grid* Grid_Artikel;
    std::unique_ptr<cl_flexgrid> Artikel_;
    QPointer<Datanorm_eigenschaft> oDNForm;
    bool geklickt_ = false; ///< and not reached by the arrow keys, which open nothing on their way
};
