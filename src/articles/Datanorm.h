#pragma once

#include <QList>

// Suppliers' price databases, which another program fills: DNA_Datanorm has their articles, rb_Datanorm their
// discount groups. One at a time is open as oDNDatenbank.
//
//     if (DN_Datenbank_oeffnen(7) == Sortiment::Offen)
//         const QList<qint64> Artikel_ids = Datanorm_Uebernahme(dn_ids, 7);

enum class Sortiment {
    Keines = 0,          ///< the supplier has none
    Offen = 1,           ///< oDNDatenbank has it, open until the next call
    Nicht_erreichbar = 2 ///< the database is missing or refuses us
};
/// Without a supplier (0), the one of the settings' section "Sonstige". Shows no message.
Sortiment DN_Datenbank_oeffnen(int Lieferant);

/// Makes articles of the supplier's records, or brings known ones up to date, with the supplier's link and
/// missing discount groups. Prices of known articles follow with Preise_aktualisieren(). The articles' ids in
/// the order of the records.
QList<qint64> Datanorm_Uebernahme(const QList<qint64>& dn_ids, int Lieferant);

/// Copies the supplier's discount groups that the working database lacks; with `auffrischen` the known ones
/// get the supplier's discount, too, in place of one set by hand.
void Rabattgruppen_uebernehmen(int Lieferant, bool auffrischen);
