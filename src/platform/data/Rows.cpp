#include "platform/data/Rows.h"

void Rows::clear(int columns) {
    columns_ = columns;
    size_ = free_ = 0;
    cells_.clear();
    texts_.clear();
    next_ = nullptr;
}

void Rows::addBlock() {
    cells_.emplace_back();
    if (cells_.size() > 1) // the first one grows, since most results are small
        cells_.back().reserve(blockCells);
}

void Rows::addTextBlock(int size) {
    const qsizetype usual = qMin(blockBytes, qsizetype(256) << qMin<size_t>(texts_.size(), 10));
    free_ = qMax<qsizetype>(size, usual);
    texts_.push_back(std::make_unique_for_overwrite<char[]>(size_t(free_)));
    next_ = texts_.back().get();
}

void Rows::add(const Value& value) {
    if (const auto* whole = std::get_if<qint64>(&value.data())) {
        add(*whole);
    } else if (const auto* number = std::get_if<double>(&value.data())) {
        add(*number);
    } else if (const auto* date = std::get_if<QDateTime>(&value.data())) {
        const QByteArray text = toStoredDate(*date).toLatin1();
        addDate(text.constData(), int(text.size()));
    } else if (const auto* text = std::get_if<QString>(&value.data())) {
        const QByteArray utf8 = text->toUtf8();
        addText(utf8.constData(), int(utf8.size()));
    } else {
        addNull();
    }
}

Value Rows::value(int row, int column) const {
    const Cell& found = cell(row, column);
    switch (found.kind) {
    case Cell::Null:
        return {};
    case Cell::Whole:
        return found.whole;
    case Cell::Number:
        return found.number;
    case Cell::Text:
        return QString::fromUtf8(found.text, found.size);
    case Cell::Date:
        return fromStoredDate(QString::fromLatin1(found.text, found.size));
    }
    return {};
}

void Rows::replace(int row, int column, const Value& value) {
    add(value);
    const_cast<Cell&>(cell(row, column)) = cells_.back().back();
    cells_.back().pop_back();
    if (--size_ % blockCells == 0)
        cells_.pop_back();
}
