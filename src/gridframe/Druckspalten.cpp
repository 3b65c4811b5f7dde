#include "gridframe/Druckspalten.h"

cFeldliste Druckspalten(const cFeldliste& felder, double breite, bool PrintFlag1, bool PrintFlag2) {
    cFeldliste gedruckt;
    double fest = 0, variabel = 0;
    for (const cFeld& feld : felder) {
        if (!feld.wird_gedruckt() || (feld.PrintByFlag1 && !PrintFlag1) || (feld.PrintByFlag2 && !PrintFlag2))
            continue;
        gedruckt << feld;
        gedruckt.last().Druckbreite = feld.Papierbreite();
        (feld.VarCol ? variabel : fest) += feld.Papierbreite();
    }
    const double benoetigt = fest + variabel / 2;
    const double faktor = benoetigt > breite ? breite / benoetigt : 1;
    for (cFeld& feld : gedruckt)
        feld.width = feld.Druckbreite * (feld.VarCol ? (breite - fest * faktor) / variabel : faktor);
    return gedruckt;
}
