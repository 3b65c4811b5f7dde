#pragma once

#include "platform/tree/Tree.h"

#include <QAbstractItemModel>
#include <QHash>

/// The nodes of a Tree, found by key in constant time.
class TreeModel : public QAbstractItemModel {
    Q_OBJECT
public:
    explicit TreeModel(QObject* parent = nullptr);
    ~TreeModel() override;

    void add(const TreeNode& node);
    void remove(const QModelIndex& parent, int first, int last);
    void clear();
    void change(const TreeNode& node);

    bool has(const QString& key) const { return nodes_.contains(key); }
    int count() const { return int(nodes_.size()); }
    TreeNode node(const QModelIndex& index) const;
    const QString& key(const QModelIndex& index) const;
    /// Of a key that is missing: the invalid index, as for "".
    QModelIndex find(const QString& key) const;

    void setDropMark(const QString& key);
    void addPicture(const QString& name, const QIcon& icon);
    double largestSize() const { return largestSize_; }

    QModelIndex index(int row, int column, const QModelIndex& parent = {}) const override;
    QModelIndex parent(const QModelIndex& index) const override;
    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    bool hasChildren(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;

private:
    struct Node;
    Node* at(const QModelIndex& index) const;
    QModelIndex indexOf(const Node* node) const;
    void changed(const QModelIndex& index);
    void forget(const Node& node);
    QIcon picture(const QString& name) const;

    std::unique_ptr<Node> top_;
    QHash<QString, Node*> nodes_;
    QString dropMark_;
    mutable QHash<QString, QIcon> pictures_;
    double largestSize_ = 0;
};
