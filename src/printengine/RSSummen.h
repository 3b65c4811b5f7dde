#pragma once

#include "printengine/Summenblock.h"
#include "shell/Dokumentart.h"

/// The sums of a stored document. A final invoice takes off the down payments and partial invoices of its
/// order; a cancelled one has all amounts with the opposite sign. Variante 3 shows the list price, too.
Summenblock RSSummen(Beleg typ, qint64 id, int Variante = 1);
