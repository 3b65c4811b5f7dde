#include "lineitems/Eingabeweg.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"

Eingabeweg::Eingabeweg(Grid* grid, const std::unique_ptr<Positionszeilen>& zeilen)
    : grid_(grid), zeilen_(zeilen) {
    grid->installEventFilter(this);
    const auto woanders = [this] {
        Platz_ = -1;
        erledigt_ = false;
    };
    on(grid, &Grid::currentMoved, this, woanders);
    on(grid, &Grid::cellClicked, this, woanders);
    on(grid, &Grid::cellDone, this, [this](int zeile, int spalte, bool* gegangen, bool tab) {
        if (!weiter(zeile, spalte, tab) && !(tab && !Tab_beendet_ && grid_->moveAlong()))
            zurueck();
        *gegangen = true;
    });
}

int Eingabeweg::Einfuegestelle() const {
    if (Platz_ >= 0)
        return Platz_;
    if (grid_->currentRow() > 0)
        return grid_->currentRow();
    return grid_->selecting() == Grid::Selecting::Row ? 0 : grid_->rowCount(); // the heading was clicked
}

void Eingabeweg::neue_Zeile(int stelle) {
    zeilen_->einfuegen(stelle);
    grid_->setSelecting(Grid::Selecting::Cells);
    tippen(stelle + 1, Felder(stelle + 1).first());
}

void Eingabeweg::tippen(int zeile, int spalte) {
    grid_->setCurrent(zeile, spalte);
    Feld_ = grid_->currentIndex();
    Feld_getan_ = false;
    Platz_ = -1;
}

void Eingabeweg::getan(int zeile, int spalte) {
    Feld_getan_ |= Feld_ == grid_->model()->index(zeile - 1, spalte);
}

void Eingabeweg::getippt(int zeile, int spalte) {
    lernen(zeile, spalte);
    tippen(zeile, spalte);
}

/// Who begins a row in another field than he was led to, or his first one, begins there from then on.
void Eingabeweg::lernen(int zeile, int spalte) {
    const int menge = grid_->column("Menge"), nummer = grid_->column("Nummer");
    const bool gefuehrt = Feld_ == grid_->model()->index(zeile - 1, spalte);
    if (menge >= 0 && zeilen_->leer(zeile - 1) && (spalte == menge || spalte == nummer)
        && (!gefuehrt || !Nummer_zuerst_))
        Nummer_zuerst_ = spalte == nummer;
}

void Eingabeweg::Platz(int stelle) {
    const int zeile = grid_->currentRow();
    if (zeile == 0 || zeilen_->typ(zeile - 1) != Postyp::Neu)
        Platz_ = stelle;
    else if (Feld_.row() + 1 == zeile)
        zurueck();
    else
        tippen(zeile, Felder(zeile).first());
}

void Eingabeweg::erledigt() {
    erledigt_ = zeilen_->typ(grid_->currentRow() - 1) != Postyp::Neu;
}

bool Eingabeweg::Taste(const QKeyEvent* event) {
    const int zeile = grid_->currentRow();
    const bool allein = !(event->modifiers() & ~Qt::KeypadModifier), enter = allein && isEnter(event),
               schreibt = writes(event);
    if (allein && event->key() == Qt::Key_Down && zeile == grid_->rowCount()) {
        neue_Zeile(zeile);
        return true;
    }
    if (!enter && !schreibt)
        return false;
    if (zeile == 0 || Platz_ >= 0)
        neue_Zeile(Einfuegestelle());
    else if (erledigt_)
        zurueck();
    else if (enter)
        return weiter(zeile, grid_->currentColumn(), false);
    else if (grid_->goesOn() && !weiter(zeile, grid_->currentColumn(), Tab_beendet_))
        zurueck();
    if (enter)
        return true;
    const QChar zeichen = event->text()[0];
    const bool Vorzeichen = zeichen == u'-' || zeichen == u',';
    const int menge = grid_->column("Menge"), nummer = grid_->column("Nummer");
    if (Vorzeichen && menge >= 0 && grid_->currentColumn() == nummer
        && zeilen_->leer(grid_->currentRow() - 1))
        grid_->setCurrent(grid_->currentRow(), menge); // no article is called so
    while (!Vorzeichen && !zeichen.isDigit() && keine_Menge()) {
        const int hier = grid_->currentRow();
        if (zeilen_->leer(hier - 1) && (!Nummer_zuerst_ || grid_->rowCount() == 1))
            grid_->setCurrent(hier, nummer); // it tells how he begins
        else if (!weiter(hier, menge, Tab_beendet_))
            break;
    }
    return false; // the grid opens the field for what is typed
}

/// Letters are no quantity of an article that was found, nor of an empty row.
bool Eingabeweg::keine_Menge() const {
    const int zeile = grid_->currentRow(), spalte = grid_->currentColumn();
    return spalte == grid_->column("Menge") && neu(zeile, spalte)
           && (!grid_->isEditable(zeile, grid_->column("Kurztext")) || zeilen_->leer(zeile - 1));
}

/// The grid keeps Tab to itself.
bool Eingabeweg::eventFilter(QObject*, QEvent* event) {
    const auto* taste = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event) : nullptr;
    return taste && taste->key() == Qt::Key_Tab && !isShortcut(taste) && !grid_->isEditing()
           && weiter(grid_->currentRow(), grid_->currentColumn(), true);
}

/// In a row that is begun, or has become a position while it is typed: what stands before the field that he
/// has come to is corrected as in others.
bool Eingabeweg::neu(int zeile, int spalte) const {
    if (zeile == 0)
        return false;
    const QList<int> felder = Felder(zeile);
    return zeilen_->typ(zeile - 1) == Postyp::Neu
           || (Feld_.row() + 1 == zeile && felder.indexOf(spalte) >= felder.indexOf(Feld_.column()));
}

/// Those that the row needs, in his order.
QList<int> Eingabeweg::Felder(int zeile) const {
    return zeilen_->Eingabefelder(zeile - 1, Nummer_zuerst_.value_or(false));
}

/// From a field of a new row; false elsewhere, and while nothing was typed there.
bool Eingabeweg::weiter(int zeile, int spalte, bool tab) {
    if (!neu(zeile, spalte))
        return false;
    lernen(zeile, spalte);
    const QList<int> felder = Felder(zeile);
    const qsizetype dieses = felder.indexOf(spalte);
    for (const int feld : felder.mid(dieses + 1))
        if ((dieses >= 0 || feld > spalte) && grid_->isEditable(zeile, feld)
            && !grid_->isColumnHidden(feld)) {
            tippen(zeile, feld);
            return true;
        }
    if (zeilen_->typ(zeile - 1) == Postyp::Neu)
        return false;
    Tab_beendet_ = tab;
    neue_Zeile(zeile);
    return true;
}

/// To where he was typing; below an article that was looked up, which needs nothing more.
void Eingabeweg::zurueck() {
    const int zeile = Feld_.row() + 1;
    grid_->setAutoScroll(false); // who corrects a long document stays there until he types on
    if (zeile > 0 && !Feld_getan_ && Felder(zeile).contains(Feld_.column()))
        tippen(zeile, Feld_.column());
    else if (!weiter(zeile, Feld_.column(), Tab_beendet_))
        neue_Zeile(zeile > 0 ? zeile : grid_->rowCount());
    grid_->setAutoScroll(true);
}
