#pragma once

#include "platform/data/Recordset.h"

/// A column that not every kind of document brings along: Null where it is missing.
inline Value Feldwert(const Recordset& rs, QAnyStringView feld) {
    const int spalte = rs.fieldIndex(feld);
    return spalte < 0 ? Value() : rs[spalte];
}
