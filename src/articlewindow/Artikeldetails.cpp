#include "articlewindow/Artikeldetails.h"

#include "articles/Artikelpreise.h"
#include "articles/Artikelzug.h"
#include "articles/Bestandteile.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Panes.h"
#include "shell/SQL_Text.h"

#include <QBoxLayout>
#include <QTimer>

/// How parts come into what is shown, and out of it.
static QString Teilehinweis(qint64 Behaelter) {
    Recordset artikel(oDatenbank->cn,
                      "Select Matchcode from Artikel where Artikel_id=" + SQL_Zahl(Behaelter));
    if (!artikel.next())
        return "Öffnen Sie links eine Leistung oder ein Paket mit einem Doppelklick.\nFür die markierte "
               "Leistung schalten Sie „Hinterleg.“ aus und wieder ein.";
    const bool einzeln =
        SQL_Anzahl(oDatenbank->cn, "Artikel",
                   "Artikel_id=" + SQL_Zahl(Behaelter) + " and " + SQL_einzeln_verkauft("Artikel.Artikel_id"))
        > 0;
    return "Was Sie aus der Liste oben hierher ziehen, wird Teil von „" + artikel[0].text()
           + "“. Entf auf der „A.-Nr.“ entfernt Teile."
           + (einzeln ? "\nIm Angebot nimmt ein Doppelklick sie einzeln auf, weil eine Leistung dabei ist."
                      : "");
}

Artikeldetails::Artikeldetails(const std::function<DraggedText()>& Markierte)
    : baum_(new Hinterlegungsbaum(Markierte)), text_(new Textblatt),
      Preishinweis_(
          hintLabel("Den Listenpreis passt „Berechn.“ an, wenn unter „Preise“ „VK autom.“ auf „ja“ steht.")) {
    VSFlexGrid3 = named(new Grid, "VSFlexGrid3");
    Preishinweis_->setWordWrap(true);
    links_ = new QWidget;
    auto* spalte = new QVBoxLayout(links_);
    look::space(spalte, false);
    spalte->addWidget(baum_, 1);
    spalte->addWidget(Preishinweis_); // not below the list: it comes while quantities are typed there
    auto* teiler = new Splitter(Qt::Horizontal);
    teiler->addWidget(links_);
    teiler->addWidget(VSFlexGrid3);
    teiler->setFractions({0.35, 0.65});
    liste_ = teiler;
    auto* alles = new QVBoxLayout(this);
    look::space(alles, false);
    alles->addWidget(liste_);
    alles->addWidget(text_);

    VSFlexGrid3->setDrops(
        [this](int, const DraggedText& text) { return Behaelter() != 0 && Artikelzug(text); });
    on(VSFlexGrid3, &Grid::dropped, this, [this](int, const DraggedText& text) { baum_->aufnehmen(text); });
    on(VSFlexGrid3, &Grid::keyPressed, this, [this](QKeyEvent* event) {
        // Where something can be typed, it comes before that by habit.
        if (event->key() == Qt::Key_Delete && Behaelter() != 0
            && !VSFlexGrid3->isEditable(VSFlexGrid3->currentRow(), VSFlexGrid3->currentColumn())) {
            event->accept();
            baum_->entfernen(tabelle_->Ids("AA_ID"));
        }
    });
    on(baum_, &Hinterlegungsbaum::gewechselt, this, &Artikeldetails::Teile_zeigen);
    on(baum_, &Hinterlegungsbaum::Teil_gewaehlt, this, [this](qint64 AA_ID) {
        if (const int zeile = tabelle_ ? tabelle_->Zeile_von("AA_ID", QString::number(AA_ID)) : 0; zeile > 0)
            VSFlexGrid3->setCurrent(zeile);
    });
    on(baum_, &Hinterlegungsbaum::Teil_abgelegt, this, [this](qint64 AA_ID) { // its quantity is typed next
        VSFlexGrid3->setCurrent(tabelle_->Zeile_von("AA_ID", QString::number(AA_ID)),
                                VSFlexGrid3->column("Menge"));
        VSFlexGrid3->setFocus();
    });
}

void Artikeldetails::zeigen(Ansicht ansicht, qint64 Artikel_id) {
    text_->speichern();
    ansicht_ = ansicht;
    text_->setVisible(ansicht == Text);
    liste_->setVisible(ansicht != Text);
    links_->setVisible(ansicht == Hinterlegung);
    if (ansicht == Hinterlegung) {
        Recordset artikel(oDatenbank->cn,
                          "Select Stufe from Artikel where Artikel_id=" + SQL_Zahl(Artikel_id));
        const bool behaelter = artikel.next() && artikel[0].wholeOr(0) != arbeitsdatenbank.Stufe_Artikel;
        baum_->zeigen(behaelter ? Artikel_id : 0);
    }
    folgen(Artikel_id);
}

void Artikeldetails::folgen(qint64 Artikel_id) {
    if (ansicht_ == Text)
        text_->zeigen(Artikel_id);
    else if (ansicht_ == Verwendung)
        Verwendung_zeigen(Artikel_id);
}

void Artikeldetails::auffrischen() {
    if (ansicht_ == Hinterlegung)
        baum_->zeigen(baum_->Behaelter());
    else if (tabelle_ && VSFlexGrid3->rowCount() > 0)
        tabelle_->fg_refresh();
}

void Artikeldetails::Text_tippen(QKeyEvent* taste) {
    text_->setFocus();
    QCoreApplication::sendEvent(text_->focusProxy(), taste);
}

void Artikeldetails::Teile_zeigen() {
    const QString gewaehlter = tabelle_ ? tabelle_->cGridSpalteText("AA_ID") : QString();
    const int spalte = VSFlexGrid3->currentColumn();
    auto teile = Bestandteile_bearbeiten(VSFlexGrid3, baum_->Behaelter());
    on(teile.get(), &cGridTabelle::DataModified, this, [this](int, int Col) {
        Preis_vergleichen();
        // A new place changes the order.
        if (Col == VSFlexGrid3->column("nn"))
            QTimer::singleShot(0, baum_, [this] {
                guarded([this] { auffrischen(); });
                ignoreSecondClick(); // another part may lie there now
            });
    });
    tabelle_ = std::move(teile);
    if (baum_->Behaelter() == 0)
        VSFlexGrid3->clearRows(); // no sum of nothing
    VSFlexGrid3->setHint(Teilehinweis(baum_->Behaelter()), true);
    Preis_vergleichen();
    if (const int zeile = tabelle_->Zeile_von("AA_ID", gewaehlter); zeile > 0)
        VSFlexGrid3->setCurrent(zeile, spalte);
}

void Artikeldetails::Preis_vergleichen() {
    Preishinweis_->setVisible(
        SQL_Anzahl(oDatenbank->cn, "Artikel",
                   "Artikel_id=" + SQL_Zahl(baum_->Behaelter()) + " and" + Teile_geaendert())
        > 0);
}

void Artikeldetails::Verwendung_zeigen(qint64 Artikel_id) {
    const QString id = SQL_Zahl(Artikel_id);
    cFeldliste felder = {
        {.Feldname = "Art", .SQLTerm = "'Hinterlegung'", .width = 1500, .Unionterme = {"'Preisliste'"}},
        {.Feldname = "Nummer", .SQLTerm = "A.Matchcode", .width = 2000, .Unionterme = {"S.Register"}},
        {.Feldname = "Bezeichnung",
         .SQLTerm = "A.Kurztext",
         .width = 6000,
         .VarCol = true,
         .Unionterme = {"S.Nametext"}},
        {.Feldname = "Menge", .SQLTerm = "AA.Menge", .Formatstring = "#,##0.00", .Unionterme = {"Null"}},
    };
    for (cFeld& feld : felder)
        feld.Readonly = true;
    tabelle_ = std::make_unique<cGridTabelle>(felder);
    tabelle_->cShowGrid(VSFlexGrid3,
                        "Ast_A_A as AA inner join Artikel as A on A.Artikel_id=AA.Artikel_id where "
                        "AA.Artikel_n_id="
                            + id
                            + " union all from adp_S_Item as SI inner join adp_Struktur as S on "
                              "S.Struktur_ID=SI.Struktur_ID where SI.Item_ID="
                            + id,
                        {}, "1,2");
    VSFlexGrid3->setHint(Artikel_id == 0 ? "Bitte wählen Sie oben einen Artikel."
                         : tabelle_->grid()
                             ? "Der Artikel steht in keiner Leistung, keinem Paket und auf keiner Seite der "
                               "Preisliste."
                             : ""); // unknown
}
