#include "layoutwindows/Blattskizze.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/files/Files.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/print/PrintPreview.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

#include <QHelpEvent>
#include <QPainter>
#include <QToolTip>

/// Shows its value in centimetres.
class Blattskizze::Marke : public NumberLabel {
public:
    Marke(const Blattmarke& art, Blattskizze* skizze);

    const Blattmarke& Art;
    QWidget* const Linie;

    QSize Platzbedarf() const {
        return {fontMetrics().horizontalAdvance("000,0"), fontMetrics().height() + 4};
    }
    void anordnen(const QRect& blatt, const QRect& rahmen);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    Blattskizze& skizze_;
    QPointF gegriffen_; ///< on the page
    int vorher_ = 0;    ///< its value then
};

Blattskizze::Marke::Marke(const Blattmarke& art, Blattskizze* skizze)
    : NumberLabel(skizze), Art(art), Linie(named(new QWidget(skizze), art.Linie)), skizze_(*skizze) {
    setObjectName(art.Name);
    setForm({"##0.0", twipsPerCentimetre});
    setToolTip(art.Titel);
    setAccessibleName(art.Titel);
    setAlignment(Qt::AlignCenter);
    setFocusPolicy(Qt::StrongFocus);
    setCursor(art.waagerecht() ? Qt::SizeHorCursor : Qt::SizeVerCursor);
    QFont fett = font();
    fett.setBold(true);
    setFont(fett);
    QPalette farben = palette();
    farben.setColor(QPalette::WindowText, QColor(look::heading));
    setPalette(farben);
    Linie->setAutoFillBackground(true);
    farben.setColor(QPalette::Window, QColor(look::heading));
    Linie->setPalette(farben);
    Linie->setAttribute(Qt::WA_TransparentForMouseEvents);
}

void Blattskizze::Marke::paintEvent(QPaintEvent* event) {
    QPainter painter(this);
    painter.setBrush(palette().color(QPalette::Midlight));
    painter.setPen(hasFocus() ? QPen(palette().color(QPalette::Highlight), 2)
                              : QPen(palette().color(QPalette::Mid)));
    painter.drawRect(hasFocus() ? rect().adjusted(1, 1, -1, -1) : rect().adjusted(0, 0, -1, -1));
    painter.end();
    NumberLabel::paintEvent(event);
}

void Blattskizze::Marke::mousePressEvent(QMouseEvent* event) {
    gegriffen_ = skizze_.Pic_Blatt->toPage(mapToParent(event->position().toPoint()));
    vorher_ = skizze_.blatt_.*Art.Wert;
    event->accept();
}

void Blattskizze::Marke::mouseMoveEvent(QMouseEvent* event) {
    const QPointF weg = skizze_.Pic_Blatt->toPage(mapToParent(event->position().toPoint())) - gegriffen_;
    const double wert = vorher_ + Art.Richtung() * (Art.waagerecht() ? weg.x() : weg.y());
    if (Art.setzen(skizze_.blatt_, text::toWhole32(wert), skizze_.mass_))
        skizze_.geaendert();
}

void Blattskizze::Marke::keyPressEvent(QKeyEvent* event) {
    const int key = event->key();
    const bool zurueck = key == (Art.waagerecht() ? Qt::Key_Left : Qt::Key_Up);
    const bool weiter = key == (Art.waagerecht() ? Qt::Key_Right : Qt::Key_Down);
    if (!zurueck && !weiter)
        return NumberLabel::keyPressEvent(event);
    if (Art.schieben(skizze_.blatt_, zurueck ? -Art.Richtung() : Art.Richtung(), skizze_.mass_))
        skizze_.geaendert();
}

/// Outside the frame, with an edge where the value ends; its line leads from there to the sheet.
void Blattskizze::Marke::anordnen(const QRect& blatt, const QRect& rahmen) {
    constexpr int hinein = 4; // the line, into the sheet
    const int wert = skizze_.blatt_.*Art.Wert;
    setStored(wert);
    const QPoint ende =
        Art.Richtung() > 0
            ? skizze_.stelle(QPointF(wert, wert))
            : skizze_.stelle(QPointF(skizze_.mass_.width() - wert, skizze_.mass_.height() - wert));
    QRect platz(ende, Platzbedarf());
    if (Art.Wert == &Drucklayout::PageMarginTop)
        platz.moveBottom(ende.y()); // the data box's marker comes below
    QPoint von = ende, bis = ende;
    switch (Art.Seite) {
    case Qt::TopEdge:
        platz.moveBottom(rahmen.top() - look::gap);
        von.setY(platz.bottom());
        bis.setY(blatt.top() + hinein);
        break;
    case Qt::BottomEdge:
        platz.moveTop(rahmen.bottom() + look::gap);
        von.setY(blatt.bottom() - hinein);
        bis.setY(platz.top());
        break;
    case Qt::LeftEdge:
        platz.moveRight(rahmen.left() - look::gap);
        von.setX(platz.right());
        bis.setX(blatt.left() + hinein);
        break;
    case Qt::RightEdge:
        platz.moveLeft(rahmen.right() + look::gap);
        von.setX(blatt.right() - hinein);
        bis.setX(platz.left());
        break;
    }
    setGeometry(platz);
    Linie->setGeometry(QRect(von, bis));
}

Blattskizze::Blattskizze(QWidget* parent)
    : QWidget(parent), Pic_Blatt(named(new PrintPreview(this), "Pic_Blatt")),
      Briefpapier_(std::make_unique<cl_Formeditor_druck>()) {
    // A picture only: no scrolling, no zoom.
    Pic_Blatt->setAttribute(Qt::WA_TransparentForMouseEvents);
    Pic_Blatt->setFocusPolicy(Qt::NoFocus);
    Pic_Blatt->setFrameShape(QFrame::NoFrame);
    for (const Blattmarke& art : Blattmarke::alle())
        Marken_ << new Marke(art, this);
    setMinimumSize(320, 400);
}
Blattskizze::~Blattskizze() = default;

void Blattskizze::zeigen(const Drucklayout& blatt, const QPageSize& papier) {
    blatt_ = blatt;
    papier_ = papier;
    const PrintDocument seite(papier);
    mass_ = {seite.pageWidth(), seite.pageHeight()};
    geaendert();
}

void Blattskizze::setBriefpapier(const QString& datei) {
    if (datei == Briefpapierdatei_)
        return;
    Briefpapierdatei_ = datei;
    Briefpapier_lesen();
}

void Blattskizze::Briefpapier_lesen() {
    Briefpapier_ = std::make_unique<cl_Formeditor_druck>();
    if (const QString logo = arbeitsdatenbank.Firmenkopf_Werte.Brieflogo; files::fileExists(logo))
        Briefpapier_->laden_logo(logo); // else the office has none yet
    try {
        Briefpapier_->laden_Briefpapier(Briefpapierdatei_);
    } catch (const Error& fehler) {
        say(fehler.text());
    }
    zeichnen();
}

void Blattskizze::geaendert() {
    zeichnen();
    anordnen();
}

Blattaufteilung Blattskizze::Aufteilung() const {
    return {blatt_, mass_, Briefpapier_->get_margintop()};
}

void Blattskizze::zeichnen() {
    const auto blatt = std::make_shared<PrintDocument>(papier_);
    blatt->start(objectName());
    const Blattaufteilung teile = Aufteilung();
    const auto flaeche = [&](const QRectF& ort, std::optional<QRgb> farbe = {}) {
        blatt->settings.filled = farbe.has_value();
        blatt->settings.brushColor = farbe.value_or(0);
        blatt->settings.penColor = qRgb(160, 160, 160);
        blatt->rectangle(ort);
    };
    flaeche(teile.Druckbereich, qRgb(255, 255, 208));
    flaeche(teile.Raender);
    flaeche(teile.Nummernfeld, qRgb(224, 224, 224));
    blatt->settings.penColor = look::heading;
    blatt->settings.penWidth = 60;
    blatt->line(teile.Adresslinie.x1(), teile.Adresslinie.y1(), teile.Adresslinie.x2(),
                teile.Adresslinie.y2());
    blatt->settings = {};
    Briefpapier_->NeueSeite(*blatt);
    blatt->end();
    Pic_Blatt->setDocument(blatt);
}

QPoint Blattskizze::stelle(const QPointF& twips) const {
    return Pic_Blatt->mapToParent(Pic_Blatt->fromPage(twips));
}

/// The sheet as large as the markers around it allow.
void Blattskizze::anordnen() {
    const QSize platz = Marken_.first()->Platzbedarf();
    const QRect innen = rect().adjusted(platz.width() + look::gap, platz.height() + look::gap,
                                        -platz.width() - look::gap, -platz.height() - look::gap);
    QRect rahmen({}, mass_.scaled(innen.size(), Qt::KeepAspectRatio).toSize());
    rahmen.moveCenter(innen.center());
    Pic_Blatt->setGeometry(rahmen);
    const QRect blatt(stelle({}), stelle({mass_.width(), mass_.height()}));
    for (Marke* marke : std::as_const(Marken_))
        marke->anordnen(blatt, rahmen);
}

void Blattskizze::resizeEvent(QResizeEvent*) {
    anordnen();
}

QString Blattskizze::Erklaerung(const QPoint& ort) const {
    const QPointF punkt = Pic_Blatt->toPage(Pic_Blatt->mapFromParent(ort));
    const Blattaufteilung teile = Aufteilung();
    return teile.Nummernfeld.contains(punkt)    ? "Nummernfeld (1. Seite)"
           : teile.Druckbereich.contains(punkt) ? "Druckbereich"
           : teile.Raender.contains(punkt)      ? "Kopf des Briefpapiers"
           : QRectF({}, mass_).contains(punkt)  ? "physischer Druckbereich"
                                                : "";
}

bool Blattskizze::event(QEvent* event) {
    if (event->type() != QEvent::ToolTip)
        return QWidget::event(event);
    const auto* hilfe = static_cast<QHelpEvent*>(event);
    QToolTip::showText(hilfe->globalPos(), Erklaerung(hilfe->pos()), this);
    return true;
}
