#pragma once

#include "platform/text/Value.h"

#include <functional>

class Recordset;

// What the head row of a stored quotation, order or invoice says of its money. Older programs left out what
// follows from the rest.
//
//     Recordset kopf(oDatenbank->cn, "Select * from Rechnung where Rechnung_id=17");
//     kopf.next();
//     Bruttobetrag(kopf)       226295 for 2.262,95

/// What the functions below read.
constexpr auto Betragsspalten = "VK_Preis,Nachlass_netto,VK_mwst,VK_brutto,MWST_Satz,Steuerschuld";

/// The tax rate that the office's documents begin with, in hundredths of a percent: 1900.
int MwSt_Satz_des_Bueros();

int MwSt_Satz(const Recordset& kopf);
qint64 MwSt_Betrag(const Recordset& kopf);
qint64 Bruttobetrag(const Recordset& kopf);

/// Reads a document: an Error tells which one it was then, "Rechnung 17: ...".
void Beleg_lesen(const QString& art, const Value& nummer, const std::function<void()>& lesen);
