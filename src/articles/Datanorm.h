#pragma once

#include "platform/data/Recordset.h"

// Suppliers' price databases, which another program fills: DNA_Datanorm has their articles, rb_Datanorm their
// discount groups. One at a time is open as oDNDatenbank, for all windows together: what reads there calls
// Sortiment_von() each time.
//
//     Recordset satz(Sortiment_von(7), "Select * from DNA_Datanorm where KBN='4711'");

enum class Sortiment {
    Keines = 0,          ///< the supplier has none
    Offen = 1,           ///< oDNDatenbank has it, open until the next call
    Nicht_erreichbar = 2 ///< the database is missing or refuses us
};
/// Without a supplier (0), the one of the settings' section "Sonstige". Shows no message.
Sortiment DN_Datenbank_oeffnen(int Lieferant);
/// The same, but throws when it is not open afterwards.
Connection& Sortiment_von(int Lieferant);

/// Makes articles of the supplier's records, with their rows in ast_Datanorm, or brings known ones up to
/// date, and adds missing discount groups; prices follow with Preise_aktualisieren(). The articles' ids in
/// the order of the records; those that are gone are left out.
QList<qint64> Datanorm_Uebernahme(const QList<qint64>& dn_ids, int Lieferant);

/// An article's text after a record of DNA_Datanorm.
QString Datanorm_Kurztext(const Recordset& satz);
/// Its list price in hundredths; Null when the record has none that an article can have.
Value Datanorm_Preis(const Recordset& satz);
/// What it changes in a known article's row of ast_Datanorm, as an update sets it: price and discount group.
QString Datanorm_Angaben(const Recordset& satz);

/// The discount groups in which the supplier of oDNDatenbank gives less than the office reckons with:
/// "KER1 30 statt 38 %".
QStringList Kleinere_Rabatte(int Lieferant);

/// Copies the supplier's discount groups from oDNDatenbank as far as the working database lacks them; with
/// `auffrischen` the known ones get his discount, too, if he tells any, in place of one set by hand.
void Rabattgruppen_uebernehmen(int Lieferant, bool auffrischen);
