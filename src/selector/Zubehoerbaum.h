#pragma once

#include "platform/tree/Tree.h"
#include "selector/Auswahlbedingung.h"

/// What goes with articles, by the groups from which one chooses: "*", "*.7" a group, "*.7.4711" an article.
///
///     baum->nodes_Zubehör({4711}, auswahl);
class Zubehoerbaum : public Tree {
    Q_OBJECT
public:
    explicit Zubehoerbaum(QWidget* parent = nullptr);

    /// The accessories of these articles that the selection leaves.
    void nodes_Zubehör(const QList<qint64>& Artikel_ids, Auswahl auswahl);
    /// 0 for a group.
    static qint64 Artikel_id(const TreeNode& node);
};
