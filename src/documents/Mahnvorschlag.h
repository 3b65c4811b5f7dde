#pragma once

#include "documents/Cl_Vorgang.h"

// Which invoices a dunning letter lists, as they stand now.
//
//     auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 17);
//     Erzeugen_Mahnvorschlag(*mahnung);

/// Puts all overdue invoices of the customer into the letter, and makes it of the kind that their highest
/// dunning level asks for. An invoice is overdue from the day after it was due.
void Erzeugen_Mahnvorschlag(Cl_Vorgang& mahnung);

/// Empty when there is no such invoice, or it was cancelled.
std::optional<Mahnposition> Mahnposition_lesen(qint64 Rechnung_id);
/// By the number that somebody has typed: the invoice, rather than a credit note with the same one.
std::optional<Mahnposition> Mahnposition_suchen(const QString& Nummer);
