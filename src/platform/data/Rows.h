#pragma once

#include "platform/data/SqlCompiler.h"

#include <cstring>
#include <memory>
#include <vector>

/// The cells of a result, packed: 16 bytes each and their texts in UTF-8. They are added one by one, row
/// after row. Nothing moves when more is added, so large results cost no second copy.
class Rows {
public:
    void clear(int columns);

    void addNull() { push({{0}, 0, Cell::Null}); }
    void add(qint64 number) { push({{number}, 0, Cell::Whole}); }
    void add(double number) { push({{.number = number}, 0, Cell::Number}); }
    void addText(const char* utf8, int size) { push({{.text = keep(utf8, size)}, size, Cell::Text}); }
    /// In the form that toStoredDate() writes.
    void addDate(const char* text, int size) { push({{.text = keep(text, size)}, size, Cell::Date}); }
    void add(const Value& value);

    int count() const { return columns_ ? int(size_ / columns_) : 0; }
    int columns() const { return columns_; }
    Value value(int row, int column) const;
    void replace(int row, int column, const Value& value);

private:
    struct Cell {
        union {
            qint64 whole;
            double number;
            const char* text;
        };
        int size;
        enum Kind { Null, Whole, Number, Text, Date } kind;
    };
    static constexpr qsizetype blockCells = 1 << 14, blockBytes = 1 << 18;

    const Cell& cell(int row, int column) const {
        const qsizetype index = qsizetype(row) * columns_ + column;
        return cells_[size_t(index / blockCells)][size_t(index % blockCells)];
    }
    void push(const Cell& cell) {
        if (size_++ % blockCells == 0)
            addBlock();
        cells_.back().push_back(cell);
    }
    const char* keep(const char* text, int size) {
        if (size > free_ || !next_)
            addTextBlock(size);
        free_ -= size;
        return static_cast<const char*>(memcpy(std::exchange(next_, next_ + size), text, size_t(size)));
    }
    void addBlock();
    void addTextBlock(int size);

    int columns_ = 0;
    qsizetype size_ = 0;
    std::vector<std::vector<Cell>> cells_;
    std::vector<std::unique_ptr<char[]>> texts_;
    char* next_ = nullptr; ///< room for texts in the last block
    qsizetype free_ = 0;
};

/// What a query gave.
struct Result {
    QList<SqlPlan::Column> columns;
    Rows rows;
};
