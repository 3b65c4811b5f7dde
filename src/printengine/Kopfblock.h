#pragma once

#include "layouts/Dokumentlayout.h"
#include "platform/data/Recordset.h"
#include "printengine/cl_PrintV.h"

// The head of a document's first page. All values come from the current row of a query, by these names:
//
//   address             anrede (may be missing), anschrift1 to anschrift3, strasse, LKZ, plz, ort
//   address of delivery the same with an L in front: lAnschrift1, lStrasse, ...
//   data box            Vorgangsnummer, Vorgangsdatum, vor_Datum, VNummer, Kundennummer, Konto,
//   Bearbeiter_id,
//                       Bestellangabe, VK_Liste, VK_Preis; of invoices also Vorgangsart, Datum2,
//                       Datum_Storno, of dunning letters Header, of commission statements Header and suchname

/// Address window, address of delivery and data box at the places that the page layout and the kind's layout
/// give them. y stands below the lowest of them.
///
/// Kopftyp is the kind: "Angebot", "Auftrag", "Planung", "Rechnung", "Mahnung" or "Provision". Variante 1 or
/// 2 prints its name as title, 3 "Bausatz", 0 "Anschreiben".
void Kopfblock_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                       const QString& Kopftyp, int Variante);

// Its parts. They return the height that they took.
double Anschrift_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                         const QPointF& ort);
/// Nothing when there is no such address.
double Zweitanschrift_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                              const QPointF& ort);
double Nummernfeld_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                           const QPointF& ort, const QString& Kopftyp, int Variante);
