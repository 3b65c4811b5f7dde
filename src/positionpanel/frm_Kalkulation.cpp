#include "positionpanel/frm_Kalkulation.h"

#include "gridframe/cl_flexgrid.h"
#include "lineitems/Artikelaufnahme.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

#include <QBoxLayout>
#include <QTabWidget>

static constexpr int Betragsbreite = 100, Prozentbreite = 64;

static constexpr struct {
    const char *Titel, *Summe, *Differenz, *Prozent;
    qint64 Preissummen::*Preis;
} Preisarten[] = {
    {"Verk.-Preis:", "tx_VKSumme", nullptr, nullptr, &Preissummen::VK},
    {"EK-Preis:", "tx_EKSumme", "tx_EKDifferenz", "TX_EKProzent", &Preissummen::EK},
    {"Liste:", "tx_LPSumme", "tx_LPDifferenz", "TX_LPProzent", &Preissummen::Liste},
};

frm_Kalkulation::frm_Kalkulation(Vorgangsstand& stand, QWidget* parent) : QWidget(parent), stand_(stand) {
    setObjectName("frm_Kalkulation");
    Tab_Kpreise = named(new QTabWidget, "Tab_Kpreise");
    Tab_Kpreise->addTab(KalkFrame_aufbauen(Gesamt), "Gesamt");
    Tab_Kpreise->addTab(KalkFrame_aufbauen(Material), "Material");
    Tab_Kpreise->addTab(KalkFrame_aufbauen(Arbeitsleistung), "Arbeitsleistung");
    Tab_Kpreise->addTab(Arbeitsstunden_aufbauen(), "Arbeitsstunden");
    auto* alles = new QVBoxLayout(this);
    look::space(alles, false);
    alles->addWidget(new Label("Gesamtsummen"));
    alles->addWidget(Tab_Kpreise);

    on(Tab_Kpreise, &QTabWidget::currentChanged, this, &frm_Kalkulation::Arbeitsstunden_anzeigen);
    on(&stand_, &Vorgangsstand::Summen_geaendert, this, [this] {
        if (isVisible())
            rechnen();
    });
}

NumberBox* frm_Kalkulation::Feld(const char* name, Gruppe gruppe, bool eingabe) {
    auto* feld = named(new NumberBox, name, gruppe);
    feld->setForm({"#,##0.00", 100});
    feld->setFixedWidth(Betragsbreite);
    feld->setReadOnly(!eingabe);
    feld->setFocusPolicy(eingabe ? Qt::StrongFocus : Qt::NoFocus);
    return feld;
}

QWidget* frm_Kalkulation::KalkFrame_aufbauen(Gruppe gruppe) {
    auto* rahmen = named(new QWidget, "KalkFrame", gruppe);
    auto* felder = new QGridLayout(rahmen);
    look::space(felder);
    felder->setColumnStretch(4, 1);
    felder->setRowStretch(4, 1);
    for (int spalte = 0; const char* titel : {"Summe", "VK darüber", "in %"})
        felder->addWidget(new Label(titel), 0, ++spalte, Qt::AlignRight);
    for (int i = 0; i < 3; ++i) {
        const int reihe = i + 1;
        const auto& art = Preisarten[i];
        Zeile& zeile = zeilen_[size_t(gruppe)][size_t(i)];
        felder->addWidget(new Label(art.Titel), reihe, 0);
        zeile.Summe = Feld(art.Summe, gruppe, gruppe != Arbeitsleistung);
        felder->addWidget(zeile.Summe, reihe, 1);
        on(zeile.Summe, &NumberBox::edited, this, [this, gruppe, preis = art.Preis, feld = zeile.Summe] {
            Preissummen& summen = gruppe == Gesamt ? summen_.Gesamt : summen_.Material;
            summen.*preis = feld->stored();
            anzeigen();
        });
        if (!art.Differenz)
            continue;
        zeile.Differenz = Feld(art.Differenz, gruppe, false);
        zeile.Prozent = Feld(art.Prozent, gruppe, gruppe == Material && art.Preis == &Preissummen::EK);
        zeile.Prozent->setForm({"#,##0.0", 1});
        zeile.Prozent->setRange({0, 1000});
        zeile.Prozent->setFixedWidth(Prozentbreite);
        on(zeile.Prozent, &NumberBox::edited, this,
           [this, feld = zeile.Prozent] { Aufschlag_getippt_ = feld->isValid(); });
        felder->addWidget(zeile.Differenz, reihe, 2);
        felder->addWidget(zeile.Prozent, reihe, 3);
    }

    const auto knopf = [](const char* name, const char* text, const char* tip) {
        auto* neuer = named(new QPushButton(text), name);
        neuer->setToolTip(tip);
        return neuer;
    };
    if (gruppe == Gesamt) {
        auto* CMD_Preisaktualisierung =
            knopf("CMD_Preisaktualisierung", "Aktualisierung",
                  "Aktualisierung auf die aktuellen Preise\n"
                  "Ersetzt auch Preise und Kurztexte, die von Hand geändert sind.");
        felder->addWidget(CMD_Preisaktualisierung, 1, 4, Qt::AlignLeft);
        lb_ohne_EK = named(new Label, "lb_ohne_EK");
        felder->addWidget(lb_ohne_EK, 2, 4);
        on(CMD_Preisaktualisierung, &QPushButton::clicked, this, &frm_Kalkulation::Preise_aktualisieren);
    } else if (gruppe == Material) {
        auto* CMD_EKSetzen =
            knopf("CMD_EKSetzen", ">>", "Material zum Einkaufspreis mit diesem Aufschlag verkaufen");
        felder->addWidget(CMD_EKSetzen, 2, 4, Qt::AlignLeft);
        setTabOrder(zeilen_[Material][1].Prozent, CMD_EKSetzen);
        on(CMD_EKSetzen, &QPushButton::clicked, this, &frm_Kalkulation::Material_setzen);
    }
    return rahmen;
}

QWidget* frm_Kalkulation::Arbeitsstunden_aufbauen() {
    Stundengrid = named(new Grid, "VSFlexGrid1");
    Listenspalten_setzen(Stundengrid,
                         {{.key = "Anzahl",
                           .title = "Anzahl",
                           .format = "#,##0.00",
                           .width = 900,
                           .alignment = Qt::AlignRight},
                          {.key = "Einheit", .title = "ME", .width = 600},
                          {.key = "Matchcode", .title = "Matchcode", .width = 1400},
                          {.key = "Kurztext", .title = "Bezeichnung", .width = 3000, .fills = true}});
    Stundengrid->setSelecting(Grid::Selecting::Row);
    Stundengrid->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Ignored); // as high as the other pages
    auto* rahmen = named(new QWidget, "KalkFrame", 3);
    auto* alles = new QVBoxLayout(rahmen);
    look::space(alles);
    alles->addWidget(Stundengrid);
    return rahmen;
}

void frm_Kalkulation::Laden() {
    Tab_Kpreise->setCurrentIndex(Gesamt);
    vergessen();
    rechnen();
    Tab_Kpreise->setFocus();
}

void frm_Kalkulation::vergessen() {
    Aufschlag_getippt_ = false;
    berechnete_ = summen_ = {};
}

void frm_Kalkulation::rechnen() {
    if (const Kalkulation neue = Kalkulation::von(*stand_.oVorgang); neue != berechnete_)
        summen_ = berechnete_ = neue;
    anzeigen();
    Arbeitsstunden_anzeigen();
}

void frm_Kalkulation::anzeigen() {
    const auto zeigen = [](NumberBox* feld, qint64 betrag) {
        if (!feld->hasFocus() || feld->stored() != betrag) // not while it is typed
            feld->setStored(betrag);
    };
    qint64 ohne_EK = 0;
    for (const Position& position : stand_.oVorgang->Positionen)
        if (position.zaehlt() && position.EK == 0)
            ohne_EK += qMax(qint64(0), position.Gesamt()); // a discount is none
    lb_ohne_EK->setText(ohne_EK == 0 ? QString() : "Ohne EK: " + Betragstext(ohne_EK));
    const Preissummen gruppen[] = {summen_.Gesamt, summen_.Material, summen_.Arbeitsleistung()};
    for (size_t gruppe = 0; gruppe < zeilen_.size(); ++gruppe)
        for (size_t i = 0; i < zeilen_[gruppe].size(); ++i) {
            const Zeile& zeile = zeilen_[gruppe][i];
            const qint64 VK = gruppen[gruppe].VK, summe = gruppen[gruppe].*Preisarten[i].Preis;
            zeigen(zeile.Summe, summe);
            if (zeile.Differenz) {
                zeile.Differenz->setStored(VK - summe);
                if (!Aufschlag_getippt_ || zeile.Prozent->isReadOnly())
                    zeile.Prozent->setNumber(Aufschlag(VK, summe));
            }
        }
}

void frm_Kalkulation::Arbeitsstunden_anzeigen() {
    if (Tab_Kpreise->currentIndex() <= Arbeitsleistung)
        return;
    const Grid::Filling fuellen(Stundengrid);
    Stundengrid->clearRows();
    for (const Arbeitszeit& zeit : Arbeitszeiten(stand_.oVorgang->Positionen))
        Stundengrid->addRow({"", text::fromNumber(zeit.Anzahl), zeit.Einheit, zeit.Matchcode, zeit.Kurztext});
}

void frm_Kalkulation::Preise_aktualisieren() {
    const BusyPointer beschaeftigt;
    Artikelaufnahme(stand_).Aktualisieren_Preise();
    neue_Preise();
}

/// The material costs what it is bought for and the typed percentage. What has no purchase price keeps its
/// own, as the work does.
void frm_Kalkulation::Material_setzen() {
    Cl_Vorgang& vorgang = *stand_.oVorgang;
    const qint64 kosten = vorgang.Positionen.Summe(&Position::EK, true);
    if (kosten == 0)
        throw Error("Das Material hat keine Einkaufspreise, von denen der Preis ausgehen kann.");
    // The user may have typed what it will cost in the end.
    const double erwartet = double(summen_.Material.EK) / double(kosten);
    vorgang.Positionen.Kosten_aufschlagen(erwartet * (100 + zeilen_[Material][1].Prozent->number()));
    vorgang.Festpreis_uebernehmen();
    vergessen();
    neue_Preise();
}

void frm_Kalkulation::neue_Preise() {
    stand_.Preisvorgabe_offen = false;
    Q_EMIT stand_.Ansicht_geaendert();
    Q_EMIT stand_.Positionen_geaendert();
}
