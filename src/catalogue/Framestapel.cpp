#include "catalogue/Framestapel.h"

/// The innermost area with columns that are still free, else the page. All it holds counts to its height.
int Framestapel::offener_Bereich() {
    for (int i = int(Saetze_.size()) - 1;; --i) {
        if (i + 1 < Saetze_.size())
            Saetze_[i].ymax = qMax(Saetze_[i].ymax, Saetze_[i + 1].ymax);
        if (i == 0 || Saetze_[i].Spalte < Saetze_[i].Tabstring.size())
            return i;
    }
}

/// Columns may be passed over; when there is none of that name, the last one is taken.
void Framestapel::Spalte_oeffnen(int bereich, const QString& Name) {
    Framesatz& oben = Saetze_[bereich];
    QString basis;
    while (basis != Name && oben.Spalte < oben.Tabstring.size())
        basis = oben.Basis + u'.' + QString::number(++oben.Spalte);
    Framesatz spalte{basis, oben.Left, oben.Breite, oben.y0, oben.y0};
    for (int i = 0; i < oben.Spalte; ++i) {
        double breite = oben.Tabstring[i].width;
        if (breite == restliche_Breite)
            breite = spalte.Breite;
        if (i + 1 < oben.Spalte) {
            spalte.Left += breite;
            spalte.Breite -= breite;
        } else {
            spalte.Breite = breite;
        }
    }
    Saetze_ << spalte;
}

void Framestapel::platzieren(const QString& Name, const Spalten& spalten) {
    if (Saetze_.last().Basis == Name)
        return;
    const int i = offener_Bereich();
    Saetze_.remove(i + 1, Saetze_.size() - i - 1);
    const Framesatz oben = Saetze_[i];
    if (i > 0 && Name.startsWith(oben.Basis + u'.')) {
        Spalte_oeffnen(i, Name);
    } else {
        Saetze_ << Framesatz{Name, oben.Left, oben.Breite, oben.ymax, oben.ymax, spalten};
        if (!spalten.isEmpty())
            Spalte_oeffnen(i + 1, Name + ".1");
    }
}

double Framestapel::unten() const {
    double unten = 0;
    for (const Framesatz& satz : Saetze_)
        unten = qMax(unten, satz.ymax);
    return unten;
}

void Framestapel::fortsetzen(double y) {
    for (Framesatz& satz : Saetze_)
        satz.y0 = satz.ymax = y;
}
