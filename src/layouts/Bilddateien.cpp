#include "layouts/Bilddateien.h"

#include "platform/files/Pictures.h"
#include "platform/forms/Dialogs.h"

QImage Bilddateien::laden(const QString& pfad, const QString& art) {
    if (const QImage* bild = Bilder_.object(pfad))
        return *bild;
    if (gemeldet_.contains(pfad))
        return {};
    const QImage bild = files::readPicture(pfad);
    if (bild.isNull()) {
        gemeldet_ << pfad;
        say(art + pfad + "\rKonnte nicht geöffnet werden!");
    } else {
        Bilder_.insert(pfad, new QImage(bild), qsizetype(bild.sizeInBytes() >> 10));
    }
    return bild;
}

void Bilddateien::vergessen(const QString& pfad) {
    Bilder_.remove(pfad);
    gemeldet_.removeAll(pfad);
}
