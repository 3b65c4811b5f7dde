#include "platform/forms/FlowLayout.h"
#include "platform/forms/Look.h"
#include "selectoradmin/AST_Expert.h"
#include "selectoradmin/Zubehoerrahmen.h"

#include <QBoxLayout>

constexpr int Breite = 1240, Hoehe = 760;

void AST_Expert::aufbauen() {
    resize(Breite, Hoehe);
    setStatusteile({"Baum", "Anzahl"});
    teile_ = {new Wissensnavigation, new Wissenstabelle, new Antwortbereich,
              new AST_Expert_eigenschaft(this)};
    zubehoer_ = new Zubehoerrahmen;
    zubehoerpane_ = new SidePane("AST_Zubehör_eigenschaft", this);
    zubehoerpane_->setWindowTitle("Eigenschaft");
    zubehoerpane_->addFrame(zubehoer_);

    setBaumspalte(teile_.navigation);
    setBaumbreite(0.27);
    Kopf_aufbauen();
    Rand_aufbauen();
    Blatt("Pic_Tabelle", Inhalt());
    Unten("Pic_Unten", teile_.antworten, 0.42);
    // Tab leads from the tree to search and lists; commands have their letters.
    for (QWidget* leiste : {Frm_kopf, FRM_Right})
        for (PictureButton* knopf : leiste->findChildren<PictureButton*>())
            knopf->setFocusPolicy(Qt::NoFocus);
}

void AST_Expert::Kopf_aufbauen() {
    cmd1 = {
        nullptr,
        Knopf("cmd1", 1, "view-list-tree", "Ar&tikel", "Artikelauswahl nach Kategorie und Alphabet"),
        Knopf("cmd1", 2, "view-catalog", "Prei&sliste", "Artikelauswahl nach Gruppierung und Preisliste"),
        Knopf("cmd1", 3, "object-group", "Altern.-&Gr.", "Gruppen von Artikeln"),
        Knopf("cmd1", 4, "question", "&Merkmale", "Fragen und Antworten als Merkmale von Artikeln"),
    };
    Command1 = {
        Knopf("Command1", 0, "link", "&Zuordn.", "Zuordnung Artikel zu Ordnungskriterium"),
        Knopf("Command1", 1, "edit-delete", "&Löschen", "Zuordnung komplett löschen"),
        Knopf("Command1", 2, "list-remove", "&Entfern.", "Zuordnung der markierten Zeilen aufheben"),
        Knopf("Command1", 3, "object-group", "&v.Gruppe", "Gruppe, aus der das markierte Zubehör stammt"),
    };
    Export_ = Knopf("cmd6", 1, "document-export", "E&xport", "Auswahlwissen als XML-Datei speichern");
    Zubehoer_ = named(new PictureButton("package-x-generic", "Zubehör des gewählten Artikels"), "Command2");
    Zubehoer_->setText("Zube&hör");
    for (PictureButton* knopf : {Command1[0], Command1[2], Command1[3], Zubehoer_})
        look::keepPlace(knopf); // nothing moves when they come and go
    Chk_Test = named(new CheckBox("Test"), "Chk_Test");
    Chk_Test->setToolTip("Listen mit ihren Schlüsseln zeigen");

    auto* leiste = new FlowLayout(look::gap);
    kopf()->addLayout(leiste, 1);
    for (PictureButton* knopf : cmd1)
        if (knopf) {
            knopf->setStaysPressed(true);
            leiste->addWidget(knopf);
        }
    leiste->addSpacing(look::margin);
    for (PictureButton* knopf : Command1)
        leiste->addWidget(knopf);
    leiste->addSpacing(look::margin);
    leiste->addWidget(Zubehoer_);
    leiste->addWidget(Export_);
    kopf()->addWidget(Chk_Test);
}

void AST_Expert::Rand_aufbauen() {
    cmd2 = {
        nullptr,
        Knopf("cmd2", 1, "view-list-details", "Allgem.", "Alle selektierten Artikel"),
        Knopf("cmd2", 2, "dialog-ok", "A&uswahl", "ausgewählte Artikel"),
        Knopf("cmd2", 3, "dialog-cancel", "Auss&chl.", "ausgeschlossene Artikel"),
        Knopf("cmd2", 4, "view-pages-single", "Seiten", "Seiten der Preisliste statt der Artikel"),
    };
    cmd3 = {nullptr, Befehl(1, "question", "&Fragen"), Befehl(2, "link", "F.-&Bezug"),
            Befehl(3, "configure", "Art&ikel")};
    cmd3[1]->setToolTip("Einzelfragendarstellung zur Beantwortung einzelner Fragen");
    cmd3[2]->setToolTip("Anzeige aller relevanten Fragen und Antworten zum ausgewählten Artikel");
    cmd3[3]->setToolTip("Leistungen und Pakete, die andere Artikel ausschliessen");
    auto* rand = static_cast<QBoxLayout*>(FRM_Right->layout());
    for (size_t i = 1; i < cmd2.size(); ++i)
        rand->insertWidget(int(i) - 1, cmd2[i]);
    for (PictureButton* knopf : {cmd2[1], cmd2[2], cmd2[3], cmd2[4], cmd3[1], cmd3[2], cmd3[3]}) {
        knopf->setStaysPressed(true);
        knopf->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    }
}

QWidget* AST_Expert::Inhalt() {
    frm_suche = new Artikelsuche("Rabatt");
    frm_suche->setStufen(Artikelstufen() << std::pair("0 - Alle", QVariant()), {});
    cb_alternativgruppe = named(new ComboBox, "cb_alternativgruppe");
    cb_alternativgruppe->setToolTip("Nur Artikel dieser Gruppe");
    frm_suche->ergaenzen("Gruppe:", cb_alternativgruppe);

    auto* tabelle = new QWidget;
    auto* alles = new QVBoxLayout(tabelle);
    look::space(alles, false);
    alles->addWidget(frm_suche);
    alles->addWidget(teile_.tabelle, 1);
    return tabelle;
}
