#include "lineitems/Positionsblatt.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "platform/forms/Twips.h"
#include "platform/forms/Window.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>
#include <QMouseEvent>
#include <QShortcut>
#include <QToolButton>

void Positionsblatt::aufbauen() {
    grid_->viewport()->installEventFilter(this);

    auto* leiste = new QHBoxLayout;
    look::space(leiste, false);
    auto* neu_nummerieren = named(new QToolButton, "Command4");
    neu_nummerieren->setText("<<");
    neu_nummerieren->setToolTip("Positionen neu nummerieren und berechnen");
    neu_nummerieren->setFocusPolicy(Qt::NoFocus);
    on(neu_nummerieren, &QToolButton::clicked, this, [this] {
        zeilen_->Fertig();
        Q_EMIT stand_.Positionen_geaendert();
    });
    leiste->addWidget(neu_nummerieren);
    Lb_ohne_Preis = named(new Label, "Lb_ohne_Preis");
    Lb_ohne_Preis->setStyleSheet("color: " + QColor(look::warning).name());
    Lb_ohne_Preis->setShortens(true);
    leiste->addWidget(Lb_ohne_Preis, 1);
    const auto schalter = [&](const char* name, const char* text, const char* tip, const QKeySequence& taste,
                              bool Vorgangsstand::*ansicht) {
        auto* knopf = named(new QToolButton, name);
        knopf->setText(text);
        knopf->setToolTip(tip);
        knopf->setCheckable(true);
        knopf->setFocusPolicy(Qt::NoFocus); // typing goes on in the grid
        leiste->addWidget(knopf);
        on(knopf, &QToolButton::clicked, this, [this, ansicht] { umschalten(ansicht); });
        on(new QShortcut(taste, this), &QShortcut::activated, knopf, [knopf] {
            if (knopf->isVisible())
                knopf->click();
        });
        return knopf;
    };
    cmd_F9 = schalter("cmd_F9", "EK", "Einkaufs- und Listenpreise", {}, &Vorgangsstand::EK_Spalten_offen);
    cmd_f10 = schalter("cmd_f10", "FP", "Nachlaß und Festpreis (F8)", Qt::Key_F8,
                       &Vorgangsstand::Preisvorgabe_offen);
    cmd_F11 = schalter("cmd_F11", "EP", "Einzelpreise, in Angebot und Auftrag auch auf dem Papier (F11)",
                       Qt::Key_F11, &Vorgangsstand::Preisspalten_offen);
    cmd_F12 = schalter("cmd_F12", "Gesamt", "Gesamtbeträge (F12)", Qt::Key_F12, &Vorgangsstand::Summen_offen);

    cmd_gs = named(new QToolButton, "cmd_gs");
    cmd_gs->setText("Kalk.");
    cmd_gs->setToolTip("Kalkulation: Kosten, Aufschläge, Arbeitsstunden (Strg+K)");
    cmd_gs->setShortcut(QKeySequence("Ctrl+K"));
    cmd_gs->setFocusPolicy(Qt::NoFocus);
    leiste->addWidget(cmd_gs);
    on(cmd_gs, &QAbstractButton::clicked, this, &Positionsblatt::Kalkulation_zeigen);

    auto* alles = new QVBoxLayout(this);
    alles->setContentsMargins({});
    alles->setSpacing(look::gap / 2);
    alles->addLayout(leiste);
    alles->addWidget(grid_, 1);
}

void Positionsblatt::umschalten(bool Vorgangsstand::*ansicht) {
    stand_.*ansicht = !(stand_.*ansicht);
    if (stand_.Preisvorgabe_offen && ansicht == &Vorgangsstand::Preisvorgabe_offen)
        stand_.Summen_offen = true; // it stands among the totals
    Q_EMIT stand_.Ansicht_geaendert();
    if (!(stand_.*ansicht))
        grid_->setFocus();
}

void Positionsblatt::Anzeigen_Preisspalten() {
    const bool preise = stand_.Preisspalten_offen, alle = preise && stand_.EK_Spalten_offen;
    cmd_F9->setVisible(hat_Artikel() && !einstellungen.Pfad_Systemhaus.isEmpty());
    cmd_f10->setVisible(hat_Artikel());
    cmd_F11->setVisible(hat_Artikel());
    cmd_gs->setVisible(hat_Artikel());
    cmd_F9->setChecked(stand_.EK_Spalten_offen);
    cmd_f10->setChecked(stand_.Preisvorgabe_offen);
    cmd_F11->setChecked(preise);
    cmd_F12->setChecked(stand_.Summen_offen);

    if (hat_Artikel())
        for (const auto& [welche, sichtbar] : {std::pair(Positionsspalte::VK_Preis, preise),
                                               {Positionsspalte::Gesamt, preise},
                                               {Positionsspalte::Rabtyp, alle},
                                               {Positionsspalte::Liste, alle},
                                               {Positionsspalte::EK, alle}}) {
            GridColumn anders = grid_->columns()[int(welche)];
            anders.hidden = !sichtbar;
            grid_->changeColumn(int(welche), anders);
        }
    Kurztext_anpassen();
}

/// The texts get the room that the figures leave.
void Positionsblatt::Kurztext_anpassen() {
    static constexpr double Mindestbreite = 1000;
    if (!zeilen_)
        return;
    const int kurztext = grid_->column("Kurztext");
    int frei = grid_->viewport()->width();
    for (int spalte = 0; spalte < grid_->columnCount(); ++spalte)
        if (spalte != kurztext && !grid_->isColumnHidden(spalte))
            frei -= grid_->columnWidth(spalte);
    GridColumn anders = grid_->columns()[kurztext];
    anders.width = qMax(Mindestbreite, toTwips(frei));
    grid_->changeColumn(kurztext, anders);
}

bool Positionsblatt::eventFilter(QObject* object, QEvent* event) {
    if (event->type() == QEvent::Resize)
        Kurztext_anpassen();
    const auto* klick =
        event->type() == QEvent::MouseButtonPress ? static_cast<QMouseEvent*>(event) : nullptr;
    if (klick && grid_->rowAt(klick->position().toPoint()) < 0 && Eingabe_beenden()) {
        const int letzte = grid_->rowCount();
        if (klick->button() != Qt::RightButton) // the menu is for the marked row
            grid_->setCurrent(letzte);
        // After a right click, the marked row may be another than the empty one that ends the list.
        weg_.vormerken(letzte > 0 && zeilen_->leer(letzte - 1) ? letzte - 1 : letzte);
    }
    return QWidget::eventFilter(object, event);
}
