#include "evaluation/FRM_Auswertung.h"

#include "articles/Artikelauswahl.h"
#include "database/Lesen.h"
#include "evaluation/Ausgaberahmen.h"
#include "evaluation/Wahlfilter.h"
#include "exchange/Excel.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Twips.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"
#include "tableprint/Tab_VSPreview.h"

namespace {

// Roots that only this window has.
constexpr char Sonstige[] = "Sonstige_root", Mitarbeiter[] = "E", ohne_Lieferant[] = "root_Platzhalter",
               Bestellgruppen[] = "root_Lager", Lieferanten[] = "root_lieferanten";

constexpr char Lieferantenliste[] =
    "Select Firma,Lieferant from ast_Lieferant where Lieferant>0 order by Firma";

QList<std::pair<QString, QVariant>> Wahl_lesen(const QString& sql) {
    QList<std::pair<QString, QVariant>> wahl;
    for (Recordset zeile(oDatenbank->cn, sql); zeile.next();)
        wahl << std::pair(zeile[0].text(), QVariant(zeile[1].text()));
    return wahl;
}

/// A node for each row of a query: its text and what it stands for.
QList<TreeNode> Zweig(const TreeNode& node, const QString& sql) {
    QList<TreeNode> zweig;
    for (const auto& [text, wofuer] : Wahl_lesen(sql))
        zweig << TreeNode{.key = node.key + "." + wofuer.toString(), .text = text, .tag = wofuer.toString()};
    return zweig;
}

} // namespace

FRM_Auswertung::FRM_Auswertung() : Modulfenster("FRM_Auswertung", "Auswertung") {
    aufbauen();
    Fensterposition_laden(*this, FM_Name);
    const QDate heute = text::today().date();
    DTPicker1[0]->setValue(text::dateTime(heute.year(), 1, 1));
    DTPicker1[1]->setToday();
    Frm_Kunde->setWahl(Wahl_lesen("Select Suchname,Mitarbeiter_id from Mitarbeiter order by Suchname"));
    Frm_Lieferant->setWahl(Wahl_lesen(Lieferantenliste));
    Frm_Vorgangsart->setWahl(Wahl_lesen("Select Vorgangsart,Vorgangsart as Art from Vorgangsart where "
                                        "Vorgangsart<>'' order by Vorgangsart"));

    tree_left->setLoader(Mitarbeiter, [](const TreeNode& node) {
        return Zweig(node,
                     "Select Suchname,Mitarbeiter_id from Mitarbeiter where not Konto_Provision is Null "
                     "order by Suchname");
    });
    tree_left->setLoader(Bestellgruppen, [](const TreeNode& node) {
        return Zweig(node, "Select distinct Lagergruppe,Lagergruppe as Gruppe from ast_Datanorm where "
                           "Lagergruppe<>'' order by Lagergruppe");
    });
    tree_left->setLoader(Lieferanten, [](const TreeNode& node) { return Zweig(node, Lieferantenliste); });
    on(tree_left, &Tree::chosen, this, &FRM_Auswertung::Knoten_waehlen);
    on(tree_left, &Tree::taken, this, [this](const TreeNode& node) {
        if (!node.openable) // else it was opened or closed
            Knoten_waehlen(node);
    });
    for (const Art art : {Verkauf, Umsatz, Einkauf})
        on(CMD_Tree[art], &PictureButton::clicked, this, [this, art] { waehlen(art); });
    for (const int nach : {1, 2, 3})
        on(cmd2[size_t(nach)], &PictureButton::clicked, this, [this, nach] {
            for (const int i : {1, 2, 3})
                cmd2[size_t(i)]->setChecked(i == nach);
            erneut_auswerten();
        });
    for (const Wahlfilter* filter : {Frm_Kunde, Frm_Lieferant, Frm_Vorgangsart})
        on(filter, &Wahlfilter::geaendert, this, &FRM_Auswertung::erneut_auswerten);
    for (const DateBox* tag : DTPicker1)
        on(tag, &DateBox::changed, this, &FRM_Auswertung::erneut_auswerten);

    const auto zeigen = [this](auto* rahmen, const PictureButton* unter) {
        Pic_rand->show(rahmen, unter->mapTo(this, unter->rect().bottomLeft()));
        rahmen->Laden(!fgrid2->isHidden());
        rahmen->setFocus();
    };
    on(cmd1_Excel, &PictureButton::clicked, this, [=, this] { zeigen(Frm_excel_, cmd1_Excel); });
    on(cmd1_Drucken, &PictureButton::clicked, this, [=, this] { zeigen(Frm_druck_, cmd1_Drucken); });
    on(Frm_excel_, &Excelrahmen::Speichern, this, [this](bool Zusammenfassung, const QString& datei) {
        auffrischen();
        if (Export_Excel(Zusammenfassung ? *fgrid2 : *fgrid, datei))
            Pic_rand->hide();
    });
    on(Frm_druck_, &Listendruck::Drucken, this, &FRM_Auswertung::Drucken);

    cmd2[Auswertungsfilter::nach_Auftrag]->setChecked(true);
    waehlen(Umsatz);
    tree_left->setFocus();
}

FRM_Auswertung::~FRM_Auswertung() {
    for (const auto& fenster : std::as_const(vorschau_))
        if (fenster)
            fenster->unload();
}

void FRM_Auswertung::waehlen(Art art) {
    art_ = art;
    knoten_ = {};
    Frm_tabelle->hide();
    hinweis_->show();
    fgrid_summe->hide();
    Pic_rand->hide();
    for (const Art einer : {Verkauf, Umsatz, Einkauf})
        CMD_Tree[einer]->setChecked(einer == art);
    Frm_Kunde->setVisible(art == Verkauf);
    Frm_Vorgangsart->setVisible(art == Umsatz);
    Frm_Lieferant->setVisible(art == Einkauf);
    for (const int i : {1, 2, 3}) // material is what orders needed
        cmd2[size_t(i)]->setVisible(art != Einkauf);

    tree_left->clear();
    const auto eigene = [this](const char* key, const char* text, bool openable = true) {
        tree_left->add(Hauptknoten({.key = key, .text = text, .openable = openable}));
    };
    switch (art) {
    case Verkauf:
        lb_tree_left->setText("Artikelstamm");
        for (const auto& [key, text] :
             {std::pair("V", "Preisliste"), {"L", "Leistungen"}, {"S", "Sonderleistungen"}})
            tree_left->Wurzel({.key = key, .text = text});
        return eigene(Sonstige, "Sonstige", false);
    case Umsatz:
        lb_tree_left->setText("Verkauf");
        eigene(Mitarbeiter, "Verkäufer");
        return tree_left->setOpen(Mitarbeiter, true);
    case Einkauf:
        lb_tree_left->setText("Einkauf");
        eigene(ohne_Lieferant, "Artikel (ohne Lieferant)", false);
        eigene(Bestellgruppen, "Artikel (Bestellgruppen)");
        return eigene(Lieferanten, "Artikel (Einkauf)");
    }
}

void FRM_Auswertung::Knoten_waehlen(const TreeNode& node) {
    knoten_ = node;
    artikel_.reset();
    if (art_ == Verkauf && node.key != Sonstige) {
        artikel_ = tree_left->Knoten(node);
        artikel_->bestand = Artikelknoten::alle; // what is discontinued now was sold, too
    }
    const QString wurzel = tree_left->node(node.root).text;
    StatusBar1->setText("Knoten", wurzel == node.text ? wurzel : wurzel + " (" + node.text + ")");
    auswerten();
}

Auswertungsfilter FRM_Auswertung::Filter() const {
    Auswertungsfilter filter{.von = DTPicker1[0]->value(), .bis = DTPicker1[1]->value()};
    for (const auto nach : {Auswertungsfilter::nach_Angebot, Auswertungsfilter::nach_Rechnung})
        if (cmd2[nach]->isChecked())
            filter.nach = nach;
    if (art_ == Verkauf)
        filter.Vertreter_id = Frm_Kunde->key().toLongLong();
    else if (art_ == Umsatz)
        filter.Vorgangsart = Frm_Vorgangsart->key().toString();
    else
        filter.Lieferant = Frm_Lieferant->key().toInt();
    return filter;
}

/// And what to write above it.
Auswertung FRM_Auswertung::Auswertung_zum_Knoten(const Auswertungsfilter& filter, QString& titel) const {
    const QString wurzel = tree_left->node(knoten_.root).text, zeitraum = filter.Zeitraum();
    const bool ganz = knoten_.key == knoten_.root;
    switch (art_) {
    case Verkauf:
        titel = knoten_.root == "V" ? "Nach " + wurzel + (ganz ? QString() : " (" + knoten_.text + ")")
                : !artikel_         ? wurzel
                : ganz              ? "Alle " + wurzel
                                    : wurzel + " (" + knoten_.text + "%)";
        titel += zeitraum + " - Verkäufer: " + Frm_Kunde->text();
        return Verkauf_auswerten(artikel_, filter);
    case Umsatz:
        titel = "Umsätze " + (ganz ? "alle Verkäufer" : knoten_.text) + zeitraum;
        if (!filter.Vorgangsart.isEmpty())
            titel += " - Vorgangsart: " + filter.Vorgangsart;
        return Umsatz_auswerten(knoten_.tag.toLongLong(), filter);
    case Einkauf:
        break;
    }
    titel = "Alle Artikel" + zeitraum;
    if (knoten_.root == ohne_Lieferant)
        return Einkauf_auswerten({Einkaufsauswahl::ohne_Lieferant}, filter);
    if (filter.Lieferant != 0)
        titel += " - Lieferant: " + Frm_Lieferant->text();
    if (knoten_.root == Bestellgruppen) {
        if (!ganz)
            titel += " - Bestellgruppe: " + knoten_.text;
        return Einkauf_auswerten({Einkaufsauswahl::Bestellgruppen, knoten_.tag}, filter);
    }
    if (!ganz)
        titel = "Alle Artikel(Einkauf)" + zeitraum + " - Lieferant: " + knoten_.text;
    return Einkauf_auswerten({Einkaufsauswahl::Lieferanten, {}, knoten_.tag.toInt()}, filter);
}

void FRM_Auswertung::auswerten() {
    const BusyPointer beschaeftigt;
    const LongCommand geduld(oDatenbank->cn);
    Pic_rand->hide();
    QString titel;
    const Auswertung auswertung = Auswertung_zum_Knoten(Filter(), titel);
    const auto zeigen = [](std::unique_ptr<cl_flexgrid>& liste, const cFeldliste& felder, Grid* grid,
                           const QString& sql) {
        liste = std::make_unique<cl_flexgrid>(felder);
        liste->fg_show(grid, sql);
        grid->show();
    };
    zeigen(Liste_, auswertung.Liste, fgrid, auswertung.Quelle + auswertung.Ordnung);
    fgrid->scrollToTop();
    fgrid2->hide();
    Zusammenfassung_.reset();
    showLateStep("Die Vorgänge werden ausgewertet ...");
    if (!auswertung.Zusammenfassung.isEmpty()) {
        zeigen(Zusammenfassung_, auswertung.Zusammenfassung, fgrid2, auswertung.Zusammenfassung_SQL());
        fgrid2->setBold(-1, 2, true);
    }
    zeigen(Summen_, auswertung.Summen, fgrid_summe, auswertung.Quelle);
    double breite = 0;
    for (const GridColumn& spalte : fgrid_summe->columns())
        breite += spalte.width;
    fgrid_summe->setFixedSize(toPixels(breite) + 2,
                              toPixels(fgrid_summe->rowHeight(0) + fgrid_summe->rowHeight(1)) + 2);
    Frm_tabelle->setTitle(titel);
    hinweis_->hide();
    Frm_tabelle->show();
    cmd1_Excel->show();
    cmd1_Drucken->show();
}

void FRM_Auswertung::erneut_auswerten() {
    if (knoten_)
        auswerten();
}

void FRM_Auswertung::auffrischen() {
    const BusyPointer beschaeftigt;
    const LongCommand geduld(oDatenbank->cn);
    showLateStep("Die Vorgänge werden ausgewertet ...");
    for (cl_flexgrid* liste : {Liste_.get(), Zusammenfassung_.get(), Summen_.get()})
        if (liste)
            liste->fg_refresh();
}

void FRM_Auswertung::Drucken(bool liste, bool Zusammenfassung, bool vorschau) {
    if (!liste && !Zusammenfassung)
        return say("Bitte Druckausgabe angeben !\rKreuzen Sie oben an, was gedruckt werden soll.");
    auffrischen();
    QStringList summen;
    for (const char* spalte : {"S1", "S3"})
        summen << Summen_->felder[spalte].Header + ": " + fgrid_summe->shown(1, spalte);
    for (cl_flexgrid* eine :
         {liste ? Liste_.get() : nullptr, Zusammenfassung ? Zusammenfassung_.get() : nullptr})
        if (eine) {
            auto* fenster = new Tab_VSPreview(vorschau);
            vorschau_ << fenster;
            fenster->Drucken_Tabelle(*eine, Frm_tabelle->title() + "\r" + summen.join(", "));
        }
    Pic_rand->hide();
}
