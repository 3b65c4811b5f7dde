#pragma once

#include "GridText.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "documents/Cl_Vorgang.h"

/// An office whose documents are edited in one grid.
struct Vorgangsbuero : WorkingOffice {
    using WorkingOffice::WorkingOffice;

    Grid grid;

    /// Rows as the window makes them: "1|PU-100|Pumpe|2|12,5" is a position with number, short text, quantity
    /// and price, which is also its list price; "0|Heizung|Titel 1" a title.
    void eingeben(cl_EPositionen& positionen, const QStringList& zeilen) {
        for (const QString& text : zeilen) {
            const QStringList teile = text.split(u'|');
            positionen.Einfügezeile();
            const int zeile = grid.currentRow();
            grid.setText(zeile, "Postyp", teile[0]);
            grid.setText(zeile, "Nummer", teile[1]);
            grid.setText(zeile, teile[0] == "0" ? "Titel" : "Kurztext", teile[2]);
            grid.setText(zeile, "Menge", teile.value(3));
            for (const char* spalte : {"VK_Preis", "Liste"})
                grid.setText(zeile, spalte, teile.value(4));
            if (teile[0] != "0")
                grid.setText(zeile, "Rabtyp", "R");
        }
        positionen.Gridfertig();
    }

    QString zeilen(const QStringList& spalten) const { return gridText(grid, spalten); }
};
