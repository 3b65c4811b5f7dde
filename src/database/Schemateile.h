#pragma once

#include "database/Tabellen.h"

// Schema() in its parts. Amounts are whole hundredths; in older tables they stand as text:
//
//     {"VK_Preis", "200 (30)", Geld}

inline constexpr bool Geld = true;

QList<Tabelle> Schema_Verwaltung(); ///< version, company, numbers, accounts, layouts of the documents
QList<Tabelle> Schema_Adressen();   ///< customers, employees and what describes them
QList<Tabelle> Schema_Artikel();    ///< articles, their parts, suppliers and groups
QList<Tabelle> Schema_Preisliste(); ///< the printed price list: chapters, pages and their templates
QList<Tabelle> Schema_Auswahl();    ///< what the product selector knows
QList<Tabelle> Schema_Vorgaenge();  ///< quotations, orders, plans and texts of all documents
QList<Tabelle> Schema_Rechnungen(); ///< invoices, payments, dunning letters, commissions

/// What the documents in the table "Vorgang" or "Rechnung" consist of.
Tabelle Positionstabelle(const QString& Belege);
