#include "platform/data/Rows.h"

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
    const Cell& cell = cells_[qsizetype(row) * columns_ + column];
    switch (cell.kind) {
    case Cell::Null:
        return {};
    case Cell::Whole:
        return cell.whole;
    case Cell::Number:
        return cell.number;
    case Cell::Text:
        return QString::fromUtf8(texts_.constData() + cell.whole, cell.size);
    case Cell::Date:
        return fromStoredDate(QString::fromLatin1(texts_.constData() + cell.whole, cell.size));
    }
    return {};
}

void Rows::replace(int row, int column, const Value& value) {
    add(value);
    cells_[qsizetype(row) * columns_ + column] = cells_.takeLast();
}
