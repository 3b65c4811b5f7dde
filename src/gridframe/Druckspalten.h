#pragma once

#include "gridframe/cFeldliste.h"

/// What other columns keep of their widths when those that the user chose need the room.
constexpr double engste_Breite = 0.6;

/// The columns that a table on paper shows, `breite` twips wide together: those with VarCol share what the
/// others leave, in the proportion of their own widths. Where that is less than half of these, the other
/// columns shrink, too, and those with a Druckbreite only after them.
cFeldliste Druckspalten(const cFeldliste& felder, double breite);
