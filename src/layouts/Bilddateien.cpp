#include "layouts/Bilddateien.h"

#include "platform/files/Pictures.h"
#include "platform/forms/Dialogs.h"

QImage Bilddateien::laden(const QString& pfad, const QString& art) {
    if (const QImage* bild = Bilder_.object(pfad))
        return *bild;
    const QImage bild = files::readPicture(pfad);
    if (!bild.isNull()) {
        gemeldet_.removeAll(pfad);
        Bilder_.insert(pfad, new QImage(bild), qsizetype(bild.sizeInBytes() >> 10));
    } else if (!gemeldet_.contains(pfad)) {
        gemeldet_ << pfad;
        say(art + pfad + "\rKonnte nicht geöffnet werden!");
    }
    return bild;
}

void Bilddateien::vergessen(const QString& pfad) {
    Bilder_.remove(pfad);
    gemeldet_.removeAll(pfad);
}
