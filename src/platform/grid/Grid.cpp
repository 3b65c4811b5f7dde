#include "platform/grid/Grid.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Twips.h"
#include "platform/grid/GridState.h"

#include <QStyledItemDelegate>
#include <QTextDocument>
#include <QToolTip>

namespace {
/// Tells a text that its cell has no room for, where the mouse rests.
class CutTexts : public QStyledItemDelegate {
public:
    CutTexts(Grid* grid, const GridModel& model, const GridPainter& painter)
        : QStyledItemDelegate(grid), model_(model), painter_(painter) {}

    bool helpEvent(QHelpEvent* event, QAbstractItemView* grid, const QStyleOptionViewItem& cell,
                   const QModelIndex& index) override {
        const int row = index.row() + 1, column = index.column();
        const bool cut = index.isValid() && !model_.columns()[column].wraps && !model_.spills(row)
                         && painter_.neededWidth(row, column) > cell.rect.width() + 1;
        constexpr int longest = 1000, oneLine = 100;
        const QString text = cut ? model_.shown(row, column).left(longest) : QString();
        const auto breaks = text.size() > oneLine ? Qt::WhiteSpaceNormal : Qt::WhiteSpacePre;
        QToolTip::showText(event->globalPos(), cut ? Qt::convertFromPlainText(text, breaks) : text, grid);
        return true;
    }

private:
    const GridModel& model_;
    const GridPainter& painter_;
};
} // namespace

Grid::Grid(QWidget* parent) : QTableView(parent), state_(std::make_unique<State>(*this)) {
    setHorizontalHeader(state_->heading);
    setModel(&state_->model);
    setItemDelegate(new CutTexts(this, state_->model, state_->painter));
    verticalHeader()->hide();
    verticalHeader()->setMinimumSectionSize(1);
    verticalHeader()->setDefaultSectionSize(qMax(22, fontMetrics().height() + 5));
    horizontalHeader()->setFixedHeight(qMax(24, fontMetrics().height() + 8));
    setHorizontalScrollMode(ScrollPerPixel);
    setEditTriggers(NoEditTriggers);
    setTabKeyNavigation(false);
    setSelecting(Selecting::Cells);

    on(state_->heading, &GridHeading::resizedByUser, this, [this](int column) {
        GridColumn settings = columns()[column];
        settings.width = toTwips(columnWidth(column));
        settings.fills = false; // it stays as the user wants it
        changeColumn(column, settings);
    });
    on(state_->heading, &GridHeading::pressedByUser, this, &Grid::finishEdit);
    on(state_->heading, &GridHeading::clickedAt, this, [this](int column) { Q_EMIT cellClicked(0, column); });
}

Grid::~Grid() {
    const QSignalBlocker silent(this); // its window may be half gone
    state_->editing.giveUp();
    setModel(nullptr);
}

// Columns

void Grid::setColumns(const QList<GridColumn>& columns) {
    state_->exchange([&] { state_->model.setColumns(columns); });
    state_->editing.next = GridEditing::Next::Edits;
}

const QList<GridColumn>& Grid::columns() const {
    return state_->model.columns();
}

void Grid::changeColumn(int column, const GridColumn& settings) {
    if (!state_->model.hasColumn(column))
        return;
    state_->model.changeColumn(column, settings);
    state_->layOutColumns();
}

int Grid::column(QAnyStringView key) const {
    return state_->model.column(key.toString());
}

int Grid::columnCount() const {
    return int(columns().size());
}

void Grid::fitColumns() {
    for (int column = state_->fixedColumns; column < columnCount(); ++column)
        state_->model.setWidth(column, toTwips(sizeHintForColumn(column)));
    state_->layOutColumns();
}

int Grid::sizeHintForColumn(int column) const {
    const int step = rowCount() / 1000 + 1; // of a long list some rows speak for all
    int width = state_->heading->sectionSizeHint(column);
    for (int row = 1; row <= rowCount(); row += step)
        width = qMax(width, state_->painter.neededWidth(row, column));
    return qMin(width, 500);
}

void Grid::setFixedColumns(int count) {
    state_->fixedColumns = count;
    viewport()->update();
    state_->heading->viewport()->update();
}

int Grid::fixedColumns() const {
    return state_->fixedColumns;
}

// Rows

int Grid::rowCount() const {
    return state_->model.count();
}

void Grid::setRowCount(int count) {
    if (count > rowCount())
        state_->model.insert(rowCount() + 1, count - rowCount());
    else if (count < rowCount())
        state_->exchange([&] { state_->model.remove(count + 1, rowCount() - count); });
}

int Grid::addRow(const QStringList& cells, int before) {
    const int row = before >= 1 && before <= rowCount() ? before : rowCount() + 1;
    state_->model.insert(row, 1);
    state_->model.row(row)->cells = cells;
    return row;
}

void Grid::removeRow(int row) {
    setRowOpen(row, true); // what belonged to it must not stay hidden
    if (row < 1 || row > rowCount())
        return;
    state_->exchange([&] {
        const bool current = currentRow() == row;
        const int column = currentColumn();
        state_->model.remove(row, 1);
        if (current) { // Qt would go up
            setCurrent(qMin(row, rowCount()), column);
            if (currentRow() > 0)
                state_->editing.next = GridEditing::Next::Refused;
        }
    });
}

void Grid::clearRows() {
    setRowCount(0);
}

void Grid::setRowHeight(int row, double height) {
    if (row == 0)
        horizontalHeader()->setFixedHeight(toPixels(height));
    else if (row == -1)
        verticalHeader()->setDefaultSectionSize(toPixels(height));
    else if (row <= rowCount())
        verticalHeader()->resizeSection(row - 1, toPixels(height));
}

double Grid::rowHeight(int row) const {
    return toTwips(row == 0 ? horizontalHeader()->height() : verticalHeader()->sectionSize(row - 1));
}

// Cells

QString Grid::text(int row, int column) const {
    return state_->model.text(row, column);
}

void Grid::setText(int row, int column, const QString& text) {
    state_->model.setText(row, column, text);
}

QString Grid::shown(int row, int column) const {
    return state_->model.shown(row, column);
}

void Grid::setBackColor(int row, int column, QRgb color) {
    state_->model.set(&GridLook::back, row, column, color);
}

QRgb Grid::backColor(int row, int column) const {
    return state_->model.backColor(row, column);
}

void Grid::setTextColor(int row, int column, QRgb color) {
    state_->model.set(&GridLook::text, row, column, color);
}

QRgb Grid::textColor(int row, int column) const {
    return state_->model.textColor(row, column);
}

void Grid::setBold(int row, int column, bool bold) {
    state_->model.set(&GridLook::bold, row, column, bold);
}

void Grid::setItalic(int row, int column, bool italic) {
    state_->model.set(&GridLook::italic, row, column, italic);
}

void Grid::setTick(int row, int column, bool ticked) {
    state_->model.setTick(row, column, ticked);
}

bool Grid::isTicked(int row, int column) const {
    return state_->model.tick(row, column).value_or(false);
}

void Grid::setRight(int row, int column, Right right) {
    state_->model.setRight(row, column, right);
}

bool Grid::isEditable(int row, int column) const {
    return state_->model.isEditable(row, column);
}

QRgb Grid::selectionColor() const {
    return GridPainter::selected(palette().color(QPalette::Base), *this).rgb();
}

void Grid::setRowValue(int row, int value) {
    if (GridRow* cells = state_->model.row(row))
        cells->value = value;
}

int Grid::rowValue(int row) const {
    const GridRow* cells = state_->model.row(row);
    return cells ? cells->value : 0;
}

// Outline

void Grid::setLevel(int row, int level) {
    state_->model.setLevel(row, level);
    for (int above = row - 1; above >= 1; --above)
        if (this->level(above) < level) {
            if (isRowHidden(above - 1) || !isRowOpen(above))
                hideRow(row - 1);
            break;
        }
}

int Grid::level(int row) const {
    const GridRow* cells = state_->model.row(row);
    return cells ? cells->level : 0;
}

void Grid::setRowOpen(int row, bool open) {
    GridRow* cells = state_->model.row(row);
    if (!cells || row == 0 || cells->open == open)
        return;
    cells->open = open;
    state_->layOutOutline(row);
    if (currentRow() > row && isRowHidden(currentRow() - 1))
        setCurrent(row);
    viewport()->update();
}

bool Grid::isRowOpen(int row) const {
    const GridRow* cells = state_->model.row(row);
    return cells && cells->open;
}

// Binding and filling

void Grid::bind(std::shared_ptr<Recordset> records, bool writes) {
    state_->exchange([&] { state_->keepPlace([&] { state_->model.bind(std::move(records), writes); }); });
}

void Grid::setKey(QAnyStringView column) {
    state_->model.setKey(this->column(column));
}

void Grid::setSource(GridSource* source) {
    state_->exchange([&] {
        state_->model.remove(1, rowCount()); // what was hidden by an outline must not hide other rows
        state_->model.setSource(source);
    });
}

void Grid::refresh() {
    state_->model.changed(-1, -1);
}

Grid::Filling::Filling(Grid* grid) : grid_(grid), painted_(grid->updatesEnabled()) {
    grid->setUpdatesEnabled(false);
    grid->state_->model.silent = true;
}

Grid::Filling::~Filling() {
    grid_->state_->model.silent = !painted_;
    grid_->setUpdatesEnabled(painted_);
}

// Editing

void Grid::addListener(GridListener* listener) {
    state_->editing.listeners << listener;
}

void Grid::removeListener(GridListener* listener) {
    state_->editing.listeners.removeAll(listener);
}

void Grid::setDoubleClickEdits(bool edits) {
    state_->doubleClickEdits = edits;
}

void Grid::setEnterEdits(bool edits) {
    state_->enterEdits = edits;
}

void Grid::edit(int row, int column) {
    state_->editing.open(row, column);
}

bool Grid::isEditing() const {
    return state_->editing.isOpen();
}

void Grid::setHint(const QString& text, bool stays) {
    state_->hint = text;
    state_->hintStays = stays;
    viewport()->update();
}

void Grid::setGoesOn() {
    if (!goesOn())
        state_->editing.next = GridEditing::Next::TypesOn;
    viewport()->update();
}

void Grid::doubtTyping() {
    state_->editing.next = GridEditing::Next::Asks;
}

bool Grid::goesOn() const {
    return state_->editing.next == GridEditing::Next::GoesOn
           || state_->editing.next == GridEditing::Next::TypesOn;
}

bool Grid::finishEdit() {
    return state_->editing.finish();
}

bool Grid::settle() {
    return state_->editing.settle();
}

// How the parts act together

void Grid::State::exchange(const std::function<void()>& change) {
    const QPersistentModelIndex current = grid.currentIndex();
    const int row = grid.currentRow(), column = grid.currentColumn();
    const bool selection = grid.selectionModel()->hasSelection();
    quiet = true;
    const auto loud = qScopeGuard([&] { quiet = false; });
    change();
    if (grid.horizontalHeader()->count() > 0)
        layOutColumns();
    quiet = false;
    editing.giveUpLost();
    if (grid.currentRow() != row || grid.currentColumn() != column || grid.currentIndex() != current)
        Q_EMIT grid.currentMoved(grid.currentRow(), grid.currentColumn(), row);
    if (selection || grid.selectionModel()->hasSelection())
        Q_EMIT grid.selectionMoved();
}

void Grid::State::layOutColumns() {
    double fixed = 0, filling = 0;
    for (const GridColumn& column : model.columns())
        if (!column.hidden)
            (column.fills ? filling : fixed) += toPixels(column.width);
    const double stretch = filling > 0 ? qMax(0.75, (grid.viewport()->width() - fixed) / filling) : 1;
    double end = 0; // of the columns that fill, so that no pixel is left over
    for (int column = 0; column < model.columns().size(); ++column) {
        const GridColumn& settings = model.columns()[column];
        if (grid.isColumnHidden(column) != settings.hidden)
            grid.setColumnHidden(column, settings.hidden);
        if (settings.hidden)
            continue;
        int width = toPixels(settings.width);
        if (settings.fills) {
            const double start = end;
            end += width * stretch;
            width = int(end) - int(start);
        }
        if (grid.columnWidth(column) != width)
            grid.setColumnWidth(column, width);
    }
}

void Grid::State::layOutOutline(int row) {
    const int top = model.row(row)->level;
    int closed = model.row(row)->open ? std::numeric_limits<int>::max() : top;
    for (int below = row + 1; below <= model.count() && model.row(below)->level > top; ++below) {
        const GridRow& cells = *model.row(below);
        if (cells.level <= closed)
            closed = std::numeric_limits<int>::max();
        const bool hidden = closed != std::numeric_limits<int>::max();
        grid.setRowHidden(below - 1, hidden);
        if (!hidden && !cells.open)
            closed = cells.level;
    }
}
