#include "addresses/Adressen.h"
#include "addresses/FRM_NeueAdresse.h"
#include "platform/forms/Look.h"

#include <QBoxLayout>

constexpr int Breite = 1000, Hoehe = 660;

/// A frame with one drop-down list.
static QGroupBox* Auswahl(const char* name, const char* titel, ComboBox* liste) {
    auto* rahmen = named(new QGroupBox(titel), name);
    auto* innen = new QVBoxLayout(rahmen);
    look::space(innen);
    innen->addWidget(liste);
    return rahmen;
}

void Adressen::aufbauen() {
    resize(Breite, Hoehe);
    setBaumbreite(0.28);
    setStatusteile({"Gruppe", "Anzahl"});

    cmd1_Adressen = Knopf("cmd1", 1, "x-office-contact", "&Adressen", "Kunden");
    cmd1_Mitarbeiter = Knopf("cmd1", 2, "system-users", "&Mitarb.", "Mitarbeiter");
    cmd4_Neu = Knopf("cmd4", 0, "list-add", "&Neu", "neue Adresse anlegen");
    cmd4_Umbenennen = Knopf("cmd4", 1, "edit-rename", "&Umben.", "Suchname und Adresse ändern");
    cmd4_Kopie = Knopf("cmd4", 2, "edit-copy", "&Kopie", "Adresse kopieren (neue Adresse anlegen)");
    cmd6_Druck = Knopf("cmd6", 0, "document-print", "&Drucken", "Liste drucken");
    for (PictureButton* knopf : {cmd1_Adressen, cmd1_Mitarbeiter, cmd4_Neu, cmd4_Umbenennen, cmd4_Kopie}) {
        kopf()->addWidget(knopf);
        if (knopf == cmd1_Mitarbeiter)
            kopf()->addSpacing(2 * look::margin);
    }
    kopf()->addSpacing(2 * look::margin);
    kopf()->addWidget(cmd6_Druck);
    kopf()->addStretch();
    for (PictureButton* knopf : {cmd1_Adressen, cmd1_Mitarbeiter})
        knopf->setStaysPressed(true);
    for (PictureButton* knopf : {cmd4_Umbenennen, cmd4_Kopie, cmd6_Druck})
        look::keepPlace(knopf);
    cmd3_Hinterlegung = Befehl(1, "object-group", "&Hinterleg.");
    cmd3_Hinterlegung->setToolTip("Für welche Kunden der Mitarbeiter verkauft");
    cmd3_Hinterlegung->setStaysPressed(true);
    // Tab leads from the tree to search and list; commands have their letters.
    for (QWidget* leiste : {Frm_kopf, FRM_Right})
        for (PictureButton* knopf : leiste->findChildren<PictureButton*>())
            knopf->setFocusPolicy(Qt::NoFocus);

    cb_GruppenAdressen = named(new ComboBox, "cb_GruppenAdressen");
    cb_KategorieMitarbeiter = named(new ComboBox, "cb_KategorieMitarbeiter");
    Frm_AuswahlGruppen = Auswahl("Frm_AuswahlGruppen", "Gruppen", cb_GruppenAdressen);
    frm_AuswahlMitarbeiter = Auswahl("frm_AuswahlMitarbeiter", "Kategorie", cb_KategorieMitarbeiter);
    lb_tree_left->hide();
    Baumspalte()->insertWidget(0, Frm_AuswahlGruppen);
    Baumspalte()->insertWidget(1, frm_AuswahlMitarbeiter);

    VSFlexGrid1 = named(new Grid, "VSFlexGrid1");
    VSFlexGrid1->setHint("Bitte suchen Sie oben oder wählen Sie links eine Gruppe.");
    auto* bereich = new QWidget;
    auto* liste = new QVBoxLayout(bereich);
    look::space(liste, false);
    liste->addWidget(Suche_aufbauen());
    liste->addWidget(VSFlexGrid1, 1);
    Blatt("Pic_Tabelle", bereich);

    Btree = named(new Tree, "Btree");
    auto* unten = new QWidget;
    auto* baum = new QVBoxLayout(unten);
    look::space(baum, false);
    baum->addWidget(Btree);
    Unten("Pic_Unten", unten, 0.4);

    Adressen_eigenschaft = new SidePane("Adressen_eigenschaft", this);
    Adressen_eigenschaft->setWindowTitle("Eigenschaft");
    rahmen_ = new FRM_NeueAdresse(false, Adressen_eigenschaft);
    Adressen_eigenschaft->addFrame(rahmen_);
}

QWidget* Adressen::Suche_aufbauen() {
    constexpr int Breite_Nummer = 90;
    auto* frm_suche = named(new QGroupBox("Suchkriterien"), "frm_suche");
    tx_kbn = named(new TextBox, "tx_kbn");
    tx_bez = named(new TextBox, "tx_bez");
    tx_ort = named(new TextBox, "tx_ort");
    tx_kbn->setFixedWidth(Breite_Nummer);
    tx_kbn->setToolTip("Kundennummer oder Signatur");
    tx_bez->setToolTip("Suchname, Name oder Straße");
    chk_volltext = named(new CheckBox("&Volltext"), "chk_volltext");
    chk_volltext->setToolTip("auch mitten im Namen suchen");
    chk_volltext->setChecked(true);
    cmd_suche = named(new QPushButton("&Suchen"), "cmd_suche", 0);
    cmd_Ruecksetzen = named(new QPushButton("&Rücks."), "cmd_suche", 2);

    auto* zeile = new QHBoxLayout(frm_suche);
    look::space(zeile);
    zeile->addWidget(new Label("ANr:"));
    zeile->addWidget(tx_kbn);
    zeile->addWidget(new Label("Bez.:"));
    zeile->addWidget(tx_bez, 3);
    zeile->addWidget(new Label("Ort:"));
    zeile->addWidget(tx_ort, 2);
    zeile->addWidget(chk_volltext);
    zeile->addWidget(cmd_suche);
    zeile->addWidget(cmd_Ruecksetzen);
    return frm_suche;
}
