#include "articles/Artikelauswahl.h"
#include "evaluation/Ausgaberahmen.h"
#include "evaluation/FRM_Auswertung.h"
#include "evaluation/Wahlfilter.h"
#include "platform/forms/Look.h"
#include "platform/grid/Grid.h"

#include <QBoxLayout>

void FRM_Auswertung::aufbauen() {
    constexpr int Breite = 1160, Hoehe = 740;
    setWindowTitle("Auswertung");
    resize(Breite, Hoehe);
    setStatusteile({"Knoten"});

    tree_left = named(new Artikelauswahl, "tree_left");
    delete Baumspalte()->replaceWidget(TreeL, tree_left);
    delete std::exchange(TreeL, nullptr);

    const auto knopf = [this](const char* name, int index, const char* bild, const char* text,
                              const char* tip, bool bleibt = true) {
        PictureButton* neu = Knopf(name, index, bild, text, tip);
        neu->setStaysPressed(bleibt);
        kopf()->addWidget(neu);
        return neu;
    };
    CMD_Tree[Verkauf] =
        knopf("CMD_Tree", Verkauf, "view-barcode", "&Artikel", "Welche Artikel verkauft wurden");
    CMD_Tree[Umsatz] =
        knopf("CMD_Tree", Umsatz, "x-office-contact", "&Verkauf", "Wer welche Umsätze gemacht hat");
    CMD_Tree[Einkauf] =
        knopf("CMD_Tree", Einkauf, "package-x-generic", "&Einkauf", "Was gelieferte Artikel gekostet haben");
    kopf()->addSpacing(2 * look::margin);
    using F = Auswertungsfilter;
    cmd2[F::nach_Angebot] =
        knopf("cmd2", F::nach_Angebot, "document-edit", "n.A&N", "Auswertung erfolgt nach Angebotsdatum");
    cmd2[F::nach_Auftrag] =
        knopf("cmd2", F::nach_Auftrag, "dialog-ok-apply", "n.A&B", "Auswertung erfolgt nach Auftragsdatum");
    cmd2[F::nach_Rechnung] = knopf("cmd2", F::nach_Rechnung, "view-financial-list", "n.&Re.",
                                   "Auswertung erfolgt nach Rechnungslegung");
    look::keepPlace(cmd2[F::nach_Angebot]);
    kopf()->addSpacing(2 * look::margin);
    cmd1_Excel = knopf("cmd1", 3, "x-office-spreadsheet", "E&xcel", "Export in Excel-Tabelle", false);
    cmd1_Drucken = knopf("cmd1", 4, "document-print", "&Drucken", "Ausgabe Drucker", false);
    cmd1_Excel->hide(); // until there is something to put out
    cmd1_Drucken->hide();
    kopf()->addStretch();

    auto* arbeit = new QWidget;
    auto* spalte = new QVBoxLayout(arbeit);
    look::space(spalte, false);
    spalte->addWidget(Filterzeile());
    hinweis_ = hintLabel("Bitte wählen Sie links, was ausgewertet werden soll.\n"
                         "Der Zeitraum oben kann auch ein Monat sein.");
    hinweis_->setAlignment(Qt::AlignCenter);
    spalte->addWidget(hinweis_, 1);
    spalte->addWidget(Ergebnis(), 1);
    Blatt("Pic_Main", arbeit);

    Pic_rand = named(new FloatingPanel(this), "Pic_rand");
    Frm_excel_ = new Excelrahmen(Pic_rand);
    Frm_druck_ = new Listendruck(Pic_rand);
    Pic_rand->hide();

    fgrid_summe->setFocusPolicy(Qt::NoFocus);
    QList<QWidget*> reihe(CMD_Tree.begin() + 1, CMD_Tree.end());
    reihe << cmd2[F::nach_Angebot] << cmd2[F::nach_Auftrag] << cmd2[F::nach_Rechnung] << cmd1_Excel
          << cmd1_Drucken << tree_left << DTPicker1[0] << DTPicker1[1];
    for (const Wahlfilter* filter : {Frm_Kunde, Frm_Lieferant, Frm_Vorgangsart})
        reihe << filter->Felder();
    reihe << fgrid << fgrid2;
    for (int i = 1; i < reihe.size(); ++i)
        setTabOrder(reihe[i - 1], reihe[i]);
}

QWidget* FRM_Auswertung::Filterzeile() {
    auto* zeitraum = named(new QGroupBox("Zeitraum"), "Frm_Zeitraum");
    auto* tage = new QGridLayout(zeitraum);
    look::space(tage);
    for (const int i : {0, 1}) {
        DTPicker1[i] = named(new DateBox, "DTPicker1", i);
        tage->addWidget(new Label(i == 0 ? "von:" : "bis:"), i, 0);
        tage->addWidget(DTPicker1[i], i, 1);
    }
    DTPicker1[0]->setBefore(DTPicker1[1]);
    Frm_Kunde = new Wahlfilter("Frm_Kunde", "Verkäufer", "Cb_kunden", "chk_alle");
    Frm_Lieferant = new Wahlfilter("Frm_Lieferant", "Lieferanten", "Cb_Lieferanten", "Chk_alle_Lieferanten");
    Frm_Vorgangsart =
        new Wahlfilter("Frm_Vorgangsart", "Vorgangsart", "cb_Vorgangsart", "Chk_alle_Vorgangsart");
    fgrid_summe = named(new Grid, "fgrid_summe");

    auto* filter = named(new QWidget, "FRM_Filter");
    auto* zeile = new QHBoxLayout(filter);
    look::space(zeile, false);
    for (QWidget* teil : std::initializer_list<QWidget*>{zeitraum, Frm_Kunde, Frm_Lieferant, Frm_Vorgangsart})
        zeile->addWidget(teil);
    zeile->addStretch();
    zeile->addWidget(fgrid_summe, 0, Qt::AlignBottom);
    return filter;
}

QWidget* FRM_Auswertung::Ergebnis() {
    fgrid = named(new Grid, "fgrid");
    fgrid2 = named(new Grid, "fgrid2");
    auto* teilung = new Splitter(Qt::Vertical);
    teilung->addWidget(fgrid);
    teilung->addWidget(fgrid2);
    teilung->setFractions({0.7, 0.3});
    Frm_tabelle = named(new QGroupBox, "Frm_tabelle");
    auto* spalte = new QVBoxLayout(Frm_tabelle);
    look::space(spalte);
    spalte->addWidget(teilung);
    return Frm_tabelle;
}
