#include "criteria/Artikelzuordnung.h"
#include "criteria/Partner_kriterien.h"
#include "platform/forms/Look.h"

#include <QBoxLayout>

void Partner_kriterien::aufbauen() {
    constexpr int Breite = 1100, Hoehe = 700;
    setWindowTitle("Kriterien und allgemeine Daten");
    resize(Breite, Hoehe);
    lb_tree_left->setText("Kriterien");
    setBaumbreite(0.2);

    // Tab goes on from the tree to what it shows.
    fgrid = new Grid;
    Pic_main2 = new Artikelzuordnung;
    auto* hinweis = new Label("Bitte links ein Kriterium wählen.");
    hinweis->setAlignment(Qt::AlignCenter);
    Blatt("leer", hinweis);
    Blatt("fgrid", fgrid);
    Blatt("Pic_main2", Pic_main2);

    const auto befehl = [this](int index, const char* icon, const char* text, const char* tipp) {
        PictureButton* knopf = Knopf("cmd1", index, icon, text, tipp);
        kopf()->addWidget(knopf);
        return knopf;
    };
    cmd_Kriterien = befehl(7, "view-list-details", "&Kriterien", "Kriterien bearbeiten");
    cmd_Zuordnung = befehl(8, "view-list-tree", "Zu&ordnung", "Kriterien Zuordnen");
    kopf()->addSpacing(look::margin);
    cmd_Neu = befehl(0, "list-add", "&Neu", "Neuen Eintrag eingeben");
    cmd_Aendern = befehl(1, "document-edit", "&Ändern", "Schlüsselbegriff des Kriteriums ändern");
    cmd_Zuweisen = befehl(9, "dialog-ok-apply", "&Zuweisen", "Kriterien Zuordnen");
    kopf()->addStretch();

    Pic_rand = named(new FloatingPanel(this), "Pic_rand");
    Pic_rand->hide();
    setStatusteile({"Status1", "status2"});
}
