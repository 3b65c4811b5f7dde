#pragma once

#include "documents/Cl_Vorgang.h"

// What happens to stored documents, without any window. Each is one transaction and recomputes the open
// amounts of every invoice that it touches.

/// Where a new document comes from, read before anything else is saved or closed: the tree may change
/// meanwhile.
struct Bezugsvorgang {
    QString Tabelle;       ///< "Vorgang" or "Rechnung"
    qint64 id = 0;         ///< row of that table
    qint64 Vorgang_id = 0; ///< the order of an invoice; 0: none
    qint64 Adressen_id = 0;
    int nummer = 0;
    int MwSt_Satz = 0; ///< hundredths of a percent
    bool Steuerschuld = false;
    QString Vorgangsart;

    static Bezugsvorgang lesen(const QString& Tabelle, qint64 id); ///< an Error when it is gone
};

/// A new document of that kind from another one: an order from a quotation, a final invoice from an order, a
/// credit note from an invoice (Vorgangsart "Gutschrift"). Its positions go into the grid. Not saved yet.
std::unique_ptr<Cl_Vorgang> Vorgang_aus_Bezug(const Bezugsvorgang& bezug, const QString& vorgangstyp,
                                              const QString& Vorgangsart, Grid* grid);

/// Which table a kind of document is kept in: "Vorgang", "Rechnung" or "Mahnung".
QString Vorgangstabelle(const QString& vorgangstyp);

/// Those that may go, with positions and texts; returns how many went.
int Vorgaenge_loeschen(const QString& vorgangstyp, const QList<qint64>& ids);
void Rechnung_stornieren(qint64 Rechnung_id);
void Storno_aufheben(const QList<qint64>& Rechnung_ids);

/// Gives a stored document another number and sets the counter. False when another document has it.
bool Vorgangsnummer_aendern(const QString& vorgangstyp, qint64 id, int nummer);
