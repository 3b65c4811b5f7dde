#pragma once

#include "gridframe/cFeldliste.h"

class Grid;

/// The columns that a table on paper shows, `breite` twips wide together: those with VarCol share what the
/// others leave, in the proportion of their own widths.
cFeldliste Druckspalten(const cFeldliste& felder, double breite, bool PrintFlag1 = true,
                        bool PrintFlag2 = false);

/// The list in which the user ticks the printed columns and types their widths; "*1200" makes one variable.
void Spaltenliste_zeigen(Grid* liste, const cFeldliste& felder);
void Spaltenliste_uebernehmen(const Grid* liste, cFeldliste& felder);
