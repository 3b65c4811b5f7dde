#include "platform/text/Dates.h"

#include <QRegularExpression>
#include <QStringList>
#include <QTimeZone>

namespace text {

namespace {

QDateTime fixedNow;

/// Cuts the number at the beginning of `text`; -1 unless it has `least` to `most` digits.
int takeNumber(QStringView& text, int least, int most) {
    int number = 0, digits = 0;
    while (digits < text.size() && digits <= most && text[digits] >= u'0' && text[digits] <= u'9')
        number = number * 10 + text[digits++].digitValue();
    if (digits < least || digits > most)
        return -1;
    text = text.mid(digits);
    return number;
}

bool take(QStringView& text, QChar c) {
    const bool there = text.startsWith(c);
    if (there)
        text = text.mid(1);
    return there;
}

/// That of the first such day from `first` on.
int yearFrom(QDate first, int day, int month) {
    return first.year() + (std::pair(month, day) < std::pair(first.month(), first.day()));
}

std::optional<QDate> takeDate(QStringView& text) {
    const int day = takeNumber(text, 1, 2);
    if (day < 0 || !take(text, u'.'))
        return {};
    const int month = takeNumber(text, 1, 2);
    if (month < 0 || !take(text, u'.'))
        return {};
    int year = 0;
    if (text.isEmpty() || text[0] == u' ') {
        year = yearFrom(yearAround(now().date()), day, month);
    } else {
        const qsizetype before = text.size();
        year = takeNumber(text, 2, 4);
        const qsizetype digits = before - text.size();
        if (year < 0 || digits == 3)
            return {};
        if (digits == 2)
            year += year < 50 ? 2000 : 1900;
    }
    const QDate date(year, month, day);
    return date.isValid() && year >= 100 ? std::optional(date) : std::nullopt;
}

std::optional<QTime> takeTime(QStringView& text) {
    const int hour = takeNumber(text, 1, 2);
    if (hour < 0 || !take(text, u':'))
        return {};
    const int minute = takeNumber(text, 2, 2);
    const int second = take(text, u':') ? takeNumber(text, 2, 2) : 0;
    const QTime time(hour, minute, second);
    return time.isValid() ? std::optional(time) : std::nullopt;
}

void append(QString& text, int number, int digits) {
    if (digits > 1)
        append(text, number / 10, digits - 1);
    text += QChar(char16_t(u'0' + number % 10));
}

} // namespace

QDateTime now() {
    if (fixedNow.isValid())
        return fixedNow;
    const QDateTime here = QDateTime::currentDateTime();
    const QTime time = here.time();
    return dateTime(here.date(), QTime(time.hour(), time.minute(), time.second()));
}

QDateTime today() {
    return dateTime(now().date());
}

void fixNow(const QDateTime& moment) {
    fixedNow = moment;
}

QDateTime dateTime(QDate date, QTime time) {
#if QT_VERSION >= QT_VERSION_CHECK(6, 5, 0)
    return {date, time, QTimeZone::UTC};
#else
    return {date, time, Qt::UTC};
#endif
}

QDateTime dateTime(int year, int month, int day, int hour, int minute, int second) {
    return dateTime(QDate(year, month, day), QTime(hour, minute, second));
}

std::optional<QDateTime> toDate(QStringView text) {
    text = text.trimmed();
    const auto date = takeDate(text);
    if (!date)
        return {};
    QTime time(0, 0);
    if (!text.isEmpty()) {
        if (text[0] != u' ')
            return {};
        text = text.trimmed();
        const auto read = takeTime(text);
        if (!read || !text.isEmpty())
            return {};
        time = *read;
    }
    return dateTime(*date, time);
}

std::optional<QDate> typedDate(const QString& typed, QDate month, QDate year) {
    static const QRegularExpression between("[.,/\\s-]+");
    QStringList parts = typed.split(between, Qt::SkipEmptyParts);
    if (parts.size() == 1 && parts[0].size() > 2)
        parts = {parts[0].left(2), parts[0].mid(2, 2), parts[0].mid(4)};
    parts.removeAll(QString());
    if (parts.isEmpty() || parts.size() > 3)
        return {};
    const int day = parts[0].toInt();
    if (parts.size() == 1) {
        month = month.addMonths(day < month.day());
        parts << QString::number(month.month()) << QString::number(month.year());
    } else if (parts.size() == 2) {
        parts << QString::number(yearFrom(year, day, parts[1].toInt()));
    }
    const auto date = toDate(parts.join(u'.'));
    return date ? std::optional(date->date()) : std::nullopt;
}

QDate yearAround(QDate shown) {
    const QDate today = now().date();
    const int monthsAgo = 12 * (today.year() - shown.year()) + today.month() - shown.month();
    int before = qBound(3, shown.month() - 1, 10);
    if (monthsAgo < 12)
        before = qMin(before, 11 - monthsAgo);
    return QDate(shown.year(), shown.month(), 1).addMonths(-before);
}

QDate yearUpToToday() {
    return now().date().addYears(-1).addDays(1);
}

QString fromDate(const QDateTime& date) {
    if (!date.isValid())
        return {};
    int year = 0, month = 0, day = 0;
    date.date().getDate(&year, &month, &day);
    const QTime time = date.time();
    QString text;
    text.reserve(19);
    append(text, day, 2);
    text += u'.';
    append(text, month, 2);
    text += u'.';
    append(text, year, 4);
    if (time.msecsSinceStartOfDay() >= 1000) {
        text += u' ';
        append(text, time.hour(), 2);
        text += u':';
        append(text, time.minute(), 2);
        text += u':';
        append(text, time.second(), 2);
    }
    return text;
}

} // namespace text
