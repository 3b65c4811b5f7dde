#pragma once

#include "database/Schreiben.h"
#include "platform/text/Value.h"
#include "shell/Eingabefehler.h"

#include <optional>

/// An incoming payment. A correction goes the same way as a new one:
///
///     const auto rechnung = Rechnung_zur_Zahlung(120);
///     Zahlung_speichern({.Nummer = 17, .Konto = "01200", .Rechnung_id = rechnung->Rechnung_id,
///                        .Datum = text::today(), .Betrag = 11900});
struct Zahlung {
    qint64 id = 0;  ///< 0: not stored yet
    int Nummer = 0; ///< of the receipt
    QString Konto;  ///< of the office, with five digits
    qint64 Rechnung_id = 0;
    QDateTime Datum;
    qint64 Betrag = 0; ///< hundredths
    QString Bemerkung = {};
    bool operator==(const Zahlung&) const = default;
};
/// As it is stored; an Error when it is gone.
Zahlung Zahlung_lesen(qint64 id);
/// For questions: "Zahlung vom 07.03.2026 über 119,00 EUR".
QString Zahlungszeile(const Zahlung& zahlung);

/// What a payment for an invoice number is booked on.
struct Zahlungsziel {
    qint64 Rechnung_id = 0, Nummer = 0;
    QString Vorgangsart;
    /// The final invoice that contains this advance or partial invoice; 0: there is none.
    qint64 Schlussrechnung_id = 0, Schlussrechnung_nummer = 0;
};
/// The invoice rather than its credit note, and one that is valid rather than a cancelled one.
std::optional<Zahlungsziel> Rechnung_zur_Zahlung(qint64 nummer);

/// A new one seems to be booked already, perhaps by a colleague, or is more than was owed; whoever catches it
/// lets the user decide.
class Fragliche_Zahlung : public Eingabefehler {
    using Eingabefehler::Eingabefehler;
};

/// Stores it and works out the open amounts of the invoice that it was booked on before, too. An Error, and
/// nothing is written, when the payment is gone, or it is no longer what the user has corrected (`vorher`);
/// an Eingabefehler when the invoice is gone or can't take it; a Fragliche_Zahlung unless it is to be booked
/// `trotzdem`. Who stores again after a connection broke passes the same `abschluss`. Returns its id.
qint64 Zahlung_speichern(Zahlung zahlung, const std::optional<Zahlung>& vorher, Abschluss& abschluss,
                         bool trotzdem);
inline void Zahlung_speichern(const Zahlung& zahlung) {
    Abschluss abschluss;
    Zahlung_speichern(zahlung, {}, abschluss, true);
}
