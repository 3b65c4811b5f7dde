#include "planning/Stueckliste.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/text/Error.h"

#include <cmath>

double Planungszeile::gerundet(double menge) {
    constexpr double Teile = 1'000'000;
    return std::round(menge * Teile) / Teile;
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
    QList<Planungszeile> zeilen = {};
    QStringList ringe = {};

    void zerlegen(const Planungszeile& zeile, QList<qint64> darueber) {
        if (zeile.Artikel_id != 0 && darueber.contains(zeile.Artikel_id)) {
            if (!ringe.contains(zeile.Matchcode))
                ringe << zeile.Matchcode;
            return;
        }
        zeilen << zeile;
        if (zeile.Artikel_id == 0 || zeile.Stufe == arbeitsdatenbank.Stufe_Artikel)
            return; // what is bought whole stays whole
        darueber << zeile.Artikel_id;
        for (Planungszeile teil : teile.value(zeile.Artikel_id)) {
            teil.Ebene = zeile.Ebene + 1;
            zerlegen(teil, darueber);
        }
    }
};

} // namespace

QStringList Stueckliste::einfuegen(int stelle, const Planungszeile& zeile, const Teileverzeichnis& teile) {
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
        Planungszeile& zeile = (*this)[i];
        zeile.Menge_geliefert.reset();
        if (!ist_Ware(i))
            continue;
        const double menge = zeile.id == 0 ? 0 : Planungszeile::gerundet(geliefert.value(zeile.id));
        zeile.Menge_geliefert = menge;
        beliefert += menge > 0 && menge <= zeile.Menge_gesamt;
    }
    if (beliefert < geliefert.size()) // the others are gone, have got parts, or too little is planned
        throw Error("Es wurde bereits mehr geliefert!");
}

void Stueckliste::Mengen_hochrechnen() {
    QList<double> gesamt{1}; // of the rows above, by level
    for (Planungszeile& zeile : *this) {
        const double darueber = gesamt[zeile.Ebene - 1];
        zeile.Menge_gesamt =
            darueber == 0 ? 0
                          : Planungszeile::gerundet(zeile.hochrechnen ? zeile.Menge * darueber : zeile.Menge);
        gesamt.resize(zeile.Ebene);
        gesamt << zeile.Menge_gesamt;
    }
}

void Stueckliste::Gruppen_weitergeben() {
    QList<QString> gruppen{{}};
    for (int i = 0; i < size(); ++i) {
        Planungszeile& zeile = (*this)[i];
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
        if (const Planungszeile& zeile = at(i); zeile.EK && zeile.Artikel_id != 0 && !hat_Teile(i))
            if (!preise.contains(zeile.Artikel_id))
                preise.insert(zeile.Artikel_id, *zeile.EK);
    for (int i = 0; i < size(); ++i) {
        Planungszeile& zeile = (*this)[i];
        if (hat_Teile(i))
            zeile.EK = 0;
        else if (zeile.Artikel_id != 0)
            zeile.EK = preise.value(zeile.Artikel_id, zeile.EK_Manuell);
        else
            zeile.EK = zeile.EK.value_or(0);
    }
}

QList<Lieferposten> Lieferung_von(const Stueckliste& liste, const QList<double>& mengen) {
    QList<Lieferposten> posten;
    QList<int> pfad; // the rows above, and their places in the delivery as soon as they have one
    QHash<int, int> stellen;
    for (int i = 0; i < liste.size(); ++i) {
        pfad.resize(liste[i].Ebene - 1);
        pfad << i;
        if (mengen[i] <= 0 || !liste.ist_Ware(i))
            continue;
        int oben = -1;
        for (const int zeile : std::as_const(pfad)) {
            if (const auto stelle = stellen.constFind(zeile); stelle != stellen.cend()) {
                oben = *stelle;
                continue;
            }
            stellen.insert(zeile, int(posten.size()));
            posten << Lieferposten{zeile, oben, zeile == i ? mengen[i] : 0};
            oben = int(posten.size()) - 1;
        }
    }
    return posten;
}

QList<double> offene_Mengen(const Stueckliste& liste) {
    QList<double> mengen;
    for (const Planungszeile& zeile : liste)
        mengen << zeile.offen();
    return mengen;
}

void Liefermenge_eintragen(const Stueckliste& liste, int zeile, double menge, QList<double>& mengen) {
    QList<double> gesamt{menge}; // of the rows above, from this one on
    for (int i = zeile, ende = liste.Ende(zeile); i < ende; ++i) {
        const int tiefe = liste[i].Ebene - liste[zeile].Ebene;
        if (i > zeile) {
            gesamt.resize(tiefe);
            const double darueber = gesamt.last();
            gesamt << (darueber == 0 ? 0 : liste[i].hochrechnen ? liste[i].Menge * darueber : liste[i].Menge);
        }
        if (liste.ist_Ware(i))
            mengen[i] = qBound(0.0, Planungszeile::gerundet(gesamt.last()), liste[i].offen());
    }
}
