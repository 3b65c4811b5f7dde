#pragma once

#include <QStringList>

#include <functional>

// Quantities down and costs up, for lists whose rows know by ID and V_ID what belongs to what. Rows count
// from 0 in the order in which they are shown; each stands below the one that it belongs to.

/// To hundredths; halves go to the even neighbour.
double Runden(double wert);

/// For each row the nearest one above whose ID is its V_ID; -1 when there is none.
QList<int> Obere_Zeilen(const QStringList& ID, const QStringList& V_ID);

struct Gliederungsmenge {
    int Ebene;         ///< 1 at the top
    double Menge;      ///< for one of the row above
    int Hochrechnen;   ///< 1: times the quantity above; 0: Menge as it is; else Anzahl stays
    double Anzahl = 0; ///< in the whole
};
/// Fills Anzahl from the top down.
void Mengen_hochrechnen(QList<Gliederungsmenge>& mengen, const QList<int>& oben);

/// Sums up from the bottom to row 0 and returns what it gets. `blatt` gives the value of a row without parts;
/// `knoten` is told the sum of a row that has some. Rows that do not hang below row 0 are passed over.
double Summe_Unterpositionen(const QList<int>& oben, const std::function<double(int)>& blatt,
                             const std::function<void(int, double)>& knoten);
