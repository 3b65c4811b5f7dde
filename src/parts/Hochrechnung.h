#pragma once

#include <QStringList>

#include <functional>
#include <optional>

// Quantities down and costs up, for lists whose rows know by ID and V_ID what belongs to what. Rows count
// from 0 in the order in which they are shown; each stands below the one that it belongs to.

/// To hundredths; halves go to the even neighbour.
double Runden(double wert);

/// For each row the nearest one above whose ID is its V_ID; -1 when there is none.
QList<int> Obere_Zeilen(const QStringList& ID, const QStringList& V_ID);

/// The order in which records are shown that come with ID and V_ID: below the former one, or, when another
/// V_ID begins, directly below the row that it names.
QList<int> Gliederungsfolge(const QStringList& ID, const QStringList& V_ID);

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

struct Kostenzeile {
    int Ebene;
    double Anzahl;
    double Preis;                     ///< for one; of a row with parts what those cost
    std::optional<double> Summe = {}; ///< nothing: does not hang below row 0
};
/// Fills the sums, and the prices of rows with parts. Returns the sum of all.
double Kosten_hochrechnen(QList<Kostenzeile>& kosten, QList<int> oben);

struct Artikelmenge {
    int Zeile; ///< the first without parts that has the article
    double Anzahl;
};
/// Each article below row 0 once, by number, with its whole quantity; at the end the rows without a number.
/// What comes to nothing is left out.
QList<Artikelmenge> Artikelmengen(const QStringList& Matchcode, const QList<double>& Anzahl,
                                  const QList<int>& oben);
