#pragma once

#include <QString>

// The fields of files whose columns have fixed places.

/// Cut or filled with blanks to the width. Characters that would move the next field become blanks.
QString Textfeld(const QString& text, int breite);
/// Filled with zeros; an Error for what the field cannot hold: negative or too long numbers.
QString Zahlfeld(qint64 zahl, int breite);
/// A quantity with three decimals.
QString Mengenfeld(double menge, int breite);
