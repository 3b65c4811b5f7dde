#include "catalogue/frm_PrlView.h"
#include "database/Tabellen.h"
#include "platform/forms/Look.h"
#include "platform/print/PageBar.h"
#include "platform/print/PrintPreview.h"

#include <QBoxLayout>
#include <QMenu>

void frm_PrlView::aufbauen() {
    constexpr int Breite = 1180, Hoehe = 760, Namensbreite = 340;
    setWindowTitle("Preisliste - Ansicht und Ausgabe");
    resize(Breite, Hoehe);

    cb_GruppenArtikel = named(new ComboBox, "cb_GruppenArtikel");
    baum_ = named(new Artikelauswahl({.ganz = true}), "TreeL");
    mnu_popup = named(new QMenu(this), "mnu_popup");
    auto* spalte = new QWidget;
    spalte->setMinimumWidth(Namensbreite); // pages have long names
    auto* links = new QVBoxLayout(spalte);
    look::space(links, false);
    links->addWidget(cb_GruppenArtikel);
    links->addWidget(baum_, 1);
    setBaumspalte(spalte);
    setBaumbreite(0.3);

    Combo1 = named(new ComboBox, "Combo1");
    DTPicker1 = named(new DateBox, "DTPicker1");
    const auto feld = [this](const char* name, const char* beschriftung, QWidget* eingabe, int breite) {
        auto* text = named(new Label(beschriftung), name);
        text->setBuddy(eingabe);
        eingabe->setFixedWidth(breite);
        kopf()->addWidget(text);
        kopf()->addWidget(eingabe);
        kopf()->addSpacing(look::margin);
    };
    feld("lb_Rabatt", "Rabatt:", Combo1, 100);
    feld("Label1", "Stand:", DTPicker1, 110);
    kopf()->addStretch();

    VSPrinter1 = named(new PrintPreview, "VSPrinter1");
    leiste_ = new PageBar(VSPrinter1);
    auto* blatt = new QWidget;
    auto* rechts = new QVBoxLayout(blatt);
    look::space(rechts, false);
    rechts->addWidget(leiste_);
    rechts->addWidget(VSPrinter1, 1);
    const bool ohne_Seiten = SQL_Anzahl(oDatenbank->cn, "adp_Struktur") == 0;
    auto* hinweis =
        new Label(ohne_Seiten ? "Die Preisliste hat noch keine Seiten.\nSie entstehen im Fenster „Artikel“ "
                                "unter „Preisliste“:\nerst einen Eintrag des Baumes anklicken, dann mit der "
                                "rechten Maustaste einfügen."
                              : "Ein Klick auf eine Seite zeigt sie.\nRegister, Kapitel und die ganze "
                                "Preisliste zeigt und druckt die rechte Maustaste.");
    hinweis->setAlignment(Qt::AlignCenter);
    hinweis->setEnabled(false);
    Blatt("leer", hinweis);
    Blatt("Pic_Blatt", blatt);
    baum_->setFocus();
}
