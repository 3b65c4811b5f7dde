#include "layouts/Bilddateien.h"

#include "platform/files/Paths.h"
#include "platform/files/Pictures.h"
#include "platform/forms/Dialogs.h"

#include <QFileInfo>

QImage Bilddateien::laden(const QString& pfad, const QString& art) {
    const QDateTime stand = QFileInfo(files::real(pfad)).lastModified();
    if (const Gelesenes* bekanntes = Bilder_.object(pfad); bekanntes && bekanntes->stand == stand)
        return bekanntes->bild;
    const QImage bild = files::readPicture(pfad);
    if (!bild.isNull()) {
        gemeldet_.removeAll(pfad);
        Bilder_.insert(pfad, new Gelesenes{bild, stand}, qsizetype(bild.sizeInBytes() >> 10));
    } else if (!gemeldet_.contains(pfad)) {
        gemeldet_ << pfad;
        say(art + pfad + "\rKonnte nicht geöffnet werden!");
    }
    return bild;
}
