#include "platform/text/Numbers.h"

#include "platform/text/Decimal.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"

#include <charconv>
#include <cmath>

namespace text {

namespace {

constexpr double wholeDigits = 1e15; // above it a floating-point number has no decimals worth looking at

QString plain(const Decimal& number, char16_t comma) {
    QString text;
    text.reserve(qMax(number.point, 1) + number.decimals() + 2);
    if (number.negative)
        text += u'-';
    for (int place = qMax(number.point, 1) - 1; place >= 0; --place)
        text += QLatin1Char(number.digit(place));
    if (number.decimals() > 0) {
        text += QChar(comma);
        for (int place = 1; place <= number.decimals(); ++place)
            text += QLatin1Char(number.digit(-place));
    }
    return text;
}

bool isDigit(QChar c) {
    return c >= u'0' && c <= u'9';
}

/// Whether the digits before the comma are grouped rightly or not at all.
bool isGrouped(QStringView whole) {
    const qsizetype first = whole.indexOf(u'.');
    if (first < 0)
        return true;
    if (first == 0 || first > 3 || whole[0] == u'0' || (whole.size() - first) % 4 != 0)
        return false;
    for (qsizetype i = first; i < whole.size(); ++i)
        if ((whole[i] == u'.') != ((i - first) % 4 == 0))
            return false;
    return true;
}

} // namespace

QString fromNumber(double number) {
    if (!std::isfinite(number))
        return "?";
    return plain(Decimal(number), u',');
}

QString fromNumber(qint64 number) {
    return QString::number(number);
}

QString fromNumberWithSign(qint64 number) {
    return (number < 0 ? "" : " ") + fromNumber(number);
}

/// Most texts with a number are plain digits: stored amounts and ids.
static std::optional<double> fromDigits(QStringView text) {
    if (text.isEmpty() || text.size() > 15)
        return {};
    qint64 number = 0;
    for (const QChar character : text) {
        if (!isDigit(character))
            return {};
        number = 10 * number + (character.unicode() - u'0');
    }
    return double(number);
}

std::optional<double> toNumber(QStringView text) {
    if (const auto whole = fromDigits(text))
        return whole;
    text = text.trimmed();
    if (text.endsWith(u",-")) // "500,-" is an even 500
        text.chop(2);
    const bool negative = text.startsWith(u'-') || text.endsWith(u'-');
    if (text.startsWith(u'-') || text.startsWith(u'+'))
        text = text.mid(1);
    else if (negative)
        text.chop(1);
    const qsizetype comma = text.indexOf(u',');
    const QStringView whole = comma < 0 ? text : text.first(comma);
    if (!isGrouped(whole))
        return {};

    QVarLengthArray<char, 64> plain;
    if (negative)
        plain.append('-');
    int digits = 0;
    for (qsizetype i = 0; i < text.size(); ++i) {
        if (isDigit(text[i])) {
            plain.append(text[i].toLatin1());
            ++digits;
        } else if (i == comma) {
            if (digits == 0)
                plain.append('0');
            plain.append('.');
        } else if (text[i] != u'.' || i > whole.size()) {
            return {};
        }
    }
    double number = 0;
    const auto result = std::from_chars(plain.begin(), plain.end(), number);
    if (digits == 0 || result.ec != std::errc())
        return {};
    return number == 0 ? 0 : number; // no negative zero
}

QStringView withoutCurrency(QStringView typed) {
    typed = typed.trimmed();
    for (const QStringView currency : {u"€", u"EUR"})
        if (typed.endsWith(currency))
            typed = typed.chopped(currency.size()).trimmed();
    return typed;
}

std::optional<double> storedNumber(QStringView text) {
    if (const auto german = toNumber(text))
        return german;
    bool point = false;
    const double number = text.trimmed().toDouble(&point);
    return point && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

double numberWithin(QStringView typed, Range range) {
    const std::optional<double> number = typed.trimmed().isEmpty() ? 0 : toNumber(typed);
    if (number && range.contains(*number))
        return *number;
    const auto shown = [](double end) {
        return end == std::rint(end) ? format(end, u"#,##0") : fromNumber(end);
    };
    constexpr int readable = 40;
    const QString text =
        typed.size() > readable ? typed.first(readable).toString() + "..." : typed.toString();
    throw Error("„" + text + "“ geht hier nicht. Bitte eine " + (range.whole ? "ganze " : "") + "Zahl von "
                + shown(range.from) + " bis " + shown(range.to) + " eingeben.");
}

static void refuseTooLarge() {
    throw Error("Die Zahl ist zu groß.", 6);
}

qint64 toWhole(double number) {
    double whole = std::rint(number);
    // Only what lies next to a half can change when it is cut to 15 digits.
    const double size = std::abs(number);
    if (size < wholeDigits && (size > wholeDigits / 1000 || std::abs(number - whole) > 0.499))
        whole = std::rint(Decimal(number).toDouble());
    if (!(std::abs(whole) < 9.2e18))
        refuseTooLarge();
    return qint64(whole);
}

int toWhole32(double number) {
    const qint64 whole = toWhole(number);
    if (whole != int(whole))
        refuseTooLarge();
    return int(whole);
}

qint64 toHundredths(double amount) {
    return toWhole(amount * 100);
}

double roundShown(double number, int decimals) {
    if (!std::isfinite(number))
        return number;
    Decimal digits(number);
    digits.roundTo(decimals);
    return digits.toDouble();
}

QString toPointNumber(double number) {
    if (!std::isfinite(number))
        refuseTooLarge();
    const double size = std::abs(number);
    if (size != 0 && (size >= 1e18 || size < 1e-18))
        return QString::number(number, 'E', 14);
    return plain(Decimal(number), u'.');
}

} // namespace text
