#include "start/Startknopf.h"

#include "platform/forms/Look.h"

#include <QKeyEvent>
#include <QStyleOptionButton>
#include <QStylePainter>

constexpr int Bildgroesse = 40;
constexpr int Rand = 16;

/// The theme paints each of them in colours of its own.
static QPixmap einfarbig(const QIcon& icon, const QColor& farbe, qreal dichte) {
    QPixmap bild = icon.pixmap({Bildgroesse, Bildgroesse}, dichte);
    QPainter maler(&bild);
    maler.setCompositionMode(QPainter::CompositionMode_SourceIn);
    maler.fillRect(bild.rect(), farbe);
    return bild;
}

Startknopf::Startknopf(const QString& bild, const QString& titel, const QString& erklaerung)
    : QPushButton(look::icon(bild), titel), erklaerung_(erklaerung) {
    setAccessibleDescription(erklaerung);
    setAutoDefault(true); // Enter presses it
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void Startknopf::paintEvent(QPaintEvent*) {
    QStylePainter maler(this);
    QStyleOptionButton option;
    initStyleOption(&option);
    maler.drawControl(QStyle::CE_PushButtonBevel, option);

    QRect platz = rect().adjusted(Rand, 0, -Rand, 0);
    QRect bild(platz.topLeft(), QSize(Bildgroesse, Bildgroesse));
    bild.moveCenter({bild.center().x(), rect().center().y()});
    maler.drawPixmap(bild, einfarbig(icon(), palette().color(QPalette::Highlight), devicePixelRatioF()));
    platz.setLeft(bild.right() + Rand);
    QFont titel = font();
    titel.setPointSizeF(1.25 * titel.pointSizeF());
    const int mitte = height() / 2;
    maler.setFont(titel);
    maler.drawText(platz.adjusted(0, 0, 0, -mitte - 1), Qt::AlignLeft | Qt::AlignBottom, text());
    maler.setFont(font());
    maler.setPen(palette().color(QPalette::Disabled, QPalette::ButtonText));
    maler.drawText(platz.adjusted(0, mitte + 3, 0, 0), Qt::AlignLeft | Qt::AlignTop, erklaerung_);
}

void Startknopf::keyPressEvent(QKeyEvent* event) {
    const int richtung = event->key() == Qt::Key_Down ? 1 : event->key() == Qt::Key_Up ? -1 : 0;
    if (richtung == 0)
        return QPushButton::keyPressEvent(event);
    Startknopf* naechster = nullptr;
    for (auto* knopf : parentWidget()->findChildren<Startknopf*>())
        if (knopf->x() == x() && (knopf->y() - y()) * richtung > 0
            && (!naechster || (naechster->y() - knopf->y()) * richtung > 0))
            naechster = knopf;
    if (naechster)
        naechster->setFocus(Qt::OtherFocusReason);
}
