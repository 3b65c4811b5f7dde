#include "lineitems/Frm_Posgrid.h"

#include "documents/Position.h"
#include "documents/Vorgangsablauf.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>
#include <QGuiApplication>

constexpr QSize Groesse{650, 150}; // leaves the open document's positions in view

Frm_Posgrid::Frm_Posgrid(QWidget* parent)
    : QWidget(parent), Titel_(new Label), Pos_grid(named(new Grid, "Pos_grid")),
      cmd4(named(new QPushButton("&Alle aufnehmen"), "cmd4", 1)) {
    setObjectName("Frm_Posgrid");
    setFocusProxy(Pos_grid);
    Pos_grid->setFixedSize(Groesse);
    Pos_grid->setToolTip("Doppelklick oder Eingabetaste nimmt die markierten Positionen auf");
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte, false);
    spalte->addWidget(Titel_);
    spalte->addWidget(Pos_grid, 1);
    auto* unten = new QHBoxLayout;
    unten->addWidget(hintLabel("Die Preise kommen mit, wie sie dort stehen."), 1);
    unten->addWidget(cmd4);
    spalte->addLayout(unten);

    on(Pos_grid, &Grid::taken, this, [this] {
        const Positionszug zug = gewaehlte();
        if (zug.ids.isEmpty())
            return;
        Q_EMIT Aufnehmen(zug);
        if (QGuiApplication::mouseButtons() == Qt::NoButton) // by Enter: he goes on in the list
            Pos_grid->setFocus();
    });
    Pos_grid->setDragText([this] { return gewaehlte().Text(); });
    on(cmd4, &QPushButton::clicked, this, [this] { Q_EMIT Aufnehmen(Positionszug(Vorgang_id_)); });
}

void Frm_Posgrid::Laden_Posgrid(const TreeNode& dokument) {
    Vorgang_id_ = Key_Suffix(dokument.key).toLongLong();
    Titel_->setText((!dokument.key.startsWith(u'u')      ? "Angebotspositionen: "
                     : ohne_Schlussrechnung(Vorgang_id_) ? "Auftragspositionen: "
                                                         : "Auftragspositionen (schon berechnet): ")
                    + dokument.text);
    const char* nummer = // as in the document, where titles have none
        "case when P.Postyp=1 then (select count(*) from Vorgang_pos as V"
        " where V.Vorgang_id=P.Vorgang_id and V.Postyp=1 and V.nn<=P.nn) end";
    Liste_ = std::make_unique<cl_flexgrid>(cFeldliste{
        cFeld::Versteckt("id", "P.Vorgang_pos_id"),
        {"Pos", nummer, "Pos", 600},
        {"Anz", "P.Menge_gesamt", "Anz", 900, Mengenformat},
        {"LeistNr", "P.Matchcode", "LeistNr", 1500},
        {"Bezeichnung", "case when P.Kurztext<>'' then P.Kurztext else P.Titel end", "Bezeichnung", 6300},
    });
    Liste_->fg_show(Pos_grid,
                    "from Vorgang_pos as P where P.Vorgang_id=" + SQL_Zahl(Vorgang_id_) + " order by P.nn");
    Pos_grid->setSelecting(Grid::Selecting::Rows);
    if (Pos_grid->rowCount() > 0)
        Pos_grid->setCurrent(1);
}

Positionszug Frm_Posgrid::gewaehlte() const {
    return Positionszug(Vorgang_id_, Liste_->Ids("id"));
}
