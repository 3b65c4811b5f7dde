#include "layoutwindows/Schriftprobe.h"

#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"

#include <QKeyEvent>
#include <QStyleOption>
#include <QStylePainter>

Schriftprobe::Schriftprobe(const QString& text, QWidget* parent) : Label(text, parent) {
    setFocusPolicy(Qt::StrongFocus);
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    on(this, &Label::clicked, this, &Schriftprobe::waehlen);
}

void Schriftprobe::setSchrift(const QFont& schrift) {
    schrift_ = schrift;
    QString name = QString("%1 %2").arg(schrift.family()).arg(QLocale().toString(schrift.pointSizeF()));
    for (const auto& [an, art] : {std::pair(schrift.bold(), ", fett"),
                                  {schrift.italic(), ", kursiv"},
                                  {schrift.underline(), ", unterstrichen"}})
        if (an)
            name += art;
    setToolTip(name);
    setAccessibleDescription(name);
    update();
}

void Schriftprobe::waehlen() {
    if (const std::optional<QFont> neue = Dialogs::current().chooseFont(schrift_))
        setSchrift(*neue);
}

QSize Schriftprobe::sizeHint() const {
    constexpr int hoehe = 30; // enough for 16 points
    return {fontMetrics().horizontalAdvance(text()) * 5 / 4 + 60, hoehe};
}

void Schriftprobe::keyPressEvent(QKeyEvent* event) {
    if (isEnter(event) || event->key() == Qt::Key_Space)
        Q_EMIT clicked();
    else
        Label::keyPressEvent(event);
}

void Schriftprobe::paintEvent(QPaintEvent*) {
    QStylePainter painter(this);
    QStyleOptionButton flaeche;
    flaeche.initFrom(this);
    flaeche.features = QStyleOptionButton::Flat;
    painter.drawPrimitive(QStyle::PE_FrameGroupBox, flaeche);
    painter.drawPrimitive(QStyle::PE_PanelButtonCommand, flaeche);

    // The size stands beside the text, which shows it only as far as there is room.
    QRect platz = rect().adjusted(6, 1, -6, -1);
    const QString groesse = QLocale().toString(schrift_.pointSizeF()) + " pt";
    painter.setPen(palette().color(QPalette::PlaceholderText));
    painter.drawText(platz, Qt::AlignRight | Qt::AlignVCenter, groesse);
    platz.setRight(platz.right() - fontMetrics().horizontalAdvance(groesse) - 6);

    QFont schrift = schrift_;
    if (const int hoehe = QFontMetrics(schrift).height(); hoehe > platz.height())
        schrift.setPointSizeF(schrift.pointSizeF() * platz.height() / hoehe);
    painter.setFont(schrift);
    painter.setPen(palette().color(QPalette::WindowText));
    painter.drawText(platz, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine,
                     painter.fontMetrics().elidedText(text(), Qt::ElideRight, platz.width()));
}
