#pragma once

#include "platform/grid/GridBinding.h"
#include "platform/grid/GridRow.h"

#include <QAbstractTableModel>

/// Everything a grid holds. It speaks in the grid's row numbers, in which 0 is the heading; only the
/// functions that Qt calls count data rows from 0.
class GridModel : public QAbstractTableModel {
    Q_OBJECT
public:
    using QAbstractTableModel::QAbstractTableModel;

    void setColumns(const QList<GridColumn>& columns);
    void changeColumn(int column, const GridColumn& settings);
    const QList<GridColumn>& columns() const { return columns_; }
    bool hasColumn(int column) const { return column >= 0 && column < columns_.size(); }
    int column(const QString& key) const;
    void setWidth(int column, double width) { columns_[column].width = width; }
    void setKey(int column) { key_ = column; }
    bool hasKey() const { return key_ >= 0; }
    /// What tells the row from all others; empty when nothing does.
    QString key(int row) const { return row > 0 ? text(row, key_) : QString(); }

    int count() const { return int(rows_.size()) - 1; }
    void insert(int row, int count);
    void remove(int row, int count);
    void bind(std::shared_ptr<Recordset> records, bool writes);
    void setSource(GridSource* source);
    /// nullptr when there is no such row.
    GridRow* row(int row) { return row >= 0 && row <= count() ? &rows_[size_t(row)] : nullptr; }
    const GridRow* row(int row) const { return const_cast<GridModel*>(this)->row(row); }

    QString text(int row, int column) const;
    QString shown(int row, int column) const;
    /// A DataError when the bound field refuses it.
    void setText(int row, int column, const QString& text);
    int typingLimit(int column) const;

    template<class Type>
    void set(GridSetting<Type> GridLook::*setting, int row, int column, Type value) {
        if (GridLook* look = needLook(row, column)) {
            look->*setting = {value, ++clock_};
            changed(row, column);
        }
    }
    /// What holds for the cell; an empty value when nothing was set.
    template<class Type>
    Type get(GridSetting<Type> GridLook::*setting, int row, int column) const {
        GridSetting<Type> newest;
        for (const GridLook* look : looks(row, column))
            if (look && (look->*setting).when > newest.when)
                newest = look->*setting;
        return newest.value;
    }
    void setRight(int row, int column, Grid::Right right);
    bool isEditable(int row, int column) const;
    /// 0 for the usual one.
    QRgb backColor(int row, int column) const;
    QRgb textColor(int row, int column) const;
    bool isItalic(int row, int column) const;
    bool spills(int row) const;
    void setTick(int row, int column, bool ticked);
    /// Empty for a cell without a box.
    std::optional<bool> tick(int row, int column) const;

    void setLevel(int row, int level);
    bool hasLevels() const { return hasLevels_; }
    /// Whether other rows belong to this one.
    bool isNode(int row) const { return row > 0 && row < count() && rows_[row + 1].level > rows_[row].level; }

    /// Repaints; -1 for all of them.
    void changed(int row, int column);
    /// During a fill, after which everything is painted anew.
    bool silent = false;

    // For Qt
    int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : count(); }
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;

private:
    /// Whether the source answers for a row.
    bool isSourced(int row) const { return source_ && row > 0 && row <= source_->rowCount(); }

    struct ColumnState {
        GridLook look;
        bool formatted = false;
        QHash<QString, QString> choices;
    };
    void prepare(int column);
    void prepareKeys();
    GridLook* needLook(int row, int column);
    std::array<const GridLook*, 4> looks(int row, int column) const;

    QList<GridColumn> columns_;
    QHash<QString, int> keys_; ///< folded, and as the columns spell them
    std::vector<ColumnState> states_;
    std::vector<GridRow> rows_ = std::vector<GridRow>(1);
    GridBinding binding_;
    GridSource* source_ = nullptr;
    int key_ = -1;
    GridLook look_;
    quint32 clock_ = 0;
    bool hasRights_ = false;
    bool hasLevels_ = false;
};
