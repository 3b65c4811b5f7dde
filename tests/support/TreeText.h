#pragma once

#include "platform/tree/Tree.h"

/// The nodes below one, as one text for a comparison: "key:text|key:text+", with "+" when there is more
/// below.
inline QString treeText(const Tree& tree, const QString& key) {
    QStringList nodes;
    for (const QString& child : tree.children(key)) {
        const TreeNode node = tree.node(child);
        nodes << child + u':' + node.text + (node.openable ? "+" : "");
    }
    return nodes.join(u'|');
}
