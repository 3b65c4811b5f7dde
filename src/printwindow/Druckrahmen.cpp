#include "printwindow/Druckrahmen.h"

#include "platform/forms/Boxes.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"
#include "platform/text/Numbers.h"
#include "printwindow/Druckabfragen.h"
#include "printwindow/Druckbedenken.h"
#include "printwindow/Vorgang_VSPreview.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>
#include <QCheckBox>

Druckrahmen::Druckrahmen(const QString& name, QWidget* parent)
    : QWidget(parent), spalte_(new QVBoxLayout(this)), Grid_Kopien(named(new Grid, "Grid_Kopien")) {
    setObjectName(name);
    look::space(spalte_);
    spalte_->addWidget(Grid_Kopien);
    Grid_Kopien->addListener(this);
    on(Grid_Kopien, &Grid::cellClicked, this, [this](int row, int) { Grid_Kopien->edit(row, 0); });
    constexpr double Anzahlbreite = 700, Namensbreite = 2300;
    Grid_Kopien->setColumns({{.title = "Anz.",
                              .width = Anzahlbreite,
                              .alignment = Qt::AlignRight,
                              .editable = true,
                              .typingLimit = 3,
                              .range = {0, 999, true}},
                             {.title = "Layoutname", .width = Namensbreite}});
    for (const char* layout : Drucklayoutnamen)
        Grid_Kopien->addRow({"", layout});
    const double hoehe = Grid_Kopien->rowHeight(0) + 3 * Grid_Kopien->rowHeight(1);
    Grid_Kopien->setFixedSize(toPixels(Anzahlbreite + Namensbreite) + 2, toPixels(hoehe) + 2);
    von_vorn();
}

Druckrahmen::~Druckrahmen() {
    Vorschau_schliessen();
}

void Druckrahmen::setAngebot(QWidget* angebot) {
    spalte_->insertWidget(0, angebot);
    // Tab goes from top to bottom, too.
    for (QWidget* teil : angebot->findChildren<QWidget*>())
        if (teil->focusPolicy() & Qt::TabFocus)
            setTabOrder(teil, Grid_Kopien);
}

void Druckrahmen::Knoepfe(const QString& name, const QList<Knopf>& knoepfe) {
    auto* zeile = new QHBoxLayout;
    look::space(zeile, false);
    for (int i = 0; i < knoepfe.size(); ++i) {
        auto* knopf = named(new QPushButton(knoepfe[i].Text), name, i);
        zeile->addWidget(knopf);
        on(knopf, &QPushButton::clicked, this,
           [this, vorschau = knoepfe[i].vorschau] { Q_EMIT gewaehlt(vorschau); });
    }
    spalte_->addLayout(zeile);
}

void Druckrahmen::von_vorn() {
    const auto alle = findChildren<QCheckBox*>();
    for (QCheckBox* kaestchen : alle)
        kaestchen->setChecked(false);
    if (!alle.isEmpty())
        alle[0]->setFocus();
    for (auto* liste : findChildren<TickList*>())
        for (int i = 0; i < liste->count(); ++i)
            liste->setTicked(i, false);
    Inhalt_geaendert();
    for (int zeile = 1; zeile <= Grid_Kopien->rowCount(); ++zeile)
        Grid_Kopien->setText(zeile, 0,
                             QString::number(Laden_Drucklayout(Grid_Kopien->text(zeile, 1)).Kopien));
    Grid_Kopien->setCurrent(1, 0); // where typing begins
}

void Druckrahmen::validate(GridEdit& edit) {
    edit.text = QString::number(int(text::numberOrZero(edit.text)));
}

QStringList Druckrahmen::Stand_lesen(const Ausgabe& ausgabe) {
    const auto* vorgaenge = std::get_if<Druckauftrag>(&ausgabe);
    return vorgaenge ? Druckstand(vorgaenge->Druckform, vorgaenge->ids)
                     : Druckstand(Beleg::Planung, std::get<Planungsauftrag>(ausgabe).ids);
}

bool Druckrahmen::drucken(const QList<Ausgabe>& ausgaben, bool vorschau) {
    if (ausgaben.isEmpty()) {
        say("Bitte Druckausgabe angeben !\rKreuzen Sie oben an, was gedruckt werden soll.");
        return false;
    }
    QList<Druck> auftraege;
    for (int zeile = 1; zeile <= Grid_Kopien->rowCount() && !(vorschau && !auftraege.isEmpty()); ++zeile)
        if (const int kopien = Grid_Kopien->text(zeile, 0).toInt(); kopien > 0)
            for (const Ausgabe& ausgabe : ausgaben)
                auftraege.append({Grid_Kopien->text(zeile, 1), kopien, ausgabe, Stand_lesen(ausgabe)});
    if (auftraege.isEmpty()) {
        say("Bitte Anzahl der Exemplare angeben !");
        return false;
    }
    if (!vorschau) { // who looks first is asked when he prints
        QStringList bedenken;
        for (const Druck& druck : std::as_const(auftraege))
            std::visit([&](const auto& was) { bedenken << Druckbedenken(druck.Layout, was); }, druck.was);
        if (!Trotzdem_drucken(bedenken))
            return false;
    }
    Vorschau_schliessen();
    for (const Druck& druck : std::as_const(auftraege)) {
        if (!vorschau && gedruckt_.contains(druck))
            continue;
        auto* fenster = new Vorgang_VSPreview(druck.Layout, druck.Kopien, vorschau);
        oVorschau << fenster;
        fenster->Speichern = Speichern;
        on(fenster, &Vorgang_VSPreview::gedruckt, this, &Druckrahmen::gedruckt);
        if (const auto* vorgaenge = std::get_if<Druckauftrag>(&druck.was))
            fenster->Drucken_Vorgang(*vorgaenge);
        else
            fenster->Drucken_Planung(std::get<Planungsauftrag>(druck.was));
        if (!vorschau)
            gedruckt_ << druck;
    }
    if (!vorschau)
        gedruckt_.clear();
    return true;
}

void Druckrahmen::Vorschau_schliessen() {
    for (const auto& fenster : std::exchange(oVorschau, {}))
        if (fenster)
            fenster->unload();
}
