#include "evaluation/Ertragsrahmen.h"
#include "evaluation/F_Kalkulation.h"
#include "platform/forms/Look.h"
#include "shell/Dokumentart.h"

#include <QBoxLayout>
#include <QStackedWidget>
#include <QTabBar>

void F_Kalkulation::aufbauen() {
    constexpr int Breite = 1160, Hoehe = 740, Nummernbreite = 80;
    setWindowTitle("Nachkalkulation");
    resize(Breite, Hoehe);
    lb_tree_left->setText("Vorgänge");

    const auto knopf = [this](const char* name, int index, const char* bild, const char* text,
                              const char* tip = "") {
        PictureButton* neu = Knopf(name, index, bild, text, tip);
        kopf()->addWidget(neu);
        return neu;
    };
    cmd1[Vorgaenge] = knopf("cmd1", Vorgaenge, "view-list-details", "&Vorgang");
    cmd1[Kalkulation] = knopf("cmd1", Kalkulation, "x-office-spreadsheet", "&Kalkulation");
    kopf()->addSpacing(look::margin);
    cmd4[Auftrag] = knopf("cmd4", Auftrag, "dialog-ok-apply", "&Auftrag");
    cmd4[Material] = knopf("cmd4", Material, "view-barcode", "&Material");
    cmd4[Teile] = knopf("cmd4", Teile, "view-list-tree", "S&tückl.");
    cmd4[Zeit] = knopf("cmd4", Zeit, "x-office-calendar", "Arb.-&zeit");
    kopf()->addSpacing(look::margin);
    cmd5_Speichern = knopf("cmd5", 8, "document-save", "&Speichern", "EK der Materialdaten speichern");
    cmd5_EK_aktual = knopf("cmd5", 7, "view-refresh", "&EK aktual.", "EK aus Artikelstamm aktualisieren");
    for (PictureButton* bleibt : {cmd1[Vorgaenge], cmd4[0], cmd4[1], cmd4[2], cmd4[3]})
        bleibt->setStaysPressed(true);
    look::keepPlace(cmd1[Kalkulation]);
    look::keepPlace(cmd5_EK_aktual);
    tx_VNummer = named(new NumberBox, "tx_VNummer");
    tx_VNummer->setForm({"0"});
    tx_VNummer->setFixedWidth(Nummernbreite);
    auto* titel = new Label("Vorg.-&Nr.:");
    titel->setBuddy(tx_VNummer);
    lb_Auftrag = named(new Label, "lb_Auftrag");
    lb_Auftrag->setShortens(true);
    kopf()->addSpacing(look::margin);
    kopf()->addWidget(titel);
    kopf()->addWidget(tx_VNummer);
    kopf()->addWidget(lb_Auftrag, 1);
    kopf()->addStretch();

    fgrid = new Grid;
    Blatt("fgrid", fgrid);
    auto* arbeit = new QWidget;
    auto* spalte = new QVBoxLayout(arbeit);
    look::space(spalte, false);
    spalte->addWidget(Arbeitsblaetter(), 1);
    spalte->addWidget(Summenfeld());
    Blatt("Pic_Tabelle", arbeit);
    setTabOrder(tx_VNummer, TreeL);
    setTabOrder(TreeL, fgrid);
}

QWidget* F_Kalkulation::Arbeitsblaetter() {
    blaetter_ = new QStackedWidget;
    for (const Blattart art : {Auftrag, Material, Teile, Zeit}) {
        VSFlexGrid[art] = named(new Grid, "VSFlexGrid" + QString::number(art + 1));
        blaetter_->addWidget(VSFlexGrid[art]);
    }
    VSFlexGrid[Zeit]->setHint("Die Stunden gelten für den ganzen Auftrag und dienen nur zum Rechnen. Sie "
                              "werden nirgends gespeichert.",
                              true);
    return blaetter_;
}

QWidget* F_Kalkulation::Summenfeld() {
    const auto VK = [](const Ertrag& ertrag) { return ertrag.VK; };
    const auto Materialkosten = [](const Ertrag& ertrag) { return ertrag.Material; };
    const auto Arbeitskosten = [](const Ertrag& ertrag) { return ertrag.Arbeitszeit; };
    const auto nach_Material = [](const Ertrag& ertrag) { return ertrag.Rohgewinn_Material(); };
    const auto Rohgewinn = [](const Ertrag& ertrag) { return ertrag.Rohgewinn(); };
    Frm_Gesamt = new Ertragsrahmen("Frm_Gesamt", "Auftrag gesamt", 0,
                                   {{"Gesamt VK:", 1, 0, VK},
                                    {"EK (Mat.):", 2, -1, Materialkosten},
                                    {"Rohgew.1:", 3, 1, nach_Material, true},
                                    {"Arb.-Zeit:", 4, 2, Arbeitskosten},
                                    {"Rohgew.2:", 5, 3, Rohgewinn, true}});
    Frm_gesamt1 = new Ertragsrahmen("Frm_gesamt1", "rab.-fähige Leistungen", 6,
                                    {{"VK ( R ):", 7, 4, VK},
                                     {"EK (Mat.):", 8, -1, Materialkosten},
                                     {"Rohgew.:", 9, 5, Rohgewinn, true}});
    Frm_gesamt2 = new Ertragsrahmen("Frm_gesamt2", "nicht rab.-fähige Leistungen", 12,
                                    {{"VK (n. R):", 13, 8, VK},
                                     {"Arb.-Zeit:", 16, 10, Arbeitskosten},
                                     {"Rohgew.:", 17, 11, Rohgewinn, true}});
    TabStrip1 = named(new QTabBar, "TabStrip1");
    TabStrip1->setExpanding(false);
    for (const char* text : {"Gesamt", "rabattierf. Anteil", "nicht. rab. Anteil"})
        TabStrip1->addTab(text);

    auto* feld = new QWidget;
    auto* spalte = new QVBoxLayout(feld);
    look::space(spalte, false);
    spalte->addWidget(TabStrip1);
    auto* rahmen = new QHBoxLayout;
    for (Ertragsrahmen* einer : {Frm_Gesamt, Frm_gesamt1, Frm_gesamt2})
        rahmen->addWidget(einer, 1);
    spalte->addLayout(rahmen);
    Frm_gesamt1->hide();
    Frm_gesamt2->hide();
    return feld;
}
