#pragma once

#include "layouts/Dokumentlayout_Werte.h"
#include "platform/data/Recordset.h"
#include "printengine/cl_PrintV.h"
#include "shell/Dokumentart.h"

// The head of a document's first page. All values come from the current row of a query, by these names:
//
//   address      Anrede (may be missing), Anschrift1 to Anschrift3, Strasse, LKZ, PLZ, Ort; Absender where
//                it isn't the office
//   delivery     the same with an l in front: lAnschrift1, lStrasse, ...
//   data box     Vorgangsnummer, Vorgangsdatum, vor_Datum, VNummer, Kundennummer, Konto, Bearbeiter_id,
//                Bestellangabe, VK_Liste, VK_Preis; Stufe 121 adds lines for storekeeper and driver
//   invoices     also Vorgangsart, Datum2 (due), Datum_Storno
//   credit notes the same with Belegnummer, and Rechnungsdatum of the invoice that they correct
//   dunning letters and commission statements    also Vorgangsart or Header, the latter Suchname, too

/// Address window, address of delivery and data box at the places that the page layout and the kind's layout
/// give them. y stands below the lowest of them.
///
/// Variante 1 or 2 prints the kind's name as title, 3 "Bausatz", 0 "Anschreiben".
void Kopfblock_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                       Beleg Kopftyp, int Variante);
/// The same for somebody else's address: of a row, or none when the recordset isn't open.
void Kopfblock_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                       Beleg Kopftyp, int Variante, const Recordset& Anschrift);

// Its parts. They return the height that they took.
double Anschrift_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                         const QPointF& ort);
/// Nothing when there is no such address or it is the customer's own.
double Zweitanschrift_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                              const QPointF& ort);
double Nummernfeld_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                           const QPointF& ort, Beleg Kopftyp, int Variante);
