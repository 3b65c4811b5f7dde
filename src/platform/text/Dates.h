#pragma once

#include <QDateTime>
#include <QString>

#include <optional>

/// Dates are wall-clock times without a zone: QDateTime in UTC, so that no hour is missing or double.
namespace text {

/// Now, cut to the second. Tests set it with fixNow().
QDateTime now();
/// Today at midnight.
QDateTime today();
/// now() answers this until it is given an invalid date.
void fixNow(const QDateTime& moment);

QDateTime dateTime(QDate date, QTime time = QTime(0, 0));
QDateTime dateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

/// "24.12.2026", "24.12.26", "24.12." (yearAround() today), each also with "13:05" or "13:05:09"; empty when
/// it is no date.
std::optional<QDateTime> toDate(QStringView text);
inline bool isDate(QStringView text) {
    return toDate(text).has_value();
}

/// Reads what a person types for a day: "24.12.2026", "24.12.", "24/12", "2412", "24". Without a year it is
/// in the year that begins with `year`, a day alone in the month that begins with `month`. Empty when there
/// is no such day.
std::optional<QDate> typedDate(const QString& typed, QDate month, QDate year);
/// `year` for dates of documents and payments, so that one of November can be dated anew in January, and one
/// of January back to December: that of the shown date, but moved so far that it has the three months before
/// the shown one and the one after it. Beside a date of the last twelve months it begins late enough to have
/// this month, too.
QDate yearAround(QDate shown);
/// `year` for what has begun already.
QDate yearUpToToday();

/// "24.12.2026", with " 13:05:09" behind it unless the time is midnight.
QString fromDate(const QDateTime& date);

} // namespace text
