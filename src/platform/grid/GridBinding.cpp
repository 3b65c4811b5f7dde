#include "platform/grid/GridBinding.h"

#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"

namespace {
Value toField(const Field& field, const QString& text, double factor) {
    if (field.isText() && factor == 1)
        return text.isEmpty() ? Value() : Value(text);
    if (text.trimmed().isEmpty())
        return {};
    if (factor != 1) {
        if (const auto number = text::toNumber(text))
            return factor > 1 ? Value(text::toWhole(*number * factor)) : Value(*number * factor);
    } else if (field.isDate()) {
        if (const auto date = text::toDate(text))
            return *date;
    } else if (const auto number = text::toNumber(text)) {
        return *number;
    }
    throw DataError(DataError::Refused,
                    QStringLiteral("„%1“ passt nicht in das Feld „%2“.").arg(text, field.name));
}
} // namespace

QList<GridColumn> GridBinding::columns() const {
    QList<GridColumn> columns;
    for (const Field& field : records_->fields())
        columns << GridColumn{.key = field.name,
                              .title = field.name,
                              .alignment = field.isNumber() ? Qt::AlignRight : Qt::AlignLeft};
    return columns;
}

void GridBinding::match(const QList<GridColumn>& columns) {
    fields_.clear();
    if (!records_)
        return;
    for (const GridColumn& column : columns)
        fields_ << ColumnField{column.key.isEmpty() ? -1 : records_->fieldIndex(column.key), column.factor};
}

Value GridBinding::value(int record, int column) const {
    if (record >= records_->rowCount())
        return {};
    const auto [field, factor] = fields_[column];
    Value value = records_->value(record, field);
    if (factor == 1 || value.isEmpty())
        return value;
    const double number = value.numberOr(qQNaN()); // amounts may be stored as text
    return qIsNaN(number) ? value : Value(number / factor);
}

void GridBinding::write(int record, int column, const QString& text) {
    const Field& field = records_->fields()[fields_[column].index];
    const Value value = toField(field, text, fields_[column].factor);
    records_->goTo(record);
    records_->set(field.name, value);
    records_->update();
}

int GridBinding::typingLimit(int column) const {
    if (!hasField(column))
        return 0;
    const Field& field = records_->fields()[fields_[column].index];
    return field.isText() && fields_[column].factor == 1 ? field.size : 0;
}
