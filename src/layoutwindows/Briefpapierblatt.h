#pragma once

#include "layouts/cl_Formeditor_druck.h"
#include "shell/Einstellungen.h"

/// What can be chosen on the sheet of the letterhead editor.
struct Blattelement {
    enum Arten { Nichts, Zeile, Bild, Logo, numMarginTop, AdrMarginTop, Grenzlinie };
    Arten Art = Nichts;
    int Index = 0; ///< among those of its kind

    bool istLinie() const { return Art >= numMarginTop; } ///< reaches across the page and moves up and down
    explicit operator bool() const { return Art != Nichts; }
    bool operator==(const Blattelement&) const = default;
};

/// The letterhead being edited, on a sheet that shows the margins of a page layout and where its address and
/// data boxes begin. All lengths in twips from the paper's corner.
///
///     Briefpapierblatt blatt(Laden_Drucklayout(), {11906, 16838});
///     blatt.beginnen(datei_laden(datei));
///     blatt.zeichnen(document);
///     if (const Blattelement element = blatt.finden(stelle)) blatt.setPlatz(element, ...);
class Briefpapierblatt {
public:
    Briefpapierblatt(const Drucklayout& blatt, const QSizeF& seite);

    const QSizeF Seite;
    ::Briefpapier Briefpapier;
    double AdrMarginTop, NumMarginTop;

    /// What the editor changes.
    struct Stand {
        ::Briefpapier Briefpapier;
        double AdrMarginTop, NumMarginTop;
        bool operator==(const Stand&) const = default;
    };
    Stand jetzt() const { return {Briefpapier, AdrMarginTop, NumMarginTop}; }
    void zurueck(const Stand& stand);

    /// Takes another letterhead; without one a new, empty one.
    void beginnen(const std::optional<::Briefpapier>& papier = {});
    void gesichert();
    bool geaendert() const; ///< since it was begun or saved

    /// In the order in which they are found where they overlap.
    QList<Blattelement> Elemente() const;
    /// Thin ones are also found from `griff` away, where nothing else is.
    Blattelement finden(const QPointF& stelle, double griff = 0) const;

    QRectF Platz(const Blattelement& element) const;
    /// Items stay within reach on the page, lines only change their height.
    void setPlatz(const Blattelement& element, const QRectF& platz);
    /// Where the head above the address ends, if that is below the border line: further pages print over it.
    std::optional<double> Kopf_unter_Grenze() const;
    void loeschen(const Blattelement& element);

    /// The letterhead as it is printed, with guides around it, a box in place of the logo, and the page
    /// number, beside which its footer must stay.
    void zeichnen(PrintDocument& document);

private:
    QRectF erlaubt(const Blattelement& element, QRectF platz) const;

    const Drucklayout Blatt_;
    Stand gesichert_;
    QList<double> Texthoehen_; ///< when drawn last
    cl_Formeditor_druck Druck_;
};
