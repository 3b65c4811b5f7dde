#include "positionpanel/Kalkulation.h"

#include "database/Arbeitsdatenbank.h"
#include "parts/Artikelteile.h"
#include "shell/SQL_Text.h"

Preissummen Kalkulation::Arbeitsleistung() const {
    return {Gesamt.VK - Material.VK, Gesamt.EK - Material.EK, Gesamt.Liste - Material.Liste};
}

Kalkulation Kalkulation::von(const Cl_Vorgang& vorgang) {
    const auto summen = [&](bool nur_Rabattfaehige) {
        const auto summe = [&](cl_EPositionen::Preis preis) {
            return vorgang.Positionen.Summe(preis, nur_Rabattfaehige);
        };
        return Preissummen{summe(&Position::VK) - vorgang.Nachlass_netto_SQL_Value, summe(&Position::EK),
                           summe(&Position::Liste)};
    };
    return {summen(false), summen(true)};
}

double Aufschlag(qint64 preis, qint64 bezug) {
    return bezug == 0 ? 0 : double(preis - bezug) * 100 / double(bezug);
}

QList<Arbeitszeit> Arbeitszeiten(const cl_EPositionen& positionen) {
    QSet<qint64> ids;
    for (const Position& position : positionen)
        ids << position.Artikel_id;
    QHash<qint64, Stuecklistenzeile> gelesene;
    for (const Stuecklistenzeile& zeile : Artikelzeilen_lesen(ids.values()))
        gelesene.insert(zeile.Artikel_id, zeile);
    const Teileverzeichnis teile = Teile_lesen(gelesene.keys());
    Stueckliste liste;
    for (const Position& position : positionen)
        if (position.zaehlt() && gelesene.contains(position.Artikel_id)) {
            Stuecklistenzeile zeile = gelesene[position.Artikel_id];
            zeile.Menge = position.Menge;
            liste.einfuegen(int(liste.size()), zeile, teile);
        }
    liste.abschliessen();

    QHash<qint64, double> stunden; // of the articles that stand for work
    for (const Stuecklistenzeile& zeile : std::as_const(liste))
        stunden[zeile.Artikel_id] += zeile.Menge_gesamt;

    QList<Arbeitszeit> zeiten;
    for (Recordset artikel(oDatenbank->cn,
                           "Select Artikel_id,Einheit,Matchcode,Kurztext from Artikel where Stufe="
                               + SQL_Zahl(arbeitsdatenbank.Stufe_Arbeitszeit) + " order by Matchcode");
         artikel.next();)
        zeiten << Arbeitszeit{stunden[artikel[0].whole()], artikel[1].text(), artikel[2].text(),
                              artikel[3].text()};
    return zeiten;
}
