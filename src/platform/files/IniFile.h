#pragma once

#include <QStringList>

#include <optional>

/// A text of settings: lines "Key=Value ; comment" below headings "[Section]". Names ignore case. Comments
/// and the order of the lines stay as they are; blank lines go when it is written.
///
///     IniFile ini = IniFile::read("C:\\Plenvo.ini");
///     ini.set("Rechnung", "MwSt-Satz", "19");
///     ini.write("C:\\Plenvo.ini");
class IniFile {
public:
    struct Section {
        QString heading;   ///< "[Rechnung]"; "" for the lines above the first one
        QStringList lines; ///< comments and blank lines, too

        QString name() const;
    };
    QList<Section> sections{{}};

    static IniFile read(const QString& path);
    /// Replaces the file safely, in the encoding in which it was read: Windows-1252 or UTF-8.
    void write(const QString& path) const;

    /// Of a section that stands more than once the last one counts, as long as all before it have the key.
    std::optional<QString> value(const QString& section, const QString& key) const;
    void set(const QString& section, const QString& key, const QString& value);

    /// Repeats here what makes `after` of `before`, key by key: somebody else may have changed other keys
    /// since. Both have the same sections.
    void applyChanges(const IniFile& before, const IniFile& after);

    static QString keyOf(const QString& line); ///< "" for a comment
    static QString valueOf(const QString& line);

private:
    Section& sameSection(const IniFile& other, qsizetype index);

    bool utf8_ = false, marked_ = false; ///< with a byte order mark
};
