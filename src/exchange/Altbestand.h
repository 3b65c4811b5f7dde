#pragma once

#include "articleupkeep/Artikelloeschung.h"

#include <QMultiMap>

// What an imported price list replaces. All of it happens in the import's transaction.

/// The pages of a price list. They go; what the product selector knows of them passes to the new pages with
/// the same place ("A.2.3").
///
///     Alte_Seiten alte(pref);        "": the own price list
///     ...                            import the new pages
///     alte.Wissen_uebertragen();
class Alte_Seiten {
public:
    explicit Alte_Seiten(const QString& pref);
    static QString Bedingung(const QString& pref); ///< on the pages and registers of a price list
    void Wissen_uebertragen() const;

private:
    QString dieser_Liste_; ///< condition on its pages
    QMultiMap<QString, qint64> wissen_;
};

/// A manufacturer's articles. Those that come again keep their keys, so that whatever refers to them stays in
/// order, and all that the files do not tell.
///
///     const Alte_Artikel alte(hersteller);
///     ...                                import articles and pages
///     alte.aufgeben();
class Alte_Artikel {
public:
    explicit Alte_Artikel(qint64 hersteller);
    /// Discontinues those that the new list lacks; what nothing uses goes.
    Loeschergebnis aufgeben() const;

private:
    QString hersteller_, alte_;
};

/// Gives pages, registers and chapters that have no place yet the one that their numbers say.
void Registertexte_nachtragen();
