/*
 * Picks the printed columns and sets their widths in three groups: chosen by Druckbreite, fixed,
 * and variable.
 */
#include "gridframe/Druckspalten.h"

cFeldliste Druckspalten(const cFeldliste& felder, double breite) {
    cFeldliste gedruckt;
    double gewaehlt = 0, fest = 0, variabel = 0;
    for (const cFeld& feld : felder) {
        if (!feld.wird_gedruckt() || feld.PrintByFlag2)
            continue;
        gedruckt << feld;
        (feld.VarCol ? variabel : feld.Druckbreite > 0 ? gewaehlt : fest) += feld.Papierbreite();
    }
    // Example with 2000 chosen, 6000 fixed, 4000 variable: for 8000 twips andere is 8000 and
    // weicht 0.75, so fixed columns get 4500 and variable ones the remaining 1500. For 5100 weicht
    // stops at 0.6 and alle becomes 5100 / 6800 = 0.75, which gives 1500, 2700 and 900.
    const double andere = fest + variabel / 2;
    const double weicht = andere > 0 ? qBound(engste_Breite, (breite - gewaehlt) / andere, 1.0) : 1;
    const double alle = qMin(1.0, breite / (gewaehlt + andere * weicht));
    const double rest = breite - (gewaehlt + fest * weicht) * alle;
    // Without a VarCol column the rest stays unused, and nothing is divided by variabel = 0.
    for (cFeld& feld : gedruckt)
        feld.width = feld.Papierbreite()
                     * (feld.VarCol            ? rest / variabel
                        : feld.Druckbreite > 0 ? alle
                                               : weicht * alle);
    return gedruckt;
}
