#pragma once

#include "platform/data/Connection.h"

#include <QList>

/// One of the invoices and credit notes that share a number. Amounts in whole hundredths.
struct OffenePosten {
    enum Art { Rechnung, Teilrechnung, Gutschrift, Anzahlung }; ///< Vorgangstyp_id of an invoice

    qint64 Rechnung_id = 0;
    int Vorgangstyp_id = Rechnung;
    bool storniert = false;
    qint64 Brutto = 0, Zahlungen = 0;
    qint64 Brutto_offen = 0; ///< the result: what is still to be paid
};

/// A credit note takes its amount off the invoice and is settled by that. With a cancelled invoice it stays
/// open, except on SQL Server, where any other row of its number settles it.
void Offene_Betraege_berechnen(QList<OffenePosten>& posten, Dialect dialect);
