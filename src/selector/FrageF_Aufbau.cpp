#include "platform/forms/Look.h"
#include "platform/richtext/RichTextBox.h"
#include "positionpanel/FRM_AngebotsForm.h"
#include "selector/FrageF.h"
#include "selector/Fragenbaum.h"
#include "selector/Zubehoerbaum.h"

#include <QBoxLayout>
#include <QMenuBar>
#include <QStackedWidget>

constexpr double Baumbreite = 0.37, Listenhoehe = 0.56;

void FrageF::aufbauen() {
    setWindowTitle("Fragemodus");
    resize(1160, 760);
    Menue_anlegen();

    for (const auto& [bild, text, tip] :
         {std::tuple("view-list-tree", "&Preisliste", "Preisliste mit den passenden Seiten"),
          {"package-x-generic", "&Zubehör", "Anzeige Zubehör für Angebotspositionen"},
          {"edit-undo", "&Reset", "Alle Antworten zurücknehmen"}}) {
        PictureButton* knopf = Knopf("CMD_Tree", int(CMD_Tree.size()), bild, text, tip);
        knopf->setStaysPressed(CMD_Tree.size() != Reset);
        kopf()->addWidget(knopf);
        CMD_Tree << knopf;
    }
    Command2 = named(new QPushButton("&Los"), "Command2");
    Command2->setToolTip("Passende Seiten und Artikel suchen");
    kopf()->addSpacing(2 * look::margin);
    kopf()->addWidget(Command2);
    if (!Zubehörmodus)
        kopf()->addWidget(
            hintLabel("Antworten wählen Sie mit einem Doppelklick, Ja oder Nein mit der rechten Maustaste."));
    kopf()->addStretch();

    baum_ = named(new Artikelauswahl, "TreeL");
    for (const auto& [name, bild] : {std::pair("ArtikelOn", "package-x-generic"),
                                     {"ArtikelOff", "dialog-cancel"},
                                     {"ArtikelOhne", "view-barcode"}})
        baum_->addPicture(name, look::icon(bild));
    setBaumspalte(baum_);
    setBaumbreite(Baumbreite);
    setInhalt_sichtbar(!Zubehörmodus);
    if (!Zubehörmodus) {
        Tree_Fragen = named(new Fragenbaum, "Tree_Fragen");
        Blatt("Tree_Fragen", Tree_Fragen);
    }
    Unten("Artikelbereich", Artikelbereich(), Listenhoehe);
    Frm_kopf->setVisible(!Zubehörmodus);
}

QWidget* FrageF::Artikelbereich() {
    Artikel_Grid = named(new Grid, "Artikel_Grid");
    Artikel_Grid->setSelecting(Grid::Selecting::Row);
    Tree_zubehoer = named(new Zubehoerbaum, "Tree_zubehör");
    liste_ = new QStackedWidget;
    liste_->addWidget(Artikel_Grid);
    liste_->addWidget(Tree_zubehoer);

    FRM_AngebotsForm_ = new FRM_AngebotsForm(nullptr, false);
    findControl(FRM_AngebotsForm_, "RichTextBoxP")->setMinimumSize(200, 80); // shares its room with the list
    on(FRM_AngebotsForm_, &FRM_AngebotsForm::Aufnehmen, this,
       [this] { Aufnahme(gezeigter_Artikel_, false); });

    auto* bereich = new Splitter(Qt::Horizontal);
    bereich->addWidget(liste_);
    bereich->addWidget(FRM_AngebotsForm_);
    bereich->setFractions({0.5, 0.5});
    return bereich;
}

void FrageF::Menue_anlegen() {
    auto* leiste = new QMenuBar;
    auto* menue = named(leiste->addMenu("&Ansicht"), "mnu_main(4)");
    const auto eintrag = [&](int index, const char* text, bool schalter) {
        QAction* neu = menue->addAction(text);
        neu->setObjectName(QString("mnu_ansicht(%1)").arg(index));
        neu->setCheckable(schalter);
        return neu;
    };
    Details_anzeigen = eintrag(3, "&Details anzeigen", true);
    Details_anzeigen->setChecked(!Zubehörmodus);
    on(Details_anzeigen, &QAction::toggled, this, &FrageF::Anzeigen_Positionsbereich);
    Ausgeschlossene_anzeigen = eintrag(4, "&ausgeschl. Pos. anzeigen", true);
    menue->addSeparator();
    on(eintrag(10, "&Reset", false), &QAction::triggered, this, [this] { umschalten(Reset); });
    leiste->setHidden(Zubehörmodus); // all of it is about the price list
    layout()->setMenuBar(leiste);
}
