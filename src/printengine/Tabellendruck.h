#pragma once

#include "gridframe/cFeldliste.h"
#include "layouts/Dokumentlayout_Werte.h"
#include "printengine/cl_PrintV.h"

/// A table that is printed row by row, with anything between the rows. Its headings return on every page that
/// it reaches while this object lives.
///
///     Tabellendruck tabelle(druck, layout, felder);
///     tabelle.Platz_schaffen(tabelle.Hoehe(zellen));
///     tabelle.Zeile(zellen);
class Tabellendruck {
public:
    enum Stil {
        Liste,   ///< the lines and the spacing of the layout
        Baender, ///< each row on a coloured band, below small headings
    };
    /// Prints of `felder` what Druckspalten() leaves.
    Tabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                  Stil stil = Liste);
    ~Tabellendruck();
    Tabellendruck(const Tabellendruck&) = delete;
    Tabellendruck& operator=(const Tabellendruck&) = delete;

    const cFeldliste& Spalten() const { return Spalten_; }
    /// Of the columns before the first one that shares the free room.
    double Breite_fest() const;

    /// Needed before the first row: it prints the headings. Later, too, it moves on to a new page when a
    /// height does not fit above the bottom margin and what must remain free there.
    void Platz_schaffen(double hoehe, double Bottomspace = 0);

    // The looks of the rows from here on.
    QFont Schrift;
    double Abstand = 100; ///< above a row of a Liste

    double Hoehe(const QStringList& zellen) const;
    void Zeile(const QStringList& zellen);
    /// Further cells of the last row, level with its last line.
    void Zeile_ergaenzen(const QStringList& zellen);

private:
    PrintTable Kopf() const;
    PrintTable Tabelle(const QStringList& zellen) const;
    void Kopf_drucken() const;
    PrintSettings Zeilenform() const;
    void Band(const QRectF& ort, bool gefuellt, bool gerahmt) const;
    void Rahmenlinie(double y) const;
    void Rahmen_schliessen();

    cl_PrintV& druck_;
    const Dokumentlayout_Werte& layout_;
    const cFeldliste Spalten_;
    const Stil stil_;
    bool begonnen_ = false;
    /// Where the lower line of the frame around the last rows belongs. It waits: a further row may join them.
    struct {
        int seite = 0;
        double y = 0;
    } Rahmenende_;
};
