#include "gridframe/Hochrechnung.h"

#include "platform/text/Numbers.h"

#include <QHash>

double Runden(double wert) {
    return double(text::toHundredths(wert)) / 100;
}

QList<int> Obere_Zeilen(const QStringList& ID, const QStringList& V_ID) {
    QList<int> oben;
    QHash<QString, int> letzte;
    for (int zeile = 0; zeile < ID.size(); ++zeile) {
        oben << letzte.value(V_ID[zeile], -1);
        letzte.insert(ID[zeile], zeile);
    }
    return oben;
}

void Mengen_hochrechnen(QList<Gliederungsmenge>& mengen, const QList<int>& oben) {
    QList<bool> gerechnet(mengen.size());
    for (int zeile = 0; zeile < mengen.size(); ++zeile) {
        Gliederungsmenge& menge = mengen[zeile];
        const bool darunter = oben[zeile] >= 0 && gerechnet[oben[zeile]];
        gerechnet[zeile] = menge.Ebene == 1 || darunter;
        if (menge.Ebene == 1 || (darunter && menge.Hochrechnen == 0))
            menge.Anzahl = menge.Menge;
        else if (darunter && menge.Hochrechnen == 1)
            menge.Anzahl = menge.Menge * mengen[oben[zeile]].Anzahl;
    }
}

double Summe_Unterpositionen(const QList<int>& oben, const std::function<double(int)>& blatt,
                             const std::function<void(int, double)>& knoten) {
    const int anzahl = int(oben.size());
    QList<bool> dabei(anzahl), hatTeile(anzahl);
    for (int zeile = 1; zeile < anzahl; ++zeile) {
        dabei[zeile] = oben[zeile] == 0 || (oben[zeile] > 0 && dabei[oben[zeile]]);
        if (dabei[zeile])
            hatTeile[oben[zeile]] = true;
    }
    QList<double> summen(anzahl + 1);
    for (int zeile = anzahl - 1; zeile > 0; --zeile) {
        if (!dabei[zeile])
            continue;
        if (hatTeile[zeile])
            knoten(zeile, summen[zeile]);
        else
            summen[zeile] = blatt(zeile);
        summen[oben[zeile]] += summen[zeile];
    }
    return summen[0];
}
