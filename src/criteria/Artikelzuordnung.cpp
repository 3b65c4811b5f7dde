#include "criteria/Artikelzuordnung.h"

#include "articles/Artikelauswahl.h"
#include "criteria/Klassifizierung.h"
#include "database/Arbeitsdatenbank.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "shell/SQL_Text.h"

#include <QBoxLayout>
#include <QGroupBox>

static constexpr int Kreuzspalte = 1;

Artikelzuordnung::Artikelzuordnung()
    : Splitter(Qt::Horizontal), vtree(named(new Artikelauswahl, "vtree")),
      Listview_Artikel(named(new Grid, "Listview_Artikel")) {
    auto* bearbeitung = named(new QGroupBox("Bearbeitung Artikelstamm"), "frm_übnernahme");
    auto* knoepfe = new QHBoxLayout(bearbeitung);
    look::space(knoepfe);
    for (const auto& [an, icon, text, tipp] :
         {std::tuple(true, "checkbox", "Auswählen", "selektierte Einträge für Übernahme markieren"),
          {false, "edit-select-none", "Abwählen", "selektierte Einträge aus Übernahme ausschliessen"}}) {
        auto* knopf = named(new PictureButton(icon, tipp), "cmd3", an ? 0 : 1);
        knopf->setText(text);
        knoepfe->addWidget(knopf);
        on(knopf, &PictureButton::clicked, this, [this, an = an] { ankreuzen(an); });
    }
    knoepfe->addStretch();

    auto* rechts = new QWidget;
    auto* spalte = new QVBoxLayout(rechts);
    look::space(spalte, false);
    spalte->addWidget(bearbeitung);
    spalte->addWidget(Listview_Artikel, 1);
    addWidget(vtree);
    addWidget(rechts);
    setFractions({0.33, 0.67});

    on(vtree, &Tree::clicked, this, [this](const TreeNode& node, Qt::MouseButton knopf) {
        if (knopf == Qt::LeftButton)
            zeigen(node);
    });
    on(vtree, &Tree::moved, this, &Artikelzuordnung::zeigen);
    on(Listview_Artikel, &Grid::selectionMoved, this, &Artikelzuordnung::gelistet);
}

Artikelzuordnung::~Artikelzuordnung() = default;

void Artikelzuordnung::Laden_Zuordnungsbaum() {
    vtree->clear();
    vtree->alle_Wurzeln();
    Legende_anzeigen(vtree, vtree->Legende());
    vtree->select(arbeitsdatenbank.Stufe_SArtikel != 0 ? "G" : "L");
    zeigen(vtree->selected());
}

void Artikelzuordnung::zeigen(const TreeNode& node) {
    const Artikelknoten knoten = vtree->Knoten(node);
    const QString bedingung = Klassenbedingung(knoten);
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    const QString stand = "case when A.Stufe=" + SQL_Zahl(db.Stufe_Leistung)
                          + " then case when A.Fremd_artikel=1 then 'L' else 'L*' end when A.Stufe="
                          + SQL_Zahl(db.Stufe_Sonderleistung) + " then 'S' when A.Stufe="
                          + SQL_Zahl(db.Stufe_SArtikel) + " then 'GS' else 'A' end";
    cFeldliste felder = {
        {"Stand", stand, "ST", 850},
        {"Matchcode", "A.Matchcode", "Art.-Nr.", 1500},
        {.Feldname = "Kurztext",
         .SQLTerm = "A.Kurztext",
         .Header = "Bezeichnung",
         .width = 5000,
         .VarCol = true},
        cFeld::Versteckt("A_ID", "A.Artikel_id"),
    };
    if (knoten.art == Artikelknoten::Art::Rabattgruppe)
        felder << cFeld{"Rabatt", "A.Rabatt", "Rab.", 600};
    if (knoten.art == Artikelknoten::Art::Warengruppe)
        felder << cFeld{"Hauptwarengruppe", "A.Hauptwarengruppe", "HGR", 600}
               << cFeld{"Warengruppe", "A.Warengruppe", "WGR", 800};
    Artikel_ = std::make_unique<cl_flexgrid>(felder);
    Artikel_->fg_show(Listview_Artikel, "from Artikel as A where " + (bedingung.isEmpty() ? "1=0" : bedingung)
                                            + " order by A.Matchcode");
    {
        const Grid::Filling ankreuzbar(Listview_Artikel);
        for (int zeile = 1; zeile <= Listview_Artikel->rowCount(); ++zeile)
            Listview_Artikel->setTick(zeile, Kreuzspalte, false);
    }
    Q_EMIT gelistet();
}

void Artikelzuordnung::auffrischen() {
    zeigen(vtree->selected());
}

void Artikelzuordnung::ankreuzen(bool an) {
    const BusyPointer beschaeftigt;
    for (const int zeile : Listview_Artikel->selectedRows())
        Listview_Artikel->setTick(zeile, Kreuzspalte, an);
    Listview_Artikel->setSelectedRows({});
}

QList<qint64> Artikelzuordnung::angekreuzte() const {
    QList<qint64> ids;
    const int id = Listview_Artikel->column("A_ID");
    for (int zeile = 1; zeile <= Listview_Artikel->rowCount(); ++zeile)
        if (Listview_Artikel->isTicked(zeile, Kreuzspalte))
            ids << Listview_Artikel->text(zeile, id).toLongLong();
    return ids;
}
