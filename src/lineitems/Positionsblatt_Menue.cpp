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

void Positionsblatt::Anzeigen_Positionsmenue(int zeile, const QPoint& stelle) {
    const bool aufZeile = grid_->currentRow() > 0;
    auto* menue = new QMenu(this);
    menue->setAttribute(Qt::WA_DeleteOnClose);
    bool leer = true;
    const auto eintrag = [&](Befehl befehl, const QString& text, bool sichtbar) {
        QAction* aktion = menue->addAction(text);
        aktion->setObjectName(QString("mnu_Position(%1)").arg(int(befehl)));
        aktion->setVisible(sichtbar);
        leer &= !sichtbar;
        on(aktion, &QAction::triggered, this, [this, befehl] { mnu_Position(befehl); });
    };
    eintrag(Eingeben, "Position eingeben", hat_Artikel());
    menue->addSeparator();
    eintrag(Bearbeiten, "Bearbeiten\tF4", bearbeitbar(grid_->currentRow()));
    menue->addSeparator();
    eintrag(Kopieren, "Kopieren", aufZeile);
    eintrag(Ausschneiden, "Ausschneiden\tStrg+X", aufZeile);
    eintrag(Einfuegen, "Einfügen\tStrg+V", !Ablage_.isEmpty());
    eintrag(Loeschen, "Löschen\tEntf", aufZeile);
    menue->addSeparator();
    eintrag(Zuruecknehmen, zuletzt_geloescht() ? "Löschen rückgängig\tStrg+Z" : "Löschen rückgängig",
            !geloeschte_.isEmpty());
    eintrag(Darueber_einfuegen, "Darüber einfügen", !Ablage_.isEmpty() && aufZeile);
    eintrag(Neue_Zeile, "Neue Zeile darunter\tEinfg", aufZeile);
    eintrag(zeile > 0 ? Titel_darueber : Titel, "Titel eingeben", hat_Artikel());
    if (leer)
        delete menue;
    else
        menue->popup(stelle);
}

void Positionsblatt::mnu_Position(Befehl befehl) {
    if (befehl == Einfuegen || befehl == Darueber_einfuegen)
        return Zeilen_einfuegen(befehl == Darueber_einfuegen);
    Zeilen_loslassen();
    switch (befehl) {
    case Eingeben:
        return Q_EMIT Position_eingeben();
    case Titel:
        return Titel_eingeben(weg_.Einfuegestelle());
    case Titel_darueber:
        return Titel_eingeben(grid_->currentRow() - 1);
    case Neue_Zeile:
        return weg_.neue_Zeile(weg_.Einfuegestelle());
    case Bearbeiten:
        return Q_EMIT Position_bearbeiten(grid_->currentRow() - 1);
    case Loeschen:
        return Zeilen_loeschen();
    case Zuruecknehmen:
        return Loeschen_zuruecknehmen();
    default:
        Zeilen_halten(befehl == Ausschneiden);
        weg_.erledigt();
    }
}

/// In front of what stands there, or in the empty row that was begun.
void Positionsblatt::Titel_eingeben(int stelle) {
    if (stelle == zeilen_->rowCount() || !zeilen_->leer(stelle))
        weg_.neue_Zeile(stelle);
    weg_.fuehren(stelle + 1, int(Positionsspalte::Titel));
}

/// All that are marked, for "Einfügen". Until then, those that are to leave their place are grey.
void Positionsblatt::Zeilen_halten(bool ausschneiden) {
    Ablage_Ausschneiden_ = ausschneiden;
    grid_->copySelection(); // a second Ctrl+V brings no older text
    for (const int zeile : markierte_Zeilen()) {
        Ablage_ << grid_->model()->index(zeile - 1, 0);
        if (ausschneiden)
            grid_->setBackColor(zeile, -1, qRgb(200, 200, 200));
    }
}

void Positionsblatt::Zeilen_loslassen() {
    for (const QPersistentModelIndex& zeile : std::exchange(Ablage_, {}))
        if (zeile.isValid())
            grid_->setBackColor(zeile.row() + 1, -1, 0);
}

void Positionsblatt::Zeilen_einfuegen(bool darueber) {
    if (Ablage_.isEmpty() || !stand_.Position_uebernehmen())
        return;
    // Deleted since, or filled just now from the open pane.
    Ablage_.removeIf([](const QPersistentModelIndex& zeile) { return !zeile.isValid(); });
    if (Ablage_.isEmpty())
        return;
    if (!Ablage_Ausschneiden_ && istMahnung())
        for (const QPersistentModelIndex& zeile : std::as_const(Ablage_))
            if (stand_.oVorgang->Gemahnte[zeile.row()].Rechnung_id != 0)
                return grid_->setCurrent(zeile.row() + 1); // it counts once
    int nach = darueber ? grid_->currentRow() - 1 : weg_.Einfuegestelle();
    Postyp typ = Postyp::Neu; // Position, if there is one: it alone changes the sum
    for (const QPersistentModelIndex& zeile : std::as_const(Ablage_)) {
        const int von = zeile.row();
        if (typ != Postyp::Position && zeilen_->typ(von) != Postyp::Neu)
            typ = zeilen_->typ(von);
        nach = 1 + (Ablage_Ausschneiden_ ? zeilen_->verschieben(von, nach) : zeilen_->kopieren(von, nach));
    }
    grid_->setCurrent(nach, grid_->column("Menge"));
    weg_.woanders(); // also when it has come back to its place
    if (Ablage_Ausschneiden_ || Ablage_.size() > 1 || !grid_->isEditable(nach, grid_->currentColumn()))
        weg_.erledigt(); // it stays as it is
    Zeilen_loslassen();
    if (typ == Postyp::Neu) // a quantity alone costs nothing
        return;
    if (!Ablage_Ausschneiden_)
        return kopiert_oder_geloescht(typ);
    zeilen_->Fertig(); // a row that only moved changes no sum
    Q_EMIT stand_.Positionen_geaendert();
}
