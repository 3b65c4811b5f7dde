#include "shell/Bilder.h"

#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"

#include <QBuffer>
#include <QImageReader>

double JPEG_Seitenverhaeltnis(const QString& pfad) {
    QByteArray datei;
    try {
        datei = files::readBytes(pfad);
    } catch (const Error&) {
        say("Datei kann nicht gelesen werden: " + pfad);
        return 0;
    }
    if (!datei.startsWith("\xFF\xD8")) {
        say("Kein korrektes JPEG-Format " + pfad);
        return 0;
    }
    const auto zahl = [&](qsizetype at) {
        return at + 2 <= datei.size() ? uchar(datei[at]) << 8 | uchar(datei[at + 1]) : 0;
    };
    for (qsizetype at = 2; at + 4 <= datei.size(); at += 2 + zahl(at + 2)) {
        const quint16 marke = zahl(at);
        if (marke < 0xFFC0 || marke > 0xFFC2)
            continue;
        const int hoehe = zahl(at + 5), breite = zahl(at + 7);
        if (breite == 0 || hoehe == 0)
            return 0;
        QBuffer bild(&datei);
        const bool gedreht = QImageReader(&bild).transformation() & QImageIOHandler::TransformationRotate90;
        return gedreht ? double(hoehe) / breite : double(breite) / hoehe;
    }
    return 0;
}

QRectF Bild_einpassen(double verhaeltnis, const QRectF& kasten) {
    QSizeF groesse = kasten.size();
    if (verhaeltnis > 0)
        groesse = QSizeF(verhaeltnis, 1).scaled(groesse, Qt::KeepAspectRatio);
    QRectF bild(QPointF(), groesse);
    bild.moveCenter(kasten.center());
    return bild;
}
