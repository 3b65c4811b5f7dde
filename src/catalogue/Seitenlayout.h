#pragma once

#include "catalogue/Bausteine.h"
#include "catalogue/Framestapel.h"
#include "platform/print/PrintDocument.h"

/// Draws a catalogue page from the top of the sheet that has just begun. What does not fit goes on on further
/// sheets, below the page's head and, in the table, the table's.
///
///     Seitenlayout layout(druck, bausteine);
///     layout.zeichnen(seite); // of cPRLSeite
class Seitenlayout {
public:
    Seitenlayout(PrintDocument& druck, Bausteine& bausteine) : druck_(druck), Bausteine_(bausteine) {}
    void zeichnen(const QList<Katalogelement>& seite);

    /// Where something stands, in the order of drawing.
    struct Flaeche {
        int Element; ///< its place in the page's list
        int Blatt;   ///< a page of the document
        QRectF Ort;
    };
    QList<Flaeche> Flaechen;

private:
    struct Platz {
        double x, y, w;
    };

    void Element_zeichnen(int nummer);
    // Each leaves platz.y below what it has drawn.
    void Text_zeichnen(const Katalogelement& element, Platz& platz);
    void Registermarke(const Katalogelement& element, Platz& platz);
    void Tabelle_zeichnen(const Katalogelement& element, Platz& platz);
    void Bild_zeichnen(const Katalogelement& element, Platz& platz);

    void einstellen(const Katalogelement& element); ///< font and colours
    void merken(const QRectF& ort);
    void Grund_zeichnen(const Katalogelement& element, const QRectF& ort);
    void Spaltenlinien(const Spalten& spalten, const QRectF& ort);
    PrintTable Tabelle(const Katalogelement& element, double breite);
    void Zeilen_zusammenhalten(double hoehe, Platz& platz);

    double Rest(double y) const;              ///< room down to the end of the sheet
    bool am_Anfang(const Platz& platz) const; ///< nothing but the heads is above it
    /// Ends a text that would go on for ever. False for others, which stay.
    bool kuerzen(QString& text, double hoehe, double spaltenbreite = 0) const;
    void neues_Blatt(Platz& platz);

    PrintDocument& druck_;
    Bausteine& Bausteine_;
    PrintSettings Einstellung_; ///< of the whole page
    QList<Katalogelement> Seite_;
    int hier_ = 0; ///< the element being drawn
    Framestapel Stapel_{{}};
    double Anfang_ = 0;       ///< of this sheet, below the heads
    int zusammen_bis_ = -1;   ///< these elements are known to fit on this sheet
    int lange_Gruppe_ = -1;   ///< a description that is too high to come again on each sheet
    bool im_Kopf_ = false;    ///< which comes again on a further sheet
    double neben_Bild_ = 0;   ///< where the next text beside the pictures begins
    double Tabellenende_ = 0; ///< 0 when the last element was no table
};
