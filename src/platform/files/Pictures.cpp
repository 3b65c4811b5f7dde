#include "platform/files/Pictures.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"

#include <QImageReader>

QImage files::readPicture(const QString& path) {
    if (!fileExists(path))
        return {};
    QImageReader reader(real(path));
    reader.setAutoTransform(true); // as the camera was held
    constexpr int enough = 5000;   // pixels: an A4 page at 400 dots to the inch
    if (const QSize size = reader.size(); qMax(size.width(), size.height()) > enough)
        reader.setScaledSize(size.scaled(enough, enough, Qt::KeepAspectRatio));
    const QImage picture = reader.read();
    // Qt makes pictures of two colours black and white when it shrinks them.
    return picture.depth() == 1 ? picture.convertToFormat(QImage::Format_Indexed8) : picture;
}
