#include "platform/forms/Look.h"
#include "start/frm_ini2.h"

#include <QBoxLayout>
#include <QGroupBox>
#include <QHeaderView>

void frm_ini2::aufbauen() {
    setWindowTitle("Einstellungen");
    resize(900, 600);
    lb_tree_left->setText("Inhalt:");
    setBaumbreite(0.35);

    cmd1 = named(new PictureButton("document-save"), "cmd1");
    cmd1->setText("Speichern");
    cmd2 = named(new PictureButton("edit-undo"), "cmd2");
    cmd2->setText("Rückgängig");
    cmd3 = named(new PictureButton("list-add"), "cmd3");
    cmd3->setText("Einfügen");
    cmd4 = named(new PictureButton("help-contents", "Erklärung zum Eintrag anzeigen"), "cmd4");
    cmd4->setText("Hilfe");
    cmd4->setStaysPressed(true);
    for (PictureButton* knopf : {cmd1, cmd2, cmd3, cmd4})
        kopf()->addWidget(knopf);
    kopf()->addStretch();

    VSFlexGrid1 = named(new Grid, "VSFlexGrid1");
    VSFlexGrid1->setColumns({{.key = "Schluessel", .title = "Schlüsselwort", .width = 3000},
                             {.key = "Wert", .title = "Wert", .editable = true}});
    VSFlexGrid1->horizontalHeader()->setStretchLastSection(true);
    FRM_Hilfe = named(new QGroupBox("Hilfetext"), "FRM_Hilfe");
    txHelp = named(new Label, "txHelp");
    txHelp->setWordWrap(true);
    look::space(new QVBoxLayout(FRM_Hilfe));
    FRM_Hilfe->layout()->addWidget(txHelp);
    auto* tabelle = new QWidget;
    auto* seite = new QVBoxLayout(tabelle);
    look::space(seite, false);
    seite->addWidget(VSFlexGrid1, 1);
    seite->addWidget(FRM_Hilfe);
    Blatt("Pic_Blatt", new QWidget); // until a section is chosen
    Blatt("Pic_Tabelle", tabelle);

    einfuegefenster_ = new FloatingPanel(this);
    frm_einfuegen = named(new QGroupBox("neues Schlüsselwort", einfuegefenster_), "frm_einfügen");
    Combo1 = named(new ComboBox, "Combo1");
    Combo1->setMinimumContentsLength(24);
    auto* erklaeren =
        named(new PictureButton("help-contents", "Erklärung zum Eintrag anzeigen"), "cmd_help1");
    auto* ok = named(new QPushButton("ok"), "Command2");
    auto* zeile = new QHBoxLayout(frm_einfuegen);
    look::space(zeile);
    zeile->addWidget(Combo1);
    zeile->addWidget(erklaeren);
    zeile->addWidget(ok);
    on(erklaeren, &PictureButton::clicked, this, [this] {
        cmd4->setChecked(true);
        Hilfe_zeigen(Combo1->currentText());
    });
    on(ok, &QPushButton::clicked, this, &frm_ini2::Einfuegen);
}
