#include "lineitems/Eingabeweg.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/text/Numbers.h"

Eingabeweg::Eingabeweg(Grid* grid, const std::unique_ptr<Positionszeilen>& zeilen)
    : grid_(grid), zeilen_(zeilen) {
    grid->installEventFilter(this);
    grid->setEnterEdits(true);
    grid->setMarksRow([this] { return (Platz_ >= 0 && !Menge_offen_) || grid_->goesOn(); });
    on(grid, &Grid::currentMoved, this, &Eingabeweg::woanders);
    on(grid, &Grid::cellClicked, this, &Eingabeweg::woanders);
    on(grid, &Grid::cellDone, this, [this](int zeile, int spalte, bool* bleibt, bool tab) {
        Pfeil_beendet_ = false;
        if (Menge_offen_)
            neue_Zeile(zeile);
        else if (!weiter(zeile, spalte, tab) && !(tab && !Tab_beendet_ && grid_->moveAlong()))
            zurueck();
        *bleibt = true;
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
    fuehren(stelle + 1, Felder(stelle + 1).first());
}

void Eingabeweg::fuehren(int zeile, int spalte) {
    grid_->setCurrent(zeile, spalte);
    Feld_ = grid_->currentIndex();
    Feld_getippt_ = Zeile_fertig_ = false;
}

void Eingabeweg::begonnen(int zeile, int spalte) {
    lernen(zeile, spalte);
    fuehren(zeile, spalte);
}

void Eingabeweg::getippt(int zeile, int spalte) {
    Feld_getippt_ |= Feld_ == grid_->model()->index(zeile - 1, spalte);
}

bool Eingabeweg::weitergegeben(int& zeile, int& spalte) {
    const int menge = grid_->column("Menge");
    const QString text = grid_->text(zeile, spalte);
    const auto zahl = text::toNumber(text);
    if (menge < 0 || zeilen_->typ(zeile - 1) != Postyp::Titel || spalte != grid_->column("Nummer")
        || Feld_ != grid_->model()->index(zeile - 1, spalte) || !zahl
        || !grid_->columns()[menge].range.contains(*zahl))
        return false;
    zeilen_->take(zeile, spalte, {});
    zeilen_->einfuegen(zeile++);
    spalte = Felder(zeile).first();
    lernen(zeile, spalte);
    Feld_ = grid_->model()->index(zeile - 1, spalte);
    zeilen_->take(zeile, spalte, text);
    return true;
}

/// Who begins a row in another field than he was led to, or his first one, begins there from then on.
void Eingabeweg::lernen(int zeile, int spalte) {
    const int menge = grid_->column("Menge"), nummer = grid_->column("Nummer");
    const bool gefuehrt = Nummer_zuerst_.has_value() && Feld_ == grid_->model()->index(zeile - 1, spalte);
    if (menge >= 0 && zeilen_->leer(zeile - 1) && (spalte == menge || spalte == nummer) && !gefuehrt)
        Nummer_zuerst_ = spalte == nummer;
}

void Eingabeweg::woanders() {
    Platz_ = -1;
    Menge_offen_ = false;
    grid_->viewport()->update();
}

void Eingabeweg::Menge_erwarten(int zeile) {
    if (!grid_->isEditable(zeile, grid_->column("Kurztext"))) // an article's
        return fuehren(zeile, grid_->column("Menge"));
    vormerken(zeile);
    Menge_offen_ = true;
}

void Eingabeweg::vormerken(int stelle) {
    const int zeile = grid_->currentRow();
    if (zeile > 0 && zeilen_->typ(zeile - 1) == Postyp::Neu)
        return Feld_.row() + 1 == zeile ? zurueck() : fuehren(zeile, Felder(zeile).first());
    woanders(); // no quantity is awaited any more
    Platz_ = stelle;
}

void Eingabeweg::erledigt() {
    const int zeile = grid_->currentRow(), spalte = grid_->currentColumn();
    if (zeile == 0 || zeilen_->typ(zeile - 1) == Postyp::Neu || Menge_offen_)
        return;
    // While a new row lacks something, as no article does, he corrects what he has clicked there.
    const QList<int> felder = zeilen_->Eingabefelder(zeile - 1, false);
    const bool dort = Feld_ == grid_->currentIndex()
                          ? !Feld_getippt_
                          : Feld_.row() + 1 == zeile && !Zeile_fertig_ && felder.contains(spalte)
                                && !(Feld_getippt_ && Feld_.column() == felder.last());
    if (!dort)
        grid_->setGoesOn();
}

void Eingabeweg::ausgefuellt(int stelle, bool mit_Preis) {
    if (Feld_.row() != stelle)
        return;
    const bool hier = grid_->currentRow() == stelle + 1;
    if (!mit_Preis && Feld_.column() == grid_->column("VK_Preis")) { // he still types it
        if (hier)
            fuehren(stelle + 1, Feld_.column());
        return;
    }
    Zeile_fertig_ = true;
    Feld_getippt_ |= Feld_.column() != grid_->column("Menge"); // how many is still to come
    if (hier)
        erledigt();
}

bool Eingabeweg::Taste(const QKeyEvent* event) {
    const int zeile = grid_->currentRow(), spalte = grid_->currentColumn();
    const bool allein = !(event->modifiers() & ~Qt::KeypadModifier), enter = allein && isEnter(event);
    if (allein && event->key() == Qt::Key_Down && zeile == grid_->rowCount()) {
        neue_Zeile(zeile);
        return true;
    }
    if (allein && event->key() == Qt::Key_Right && zeile > 0) {
        Pfeil_beendet_ |= !event->spontaneous(); // the grid sends it on from the field that it has ended
        if (Pfeil_beendet_ && (grid_->goesOn() || zeilen_->typ(zeile - 1) == Postyp::Neu)
            && weiter(zeile, spalte))
            return true; // he types a new row
    }
    if (!enter && !writes(event))
        return false;
    const bool erste_Zeile = grid_->rowCount() == 0;
    if (Menge_offen_ && !enter && !grid_->goesOn() && !event->text()[0].isLetter())
        return false; // it has the frame
    if (zeile == 0 || Platz_ >= 0) {
        neue_Zeile(Einfuegestelle());
        if (enter)
            lernen(grid_->currentRow(), grid_->currentColumn()); // "one piece": he begins with the quantity
    } else if (grid_->goesOn()) {
        if (!(enter && zum_Preis(zeile)) && !weiter(zeile, spalte))
            zurueck();
    } else if (enter) {
        return zum_Preis(zeile) || weiter(zeile, spalte, false);
    } else if (zeilen_->typ(zeile - 1) == Postyp::Neu && !grid_->isEditable(zeile, spalte)) {
        weiter(zeile, spalte); // he has clicked at its beginning
    }
    if (!enter)
        Feld_suchen(event->text()[0], erste_Zeile);
    return enter; // else the grid opens the field for what is typed
}

/// For what begins so: no number of an article begins with a sign, and no quantity with a letter.
void Eingabeweg::Feld_suchen(QChar zeichen, bool erste_Zeile) {
    const int menge = grid_->column("Menge"), nummer = grid_->column("Nummer");
    const auto leer = [this] { return zeilen_->leer(grid_->currentRow() - 1); };
    if (menge < 0 || zeichen.isDigit())
        return;
    if (zeichen == u'-' || zeichen == u',') {
        if (grid_->currentColumn() == nummer && leer())
            grid_->setCurrent(grid_->currentRow(), menge);
        return;
    }
    const int zeile = grid_->currentRow();
    const bool gefunden = !grid_->isEditable(zeile, grid_->column("Kurztext"));
    if (grid_->currentColumn() == menge && (gefunden || fertig(zeile)))
        weiter(zeile, menge); // of that one it stays 1
    if (grid_->currentColumn() != menge || !leer())
        return;
    if (erste_Zeile || !Nummer_zuerst_.has_value())
        grid_->setCurrent(grid_->currentRow(), nummer); // it tells how he begins
    else
        weiter(grid_->currentRow(), menge);
}

/// The grid keeps Tab to itself.
bool Eingabeweg::eventFilter(QObject*, QEvent* event) {
    const auto* taste = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event) : nullptr;
    if (!taste || taste->key() != Qt::Key_Tab || isShortcut(taste) || grid_->isEditing())
        return false;
    const int zeile = grid_->currentRow();
    if (zum_Preis(zeile))
        return true;
    if (zeile == 0 || Platz_ != zeile)
        return weiter(zeile, grid_->currentColumn(), true);
    neue_Zeile(zeile); // as any other key
    return true;
}

/// Of a position that was taken over or came from its pane without one.
bool Eingabeweg::zum_Preis(int zeile) {
    const int preis = grid_->column("VK_Preis");
    if ((Platz_ != zeile && !fertig(zeile)) || !grid_->isEditable(zeile, preis)
        || grid_->isColumnHidden(preis) || text::toNumber(grid_->text(zeile, preis)).value_or(0) != 0)
        return false;
    if (grid_->currentColumn() == preis)
        neue_Zeile(zeile); // he leaves it open
    else
        grid_->setCurrent(zeile, preis);
    return true;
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
    const QList<int> felder = zeilen_->Eingabefelder(zeile - 1, Nummer_zuerst_.value_or(false));
    return fertig(zeile) && !felder.isEmpty() ? QList{Feld_.column()} : felder;
}

/// From a field of a new row; false elsewhere, and while nothing was typed there.
bool Eingabeweg::weiter(int zeile, int spalte, std::optional<bool> tab) {
    if (!neu(zeile, spalte))
        return false;
    lernen(zeile, spalte);
    const QList<int> felder = Felder(zeile);
    const qsizetype dieses = felder.indexOf(spalte); // none any more, once an article was found
    for (const int feld : felder.mid(dieses + 1))
        if ((dieses >= 0 || feld > spalte) && grid_->isEditable(zeile, feld)
            && !grid_->isColumnHidden(feld)) {
            fuehren(zeile, feld);
            return true;
        }
    if (zeilen_->typ(zeile - 1) == Postyp::Neu)
        return false;
    Tab_beendet_ = tab.value_or(Tab_beendet_);
    neue_Zeile(zeile);
    return true;
}

/// To where he was typing; below an article that was looked up, which needs nothing more.
void Eingabeweg::zurueck() {
    const int zeile = Feld_.row() + 1;
    grid_->setAutoScroll(false); // who corrects a long document stays there until he types on
    if (zeile > 0 && !Feld_getippt_ && !Zeile_fertig_ && Felder(zeile).contains(Feld_.column()))
        fuehren(zeile, Feld_.column());
    else if (!weiter(zeile, Feld_.column()))
        neue_Zeile(zeile > 0 ? zeile : grid_->rowCount());
    grid_->setAutoScroll(true);
}
