#include "lineitems/Positionsblatt.h"
#include "platform/forms/Guard.h"

#include <QMenu>

/// A position or a title, which can be shown in full.
bool Positionsblatt::bearbeitbar(int zeile) const {
    return hat_Artikel() && zeile > 0 && zeilen_->typ(zeile - 1) != Postyp::Neu;
}

void Positionsblatt::Doppelklick(int zeile, int spalte) {
    if (zeile > 0)
        zeile = grid_->currentRow(); // the first click has chosen it, but may have brought one above it
    if (bearbeitbar(zeile))
        Q_EMIT Position_bearbeiten(zeile - 1, spalte);
    else if (zeile > 0)
        grid_->edit(zeile, spalte);
}

void Positionsblatt::Anzeigen_Positionsmenue(const QPoint& stelle) {
    const bool aufZeile = grid_->currentRow() > 0;
    auto* menue = new QMenu(this);
    menue->setAttribute(Qt::WA_DeleteOnClose);
    const auto eintrag = [&](Befehl befehl, const QString& text, bool sichtbar) {
        QAction* aktion = menue->addAction(text);
        aktion->setObjectName(QString("mnu_Position(%1)").arg(int(befehl)));
        aktion->setVisible(sichtbar);
        on(aktion, &QAction::triggered, this, [this, befehl] { mnu_Position(befehl); });
    };
    eintrag(Eingeben, "Position eingeben", hat_Artikel());
    menue->addSeparator();
    eintrag(Bearbeiten, "Bearbeiten\tF4", bearbeitbar(grid_->currentRow()));
    menue->addSeparator();
    eintrag(Kopieren, "Kopieren", aufZeile);
    eintrag(Ausschneiden, "Ausschneiden", aufZeile);
    eintrag(Einfuegen, "Einfügen", Ablage_.isValid());
    eintrag(Loeschen, "Löschen", aufZeile);
    if (hat_Artikel() || aufZeile || Ablage_.isValid())
        menue->popup(stelle);
    else
        delete menue;
}

void Positionsblatt::mnu_Position(Befehl befehl) {
    if (befehl == Einfuegen)
        return Zeile_einfuegen();
    Ablage_ = QPersistentModelIndex();
    if (befehl == Eingeben)
        Q_EMIT Position_eingeben();
    else if (befehl == Bearbeiten)
        Q_EMIT Position_bearbeiten(grid_->currentRow() - 1);
    else if (befehl == Loeschen)
        Zeile_loeschen();
    if (befehl != Kopieren && befehl != Ausschneiden)
        return;
    Ablage_ = grid_->currentIndex();
    Ablage_Ausschneiden_ = befehl == Ausschneiden;
    weg_.erledigt();
}

void Positionsblatt::Zeile_einfuegen() {
    if (!Ablage_.isValid() || !stand_.Position_uebernehmen())
        return;
    const int von = Ablage_.row(), nach = weg_.Einfuegestelle();
    if (!Ablage_Ausschneiden_ && istMahnung() && stand_.oVorgang->Gemahnte[von].Rechnung_id != 0)
        return grid_->setCurrent(von + 1); // it counts once
    const int stelle = Ablage_Ausschneiden_ ? zeilen_->verschieben(von, nach) : zeilen_->kopieren(von, nach);
    grid_->setCurrent(stelle + 1, grid_->column("Menge"));
    if (Ablage_Ausschneiden_ || !grid_->isEditable(stelle + 1, grid_->currentColumn())) // it stays as it is
        weg_.erledigt();
    Ablage_ = QPersistentModelIndex();
    const Postyp typ = zeilen_->typ(stelle);
    if (typ == Postyp::Neu) // a quantity alone costs nothing
        return;
    if (!Ablage_Ausschneiden_)
        return kopiert_oder_geloescht(typ);
    zeilen_->Fertig(); // a row that only moved changes no sum
    Q_EMIT stand_.Positionen_geaendert();
}
