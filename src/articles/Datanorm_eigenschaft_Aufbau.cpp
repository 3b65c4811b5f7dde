#include "articles/Datanorm_eigenschaft.h"
#include "platform/forms/Look.h"

#include <QBoxLayout>
#include <QGroupBox>

void Datanorm_eigenschaft::aufbauen() {
    CMD_DNAufnahme =
        named(new PictureButton("list-add", "Selektierte Positionen aufnehmen"), "CMD_DNAufnahme");
    CMD_DNAufnahme->setText("Aufnehmen");
    CMD_KBNKorrektur =
        named(new PictureButton("document-replace", "Selektierte KBN als Korrektur aufnehmen"),
              "CMD_KBNKorrektur");
    CMD_KBNKorrektur->setText("Korrektur");
    auto* Frm_kopf = named(new QWidget, "Frm_kopf");
    auto* kopf = new QHBoxLayout(Frm_kopf);
    look::space(kopf, false);
    kopf->addWidget(CMD_DNAufnahme);
    kopf->addWidget(CMD_KBNKorrektur);
    kopf->addStretch();

    frm_suche = new Artikelsuche;
    frm_dn_datenbank = named(new QGroupBox("Datanorm Datenbank"), "frm_dn_datenbank");
    auto* datenbank = new QVBoxLayout(frm_dn_datenbank);
    look::space(datenbank);
    lb_dn_SQL = named(new Label, "lb_dn_SQL");
    lb_Dn_Datenbank = named(new Label, "lb_Dn_Datenbank");
    for (Label* label : {lb_dn_SQL, lb_Dn_Datenbank}) {
        label->setShortens(true);
        datenbank->addWidget(label);
    }

    Artikelgrid = named(new Grid, "VSFlexGrid1");
    look::keepPlace(Artikelgrid);

    auto* FRM_Datanorm = named(new QWidget, "FRM_Datanorm");
    auto* oben = new QHBoxLayout;
    look::space(oben, false);
    oben->addWidget(frm_suche, 3);
    oben->addWidget(frm_dn_datenbank, 1);
    auto* alles = new QVBoxLayout(FRM_Datanorm);
    look::space(alles);
    alles->addWidget(Frm_kopf);
    alles->addLayout(oben);
    alles->addWidget(Artikelgrid, 1);
    addFrame(FRM_Datanorm);
}
