#include "start/Hilfetext.h"

#include "platform/text/Case.h"

QString Hilfetext(const IniFile& hilfe, const QString& schluessel, const QString& abschnitt) {
    QStringList text;
    bool sucht = abschnitt.isEmpty();
    for (const IniFile::Section& teil : hilfe.sections) {
        sucht |= text::same(teil.name(), abschnitt);
        bool gefunden = false;
        for (const QString& roh : teil.lines) {
            const QString zeile = roh.trimmed();
            if (gefunden && zeile.startsWith(u';'))
                text << zeile.mid(1);
            else // a longer key that follows at once is another one
                gefunden = !gefunden && sucht && text::startsWith(zeile, schluessel);
        }
    }
    return text.join("\r\n");
}
