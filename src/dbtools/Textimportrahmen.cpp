#include "dbtools/Textimportrahmen.h"

#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

Textimportrahmen::Textimportrahmen() : Dateirahmen("FRM_Hinterlegungsfile", "Artikelset-File:") {
    datei_ = Dateizeilen({"tx_PfadHinterlegungsfile", "tx_Hinterlegungsfile", "pic_Hinterlegunsfile"},
                         "Pfad auswählen", "Artikelsets (*.txt)");
    cb_CVSTrenner = named(new ComboBox, "cb_CVSTrenner");
    for (const char* zeichen : {"Tab", "CR", ";"})
        cb_CVSTrenner->add(zeichen);
    Chk_StringApo = named(new CheckBox("String Apostroph"), "Chk_StringApo");
    chk_CVSKopf = named(new CheckBox("Kopfzeile vorhanden"), "chk_CVSKopf");

    auto* frm_CVSAttribute = named(new QGroupBox("CSV-Attribute"), "frm_CVSAttribute");
    auto* attribute = new QGridLayout(frm_CVSAttribute);
    look::space(attribute);
    attribute->setColumnStretch(1, 1);
    attribute->addWidget(new Label("Trennzeichen:"), 0, 0);
    attribute->addWidget(cb_CVSTrenner, 0, 1);
    attribute->addWidget(Chk_StringApo, 1, 0, 1, 2);
    attribute->addWidget(chk_CVSKopf, 2, 0, 1, 2);
    Zeile(frm_CVSAttribute);

    Knopf("CMD_Hinterlegungsfile", "Import", [this] {
        einlesen_({.Pfad = datei_.Pfad(),
                   .Trennzeichen = cb_CVSTrenner->currentText(),
                   .Apostroph = Chk_StringApo->isChecked(),
                   .Kopfzeile = chk_CVSKopf->isChecked()});
        Q_EMIT fertig();
    });
}

void Textimportrahmen::vorbereiten(const CVS_Datei& vorgabe, const Befehl& einlesen) {
    einlesen_ = einlesen;
    datei_.leeren();
    cb_CVSTrenner->chooseText(vorgabe.Trennzeichen);
    Chk_StringApo->setChecked(vorgabe.Apostroph);
    chk_CVSKopf->setChecked(vorgabe.Kopfzeile);
}
