#include "editor/FRM_KopieKunde.h"

#include "addresses/Adressliste.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"
#include "platform/forms/Window.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>

constexpr int Breite = 680, Hoehe = 260;
constexpr int Zeilen_Anschrift = 3;

FRM_KopieKunde::FRM_KopieKunde(QWidget* parent)
    : QWidget(parent), Lb_Kopie(named(new Label, "Lb_Kopie")), Kundegrid(named(new Grid, "Kundegrid")) {
    setObjectName("FRM_KopieKunde");
    auto* CMD_KundenKopie = named(new QPushButton("weiter"), "CMD_KundenKopie");
    Kundegrid->setMinimumSize(Breite, Hoehe);

    auto* felder = new QVBoxLayout(this);
    look::space(felder);
    Lb_Kopie->setShortens(true);
    Lb_Kopie->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    felder->addWidget(Lb_Kopie);
    felder->addWidget(Kundegrid, 1);
    const char* texte[] = {"Angebot kopieren - neuer Kunde", "Angebot kopieren für ausgewählten Kunden",
                           "Kunde des Angebots wechseln"};
    for (size_t i = 0; i < opt_kundenkopie.size(); ++i) {
        opt_kundenkopie[i] = named(new OptionButton(texte[i]), "opt_kundenkopie", int(i));
        felder->addWidget(opt_kundenkopie[i]);
        on(opt_kundenkopie[i], &OptionButton::chosen, this, &FRM_KopieKunde::Kunde_markieren);
    }
    auto* unten = new QHBoxLayout;
    unten->addWidget(hintLabel("„Texte“ und „Brief“ gehen mit, auch ihre Anreden. Die Preise bleiben,\nbis "
                               "Sie unter „Kalk.“ die „Aktualisierung“ wählen."));
    unten->addStretch();
    unten->addWidget(CMD_KundenKopie);
    felder->addLayout(unten);

    on(CMD_KundenKopie, &QPushButton::clicked, this, &FRM_KopieKunde::weiter);
    on(Kundegrid, &Grid::taken, this, &FRM_KopieKunde::weiter);
}

void FRM_KopieKunde::Laden(const QString& vorgang, qint64 id_Kunde) {
    const BusyPointer beschaeftigt;
    Lb_Kopie->setText("Kundenauswahl zu " + vorgang);
    const Grid::Filling fuellen(Kundegrid);
    cFeldliste felder = {
        cFeld::Versteckt("A_ID", "ADR.Adressen_id"),
        {"Nummer", "ADR.Nummer", "Kd.-Nr.", 900, einstellungen.Kundennummer_Format},
        {"suchname", "ADR.Suchname", "Suchname", 2400},
        {"adresse", untereinander({"Anschrift1", "Anschrift2", "Anschrift3"}), "Kunde", 3300},
        {"anschrift", untereinander({"Strasse", "PLZ Ort", "LKZ"}), "Anschrift", 2700},
    };
    for (cFeld& feld : felder)
        feld.Mehrzeilig = true; // texts of one line, too, begin at the top
    felder.last().VarCol = true;
    Kundenliste_ = std::make_unique<cl_flexgrid>(felder);
    Kundegrid->setRowHeight(-1, toTwips(Zeilen_Anschrift * fontMetrics().lineSpacing() + 6));
    Kundenliste_->fg_show(Kundegrid, " from Adressen as ADR order by ADR.Suchname");
    Kundegrid->setSelecting(Grid::Selecting::Row);
    // Typed letters lead to the search name.
    if (const int zeile = Kundenliste_->Zeile_von("A_ID", QString::number(id_Kunde)); zeile > 0)
        Kundegrid->setCurrent(zeile, Kundegrid->column("suchname"));
    opt_kundenkopie[id_Kunde != 0]->choose();
    Kundegrid->setFocus();
}

void FRM_KopieKunde::Kunde_markieren() {
    if (opt_kundenkopie[0]->isChecked())
        Kundegrid->setCurrent(0);
    else if (Kundegrid->currentRow() == 0)
        Kundegrid->setCurrent(1, Kundegrid->column("suchname"));
}

void FRM_KopieKunde::weiter() {
    // None is marked when no name begins as it was typed.
    const qint64 kunde = Kundenliste_->Ids("A_ID").value(0);
    if (opt_kundenkopie[0]->isChecked())
        Q_EMIT Kopieren(0);
    else if (kunde == 0)
        Kundegrid->setFocus(); // there is still one to choose
    else if (opt_kundenkopie[1]->isChecked())
        Q_EMIT Kopieren(kunde);
    else
        Q_EMIT Kunde_wechseln(kunde);
}
