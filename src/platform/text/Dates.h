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

/// "24.12.2026", "24.12.26", "24.12." (MissingYear::Near to today), each also with "13:05" or "13:05:09";
/// empty when it is no date.
std::optional<QDateTime> toDate(QStringView text);
inline bool isDate(QStringView text) {
    return toDate(text).has_value();
}

/// Which year a date has that is typed without one, beside another date that is shown.
enum class MissingYear {
    Shown, ///< that of the shown date: where a year was chosen
    Near, ///< the same; but January beside December is in the next one, and December beside January, like all
          ///< that lies over eight months ahead, in the one before: for dates of documents and payments
    Next, ///< that of the first such day from the shown date on: for what is due or delivered later
    Last, ///< that of the last such day up to today: for the beginning of a period
};
/// Reads what a person types for a day: "24.12.2026", "24.12.", "24/12", "2412", "24". A day alone keeps the
/// month, too; with Next it is the first such day. Empty when it is no date.
std::optional<QDate> typedDate(const QString& typed, MissingYear year, QDate shown);

/// "24.12.2026", with " 13:05:09" behind it unless the time is midnight.
QString fromDate(const QDateTime& date);

} // namespace text
