#include "platform/tree/Tree.h"

#include "platform/forms/Busy.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Targets.h"
#include "platform/tree/TreeModel.h"

#include <QApplication>
#include <QHeaderView>
#include <QMouseEvent>
#include <QPointer>
#include <QScrollBar>
#include <QSplitter>
#include <QStyledItemDelegate>
#include <QTimer>
#include <QToolTip>

namespace {
// All lines are as high as the largest text asks for.
class Lines : public QStyledItemDelegate {
public:
    Lines(const TreeModel& model, QObject* parent) : QStyledItemDelegate(parent), model_(model) {}

    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override {
        QFont largest = option.font;
        largest.setPointSizeF(qMax(largest.pointSizeF(), model_.largestSize()));
        const int text = QFontMetrics(largest).height();
        return {QStyledItemDelegate::sizeHint(option, index).width(),
                qMax(text, option.decorationSize.height()) + 4};
    }

    /// The whole text of a line that the tree is too narrow for.
    bool helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
                   const QModelIndex& index) override {
        const int begin = option.rect.left(), end = begin + sizeHint(option, index).width();
        const bool cut = index.isValid() && (begin < 0 || end > view->viewport()->width());
        QToolTip::showText(event->globalPos(), cut ? index.data().toString() : QString(), view);
        return true;
    }

private:
    const TreeModel& model_;
};

/// What the user sees where he clicks: in lists the texts of that row.
QString textsAt(const QWidget* widget, const QPoint& place) {
    const auto* list = qobject_cast<const QAbstractItemView*>(widget->parentWidget());
    const QModelIndex row = list && list->viewport() == widget ? list->indexAt(place) : QModelIndex();
    QString texts;
    for (int column = 0; row.isValid() && column < list->model()->columnCount(row.parent()); ++column)
        texts += row.siblingAtColumn(column).data().toString() + u'\t';
    return texts;
}
} // namespace

/// A click that waits: it may still become a double-click. What the user does next elsewhere brings chosen()
/// first, so that he works in what the selected node shows.
class Tree::Waiting : public QObject {
public:
    explicit Waiting(Tree* tree) : tree_(tree) {
        timer_.setSingleShot(true);
        on(&timer_, &QTimer::timeout, this, &Waiting::finish);
    }
    void begin(std::chrono::milliseconds time = std::chrono::milliseconds(500)) {
        if (!running())
            qApp->installEventFilter(this);
        timer_.start(time);
    }
    void end() {
        timer_.stop();
        qApp->removeEventFilter(this);
    }
    void finish() {
        end();
        if (const TreeNode node = tree_->selected())
            Q_EMIT tree_->chosen(node);
    }
    bool running() const { return timer_.isActive(); }

private:
    bool eventFilter(QObject* object, QEvent* event) override {
        auto* widget = qobject_cast<QWidget*>(object);
        const bool command = event->type() == QEvent::Shortcut;
        const bool key = event->type() == QEvent::KeyPress;
        const bool click =
            event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
        const bool elsewhere = widget && widget != tree_ && !tree_->isAncestorOf(widget)
                               && !qobject_cast<QScrollBar*>(widget)
                               && !qobject_cast<QSplitterHandle*>(widget);
        if (!running() || !(command || (elsewhere && (key || click))))
            return false;

        const QPointer<QObject> target(object);
        const QPoint place = click ? static_cast<QMouseEvent*>(event)->position().toPoint() : QPoint();
        const QString texts = click ? textsAt(widget, place) : QString();
        const Questions questions;
        finish(); // which may delete anything, the tree as well
        if (target && !questions.came && (!click || (widget->isVisible() && textsAt(widget, place) == texts)))
            return false;
        event->accept(); // or the target's parents would be asked
        if (click)
            ignoreSecondClick();
        return true;
    }

    Tree* tree_;
    QTimer timer_;
};

struct Tree::State {
    explicit State(Tree* tree) : waiting(tree) {}

    TreeModel model;
    Waiting waiting;
    QHash<QString, Loader> loaders;
    QSet<QString> empty; ///< opened while there was nothing below
    std::unique_ptr<TextDrops> drops;
    std::function<DraggedText(const TreeNode&)> dragText;
    std::optional<QPoint> held; ///< where the selected node was pressed, until it is let go or dragged
};

Tree::Tree(QWidget* parent) : QTreeView(parent), state_(std::make_unique<State>(this)) {
    setModel(&state_->model);
    setItemDelegate(new Lines(state_->model, this));
    setHeaderHidden(true);
    setUniformRowHeights(true);
    setEditTriggers(NoEditTriggers);
    setSelectionMode(SingleSelection);
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollMode(ScrollPerPixel);
    setIconSize({16, 16});
    setIndentation(18);
    header()->setStretchLastSection(false);
    header()->setSectionResizeMode(QHeaderView::ResizeToContents);
}

Tree::~Tree() {
    setModel(nullptr);
}

void Tree::add(const TreeNode& node) {
    state_->model.add(node);
}

void Tree::remove(const QString& key) {
    const QModelIndex index = state_->model.find(key);
    if (!index.isValid())
        return;
    const QModelIndex parent = index.parent();
    remove(parent, index.row(), index.row());
}

void Tree::removeChildren(const QString& key) {
    if (key.isEmpty())
        return clear();
    const QModelIndex index = state_->model.find(key);
    if (const int count = state_->model.rowCount(index); index.isValid() && count > 0)
        remove(index, 0, count - 1);
}

// Qt would move the selection to a neighbour.
void Tree::remove(const QModelIndex& parent, int first, int last) {
    for (QModelIndex index = currentIndex(); index.isValid(); index = index.parent())
        if (index.parent() == parent && index.row() >= first && index.row() <= last) {
            selectionModel()->clear();
            break;
        }
    state_->model.remove(parent, first, last);
}

void Tree::clear() {
    state_->waiting.end();
    state_->model.clear();
    state_->empty.clear();
}

bool Tree::has(const QString& key) const {
    return state_->model.has(key);
}

TreeNode Tree::node(const QString& key) const {
    return state_->model.node(state_->model.find(key));
}

void Tree::change(const TreeNode& node) {
    state_->model.change(node);
}

QStringList Tree::children(const QString& key) const {
    QStringList keys;
    const QModelIndex parent = state_->model.find(key);
    if (parent.isValid() || key.isEmpty())
        for (int row = 0, count = state_->model.rowCount(parent); row < count; ++row)
            keys << state_->model.key(state_->model.index(row, 0, parent));
    return keys;
}

int Tree::childCount(const QString& key) const {
    const QModelIndex parent = state_->model.find(key);
    return parent.isValid() || key.isEmpty() ? state_->model.rowCount(parent) : 0;
}

int Tree::count() const {
    return state_->model.count();
}

TreeNode Tree::selected() const {
    const QModelIndex index = currentIndex();
    return selectionModel()->isSelected(index) ? state_->model.node(index) : TreeNode();
}

bool Tree::select(const QString& key) {
    const QModelIndex index = state_->model.find(key);
    if (index.isValid()) {
        selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect);
        scrollTo(index);
    } else if (key.isEmpty()) {
        selectionModel()->clear();
    }
    return index.isValid() || key.isEmpty();
}

/// Without opening or scrolling anything.
void Tree::setCurrent(const QString& key) {
    setAutoScroll(false);
    selectionModel()->setCurrentIndex(state_->model.find(key), QItemSelectionModel::ClearAndSelect);
    setAutoScroll(true);
}

bool Tree::isOpen(const QString& key) const {
    const QModelIndex index = state_->model.find(key);
    return index.isValid() && isExpanded(index);
}

void Tree::setOpen(const QString& key, bool open) {
    if (open && (!isOpen(key) || childCount(key) == 0))
        open = load(key);
    setExpanded(state_->model.find(key), open);
}

void Tree::setLoader(const QString& key, Loader children) {
    state_->loaders[key] = std::move(children);
}

/// Empty when no loader brings the node's children.
Tree::Loader Tree::loaderOf(TreeNode node) const {
    if (!node.openable)
        return {};
    while (node && !state_->loaders.contains(node.key))
        node = this->node(node.parent);
    return state_->loaders.value(node.key);
}

/// False when the loader has found nothing.
bool Tree::load(const QString& key) {
    const TreeNode node = this->node(key);
    const Loader loader = loaderOf(node);
    if (!loader)
        return true;
    const BusyPointer busy;
    const QList<TreeNode> children = loader(node);

    QStringList open = openBelow(key);
    const QString selection = selected().key;
    const int scrolled = verticalScrollBar()->value();
    removeChildren(key);
    for (TreeNode child : children) {
        if (child.parent.isEmpty())
            child.parent = key;
        if (has(child.key))
            continue;
        add(child);
        if (child.open)
            open << child.key;
    }
    for (const QString& below : open)
        if (has(below))
            setOpen(below, true);
    if (selected().key != selection)
        setCurrent(has(selection) ? selection : key);
    if (scrolled > 0) {
        executeDelayedItemsLayout();
        verticalScrollBar()->setValue(scrolled);
    }
    const bool found = childCount(key) > 0;
    if (found)
        state_->empty.remove(key);
    else
        state_->empty.insert(key);
    return found;
}

/// From the top down, also where the nodes above are closed.
QStringList Tree::openBelow(const QString& key) const {
    QStringList open;
    for (const QString& child : children(key)) {
        if (isOpen(child))
            open << child;
        open << openBelow(child);
    }
    return open;
}

void Tree::reload(const QString& key) {
    if (!loaderOf(node(key))) {
        for (const QString& child : children(key))
            reload(child);
    } else if (const bool open = isOpen(key) || state_->empty.contains(key); open || childCount(key) > 0) {
        const bool found = load(key);
        setExpanded(state_->model.find(key), open && found);
    }
}

void Tree::openOrClose(const TreeNode& node) {
    if (childCount(node.key) > 0 || loaderOf(node))
        guarded([&] { setOpen(node.key, !isOpen(node.key) || childCount(node.key) == 0); });
}

void Tree::setDragText(std::function<DraggedText(const TreeNode&)> text) {
    state_->dragText = std::move(text);
}

void Tree::setDrops(std::function<bool(const TreeNode&, const DraggedText&)> takes) {
    const auto hover = [this, takes = std::move(takes)](const auto& place, const DraggedText& text) {
        const TreeNode node = place ? nodeAt(*place) : TreeNode();
        const bool taken = place && takes(node, text);
        state_->model.setDropMark(taken ? node.key : QString());
        return taken;
    };
    const auto drop = [this](const QPoint& place, const DraggedText& text) {
        Q_EMIT dropped(nodeAt(place), text);
    };
    state_->drops = std::make_unique<TextDrops>(this, hover, drop);
}

void Tree::addPicture(const QString& name, const QIcon& icon) {
    state_->model.addPicture(name, icon);
}

TreeNode Tree::nodeAt(const QPoint& position) const {
    return state_->model.node(indexAt(position));
}

bool Tree::onExpander(const QPoint& position) const {
    const QModelIndex index = indexAt(position);
    const int end = visualRect(index).left();
    return state_->model.hasChildren(index) && position.x() < end && position.x() >= end - indentation();
}

bool Tree::viewportEvent(QEvent* event) {
    return hit(this, event, [this](QEvent* there) { return QTreeView::viewportEvent(there); });
}

// Any handler may rebuild the tree or close its window.
void Tree::mousePressEvent(QMouseEvent* event) {
    const QPoint position = event->position().toPoint();
    const Qt::MouseButton button = event->button();
    const TreeNode node = nodeAt(position);
    const bool expander = button == Qt::LeftButton && node && onExpander(position);
    const QPointer<Tree> alive(this);
    state_->held.reset();
    if (button == Qt::LeftButton && node && !expander)
        state_->waiting.end();
    else if (!expander && state_->waiting.running())
        state_->waiting.finish();
    if (alive)
        Q_EMIT pressed(node, button);
    if (!alive || !has(node.key))
        return;
    if (expander) {
        openOrClose(node);
        return;
    }
    if (button == Qt::LeftButton) {
        setCurrent(node.key); // the line stays under the pointer
        state_->held = position;
        state_->waiting.begin();
    }
    Q_EMIT clicked(this->node(node.key), button);
    if (alive && state_->waiting.running())
        state_->waiting.begin(); // a slow handler takes no time from the second press of a double-click
}

/// Moving selects nothing.
void Tree::mouseMoveEvent(QMouseEvent* event) {
    if (!state_->dragText || !state_->held || !event->buttons().testFlag(Qt::LeftButton)
        || (event->position().toPoint() - *state_->held).manhattanLength()
               < QApplication::startDragDistance())
        return;
    state_->held.reset();
    state_->waiting.end();
    const QPointer<Tree> alive(this);
    if (const DraggedText text = state_->dragText(selected()); !text.text.isEmpty())
        dragText(this, text);
    if (alive)
        state_->waiting.begin();
}

void Tree::mouseReleaseEvent(QMouseEvent* event) {
    state_->held.reset();
    Q_EMIT released(event->button());
}

void Tree::mouseDoubleClickEvent(QMouseEvent* event) {
    const QPoint position = event->position().toPoint();
    const TreeNode node = selected();
    if (event->button() != Qt::LeftButton || !node || nodeAt(position).key != node.key
        || onExpander(position))
        return mousePressEvent(event); // two quick presses on different things

    const QPointer<Tree> alive(this);
    state_->waiting.end();
    openOrClose(node);
    if (alive)
        Q_EMIT taken(node);
}

void Tree::keyPressEvent(QKeyEvent* event) {
    const QPointer<Tree> alive(this);
    const bool waiting = state_->waiting.running();
    state_->waiting.end();
    event->ignore();
    Q_EMIT keyPressed(event);
    if (!alive || event->isAccepted())
        return;
    if (waiting)
        state_->waiting.begin();
    event->accept();
    const TreeNode node = selected();
    if (node && isEnter(event)) {
        state_->waiting.end();
        openOrClose(node);
        if (alive)
            Q_EMIT taken(node);
        return;
    }
    const bool wasOpen = isOpen(node.key);
    QTreeView::keyPressEvent(event);
    if (const TreeNode now = selected(); now.key != node.key) {
        state_->waiting.begin();
        Q_EMIT moved(now);
        if (!alive)
            return;
    }
    if (!wasOpen && isOpen(node.key))
        guarded([&] { setExpanded(state_->model.find(node.key), load(node.key)); });
}

/// Who goes on with the Tab key wants to work in what he has chosen.
void Tree::focusOutEvent(QFocusEvent* event) {
    if (state_->waiting.running()
        && (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason))
        state_->waiting.begin(std::chrono::milliseconds(0));
    QTreeView::focusOutEvent(event);
}

/// Measures more lines than are in view, the same ones whether or not there are scroll bars: one that hid the
/// line for which it came would go again, come again, and so on.
int Tree::sizeHintForColumn(int) const {
    constexpr int above = 100, measured = 400;
    QModelIndex line = indexAt({0, 0});
    for (int i = 0; i < above && indexAbove(line).isValid(); ++i)
        line = indexAbove(line);
    const int edge = columnViewportPosition(0);
    int width = 0;
    for (int i = 0; i < measured && line.isValid(); ++i, line = indexBelow(line))
        width = qMax(width, visualRect(line).left() - edge + sizeHintForIndex(line).width());
    return width;
}

void Tree::resizeEvent(QResizeEvent* event) {
    header()->setMinimumSectionSize(viewport()->width()); // a selected line is marked over its whole width
    QTreeView::resizeEvent(event);
}
