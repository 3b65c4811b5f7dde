#include "exchange/Bausteinbilder.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"

static bool ist_Dateiname(const QString& name) {
    for (const char* verboten : {"\\", "/", ":", ".."})
        if (name.contains(QLatin1StringView(verboten)))
            return false;
    return true;
}

QStringList Bilder_kopieren(QStringList namen, const QString& von, const QString& nach) {
    QStringList hinweise;
    namen.removeDuplicates();
    for (const QString& name : std::as_const(namen)) {
        if (name.isEmpty())
            continue;
        if (!ist_Dateiname(name)) {
            hinweise << "Abbildung '" + name + "' hat keinen zulässigen Dateinamen!";
            continue;
        }
        if (!files::fileExists(files::join(von, name))) {
            hinweise << "Abbildung '" + name + "' nicht gefunden!";
            continue;
        }
        try {
            files::copy(files::join(von, name), files::join(nach, name));
        } catch (const Error& fehler) {
            hinweise << fehler.text();
        }
    }
    return hinweise;
}

void Hinweise_zeigen(const QStringList& zeilen) {
    constexpr qsizetype Anzahl = 20;
    if (zeilen.isEmpty())
        return;
    QStringList gezeigt = zeilen.mid(0, Anzahl);
    if (zeilen.size() > Anzahl)
        gezeigt << QString("... und %1 weitere").arg(zeilen.size() - Anzahl);
    say(gezeigt.join(u'\n'));
}
