#include "articles/Navigationsspalte.h"

#include "articles/Artikelsuche.h"
#include "database/Arbeitsdatenbank.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>

Navigationsspalte::Navigationsspalte() {
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte, false);
    const auto auswahl = [&](const char* rahmen, const char* name, const char* beschriftung,
                             ComboBox*& liste) {
        auto* frame = named(new QWidget, rahmen);
        auto* zeile = new QHBoxLayout(frame);
        look::space(zeile, false);
        liste = named(new ComboBox, name);
        auto* text = new Label(beschriftung);
        text->setBuddy(liste);
        zeile->addWidget(text);
        zeile->addWidget(liste, 1);
        spalte->addWidget(frame);
        on(liste, &ComboBox::chosen, this, &Navigationsspalte::neu_aufbauen);
        return frame;
    };
    frm_AuswahlArtikel =
        auswahl("frm_AuswahlArtikel", "cb_KategorieArtikel", "Kategorie", cb_KategorieArtikel);
    Frm_AuswahlGruppen = auswahl("Frm_AuswahlGruppen", "cb_GruppenArtikel", "Gruppen", cb_GruppenArtikel);
    TreeL = named(new Artikelauswahl, "TreeL");
    spalte->addWidget(TreeL, 1);
    setFocusProxy(TreeL);
    on(TreeL, &Tree::chosen, this, [this](const TreeNode& node) { Q_EMIT gewaehlt(node, false); });
    on(TreeL, &Tree::taken, this, [this](const TreeNode& node) { Q_EMIT gewaehlt(node, true); });
    TreeL->setContextMenuPolicy(Qt::CustomContextMenu);
}

void Navigationsspalte::Auswahl_zeigen(Auswahl auswahl) {
    frm_AuswahlArtikel->setVisible(auswahl == Kategorien);
    Frm_AuswahlGruppen->setVisible(auswahl == Gruppen);
}

void Navigationsspalte::Kategorien_anbieten(const QList<int>& ohne) {
    const QSignalBlocker still(cb_KategorieArtikel);
    const QVariant bisher = cb_KategorieArtikel->key();
    cb_KategorieArtikel->clear();
    const auto stufen = Artikelstufen();
    for (const auto& [name, stufe] : stufen)
        if (!ohne.contains(stufe.toInt()))
            cb_KategorieArtikel->add(name, stufe);
    if (!cb_KategorieArtikel->chooseKey(bisher))
        cb_KategorieArtikel->choose(0);
}

void Navigationsspalte::neu_aufbauen() {
    const BusyPointer beschaeftigt;
    TreeL->clear();
    Baum_aufbauen();
    Q_EMIT gewechselt();
}

void Navigationsspalte::Kategoriebaum() {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    const int stufe = Kategorie();
    TreeL->add(Hauptknoten(
        {.key = Artikelwurzel, .text = "Artikelstamm (" + Kategoriename() + u')', .picture = "root"}));
    const auto knoten = [&](const char* key, const char* text) {
        TreeL->Wurzel({.key = key, .text = text, .parent = Artikelwurzel});
    };
    const char* offen = nullptr;
    if (stufe == db.Stufe_Leistung) {
        knoten(offen = "L", "Leistungen");
        knoten("I", "Leistungen (Auslauf)");
    } else if (stufe == db.Stufe_Paket) {
        knoten(offen = "P", "Pakete");
        knoten("Q", "Pakete (Auslauf)");
    } else if (stufe == db.Stufe_Artikel) {
        knoten(offen = "DL", "Liefersortimente");
        knoten("X", "Artikel o. Lieferant");
        knoten("x", "Artikel (Auslauf)");
    } else if (stufe == db.Stufe_Sonderleistung) {
        knoten(offen = "S", "Sonderleistungen");
    }
    TreeL->setOpen(Artikelwurzel, true);
    if (offen)
        TreeL->setOpen(offen, true);
}
