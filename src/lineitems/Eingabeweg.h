#pragma once

#include "lineitems/Positionszeilen.h"

/// Where what is typed goes, in any kind of document.
///
/// - Enter and Tab lead through the fields that a new row needs, and from the last one to the next new row.
/// - A row begins with the quantity; left empty, or passed by letters, that is 1. Who begins a document with
///   letters, or a row in its number, gets the number first from then on. Enter alone is "one piece": then
///   the quantity stays first.
/// - After a heading's name, a number alone is no second text of it, but begins the next row.
/// - Elsewhere, Enter opens the cell to correct it. After that, it leads back to where he was typing. Tab
///   leads to the next cell, but back as well for who ends new rows by it.
/// - After a command, such as "Speichern" or "Bearbeiten", what is typed goes on as after Enter. But in a new
///   row that was not found, or lacks something else, it corrects what was clicked.
/// - Where a row was removed, below those that were taken over, and after a click below them all, the next
///   key begins a new row.
/// - Of a single article that was looked up, and of a row that was copied or entered in its pane, the
///   quantity can be typed first. Tab leads to a price that the pane left open.
/// - The frame shows the cell that is typed in next. While that is another one, the whole row is marked.
class Eingabeweg : public QObject {
public:
    Eingabeweg(Grid* grid, const std::unique_ptr<Positionszeilen>& zeilen); ///< of whichever document is open

    /// Where rows come in: below the current one; without one, last, or first while the heading is marked.
    int Einfuegestelle() const;
    void neue_Zeile(int stelle);
    void fuehren(int zeile, int spalte);  ///< to a field that the new row needs
    void begonnen(int zeile, int spalte); ///< the user begins to type there, in a new row
    void getippt(int zeile, int spalte);  ///< what he typed there was taken
    /// A number in place of a new heading's second text goes to the next row: `zeile` and `spalte` follow it.
    bool weitergegeben(int& zeile, int& spalte);
    /// The next key begins a new row there, unless the user goes elsewhere first or is in one.
    void vormerken(int stelle);
    void Menge_erwarten(int zeile); ///< of the position that has just come: a number is meant for it
    void erledigt();                ///< the current position was meant for a command, not for the next key
    /// Elsewhere: what is typed next begins another row, unless he had come to the quantity or an open price.
    void ausgefuellt(int stelle, bool mit_Preis);
    void woanders(); ///< the user has moved or clicked
    /// To where he was typing, or else to a new row.
    void zurueck();
    bool Taste(const QKeyEvent* event); ///< false when the grid is to do the rest

private:
    bool neu(int zeile, int spalte) const;
    bool fertig(int zeile) const { return Zeile_fertig_ && Feld_.row() + 1 == zeile; }
    QList<int> Felder(int zeile) const;
    bool weiter(int zeile, int spalte, std::optional<bool> tab = {});
    bool zum_Preis(int zeile); ///< or past it; false when nothing is open there
    void Feld_suchen(QChar zeichen, bool erste_Zeile);
    void lernen(int zeile, int spalte);
    bool eventFilter(QObject* grid, QEvent* event) override;

    Grid* grid_;
    const std::unique_ptr<Positionszeilen>& zeilen_;
    // Where the next key leads by itself. After a command the grid knows that it does: Grid::goesOn()
    QPersistentModelIndex Feld_; ///< where he is typing
    bool Feld_getippt_ = false;  ///< what he typed there was taken: the next one follows
    bool Zeile_fertig_ = false;  ///< its row was saved in its pane: nothing else has to be typed there
    // What it does instead, until he goes elsewhere
    int Platz_ = -1;           ///< where the next key begins a row
    bool Menge_offen_ = false; ///< but a number is the quantity of the current one
    // His habits
    std::optional<bool> Nummer_zuerst_; ///< until the first row tells, nobody knows
    bool Tab_beendet_ = false;          ///< he has ended the last new row by it
    bool Pfeil_beendet_ = false;        ///< and the last field by Right, which else only leads along the row
};
