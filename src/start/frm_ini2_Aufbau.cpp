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

    cmd_Speichern = named(new PictureButton("document-save"), "cmd1");
    cmd_Speichern->setText("Speichern");
    cmd_Rueckgaengig = named(new PictureButton("edit-undo"), "cmd2");
    cmd_Rueckgaengig->setText("Rückgängig");
    cmd_Einfuegen = named(new PictureButton("list-add"), "cmd3");
    cmd_Einfuegen->setText("Einfügen");
    cmd_Hilfe = named(new PictureButton("help-contents", "Erklärung zum Eintrag anzeigen"), "cmd4");
    cmd_Hilfe->setText("Hilfe");
    cmd_Hilfe->setStaysPressed(true);
    for (PictureButton* knopf : {cmd_Speichern, cmd_Rueckgaengig, cmd_Einfuegen, cmd_Hilfe})
        kopf()->addWidget(knopf);
    kopf()->addStretch();

    Tabelle = named(new Grid, "VSFlexGrid1");
    Tabelle->setColumns({{.key = "Schluessel", .title = "Schlüsselwort", .width = 3000},
                         {.key = "Wert", .title = "Wert", .editable = true}});
    Tabelle->horizontalHeader()->setStretchLastSection(true);
    FRM_Hilfe = named(new QGroupBox("Hilfetext"), "FRM_Hilfe");
    txHelp = named(new Label, "txHelp");
    txHelp->setWordWrap(true);
    look::space(new QVBoxLayout(FRM_Hilfe));
    FRM_Hilfe->layout()->addWidget(txHelp);
    auto* tabelle = new QWidget;
    auto* seite = new QVBoxLayout(tabelle);
    look::space(seite, false);
    seite->addWidget(Tabelle, 1);
    seite->addWidget(FRM_Hilfe);
    Blatt("Pic_Blatt", new QWidget); // until a section is chosen
    Blatt("Pic_Tabelle", tabelle);

    einfuegefenster_ = new FloatingPanel(this);
    frm_einfuegen = named(new QGroupBox("neues Schlüsselwort", einfuegefenster_), "frm_einfügen");
    cb_Schluessel = named(new ComboBox, "Combo1");
    cb_Schluessel->setMinimumContentsLength(24);
    auto* erklaeren =
        named(new PictureButton("help-contents", "Erklärung zum Eintrag anzeigen"), "cmd_help1");
    auto* ok = named(new QPushButton("ok"), "Command2");
    auto* zeile = new QHBoxLayout(frm_einfuegen);
    look::space(zeile);
    zeile->addWidget(cb_Schluessel);
    zeile->addWidget(erklaeren);
    zeile->addWidget(ok);
    on(erklaeren, &PictureButton::clicked, this, [this] {
        cmd_Hilfe->setChecked(true);
        Hilfe_zeigen(cb_Schluessel->currentText());
    });
    on(ok, &QPushButton::clicked, this, &frm_ini2::Einfuegen);
}
