#include "layoutwindows/FRM_Firmendaten.h"

#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/text/Numbers.h"

FRM_Firmendaten::FRM_Firmendaten(QWidget* parent) : QWidget(parent) {
    aufbauen();
    Laden();
    const auto anbieten = [this] { Command4->show(); };
    for (TextBox* box : std::as_const(TX_Adresse))
        on(box, &TextBox::changed, this, anbieten);
    on(tx_adresse_firma, &TextBox::changed, this, anbieten);
    on(Chk_Firmenadresse, &CheckBox::toggled, this, anbieten);
    on(logo_indenttop, &NumberBox::edited, this, anbieten);
    on(logo_height, &NumberBox::edited, this, anbieten);
    on(logo_height, &NumberBox::changed, this,
       [this] { tx_width->setText(Logo_ ? text::fromNumber(Eingaben().Logo->Breite()) : ""); });
    on(cmd_Logo, &PictureButton::clicked, this, &FRM_Firmendaten::Logo_waehlen);
    on(Command4, &QPushButton::clicked, this, &FRM_Firmendaten::speichern);
}

void FRM_Firmendaten::Laden() {
    bisher_ = Laden_Firmendaten();
    for (auto feld = bisher_.Felder.cbegin(); feld != bisher_.Felder.cend(); ++feld)
        TX_Adresse[feld.key()]->setText(feld.value());
    tx_adresse_firma->setText(bisher_.Absender);
    Chk_Firmenadresse->setChecked(bisher_.Absender_gesperrt);
    Logo_.reset();
    Logo_zeigen();
    Command4->hide();
}

Firmendaten FRM_Firmendaten::Eingaben() const {
    Firmendaten daten;
    for (auto box = TX_Adresse.cbegin(); box != TX_Adresse.cend(); ++box)
        daten.Felder[box.key()] = box.value()->text();
    daten.Absender = tx_adresse_firma->text();
    daten.Absender_gesperrt = Chk_Firmenadresse->isChecked();
    daten.Logo = Logo_;
    if (Logo_) {
        daten.Logo->Abstand_oben = text::toWhole32(logo_indenttop->number());
        daten.Logo->Hoehe = text::toWhole32(logo_height->number());
    }
    return daten;
}

void FRM_Firmendaten::speichern() {
    {
        const BusyPointer beschaeftigt;
        speichern_Firmendaten(Eingaben(), bisher_);
    }
    const bool mit_Logo = Logo_.has_value();
    Laden();
    if (mit_Logo)
        Logo_laden();
    Q_EMIT gespeichert();
}

void FRM_Firmendaten::Logo_laden() {
    bisher_.Logo = Logo_ = Laden_Firmenlogo();
    Logo_zeigen();
}

void FRM_Firmendaten::Logo_waehlen() {
    Logo_laden();
    const QString datei =
        Dialogs::current().openFile({.title = "Firmenlogo auswählen", .filter = "Logo(*.jpg)"});
    if (datei.isEmpty() || !Logo_ersetzen(*Logo_, datei))
        return;
    Logo_zeigen();
    Command4->show();
}

void FRM_Firmendaten::Logo_zeigen() {
    const bool vorhanden = Logo_ && Logo_->Verhaeltnis > 0;
    tx_logo->setText(Logo_ ? files::nameOf(Logo_->Datei) : "");
    tx_logo->setStyleSheet(Logo_ && !vorhanden ? "color: " + QColor(look::warning).name() : "");
    logo_indenttop->setEnabled(vorhanden);
    logo_height->setEnabled(vorhanden);
    if (Logo_) {
        logo_indenttop->setNumber(Logo_->Abstand_oben);
        logo_height->setNumber(Logo_->Hoehe);
    } else {
        logo_indenttop->clear();
        logo_height->clear();
    }
}
