#pragma once

#include "documents/Cl_Vorgang.h"

// The life of documents, without any window. What changes the database does so whole or not at all, and the
// open amounts of all invoices that it touches are computed anew.
//
//     stand.oVorgang = Auftrag_aus_Angebot(17);
//     stand.oVorgang->speichern();                  marks the quotation as converted

/// An empty document of today at the office's tax rate; without customer for 0.
std::unique_ptr<Cl_Vorgang> Neuer_Vorgang(Beleg vorgangstyp, qint64 id_Kunde);

// From a stored one, for its customer, with its positions, discounts and delivery address. When that one is
// gone, or a colleague has done the same already, they throw.
std::unique_ptr<Cl_Vorgang> Auftrag_aus_Angebot(qint64 Vorgang_id); ///< keeps the number
/// `begonnene`: the invoice that it replaces in the window. One that was begun for the same order passes on
/// the tax of a cancelled one, or what the user has chosen.
std::unique_ptr<Cl_Vorgang> Schlussrechnung_aus_Auftrag(qint64 Vorgang_id,
                                                        const Cl_Vorgang* begonnene = nullptr);
/// There is such an order, and it lacks its final invoice.
bool ohne_Schlussrechnung(qint64 Vorgang_id);
/// Makes an empty invoice one of an order, such as its down payment, with the order's salesman. Nothing
/// happens when there is no such order any more.
void Auftrag_zuordnen(Cl_Vorgang& rechnung, qint64 Vorgang_id);
/// What the customer of an invoice's order was asked for in parts: the final one takes it off on paper.
struct Abschlaege {
    qint64 Netto = 0, Brutto = 0;
};
Abschlaege Abschlaege_lesen(const Cl_Vorgang& rechnung);
/// Tells the user before an invoice is stored that it becomes its order's final one, though it looks like a
/// part; "" when there is no doubt.
QString Schlussrechnungshinweis(const Cl_Vorgang& rechnung);
/// What to tell when a changed document has been stored: its order, planning or final invoice stays as it is.
/// Asked before that, while it still differs from what is stored.
QStringList Aenderungshinweise(const Cl_Vorgang& vorgang);
/// What the user has to know of a final invoice in place of a cancelled one that asked for another sum.
QString Ersatzhinweis(const Cl_Vorgang& rechnung);
/// Takes back the whole invoice, under its number and at its tax rate.
std::unique_ptr<Cl_Vorgang> Gutschrift_aus_Rechnung(qint64 Rechnung_id);
/// Tells the user before a credit note is stored that its invoice cost less than is taken back with it, or
/// which position it charges; "" when there is no doubt.
QString Gutschrifthinweis(const Cl_Vorgang& gutschrift);

/// A new one of today with the positions, prices and texts of a stored quotation or order, for the same
/// customer or another; 0: for one to come.
std::unique_ptr<Cl_Vorgang> Kopie_von(Beleg vorgangstyp, qint64 id, qint64 id_Kunde);

/// Deletes those that may go, with positions and texts; returns which went.
QList<qint64> Vorgaenge_loeschen(Beleg vorgangstyp, const QList<qint64>& ids);
/// Tells the user why some have stayed.
QString Loeschhinweis(Beleg vorgangstyp);
/// Tells the user before that what else changes: an order's planning goes along, dunned invoices fall back.
/// Or that invoices are rather cancelled. "" when there is nothing to tell.
QString Loeschfolge(Beleg vorgangstyp, const QList<qint64>& ids);
/// Tells the user before that which final invoices become open; "" when none does.
QString Zahlungshinweis(const QList<qint64>& Zahlungen_ids);
void Zahlungen_loeschen(const QList<qint64>& ids);

/// With its credit notes.
void Rechnung_stornieren(qint64 Rechnung_id);
/// What takes a cancelled one's place: empty, for the same customer and order, of the same kind and taxed
/// like it, or like its order when the rate was corrected there since. After a credit note it is an invoice
/// of its own.
std::unique_ptr<Cl_Vorgang> Ersatz_fuer(const Cl_Vorgang& stornierte);
/// Tells the user before that what becomes of the invoice's payments and credit notes, and of the final
/// invoice that takes it off; "" when there is nothing to see to.
QString Stornohinweis(qint64 Rechnung_id);
/// The credit notes that went with them come back, too. An Error when an order would have two final invoices
/// then, or invoices for two customers, or a credit note no invoice.
void Storno_aufheben(const QList<qint64>& Rechnung_ids);
/// Tells the user which final invoices take off these down payments, or those that these credit notes are
/// for: the customer's paper says another remainder when they are cancelled, come back or are credited. ""
/// when none does.
QString Abzugshinweis(const QList<qint64>& Rechnung_ids);
/// The dunned invoices get the level above that of their dunning letter, at most 4; however often it is
/// called. Those that a later letter has raised further stay there.
void Mahnstufe_erhoehen(const QList<qint64>& Mahnung_ids);

/// Gives a stored document another number, together with those that are found by it: quotation and order,
/// invoice and credit notes. New documents count on from the highest number. False when it is taken or below
/// 1.
bool Vorgangsnummer_aendern(Beleg vorgangstyp, qint64 id, int nummer);
