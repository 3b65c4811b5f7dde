#pragma once

#include "catalogue/Katalogelement.h"

/// One page of the catalogue: the elements of a template, filled with what the page holds.
///
///     cPRLSeite seite;                 // with the template of all pages
///     seite.PreisFaktor = 0.95;
///     seite.cLoadSeite(Struktur_id);
///     Seitenlayout(druck, bausteine).zeichnen(seite.Seite);
class cPRLSeite {
public:
    explicit cPRLSeite(int Muster_Nr = 1);

    QList<Katalogelement> Muster; ///< empty when the office has no such template
    double PreisFaktor = 1;       ///< for articles that may be discounted

    void cLoadSeite(qint64 Struktur_id); ///< one that is gone has nothing but the template's own parts
    QList<Katalogelement> Seite;
};
