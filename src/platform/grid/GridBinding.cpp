#include "platform/grid/GridBinding.h"

#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"

namespace {
Value toField(const Field& field, const QString& text) {
    if (field.isText())
        return text;
    if (text.trimmed().isEmpty())
        return {};
    if (field.isDate()) {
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
        fields_ << (column.key.isEmpty() ? -1 : records_->fieldIndex(column.key));
}

void GridBinding::write(int record, int column, const QString& text) {
    const Field& field = records_->fields()[fields_[column]];
    const Value value = toField(field, text);
    records_->goTo(record);
    records_->set(field.name, value);
    records_->update();
}

int GridBinding::typingLimit(int column) const {
    if (!hasField(column))
        return 0;
    const Field& field = records_->fields()[fields_[column]];
    return field.isText() ? field.size : 0;
}
