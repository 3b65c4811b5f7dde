#pragma once

#include <QStringList>

// The end of an article's number tells its supplier.
//
//     Artikelnummer("4711", 7); // "4711_007"
//     Artikelnummer("4711", 0); // "4711_0": it has none

/// An article that had a number keeps its way of writing that end where it says the same.
QString Artikelnummer(const QString& nummer, int Lieferant, const QString& bisher = {});

/// What the end says of an article that has no row in ast_Datanorm; 0: none.
int Lieferant_in(const QString& nummer);

/// All ends that say so, first that of new numbers. Files of other offices bring articles without supplier as
/// "4711_000", too, and find them again by that.
QStringList Nummernenden(int Lieferant);

/// The articles with such an end, as a condition on Artikel.
QString Nummernbedingung(int Lieferant);
/// All that a supplier delivers, as a condition on Artikel left joined with ast_Datanorm as DN: the number
/// says so only of those without a row there.
QString Lieferbedingung(int Lieferant);
