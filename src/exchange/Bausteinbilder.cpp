#include "exchange/Bausteinbilder.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/text/Error.h"

static bool ist_Dateiname(const QString& name) {
    for (const char* verboten : {"\\", "/", ":", ".."})
        if (name.contains(QLatin1StringView(verboten)))
            return false;
    return true;
}

QStringList Bilder_kopieren(QStringList namen, const QString& von, const QString& nach,
                            bool andere_behalten) {
    QStringList hinweise;
    int behaltene = 0;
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
            const QString neues = files::join(von, name), ziel = files::join(nach, name);
            if (andere_behalten && files::fileExists(ziel)
                && files::readBytes(ziel) != files::readBytes(neues)) {
                files::copy(ziel, files::datedPath(ziel));
                ++behaltene;
            }
            files::copy(neues, ziel);
        } catch (const Error& fehler) {
            hinweise << fehler.text();
        }
    }
    if (behaltene > 0)
        hinweise.prepend(QString("Abbildungen, die durch andere ersetzt wurden: %1. Die bisherigen liegen "
                                 "daneben, mit dem Datum im Namen.")
                             .arg(behaltene));
    return hinweise;
}
