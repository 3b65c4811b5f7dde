#pragma once

#include "gridframe/cFeldliste.h"

// Columns as the printed tables have them.

inline constexpr auto links = Qt::AlignLeft, mitte = Qt::AlignHCenter, rechts = Qt::AlignRight;

inline cFeld Text(const char* name, const QString& term, const char* titel, double breite,
                  bool VarCol = false) {
    return {.Feldname = name, .SQLTerm = term, .Header = titel, .width = breite, .VarCol = VarCol};
}

inline cFeld Zahl(const char* name, const QString& term, const char* titel, double breite,
                  Qt::Alignment ueber, double faktor = 1) {
    return {.Feldname = name,
            .SQLTerm = term,
            .Header = titel,
            .width = breite,
            .Formatstring = "#,##0.00",
            .Faktor = faktor,
            .ValueAlign = rechts,
            .HeaderAlign = ueber};
}

/// Read by the tables themselves, and no choice of the user's.
inline cFeld Beiwerk(const char* name, const QString& term, const char* titel = "") {
    return {.Feldname = name, .SQLTerm = term, .Header = titel, .PrintByFlag2 = true};
}
