#include "evaluation/F_Kalkulation.h"

#include "customers/Baumabfragen.h"
#include "evaluation/Ertragsrahmen.h"
#include "gridframe/cl_fgAllgemein.h"
#include "planning/Auftragsliste.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Numbers.h"
#include "shell/Dokumentart.h"
#include "shell/Hinweise.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QStackedWidget>
#include <QTabBar>

constexpr char nicht_gespeichert[] =
    "Arbeitszeiten und Positionen dienen hier nur zum Rechnen. Gespeichert werden nur die Einkaufspreise des "
    "Materials.";

F_Kalkulation::F_Kalkulation() : Modulfenster("F_Kalkulation") {
    aufbauen();
    centre();
    TreeL->setLoader({}, [](const TreeNode& node) { return Vorgangsgruppen(node); });
    on(TreeL, &Tree::chosen, this, &F_Kalkulation::Auftragsliste_laden);
    on(TreeL, &Tree::taken, this, &F_Kalkulation::Auftragsliste_laden);

    on(fgrid, &Grid::currentMoved, this, &F_Kalkulation::Auftrag_waehlen);
    on(fgrid, &Grid::reached, this, &F_Kalkulation::Auftrag_waehlen); // after a number was typed
    on(fgrid, &Grid::taken, this, [this](int zeile) {
        if (zeile == 0) // none has the number that was typed
            return;
        if (!Planung::vorhanden(gewaehlt_)) // a colleague may have planned it since it was listed
            say("Auftrag ist nicht geplant!\rBitte planen Sie ihn unter „Auftragsplanung“.");
        else
            Auftrag_laden();
    });

    on(tx_VNummer, &NumberBox::edited, this, [this] {
        gewaehlt_ = 0;
        cmd1[Kalkulation]->show();
    });
    on(tx_VNummer, &NumberBox::entered, this, &F_Kalkulation::Auftrag_laden);
    on(cmd1[Vorgaenge], &PictureButton::clicked, this, [this] {
        if (verlassen())
            zeigen(Vorgaenge);
        else
            cmd1[Vorgaenge]->setChecked(false);
    });
    on(cmd1[Kalkulation], &PictureButton::clicked, this, &F_Kalkulation::Auftrag_laden);
    for (const Blattart art : {Auftrag, Material, Teile, Zeit})
        on(cmd4[art], &PictureButton::clicked, this, [this, art] { Blatt_waehlen(art); });
    on(cmd5_EK_aktual, &PictureButton::clicked, this,
       [this] { Preise_aendern(&Nachkalkulation::EK_aktualisieren); });
    on(cmd5_Speichern, &PictureButton::clicked, this, [this] {
        if (andere_getippt_ && !EK_getippt_)
            return say(nicht_gespeichert);
        Preise_aendern(&Nachkalkulation::EK_speichern);
    });
    on(TabStrip1, &QTabBar::currentChanged, this, [this](int tab) {
        Frm_gesamt1->setVisible(tab == 1);
        Frm_gesamt2->setVisible(tab == 2);
    });

    TreeL->add(Hauptknoten({.key = "Auftrag", .text = "Aufträge", .openable = true}));
    TreeL->select("Auftrag");
    TreeL->setOpen("Auftrag", true);
    Auftragsliste_laden(TreeL->selected());
    zeigen(Vorgaenge);
    TreeL->setFocus();
}

F_Kalkulation::~F_Kalkulation() = default;

Window::Closing F_Kalkulation::mayClose() {
    return verlassen() ? Closing::Close : Closing::Stay;
}

bool F_Kalkulation::verlassen() {
    if ((EK_getippt_ || andere_getippt_)
        && !askToDiscard(EK_getippt_
                             ? "Die geänderten Werte der Kalkulation wurden nicht gespeichert!\rVerwerfen ?"
                             : QString(nicht_gespeichert) + "\rVerwerfen ?"))
        return false;
    EK_getippt_ = andere_getippt_ = false;
    return true;
}

void F_Kalkulation::zeigen(Ansicht ansicht) {
    const bool kalkulation = ansicht == Kalkulation;
    cmd1[Vorgaenge]->setChecked(!kalkulation);
    cmd1[Kalkulation]->hide(); // until another order is chosen: loading drops what was typed
    for (PictureButton* knopf : cmd4)
        knopf->setVisible(kalkulation);
    cmd5_EK_aktual->hide(); // until the sheet with the material is chosen
    cmd5_Speichern->setVisible(kalkulation);
    lb_Auftrag->setVisible(kalkulation);
    setBaum_sichtbar(!kalkulation);
    Blatt_zeigen(kalkulation ? "Pic_Tabelle" : "fgrid");
    if (!kalkulation)
        Auftrag_waehlen();
}

// The list of orders

void F_Kalkulation::Auftragsliste_laden(const TreeNode& node) {
    const BusyPointer beschaeftigt;
    T_fgrid = Auftraege_zeigen(fgrid, node, true);
    if (fgrid->rowCount() > 0) {
        fgrid->setCurrent(1);
        fgrid->setSelectedRows({1});
    }
    Auftrag_waehlen();
}

void F_Kalkulation::Auftrag_waehlen() {
    gewaehlt_ = T_fgrid->cGridSpalteText("Vorgang_ID").toLongLong();
    tx_VNummer->setNumber(text::numberOrZero(T_fgrid->cGridSpalteText("Nummer")));
    cmd1[Kalkulation]->setVisible(T_fgrid->cGridSpalteText("Stand").startsWith(u'P'));
}

// One order

void F_Kalkulation::Auftrag_laden() {
    tx_VNummer->settle(); // marks the number: the next one replaces it
    Recordset vorgang(oDatenbank->cn, "Select Vorgang_id,Nummer,Suchname,stufe from Vorgang where "
                                          + (gewaehlt_ != 0 ? "Vorgang_id=" + SQL_Zahl(gewaehlt_)
                                                            : "Nummer=" + SQL_Zahl(tx_VNummer->stored()))
                                          + " order by stufe desc");
    if (!vorgang.next())
        return say("Vorgang nicht gefunden!");
    if (!verlassen())
        return;

    const BusyPointer beschaeftigt;
    const QString name = vorgang["Suchname"].text();
    auto geladene = std::make_unique<Nachkalkulation>(vorgang["Vorgang_id"].whole());
    if (geladene->Teile.isEmpty())
        say((vorgang["stufe"].wholeOr(0) < Stufe_Auftrag ? "Lade Angebot Nr.:" : "Lade Auftrag Nr.:")
            + text::fromNumberWithSign(vorgang["Nummer"].wholeOr(0)) + " - " + name
            + "\r\rNoch nicht geplant: Das Material fehlt hier.");
    else if (const QStringList andere = geladene->andere_Mengen(); !andere.isEmpty())
        Hinweise_zeigen(
            QStringList("Geplant sind andere Mengen als im Auftrag. Das Material ist das der Planung:")
            + andere);
    for (auto& tabelle : T)
        tabelle.reset();
    kalkulation_ = std::move(geladene);
    if (const int zeile = T_fgrid->Zeile_von("Vorgang_ID", vorgang["Vorgang_id"].text()); zeile > 0)
        fgrid->setCurrent(zeile); // also when its number was typed
    T[Auftrag] = Auftragsblatt(VSFlexGrid[Auftrag], *kalkulation_);
    T[Material] = Materialblatt(VSFlexGrid[Material], *kalkulation_);
    T[Teile] = Stuecklistenblatt(VSFlexGrid[Teile], *kalkulation_);
    T[Zeit] = Arbeitszeitblatt(VSFlexGrid[Zeit], *kalkulation_);
    for (const Blattart art : {Auftrag, Material, Teile, Zeit})
        on(T[art].get(), &cTabelle::DataModified, this, [this, art] {
            (art == Material || art == Teile ? EK_getippt_ : andere_getippt_) = true;
            Anzeigen_Summen();
        });
    lb_Auftrag->setText(name);
    Anzeigen_Summen();
    TabStrip1->setCurrentIndex(0);
    zeigen(Kalkulation);
    Blatt_waehlen(Auftrag);
}

void F_Kalkulation::Blatt_waehlen(Blattart art) {
    for (const Blattart eine : {Auftrag, Material, Teile, Zeit})
        cmd4[eine]->setChecked(eine == art);
    blaetter_->setCurrentIndex(art);
    cmd5_EK_aktual->setVisible(art == Material);
    VSFlexGrid[art]->setFocus();
}

void F_Kalkulation::Anzeigen_Summen() {
    Frm_Gesamt->zeigen(kalkulation_->gesamt());
    Frm_gesamt1->zeigen(kalkulation_->rabattfaehig());
    Frm_gesamt2->zeigen(kalkulation_->nicht_rabattfaehig());
}

void F_Kalkulation::Preise_aendern(void (Nachkalkulation::*aenderung)()) {
    const BusyPointer beschaeftigt;
    const auto zeigen = qScopeGuard([this] {
        T[Material]->auffrischen();
        T[Teile]->auffrischen();
        Anzeigen_Summen();
    });
    (*kalkulation_.*aenderung)();
    EK_getippt_ = kalkulation_->hat_neue_Preise();
}
