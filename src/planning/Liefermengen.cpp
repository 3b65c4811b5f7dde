#include "planning/Liefermengen.h"

QList<Lieferposten> Lieferung_von(const Stueckliste& liste, const Liefermengen& mengen) {
    QList<Lieferposten> posten;
    QList<int> pfad; // the rows above, and their places in the delivery as soon as they have one
    QHash<int, int> stellen;
    for (int i = 0; i < liste.size(); ++i) {
        pfad.resize(liste[i].Ebene - 1);
        pfad << i;
        const double menge = mengen.value(liste[i].id);
        if (menge <= 0 || !liste.ist_Ware(i))
            continue;
        int oben = -1;
        for (const int zeile : std::as_const(pfad)) {
            if (const auto stelle = stellen.constFind(zeile); stelle != stellen.cend()) {
                oben = *stelle;
                continue;
            }
            stellen.insert(zeile, int(posten.size()));
            posten << Lieferposten{zeile, oben, zeile == i ? menge : 0};
            oben = int(posten.size()) - 1;
        }
    }
    return posten;
}

Liefermengen offene_Mengen(const Stueckliste& liste) {
    Liefermengen mengen;
    for (const Stuecklistenzeile& zeile : liste)
        if (zeile.offen() > 0)
            mengen[zeile.id] = zeile.offen();
    return mengen;
}

void Liefermenge_eintragen(const Stueckliste& liste, int zeile, double menge, Liefermengen& mengen) {
    QList<double> gesamt{menge}; // of the rows above, from this one on
    for (int i = zeile, ende = liste.Ende(zeile); i < ende; ++i) {
        const int tiefe = liste[i].Ebene - liste[zeile].Ebene;
        if (i > zeile) {
            gesamt.resize(tiefe);
            gesamt << liste[i].Menge_in(gesamt.last());
        }
        if (liste.ist_Ware(i))
            mengen[liste[i].id] = qBound(0.0, gesamt.last(), liste[i].offen());
    }
}
