#include "lineitems/Positionsblatt.h"
#include "platform/forms/Guard.h"

#include <QMenu>

void Positionsblatt::Anzeigen_Positionsmenue(const QPoint& stelle) {
    if (!Eingabe_beenden())
        return;
    const bool aufZeile = grid_->currentRow() > 0;
    auto* menue = new QMenu(this);
    menue->setAttribute(Qt::WA_DeleteOnClose);
    const auto eintrag = [&](Befehl befehl, const QString& text, bool sichtbar) {
        QAction* aktion = menue->addAction(text);
        aktion->setObjectName(QString("mnu_Position(%1)").arg(int(befehl)));
        aktion->setVisible(sichtbar);
        on(aktion, &QAction::triggered, this, [this, befehl] { mnu_Position(befehl); });
    };
    eintrag(Kopieren, "Kopieren", aufZeile);
    eintrag(Ausschneiden, "Ausschneiden", aufZeile);
    eintrag(Einfuegen, "Einfügen", Ablage_.isValid());
    eintrag(Loeschen, "Löschen", aufZeile);
    if (aufZeile || Ablage_.isValid())
        menue->popup(stelle);
    else
        delete menue;
}

void Positionsblatt::mnu_Position(Befehl befehl) {
    if (befehl == Einfuegen)
        return Zeile_einfuegen();
    Ablage_ = QPersistentModelIndex();
    if (befehl == Loeschen)
        return Zeile_loeschen();
    Ablage_ = grid_->currentIndex();
    Ablage_Ausschneiden_ = befehl == Ausschneiden;
}

void Positionsblatt::Zeile_einfuegen() {
    if (!Ablage_.isValid())
        return;
    const int stelle = Einfuegestelle();
    zeilen_->kopieren(Ablage_.row(), stelle, !Ablage_Ausschneiden_);
    const QPersistentModelIndex neue = grid_->model()->index(stelle, 0);
    if (Ablage_Ausschneiden_)
        zeilen_->entfernen(Ablage_.row());
    grid_->setCurrent(neue.row() + 1);
    Ablage_ = QPersistentModelIndex();
    Zeilen_entfernt();
}
