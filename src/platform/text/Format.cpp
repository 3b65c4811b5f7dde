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

QString formatNumber(Decimal number, Part pattern) {
    Part rest = pattern;
    const Part positive = cut(rest), negative = cut(rest), zero = cut(rest);
    Part part = positive;
    bool minus = false;
    // A number that rounds to zero takes zero's part, so that "-0,00" never appears.
    const auto rounded = [&](Part by) {
        Decimal result = number;
        int decimals = 0;
        bool behindPoint = false;
        for (const Sign sign : by) {
            behindPoint |= sign.is(u'.');
            decimals += behindPoint && sign.isPlace();
            if (sign.is(u'%') && result.count > 0)
                result.point += 2;
        }
        result.roundTo(decimals);
        return result;
    };
    Decimal shown = rounded(positive);
    if (number.negative && shown.count > 0 && !negative.empty()) {
        part = negative;
        shown = rounded(part);
    } else if (shown.count == 0 && !zero.empty()) {
        part = zero;
    } else {
        minus = shown.negative;
    }

    const auto point = std::find_if(part.begin(), part.end(), [](Sign s) { return s.is(u'.'); });
    int wholePlaces = int(std::count_if(part.begin(), point, [](Sign s) { return s.isPlace(); }));
    const bool grouped = std::any_of(part.begin(), point, [](Sign s) { return s.is(u','); });
    int leastDigits = 0; // from the first "0" on every place shows a digit
    for (int place = wholePlaces; const Sign sign : Part(part.begin(), point)) {
        if (sign.is(u'0'))
            leastDigits = qMax(leastDigits, place);
        place -= sign.isPlace();
    }
    int leastDecimals = 0;
    for (int place = 0; const Sign sign : Part(point, part.end())) {
        place += sign.isPlace();
        if (sign.is(u'0'))
            leastDecimals = place;
    }

    QString text;
    if (minus)
        text += u'-';
    const auto show = [&](int place) {
        text += QLatin1Char(shown.digit(place));
        if (grouped && place > 0 && place % 3 == 0)
            text += u'.';
    };
    bool begun = false, behindPoint = false;
    int place = 0;
    for (const Sign sign : part) {
        if (sign.is(u'.') && !behindPoint) {
            behindPoint = true;
            place = 0;
            if (qMax(leastDecimals, shown.decimals()) > 0)
                text += u',';
        } else if (sign.isPlace() && behindPoint) {
            if (++place <= qMax(leastDecimals, shown.decimals()))
                show(-place);
        } else if (sign.isPlace()) {
            if (!begun) { // the first place takes all digits that have none
                begun = true;
                for (int i = shown.point - 1; i >= wholePlaces; --i)
                    show(i);
            }
            --wholePlaces;
            if (wholePlaces < qMax(leastDigits, shown.point))
                show(wholePlaces);
        } else if (!sign.is(u',')) {
            text += QChar(sign.c);
        }
    }
    return text;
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
