#pragma once

#include "platform/data/Recordset.h"

#include <array>

/// The columns of a postal address. Those of a document's delivery begin with an "l".
inline constexpr std::array Anschriftspalten = {"Anschrift1", "Anschrift2", "Anschrift3", "Strasse",
                                                "LKZ",        "PLZ",        "Ort"};
/// Such an address as paper shows it: names and street, then country, postcode and town. Two that give the
/// same are the same.
std::array<QString, 2> Postanschrift(const Recordset& rs, const QString& vorsatz = {});
