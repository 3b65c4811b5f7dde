#include "parts/Stueckliste.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/text/Error.h"

#include <cmath>

double Stuecklistenzeile::gerundet(double menge) {
    constexpr double Teile = 1'000'000;
    return std::round(menge * Teile) / Teile;
}

double Stuecklistenzeile::Menge_in(double darueber) const {
    return darueber == 0 ? 0 : gerundet(hochrechnen ? Menge * darueber : Menge);
}

bool Stueckliste::ist_Ware(int zeile) const {
    const int stunden = arbeitsdatenbank.Stufe_Arbeitszeit;
    return !hat_Teile(zeile) && !(stunden > 0 && at(zeile).Stufe == stunden);
}

int Stueckliste::Ende(int zeile) const {
    int ende = zeile + 1;
    while (ende < size() && at(ende).Ebene > at(zeile).Ebene)
        ++ende;
    return ende;
}

int Stueckliste::oben(int zeile) const {
    int oben = zeile - 1;
    while (oben >= 0 && at(oben).Ebene >= at(zeile).Ebene)
        --oben;
    return oben;
}

int Stueckliste::finden(qint64 id) const {
    for (int zeile = 0; zeile < size(); ++zeile)
        if (at(zeile).id == id)
            return zeile;
    return -1;
}

QList<Stueckliste::Platz> Stueckliste::Plaetze() const {
    QList<Platz> plaetze;
    QList<int> pfad, zaehler; // by level: the rows above, and how many parts of each there were
    for (int zeile = 0; zeile < size(); ++zeile) {
        const int ebene = at(zeile).Ebene;
        pfad.resize(ebene - 1);
        zaehler.resize(ebene);
        plaetze << Platz{pfad.isEmpty() ? -1 : pfad.last(), ++zaehler.last()};
        pfad << zeile;
    }
    return plaetze;
}

namespace {

struct Zerlegung {
    const Teileverzeichnis& teile;
    QList<Stuecklistenzeile> zeilen = {};
    QStringList ringe = {};

    void zerlegen(const Stuecklistenzeile& zeile, QList<qint64> darueber) {
        if (zeile.Artikel_id != 0 && darueber.contains(zeile.Artikel_id)) {
            if (!ringe.contains(zeile.Matchcode))
                ringe << zeile.Matchcode;
            return;
        }
        zeilen << zeile;
        if (zeile.Artikel_id == 0 || zeile.Stufe == arbeitsdatenbank.Stufe_Artikel)
            return; // what is bought whole stays whole
        darueber << zeile.Artikel_id;
        for (Stuecklistenzeile teil : teile.value(zeile.Artikel_id)) {
            teil.Ebene = zeile.Ebene + 1;
            zerlegen(teil, darueber);
        }
    }
};

} // namespace

QStringList Stueckliste::einfuegen(int stelle, const Stuecklistenzeile& zeile,
                                   const Teileverzeichnis& teile) {
    QList<qint64> darueber;
    int ebene = zeile.Ebene;
    for (int i = stelle - 1; i >= 0 && ebene > 1; --i) {
        if (at(i).Ebene >= ebene)
            continue;
        ebene = at(i).Ebene;
        darueber << at(i).Artikel_id;
    }
    Zerlegung neue{teile};
    neue.zerlegen(zeile, darueber);
    if (stelle == size()) {
        append(neue.zeilen);
    } else {
        insert(stelle, neue.zeilen.size(), {});
        std::copy(neue.zeilen.cbegin(), neue.zeilen.cend(), begin() + stelle);
    }
    return neue.ringe;
}

void Stueckliste::entfernen(int zeile) {
    const int darueber = oben(zeile);
    remove(zeile, Ende(zeile) - zeile);
    if (darueber >= 0 && !hat_Teile(darueber))
        (*this)[darueber].EK.reset();
}

void Stueckliste::Gruppe_setzen(int zeile, const QString& gruppe) {
    (*this)[zeile].LSGruppe = gruppe;
    if (at(zeile).Ebene > 1)
        for (int i = zeile + 1, ende = Ende(zeile); i < ende; ++i)
            if (hat_Teile(i))
                (*this)[i].LSGruppe = gruppe;
}

void Stueckliste::EK_setzen(int zeile, qint64 preis) {
    (*this)[zeile].EK = preis;
    if (const qint64 artikel = at(zeile).Artikel_id; artikel != 0)
        for (int i = 0; i < size(); ++i)
            if (at(i).Artikel_id == artikel && !hat_Teile(i))
                (*this)[i].EK = preis;
}

void Stueckliste::abschliessen(const QHash<qint64, double>& geliefert) {
    Mengen_hochrechnen();
    Gruppen_weitergeben();
    Preise_finden();
    qsizetype beliefert = 0;
    for (int i = 0; i < size(); ++i) {
        Stuecklistenzeile& zeile = (*this)[i];
        zeile.Menge_geliefert.reset();
        if (!ist_Ware(i))
            continue;
        const double menge = zeile.id == 0 ? 0 : Stuecklistenzeile::gerundet(geliefert.value(zeile.id));
        zeile.Menge_geliefert = menge;
        beliefert += menge > 0 && menge <= zeile.Menge_gesamt;
    }
    if (beliefert < geliefert.size()) // the others are gone, have got parts, or too little is planned
        throw Error("Es wurde bereits mehr geliefert!");
}

void Stueckliste::Mengen_hochrechnen() {
    QList<double> gesamt{1}; // of the rows above, by level
    for (Stuecklistenzeile& zeile : *this) {
        zeile.Menge_gesamt = zeile.Menge_in(gesamt[zeile.Ebene - 1]);
        gesamt.resize(zeile.Ebene);
        gesamt << zeile.Menge_gesamt;
    }
}

void Stueckliste::Gruppen_weitergeben() {
    QList<QString> gruppen{{}};
    for (int i = 0; i < size(); ++i) {
        Stuecklistenzeile& zeile = (*this)[i];
        gruppen.resize(zeile.Ebene);
        const QString& darueber = gruppen.last();
        if (zeile.Stufe == arbeitsdatenbank.Stufe_Artikel)
            zeile.LSGruppe.clear();
        else if (!darueber.isEmpty() && hat_Teile(i))
            zeile.LSGruppe = darueber;
        gruppen << (zeile.Ebene > 1 ? zeile.LSGruppe : QString());
    }
}

void Stueckliste::Preise_finden() {
    QHash<qint64, qint64> preise; // an article has one price in an order: the first
    for (int i = 0; i < size(); ++i)
        if (const Stuecklistenzeile& zeile = at(i); zeile.EK && zeile.Artikel_id != 0 && !hat_Teile(i))
            if (!preise.contains(zeile.Artikel_id))
                preise.insert(zeile.Artikel_id, *zeile.EK);
    for (int i = 0; i < size(); ++i) {
        Stuecklistenzeile& zeile = (*this)[i];
        if (hat_Teile(i))
            zeile.EK = 0;
        else if (zeile.Artikel_id != 0)
            zeile.EK = preise.value(zeile.Artikel_id, zeile.EK_Manuell);
        else
            zeile.EK = zeile.EK.value_or(0);
    }
}
