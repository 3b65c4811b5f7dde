#pragma once

#include "articles/Artikelauswahl.h"

#include <QStackedWidget>

/// One package or service with its parts, to which the user drags articles; or, without one, the packages and
/// services to choose from.
class Hinterlegungsbaum : public QStackedWidget {
    Q_OBJECT
public:
    /// `Markierte`: the articles that the user can drag here, which the Insert key brings, too.
    explicit Hinterlegungsbaum(std::function<DraggedText()> Markierte);

    void zeigen(qint64 Artikel_id); ///< 0: those to choose from
    qint64 Behaelter() const { return Behaelter_; }
    /// Articles become parts of it, or take the place of `teil`.
    void aufnehmen(const DraggedText& text, const TreeNode& teil = {});
    void entfernen(const QList<qint64>& AA_IDs); ///< parts, by their rows in Ast_A_A, once the user agrees

Q_SIGNALS:
    void gewechselt();                ///< to another package, or what it consists of has changed
    void Teil_gewaehlt(qint64 AA_ID); ///< its row in Ast_A_A
    void Teil_abgelegt(qint64 AA_ID); ///< by the mouse; of several the first

private:
    void Auswahl_aufbauen();
    static QList<TreeNode> Teile(const QString& oben, qint64 Artikel_id);
    void Teiltaste(QKeyEvent* event);
    static bool nimmt(const TreeNode& node, const DraggedText& text);
    qint64 ablegen(const TreeNode& node, const DraggedText& text);

    const std::function<DraggedText()> Markierte_;
    Artikelauswahl* ATree; ///< packages and services to choose from
    Tree* Btree;           ///< the parts of one
    qint64 Behaelter_ = 0;
};
