#include "documents/Belegsummen.h"

#include "platform/text/Numbers.h"

static constexpr int Ganzes = 100 * 100; // 100 percent in hundredths

Belegsummen Belegsummen_berechnen(qint64 Netto_gesamt, qint64 Nachlass_netto, int MwSt_Satz) {
    const qint64 netto = Netto_gesamt - Nachlass_netto, mwst = Anteil(netto, MwSt_Satz, Ganzes);
    return {netto, mwst, netto + mwst};
}

qint64 Netto_aus_Brutto(qint64 brutto, int MwSt_Satz) {
    return Anteil(brutto, Ganzes, Ganzes + MwSt_Satz);
}

double Prozentsatz(qint64 betrag, qint64 ganzes) {
    if (ganzes == 0)
        return 0;
    constexpr int genau = 6;
    const double anteil = double(betrag) * 100 / double(ganzes);
    double kurz = 0;
    for (int stellen = 0; stellen <= genau; ++stellen)
        if (kurz = text::roundShown(anteil, stellen); Prozent(ganzes, kurz) == betrag)
            break;
    return kurz;
}
