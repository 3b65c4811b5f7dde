#include "platform/files/IniFile.h"

#include "platform/files/Files.h"
#include "platform/text/Case.h"

static const QByteArray byteOrderMark = "\xEF\xBB\xBF";

static QString withoutComment(const QString& line) {
    return line.section(u';', 0, 0);
}

static qsizetype find(const QStringList& lines, const QString& key) {
    const auto found = std::find_if(lines.begin(), lines.end(), [&](const QString& line) {
        return withoutComment(line).contains(u'=') && text::same(IniFile::keyOf(line), key);
    });
    return found == lines.end() ? -1 : found - lines.begin();
}

QString IniFile::Section::name() const {
    const qsizetype end = heading.indexOf(u']');
    return end < 0 ? QString() : heading.mid(1, end - 1);
}

IniFile IniFile::read(const QString& path) {
    const QByteArray bytes = files::readBytes(path);
    const std::optional<QString> utf8 = text::decodeUtf8(bytes);
    IniFile ini;
    ini.utf8_ = utf8 && utf8->size() < bytes.size();
    ini.marked_ = ini.utf8_ && bytes.startsWith(byteOrderMark);

    for (const QByteArray& typed : bytes.split('\n')) { // an editor may have added a line in UTF-8
        const std::optional<QString> read = text::decodeUtf8(typed);
        QString line = read && (ini.utf8_ || text::fits(*read)) ? *read : text::decode(typed);
        if (line.endsWith(u'\r'))
            line.chop(1);
        if (const QString heading = line.trimmed(); heading.startsWith(u'['))
            ini.sections.append({.heading = heading, .lines = {}});
        else
            ini.sections.last().lines << line;
    }
    return ini;
}

void IniFile::write(const QString& path) const {
    QString text;
    for (const Section& section : sections)
        for (const QString& line : QStringList(section.heading) + section.lines)
            if (!line.isEmpty())
                text += line + "\r\n";
    if (utf8_ || !text::fits(text))
        files::writeBytes(path, (marked_ ? byteOrderMark : QByteArray()) + text.toUtf8());
    else
        files::write(path, text);
}

std::optional<QString> IniFile::value(const QString& section, const QString& key) const {
    std::optional<QString> result;
    for (const Section& block : sections) {
        if (!text::same(block.name(), section))
            continue;
        const qsizetype line = find(block.lines, key);
        if (line < 0)
            break;
        result = valueOf(block.lines[line]);
    }
    return result;
}

void IniFile::set(const QString& section, const QString& key, const QString& value) {
    const QString entry = key + "=" + QString(value).replace(u'\r', u' ').replace(u'\n', u' ');
    bool written = false;
    for (Section& block : sections) {
        if (!text::same(block.name(), section))
            continue;
        // All of them, so that every reader finds the new value.
        if (const qsizetype line = find(block.lines, key); line >= 0)
            block.lines[line] = entry;
        else if (!written)
            block.lines << entry;
        written = true;
    }
    if (!written)
        sections.append({.heading = "[" + section + "]", .lines = {entry}});
}

static QStringList linesOf(const QString& key, const QStringList& lines) {
    QStringList result;
    for (const QString& line : lines)
        if (text::same(IniFile::keyOf(line), key))
            result << line;
    return result;
}

void IniFile::applyChanges(const IniFile& before, const IniFile& after) {
    for (qsizetype i = 0; i < after.sections.size(); ++i) {
        const QStringList &old = before.sections[i].lines, &changed = after.sections[i].lines;
        for (const QString& line : old + changed) {
            const QString key = keyOf(line);
            const QStringList wanted = linesOf(key, changed);
            if (key.isEmpty() || wanted == linesOf(key, old))
                continue;
            QStringList& lines = sameSection(after, i).lines;
            const auto first = std::find_if(lines.begin(), lines.end(), [&](const QString& other) {
                return text::same(keyOf(other), key);
            });
            const qsizetype at = first - lines.begin();
            lines.removeIf([&](const QString& other) { return text::same(keyOf(other), key); });
            for (qsizetype n = 0; n < wanted.size(); ++n)
                lines.insert(at + n, wanted[n]);
        }
    }
}

/// A name may stand more than once: then its first section is that of the first there.
IniFile::Section& IniFile::sameSection(const IniFile& other, qsizetype index) {
    const QString heading = other.sections[index].name();
    const auto is = [&](const Section& section) { return text::same(section.name(), heading); };
    auto skip = std::count_if(other.sections.begin(), other.sections.begin() + index, is);
    for (Section& section : sections)
        if (is(section) && skip-- == 0)
            return section;
    sections.append({.heading = other.sections[index].heading, .lines = {}});
    return sections.last();
}

QString IniFile::keyOf(const QString& line) {
    return withoutComment(line).section(u'=', 0, 0).trimmed();
}

QString IniFile::valueOf(const QString& line) {
    return withoutComment(line).section(u'=', 1).trimmed();
}
