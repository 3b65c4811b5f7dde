#pragma once

#include "articles/Artikelknoten.h"
#include "gridframe/cFeldliste.h"

/// Whose documents of which days an evaluation counts.
struct Auswertungsfilter {
    enum Datumsart { nach_Auftrag = 1, nach_Angebot, nach_Rechnung };
    Datumsart nach = nach_Auftrag;
    QDateTime von, bis;      ///< both days count
    qint64 Vertreter_id = 0; ///< 0: all, in these three
    int Lieferant = 0;
    QString Vorgangsart = {};

    QString Zeitraum() const; ///< " von 01.01.2026 bis 31.12.2026"
};

/// What an evaluation lists, and what is added up over the same rows. Invoices count as in the invoice book,
/// credit notes with their sign; amounts are hundredths, each line rounded as it was printed.
///
///     const Auswertung umsatz = Umsatz_auswerten(0, filter);
///     Recordset(oDatenbank->cn, umsatz.Liste.SQL(umsatz.Quelle + umsatz.Ordnung));
struct Auswertung {
    QString Quelle;  ///< "from ... where ..."
    QString Ordnung; ///< of the list: "group by ... order by ..."
    cFeldliste Liste;
    cFeldliste Zusammenfassung = {}; ///< grouped by its first column; empty: there is none
    cFeldliste Summen;               ///< one row

    QString Zusammenfassung_SQL() const;
};

/// Articles sold, by quantity and turnover. Without a node all that are neither services nor special
/// services: packages, material and free positions.
Auswertung Verkauf_auswerten(const std::optional<Artikelknoten>& artikel, const Auswertungsfilter& filter);
/// Documents with what they cost by list and in fact; of one salesperson or, with 0, of all.
Auswertung Umsatz_auswerten(qint64 Vertreter_id, const Auswertungsfilter& filter);

/// Which articles were delivered for orders, and what they cost.
struct Einkaufsauswahl {
    enum { ohne_Lieferant, Bestellgruppen, Lieferanten } Art;
    QString Bestellgruppe = {}; ///< "": all
    int Lieferant = 0;          ///< 0: all
};
Auswertung Einkauf_auswerten(const Einkaufsauswahl& auswahl, const Auswertungsfilter& filter);
