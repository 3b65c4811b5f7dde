#include "articles/Datanorm_eigenschaft.h"
#include "platform/forms/Look.h"

#include <QBoxLayout>
#include <QGroupBox>

void Datanorm_eigenschaft::aufbauen() {
    CMD_DNAufnahme =
        named(new PictureButton("list-add", "Selektierte Positionen aufnehmen"), "CMD_DNAufnahme");
    CMD_DNAufnahme->setText("&Aufnehmen");
    CMD_KBNKorrektur =
        named(new PictureButton("document-replace", "Selektierte KBN als Korrrektur aufnehmen"),
              "CMD_KBNKorrektur");
    CMD_KBNKorrektur->setText("&Korrektur");
    auto* Frm_kopf = named(new QWidget, "Frm_kopf");
    auto* kopf = new QHBoxLayout(Frm_kopf);
    look::space(kopf, false);
    kopf->addWidget(CMD_DNAufnahme);
    kopf->addWidget(CMD_KBNKorrektur);
    kopf->addStretch();

    auto* frm_suche = named(new QGroupBox("Suchkriterien"), "frm_suche");
    auto* suche = new QGridLayout(frm_suche);
    look::space(suche);
    const auto feld = [&](const char* name, const char* beschriftung, int zeile, int spalte, int breite = 1) {
        auto* box = named(new TextBox, name);
        auto* text = new Label(beschriftung);
        text->setBuddy(box);
        suche->addWidget(text, zeile, spalte);
        suche->addWidget(box, zeile, spalte + 1, 1, breite);
        return box;
    };
    tx_kbn = feld("tx_kbn", "ANr:", 0, 0);
    tx_bez = feld("tx_bez", "Bez.:", 0, 2, 3);
    chk_volltext = named(new CheckBox("Volltext"), "chk_volltext");
    chk_volltext->setChecked(true);
    suche->addWidget(chk_volltext, 0, 6);
    tx_Rgr = feld("tx_Rgr", "RGr.:", 1, 0);
    tx_HGR = feld("tx_HGR", "WHGr.:", 1, 2);
    tx_Wgr = feld("tx_Wgr", "WGr.:", 1, 4);
    cb_Suchkat = named(new ComboBox, "cb_Suchkat");
    suche->addWidget(cb_Suchkat, 1, 6);
    cmd_suche_Start = named(new PictureButton("edit-find", "Suche starten"), "cmd_suche", 0);
    cmd_suche_Leeren = named(new PictureButton("edit-clear", "Suchkriterien zurücksetzen"), "cmd_suche", 2);
    suche->addWidget(cmd_suche_Start, 0, 7, 2, 1);
    suche->addWidget(cmd_suche_Leeren, 0, 8, 2, 1);
    for (const int spalte : {1, 3, 5})
        suche->setColumnStretch(spalte, 1);

    frm_dn_datenbank = named(new QGroupBox("Datanorm Datenbank"), "frm_dn_datenbank");
    auto* datenbank = new QVBoxLayout(frm_dn_datenbank);
    look::space(datenbank);
    lb_dn_SQL = named(new Label, "lb_dn_SQL");
    lb_Dn_Datenbank = named(new Label, "lb_Dn_Datenbank");
    for (Label* label : {lb_dn_SQL, lb_Dn_Datenbank}) {
        label->setShortens(true);
        datenbank->addWidget(label);
    }

    VSFlexGrid1 = named(new Grid, "VSFlexGrid1");
    QSizePolicy platz = VSFlexGrid1->sizePolicy();
    platz.setRetainSizeWhenHidden(true);
    VSFlexGrid1->setSizePolicy(platz);

    auto* FRM_Datanorm = named(new QWidget, "FRM_Datanorm");
    auto* oben = new QHBoxLayout;
    look::space(oben, false);
    oben->addWidget(frm_suche, 3);
    oben->addWidget(frm_dn_datenbank, 1);
    auto* alles = new QVBoxLayout(FRM_Datanorm);
    look::space(alles);
    alles->addWidget(Frm_kopf);
    alles->addLayout(oben);
    alles->addWidget(VSFlexGrid1, 1);
    addFrame(FRM_Datanorm);
}
