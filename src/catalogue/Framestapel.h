#pragma once

#include "catalogue/Katalogelement.h"

/// An area of a catalogue page, which its elements fill from the top.
struct Framesatz {
    QString Basis; ///< the name of its elements
    double Left, Breite;
    double y0;              ///< its top
    double ymax;            ///< the next element begins here
    Spalten Tabstring = {}; ///< its columns, when it is divided
    int Spalte = 0;         ///< the one in use, from 1
};

/// Where the elements of a page go. Those of one name stand below each other; another name begins a new area
/// below all before it, except that "Kopf.2" is the second column of the area "Kopf".
///
///     Framestapel stapel({"0", left, width, top, top});
///     stapel.platzieren("Hinweis");
///     stapel.hier().ymax += height;
class Framestapel {
public:
    explicit Framestapel(const Framesatz& Seite) : Saetze_{Seite} {}

    /// Goes to the area for an element; `spalten` divide it when it is new.
    void platzieren(const QString& Name, const Spalten& spalten = {});
    Framesatz& hier() { return Saetze_.last(); }
    const Framesatz& Seite() const { return Saetze_.first(); }
    double unten() const; ///< below everything so far
    /// All open areas go on from here, on a new sheet.
    void fortsetzen(double y);

private:
    int offener_Bereich();
    void Spalte_oeffnen(int bereich, const QString& Name);

    QList<Framesatz> Saetze_; ///< the innermost one last
};
