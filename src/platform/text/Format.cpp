#include "platform/text/Format.h"

#include "platform/text/Decimal.h"
#include "platform/text/Numbers.h"

#include <cmath>
#include <span>

namespace text {

namespace {

/// One character of a pattern; a literal one stands behind "\" or in quotes.
struct Sign {
    char16_t c;
    bool literal;
    bool is(char16_t wanted) const { return !literal && c == wanted; }
    bool isPlace() const { return is(u'0') || is(u'#'); }
    bool isDatePart() const { return !literal && QStringView(u"dmyhnsDMYHNS").contains(QChar(c)); }
};
using Signs = QVarLengthArray<Sign, 32>;
using Part = std::span<const Sign>;

Signs read(QStringView pattern) {
    Signs signs;
    bool quoted = false;
    for (qsizetype i = 0; i < pattern.size(); ++i) {
        const char16_t c = pattern[i].unicode();
        if (c == u'"')
            quoted = !quoted;
        else if (quoted)
            signs.append({c, true});
        else if (c == u'\\' && i + 1 < pattern.size())
            signs.append({pattern[++i].unicode(), true});
        else
            signs.append({c, false});
    }
    return signs;
}

template<typename Test>
bool any(Part part, Test test) {
    return std::any_of(part.begin(), part.end(), test);
}

/// The part for positive, negative and zero numbers, cut at ";".
Part cut(Part& rest) {
    const auto end = std::find_if(rest.begin(), rest.end(), [](Sign s) { return s.is(u';'); });
    const Part part(rest.begin(), end);
    rest = end == rest.end() ? Part() : Part(end + 1, rest.end());
    return part;
}

/// The places for digits in one part of a pattern.
struct Places {
    int whole = 0, decimals = 0;
    int leastWhole = 0, leastDecimals = 0; ///< shown even when they are 0
    bool grouped = false, percent = false;

    explicit Places(Part part) {
        bool behindPoint = false;
        for (const Sign sign : part) {
            behindPoint |= sign.is(u'.');
            grouped |= sign.is(u',');
            percent |= sign.is(u'%');
            if (sign.isPlace() && behindPoint) {
                ++decimals;
                leastDecimals = sign.is(u'0') ? decimals : leastDecimals;
            } else if (sign.isPlace()) {
                ++whole;
                leastWhole += sign.is(u'0') || leastWhole > 0;
            }
        }
    }

    Decimal round(Decimal number) const {
        if (percent && number.count > 0)
            number.point += 2;
        number.roundTo(decimals);
        return number;
    }
};

QString fill(Part part, const Places& places, const Decimal& number) {
    const int decimals = qMax(places.leastDecimals, number.decimals());
    const int whole = qMax(places.leastWhole, number.point);
    QString text;
    int next = qMax(whole, places.whole) - 1; // the first place shows the digits beyond all places, too
    const auto showDownTo = [&](int place) {
        for (; next >= place; --next) {
            if (next < whole && next >= -decimals)
                text += QLatin1Char(number.digit(next));
            if (places.grouped && next < whole && next > 0 && next % 3 == 0)
                text += u'.';
        }
    };
    int place = places.whole;
    for (const Sign sign : part) {
        if (sign.isPlace()) {
            showDownTo(--place);
        } else if (sign.is(u'.')) {
            showDownTo(0);
            if (decimals > 0)
                text += u',';
        } else if (!sign.is(u',')) {
            text += QChar(sign.c);
        }
    }
    return text;
}

QString formatNumber(const Decimal& number, Part pattern) {
    const Part positive = cut(pattern), negative = cut(pattern), zero = cut(pattern);
    const Places places(positive);
    const Decimal rounded = places.round(number); // what rounds to zero has no sign
    if (rounded.count == 0 && !zero.empty())
        return fill(zero, Places(zero), rounded);
    if (rounded.negative && !negative.empty())
        return fill(negative, Places(negative), Places(negative).round(number));
    return (rounded.negative ? "-" : "") + fill(positive, places, rounded);
}

QString formatDate(const QDateTime& moment, Part pattern) {
    static constexpr QStringView months[] = {u"Januar",    u"Februar", u"März",     u"April",
                                             u"Mai",       u"Juni",    u"Juli",     u"August",
                                             u"September", u"Oktober", u"November", u"Dezember"};
    static constexpr QStringView days[] = {u"Montag",  u"Dienstag", u"Mittwoch", u"Donnerstag",
                                           u"Freitag", u"Samstag",  u"Sonntag"};
    const QDate date = moment.date();
    const QTime time = moment.time();
    QString text;
    char16_t former = 0; // "m" behind "h" means minutes
    for (size_t i = 0; i < pattern.size();) {
        if (!pattern[i].isDatePart()) {
            text += QChar(pattern[i++].c);
            continue;
        }
        const char16_t letter = QChar::toLower(pattern[i].c);
        int count = 0;
        for (; i < pattern.size() && pattern[i].isDatePart() && QChar::toLower(pattern[i].c) == letter; ++i)
            ++count;
        const auto number = [&](int value) {
            if (count > 1 || value > 9)
                text += QChar(char16_t(u'0' + value / 10));
            text += QChar(char16_t(u'0' + value % 10));
        };
        if (letter == u'd' && count > 2)
            text += count == 3 ? days[date.dayOfWeek() - 1].first(2) : days[date.dayOfWeek() - 1];
        else if (letter == u'd')
            number(date.day());
        else if (letter == u'n' || (letter == u'm' && former == u'h'))
            number(time.minute());
        else if (letter == u'm' && count > 2)
            text += count == 3 ? months[date.month() - 1].first(3) : months[date.month() - 1];
        else if (letter == u'm')
            number(date.month());
        else if (letter == u'y' && count > 2)
            text += QString::number(date.year()).rightJustified(4, u'0');
        else if (letter == u'y')
            number(date.year() % 100);
        else if (letter == u'h')
            number(time.hour());
        else
            number(time.second());
        former = letter;
    }
    return text;
}

/// Fills the places "@" from the right; the first one takes what is left over.
QString formatText(QString text, Part pattern) {
    const auto places = std::count_if(pattern.begin(), pattern.end(), [](Sign s) { return s.is(u'@'); });
    if (size_t(places) == pattern.size() && text.size() >= places)
        return text;
    text = text.rightJustified(places, u' ');
    QString result;
    qsizetype at = 0, left = places;
    for (const Sign sign : pattern) {
        if (sign.is(u'@')) {
            const qsizetype end = text.size() - --left;
            result += QStringView(text).mid(at, end - at);
            at = end;
        } else {
            result += QChar(sign.c);
        }
    }
    return result;
}

} // namespace

QString format(const Value& value, QStringView pattern) {
    if (value.isNull())
        return {};
    const Signs signs = read(pattern);
    const Part all(signs.begin(), signs.end());
    if (any(all, [](Sign s) { return s.is(u'@'); }))
        return formatText(value.text(), all);
    const bool hasPlaces = any(all, [](Sign s) { return s.isPlace(); });
    if (!hasPlaces && any(all, [](Sign s) { return s.isDatePart(); })) {
        const QDateTime date = value.dateOr({});
        return date.isValid() ? formatDate(date, all) : value.text();
    }
    // A pattern without any place or marked literal, like "7", asks for nothing.
    if (value.isDate() || !(hasPlaces || any(all, [](Sign s) { return s.literal; })))
        return value.text();
    if (const auto* whole = std::get_if<qint64>(&value.data()))
        return formatNumber(Decimal(*whole), all);
    const auto number = value.isText() ? toNumber(value.text()) : std::optional(value.number());
    return number && std::isfinite(*number) ? formatNumber(Decimal(*number), all) : value.text();
}

} // namespace text
