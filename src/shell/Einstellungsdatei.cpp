#include "platform/files/Files.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

QString INI_Datei;

namespace {

bool isHeader(const QString& line) {
    return line.trimmed().startsWith(u'[');
}

bool isHeaderOf(const QString& line, const QString& abschnitt) {
    return isHeader(line) && line.contains(u']')
           && text::same(QStringView(line).left(line.indexOf(u']') + 1).trimmed(), "[" + abschnitt + "]");
}

bool isKeyLine(const QString& line, const QString& key) {
    const qsizetype sign = line.indexOf(u'=');
    return sign >= 0 && text::same(QStringView(line).left(sign).trimmed(), key);
}

QStringList readLines() {
    QStringList lines;
    for (files::LineReader reader(INI_Datei); reader.next();)
        lines << reader.line();
    return lines;
}

} // namespace

// A section may stand in the file more than once: the last of its blocks that holds the key counts, as long
// as every block before it holds the key, too.
QString INI_Lesen(const QString& abschnitt, const QString& key, const QString& vorgabe) {
    QString result = vorgabe;
    if (!files::fileExists(INI_Datei))
        return result;
    const QStringList lines = readLines();
    for (qsizetype at = 0; at < lines.size(); ++at) {
        if (!isHeaderOf(lines[at], abschnitt))
            continue;
        do {
            if (++at == lines.size() || isHeader(lines[at]))
                return result;
        } while (!isKeyLine(lines[at], key));
        const QString line = lines[at].section(u';', 0, 0);
        result = line.mid(line.indexOf(u'=') + 1).trimmed();
    }
    return result;
}

int INI_Lesen_Zahl(const QString& abschnitt, const QString& key, int vorgabe) {
    const double zahl = text::numberOrZero(INI_Lesen(abschnitt, key, text::fromNumber(vorgabe)));
    return std::abs(zahl) <= std::numeric_limits<int>::max() ? text::toWhole32(zahl) : 0;
}

void INI_Schreiben(const QString& abschnitt, const QString& key, const QString& wert) {
    if (!files::fileExists(INI_Datei))
        return;
    QStringList lines = readLines();
    lines.removeAll(QString());
    const QString entry = key + "=" + QString(wert).replace(u'\r', u' ').replace(u'\n', u' ');

    qsizetype at = 0;
    while (at < lines.size() && !isHeaderOf(lines[at], abschnitt))
        ++at;
    if (at == lines.size()) {
        lines << "[" + abschnitt + "]" << entry;
    } else {
        do
            ++at;
        while (at < lines.size() && !isHeader(lines[at]) && !isKeyLine(lines[at], key));
        if (at < lines.size() && !isHeader(lines[at]))
            lines[at] = entry;
        else
            lines.insert(at, entry);
    }
    files::write(INI_Datei, lines.join("\r\n") + "\r\n");
}
