#pragma once

#include "gridframe/cFeldliste.h"
#include "shell/Dokumentart.h"

// What printed documents read from the database.

/// The head of a document with its addresses, as Kopfblock_drucken() needs it; also its Suchname and whether
/// the customer owes the tax (Steuerschuld). An Error when there is no such document any more.
///
/// Terms in `Vorrang`, each with a comma behind it, take the place of those with the same names:
/// "1 as VNummer,".
Recordset Kopf_lesen(Beleg Druckform, qint64 id, const QString& Vorrang = {});
/// A line for each document that there still is. It differs once the document, its customer's address or an
/// invoice that a final one takes off was stored again, by whomever.
QStringList Druckstand(Beleg Druckform, const QList<qint64>& ids);

/// The columns of its positions. Those with a heading and without PrintByFlag2 can be chosen by the user.
cFeldliste Positionsfelder(Beleg Druckform, int Variante, bool mitPosPreisen);
Recordset Positionen_lesen(Beleg Druckform, qint64 id, const cFeldliste& felder);
