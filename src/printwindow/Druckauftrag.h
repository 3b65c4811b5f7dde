#pragma once

#include "shell/Dokumentart.h"

/// Stored documents of one kind, and what is printed of them.
struct Druckauftrag {
    Beleg Druckform;
    QList<qint64> ids = {}; ///< in the order in which they are printed
    int Variante = 1;       ///< 0 nothing but covering letters, 1 short, 2 with all texts and pictures,
                            ///< 3 with list prices
    bool mitAnschreiben = false;
    bool mitPosPreisen = true;
    bool mitSummen = true;     ///< invoices and dunning letters always have them
    bool mitErhoehung = false; ///< a dunning letter that comes out raises the level of its invoices

    bool operator==(const Druckauftrag&) const = default;
};
