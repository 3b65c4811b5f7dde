#include "platform/text/Value.h"

#include "platform/text/Dates.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

#include <cmath>

bool Value::isEmpty() const {
    return isNull() || (isText() && std::get<QString>(data_).isEmpty());
}

QString Value::text() const {
    switch (data_.index()) {
    case 1:
        return text::fromNumber(std::get<qint64>(data_));
    case 2:
        return text::fromNumber(std::get<double>(data_));
    case 3:
        return text::fromDate(std::get<QDateTime>(data_));
    case 4:
        return std::get<QString>(data_);
    default:
        return {};
    }
}

static std::optional<double> numberIn(const Value::Data& data) {
    switch (data.index()) {
    case 1:
        return double(std::get<qint64>(data));
    case 2:
        return std::get<double>(data);
    case 4:
        return text::storedNumber(std::get<QString>(data));
    default:
        return {};
    }
}

[[noreturn]] static void refuse(const Value& value, const char* wanted) {
    if (value.isNull())
        throw Error(QString("Ein leeres Feld ist %1.").arg(wanted), 94);
    throw Error(QString("„%1“ ist %2.").arg(value.text(), wanted), 13);
}

double Value::number() const {
    const auto number = numberIn(data_);
    if (!number)
        refuse(*this, "keine Zahl");
    return *number;
}

double Value::numberOr(double otherwise) const {
    return numberIn(data_).value_or(otherwise);
}

qint64 Value::whole() const {
    const auto* whole = std::get_if<qint64>(&data_);
    return whole ? *whole : text::toWhole(number());
}

qint64 Value::wholeOr(qint64 otherwise) const {
    if (const auto* whole = std::get_if<qint64>(&data_))
        return *whole;
    const auto number = numberIn(data_);
    return number && std::abs(*number) < 9e18 ? text::toWhole(*number) : otherwise;
}

QDateTime Value::date() const {
    QDateTime date = dateOr({});
    if (!date.isValid())
        refuse(*this, "kein Datum");
    return date;
}

QDateTime Value::dateOr(const QDateTime& otherwise) const {
    if (isDate())
        return std::get<QDateTime>(data_);
    return isText() ? text::toDate(std::get<QString>(data_)).value_or(otherwise) : otherwise;
}
