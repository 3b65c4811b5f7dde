#include "positionpanel/Abbildungen.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"
#include "shell/Einstellungen.h"

#include <QImage>

Bilddatei Bilddatei::lesen(const QString& pfad) {
    Bilddatei bild{files::nameOf(pfad), files::readBytes(pfad)};
    if (QImage::fromData(bild.inhalt).isNull())
        throw Error("Die Datei '" + bild.name + "' enthält kein Bild, das gezeigt werden kann.");
    return bild;
}

static QString Ordner() {
    return files::join(einstellungen.Pfad_Preisliste, "Abbildungen");
}

QString Abbildungspfad(const QString& name) {
    return files::join(Ordner(), name);
}

/// "Pumpe.jpg" becomes "Pumpe (2).jpg".
static QString freier_Pfad(const QString& name) {
    const QString endung = files::suffixOf(name);
    const QString anfang = endung.isEmpty() ? name : name.chopped(endung.size() + 1);
    for (int nummer = 2;; ++nummer) {
        QString pfad = Abbildungspfad(QString("%1 (%2)").arg(anfang).arg(nummer)
                                      + (endung.isEmpty() ? "" : "." + endung));
        if (!files::fileExists(pfad))
            return pfad;
    }
}

QString Abbildung_speichern(const Bilddatei& bild) {
    files::makeFolder(Ordner());
    QString pfad = Abbildungspfad(bild.name);
    if (files::fileExists(pfad)) {
        if (files::readBytes(pfad) == bild.inhalt)
            return pfad;
        if (!ask("Die Abbildung '" + bild.name
                 + "' existiert bereits !\rSoll die Abbildung überschrieben werden ?\r\r"
                   "Alle Vorgänge, in denen sie steht, zeigen dann die neue. Bei „Nein“ bleiben beide."))
            pfad = freier_Pfad(bild.name);
    }
    files::writeBytes(pfad, bild.inhalt);
    return pfad;
}
