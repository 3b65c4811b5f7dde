#include "shell/cRTFBox.h"

#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"

#include <QHBoxLayout>

cRTFBox::cRTFBox(RichTextBox* box, QWidget* parent)
    : QWidget(parent), box_(box), font_(new Label), fett_(new PictureButton("format-text-bold", "Fett")),
      kursiv_(new PictureButton("format-text-italic", "Kursiv")),
      unterstrichen_(new PictureButton("format-text-underline", "Unterstrichen")) {
    auto* schrift = new PictureButton("preferences-desktop-font", "Schriftart");
    auto* farbe = new PictureButton("format-text-color", "Schriftfarbe");
    on(schrift, &PictureButton::clicked, this, &cRTFBox::Font_waehlen);
    on(farbe, &PictureButton::clicked, this, &cRTFBox::Farbe_waehlen);

    auto* zeile = new QHBoxLayout(this);
    look::space(zeile, false);
    zeile->setSpacing(2);
    const std::pair<PictureButton*, void (*)(RichTextBox&, bool)> schalter[] = {
        {fett_, [](RichTextBox& text, bool an) { text.setBold(an); }},
        {kursiv_, [](RichTextBox& text, bool an) { text.setItalic(an); }},
        {unterstrichen_, [](RichTextBox& text, bool an) { text.setUnderline(an); }},
    };
    for (const auto& [knopf, setzen] : schalter) {
        knopf->setStaysPressed(true);
        on(knopf, &PictureButton::clicked, this, [this, setzen = setzen](bool an) {
            setzen(*box_, an);
            box_->setFocus();
        });
        zeile->addWidget(knopf);
    }
    zeile->addWidget(farbe);
    zeile->addWidget(schrift);
    zeile->addWidget(font_);
    zeile->addStretch();

    on(box_, &RichTextBox::selectionMoved, this, &cRTFBox::anzeigen);
    anzeigen();
}

void cRTFBox::anzeigen() {
    const auto name = box_->fontName();
    const auto groesse = box_->fontSize();
    if (name || groesse)
        font_->setText(name.value_or("-.-") + "," + (groesse ? QString::number(*groesse) : "-"));
    fett_->setChecked(box_->bold().value_or(false));
    kursiv_->setChecked(box_->italic().value_or(false));
    unterstrichen_->setChecked(box_->underline().value_or(false));

    QFont probe = font();
    probe.setBold(fett_->isChecked());
    probe.setItalic(kursiv_->isChecked());
    probe.setUnderline(unterstrichen_->isChecked());
    font_->setFont(probe);
    QPalette farbe = palette();
    farbe.setColor(QPalette::WindowText, QColor(box_->color().value_or(qRgb(0, 0, 0))));
    font_->setPalette(farbe);
}

void cRTFBox::Font_waehlen() {
    QFont font(box_->fontName().value_or("Arial"));
    font.setPointSizeF(box_->fontSize().value_or(10));
    font.setBold(fett_->isChecked());
    font.setItalic(kursiv_->isChecked());
    font.setUnderline(unterstrichen_->isChecked());
    const std::optional<QFont> neu = Dialogs::current().chooseFont(font);
    if (!neu)
        return;
    box_->setFontName(neu->family());
    box_->setFontSize(neu->pointSizeF());
    box_->setBold(neu->bold());
    box_->setItalic(neu->italic());
    box_->setUnderline(neu->underline());
    anzeigen();
    box_->setFocus();
}

void cRTFBox::Farbe_waehlen() {
    if (const std::optional<QRgb> farbe =
            Dialogs::current().chooseColor(box_->color().value_or(qRgb(0, 0, 0))))
        box_->setColor(*farbe);
    box_->setFocus();
}
