/*
 * Shows a list of the calculation in a grid and carries typed numbers back into it. Derived sheets
 * supply rows and values; here grid rows, counted from 1 with the sums first, become list rows
 * through zeilen_, which auffrischen() fills.
 */
#include "evaluation/cTabelle.h"

#include "gridframe/cl_flexgrid.h"
#include "platform/text/Numbers.h"

cTabelle::~cTabelle() {
    grid_->setColumns({}); // which leaves these rows
}

void cTabelle::Spalten_setzen(const QList<GridColumn>& spalten) {
    const Grid::Filling filling(grid_);
    Listenspalten_setzen(grid_, spalten);
    grid_->setSelecting(Grid::Selecting::Cells);
    auffrischen();
    // The cursor starts on the first cell that takes a number, searched row by row.
    for (int row = 1; row <= rowCount(); ++row)
        for (int column = 1; column <= spalten.size(); ++column)
            if (isEditable(row, column))
                return grid_->setCurrent(row, column);
}

void cTabelle::auffrischen() {
    const int row = grid_->currentRow(), column = grid_->currentColumn();
    const Grid::Filling filling(grid_);
    zeilen_ = Zeilen();
    grid_->setSource(this);
    for (int i = 0; i < zeilen_.size(); ++i)
        if (const int ebene = Ebene(zeilen_[i]); ebene > 0)
            grid_->setLevel(i + 1 + int(mit_Summen_), ebene);
    if (mit_Summen_) {
        grid_->setLevel(1, grid_->level(2)); // nothing belongs to it
        grid_->setBold(1, -1, true);
    }
    // Fewer rows may be left: from row 9 the cursor goes to row 5 if only 5 remain.
    if (row > 0 && rowCount() > 0)
        grid_->setCurrent(qMin(row, rowCount()), column);
}

Value cTabelle::value(int row, int column) const {
    const int zeile = Zeile(row);
    return (zeile < 0 ? Summen() : Werte(zeile)).value(column - 1);
}

void cTabelle::take(int row, int column, const QString& text) {
    // Everything is tried on a copy, so if reading the number or reckoning throws, the calculation
    // stays as it was.
    Nachkalkulation neue = kalkulation_;
    constexpr double groesste = 1e9;
    eintragen(neue, Zeile(row), column, text::numberWithin(text, {auch_negativ() ? -groesste : 0, groesste}));
    neue.rechnen();
    kalkulation_ = neue;
    grid_->refresh();
    Q_EMIT DataModified(row, column);
}

bool cTabelle::isEditable(int row, int column) const {
    const int zeile = Zeile(row);
    return zeile >= 0 && aenderbar(zeile, column);
}

GridSource::Look cTabelle::look(int row, int) const {
    const int zeile = Zeile(row);
    return zeile < 0 ? Look() : Aussehen(zeile);
}
