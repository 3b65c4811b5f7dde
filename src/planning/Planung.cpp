#include "planning/Planung.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "documents/Position.h"
#include "parts/Artikelteile.h"
#include "planning/Satzabgleich.h"
#include "platform/text/Dates.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

namespace {

Error veraltet() {
    return Error("Die Planung wurde inzwischen geändert.");
}

QString im_Auftrag(qint64 Vorgang_id) {
    return " where Vorgang_id=" + SQL_Zahl(Vorgang_id);
}

/// Colleagues wait until the transaction ends. An Error when the order is gone.
void Auftrag_sperren(qint64 Vorgang_id) {
    if (oDatenbank->cn.execute("Update Vorgang set stufe=stufe" + im_Auftrag(Vorgang_id) + " and stufe in ("
                               + Dokumentart::von(Beleg::Auftrag).Stufenliste() + ")")
        == 0)
        throw veraltet();
}

struct Zeilensatz {
    Stuecklistenzeile zeile;
    qint64 oben;
    int nn;
    bool operator==(const Zeilensatz&) const = default;

    Satzwerte Werte(qint64 Vorgang_id) const {
        const Stuecklistenzeile& z = zeile;
        const QString artikel = z.Artikel_id == 0 ? "Null" : SQL_Zahl(z.Artikel_id);
        return {{"Vorgang_id", SQL_Zahl(Vorgang_id)},
                {"V_id", SQL_Zahl(oben)},
                {"V_Ebene", SQL_Zahl(z.Ebene)},
                {"nn", SQL_Zahl(nn)},
                {"Artikel_id", artikel},
                {"Artikel_n_id", artikel},
                {"Menge", SQL_Zahl(z.Menge)},
                {"hochrechnen", z.hochrechnen ? "1" : "0"},
                {"Menge_gesamt", SQL_Zahl(z.Menge_gesamt)},
                {"Menge_geliefert", z.Menge_geliefert ? SQL_Zahl(*z.Menge_geliefert) : "Null"},
                {"VK_liste", SQL_Zahl(z.VK_Liste)},
                {"VK", SQL_Zahl(z.VK)},
                {"EK", SQL_Zahl(z.EK.value_or(0))},
                {"stufe", SQL_Zahl(z.Stufe)},
                {"Matchcode", SQL_Text(z.Matchcode)},
                {"Kurztext", SQL_Text(z.Kurztext)},
                {"Einheit", SQL_Text(z.Einheit)},
                {"LSGruppe", SQL_Text(z.LSGruppe)}};
    }
};

/// The rows of a bill of materials by their keys. Those above a row must have theirs.
Zeilensatz Satz_von(const Stueckliste& liste, const QList<Stueckliste::Platz>& plaetze, int i) {
    return {liste[i], plaetze[i].oben < 0 ? 0 : liste[plaetze[i].oben].id, plaetze[i].nn};
}

struct Liefersatz {
    qint64 oben, Ebene, nn, Zeile, Artikel_id;
    double Menge;
    bool operator==(const Liefersatz&) const = default;

    Satzwerte Werte(qint64 Vorgang_id, int nummer, const QString& datum) const {
        const QString menge = SQL_Zahl(Menge);
        return {{"Vorgang_id", SQL_Zahl(Vorgang_id)},
                {"Liefer_id", SQL_Zahl(nummer)},
                {"L_id", SQL_Zahl(oben)},
                {"L_Ebene", SQL_Zahl(Ebene)},
                {"nn", SQL_Zahl(nn)},
                {"V_id", SQL_Zahl(Zeile)},
                {"Artikel_id", Artikel_id == 0 ? "Null" : SQL_Zahl(Artikel_id)},
                {"Menge", menge},
                {"Menge_geliefert_temp", nummer == 0 || Menge == 0 ? "Null" : menge},
                {"Datum_Lieferung", datum}};
    }
};

/// What is stored of a delivery, by its keys.
QHash<qint64, Liefersatz> Lieferung_lesen(qint64 Vorgang_id, int nummer) {
    QHash<qint64, Liefersatz> saetze;
    for (Recordset zeilen(oDatenbank->cn, "Select L_A_ID,L_id,L_Ebene,nn,V_id,Artikel_id,Menge from STL_L_A"
                                              + im_Auftrag(Vorgang_id)
                                              + " and Liefer_id=" + SQL_Zahl(nummer));
         zeilen.next();) {
        const auto zahl = [&](int feld) { return zeilen[feld].wholeOr(0); };
        saetze.insert(zahl(0), {zahl(1), zahl(2), zahl(3), zahl(4), zahl(5), zeilen[6].numberOr(0)});
    }
    return saetze;
}

} // namespace

bool Planung::vorhanden(qint64 Vorgang_id) {
    return SQL_Anzahl(oDatenbank->cn, "STL_V_A", "Vorgang_id=" + SQL_Zahl(Vorgang_id)) > 0;
}

Planung::Planung(qint64 Vorgang_id) : Vorgang_id_(Vorgang_id) {
    neu_lesen();
}

void Planung::neu_lesen() {
    Recordset zeilen(oDatenbank->cn,
                     "Select VA.V_A_ID,VA.V_id,VA.Artikel_n_id as Artikel_id,VA.stufe,VA.Matchcode,"
                     "VA.Kurztext,VA.Einheit,VA.Menge,VA.hochrechnen,VA.Menge_gesamt,VA.Menge_geliefert,"
                     "VA.VK_liste,VA.VK,VA.EK,VA.LSGruppe,A.EK_Manuell from STL_V_A as VA left join Artikel "
                     "as A on A.Artikel_id=VA.Artikel_n_id where VA.Vorgang_id="
                         + SQL_Zahl(Vorgang_id_) + " order by VA.V_Ebene,VA.nn,VA.V_A_ID");
    QHash<qint64, QList<Stuecklistenzeile>> teile; // by the row above
    while (zeilen.next()) {
        Stuecklistenzeile zeile = Artikelzeile(zeilen);
        zeile.id = zeilen["V_A_ID"].whole();
        zeile.Menge = zeilen["Menge"].numberOr(0);
        zeile.hochrechnen = zeilen["hochrechnen"].wholeOr(0) != 0;
        zeile.Menge_gesamt = zeilen["Menge_gesamt"].numberOr(0);
        if (const Value geliefert = zeilen["Menge_geliefert"]; !geliefert.isNull())
            zeile.Menge_geliefert = geliefert.number();
        zeile.VK_Liste = zeilen["VK_liste"].wholeOr(0);
        zeile.VK = zeilen["VK"].wholeOr(0);
        zeile.EK = zeilen["EK"].wholeOr(0);
        teile[zeilen["V_id"].wholeOr(0)] << zeile;
    }
    liste_.clear();
    const auto anhaengen = [&](const auto& selbst, qint64 oben, int ebene) -> void {
        for (Stuecklistenzeile& zeile : teile.take(oben)) {
            zeile.Ebene = ebene;
            liste_ << zeile;
            selbst(selbst, zeile.id, ebene + 1);
        }
    };
    anhaengen(anhaengen, 0, 1);

    lieferungen_.clear();
    Recordset gelieferte(oDatenbank->cn, "Select Liefer_id,V_id,Menge_geliefert_temp,Datum_Lieferung from "
                                         "STL_L_A"
                                             + im_Auftrag(Vorgang_id_) + " and Liefer_id>0");
    while (gelieferte.next()) {
        Lieferung& lieferung = lieferungen_[int(gelieferte[0].whole())];
        lieferung.Datum = gelieferte[3].dateOr({});
        if (!gelieferte[2].isNull())
            lieferung.Mengen[gelieferte[1].whole()] = gelieferte[2].number();
    }
}

QStringList Planung::uebernehmen(qint64 Vorgang_id) {
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn, Locks::Documents);
    Auftrag_sperren(Vorgang_id);
    if (vorhanden(Vorgang_id))
        return {};
    QList<Stuecklistenzeile> positionen;
    Recordset gespeicherte(cn,
                           "Select P.Matchcode,P.Kurztext,P.Einheit,P.Menge_gesamt,P.VK_Liste,P.VK_preis,"
                           "P.EK_preis,A.Artikel_id,A.Stufe,A.LSGruppe,A.EK_Manuell from Vorgang_pos as P "
                           "left join Artikel as A on A.Artikel_id=P.Artikel_id where P.Vorgang_id="
                               + SQL_Zahl(Vorgang_id) + " and P.Postyp=" + SQL_Zahl(int(Postyp::Position))
                               + " order by P.nn");
    while (gespeicherte.next()) {
        Stuecklistenzeile zeile = Artikelzeile(gespeicherte);
        if (zeile.Artikel_id == 0)
            zeile.Stufe = arbeitsdatenbank.Stufe_Artikel;
        zeile.Menge = Stuecklistenzeile::gerundet(gespeicherte["Menge_gesamt"].numberOr(0));
        zeile.VK_Liste = gespeicherte["VK_Liste"].wholeOr(0);
        zeile.VK = gespeicherte["VK_preis"].wholeOr(0);
        if (const qint64 preis = gespeicherte["EK_preis"].wholeOr(0); preis != 0)
            zeile.EK = preis;
        positionen << zeile;
    }
    if (positionen.isEmpty())
        throw Error("Der Auftrag enthält keine Positionen!");

    QList<qint64> artikel;
    for (const Stuecklistenzeile& zeile : std::as_const(positionen))
        if (zeile.Artikel_id != 0)
            artikel << zeile.Artikel_id;
    const Teileverzeichnis teile = Teile_lesen(artikel);
    Planung neue(Vorgang_id);
    QStringList ringe;
    for (const Stuecklistenzeile& zeile : std::as_const(positionen))
        ringe << neue.liste_.einfuegen(int(neue.liste_.size()), zeile, teile);
    neue.speichern();
    cn.execute("Update Vorgang set stufe=" + SQL_Zahl(Stufe_Planung)
               + ",Datum_Überführung=" + oDatenbank->inSQL_Datetime(text::now()) + im_Auftrag(Vorgang_id)
               + " and stufe=" + SQL_Zahl(Stufe_Auftrag));
    alles.commit();
    ringe.removeDuplicates();
    return ringe;
}

// Changes

void Planung::aendern(const std::function<void(Planung& jetzt)>& aenderung) {
    Transaction alles(oDatenbank->cn, Locks::Documents);
    Auftrag_sperren(Vorgang_id_);
    Planung jetzt(Vorgang_id_);
    const Stueckliste gespeicherte = jetzt.liste_;
    aenderung(jetzt);
    jetzt.speichern(gespeicherte);
    alles.commit();
    *this = jetzt;
}

int Planung::Zeile(qint64 id) const {
    const int zeile = liste_.finden(id);
    if (zeile < 0)
        throw veraltet();
    return zeile;
}

template<class Wert>
int Planung::Zeile(const Planung& jetzt, qint64 id, Wert Stuecklistenzeile::*feld) const {
    const int zeile = jetzt.Zeile(id);
    if (jetzt.liste_[zeile].*feld != liste_[Zeile(id)].*feld)
        throw veraltet();
    return zeile;
}

int Planung::unveraendert(const Planung& jetzt, qint64 id) const {
    const auto mit_Teilen = [id](const Planung& planung) {
        const int zeile = planung.Zeile(id);
        QList<Stuecklistenzeile> zeilen = planung.liste_.mid(zeile, planung.liste_.Ende(zeile) - zeile);
        for (Stuecklistenzeile& eine : zeilen)
            eine.EK_Manuell = 0; // what the article costs by now is no change of the plan
        return zeilen;
    };
    if (mit_Teilen(jetzt) != mit_Teilen(*this))
        throw veraltet();
    return jetzt.Zeile(id);
}

void Planung::Menge_aendern(qint64 id, double menge) {
    aendern([&](Planung& jetzt) {
        jetzt.liste_[Zeile(jetzt, id, &Stuecklistenzeile::Menge)].Menge = Stuecklistenzeile::gerundet(menge);
    });
}

void Planung::hochrechnen_aendern(qint64 id, bool hochrechnen) {
    aendern([&](Planung& jetzt) {
        jetzt.liste_[Zeile(jetzt, id, &Stuecklistenzeile::hochrechnen)].hochrechnen = hochrechnen;
    });
}

void Planung::EK_aendern(const QMap<qint64, qint64>& preise) {
    aendern([&](Planung& jetzt) {
        for (const auto& [id, preis] : preise.asKeyValueRange())
            jetzt.liste_.EK_setzen(Zeile(jetzt, id, &Stuecklistenzeile::EK), preis);
    });
}

void Planung::Gruppe_aendern(qint64 id, const QString& gruppe) {
    aendern([&](Planung& jetzt) {
        jetzt.liste_.Gruppe_setzen(Zeile(jetzt, id, &Stuecklistenzeile::LSGruppe), gruppe);
    });
}

void Planung::entfernen(qint64 id) {
    aendern([&](Planung& jetzt) { jetzt.liste_.entfernen(unveraendert(jetzt, id)); });
}

QStringList Planung::einfuegen(qint64 unter, const QList<qint64>& Artikel_ids, double menge) {
    QStringList ringe;
    aendern([&](Planung& jetzt) {
        const int oben = unter == 0 ? -1 : jetzt.Zeile(unter);
        const Teileverzeichnis teile = Teile_lesen(Artikel_ids);
        for (Stuecklistenzeile zeile : Artikelzeilen_lesen(Artikel_ids)) {
            zeile.Ebene = oben < 0 ? 1 : jetzt.liste_[oben].Ebene + 1;
            zeile.Menge = Stuecklistenzeile::gerundet(menge);
            const int ende = oben < 0 ? int(jetzt.liste_.size()) : jetzt.liste_.Ende(oben);
            ringe << jetzt.liste_.einfuegen(ende, zeile, teile);
        }
    });
    ringe.removeDuplicates();
    return ringe;
}

QStringList Planung::ersetzen(qint64 id, const QList<qint64>& Artikel_ids, double menge) {
    QStringList ringe;
    aendern([&](Planung& jetzt) {
        const int stelle = unveraendert(jetzt, id);
        const Stuecklistenzeile alte = jetzt.liste_[stelle];
        const Teileverzeichnis teile = Teile_lesen(Artikel_ids);
        const int dahinter = jetzt.liste_.Ende(stelle); // it stays when nothing can take its place
        int ende = dahinter;
        for (Stuecklistenzeile neue : Artikelzeilen_lesen(Artikel_ids)) {
            neue.Ebene = alte.Ebene;
            neue.Menge = Stuecklistenzeile::gerundet(menge);
            if (ende == dahinter) {
                neue.Menge = alte.Menge;
                neue.hochrechnen = alte.hochrechnen;
                neue.VK = alte.VK;
                neue.VK_Liste = alte.VK_Liste;
            }
            const qsizetype vorher = jetzt.liste_.size();
            ringe << jetzt.liste_.einfuegen(ende, neue, teile);
            ende += int(jetzt.liste_.size() - vorher);
        }
        if (ende > dahinter)
            jetzt.liste_.remove(stelle, dahinter - stelle);
    });
    ringe.removeDuplicates();
    return ringe;
}

// Deliveries

int Planung::liefern(const Liefermengen& mengen, const QDateTime& datum) {
    int nummer = 0;
    aendern([&](Planung& jetzt) {
        nummer = jetzt.lieferungen_.isEmpty() ? 1 : jetzt.lieferungen_.lastKey() + 1;
        Lieferung& lieferung = jetzt.lieferungen_[nummer];
        lieferung.Datum = datum;
        for (const Stuecklistenzeile& zeile : std::as_const(liste_)) {
            const double menge = mengen.value(zeile.id);
            if (menge <= 0)
                continue;
            const Stuecklistenzeile& jetzige = jetzt.Liste()[jetzt.Zeile(zeile.id)];
            if (jetzige.Menge_geliefert != zeile.Menge_geliefert || jetzige.offen() != zeile.offen())
                throw veraltet();
            lieferung.Mengen[zeile.id] = Stuecklistenzeile::gerundet(menge);
        }
        if (lieferung.Mengen.isEmpty())
            throw Error("Es wurde keine Liefermenge angegeben!\rSie gehört in die Spalte „Jetzt“.");
        jetzt.Lieferung_speichern(nummer, lieferung.Mengen, datum);
    });
    return nummer;
}

void Planung::Lieferung_entfernen(int nummer) {
    aendern([&](Planung& jetzt) {
        const auto lieferung = jetzt.lieferungen_.constFind(nummer);
        if (lieferung == jetzt.lieferungen_.cend() || lieferung->Mengen != lieferungen_[nummer].Mengen)
            throw veraltet();
        oDatenbank->cn.execute("Delete from STL_L_A" + im_Auftrag(Vorgang_id_)
                               + " and Liefer_id=" + SQL_Zahl(nummer));
        jetzt.lieferungen_.remove(nummer);
    });
}

// Storing

void Planung::speichern(const Stueckliste& gespeicherte) {
    Liefermengen geliefert;
    for (const Lieferung& lieferung : std::as_const(lieferungen_))
        for (auto menge = lieferung.Mengen.cbegin(); menge != lieferung.Mengen.cend(); ++menge)
            geliefert[menge.key()] += menge.value();
    liste_.abschliessen(geliefert);

    QHash<qint64, Zeilensatz> alte;
    const QList<Stueckliste::Platz> vorige = gespeicherte.Plaetze(), plaetze = liste_.Plaetze();
    for (int i = 0; i < gespeicherte.size(); ++i)
        alte.insert(gespeicherte[i].id, Satz_von(gespeicherte, vorige, i));
    Satzabgleich<Zeilensatz> saetze(
        "STL_V_A", "V_A_ID", [this](const Zeilensatz& satz) { return satz.Werte(Vorgang_id_); }, alte);
    QList<qint64> ids;
    for (const Stuecklistenzeile& zeile : std::as_const(liste_))
        ids << zeile.id;
    saetze.schreiben(ids, [&](int i) {
        liste_[i].id = ids[i];
        return Satz_von(liste_, plaetze, i);
    });
    Lieferung_speichern(0, offene_Mengen(liste_));
}

void Planung::Lieferung_speichern(int nummer, const Liefermengen& mengen, const Value& datum) {
    const QString tag = oDatenbank->inSQL_Datetime(datum, {}, true);
    const QHash<qint64, Liefersatz> alte = Lieferung_lesen(Vorgang_id_, nummer);
    QHash<qint64, qint64> von_Zeile;
    for (auto satz = alte.cbegin(); satz != alte.cend(); ++satz)
        von_Zeile.insert(satz->Zeile, satz.key());
    Satzabgleich<Liefersatz> saetze(
        "STL_L_A", "L_A_ID", [&](const Liefersatz& satz) { return satz.Werte(Vorgang_id_, nummer, tag); },
        alte);
    const QList<Stueckliste::Platz> plaetze = liste_.Plaetze();
    const QList<Lieferposten> posten = Lieferung_von(liste_, mengen);
    QList<qint64> ids;
    for (const Lieferposten& einer : posten)
        ids << von_Zeile.value(liste_[einer.Zeile].id);
    saetze.schreiben(ids, [&](int i) -> Liefersatz {
        const Stuecklistenzeile& zeile = liste_[posten[i].Zeile];
        return {posten[i].oben < 0 ? 0 : ids[posten[i].oben],
                zeile.Ebene,
                plaetze[posten[i].Zeile].nn,
                zeile.id,
                zeile.Artikel_id,
                posten[i].Menge};
    });
    oDatenbank->cn.execute("Update STL_L_A set Datum_Stand=" + oDatenbank->inSQL_Datetime(text::now())
                           + im_Auftrag(Vorgang_id_) + " and Liefer_id=" + SQL_Zahl(nummer));
}
