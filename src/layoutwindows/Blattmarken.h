#pragma once

#include "shell/Einstellungen.h"

#include <QLineF>
#include <QRectF>

/// One of the places of a page layout that the user moves on the sketch of the sheet. All lengths in twips.
///
///     for (const Blattmarke& marke : Blattmarke::alle())
///         if (marke.setzen(blatt, 1500, papier)) ...
struct Blattmarke {
    const char *Name, *Linie; ///< of its control and of the line that leads to it
    const char* Titel;
    int Drucklayout::*Wert;
    Qt::Edge Rand;  ///< of the sheet, from which the value counts
    Qt::Edge Seite; ///< of the sheet, where the marker stands

    bool waagerecht() const { return Rand == Qt::LeftEdge || Rand == Qt::RightEdge; } ///< moves so
    /// 1 when the value grows to the right or downwards, else -1
    int Richtung() const { return Rand == Qt::LeftEdge || Rand == Qt::TopEdge ? 1 : -1; }

    /// false, and all stays, when the sheet has no room for it there. Moving the top margin below the data
    /// box takes that along.
    bool setzen(Drucklayout& blatt, int wert, const QSizeF& papier) const;
    /// To the next tenth of what the user sees, and no further than it may go.
    bool schieben(Drucklayout& blatt, int schritte, const QSizeF& papier) const;

    static const QList<Blattmarke>& alle();

private:
    struct Spanne {
        int von, bis;
    };
    Spanne erlaubt(const Drucklayout& blatt, const QSizeF& papier) const;
};

/// What a page layout makes of the first page.
struct Blattaufteilung {
    /// `Briefpapiergrenze`: where the letterhead lets documents begin, in place of the top margin; 0 if it
    /// does not say.
    Blattaufteilung(const Drucklayout& blatt, const QSizeF& papier, double Briefpapiergrenze = 0);

    QRectF Raender; ///< what lies between them
    QRectF Druckbereich;
    QLineF Adresslinie; ///< top edge of the address window
    QRectF Nummernfeld; ///< the data box, in a usual size
};
