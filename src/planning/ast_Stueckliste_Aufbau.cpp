#include "database/Schema.h"
#include "planning/Frm_druck.h"
#include "planning/Planungsquellen.h"
#include "planning/ast_Stueckliste.h"
#include "platform/forms/Look.h"
#include "platform/grid/Grid.h"

#include <QBoxLayout>

void ast_Stueckliste::aufbauen() {
    constexpr int Breite = 1240, Hoehe = 740;
    setWindowTitle("Auftragsplanung");
    resize(Breite, Hoehe);
    lb_tree_left->setText("Vorgänge");
    TreeL->addPicture("überführt", look::icon("mail-forward"));
    setBaumbreite(0.24);

    const auto oben = [this](const char* name, int index, const char* icon, const char* text,
                             const char* tip = "") {
        PictureButton* knopf = Knopf(name, index, icon, text, tip);
        kopf()->addWidget(knopf);
        return knopf;
    };
    const auto ansicht = [&](Ansicht welche, const char* icon, const char* text) {
        cmd1[size_t(welche)] = oben("cmd1", welche, icon, text);
        cmd1[size_t(welche)]->setStaysPressed(true);
    };
    ansicht(Vorgaenge, "view-list-details", "&Vorgänge");
    ansicht(Stueckliste, "view-list-tree", "S&tückliste");
    ansicht(Lieferungen, "package-x-generic", "&Lieferungen");
    ansicht(Material, "view-barcode", "&Material");
    lb_Auftrag = named(new Label, "lb_Auftrag");
    lb_Auftrag->setShortens(true);
    QFont gross = lb_Auftrag->font();
    gross.setBold(true);
    lb_Auftrag->setFont(gross);
    kopf()->addSpacing(look::margin);
    kopf()->addWidget(lb_Auftrag, 1);
    // Not at the right edge: the lists need the room.
    cmd3 = {oben("cmd3", 0, "document-print", "&Druck"),
            oben("cmd3", 1, "edit-select-all", "&Alles", "Trägt unter „Jetzt“ ein, was noch offen ist"),
            oben("cmd3", 2, "mail-forward", "Lie&fern",
                 "Bucht, was unter „Jetzt“ steht, als Lieferung an den Kunden"),
            oben("cmd3", 3, "edit-delete", "&Entfernen"),
            oben("cmd3", 4, "document-export", "&UGL",
                 "Speichert die Bestellung für den Lieferanten als UGL-Datei")};

    eingaben_ = new QWidget;
    auto* zeile = new QHBoxLayout(eingaben_);
    look::space(zeile, false);
    const auto feld = [zeile](const char* beschriftung, QWidget* eingabe, QList<QWidget*>& fuer, int breite) {
        auto* text = new Label(beschriftung);
        text->setBuddy(eingabe);
        eingabe->setFixedWidth(breite);
        zeile->addWidget(text);
        zeile->addWidget(eingabe);
        fuer << text << eingabe;
    };
    constexpr int Zahlbreite = 80, Datumsbreite = 110, Lieferungsbreite = 170, Lieferantenbreite = 320;
    tx_Menge = named(new NumberBox, "tx_Menge");
    tx_Liefermenge = named(new NumberBox, "tx_Liefermenge");
    for (NumberBox* menge : {tx_Menge, tx_Liefermenge}) {
        menge->setForm({"##0.00"});
        menge->setRange(Zahlenbereich("STL_V_A", "Menge"));
        menge->setAlignment(Qt::AlignRight);
    }
    tx_Menge->setToolTip("So viel kommt von jedem Artikel hinzu");
    tx_Liefermenge->setToolTip("So viel geht von der gewählten Zeile hinaus, bei Paketen mit allen Teilen");
    cb_Lieferung = named(new ComboBox, "cb_Lieferung");
    cb_Lieferant = named(new ComboBox, "cb_Lieferant");
    DTPicker1 = named(new DateBox, "DTPicker1");
    feld("Menge:", tx_Menge, fuer_Stueckliste_, Zahlbreite);
    feld("Lieferung:", cb_Lieferung, fuer_Lieferungen_, Lieferungsbreite);
    feld("Liefermenge:", tx_Liefermenge, fuer_Ausstehendes_, Zahlbreite);
    feld("Lieferdatum:", DTPicker1, fuer_Ausstehendes_, Datumsbreite);
    feld("Lieferant:", cb_Lieferant, fuer_Material_, Lieferantenbreite);
    zeile->addStretch();
    eingaben_->hide(); // all of them are never seen together

    fgrid = named(new Grid, "fgrid");
    quellen_ = named(new Planungsquellen, "pic_Artikel");
    auto* arbeit = new QWidget;
    auto* spalte = new QVBoxLayout(arbeit);
    look::space(spalte, false);
    spalte->addWidget(eingaben_);
    spalte->addWidget(fgrid, 1);
    auto* teilung = named(new Splitter(Qt::Horizontal), "pic_split2");
    teilung->addWidget(arbeit);
    teilung->addWidget(quellen_);
    teilung->setFractions({0.78, 0.22});
    Blatt("Pic_Tabelle", teilung);

    QList<QWidget*> reihe(cmd1.begin(), cmd1.end());
    reihe << TreeL << tx_Menge << cb_Lieferung << tx_Liefermenge << DTPicker1 << cb_Lieferant << fgrid;
    for (int i = 1; i < reihe.size(); ++i)
        setTabOrder(reihe[i - 1], reihe[i]);

    Pic_rand = named(new FloatingPanel(this), "Pic_rand");
    Frm_druck_ = new Frm_druck(Pic_rand);
    Pic_rand->hide();
    setStatusteile({"Anzahl", "Datenbank"});
}
