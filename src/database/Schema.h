#pragma once

#include "database/Tabellen.h"

// Indexes that the start of every day needs, because it looks for leftovers: ast_Datanorm (Artikel_id, ...),
// adp_S_Text, adp_S_Item and adp_S_Itemtext (Struktur_ID). Drawing dunning numbers: Mahnung (Adressen_id).
//
// Data steps follow these columns when they are new: Steuerschuld "3" of Rechnung and Vorgang; Brutto_offen
// and Offen_ohne_Gebuehr of Rechnung; EK_Manuell, VPE and Aktualisierung_EK of Artikel; ANFormat of Nummern
// (Nummernkreis, ANummer, RNummer "3"; ANFormat, AFormat, RFormat, MFormat, ProvFormat, KFormat "200 (50)").

/// All tables of the working database with their columns, indexes and first rows, in the order in which they
/// are made.
const QList<Tabelle>& Schema();
/// One of its columns; nullptr for what is none: a key, something computed, a table of another database.
const Spalte* Schemaspalte_suchen(const QString& tabelle, const QString& spalte);
// For these it must be one, else it is an Error.
const Spalte& Schemaspalte(const QString& tabelle, const QString& spalte);
/// How long a text may be that it takes; 0: as long as you like.
///
///     tx_ort->setTypingLimit(Textlaenge("Adressen", "Ort"));
int Textlaenge(const QString& tabelle, const QString& spalte);
/// Which numbers it takes, as they are stored: VAT in hundredths of a percent, AST_Rabattgruppe.Prozent 0
/// to 1.
///
///     text::numberWithin(text, Zahlenbereich("Artikel", "EK_Manuell") / 100)
Range Zahlenbereich(const QString& tabelle, const QString& spalte);

/// The tables of a supplier's price database. Other programs fill them.
const QList<Tabelle>& Schema_Datanorm();

/// There is always a manufacturer for what has no other. Only reads when there are some.
void Leere_Tabellen_fuellen(Connection& cn);
