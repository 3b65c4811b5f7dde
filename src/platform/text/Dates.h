#pragma once

#include <QDateTime>
#include <QString>

#include <optional>

/// Dates are wall-clock times without a zone: QDateTime in Qt::UTC, so that no hour is missing or double.
namespace text {

/// Now, cut to the second. Tests set it with fixNow().
QDateTime now();
/// Today at midnight.
inline QDateTime today() {
    return {now().date(), QTime(0, 0), Qt::UTC};
}
/// now() answers this until it is given an invalid date.
void fixNow(const QDateTime& moment);

QDateTime dateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

/// "24.12.2026", "24.12.26", "24.12." (this year), each also with "13:05" or "13:05:09"; empty when it is no
/// date.
std::optional<QDateTime> toDate(QStringView text);
inline bool isDate(QStringView text) {
    return toDate(text).has_value();
}

/// "24.12.2026", with " 13:05:09" behind it unless the time is midnight.
QString fromDate(const QDateTime& date);

} // namespace text
