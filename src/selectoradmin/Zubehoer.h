#pragma once

#include <QList>

// What goes with an article and is offered with it. An article is never its own accessory, and none has the
// same one twice: one that is assigned again keeps its quantity and place.

struct Zubehoerartikel {
    qint64 Artikel_id;
    qint64 Gruppe_id = 0; ///< from which it was taken; 0: from none
};
QList<qint64> Ids_von(const QList<Zubehoerartikel>& artikel);

/// Without a place of their own: before all others.
void Zuordnen_Zubehoer(qint64 Artikel_id, const QList<qint64>& zubehoer);
/// At the end.
void Einfuegen_Zubehoer(qint64 Artikel_id, const QList<Zubehoerartikel>& zubehoer);
/// All articles of a group, at the end.
void Aufnehmen_Gruppe_als_Zubehoer(qint64 Artikel_id, qint64 Gruppe_id);
/// All other articles of the group get this one's accessories, in place of their own.
void Uebertragen_Zubehoer_Gruppe(qint64 Artikel_id, qint64 Gruppe_id);
/// How many of them have some of their own.
qint64 Andere_mit_Zubehoer(qint64 Artikel_id, qint64 Gruppe_id);

void Entfernen_Zubehoer(qint64 Artikel_id, const QList<qint64>& zubehoer);
void Loeschen_Zubehoer(qint64 Artikel_id); ///< all of them

/// Names the group from which accessories were taken; `A_A_ids` are the keys of their rows.
void Setzen_Zubehoergruppe(qint64 Gruppe_id, const QList<qint64>& A_A_ids);
