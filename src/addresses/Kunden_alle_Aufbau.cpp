#include "addresses/FRM_NeueAdresse.h"
#include "addresses/Kunden_alle.h"
#include "platform/forms/Look.h"

#include <QBoxLayout>

constexpr int Breite = 1180, Hoehe = 700; // shows all columns of the list

void Kunden_alle::aufbauen() {
    setWindowTitle(uebernahme_ ? "Auswahl Kundenadresse" : "Kunden-Adressstamm");
    resize(Breite, Hoehe);
    setBaumbreite(0.2);
    lb_tree_left->hide();
    setStatusteile({"Tx_matchcode", "status2"});

    cmd1_Kopie = Knopf("cmd1", 0, "edit-copy", "&Kopie", "Adresse kopieren (neue Adresse anlegen)");
    cmd1_Neu = Knopf("cmd1", 1, "list-add", "&Neu", "neue Adresse anlegen");
    cmd1_Aendern = Knopf("cmd1", 2, "document-edit", "&Ändern", "Adresse bearbeiten");
    cmd1_Druck = Knopf("cmd1", 10, "document-print", "&Druck");
    cmd1_Uebersicht = Knopf("cmd1", 11, "view-list-tree", "Über&sicht",
                            "Kunden und Mitarbeiter suchen, auch nach Straße und Ort");
    cmd3_Allgemein = Knopf("cmd3", 0, "view-list-details", "&Allg.", "Adressen - Tabelle");
    cmd3_Editieren = Knopf("cmd3", 1, "view-list-text", "&Edit.", "Adresstabelle editieren");
    cmd3_Allgemein->setStaysPressed(true);
    cmd3_Editieren->setStaysPressed(true);
    cmd_Uebernehmen = named(new QPushButton("Adresse übernehmen"), "Command1");
    cmd_Uebernehmen->setVisible(bool(uebernahme_));
    for (QWidget* knopf : {cmd1_Neu, cmd1_Kopie, cmd1_Aendern})
        kopf()->addWidget(knopf);
    for (QWidget* knopf :
         {cmd1_Neu, cmd1_Kopie, cmd1_Aendern, cmd1_Druck, cmd1_Uebersicht, cmd3_Allgemein, cmd3_Editieren})
        knopf->setFocusPolicy(Qt::NoFocus); // typing goes on where it was: a name finds the next customer
    kopf()->addSpacing(2 * look::margin);
    kopf()->addWidget(cmd3_Allgemein);
    kopf()->addWidget(cmd3_Editieren);
    kopf()->addSpacing(2 * look::margin);
    kopf()->addWidget(cmd1_Druck);
    kopf()->addWidget(cmd1_Uebersicht);
    kopf()->addStretch();
    kopf()->addWidget(cmd_Uebernehmen);

    lb2_caption = named(new Label, "lb2_caption");
    QFont fett = font();
    fett.setBold(true);
    lb2_caption->setFont(fett);
    fgrid = named(new Grid, "fgrid");
    auto* bereich = new QWidget;
    auto* liste = new QVBoxLayout(bereich);
    look::space(liste, false);
    auto* titel = new QHBoxLayout;
    titel->addWidget(lb2_caption);
    titel->addStretch();
    if (uebernahme_)
        titel->addWidget(hintLabel("Nach Straße oder Ort suchen Sie mit „Übersicht“."));
    liste->addLayout(titel);
    liste->addWidget(fgrid, 1);
    Blatt("Pic_bereich2", bereich);

    Pic_rand = named(new FloatingPanel(this), "Pic_rand");
    rahmen_ = new FRM_NeueAdresse(bool(uebernahme_), Pic_rand);
}
