#include "planning/Planungsquellen.h"

#include "articles/Artikelauswahl.h"
#include "articles/Artikelzug.h"
#include "articles/Datanorm.h"
#include "articles/Datanorm_eigenschaft.h"
#include "database/Lesen.h"
#include "gridframe/cl_flexgrid.h"
#include "shell/SQL_Text.h"

static constexpr char Bestellgruppen[] = "root_Lager";

Planungsquellen::Planungsquellen()
    : Splitter(Qt::Vertical), vtree(named(new Artikelauswahl, "vtree")),
      Grid_Artikel(named(new Grid, "Grid_Artikel")) {
    addWidget(vtree);
    addWidget(Grid_Artikel);
    setFractions({0.55, 0.45});

    for (const auto& [key, text] : {std::pair("L", "Leistungen"),
                                    {"S", "Sonderleistungen"},
                                    {"X", "Platzhalter"},
                                    {"DL", "Liefersortimente"}})
        vtree->Wurzel({.key = key, .text = text});
    vtree->add(Hauptknoten({.key = Bestellgruppen, .text = "Artikel (Bestellgruppen)", .openable = true}));
    vtree->setLoader(Bestellgruppen, [](const TreeNode&) {
        QList<TreeNode> gruppen;
        for (const QString& gruppe : Texte_lesen(
                 oDatenbank->cn, "Select distinct Lagergruppe from ast_Datanorm where Lagergruppe<>'' "
                                 "order by Lagergruppe"))
            gruppen << TreeNode{.key = Bestellgruppen + gruppe, .text = gruppe};
        return gruppen;
    });
    on(vtree, &Tree::clicked, this,
       [this](const TreeNode&, Qt::MouseButton knopf) { geklickt_ = knopf == Qt::LeftButton; });
    on(vtree, &Tree::moved, this, [this] { geklickt_ = false; });
    on(vtree, &Tree::chosen, this, [this](const TreeNode& node) {
        zeigen(node);
        if (geklickt_)
            Sortiment_zeigen(node);
    });
    on(vtree, &Tree::taken, this, [this](const TreeNode& node) {
        zeigen(node);
        Sortiment_zeigen(node);
    });

    Grid_Artikel->setDragText([this] { return Artikelzug(gewaehlte()).Text(); });
    on(Grid_Artikel, &Grid::taken, this, &Planungsquellen::aufnehmen);
    zeigen({});
}

Planungsquellen::~Planungsquellen() = default;

void Planungsquellen::zeigen(const TreeNode& node) {
    Artikelknoten knoten = vtree->Knoten(node);
    knoten.bestand = Artikelknoten::in_Gebrauch;
    QString bedingung;
    if (node.parent == Bestellgruppen)
        bedingung = "A.Artikel_id in (Select Artikel_id from ast_Datanorm where Lagergruppe="
                    + SQL_Text(node.text) + ") and (A.Auslauf_Artikel is Null or A.Auslauf_Artikel=0)";
    else if (!knoten.Anfang.isEmpty())
        bedingung = knoten.Artikelbedingung();
    Artikel_ = std::make_unique<cl_flexgrid>(cFeldliste{
        {"Matchcode", "A.Matchcode", "Art.-Nr.", 1350},
        {"Kurztext", "A.Kurztext", "Bezeichnung", 2700},
        {"Einheit", "A.Einheit", "ME", 500},
        {"EK_Manuell", "A.EK_Manuell", "EK/ME", 830, "#,##0.00", 100},
        cFeld::Versteckt("A_ID", "A.Artikel_id"),
    });
    Artikel_->fg_show(Grid_Artikel, "from Artikel as A where " + (bedingung.isEmpty() ? "1=0" : bedingung)
                                        + " order by A.Matchcode");
    if (Grid_Artikel->rowCount() > 0)
        Grid_Artikel->fitColumns();
}

void Planungsquellen::Sortiment_zeigen(const TreeNode& node) {
    const Artikelknoten knoten = vtree->Knoten(node);
    const int lieferant = knoten.Lieferant.value_or(0);
    if (knoten.art != Artikelknoten::Art::Lieferant || lieferant == 0
        || DN_Datenbank_oeffnen(lieferant) != Sortiment::Offen)
        return;
    if (!oDNForm) {
        oDNForm = new Datanorm_eigenschaft(window());
        on(oDNForm.data(), &Datanorm_eigenschaft::aufgenommen, this, &Planungsquellen::aufgenommen);
    }
    oDNForm->Sortiment_zeigen(lieferant, node.text);
}

void Planungsquellen::Suche_schliessen() {
    if (oDNForm)
        oDNForm->hide();
}

QList<qint64> Planungsquellen::gewaehlte() const {
    return Artikel_->Ids("A_ID");
}

void Planungsquellen::aufnehmen() {
    const QList<qint64> ids = gewaehlte();
    if (ids.isEmpty())
        return;
    Q_EMIT aufgenommen(ids);
    if (QGuiApplication::mouseButtons() == Qt::NoButton) // by Enter: the arrow keys lead on to the next one
        Grid_Artikel->setFocus();
}
