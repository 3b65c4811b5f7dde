#pragma once

#include <QString>

/// Upper and lower case. Names and stored texts compare without case, umlauts included; everything that does
/// so (settings, files, columns, the database's own comparisons) goes through fold(), so all agree.
namespace text {

/// One character for one character: "ß" stays.
QString upper(QStringView text);
QString lower(QStringView text);

/// The form that two texts share when they are equal but for case.
QString fold(QStringView text);

bool same(QStringView a, QStringView b);
bool startsWith(QStringView text, QStringView beginning);
/// First position at or behind `from` where `part` begins, -1 when nowhere.
qsizetype find(QStringView text, QStringView part, qsizetype from = 0);
inline bool contains(QStringView text, QStringView part) {
    return find(text, part) >= 0;
}

/// Below, at or above 0. Sorts umlauts with their base letters ("Müller" right behind "Muller") and is 0 only
/// for texts that are same().
int compare(QStringView a, QStringView b);

/// SQL patterns: "%" any text, "_" any character, "[abc]", "[a-f]", "[!a]" and "[_]" classes.
bool like(QStringView text, QStringView pattern);

/// For maps and sets whose keys ignore case:  std::map<QString, int, text::Less>
struct Less {
    using is_transparent = void;
    bool operator()(QStringView a, QStringView b) const { return compare(a, b) < 0; }
};

} // namespace text
