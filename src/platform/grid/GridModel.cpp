#include "platform/grid/GridModel.h"

#include "platform/text/Case.h"
#include "platform/text/Format.h"

namespace {
// "@" and patterns without any place for a digit or a part of a date leave texts as they are.
bool hasPlaces(const QString& format) {
    return std::any_of(format.begin(), format.end(),
                       [](QChar c) { return QStringView(u"0#dmyhnsDMYHNS").contains(c); });
}
} // namespace

void GridModel::setColumns(const QList<GridColumn>& columns) {
    beginResetModel();
    columns_ = columns;
    states_ = std::vector<ColumnState>(size_t(columns.size()));
    rows_ = std::vector<GridRow>(1);
    binding_ = {};
    source_ = nullptr;
    key_ = -1;
    look_ = {};
    hasRights_ = hasLevels_ = false;
    for (int column = 0; column < columns.size(); ++column)
        prepare(column);
    prepareKeys();
    endResetModel();
}

void GridModel::changeColumn(int column, const GridColumn& settings) {
    columns_[column] = settings;
    prepare(column);
    prepareKeys();
    binding_.match(columns_);
    changed(-1, column);
    Q_EMIT headerDataChanged(Qt::Horizontal, column, column);
}

void GridModel::prepare(int column) {
    const GridColumn& settings = columns_[column];
    ColumnState& state = states_[size_t(column)];
    state.formatted = hasPlaces(settings.format);
    state.choices.clear();
    for (const auto& [stored, shown] : settings.choices)
        state.choices.insert(stored, shown);
    hasRights_ |= settings.editable;
}

void GridModel::prepareKeys() {
    keys_.clear();
    for (int column = int(columns_.size()) - 1; column >= 0; --column) // of equal keys the first is found
        if (!columns_[column].key.isEmpty())
            for (const QString& key : {text::fold(columns_[column].key), columns_[column].key})
                keys_.insert(key, column);
}

int GridModel::column(const QString& key) const {
    // Most callers spell a key as the column does.
    const auto known = keys_.constFind(key);
    return known != keys_.cend() ? *known : keys_.value(text::fold(key), -1);
}

void GridModel::insert(int row, int count) {
    if (count < 1)
        return;
    beginInsertRows({}, row - 1, row + count - 2);
    rows_.resize(rows_.size() + size_t(count));
    std::rotate(rows_.begin() + row, rows_.end() - count, rows_.end());
    endInsertRows();
}

void GridModel::remove(int row, int count) {
    if (count < 1)
        return;
    beginRemoveRows({}, row - 1, row + count - 2);
    rows_.erase(rows_.begin() + row, rows_.begin() + row + count);
    endRemoveRows();
}

void GridModel::bind(std::shared_ptr<Recordset> records, bool writes) {
    GridBinding binding(std::move(records), writes);
    if (binding && columns_.isEmpty())
        setColumns(binding.columns());
    beginResetModel();
    source_ = nullptr;
    binding_ = std::move(binding);
    binding_.match(columns_);
    rows_.resize(1);
    rows_.resize(size_t(binding_.rowCount()) + 1);
    for (int row = 1; row <= count(); ++row)
        rows_[size_t(row)].record = row - 1;
    hasLevels_ = false;
    endResetModel();
}

void GridModel::setSource(GridSource* source) {
    beginResetModel();
    binding_ = {};
    source_ = source;
    rows_.resize(1); // the heading keeps its looks
    rows_.resize(size_t(source ? source->rowCount() : 0) + 1);
    hasRights_ |= source != nullptr;
    hasLevels_ = false;
    endResetModel();
}

QString GridModel::text(int row, int column) const {
    const GridRow* cells = this->row(row);
    if (!cells || !hasColumn(column))
        return {};
    if (row == 0)
        return columns_[column].title;
    if (isSourced(row))
        return source_->value(row, column).text();
    if (column < cells->cells.size() && !cells->cells[column].isNull())
        return cells->cells[column];
    return cells->record >= 0 && binding_.hasField(column) ? binding_.value(cells->record, column).text()
                                                           : QString();
}

QString GridModel::shown(int row, int column) const try {
    const GridRow* cells = this->row(row);
    if (!cells || !hasColumn(column) || row == 0)
        return text(row, column);
    const ColumnState& state = states_[size_t(column)];
    if (!state.choices.isEmpty()) {
        const QString stored = text(row, column);
        return state.choices.value(stored, stored);
    }
    if (!state.formatted)
        return text(row, column);
    if (isSourced(row)) {
        const Value value = source_->value(row, column);
        return value.isEmpty() ? QString() : text::format(value, columns_[column].format);
    }
    const bool own = column < cells->cells.size() && !cells->cells[column].isNull();
    if (!own && cells->record >= 0 && binding_.hasField(column))
        return text::format(binding_.value(cells->record, column), columns_[column].format);
    const QString stored = text(row, column);
    return stored.isEmpty() ? stored : text::format(stored, columns_[column].format);
} catch (const std::exception&) { // of a value that cannot be reckoned
    return "?";
}

void GridModel::setText(int row, int column, const QString& text) {
    GridRow* cells = this->row(row);
    if (!cells || !hasColumn(column))
        return;
    if (row == 0) {
        columns_[column].title = text;
        Q_EMIT headerDataChanged(Qt::Horizontal, column, column);
        return;
    }
    if (isSourced(row)) {
        source_->take(row, column, text);
        changed(row, -1);
        return;
    }
    if (binding_.writes() && cells->record >= 0 && binding_.hasField(column)) {
        if (this->text(row, column) != text)
            binding_.write(cells->record, column, text);
    } else {
        if (cells->cells.size() <= column)
            cells->cells.resize(column + 1);
        cells->cells[column] = text.isNull() ? QString("") : text;
    }
    changed(row, column);
}

int GridModel::typingLimit(int column) const {
    const int limit = columns_[column].typingLimit;
    return limit > 0 ? limit : binding_.typingLimit(column);
}

GridLook* GridModel::needLook(int row, int column) {
    if (row == -1)
        return column == -1 ? &look_ : hasColumn(column) ? &states_[size_t(column)].look : nullptr;
    GridRow* cells = this->row(row);
    if (!cells || (column != -1 && !hasColumn(column)))
        return nullptr;
    GridRow::Extras& extras = cells->needExtras();
    return column == -1 ? &extras.look : &extras.cells[column];
}

std::array<const GridLook*, 4> GridModel::looks(int row, int column) const {
    std::array<const GridLook*, 4> looks = {};
    const GridRow* cells = this->row(row);
    if (!cells || !hasColumn(column))
        return looks;
    if (row > 0) { // the heading shares nothing with the rows below
        looks[0] = &look_;
        looks[1] = &states_[size_t(column)].look;
    }
    if (cells->extras) {
        looks[2] = &cells->extras->look;
        const auto cell = cells->extras->cells.find(column);
        looks[3] = cell == cells->extras->cells.end() ? nullptr : &cell->second;
    }
    return looks;
}

void GridModel::setRight(int row, int column, Grid::Right right) {
    hasRights_ |= right == Grid::Right::Editable;
    set(&GridLook::right, row, column, right);
}

bool GridModel::isEditable(int row, int column) const {
    if (row < 1 || row > count() || !hasColumn(column))
        return false;
    if (isSourced(row))
        return source_->isEditable(row, column);
    const Grid::Right right = get(&GridLook::right, row, column);
    return right == Grid::Right::AsColumn ? columns_[column].editable : right == Grid::Right::Editable;
}

QRgb GridModel::backColor(int row, int column) const {
    const QRgb color = get(&GridLook::back, row, column);
    if (color != 0 || row < 1 || !(hasRights_ || get(&GridLook::right, row, column) == Grid::Right::Locked))
        return color;
    return isEditable(row, column) ? Grid::inputColor : Grid::lockedColor;
}

QRgb GridModel::textColor(int row, int column) const {
    return isSourced(row) ? source_->look(row, column).text : get(&GridLook::text, row, column);
}

bool GridModel::isItalic(int row, int column) const {
    return isSourced(row) ? source_->look(row, column).italic : get(&GridLook::italic, row, column);
}

bool GridModel::spills(int row) const {
    return isSourced(row) && source_->look(row, 0).spills;
}

void GridModel::setTick(int row, int column, bool ticked) {
    if (GridRow* cells = this->row(row); cells && row > 0 && hasColumn(column)) {
        cells->needExtras().ticks[column] = ticked;
        changed(row, column);
    }
}

std::optional<bool> GridModel::tick(int row, int column) const {
    const GridRow* cells = this->row(row);
    if (!cells || !cells->extras)
        return {};
    const auto tick = cells->extras->ticks.find(column);
    return tick == cells->extras->ticks.end() ? std::nullopt : std::optional(tick->second);
}

void GridModel::setLevel(int row, int level) {
    if (GridRow* cells = this->row(row); cells && row > 0) {
        cells->level = qint16(level);
        hasLevels_ |= level > 0;
        changed(row, -1);
    }
}

void GridModel::changed(int row, int column) {
    if (row == 0) {
        Q_EMIT headerDataChanged(Qt::Horizontal, qMax(column, 0),
                                 column < 0 ? int(columns_.size()) - 1 : column);
        return;
    }
    if (silent || count() == 0 || columns_.isEmpty())
        return;
    Q_EMIT dataChanged(
        index(row < 0 ? 0 : row - 1, qMax(column, 0)),
        index(row < 0 ? count() - 1 : row - 1, column < 0 ? int(columns_.size()) - 1 : column));
}

int GridModel::columnCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : int(columns_.size());
}

QVariant GridModel::data(const QModelIndex& index, int role) const {
    if (role == Qt::DisplayRole)
        return shown(index.row() + 1, index.column());
    return role == Qt::UserRole && hasKey() ? QVariant(key(index.row() + 1)) : QVariant();
}

QVariant GridModel::headerData(int section, Qt::Orientation orientation, int role) const {
    if (orientation == Qt::Horizontal && role == Qt::ToolTipRole)
        return columns_[section].tip.isEmpty() ? QVariant() : columns_[section].tip;
    return orientation == Qt::Horizontal && role == Qt::DisplayRole ? QVariant(text(0, section)) : QVariant();
}

Qt::ItemFlags GridModel::flags(const QModelIndex& index) const {
    return index.isValid() ? Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsDragEnabled
                           : Qt::NoItemFlags;
}
