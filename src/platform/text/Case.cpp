/*
 * Compares, searches and matches texts without regard to case by looking up each UTF-16 unit in
 * one table, built at first use. Folding gives one character for one, so lengths and positions
 * stay the same, and equality, search and patterns rest on it alone. Sorting also uses ranks, in
 * which accented letters share the place of their base letter and a few letters count as two.
 * Changing case for display goes its own way and uses Qt's mappings directly.
 */
#include "platform/text/Case.h"

#include <algorithm>
#include <vector>

namespace text {

namespace {

// One entry for every value of a char16_t, so lookups need no range check.
constexpr int characters = 0x10000;

/// Letters that sort as two: "Straße" stands next to "Strasse".
char16_t secondLetter(char16_t folded) {
    switch (folded) {
    case u'ß':
        return u's';
    case u'æ':
    case u'œ':
        return u'e';
    default:
        return 0;
    }
}

/// The letter without accents, dots and strokes.
char16_t baseLetter(char16_t folded) {
    switch (folded) {
    case u'ß':
        return u's';
    case u'æ':
        return u'a';
    case u'œ':
    case u'ø':
        return u'o';
    case u'ł':
        return u'l';
    case u'đ':
        return u'd';
    case u'ı':
        return u'i';
    default:
        break;
    }
    const QChar letter(folded);
    // Goes on with the first part of the decomposition, which may itself be one of the cases
    // above: "ǿ" leads to "ø" and then to "o".
    if (letter.isLetter() && letter.decompositionTag() == QChar::Canonical && !letter.isSurrogate())
        return baseLetter(letter.decomposition().at(0).unicode());
    return folded;
}

/// What the functions here ask of every character, looked up once for all.
struct Table {
    std::vector<char16_t> folded;
    std::vector<quint16> rank; ///< place in the order of sorting; an accented letter has that of its base

    Table() : folded(characters), rank(characters) {
        std::vector<char16_t> base(characters), order;
        for (int i = 0; i < characters; ++i) {
            folded[size_t(i)] = char16_t(QChar::toCaseFolded(char32_t(i)));
            base[size_t(i)] = baseLetter(folded[size_t(i)]);
            order.push_back(char16_t(i));
        }
        // Signs, digits, letters
        const auto kind = [](char16_t c) { return QChar::isLetter(c) ? 2 : QChar::isDigit(c) ? 1 : 0; };
        // Stable, so characters of the same kind stay in the order of their codes.
        std::stable_sort(order.begin(), order.end(),
                         [&](char16_t a, char16_t b) { return kind(a) < kind(b); });
        std::vector<quint16> place(characters);
        // Turns the order around, from "which character is at this place" to "which place has this
        // character".
        for (int i = 0; i < characters; ++i)
            place[order[size_t(i)]] = quint16(i);
        // "Ü" folds to "ü", whose base is "u", so all three get the place of "u".
        for (int i = 0; i < characters; ++i)
            rank[size_t(i)] = place[base[size_t(i)]];
    }
};

const Table& table() {
    static const Table table;
    return table;
}

char16_t foldOne(const Table& table, QChar c) {
    return table.folded[c.unicode()];
}

// Both texts must have at least `count` characters; the callers check that.
bool equalFolded(const Table& table, const QChar* a, const QChar* b, qsizetype count) {
    for (qsizetype i = 0; i < count; ++i)
        if (a[i] != b[i] && foldOne(table, a[i]) != foldOne(table, b[i]))
            return false;
    return true;
}

/// A text's letters, folded, one after the other; -1 at its end.
class Letters {
public:
    // Keeps pointers into the text, which must outlive it. A copy goes on from the same position
    // independently.
    Letters(const Table& table, QStringView text) : table_(table), at_(text.begin()), end_(text.end()) {}
    int next() { return at_ == end_ ? -1 : foldOne(table_, *at_++); }

private:
    const Table& table_;
    const QChar *at_, *end_;
};

/// The ranks of a letter and of all behind it; -1 at the end.
class Ranks {
public:
    Ranks(const Table& table, int letter, Letters rest) : table_(table), letter_(letter), rest_(rest) {}
    int next() {
        if (second_)
            return table_.rank[std::exchange(second_, 0)];
        if (letter_ < 0)
            return -1;
        // Hands out the waiting letter and fetches the one behind it. For "ß" this call gives the
        // rank of "s", and second_ makes the next call give it again.
        const auto letter = char16_t(std::exchange(letter_, rest_.next()));
        second_ = secondLetter(letter);
        return table_.rank[letter];
    }

private:
    const Table& table_;
    int letter_;
    Letters rest_;
    char16_t second_ = 0;
};

// Skips what is equal after folding, then compares ranks from the first difference on. A text that
// ends first gives -1 and so sorts before a longer one. For "Müller" and "Muller" all ranks agree,
// and "ü" against "u" decides by code, so "Müller" comes second; 0 is left to texts equal after
// folding.
int compareLetters(const Table& table, Letters a, Letters b) {
    int left = 0, right = 0;
    do {
        left = a.next();
        right = b.next();
    } while (left == right && left >= 0);
    if (left == right)
        return 0;
    Ranks leftRanks(table, left, a), rightRanks(table, right, b);
    for (;;) {
        const int l = leftRanks.next(), r = rightRanks.next();
        if (l != r)
            return l < r ? -1 : 1;
        if (l < 0) // equal but for accents: the first of them decides
            return left < right ? -1 : 1;
    }
}

/// Matches one character against the pattern's element at `at` and moves behind that element.
bool matchesOne(const Table& table, QChar c, QStringView pattern, qsizetype& at) {
    const char16_t wanted = foldOne(table, c);
    // A "[" without a "]" behind it stands for itself.
    const qsizetype end = pattern[at] == u'[' ? pattern.indexOf(u']', at + 1) : -1;
    if (end < 0) {
        const QChar element = pattern[at++];
        return element == u'_' || foldOne(table, element) == wanted;
    }
    QStringView members = pattern.mid(at + 1, end - at - 1);
    at = end + 1;
    // A sign alone excludes nothing: "[!]" matches "!".
    const bool excluded = members.size() > 1 && (members[0] == u'!' || members[0] == u'^');
    if (excluded)
        members = members.mid(1);
    bool found = false;
    for (qsizetype i = 0; i < members.size() && !found; ++i) {
        const char16_t from = foldOne(table, members[i]);
        // A range needs a character on both sides of the "-", so in "[a-]" it stands for itself.
        // Ends and character are compared folded, by code: "[A-F]" takes "d" but not "ä".
        if (i + 2 < members.size() && members[i + 1] == u'-') {
            i += 2;
            found = from <= wanted && wanted <= foldOne(table, members[i]);
        } else {
            found = from == wanted;
        }
    }
    return found != excluded;
}

/// Changes only letters that find back: "ß", and "µ" whose capital no text file of ours can hold, stay.
template<typename To, typename Back>
QString change(QStringView text, To to, Back back) {
    QString result = text.toString();
    for (QChar& c : result) {
        const char32_t other = to(char32_t(c.unicode()));
        // "ı" has the capital "I", which leads back to "i", so it stays as well.
        if (other != c.unicode() && back(other) == c.unicode())
            c = QChar(char16_t(other));
    }
    return result;
}

} // namespace

QString upper(QStringView text) {
    return change(
        text, [](char32_t c) { return QChar::toUpper(c); }, [](char32_t c) { return QChar::toLower(c); });
}

QString lower(QStringView text) {
    return change(
        text, [](char32_t c) { return QChar::toLower(c); }, [](char32_t c) { return QChar::toUpper(c); });
}

QString fold(QStringView text) {
    const Table& all = table();
    QString result(text.size(), Qt::Uninitialized);
    std::transform(text.begin(), text.end(), result.begin(), [&](QChar c) { return foldOne(all, c); });
    return result;
}

bool same(QStringView a, QStringView b) {
    // Folding keeps the length, so texts of different length cannot be the same.
    return a.size() == b.size() && equalFolded(table(), a.begin(), b.begin(), a.size());
}

bool startsWith(QStringView text, QStringView beginning) {
    return text.size() >= beginning.size() && same(text.first(beginning.size()), beginning);
}

qsizetype find(QStringView text, QStringView part, qsizetype from) {
    const Table& all = table();
    from = qMax(from, qsizetype(0));
    // The sizes are signed: a part longer than the text makes the limit negative and the loop does
    // not run. An empty part is found at `from` itself, up to the text's end.
    for (; from <= text.size() - part.size(); ++from)
        if (equalFolded(all, text.begin() + from, part.begin(), part.size()))
            return from;
    return -1;
}

int compare(QStringView a, QStringView b) {
    return compareLetters(table(), Letters(table(), a), Letters(table(), b));
}

// Needs no recursion, because going back to the last "%" is enough. With "abab" and "%ab" the
// first "ab" matches but text is left over; the "%" then takes one and then two characters, and
// the second "ab" reaches the end.
bool like(QStringView text, QStringView pattern) {
    const Table& all = table();
    qsizetype at = 0, element = 0;
    qsizetype behindPercent = -1, retry = 0; // the last "%" takes one character more when the rest fails
    while (at < text.size()) {
        // matchesOne() moves its position even when it fails, so it gets a copy.
        qsizetype next = element;
        if (element < pattern.size() && pattern[element] == u'%') {
            behindPercent = ++element;
            retry = at;
        } else if (element < pattern.size() && matchesOne(all, text[at], pattern, next)) {
            element = next;
            ++at;
        } else if (behindPercent >= 0) {
            element = behindPercent;
            at = ++retry;
        } else {
            return false;
        }
    }
    // The text is used up; only "%" can match the nothing that is left.
    while (element < pattern.size() && pattern[element] == u'%')
        ++element;
    return element == pattern.size();
}

} // namespace text
