#pragma once

#include <QStringList>

/// A table in which the product selector keeps what it knows of articles.
struct Artikelwissen {
    QString Tabelle, Artikelspalte;
    QStringList uebrige; ///< the columns that say what it knows: no article needs it twice
};

/// One entry for each column that names an article.
const QList<Artikelwissen>& Wissen_von_Artikeln();

/// Hands over what it knows of one article to another, as far as it does not know the same of that one.
void Wissen_uebertragen(const QString& von, const QString& nach);
