#pragma once

#include "printengine/Summenblock.h"

/// The sums of a stored document, whose head is in the table "Vorgang", "Rechnung", "Mahnung" or
/// "Provision". A final invoice takes off the down payments and partial invoices of its order; a cancelled
/// one has all amounts with the opposite sign. Variante 3 shows the list price, too.
Summenblock RSSummen(const QString& Tabelle, qint64 id, int Variante = 1);
