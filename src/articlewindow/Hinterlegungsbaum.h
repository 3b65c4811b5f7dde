#pragma once

#include "platform/tree/Tree.h"

#include <QStackedWidget>

/// One package or service with its parts, to which the user drags articles; or, without one, the packages and
/// services to choose from.
class Hinterlegungsbaum : public QStackedWidget {
    Q_OBJECT
public:
    Hinterlegungsbaum();

    void zeigen(qint64 Artikel_id); ///< 0: those to choose from
    qint64 Behaelter() const { return Behaelter_; }

Q_SIGNALS:
    void gewechselt();                ///< to another package, or what it consists of has changed
    void Teil_gewaehlt(qint64 AA_ID); ///< its row in Ast_A_A

private:
    void Auswahl_aufbauen();
    void Teile_lesen(const QString& oben, qint64 Artikel_id);
    void Teiltaste(QKeyEvent* event);
    void ablegen(const TreeNode& node, const DraggedText& text);

    Tree *Btree, *ATree;
    qint64 Behaelter_ = 0;
};
