#include "editor/Anschriftfenster.h"

#include "database/Schema.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QGridLayout>
#include <QPainter>

namespace {

/// Has no frame but a line to write on.
class Schreibzeile : public TextBox {
public:
    Schreibzeile() { setFrame(false); }

protected:
    void paintEvent(QPaintEvent* event) override {
        TextBox::paintEvent(event);
        QPainter(this).fillRect(0, height() - 1, width(), 1,
                                palette().color(hasFocus() ? QPalette::Highlight : QPalette::Midlight));
    }
};

} // namespace

Anschriftfenster::Anschriftfenster(const QString& name, bool Lieferung) {
    setFrameShape(StyledPanel);
    setBackgroundRole(QPalette::Base);
    setAutoFillBackground(true);

    auto* felder = new QGridLayout(this);
    look::space(felder);
    felder->setContentsMargins(look::margin, look::gap / 2, look::margin, look::margin);
    felder->setVerticalSpacing(0);
    felder->setColumnStretch(0, 1);
    felder->setColumnStretch(1, 2);
    felder->setColumnStretch(2, 6);
    for (int i = 0; i < int(zeilen_.size()); ++i) {
        const Anschriftzeile& art = Anschriftzeilen[size_t(i)];
        TextBox* zeile = zeilen_[size_t(i)] = named(new Schreibzeile, name, i);
        zeile->setToolTip(art.Tip);
        if (Lieferung && i == 0) { // has no form of address, but the same lines
            look::keepPlace(zeile);
            zeile->hide();
        } else {
            zeile->setTypingLimit(Lieferung ? Textlaenge("Vorgang", QString("l") + art.Spalte)
                                            : Textlaenge("Adressen", art.Spalte));
        }
        // Country, postcode and town share the last line.
        if (i < 5)
            felder->addWidget(zeile, i, 0, 1, 3);
        else
            felder->addWidget(zeile, 5, i - 5);
        on(zeile, &TextBox::reached, this, [this] { Hinweise_zeigen(true); });
        on(zeile, &TextBox::edited, this, [this, i] {
            Hinweise_zeigen(true);
            Q_EMIT geaendert(i);
        });
        on(zeile, &TextBox::left, this, [this] {
            Hinweise_zeigen(false);
            Q_EMIT verlassen();
        });
    }
    Hinweise_zeigen(false);
}

void Anschriftfenster::setZeile(int i, const QString& text) {
    TextBox* zeile = zeilen_[size_t(i)];
    if (zeile->text() == text) // the cursor stays where the user types
        return;
    zeile->setText(text);
    zeile->setCursorPosition(0);
    Hinweise_zeigen(false);
}

void Anschriftfenster::beginnen() {
    zeilen_[1]->setFocus(Qt::TabFocusReason);
}

/// Until there is an address, and while somebody writes one, empty lines tell what belongs there. Else they
/// are as empty as in the letter.
void Anschriftfenster::Hinweise_zeigen(bool bearbeitet) {
    const bool leer = std::all_of(zeilen_.begin(), zeilen_.end(),
                                  [](const TextBox* zeile) { return zeile->text().isEmpty(); });
    for (size_t i = 0; i < zeilen_.size(); ++i)
        zeilen_[i]->setPlaceholderText(bearbeitet || leer ? Anschriftzeilen[i].Tip : "");
}
