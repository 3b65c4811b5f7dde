#pragma once

#include "gridframe/cFeldliste.h"
#include "parts/Planungslisten.h"
#include "printengine/cl_PrintV.h"

/// Prints a list of planned orders, each order on pages of its own. A delivery note is followed by the
/// packing lists of its groups.
///
///     const Planungsauftrag auftrag{Planungsliste::Lieferschein, {7}, 1};
///     Ausgabe_Planung(druck, auftrag, Planungsfelder(auftrag));
void Ausgabe_Planung(cl_PrintV& druck, const Planungsauftrag& auftrag, const cFeldliste& felder);
