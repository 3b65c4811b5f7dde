#include "positionpanel/Kalkulation.h"

#include "database/Arbeitsdatenbank.h"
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
    QHash<qint64, double> mengen; // of the articles
    for (const Position& position : positionen)
        if (position.zaehlt() && position.Artikel_id != 0)
            mengen[position.Artikel_id] += position.Menge;

    const QString stufe = SQL_Zahl(arbeitsdatenbank.Stufe_Arbeitszeit);
    QHash<qint64, double> stunden; // of the articles that stand for work
    for (const QString& ids : SQL_Listen(mengen.keys()))
        for (Recordset teile(oDatenbank->cn,
                             "Select AA.Artikel_id,AA.Artikel_n_id,AA.Menge from Ast_A_A as AA inner join "
                             "Artikel as A on A.Artikel_id=AA.Artikel_n_id where A.Stufe="
                                 + stufe + " and AA.Artikel_id in (" + ids + ")");
             teile.next();)
            stunden[teile[1].whole()] += teile[2].numberOr(0) * mengen[teile[0].whole()];

    QList<Arbeitszeit> zeiten;
    for (Recordset artikel(oDatenbank->cn,
                           "Select Artikel_id,Einheit,Matchcode,Kurztext from Artikel where Stufe=" + stufe
                               + " order by Matchcode");
         artikel.next();)
        zeiten << Arbeitszeit{stunden[artikel[0].whole()], artikel[1].text(), artikel[2].text(),
                              artikel[3].text()};
    return zeiten;
}
