#pragma once

#include "platform/forms/Panes.h"

class Artikelauswahl;
class Grid;
class PictureButton;
class cl_flexgrid;
struct TreeNode;

/// The articles of the master, to tick those that are to get a value: the tree with their groups, and the
/// list of the chosen one.
class Artikelzuordnung : public Splitter {
    Q_OBJECT
public:
    Artikelzuordnung();
    ~Artikelzuordnung() override;

    void Laden_Zuordnungsbaum();
    QList<qint64> angekreuzte() const;
    void auffrischen(); ///< the articles as they are now, none of them ticked
    const Grid& Liste() const { return *Listview_Artikel; }

Q_SIGNALS:
    void gelistet(); ///< other articles, or others of them are marked

private:
    void zeigen(const TreeNode& node);
    void ankreuzen(bool an); ///< the marked ones

    Artikelauswahl* vtree;
    Grid* Listview_Artikel;
    std::unique_ptr<cl_flexgrid> Artikel_;
};
