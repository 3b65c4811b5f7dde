#include "documents/Belegsummen.h"

#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

static constexpr int Ganzes = 100 * 100; // 100 percent in hundredths

int MwSt_Satz_des_Bueros() {
    return text::toWhole32(einstellungen.MwSt_Satz * 100);
}

Belegsummen Belegsummen_berechnen(Betrag Netto_gesamt, qint64 Nachlass_netto, int MwSt_Satz) {
    // A fixed gross price must come out to the cent, and the printed lines must add up: the tax is what lies
    // between the two.
    const Betrag genau = Netto_gesamt - Betrag::Hundertstel(Nachlass_netto);
    const qint64 netto = Netto_gesamt.Hundertstel() - Nachlass_netto;
    const qint64 brutto = MwSt_Satz == 0 ? netto : genau.Anteil(Ganzes + MwSt_Satz, Ganzes);
    return {netto, brutto - netto, brutto};
}

qint64 Nachlass_aus_Prozent(Betrag Netto_gesamt, double prozent) {
    return Netto_gesamt.Anteil(text::toWhole(prozent * 10'000), 1'000'000);
}

Betrag Netto_aus_Brutto(qint64 brutto, int MwSt_Satz) {
    return Betrag::Hundertstel(brutto).mal(Ganzes, Ganzes + MwSt_Satz);
}

qint64 Nachlass_aus_Brutto(qint64 brutto, int MwSt_Satz) {
    return Netto_aus_Brutto(brutto, MwSt_Satz).Hundertstel();
}
