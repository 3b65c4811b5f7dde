#include "selectoradmin/Zubehoerrahmen.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "selectoradmin/Wissenslisten.h"
#include "shell/SQL_Text.h"

#include <QBoxLayout>

namespace {

/// An article with its place and quantity as an accessory; with `als_Zubehoer` what belongs to the other
/// article, else what the other one belongs to.
Wissensliste Zubehoerliste(bool als_Zubehoer, const QString& bedingung) {
    const QString spalte = als_Zubehoer ? "ZA.Artikel_n_id" : "ZA.Artikel_id";
    cFeldliste felder = {
        cFeld::Versteckt("A_ID", "ZA.A_A_id"),
        cFeld::Versteckt("AA_ID", spalte),
        {.Feldname = "nn", .SQLTerm = "ZA.nn", .Header = "Lfd.", .EditFeldname = "Ast_Zubehör_A,A_ID,nn"},
        {.Feldname = "Anzahl",
         .SQLTerm = "ZA.Menge",
         .Header = "Menge",
         .Formatstring = "#,##0.00",
         .EditFeldname = "Ast_Zubehör_A,A_ID,Menge"},
        {.Feldname = "Matchcode", .SQLTerm = "A.Matchcode", .Header = "Art.-Nr.", .Readonly = true},
        {.Feldname = "Kurztext",
         .SQLTerm = "A.Kurztext",
         .Header = "Kurztext",
         .Readonly = true,
         .VarCol = true},
    };
    return {felder, "Ast_Zubehör_A as ZA left join Artikel as A on A.Artikel_id=" + spalte, bedingung,
            als_Zubehoer ? "ZA.nn,A.Matchcode" : "A.Matchcode"};
}

void fuellen(ComboBox* liste, const QString& sql, qint64 gewaehlt = 0) {
    const QSignalBlocker still(liste);
    liste->clear();
    for (Recordset zeilen(oDatenbank->cn, sql); zeilen.next();)
        liste->add(zeilen.fields().size() > 2 ? zeilen[1].text() + " - " + zeilen[2].text()
                                              : zeilen[1].text(),
                   zeilen[0].whole());
    if (liste->count() > 0 && !liste->chooseKey(gewaehlt))
        liste->choose(0);
}

} // namespace

Zubehoerrahmen::Zubehoerrahmen() {
    aufbauen();
    on(cb_alternativgruppe, &ComboBox::chosen, this, &Zubehoerrahmen::alle_AlternativArtikel);
    on(cb_AlternativArtikel, &ComboBox::chosen, this, [this] {
        Artikel_zeigen(cb_AlternativArtikel->key().toLongLong(), cb_AlternativArtikel->currentText());
    });
    on(cb_GruppenArtikel, &ComboBox::chosen, this, &Zubehoerrahmen::anderes_Zubehoer_zeigen);
    on(VSFlexGrid1, &Grid::currentMoved, this, [this](int zeile, int, int vorige) {
        if (zeile != vorige)
            unten_zeigen();
    });
    for (const Ansicht ansicht : {andere_Artikel, Zubehoer_der_anderen})
        on(cmd4[ansicht], &PictureButton::clicked, this, [this, ansicht] { setAnsicht(ansicht); });
    on(VSFlexGrid2, &Grid::taken, this, [this](int zeile) {
        const qint64 id = VSFlexGrid2->text(zeile, "AA_ID").toLongLong();
        if (cmd4[Zubehoer_der_anderen]->isChecked() || id == 0)
            return;
        setAnsicht(Zubehoer_der_anderen);
        cb_GruppenArtikel->chooseKey(id);
    });
}

void Zubehoerrahmen::aufbauen() {
    constexpr int Breite = 620, Hoehe = 560;
    named(this, "FRM_Expert")->setTitle("Zubehör");
    cb_alternativgruppe = named(new ComboBox, "cb_alternativgruppe");
    cb_AlternativArtikel = named(new ComboBox, "cb_AlternativArtikel");
    cb_GruppenArtikel = named(new ComboBox, "cb_GruppenArtikel");
    lb_Leistung = named(new Label, "lb_Leistung");
    lb_Leistung->setShortens(true);
    Label1 = named(new Label("außerdem im Zubehör von:"), "Label1");
    QFont fett = font();
    fett.setBold(true);
    lb_Leistung->setFont(fett);
    Label1->setFont(fett);
    VSFlexGrid1 = named(new Grid, "VSFlexGrid1");
    VSFlexGrid2 = named(new Grid, "VSFlexGrid2");
    cmd4 = {named(new PictureButton("view-list-details", "Welche anderen Artikel dieses Zubehör haben"),
                  "cmd4", 0),
            named(new PictureButton("view-list-tree", "Das ganze Zubehör eines dieser Artikel"), "cmd4", 1)};

    auto* mitte = new QHBoxLayout;
    look::space(mitte, false);
    mitte->addWidget(Label1);
    mitte->addWidget(cb_GruppenArtikel, 1);
    for (PictureButton* knopf : cmd4) {
        knopf->setStaysPressed(true);
        mitte->addWidget(knopf);
    }
    auto* gruppe = new QGridLayout;
    look::space(gruppe, false);
    gruppe->setColumnStretch(1, 1);
    gruppe->addWidget(new Label("Gruppe:"), 0, 0);
    gruppe->addWidget(cb_alternativgruppe, 0, 1);
    gruppe->addWidget(new Label("Artikel:"), 1, 0);
    gruppe->addWidget(cb_AlternativArtikel, 1, 1);
    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addLayout(gruppe);
    alles->addWidget(lb_Leistung);
    alles->addWidget(VSFlexGrid1, 1);
    alles->addLayout(mitte);
    alles->addWidget(VSFlexGrid2, 1);
    setMinimumSize(Breite, Hoehe);
}

void Zubehoerrahmen::zeigen(qint64 Artikel_id, const QString& Text) {
    Artikel_id_ = Artikel_id;
    fuellen(cb_alternativgruppe,
            "Select distinct G.Gruppe_id,G.Gruppenname from AST_Alternativgruppe_A as AA inner join "
            "AST_Alternativgruppe as G on G.Gruppe_id=AA.Gruppe_id where AA.Artikel_n_id="
                + SQL_Zahl(Artikel_id) + " order by G.Gruppenname");
    alle_AlternativArtikel();
    if (cb_AlternativArtikel->count() == 0)
        Artikel_zeigen(Artikel_id, Text);
}

/// The members of the chosen group; the current article if it is one of them.
void Zubehoerrahmen::alle_AlternativArtikel() {
    fuellen(
        cb_AlternativArtikel,
        "Select distinct A.Artikel_id,A.Matchcode,A.Kurztext from AST_Alternativgruppe_A as AA inner join "
        "Artikel as A on A.Artikel_id=AA.Artikel_n_id where AA.Gruppe_id="
            + SQL_Zahl(cb_alternativgruppe->key().toLongLong()) + " order by A.Matchcode",
        Artikel_id_);
    if (cb_AlternativArtikel->count() > 0)
        Artikel_zeigen(cb_AlternativArtikel->key().toLongLong(), cb_AlternativArtikel->currentText());
}

void Zubehoerrahmen::Artikel_zeigen(qint64 Artikel_id, const QString& Text) {
    const BusyPointer beschaeftigt;
    Artikel_id_ = Artikel_id;
    lb_Leistung->setText(Text);
    {
        const QSignalBlocker still(VSFlexGrid1);
        oben_ = Zubehoerliste(true, "ZA.Artikel_id=" + SQL_Zahl(Artikel_id)).zeigen(VSFlexGrid1);
        VSFlexGrid1->setCurrent(qMin(1, VSFlexGrid1->rowCount()));
    }
    setAnsicht(andere_Artikel);
}

void Zubehoerrahmen::setAnsicht(Ansicht ansicht) {
    for (const Ansicht eine : {andere_Artikel, Zubehoer_der_anderen})
        cmd4[eine]->setChecked(eine == ansicht);
    cb_GruppenArtikel->setVisible(ansicht == Zubehoer_der_anderen);
    unten_zeigen();
}

/// What the chosen accessory has to do with other articles.
void Zubehoerrahmen::unten_zeigen() {
    const qint64 zubehoer = VSFlexGrid1->text(VSFlexGrid1->currentRow(), "AA_ID").toLongLong();
    const QString andere =
        "ZA.Artikel_n_id=" + SQL_Zahl(zubehoer) + " and ZA.Artikel_id<>" + SQL_Zahl(Artikel_id_);
    if (cb_GruppenArtikel->isHidden()) {
        unten_ = Zubehoerliste(false, andere).zeigen(VSFlexGrid2);
        return;
    }
    fuellen(cb_GruppenArtikel,
            "Select distinct A.Artikel_id,A.Matchcode,A.Kurztext from Ast_Zubehör_A as ZA inner join Artikel "
            "as A on A.Artikel_id=ZA.Artikel_id where "
                + andere + " order by A.Matchcode");
    anderes_Zubehoer_zeigen();
}

void Zubehoerrahmen::anderes_Zubehoer_zeigen() {
    unten_ = Zubehoerliste(true, "ZA.Artikel_id=" + SQL_Zahl(cb_GruppenArtikel->key().toLongLong()))
                 .zeigen(VSFlexGrid2);
}
