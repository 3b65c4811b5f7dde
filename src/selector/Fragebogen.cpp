#include "selector/Fragebogen.h"

#include "database/cl_Datenbank.h"

#include <algorithm>

namespace {

// No article has these values as a feature, so they stand for answers that a question lacks.
constexpr qint64 ohne_Ja = -1, ohne_Nein = 0;

qint64 Ja(const Fragebogen::Frage& frage) {
    return frage.Werte.isEmpty() ? ohne_Ja : frage.Werte[0].Value_id;
}

qint64 Nein(const Fragebogen::Frage& frage) {
    return frage.Werte.size() < 2 ? ohne_Nein : frage.Werte[1].Value_id;
}

QHash<qint64, QList<Fragebogen::Wert>> Werte_lesen() {
    QHash<qint64, QList<Fragebogen::Wert>> werte;
    for (Recordset zeilen(
             oDatenbank->cn,
             "Select Frage_id,Frage_Value_id,Wert from AST_Frage_Value order by nn,Frage_Value_id");
         zeilen.next();)
        werte[zeilen["Frage_id"].wholeOr(0)]
            << Fragebogen::Wert{zeilen["Frage_Value_id"].whole(), zeilen["Wert"].text()};
    return werte;
}

} // namespace

Fragebogen Fragebogen::lesen() {
    const auto werte = Werte_lesen();
    Fragebogen bogen;
    QHash<qint64, int> stelle;
    for (Recordset fragen(oDatenbank->cn,
                          "Select F.Frage_id,F.Frage from AST_Frage as F where exists (Select * from "
                          "AST_Frage_Frage as FF where FF.Frage_id=F.Frage_id) order by F.nn,F.Frage_id");
         fragen.next();) {
        const qint64 id = fragen["Frage_id"].whole();
        stelle[id] = int(bogen.hauptfragen_.size());
        bogen.hauptfragen_ << Hauptfrage{{id, fragen["Frage"].text(), werte.value(id)}};
        bogen.zuruecknehmen(id);
    }
    // Only a question that is answered from a list shows its values.
    for (Recordset folge(oDatenbank->cn,
                         "Select distinct FF.Frage_id as oben,F.Frage_id,F.Frage,F.AntwortStyle,F.nn from "
                         "AST_Frage as F inner join AST_Frage_Frage as FF on FF.Frage_n_id=F.Frage_id order "
                         "by F.nn,F.Frage_id");
         folge.next();) {
        const auto oben = stelle.constFind(folge["oben"].wholeOr(0));
        const qint64 id = folge["Frage_id"].whole();
        if (oben != stelle.cend())
            bogen.hauptfragen_[*oben].Folgefragen
                << Frage{id, folge["Frage"].text(),
                         folge["AntwortStyle"].wholeOr(-1) == 0 ? werte.value(id) : QList<Wert>()};
    }
    return bogen;
}

QList<Antwort> Fragebogen::Antworten() const {
    QList<Antwort> antworten;
    for (const auto& [frage, wert] : antworten_.asKeyValueRange())
        antworten << Antwort{frage, wert};
    return antworten;
}

bool Fragebogen::ja(int hauptfrage) const {
    const Hauptfrage& frage = hauptfragen_[hauptfrage];
    return antworten_.value(frage.Frage_id) == Ja(frage);
}

void Fragebogen::umschalten(int hauptfrage) {
    const Hauptfrage& frage = hauptfragen_[hauptfrage];
    const bool nein = ja(hauptfrage);
    if (nein)
        for (const Frage& folge : frage.Folgefragen)
            zuruecknehmen(folge.Frage_id);
    antworten_[frage.Frage_id] = nein ? Nein(frage) : Ja(frage);
}

std::optional<qint64> Fragebogen::gewaehlt(qint64 Frage_id) const {
    const auto antwort = antworten_.constFind(Frage_id);
    return antwort == antworten_.cend() ? std::nullopt : std::optional(*antwort);
}

void Fragebogen::waehlen(int hauptfrage, qint64 Frage_id, qint64 Value_id) {
    if (gewaehlt(Frage_id) == Value_id)
        return zuruecknehmen(Frage_id);
    antworten_[Frage_id] = Value_id;
    const Hauptfrage& oben = hauptfragen_[hauptfrage];
    antworten_[oben.Frage_id] = Ja(oben);
}

/// A top question goes back to no, also where it follows another one.
void Fragebogen::zuruecknehmen(qint64 Frage_id) {
    const auto oben = std::find_if(hauptfragen_.cbegin(), hauptfragen_.cend(),
                                   [=](const Hauptfrage& eine) { return eine.Frage_id == Frage_id; });
    if (oben == hauptfragen_.cend())
        antworten_.remove(Frage_id);
    else
        antworten_[Frage_id] = Nein(*oben);
}
