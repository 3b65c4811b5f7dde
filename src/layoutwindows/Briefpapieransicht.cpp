#include "layoutwindows/Briefpapieransicht.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/text/Numbers.h"

#include <QContextMenuEvent>
#include <QScrollBar>

static QString Erklaerung(const Blattelement& element) {
    switch (element.Art) {
    case Blattelement::numMarginTop:
        return "Hier beginnen die Belegdaten.";
    case Blattelement::AdrMarginTop:
        return "Hier beginnt die Anschrift.";
    case Blattelement::Grenzlinie:
        return "Darunter beginnt der Inhalt der Dokumente.";
    default:
        return {};
    }
}

Briefpapieransicht::Briefpapieransicht(Briefpapierblatt& blatt, std::shared_ptr<PrintDocument> document)
    : blatt_(blatt), document_(std::move(document)) {
    on(this, &PrintPreview::pagePressed, this, &Briefpapieransicht::gedrueckt);
    on(this, &PrintPreview::pageMoved, this, &Briefpapieransicht::bewegt);
    on(this, &PrintPreview::pageReleased, this, &Briefpapieransicht::losgelassen);
}

void Briefpapieransicht::zeichnen() {
    blatt_.zeichnen(*document_);
    if (page() == 0)
        setDocument(document_);
    refresh();
    waehlen(auswahl_);
}

void Briefpapieransicht::waehlen(const Blattelement& element) {
    auswahl_ = element;
    vorher_.reset();
    setMark(element ? blatt_.Platz(element) : QRectF());
    viewport()->setToolTip(Erklaerung(element));
}

void Briefpapieransicht::positionieren() {
    positionieren_ = true;
    viewport()->setCursor(Qt::SizeAllCursor);
    setFocus();
}

void Briefpapieransicht::gedrueckt(const QPointF& stelle, Qt::MouseButton knopf) {
    if (!vorher_)
        zeigen(stelle);
    halten_ = knopf == Qt::LeftButton;
}

void Briefpapieransicht::bewegt(const QPointF& stelle) {
    if (halten_ && positionieren_ && auswahl_)
        verschieben(stelle);
    else if (!vorher_)
        zeigen(stelle);
}

void Briefpapieransicht::losgelassen(const QPointF&, Qt::MouseButton knopf) {
    halten_ = false;
    if (knopf == Qt::LeftButton && vorher_)
        beenden();
    else if (knopf == Qt::RightButton && auswahl_)
        Q_EMIT Menue_verlangt(QCursor::pos());
}

/// Chooses what is there. On its way to an item that is to be moved the pointer may cross empty paper.
void Briefpapieransicht::zeigen(const QPointF& stelle) {
    constexpr int griff = 4; // pixels
    const Blattelement element = blatt_.finden(stelle, toPage({0, griff}).y() - toPage({0, 0}).y());
    if (element != auswahl_ && (element || !positionieren_))
        waehlen(element);
}

void Briefpapieransicht::verschieben(const QPointF& ecke) {
    if (!vorher_)
        vorher_ = blatt_.jetzt();
    const QPointF ganz(double(text::toWhole(ecke.x())), double(text::toWhole(ecke.y())));
    blatt_.setPlatz(auswahl_, {ganz, blatt_.Platz(auswahl_).size()});
    setMark(blatt_.Platz(auswahl_));
}

void Briefpapieransicht::beenden() {
    positionieren_ = false;
    viewport()->unsetCursor();
    waehlen(auswahl_);
    Q_EMIT positioniert();
}

void Briefpapieransicht::Menue_verlangen() {
    if (auswahl_)
        Q_EMIT Menue_verlangt(viewport()->mapToGlobal(fromPage(blatt_.Platz(auswahl_).center())));
}

/// Scrolls as little as is needed.
void Briefpapieransicht::in_Sicht_bringen(const QRectF& platz) {
    const auto rollen = [](QScrollBar* leiste, int von, int bis, int raum) {
        if (bis > raum)
            leiste->setValue(leiste->value() + qMin(bis - raum, von));
        else if (von < 0)
            leiste->setValue(leiste->value() + von);
    };
    const QPoint von = fromPage(platz.topLeft()), bis = fromPage(platz.bottomRight());
    rollen(horizontalScrollBar(), von.x(), bis.x(), viewport()->width());
    rollen(verticalScrollBar(), von.y(), bis.y(), viewport()->height());
}

void Briefpapieransicht::keyPressEvent(QKeyEvent* event) {
    constexpr double schritt = twipsPerCentimetre / 10;
    static const QHash<int, QPointF> pfeile{{Qt::Key_Left, {-schritt, 0}},
                                            {Qt::Key_Right, {schritt, 0}},
                                            {Qt::Key_Up, {0, -schritt}},
                                            {Qt::Key_Down, {0, schritt}}};
    if (positionieren_ && auswahl_ && pfeile.contains(event->key())) {
        verschieben(blatt_.Platz(auswahl_).topLeft() + pfeile[event->key()]);
        in_Sicht_bringen(blatt_.Platz(auswahl_));
    } else if (positionieren_ && event->key() == Qt::Key_Escape) {
        if (vorher_)
            blatt_.zurueck(*vorher_);
        beenden();
    } else if (isEnter(event)) {
        vorher_ ? beenden() : Menue_verlangen();
    } else {
        PrintPreview::keyPressEvent(event);
    }
}

void Briefpapieransicht::contextMenuEvent(QContextMenuEvent* event) {
    if (event->reason() == QContextMenuEvent::Keyboard)
        Menue_verlangen();
}

/// Tab comes to the first item at once, and from behind to the last.
void Briefpapieransicht::focusInEvent(QFocusEvent* event) {
    PrintPreview::focusInEvent(event);
    if (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason)
        focusNextPrevChild(event->reason() == Qt::TabFocusReason);
}

bool Briefpapieransicht::focusNextPrevChild(bool next) {
    if (vorher_)
        beenden();
    const QList<Blattelement> elemente = blatt_.Elemente();
    const qsizetype bisher = elemente.indexOf(auswahl_);
    const qsizetype neu = next ? bisher + 1 : bisher < 0 ? elemente.size() - 1 : bisher - 1;
    if (neu < 0 || neu >= elemente.size()) {
        waehlen({});
        return PrintPreview::focusNextPrevChild(next);
    }
    waehlen(elemente[neu]);
    in_Sicht_bringen(blatt_.Platz(auswahl_));
    return true;
}
