#include "parts/Hochrechnung.h"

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

QList<int> Gliederungsfolge(const QStringList& ID, const QStringList& V_ID) {
    QList<int> danach(ID.size() + 1, -1); // the last one stands for the top
    const int anfang = int(ID.size());
    QHash<QString, int> zeilen;
    QString gruppe = "0";
    int vorige = anfang;
    for (int zeile = 0; zeile < ID.size(); ++zeile) {
        const QString& oben = V_ID[zeile];
        if (!oben.isEmpty() && oben != "0" && ID[zeile] != "0" && oben != gruppe && zeilen.contains(oben)) {
            vorige = zeilen[oben];
            gruppe = oben;
        }
        danach[zeile] = danach[vorige];
        danach[vorige] = zeile;
        vorige = zeile;
        if (!zeilen.contains(ID[zeile]))
            zeilen.insert(ID[zeile], zeile);
    }
    QList<int> folge;
    for (int zeile = danach[anfang]; zeile >= 0; zeile = danach[zeile])
        folge << zeile;
    return folge;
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

double Kosten_hochrechnen(QList<Kostenzeile>& kosten, QList<int> oben) {
    for (int zeile = 0; zeile < oben.size(); ++zeile)
        if (oben[zeile] >= 0 && kosten[zeile].Ebene <= kosten[oben[zeile]].Ebene)
            oben[zeile] = -1;
    return Summe_Unterpositionen(
        oben,
        [&](int zeile) {
            Kostenzeile& teil = kosten[zeile];
            teil.Summe = Runden(teil.Anzahl * teil.Preis);
            return *teil.Summe;
        },
        [&](int zeile, double summe) {
            Kostenzeile& ganzes = kosten[zeile];
            ganzes.Summe = summe;
            ganzes.Preis = ganzes.Anzahl == 0 ? 0 : Runden(summe / ganzes.Anzahl);
        });
}

QList<Artikelmenge> Artikelmengen(const QStringList& Matchcode, const QList<double>& Anzahl,
                                  const QList<int>& oben) {
    std::map<QString, Artikelmenge> artikel;
    QList<Artikelmenge> ohneNummer;
    for (int zeile = 1; zeile < Matchcode.size(); ++zeile) {
        const QString& nummer = Matchcode[zeile];
        const bool hatTeile = oben.value(zeile + 1, -1) == zeile;
        if (const auto gefunden = artikel.find(nummer); gefunden != artikel.end())
            gefunden->second.Anzahl += Anzahl[zeile];
        else if (!hatTeile && nummer.isEmpty())
            ohneNummer << Artikelmenge{zeile, Anzahl[zeile]};
        else if (!hatTeile)
            artikel.insert({nummer, {zeile, Anzahl[zeile]}});
    }
    QList<Artikelmenge> mengen;
    for (const auto& [nummer, menge] : artikel)
        mengen << menge;
    mengen += ohneNummer;
    mengen.removeIf([](const Artikelmenge& menge) { return menge.Anzahl == 0; });
    return mengen;
}
