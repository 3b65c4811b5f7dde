#pragma once

#include <QString>

/// An Error for a factor by which amounts would vanish or burst.
void Faktor_pruefen(double Faktor);

/// Only the name changes, in the database and in the table heads of the price list.
void Umbenennen_Waehrung(const QString& neue);

/// Divides every amount by the factor, 1.95583 from DM to EUR, and renames the currency: all of it or, after
/// an Error, nothing. Documents still add up afterwards, and what was paid stays paid.
void Umstellen_Waehrung(const QString& neue, double Faktor);
