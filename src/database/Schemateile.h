#pragma once

#include "database/Tabellen.h"

// Schema() in its parts. Amounts are whole hundredths; in older tables they stand as text:
//
//     {"VK_Preis", "200 (30)", Geld}
//     {"Prozent", "5", !Geld, Anteil}
inline constexpr bool Geld = true;
// What is neither money nor takes any number:
inline constexpr Range Prozente = {0, 100};     ///< discounts, commission
inline constexpr Range Anteil = {0, 1};         ///< 0.35 for 35 percent
inline constexpr Range Steuersatz = {0, 10000}; ///< hundredths of a percent
inline constexpr Range Aufschlag = {0, 1000};   ///< factors, and percentages that may exceed the whole
inline constexpr Range Menge = {0, 1e9};        ///< of parts; in documents credit notes have negative ones
inline constexpr Range Kosten = {0, 1e11};      ///< hundredths
inline constexpr Range Belegnummer = {0, 999'999'999, true};

QList<Tabelle> Schema_Verwaltung(); ///< version, company, numbers, accounts, layouts of the documents
QList<Tabelle> Schema_Adressen();   ///< customers, employees and what describes them
QList<Tabelle> Schema_Artikel();    ///< articles, their parts, suppliers and groups
QList<Tabelle> Schema_Preisliste(); ///< the printed price list: chapters, pages and their templates
QList<Tabelle> Schema_Auswahl();    ///< what the product selector knows
QList<Tabelle> Schema_Vorgaenge();  ///< quotations, orders, plans and texts of all documents
QList<Tabelle> Schema_Rechnungen(); ///< invoices, payments, dunning letters, commissions

/// What the documents in the table "Vorgang" or "Rechnung" consist of.
Tabelle Positionstabelle(const QString& Belege);
