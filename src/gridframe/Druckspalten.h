#pragma once

#include "gridframe/cFeldliste.h"

/// The columns that a table on paper shows, `breite` twips wide together: those with VarCol share what the
/// others leave, in the proportion of their own widths. Where that is less than half of these, the other
/// columns shrink, too, and those with a Druckbreite, which the user chose, only after them.
cFeldliste Druckspalten(const cFeldliste& felder, double breite, bool PrintFlag1 = true,
                        bool PrintFlag2 = false);
