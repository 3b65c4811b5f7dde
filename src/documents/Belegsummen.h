#pragma once

#include "documents/Betrag.h"

/// The sums below a document, from the net sum of its positions. All amounts in whole hundredths, the tax
/// rate in hundredths of a percent (1900), as they are stored. With reverse charge the rate is 0.
///
///     const Belegsummen summen = Belegsummen_berechnen(Positionen.Summe("Gesamt"), 431, 1900);
struct Belegsummen {
    qint64 Netto, MwSt, Brutto;
};
Belegsummen Belegsummen_berechnen(Betrag Netto_gesamt, qint64 Nachlass_netto, int MwSt_Satz);

/// The tax rate that the office's documents begin with.
int MwSt_Satz_des_Bueros();

/// A discount typed as a percentage of the net sum or as a gross amount, as the net amount that is stored.
qint64 Nachlass_aus_Prozent(Betrag Netto_gesamt, double prozent);
qint64 Nachlass_aus_Brutto(qint64 brutto, int MwSt_Satz);
/// What a fixed gross price leaves for the positions; goes to cl_EPositionen::Festpreis.
Betrag Netto_aus_Brutto(qint64 brutto, int MwSt_Satz);
