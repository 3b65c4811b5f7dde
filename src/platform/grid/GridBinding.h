#pragma once

#include "platform/data/Recordset.h"
#include "platform/grid/Grid.h"

/// The recordset behind a grid: which field a column shows, and how what was typed gets into it.
class GridBinding {
public:
    GridBinding() = default;
    GridBinding(std::shared_ptr<Recordset> records, bool writes)
        : records_(std::move(records)), writes_(writes) {}

    explicit operator bool() const { return records_ != nullptr; }
    bool writes() const { return writes_; }
    int rowCount() const { return records_ ? records_->rowCount() : 0; }

    /// A column for each field, titled by its name.
    QList<GridColumn> columns() const;
    void match(const QList<GridColumn>& columns);

    bool hasField(int column) const {
        return records_ && column < fields_.size() && fields_[column].index >= 0;
    }
    /// Null also for a row that the recordset no longer has: the grid may paint between its closing and a new
    /// binding.
    Value value(int record, int column) const;
    /// Stores a text as the user writes it: "12,5" becomes the number, "" Null. A DataError when the field
    /// cannot hold it; nothing is changed then.
    void write(int record, int column, const QString& text);
    int typingLimit(int column) const;

private:
    std::shared_ptr<Recordset> records_;
    bool writes_ = false;
    struct ColumnField {
        int index; ///< -1 for none
        double factor;
    };
    QList<ColumnField> fields_; ///< by column
};
