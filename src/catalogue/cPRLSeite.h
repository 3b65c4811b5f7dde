#pragma once

#include "catalogue/Katalogelement.h"

/// The template of catalogue pages, filled with what pages hold.
///
///     cPRLSeite vorlage;
///     vorlage.PreisFaktor = 0.95;
///     for (const QList<Katalogelement>& seite : vorlage.cLoadSeiten({17, 18}))
///         Seitenlayout(druck, bausteine).zeichnen(seite);
class cPRLSeite {
public:
    explicit cPRLSeite(int Muster_Nr = 1); ///< an Error when the office has no such template

    QList<Katalogelement> Muster;
    double PreisFaktor = 1; ///< for articles that may be discounted

    /// One that is gone has nothing but the template's own parts.
    QList<QList<Katalogelement>> cLoadSeiten(const QList<qint64>& Struktur_ids) const;
};
