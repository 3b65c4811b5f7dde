#pragma once

#include "platform/forms/TextDrops.h"

#include <QTreeView>

#include <memory>

/// What a tree tells of one node: copied values that stay true when the node is gone.
struct TreeNode {
    QString key = {}; ///< unique in the tree, exact in its letters: "K5.17"
    QString text = {};
    QString picture = {}; ///< icon name or key of a picture; "" for none
    QString parent = {};  ///< key; "" for a top node
    QString root = {};    ///< key of the top node above it, its own for a top node
    int level = 1;        ///< 1 for a top node
    QString tag = {};
    QVariant value = {}; ///< what the node stands for, for whoever filled it in
    bool bold = false;
    bool italic = false;
    double size = 0; ///< of the text, in points; 0: as usual
    QRgb color = 0;  ///< of the text; 0: as usual
    /// Can be opened although it has no children yet: the loader brings them.
    bool openable = false;
    bool open = false; ///< of a node that a loader brings with its children: they show at once

    explicit operator bool() const { return !key.isEmpty(); }
};

/// A navigation tree. Nodes are named by their keys, never by pointers.
///
///     tree->add({.key = "K5", .text = "Küche", .picture = "folder", .openable = true});
///     tree->setLoader("K5", [](const TreeNode& node) { return Artikel_in(node.key); });
///     on(tree, &Tree::chosen, this, [this](const TreeNode& node) { zeigen(node.key); });
///     on(tree, &Tree::taken, this, [this](const TreeNode& node) { aufnehmen(node.key); });
///
/// The user looks at a node with a click or the arrow keys, and takes it with a double-click or Enter:
/// - chosen() comes half a second after a click, with the node selected by then. When the user goes on
///   earlier, with a click elsewhere or a command, it comes before that; a click whose target is gone then,
///   such as a row of the list that showed the former node, does nothing;
/// - taken() comes at once, and no chosen() for its clicks. A node with something below it has been opened or
///   closed before.
/// Both may lead to the same function. The right button selects nothing. Selecting in code raises no event.
class Tree : public QTreeView {
    Q_OBJECT
public:
    explicit Tree(QWidget* parent = nullptr);
    ~Tree() override;

    /// Adds the node as last child of node.parent; level and root follow from there. An Error if its key
    /// exists.
    void add(const TreeNode& node);
    /// Removes the node and all below it; a removed selection leaves none.
    void remove(const QString& key);
    void removeChildren(const QString& key);
    void clear();

    bool has(const QString& key) const;
    /// An empty node when there is no such key.
    TreeNode node(const QString& key) const;
    /// Changes all but the place of the node with that key.
    void change(const TreeNode& node);
    QStringList children(const QString& key) const; ///< of "": the top nodes
    int childCount(const QString& key) const;
    int count() const;

    TreeNode selected() const;
    /// Makes the node visible, too; "" selects none. False, and nothing changes, when there is no such key.
    bool select(const QString& key);
    bool isOpen(const QString& key) const;
    void setOpen(const QString& key, bool open);

    using Loader = std::function<QList<TreeNode>(const TreeNode& node)>;
    /// What brings the children of the openable nodes at and below this one, "" for the whole tree; the
    /// nearest loader above a node counts. It is asked each time a node opens, so that the user sees what
    /// there is now.
    ///
    /// Nodes without a parent become children of the opened one; others may follow below those. A key that
    /// the tree has already is passed over.
    void setLoader(const QString& key, Loader children);
    /// Loads again what has been loaded at and below a node, "" for the whole tree. What was open and
    /// selected stays so if it is still there; a selection that is gone passes to the node that was loaded.
    /// What was opened when it had nothing opens with its first child.
    void reload(const QString& key = {});

    /// Lets the user drag nodes away as text; "" for those that stay.
    void setDragText(std::function<DraggedText(const TreeNode& node)> text);
    /// Lets the user drop texts. `takes` is asked while he drags, with the node below the pointer, an empty
    /// one for the free space; dropped() comes once he lets go of a text that it takes.
    void setDrops(std::function<bool(const TreeNode& node, const DraggedText& text)> takes);

    /// A picture of one's own for use as TreeNode::picture.
    void addPicture(const QString& name, const QIcon& icon);
    /// Of the whole line, with a position in the viewport; empty below the last node.
    TreeNode nodeAt(const QPoint& position) const;

Q_SIGNALS:
    void pressed(const TreeNode& node, Qt::MouseButton button); ///< an empty node beside the nodes
    void clicked(const TreeNode& node, Qt::MouseButton button); ///< at the press, with either button
    void moved(const TreeNode& node);                           ///< the keys have selected another one
    void released(Qt::MouseButton button);
    void chosen(const TreeNode& node);                           ///< looked at
    void taken(const TreeNode& node);                            ///< double-click or Enter
    void dropped(const TreeNode& node, const DraggedText& text); ///< see setDrops
    void keyPressed(QKeyEvent* event);                           ///< accept() keeps the key from the tree

protected:
    bool viewportEvent(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    int sizeHintForColumn(int column) const override;

private:
    void remove(const QModelIndex& parent, int first, int last);
    bool onExpander(const QPoint& position) const;
    Loader loaderOf(TreeNode node) const;
    bool load(const QString& key);
    void setCurrent(const QString& key);
    QStringList openBelow(const QString& key) const;
    void openOrClose(const TreeNode& node);

    class Waiting;
    struct State;
    std::unique_ptr<State> state_;
};
