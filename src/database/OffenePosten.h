#pragma once

#include "shell/Dokumentart.h"

class Recordset;

/// What an invoice is among those of its order, by its own row alone. SQL_istAbschlag() also finds the credit
/// notes for down payments, and SQL_istSchlussrechnung() no cancelled one.
struct Rechnungsrolle {
    int Vorgangstyp_id = Art_Rechnung;
    qint64 Vorgang_id = 0;  ///< the order; 0: none
    bool Lieferung = false; ///< for one delivery of it
    /// From a row with the columns Vorgangstyp_id, Vorgang_id and Lieferschein_id.
    static Rechnungsrolle von(const Recordset& rechnung);

    /// A down payment or partial invoice, which the order's final invoice contains.
    bool istAbschlag() const { return Vorgangstyp_id == Art_Anzahlung || Vorgangstyp_id == Art_Teilrechnung; }
    bool istSchlussrechnung() const {
        return Vorgangstyp_id == Art_Rechnung && Vorgang_id != 0 && !Lieferung;
    }
};

/// An invoice or credit note and what is still to be paid of it. Amounts in whole hundredths.
struct OffenePosten {
    qint64 Rechnung_id = 0;
    qint64 Nummer = 0; ///< a credit note has that of its invoice
    qint64 Adressen_id = 0;
    Rechnungsrolle Rolle = {};
    bool storniert = false;
    qint64 Brutto = 0;
    qint64 Zahlungen = 0; ///< booked on it

    // The result
    qint64 Forderung = 0, Gezahlt = 0; ///< what it claims, and what counts as paid for it
    qint64 Brutto_offen() const { return Forderung - Gezahlt; }
};

/// The rule by which payments settle invoices; `posten` hold all that hang together, the oldest first.
///
/// A cancelled invoice claims nothing. A credit note is settled by taking its amount off its invoice. An
/// order's final invoice contains its advance and partial invoices: these are settled then, and whatever was
/// paid on the order's invoices counts for the final one. Without it each has its own payments; those left on
/// a cancelled final invoice settle the others, the oldest first.
void Offene_Betraege_berechnen(QList<OffenePosten>& posten);

// Conditions on rows X of the table "Rechnung"; behind "not", put them in brackets
/// Down payments and partial invoices, and the credit notes for them.
QString SQL_istAbschlag(const QString& X);
/// The final invoice of an order, unless it was cancelled.
QString SQL_istSchlussrechnung(const QString& X);
/// What was paid on X counts for that final invoice: it is for the same order and customer.
QString SQL_zahlt_fuer(const QString& X, const QString& Schlussrechnung);
/// Its order has one for the same customer.
QString SQL_hatSchlussrechnung(const QString& X);
/// Counts in the invoice book and as turnover: neither cancelled nor contained in a final invoice.
QString SQL_zaehlt(const QString& X);

/// What is still to be paid of X, as the invoice book and dunning letters have it: what was paid beyond an
/// invoice is no credit as far as it is the fees of letters that asked for it. Each fee counts once.
QString SQL_offen(const QString& X);
/// The last day for paying it is over.
QString SQL_faellig(const QString& X);

/// An Error when an order would have a final invoice for one customer, and down payments or partial invoices
/// for another: together they would claim more than the order. Likewise an invoice and its credit note. It
/// names the one that stands against these.
/// `kuenftiger_Kunde`: as if these were his already.
void Auftragskunden_pruefen(const QList<qint64>& Rechnung_ids, qint64 kuenftiger_Kunde = 0);

/// All invoices there are, already computed.
QList<OffenePosten> Alle_Posten();
/// The invoices whose open amounts depend on each other, by number or order; `gemahnt`: also by the letters
/// that ask for them. Ask before you delete some.
QList<qint64> Verbundene_Rechnungen(const QList<qint64>& Rechnung_ids, bool gemahnt = false);
/// The final invoices that are settled now and would be open without these payments, latest first.
QList<qint64> Dann_offene_Schlussrechnungen(const QList<qint64>& Zahlungen_ids);
/// Stores Brutto_offen of these and of all that depend on them anew; after every change of invoices or
/// payments, in the same transaction.
///
///     const QList<qint64> betroffene = Verbundene_Rechnungen({17});
///     cn.execute("Delete from Rechnung where Rechnung_id=17");
///     Berechnen_OP(betroffene);
void Berechnen_OP(const QList<qint64>& Rechnung_ids);
/// Stores anew what SQL_offen() tells of invoices, after a change of the letters that ask for them.
void Mahngebuehren_abziehen(const QList<qint64>& Rechnung_ids);
/// The same for every invoice there is: a database of an older program doesn't know what is open.
void Alle_OP_berechnen();
void Alle_Mahngebuehren_abziehen();
