#pragma once

#include <QString>

/// The number by which trees, books and paper know an invoice, as a term for rows X of the table "Rechnung":
/// "R000017". A credit note has the number of the invoice that it corrects: "G000017", a second one
/// "G000017/2".
QString SQL_Rechnungsnummer(const QString& X);
QString SQL_Gutschriftnummer(const QString& X); ///< the same of credit notes; Null for others
QString Rechnungsnummer(qint64 Rechnung_id);    ///< the same of one; "" when there is none

/// The date of the invoice that a credit note X corrects; Null when there is none.
QString SQL_Datum_der_Rechnung(const QString& X);
