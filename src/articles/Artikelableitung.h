#pragma once

#include <QList>

/// The sales article of a purchased one: a service with that as its only part, its texts, and its number
/// without the supplier ("4711_001" is sold as "4711"). Made at the first call, with one of it, and priced
/// anew at every one. What is bought by the bar may be sold by the metre since: `einzeln` asks for one that
/// sells it as it is bought.
qint64 Artikel_ableiten(qint64 Artikel_id, bool einzeln = false);

/// The services that have one of these articles as their only part, in any quantity.
QList<qint64> Verkaufsartikel_von(const QList<qint64>& Artikel_ids);
/// Those of them that bear its number, as derived ones do; the others are of the office's own making.
QList<qint64> Abgeleitete_von(const QList<qint64>& Artikel_ids);
