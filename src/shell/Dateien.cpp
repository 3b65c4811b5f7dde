#include "shell/Dateien.h"

#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"

std::optional<QString> File_Lesen(const QString& pfad) {
    if (pfad.isEmpty())
        return QString();
    try {
        return files::read(pfad);
    } catch (const Error&) {
        say("Fehler bei Übernahme des Files '" + pfad + "'");
        return {};
    }
}

bool File_Schreiben(const QString& pfad, const QString& text) {
    if (pfad.isEmpty())
        return false;
    try {
        files::write(pfad, text.isEmpty() || text.endsWith("\r\n") ? text : text + "\r\n");
        return true;
    } catch (const Error&) {
        say("Fehler beim Schreiben des Files '" + pfad + "'");
        return false;
    }
}
