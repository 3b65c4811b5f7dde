#pragma once

#include "platform/text/Value.h"

#include <functional>

// What the head rows of quotations, orders and invoices say of their money.

/// The tax rate that the office's documents begin with, in hundredths of a percent: 1900.
int MwSt_Satz_des_Bueros();

/// Older programs left out what follows from the rest, and wrote "226295.0" or "7.6". From now on it is
/// stored as everybody reads it: lists, sums and paper.
void Belegsummen_nachtragen();

/// Reads a document: an Error tells which one it was then, "Rechnung 17: ...".
void Beleg_lesen(const QString& art, const Value& nummer, const std::function<void()>& lesen);
