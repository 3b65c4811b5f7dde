#pragma once

#include "layoutwindows/Briefpapierblatt.h"
#include "platform/print/PrintPreview.h"

/// Shows a letterhead being edited and chooses what the pointer stands on; Tab goes from item to item. After
/// positionieren() the chosen item follows the pointer while the left button is held, or the arrow keys until
/// Enter; Esc takes it back.
///
///     ansicht->zeichnen();     // after every change of the sheet
///     on(ansicht, &Briefpapieransicht::Menue_verlangt, this, [this](const QPoint& ort) { ... });
class Briefpapieransicht : public PrintPreview {
    Q_OBJECT
public:
    /// `document` has pages of the sheet's size.
    Briefpapieransicht(Briefpapierblatt& blatt, std::shared_ptr<PrintDocument> document);

    void zeichnen();
    const Blattelement& Auswahl() const { return auswahl_; }
    void waehlen(const Blattelement& element);
    void positionieren();

Q_SIGNALS:
    void Menue_verlangt(const QPoint& ort); ///< for the chosen item, at a place on the screen
    void positioniert();                    ///< or taken back: time to draw the sheet anew

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    bool focusNextPrevChild(bool next) override;

private:
    void gedrueckt(const QPointF& stelle, Qt::MouseButton knopf);
    void bewegt(const QPointF& stelle);
    void losgelassen(const QPointF& stelle, Qt::MouseButton knopf);
    void zeigen(const QPointF& stelle);
    void verschieben(const QPointF& ecke);
    void beenden();
    void Menue_verlangen();
    void in_Sicht_bringen(const QRectF& platz);

    Briefpapierblatt& blatt_;
    const std::shared_ptr<PrintDocument> document_;
    Blattelement auswahl_;
    bool positionieren_ = false;
    bool halten_ = false;                           ///< the left button
    std::optional<Briefpapierblatt::Stand> vorher_; ///< while the chosen item is being moved
};
