#include "articlewindow/AST_Allgemein.h"
#include "platform/forms/FlowLayout.h"
#include "platform/forms/Look.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>
#include <QStackedWidget>

constexpr int Breite = 1240, Hoehe = 740;

void AST_Allgemein::aufbauen() {
    resize(Breite, Hoehe);
    setStatusteile({"Stufe", "Meldung", "Anzahl"});
    navigation_ = new Artikelnavigation([this] { return Markierte(); });
    setBaumspalte(navigation_);
    setBaumbreite(0.22);
    Kopf_aufbauen();
    Rand_aufbauen();
    Inhalt_aufbauen();
    details_ = new Artikeldetails([this] { return Markierte(); });
    Unten("Pic_Unten", details_, 0.4);
    details_->hide();
    // Tab leads from the tree to search and list; commands have their letters.
    for (QWidget* leiste : {Frm_kopf, FRM_Right})
        for (PictureButton* knopf : leiste->findChildren<PictureButton*>())
            knopf->setFocusPolicy(Qt::NoFocus);
}

void AST_Allgemein::Kopf_aufbauen() {
    cmd1[1] = Knopf("cmd1", 1, "view-list-tree", "Ar&tikel", "Artikelauswahl nach Kategorie und Alphabet");
    cmd1[2] =
        Knopf("cmd1", 2, "view-catalog", "Prei&sliste", "Artikelauswahl nach Gruppierung und Preisliste");
    cmd1[1]->setStaysPressed(true);
    cmd1[2]->setStaysPressed(true);
    cmd4 = {
        Knopf("cmd4", 0, "list-add", "&Neu", "Neuanlegen eines Artikelsatzes"),
        Knopf("cmd4", 1, "edit-rename", "&Umben.", "Nummernänderung"),
        Knopf("cmd4", 2, "edit-copy", "&Kopie",
              "Neuanlegen eines Artikelsatzes als Kopie eines existierenden Artikels"),
        Knopf("cmd4", 3, "merge", "&Fusion",
              "Zusammenführen zweier Artikel: ersetzt einen anderen überall durch diesen"),
    };
    cmd5 = {
        Knopf("cmd5", 0, "document-edit", "&Ändern", "Änderung von Artikeleigenschaften für mehrere Artikel"),
        Knopf("cmd5", 1, "edit-delete", "&Löschen", "Entfernen von Artikeln aus der Datenbank"),
        Knopf("cmd5", 2, "view-refresh", "Bere&chn.",
              "Preise neu berechnen, bei Artikeln auch die aller Leistungen und Pakete"),
        Knopf("cmd5", 3, "view-financial-budget", "&Rab.-Gr.",
              "Rabattgruppen des Lieferanten: seine Einkaufspreise, auch wenn er teurer wird"),
        Knopf("cmd5", 4, "download", "&Datanorm", "Artikel mit den Daten des Lieferanten aktualisieren"),
        Knopf("cmd5", 5, "format-currency", "K&alk.", "Wie die Preise mehrerer Artikel berechnet werden"),
        Knopf("cmd5", 6, "split", "A&bleiten", "Verkaufsartikel zu einem Einkaufsartikel anlegen"),
    };
    cmd6 = {
        nullptr,
        Knopf("cmd6", 1, "document-export", "E&xport",
              "Artikelstamm und Preisliste für ein anderes Büro speichern"),
        Knopf("cmd6", 2, "document-import", "&Import", "Preisliste eines anderen Büros einlesen"),
        Knopf("cmd6", 3, "folder-download", "Aufnah&me", "Artikel des Lieferanten in den Stamm aufnehmen"),
        Knopf("cmd6", 4, "document-save-as", "DN-Exp&ort",
              "Leistungen für andere Programme als Datanorm-Datei speichern"),
    };
    // Those that come and go with the marked rows keep their places.
    for (PictureButton* knopf : {cmd4[1], cmd4[2], cmd4[3], cmd5[0], cmd5[1], cmd5[2], cmd5[5], cmd5[6]})
        look::keepPlace(knopf);
    Chk_Test = named(new CheckBox("Test"), "Chk_Test");
    Chk_Test->setVisible(!einstellungen.Pfad_Systemhaus.isEmpty());

    auto* leiste = new FlowLayout(look::gap);
    kopf()->addLayout(leiste, 1);
    const auto gruppe = [leiste](const auto& knoepfe) {
        for (PictureButton* knopf : knoepfe)
            if (knopf)
                leiste->addWidget(knopf);
        leiste->addSpacing(look::margin);
    };
    gruppe(cmd1);
    gruppe(cmd4);
    gruppe(cmd5);
    gruppe(cmd6);
    kopf()->addWidget(Chk_Test);
}

void AST_Allgemein::Rand_aufbauen() {
    cmd3[1] = Befehl(1, "object-group", "&Hinterleg.");
    cmd3[2] = Befehl(2, "insert-image", "Abb./T&ext");
    cmd3[3] = Befehl(3, "link", "&Verwend.");
    cmd3[1]->setToolTip("Woraus die Leistung oder das Paket besteht\n"
                        "Für eine andere Leistung: aus- und wieder einschalten");
    cmd3[2]->setToolTip("Abbildung und Angebotstext des Artikels");
    cmd3[3]->setToolTip("Wo der Artikel verwendet wird");
    cmd2[1] = Knopf("cmd2", 1, "view-list-details", "All&gem.", "Texte und Gruppen der Artikel");
    cmd2[2] = Knopf("cmd2", 2, "taxes-finances", "&Preise", "Preise der Artikel");
    auto* rand = static_cast<QBoxLayout*>(FRM_Right->layout());
    rand->insertWidget(0, cmd2[1]);
    rand->insertWidget(1, cmd2[2]);
    for (PictureButton* knopf : {cmd2[1], cmd2[2], cmd3[1], cmd3[2], cmd3[3]}) {
        knopf->setStaysPressed(true);
        knopf->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    }
}

void AST_Allgemein::Inhalt_aufbauen() {
    frm_suche = new Artikelsuche;
    frm_dn_datenbank = named(new QGroupBox("Datanorm Datenbank"), "frm_dn_datenbank");
    Pic_dn_Datenbank = named(new PictureButton("server-database", "Im Sortiment des Lieferanten suchen"),
                             "Pic_dn_Datenbank");
    lb_Lieferant = named(new Label, "lb_Lieferant");
    lb_dn_SQL = named(new Label, "lb_dn_SQL");
    lb_Dn_Datenbank = named(new Label, "lb_Dn_Datenbank");
    auto* datenbank = new QGridLayout(frm_dn_datenbank);
    look::space(datenbank);
    datenbank->setColumnStretch(2, 1);
    datenbank->addWidget(Pic_dn_Datenbank, 0, 0, 2, 1);
    datenbank->addWidget(lb_Lieferant, 0, 1);
    datenbank->addWidget(lb_dn_SQL, 0, 2);
    datenbank->addWidget(lb_Dn_Datenbank, 1, 1, 1, 2);
    for (Label* label : {lb_dn_SQL, lb_Dn_Datenbank})
        label->setShortens(true);

    VSFlexGrid1 = named(new Grid, "VSFlexGrid1");
    korrektur_ = new Nummernkorrektur(pane_, VSFlexGrid1);
    blaetter_ = new QStackedWidget;
    auto* leer = named(new QFrame, "Pic_Blatt");
    leer->setFrameShape(QFrame::StyledPanel);
    leer->setBackgroundRole(QPalette::Base);
    leer->setAutoFillBackground(true);
    blaetter_->addWidget(leer);
    blaetter_->addWidget(VSFlexGrid1);

    auto* oben = new QHBoxLayout;
    look::space(oben, false);
    oben->addWidget(frm_suche, 3);
    oben->addWidget(frm_dn_datenbank, 1);
    auto* tabelle = new QWidget;
    auto* alles = new QVBoxLayout(tabelle);
    look::space(alles, false);
    alles->addLayout(oben);
    alles->addWidget(korrektur_);
    alles->addWidget(blaetter_, 1);
    Blatt("Pic_Tabelle", tabelle);
}
