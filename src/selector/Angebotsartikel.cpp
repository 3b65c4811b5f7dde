#include "selector/Angebotsartikel.h"

#include <QSet>

QList<qint64> Angebotsartikel::an() const {
    QList<qint64> ids;
    for (const Eintrag& eintrag : eintraege_)
        if (!eintrag.Aus)
            ids << eintrag.Artikel_id;
    return ids;
}

void Angebotsartikel::Abgleich_Angebotsartikel(const QList<qint64>& Artikel_ids,
                                               const QHash<qint64, double>& Mengen) {
    Mengen_ = Mengen;
    QSet<qint64> aus, da{0};
    for (const Eintrag& eintrag : std::as_const(eintraege_))
        if (eintrag.Aus)
            aus << eintrag.Artikel_id;
    QList<Eintrag> neue;
    for (const qint64 id : Artikel_ids)
        if (!da.contains(id)) {
            da << id;
            neue << Eintrag{id, aus.contains(id)};
        }
    setzen(neue);
}

void Angebotsartikel::umschalten(qint64 Artikel_id) {
    QList<Eintrag> neue = eintraege_;
    for (Eintrag& eintrag : neue)
        if (eintrag.Artikel_id == Artikel_id)
            eintrag.Aus = !eintrag.Aus;
    setzen(neue);
}

void Angebotsartikel::leeren() {
    setzen({});
}

void Angebotsartikel::setzen(const QList<Eintrag>& eintraege) {
    if (std::exchange(eintraege_, eintraege) != eintraege)
        Q_EMIT geaendert();
}
