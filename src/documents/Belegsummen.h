#pragma once

#include "shell/Betrag.h"

/// The sums below a document. All amounts in whole hundredths, the tax rate in hundredths of a percent
/// (1900), as they are stored. With reverse charge the rate is 0.
///
///     const Belegsummen summen = Belegsummen_berechnen(Positionen.Summe(&Position::VK), 431, 1900);
struct Belegsummen {
    qint64 Netto, MwSt, Brutto; ///< after the discount
};
Belegsummen Belegsummen_berechnen(qint64 Netto_gesamt, qint64 Nachlass_netto, int MwSt_Satz);

/// The shortest percentage of the whole that gives this amount; 0 of nothing.
double Prozentsatz(qint64 betrag, qint64 ganzes);

/// The net amount whose gross amount this is; of a discount or of a fixed price.
qint64 Netto_aus_Brutto(qint64 brutto, int MwSt_Satz);
