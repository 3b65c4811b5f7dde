#pragma once

#include <QString>

#include <functional>

/// Before changes would be dropped: Yes stores them, No drops them, and with false the user wants to stay.
///
///     return !geaendert() || Aenderungen_klaeren("Der Text wurde noch nicht gespeichert!",
///                                                [this] { speichern(); });
bool Aenderungen_klaeren(const QString& anlass, const std::function<void()>& speichern);
