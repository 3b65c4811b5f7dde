#include "shell/Bildfeld.h"

#include "platform/files/Paths.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "shell/Bilder.h"

#include <QDropEvent>
#include <QMimeData>
#include <QPainter>

Bildfeld::Bildfeld(QWidget* parent) : QWidget(parent) {
    zeigen({});
}

void Bildfeld::zeigen(const QImage& bild) {
    bild_ = bild;
    setToolTip(bild.isNull() ? "Kein Bild vorhanden" : "");
    update();
}

void Bildfeld::paintEvent(QPaintEvent*) {
    QPainter maler(this);
    if (bild_.isNull()) {
        QRect platz(0, 0, 2 * look::iconSize, 2 * look::iconSize);
        platz.moveCenter(rect().center());
        look::icon("view-preview").paint(&maler, platz, Qt::AlignCenter, QIcon::Disabled);
        return;
    }
    maler.setRenderHint(QPainter::SmoothPixmapTransform);
    maler.drawImage(Bild_einpassen(double(bild_.width()) / bild_.height(), rect()), bild_);
}

static QString erste_Datei(const QMimeData& daten) {
    for (const QUrl& url : daten.urls())
        if (url.isLocalFile())
            return files::pathText(url.toLocalFile());
    return {};
}

void Bildfeld::dragEnterEvent(QDragEnterEvent* event) {
    if (erste_Datei(*event->mimeData()).isEmpty())
        return;
    event->setDropAction(Qt::CopyAction);
    event->accept();
}

void Bildfeld::dropEvent(QDropEvent* event) {
    const QString datei = erste_Datei(*event->mimeData());
    event->setDropAction(Qt::CopyAction);
    event->accept();
    guarded([&] { Q_EMIT abgelegt(datei); });
}
