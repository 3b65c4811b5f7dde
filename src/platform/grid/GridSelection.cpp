#include "platform/forms/Look.h"
#include "platform/grid/GridState.h"
#include "platform/text/Case.h"

#include <QApplication>
#include <QClipboard>
#include <QMetaMethod>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QToolTip>

// The current cell, the selected rows, and the keyboard that moves them.

int Grid::currentRow() const {
    return currentIndex().row() + 1;
}

int Grid::currentColumn() const {
    return qMax(0, currentIndex().column());
}

void Grid::setCurrent(int row, int column) {
    if (row < 1 || row > rowCount()) {
        selectionModel()->clear();
        return;
    }
    if (column < 0)
        column = currentIndex().isValid() ? currentColumn() : qMax(0, state_->painter.firstColumn());
    const QModelIndex index = state_->model.index(row - 1, column);
    if (state_->selecting == Selecting::Cells) // may be out of sight: Shift+click leaves it aside
        selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect);
    else
        markFrom(index);
}

/// Shift marks from there on, be it held for this very key.
void Grid::markFrom(const QModelIndex& index) {
    const QScopedValueRollback begins(state_->begins, true);
    setCurrentIndex(index);
}

bool Grid::moveAlong() {
    for (int column = currentColumn() + 1; column < columnCount(); ++column)
        if (isEditable(currentRow(), column) && !isColumnHidden(column)) {
            setCurrent(currentRow(), column);
            return true;
        }
    state_->editing.stay();
    return false;
}

void Grid::setSelecting(Selecting mode) {
    state_->selecting = mode;
    setSelectionBehavior(mode == Selecting::Cells ? SelectItems : SelectRows);
    setSelectionMode(mode == Selecting::Row ? SingleSelection : ExtendedSelection);
}

Grid::Selecting Grid::selecting() const {
    return state_->selecting;
}

QList<int> Grid::selectedRows() const {
    std::vector<bool> selected(size_t(rowCount()) + 1);
    for (const QItemSelectionRange& range : selectionModel()->selection())
        for (int row = range.top(); row <= range.bottom(); ++row)
            selected[size_t(row) + 1] = true;
    QList<int> rows;
    for (int row = 1; row <= rowCount(); ++row)
        if (selected[size_t(row)] && !isRowHidden(row - 1))
            rows << row;
    return rows;
}

void Grid::setSelectedRows(const QList<int>& rows) {
    QItemSelection selection;
    for (const int row : rows) {
        if (row < 1 || row > rowCount())
            continue;
        const QModelIndex first = state_->model.index(row - 1, 0);
        const QModelIndex last = state_->model.index(row - 1, columnCount() - 1);
        if (!selection.isEmpty() && selection.last().bottom() == row - 2)
            selection.last() = {selection.last().topLeft(), last};
        else
            selection << QItemSelectionRange(first, last);
    }
    selectionModel()->select(selection, QItemSelectionModel::ClearAndSelect);
}

void Grid::setMarksRow(const std::function<bool()>& marks) {
    state_->marksRow = marks;
}

bool Grid::marksRow() const {
    return state_->marksRow && !isEditing() && state_->marksRow();
}

void Grid::State::keepPlace(const std::function<void()>& change) {
    const int top = grid.rowAt({}), column = grid.currentColumn();
    const QString topKey = model.key(top), current = model.key(grid.currentRow());
    QStringList marked;
    for (const int row : grid.selectedRows())
        marked << model.key(row);

    change();
    QHash<QString, int> rows;
    for (int row = model.hasKey() ? model.count() : 0; row > 0; --row)
        rows.insert(model.key(row), row);
    rows.remove({});
    grid.setAutoScroll(false);
    if (selecting == Selecting::Cells) {
        grid.setCurrent(rows.value(current), column);
    } else {
        grid.selectionModel()->setCurrentIndex(model.index(rows.value(current) - 1, column),
                                               QItemSelectionModel::NoUpdate);
        QList<int> markedRows;
        for (const QString& key : std::as_const(marked))
            markedRows << rows.value(key);
        grid.setSelectedRows(markedRows);
    }
    grid.setAutoScroll(true);
    if (const int topRow = rows.value(topKey); top > 1 && topRow > 0) {
        grid.executeDelayedItemsLayout();
        grid.verticalScrollBar()->setValue(grid.verticalScrollBar()->value() + topRow - top);
    }
}

void Grid::copySelection() const {
    QList<int> columns;
    for (int column = 0; column < columnCount(); ++column)
        if (!isColumnHidden(column) && !this->columns()[column].key.isEmpty())
            columns << column;
    if (state_->selecting == Selecting::Cells)
        columns.removeIf([this](int column) { return !selectionModel()->columnIntersectsSelection(column); });

    QStringList lines;
    for (const int row : selectedRows()) {
        QStringList cells;
        for (const int column : columns) {
            QString text = shown(row, column);
            if (text.contains(u'\t') || text.contains(u'\r') || text.contains(u'\n'))
                text = u'"' + look::lines(text).replace(u'"', "\"\"") + u'"';
            cells << text;
        }
        lines << cells.join(u'\t');
    }
    if (!lines.isEmpty())
        QGuiApplication::clipboard()->setText(lines.join(u'\n'));
}

void Grid::currentChanged(const QModelIndex& current, const QModelIndex& previous) {
    QTableView::currentChanged(current, previous);
    viewport()->update();
    if (previous.isValid()) // else it comes back after the rows were read again
        state_->editing.next = GridEditing::Next::Edits;
    if (!state_->quiet)
        Q_EMIT currentMoved(current.row() + 1, qMax(0, current.column()), previous.row() + 1);
}

void Grid::selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) {
    QTableView::selectionChanged(selected, deselected);
    if (!state_->quiet)
        Q_EMIT selectionMoved();
}

/// With Ctrl the keys lead farther, and what is marked goes along: Del would reach a row out of sight.
QItemSelectionModel::SelectionFlags Grid::selectionCommand(const QModelIndex& index,
                                                           const QEvent* event) const {
    if (!event && state_->begins)
        return state_->selecting == Selecting::Cells
                   ? QItemSelectionModel::ClearAndSelect
                   : QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows;
    const auto* key =
        event && event->type() == QEvent::KeyPress ? static_cast<const QKeyEvent*>(event) : nullptr;
    if (!key || key->key() == Qt::Key_Space) // leads nowhere
        return QTableView::selectionCommand(index, event);
    const QKeyEvent withoutCtrl(QEvent::KeyPress, key->key(), key->modifiers() & ~Qt::ControlModifier);
    return QTableView::selectionCommand(index, &withoutCtrl);
}

void Grid::keyPressEvent(QKeyEvent* event) {
    event->ignore();
    if (isEditing()) // a key that the cell editor had no use for
        return;
    // Held down, it goes to the last row; where the next press adds one.
    if (event->key() == Qt::Key_Down && isRepeated(event) && currentRow() == rowCount())
        return event->accept();
    Q_EMIT keyPressed(event);
    if (event->isAccepted())
        return;
    event->accept();
    if (event->matches(QKeySequence::Copy)) {
        copySelection();
        return;
    }
    if (event->matches(QKeySequence::Paste)) { // the text of one cell, as if it were typed
        const QString text = QGuiApplication::clipboard()->text().trimmed();
        QKeyEvent typed(QEvent::KeyPress, Qt::Key_unknown, Qt::NoModifier, text);
        if (!text.contains(u'\n') && !text.contains(u'\t') && writes(&typed))
            keyPressEvent(&typed);
        return;
    }
    const int row = currentRow(), column = currentColumn();
    const bool plain = !(event->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
    if (event->key() == Qt::Key_Space && plain && state_->model.tick(row, column)) {
        setTick(row, column, !isTicked(row, column));
        return;
    }
    const bool opens = event->key() == Qt::Key_Right;
    if (plain && (opens || event->key() == Qt::Key_Left) && state_->model.isNode(row)
        && isRowOpen(row) != opens
        && (column == state_->painter.firstColumn() || !state_->painter.marksCell())) {
        setRowOpen(row, opens);
        return;
    }
    if (plain && isEditable(row, column)) {
        GridEditing& editing = state_->editing;
        if (event->key() == Qt::Key_F2)
            return editing.open(row, column);
        if (isEnter(event) || writes(event)) {
            const bool refused = editing.next == GridEditing::Next::Refused && !text(row, column).isEmpty();
            if (!refused && writes(event))
                return editing.open(row, column, event->text());
            if (!refused && state_->enterEdits)
                return editing.open(row, column);
            if (!refused && editing.goOn(columnCount())) // Enter passes what is right already
                return;
            QApplication::beep();
            QToolTip::showText(viewport()->mapToGlobal(visualRect(currentIndex()).bottomLeft()),
                               "Mit F2 ändern Sie diese Zelle.", this);
            return;
        }
    }
    if (isEnter(event) && isSignalConnected(QMetaMethod::fromSignal(&Grid::taken))) {
        state_->typed.clear(); // what is typed next is another one
        return Q_EMIT taken(selectionModel()->isSelected(currentIndex()) ? row : 0, column);
    }
    if (row == 0 && rowCount() > 0 && plain && event->key() == Qt::Key_Down)
        return setCurrent(rowAt({})); // the table view would go to a fixed column, where nothing can be typed
    if (event->key() != Qt::Key_Shift && event->modifiers() & Qt::ShiftModifier
        && selectedIndexes().size() == 1)
        markFrom(currentIndex()); // not from the last click
    QTableView::keyPressEvent(event);
}

void Grid::keyboardSearch(const QString& text) {
    if (state_->selecting == Selecting::Cells) // typing in a locked cell must not lead away from it
        return;
    if (state_->sinceTyped.isValid() && state_->sinceTyped.elapsed() > QApplication::keyboardInputInterval())
        state_->typed.clear();
    state_->sinceTyped.start();
    state_->typed += text;
    const int column = currentColumn(), first = qMax(1, currentRow());
    int beginning = 0;
    for (int i = 0; i < rowCount(); ++i) {
        const int row = (first - 1 + i) % rowCount() + 1;
        const QString cell = shown(row, column);
        const bool number = cell == state_->typed.rightJustified(cell.size(), u'0'); // 12 is 000012
        if (isRowHidden(row - 1) || (!number && !text::startsWith(cell, state_->typed)))
            continue;
        if (number || cell.size() == state_->typed.size()) // not "Meier, Karl" for "Meier"
            return setCurrent(row, column);
        if (beginning == 0)
            beginning = row;
    }
    if (beginning > 0)
        return setCurrent(beginning, column);
    selectionModel()->clearSelection(); // what Enter would take now is not what was typed
}

void Grid::focusInEvent(QFocusEvent* event) {
    QAbstractScrollArea::focusInEvent(event); // the item view would make the first row current
    GridEditing::Next& next = state_->editing.next;
    if ((next == GridEditing::Next::Refused || next == GridEditing::Next::Asks)
        && movesFocus(event->reason()))
        next = GridEditing::Next::Edits;
    viewport()->update();
    Q_EMIT reached();
}

bool Grid::focusNextPrevChild(bool next) {
    if (next && state_->editing.next == GridEditing::Next::GoesOn) {
        state_->editing.goOn(1);
        return true;
    }
    return state_->editing.moveOn(next ? 1 : -1) || QWidget::focusNextPrevChild(next);
}
