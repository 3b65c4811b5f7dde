#pragma once

#include "gridframe/cFeldliste.h"
#include "parts/Planungslisten.h"

/// The columns of a list of planned orders on paper.
cFeldliste Planungsfelder(const Planungsauftrag& auftrag);
