#pragma once

#include "gridframe/cFeldliste.h"
#include "layouts/Dokumentlayout_Werte.h"
#include "printengine/cl_PrintV.h"

/// How positions are printed.
enum class Positionsdruck {
    Einfach = 0,      ///< a long position's text stands in its description cell
    Ausfuehrlich = 2, ///< long texts and pictures, also those of the catalogue, below each position
    Mahnung = 3,      ///< as Einfach, with the stored numbers
};

/// The positions of one document as a table. The columns are those that Druckspalten() leaves of `felder`;
/// hidden ones carry what the table reads by name:
///
///   Postyp  0 a title, printed with what follows; 1 a position; 2 an optional one, which costs nothing
///   LP      1: the long text LANG is printed; in simple tables LANG has the header of the description column
///   Bild, A_ID   a picture's path, and the article that has texts and pictures in the catalogue
///   Preis3, Preis4   prices of one, printed times the quantity Menge where there is such a column
///   Preis4  also what optional positions are compared by; without it they get no "Aufpreis:" line
///   Titel   the number of a title
///   RNummer, RDatum, GNummer   of a dunning letter: the invoice's, and a credit note's whole number
///
/// Columns with PrintByFlag1 are added up below each title's positions.
///
/// The last row takes its place only where `Bottomspace` remains below it: the height of the sums.
void RSTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     Recordset& positionen, Positionsdruck typ, double Bottomspace = 100);
