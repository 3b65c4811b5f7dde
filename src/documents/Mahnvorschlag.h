#pragma once

#include "documents/Cl_Vorgang.h"

// Which invoices a dunning letter lists, as they stand now.
//
//     auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 17);
//     Erzeugen_Mahnvorschlag(*mahnung);

/// Puts all overdue invoices of the customer into the letter, and what he has paid beyond them and the fees
/// of earlier letters. It becomes of the kind that the highest dunning level asks for. False, and it stays as
/// it is, when he owes nothing in sum.
bool Erzeugen_Mahnvorschlag(Cl_Vorgang& mahnung);

/// Empty when the customer has no such invoice, or it was cancelled. While the letter has no customer (0), it
/// may be anybody's.
std::optional<Mahnposition> Mahnposition_lesen(qint64 Rechnung_id, qint64 id_Kunde = 0);
/// By the number that somebody has typed: the invoice, rather than a credit note with the same one.
std::optional<Mahnposition> Mahnposition_suchen(const QString& Nummer, qint64 id_Kunde = 0);
