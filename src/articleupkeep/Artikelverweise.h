#pragma once

#include <QStringList>

#include <optional>

/// A column of the working database that names an article by its key. Whoever deletes, merges, imports or
/// resets articles goes through all of them:
///
///     for (const Artikelverweis& verweis : Artikelverweis::alle())
///         if (verweis.Art == Artikelverweis::haelt_ihn) ...
struct Artikelverweis {
    QString Tabelle, Spalte;
    enum {
        haelt_ihn,    ///< an article that it names is in use: it is discontinued, never deleted
        geht_mit,     ///< the row belongs to the article and goes with it
        weiss_von_ihm ///< so does what the product selector knows of it
    } Art;
    /// Rows of one article that agree in these columns say the same, so merging leaves one of them. Without
    /// a value all stay; {}: one row for each article.
    std::optional<QStringList> einmal_je = {};

    static const QList<Artikelverweis>& alle();
};
