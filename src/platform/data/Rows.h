#pragma once

#include "platform/data/SqlCompiler.h"

/// The cells of a result, packed: 16 bytes each, their texts one behind the other. They are added one by one,
/// row after row.
class Rows {
public:
    void clear(int columns) {
        cells_.clear();
        texts_.clear();
        columns_ = columns;
    }

    void addNull() { cells_.append(Cell{0, 0, Cell::Null}); }
    void add(qint64 number) { cells_.append(Cell{number, 0, Cell::Whole}); }
    void add(double number) {
        Cell cell{0, 0, Cell::Number};
        cell.number = number;
        cells_.append(cell);
    }
    void addText(const char* utf8, int size) { addText(utf8, size, Cell::Text); }
    /// In the form that toStoredDate() writes.
    void addDate(const char* text, int size) { addText(text, size, Cell::Date); }
    void add(const Value& value);
    void finish() {
        cells_.squeeze();
        texts_.squeeze();
    }

    int count() const { return columns_ ? int(cells_.size() / columns_) : 0; }
    int columns() const { return columns_; }
    Value value(int row, int column) const;
    void replace(int row, int column, const Value& value);

private:
    struct Cell {
        union {
            qint64 whole; ///< also where a text begins
            double number;
        };
        int size;
        enum Kind { Null, Whole, Number, Text, Date } kind;
    };
    void addText(const char* utf8, int size, Cell::Kind kind) {
        cells_.append(Cell{texts_.size(), size, kind});
        texts_.append(utf8, size);
    }

    QList<Cell> cells_;
    QByteArray texts_;
    int columns_ = 0;
};

/// What a query gave.
struct Result {
    QList<SqlPlan::Column> columns;
    Rows rows;
};
