#pragma once

#include "platform/text/Error.h"

/// Refuses what the user has entered. Names the column that it was meant for, so that a window can go back to
/// its box.
class Eingabefehler : public Error {
public:
    Eingabefehler(const QString& spalte, const QString& text) : Error(text), Spalte(spalte) {}
    const QString Spalte;
};
