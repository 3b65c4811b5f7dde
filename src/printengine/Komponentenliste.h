#pragma once

#include "layouts/Dokumentlayout_Werte.h"
#include "parts/Stueckliste.h"
#include "printengine/cl_PrintV.h"

enum class Komponenten {
    Gegliedert,  ///< 1, 1.1, 1.1.1: packages stand above their parts
    Einzelteile, ///< what consists of nothing else; an X says whose quantity grows with the package
};

/// Positions, each with all that it consists of. They stay on one page with their parts if one can hold them.
/// Gegliedert leaves out what has no quantity or ends in no article. When something contains itself, the list
/// says so at its end. No window prints this list today.
///
///     QList<Stuecklistenzeile> positionen = Artikelzeilen_lesen(ids);
///     Komponentenliste_drucken(druck, layout, positionen, Teile_lesen(ids));
void Komponentenliste_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout,
                              const QList<Stuecklistenzeile>& positionen, const Teileverzeichnis& teile,
                              Komponenten welche = Komponenten::Gegliedert);
