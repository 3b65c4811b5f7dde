#include "platform/forms/Guard.h"
#include "platform/forms/Targets.h"
#include "platform/grid/GridState.h"

#include <QPainter>
#include <QScrollBar>

// Where cells lie on the screen, and what the mouse does to them.

void Grid::paintEvent(QPaintEvent* event) {
    QPainter painter(viewport());
    state_->painter.paint(painter, event->rect());
    if (rowCount() == 0 || state_->hintStays)
        state_->painter.paintHint(painter, state_->hint);
    if (state_->dropRow > 0) {
        QColor mark = palette().color(QPalette::Active, QPalette::Highlight);
        mark.setAlphaF(0.35f);
        painter.setClipping(false);
        painter.fillRect(0, rowViewportPosition(state_->dropRow - 1), viewport()->width(),
                         verticalHeader()->sectionSize(state_->dropRow - 1), mark);
    }
}

void Grid::scrollContentsBy(int x, int y) {
    QTableView::scrollContentsBy(x, y);
    const bool hasStill = state_->fixedColumns > 0 || !state_->hint.isEmpty();
    if (x != 0 && hasStill) { // which was moved along on the screen
        viewport()->update();
        state_->heading->viewport()->update();
    }
    state_->editing.place();
}

void Grid::resizeEvent(QResizeEvent* event) {
    QTableView::resizeEvent(event);
    if (event->size().width() != event->oldSize().width())
        state_->layOutColumns();
}

void Grid::updateGeometries() {
    QTableView::updateGeometries();
    state_->editing.place();
}

QModelIndex Grid::indexAt(const QPoint& position) const {
    const int row = verticalHeader()->logicalIndexAt(position.y());
    const int column = state_->heading->columnAt(position.x());
    return row < 0 || column < 0 ? QModelIndex() : state_->model.index(row, column);
}

QRect Grid::visualRect(const QModelIndex& index) const {
    if (!index.isValid() || isIndexHidden(index))
        return {};
    return {state_->heading->left(index.column()), rowViewportPosition(index.row()),
            columnWidth(index.column()), verticalHeader()->sectionSize(index.row())};
}

QRegion Grid::visualRegionForSelection(const QItemSelection&) const {
    return viewport()->rect(); // repainting what is in view costs less than adding up a long selection
}

void Grid::scrollTo(const QModelIndex& index, ScrollHint hint) {
    executeDelayedItemsLayout(); // the bars do not know rows that have just come
    QScrollBar* across = horizontalScrollBar();
    const int before = across->value();
    QTableView::scrollTo(index, hint);
    if (!index.isValid())
        return;
    const int hidden = state_->heading->fixedWidth() - state_->heading->left(index.column());
    if (index.column() < state_->fixedColumns)
        across->setValue(before);
    else if (hidden > 0) // behind the fixed columns
        across->setValue(across->value() - hidden);
}

int Grid::rowAt(const QPoint& position) const {
    if (position.y() < 0)
        return 0;
    const int row = verticalHeader()->logicalIndexAt(position.y());
    return row < 0 ? -1 : row + 1;
}

int Grid::columnAt(const QPoint& position) const {
    return state_->heading->columnAt(position.x());
}

bool Grid::viewportEvent(QEvent* event) {
    if (event->type() == QEvent::MouseMove && !isVisible()) // its double click has opened something else
        return true;                                        // Qt would scroll it on and on
    return hit(this, event, [this](QEvent* there) { return QTableView::viewportEvent(there); });
}

void Grid::mousePressEvent(QMouseEvent* event) {
    const QPoint place = event->position().toPoint();
    const int row = rowAt(place), column = columnAt(place);
    finishEdit();
    state_->editing.next = GridEditing::Next::Edits;
    viewport()->update();
    state_->pressed = {};
    if (event->button() == Qt::LeftButton && row > 0) {
        if (state_->painter.outlineMark(row).contains(place)) {
            setRowOpen(row, !isRowOpen(row));
            return;
        }
        if (column >= 0 && state_->painter.tickBox(row, column).contains(place)) {
            setCurrent(row, column);
            setTick(row, column, !isTicked(row, column));
            return;
        }
    }
    QTableView::mousePressEvent(event);
    state_->pressed = indexAt(place);
}

void Grid::mouseReleaseEvent(QMouseEvent* event) {
    QTableView::mouseReleaseEvent(event);
    const QModelIndex pressed = std::exchange(state_->pressed, {});
    const bool second = std::exchange(state_->secondClick, false);
    if (event->button() == Qt::LeftButton && !second && pressed.isValid()
        && indexAt(event->position().toPoint()) == pressed)
        Q_EMIT cellClicked(pressed.row() + 1, pressed.column());
}

void Grid::mouseDoubleClickEvent(QMouseEvent* event) {
    const QPoint place = event->position().toPoint();
    const QModelIndex index = indexAt(place);
    const int row = index.row() + 1, column = index.column();
    if (event->button() != Qt::LeftButton || !index.isValid()
        || state_->painter.outlineMark(row).contains(place)
        || state_->painter.tickBox(row, column).contains(place)) {
        mousePressEvent(event);
        return;
    }
    state_->secondClick = true;
    const bool edits = isEditable(row, column);
    Q_EMIT cellDoubleClicked(row, column);
    if (!edits)
        Q_EMIT taken(row, column);
    else if (state_->doubleClickEdits && hasFocus())
        state_->editing.open(row, column);
}

void Grid::contextMenuEvent(QContextMenuEvent* event) {
    if (event->reason() == QContextMenuEvent::Mouse) {
        const QPoint place = viewport()->mapFromGlobal(event->globalPos());
        Q_EMIT menuWanted(rowAt(place), columnAt(place), event->globalPos());
    } else {
        const QRect cell = visualRect(currentIndex());
        Q_EMIT menuWanted(currentRow(), currentColumn(), viewport()->mapToGlobal(cell.bottomLeft()));
    }
}

void Grid::setDragText(std::function<DraggedText()> text) {
    state_->dragText = std::move(text);
    setDragEnabled(bool(state_->dragText));
}

void Grid::startDrag(Qt::DropActions) {
    state_->pressed = {};
    guarded([this] { dragText(this, state_->dragText()); });
}

void Grid::setDrops(std::function<bool(int, const DraggedText&)> takes) {
    const auto hover = [this, takes = std::move(takes)](const auto& place, const DraggedText& text) {
        const int row = place ? rowAt(*place) : 0;
        const bool taken = place && takes(row, text);
        state_->dropRow = taken ? row : 0;
        viewport()->update();
        return taken;
    };
    const auto drop = [this](const QPoint& place, const DraggedText& text) {
        Q_EMIT dropped(rowAt(place), text);
    };
    state_->drops = std::make_unique<TextDrops>(this, hover, drop);
}
