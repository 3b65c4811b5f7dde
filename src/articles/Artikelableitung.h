#pragma once

#include <QList>

/// The sales article of a purchased one: a service with one of it as its only part, its texts, and its number
/// without the supplier ("4711_001" is sold as "4711"). Made at the first call, priced anew at every one.
qint64 Artikel_ableiten(qint64 Artikel_id);

/// The services that have one of these articles as their only part, in any quantity.
QList<qint64> Verkaufsartikel_von(const QList<qint64>& Artikel_ids);
