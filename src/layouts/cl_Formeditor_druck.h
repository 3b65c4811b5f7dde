#pragma once

#include "layouts/Bilddateien.h"
#include "layouts/Briefpapier.h"
#include "platform/print/PrintDocument.h"

/// Prints a letterhead on each page.
///
///     cl_Formeditor_druck briefpapier;
///     briefpapier.laden_Briefpapier(Laden_Drucklayout().FormLayout);
///     briefpapier.laden_logo(arbeitsdatenbank.Firmenkopf_Werte.Brieflogo);
///     document.onNewPage([&] { briefpapier.NeueSeite(document); });
class cl_Formeditor_druck {
public:
    /// In place of the one before. Without a file there is no letterhead.
    void laden_Briefpapier(const QString& datei);
    void setBriefpapier(const Briefpapier& papier);               ///< one that is being edited
    void laden_logo(const QString& datei) { Logo_Datei = datei; } ///< "": the company has none

    /// What follows on the page begins below the letterhead.
    void NeueSeite(PrintDocument& document);
    /// Texts and pictures alone. Returns how high each text became.
    QList<double> Elemente_zeichnen(PrintDocument& document);
    double get_margintop() const { return Papier.Grenzlinie.Y1; } ///< 0: the letterhead sets none

    /// At the place where all documents have it: below their text, on the right.
    static void Seitenzahl(PrintDocument& document, int seite);

private:
    Briefpapier Papier;
    QList<RichText> Texte; ///< of Papier.Zeilen
    QString Logo_Datei;
    Bilddateien Bilder;
};
