#include "lineitems/Eingabeweg.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"

Eingabeweg::Eingabeweg(Grid* grid, const std::unique_ptr<Positionszeilen>& zeilen)
    : grid_(grid), zeilen_(zeilen) {
    grid->installEventFilter(this);
    on(grid, &Grid::currentMoved, this, [this] { Platz_ = -1; });
    on(grid, &Grid::cellClicked, this, [this](int zeile, int spalte) {
        Platz_ = -1;
        if (spalte == grid_->column("Nummer")) // a click on the quantity tells nothing until he types there
            lernen(zeile, spalte);
    });
    on(grid, &Grid::cellDone, this, [this](int zeile, int spalte, bool* gegangen, bool tab) {
        if (!weiter(zeile, spalte) && !(tab && grid_->moveAlong()))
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
    tippen(stelle + 1, naechstes_Feld(stelle + 1));
}

void Eingabeweg::tippen(int zeile, int spalte) {
    grid_->setCurrent(zeile, spalte);
    Feld_ = grid_->currentIndex();
    Platz_ = -1;
}

void Eingabeweg::getippt(int zeile, int spalte) {
    lernen(zeile, spalte);
    tippen(zeile, spalte);
}

/// Who goes to another field to begin a row begins there from then on.
void Eingabeweg::lernen(int zeile, int spalte) {
    const int menge = grid_->column("Menge"); // documents without articles have none
    if (menge < 0 || zeile == 0 || !zeilen_->leer(zeile - 1))
        return;
    const bool selbst = Feld_.row() + 1 != zeile || Feld_.column() != spalte;
    if (spalte == menge ? selbst || !Nummer_zuerst_ : selbst && spalte == grid_->column("Nummer"))
        Nummer_zuerst_ = spalte != menge;
}

void Eingabeweg::Platz(int stelle) {
    const int zeile = grid_->currentRow();
    if (zeile > 0 && zeilen_->typ(zeile - 1) == Postyp::Neu)
        tippen(zeile, naechstes_Feld(zeile));
    else
        Platz_ = stelle;
}

bool Eingabeweg::Taste(const QKeyEvent* event) {
    const int zeile = grid_->currentRow();
    const bool allein = !(event->modifiers() & ~Qt::KeypadModifier), enter = allein && isEnter(event),
               schreibt = !isShortcut(event) && !event->text().isEmpty() && event->text()[0].isPrint();
    if (allein && event->key() == Qt::Key_Down && zeile == grid_->rowCount()) {
        neue_Zeile(zeile);
        return true;
    }
    const bool zahl = schreibt && QStringView(u"0123456789-,").contains(event->text()[0]);
    if (zeile > 0 && Platz_ < 0)
        return (enter || (schreibt && gehoert_weiter(zeile, zahl))) && weiter(zeile, grid_->currentColumn())
               && enter;
    if (!enter && !schreibt)
        return false;
    neue_Zeile(Einfuegestelle());
    if (schreibt && !zahl && grid_->currentColumn() == grid_->column("Menge")) {
        if (Nummer_zuerst_.has_value() && grid_->rowCount() > 1)
            tippen(grid_->currentRow(), grid_->column("Nummer"));
        else // it tells how he begins
            grid_->setCurrent(grid_->currentRow(), grid_->column("Nummer"));
    }
    return enter; // the grid opens the field for what is typed
}

/// He has saved before he left an article's field: what fits the next one, and not this, goes there.
bool Eingabeweg::gehoert_weiter(int zeile, bool zahl) const {
    const int spalte = grid_->currentColumn(), menge = grid_->column("Menge");
    return grid_->goesOn() && menge >= 0 && neu(zeile) && !grid_->isEditable(zeile, grid_->column("Kurztext"))
           && (spalte == menge ? Nummer_zuerst_.value_or(false) && !zahl
                               : spalte == grid_->column("Nummer") && zahl);
}

/// The grid keeps Tab to itself.
bool Eingabeweg::eventFilter(QObject*, QEvent* event) {
    const auto* taste = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event) : nullptr;
    return taste && taste->key() == Qt::Key_Tab && !isShortcut(taste) && !grid_->isEditing()
           && weiter(grid_->currentRow(), grid_->currentColumn());
}

/// A row that is begun, or has become a position while it is typed.
bool Eingabeweg::neu(int zeile) const {
    return zeile > 0 && (zeilen_->typ(zeile - 1) == Postyp::Neu || Feld_.row() + 1 == zeile);
}

/// Those that the row needs, in his order.
QList<int> Eingabeweg::Felder(int zeile) const {
    return zeilen_->Eingabefelder(zeile - 1, Nummer_zuerst_.value_or(false));
}

/// Where he left off there, or the first one.
int Eingabeweg::naechstes_Feld(int zeile) const {
    return Feld_.row() + 1 == zeile ? Feld_.column() : Felder(zeile).first();
}

/// From a field of a new row; false elsewhere, and while nothing was typed there.
bool Eingabeweg::weiter(int zeile, int spalte) {
    if (!neu(zeile))
        return false;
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
    neue_Zeile(zeile);
    return true;
}

/// To where he was typing; below an article that was looked up, which needs nothing more.
void Eingabeweg::zurueck() {
    const int zeile = Feld_.row() + 1;
    grid_->setAutoScroll(false); // who corrects a long document stays there until he types on
    if (zeile > 0 && Felder(zeile).contains(Feld_.column()))
        tippen(zeile, Feld_.column());
    else
        neue_Zeile(zeile > 0 ? zeile : grid_->rowCount());
    grid_->setAutoScroll(true);
}
