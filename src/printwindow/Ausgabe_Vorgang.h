#pragma once

#include "gridframe/cFeldliste.h"
#include "printengine/cl_PrintV.h"
#include "printwindow/Druckauftrag.h"

/// Prints the documents of a job one after the other, each with its texts, its positions in these columns and
/// its sums, and before it, if wanted, its covering letter. Returns the pages on which they begin. No window
/// prints commission statements today.
///
///     cl_PrintV druck("Standard");
///     Ausgabe_Vorgang(druck, auftrag, Positionsfelder(Beleg::Angebot, 1, true));
QList<int> Ausgabe_Vorgang(cl_PrintV& druck, const Druckauftrag& auftrag, const cFeldliste& felder);
