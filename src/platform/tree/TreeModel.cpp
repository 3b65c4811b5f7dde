#include "platform/tree/TreeModel.h"

#include "platform/forms/Look.h"
#include "platform/text/Error.h"

#include <QGuiApplication>
#include <QPalette>

struct TreeModel::Node {
    TreeNode told;
    Node* parent = nullptr;
    int row = 0;
    std::vector<std::unique_ptr<Node>> children;
};

TreeModel::TreeModel(QObject* parent) : QAbstractItemModel(parent), top_(std::make_unique<Node>()) {
    top_->told.level = 0;
}

TreeModel::~TreeModel() = default;

void TreeModel::add(const TreeNode& node) {
    if (node.key.isEmpty())
        throw Error("Ein Baumknoten braucht einen Schlüssel.");
    if (nodes_.contains(node.key))
        throw Error(QStringLiteral("Der Baumknoten \"%1\" ist schon vorhanden.").arg(node.key));
    Node* parent = node.parent.isEmpty() ? top_.get() : nodes_.value(node.parent);
    if (!parent)
        throw Error(QStringLiteral("Der Baumknoten \"%1\" fehlt.").arg(node.parent));

    auto added = std::make_unique<Node>();
    added->told = node;
    added->told.level = parent->told.level + 1;
    // The parent's own texts, so that each key is kept once.
    added->told.parent = parent->told.key;
    added->told.root = parent == top_.get() ? node.key : parent->told.root;
    added->parent = parent;
    added->row = int(parent->children.size());
    largestSize_ = qMax(largestSize_, node.size);

    beginInsertRows(indexOf(parent), added->row, added->row);
    nodes_.insert(node.key, added.get());
    parent->children.push_back(std::move(added));
    endInsertRows();
}

void TreeModel::remove(const QModelIndex& parent, int first, int last) {
    auto& children = at(parent)->children;
    beginRemoveRows(parent, first, last);
    for (int row = first; row <= last; ++row)
        forget(*children[size_t(row)]);
    children.erase(children.begin() + first, children.begin() + last + 1);
    for (size_t row = size_t(first); row < children.size(); ++row)
        children[row]->row = int(row);
    endRemoveRows();
}

void TreeModel::forget(const Node& node) {
    nodes_.remove(node.told.key);
    for (const auto& child : node.children)
        forget(*child);
}

void TreeModel::clear() {
    beginResetModel();
    nodes_.clear();
    top_->children.clear();
    dropMark_.clear();
    endResetModel();
}

void TreeModel::change(const TreeNode& node) {
    Node* kept = nodes_.value(node.key);
    if (!kept)
        throw Error(QStringLiteral("Der Baumknoten \"%1\" fehlt.").arg(node.key));
    const TreeNode old = std::exchange(kept->told, node);
    kept->told.key = old.key;
    kept->told.parent = old.parent;
    kept->told.root = old.root;
    kept->told.level = old.level;
    largestSize_ = qMax(largestSize_, node.size);
    changed(indexOf(kept));
}

void TreeModel::changed(const QModelIndex& index) {
    if (index.isValid())
        Q_EMIT dataChanged(index, index);
}

TreeNode TreeModel::node(const QModelIndex& index) const {
    return index.isValid() ? at(index)->told : TreeNode();
}

const QString& TreeModel::key(const QModelIndex& index) const {
    return at(index)->told.key;
}

QModelIndex TreeModel::find(const QString& key) const {
    return indexOf(nodes_.value(key));
}

void TreeModel::setDropMark(const QString& key) {
    if (key == dropMark_)
        return;
    changed(find(std::exchange(dropMark_, key)));
    changed(find(key));
}

void TreeModel::addPicture(const QString& name, const QIcon& icon) {
    pictures_.insert(name, icon);
}

QIcon TreeModel::picture(const QString& name) const {
    auto found = pictures_.constFind(name);
    if (found == pictures_.constEnd())
        found = pictures_.insert(name, look::icon(name));
    return *found;
}

TreeModel::Node* TreeModel::at(const QModelIndex& index) const {
    return index.isValid() ? static_cast<Node*>(index.internalPointer()) : top_.get();
}

QModelIndex TreeModel::indexOf(const Node* node) const {
    return node && node != top_.get() ? createIndex(node->row, 0, node) : QModelIndex();
}

QModelIndex TreeModel::index(int row, int column, const QModelIndex& parent) const {
    const auto& children = at(parent)->children;
    if (column != 0 || row < 0 || row >= int(children.size()))
        return {};
    return createIndex(row, 0, children[size_t(row)].get());
}

QModelIndex TreeModel::parent(const QModelIndex& index) const {
    return index.isValid() ? indexOf(at(index)->parent) : QModelIndex();
}

int TreeModel::rowCount(const QModelIndex& parent) const {
    return int(at(parent)->children.size());
}

int TreeModel::columnCount(const QModelIndex&) const {
    return 1;
}

bool TreeModel::hasChildren(const QModelIndex& parent) const {
    const Node* node = at(parent);
    return !node->children.empty() || node->told.openable;
}

QVariant TreeModel::data(const QModelIndex& index, int role) const {
    const TreeNode& node = at(index)->told;
    switch (role) {
    case Qt::DisplayRole:
        return node.text;
    case Qt::UserRole:
        return node.key;
    case Qt::DecorationRole:
        return node.picture.isEmpty() ? QVariant() : picture(node.picture);
    case Qt::FontRole: {
        if (!node.bold && !node.italic && node.size <= 0)
            return {};
        QFont font; // what it leaves open comes from the tree's own
        if (node.bold)
            font.setBold(true);
        if (node.italic)
            font.setItalic(true);
        if (node.size > 0)
            font.setPointSizeF(node.size);
        return font;
    }
    case Qt::ForegroundRole:
        return node.color ? QColor(node.color) : QVariant();
    case Qt::BackgroundRole: {
        if (node.key != dropMark_)
            return {};
        QColor mark = QGuiApplication::palette().color(QPalette::Active, QPalette::Highlight);
        mark.setAlphaF(0.35f);
        return mark;
    }
    default:
        return {};
    }
}
