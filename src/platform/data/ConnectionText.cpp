/*
 * Takes a connection string apart into a map from lower-case names to values, and puts a value in
 * quotes where it could not be read back without them. The constructor goes through the text once;
 * for each value it first tries the quoted form and otherwise takes the plain text up to the next
 * ";".
 */
#include "platform/data/ConnectionText.h"

// The value that begins at `from` in quotes; moves `from` to its ";". Quotes that do not end right before one
// belong to the value ('tis.mdb).
static bool takeQuoted(const QString& text, qsizetype& from, QString& value) {
    static const QString opening = "\"'{", closing = "\"'}";
    const qsizetype kind = from < text.size() ? opening.indexOf(text[from]) : -1;
    if (kind < 0)
        return false;
    value.clear();
    for (qsizetype at = from + 1; at < text.size(); ++at) {
        if (text[at] == closing[kind]) {
            if (at + 1 == text.size() || text[at + 1] != closing[kind]) {
                do
                    ++at;
                while (at < text.size() && text[at].isSpace());
                if (at < text.size() && text[at] != u';')
                    return false;
                from = at;
                return true;
            }
            // A closing sign written twice: one is skipped here and the other added below, so
            // 'a''b' gives a'b.
            ++at;
        }
        value += text[at];
    }
    return false;
}

ConnectionText::ConnectionText(const QString& text) {
    for (qsizetype at = 0; at < text.size(); ++at) {
        const qsizetype equals = text.indexOf(u'=', at);
        const qsizetype end = text.indexOf(u';', at);
        if (equals < 0)
            break;
        // In "a;b=1" the "=" at 3 lies behind the ";" at 1, so "a" is dropped.
        if (end >= 0 && end < equals) { // a part without value
            at = end;
            continue;
        }
        const QString name = text.mid(at, equals - at).trimmed().toLower();
        at = equals + 1;
        while (at < text.size() && text[at].isSpace())
            ++at;
        QString value;
        if (!takeQuoted(text, at, value)) {
            const qsizetype begin = at;
            at = text.indexOf(u';', begin);
            if (at < 0)
                at = text.size();
            value = text.mid(begin, at - begin).trimmed();
        }
        // A name that comes twice keeps its last value.
        parts_[name] = value;
    }
}

QString ConnectionText::quoted(const QString& value) {
    const bool plain = !value.contains(u';') && value == value.trimmed()
                       && (value.isEmpty() || !QStringView(u"\"'{").contains(value[0]));
    return plain ? value : u'"' + QString(value).replace("\"", "\"\"") + u'"';
}
