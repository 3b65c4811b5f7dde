#pragma once

#include "gridframe/cFeldliste.h"

/// The columns that a table on paper shows, `breite` twips wide together: those with VarCol share what the
/// others leave, in the proportion of their own widths. Where that is less than half of these, all columns
/// shrink alike. Their Druckbreite says how wide they should have been.
cFeldliste Druckspalten(const cFeldliste& felder, double breite, bool PrintFlag1 = true,
                        bool PrintFlag2 = false);
