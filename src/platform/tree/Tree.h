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
    bool bold = false;
    bool italic = false;
    double size = 0; ///< of the text, in points; 0: as usual
    QRgb color = 0;  ///< of the text; 0: as usual
    /// Can be opened although it has no children yet: they are added when opened() comes.
    bool openable = false;

    explicit operator bool() const { return !key.isEmpty(); }
};

/// A navigation tree. Nodes are named by their keys, never by pointers.
///
///     tree->add({.key = "K5", .text = "Küche", .picture = "folder"});
///     tree->add({.key = "K5.17", .text = "Spüle", .parent = "K5"});     // an Error if the key exists
///     on(tree, &Tree::chosen, this, [this](const TreeNode& node) { laden(node.key); });
///
/// The user's events come in this order: pressed, clicked, then doubleClicked or, half a second after the
/// click, chosen with the node selected by then. A double-click opens or closes a node with children before
/// its event. The right button selects nothing and leads to no chosen. Selecting in code raises no event;
/// selecting by keys leads to chosen like a click, Enter at once.
class Tree : public QTreeView {
    Q_OBJECT
public:
    explicit Tree(QWidget* parent = nullptr);
    ~Tree() override;

    /// Adds the node as last child of node.parent; level and root follow from there.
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
    /// Lets the user drag nodes away as text; "" for those that stay.
    void setDragText(std::function<DraggedText(const TreeNode& node)> text);
    /// Lets the user drop texts. `takes` is asked while he drags, with the node below the pointer, an empty
    /// one for the free space; dropped() comes once he lets go of a text that it takes.
    void setDrops(std::function<bool(const TreeNode& node, const DraggedText& text)> takes);

    /// A picture of one's own for use as TreeNode::picture.
    void addPicture(const QString& name, const QIcon& icon);
    /// Of the whole line, with a position in the viewport; empty below the last node.
    TreeNode nodeAt(const QPoint& position) const;

    /// Lets chosen() come in half a second, as a click does.
    void chooseSoon();
    /// Drops a click whose half second has not passed.
    void cancelChosen();

Q_SIGNALS:
    void pressed(const TreeNode& node, Qt::MouseButton button); ///< an empty node beside the nodes
    void clicked(const TreeNode& node, Qt::MouseButton button); ///< at the press, with either button
    void released(Qt::MouseButton button);
    void doubleClicked(const TreeNode& node);
    void chosen(const TreeNode& node);
    void opened(const TreeNode& node);                           ///< by the user with the expander or a key
    void dropped(const TreeNode& node, const DraggedText& text); ///< see setDrops
    void keyPressed(QKeyEvent* event);                           ///< accept() keeps the key from the tree
    void keyReleased(QKeyEvent* event);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void remove(const QModelIndex& parent, int first, int last);
    bool onExpander(const QPoint& position) const;
    void reportOpened(const QString& key);

    struct State;
    std::unique_ptr<State> state_;
};
