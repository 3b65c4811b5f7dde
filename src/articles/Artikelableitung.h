#pragma once

#include <QtGlobal>

/// The sales article of a purchased one: a service with it as its only part, its texts, and its number
/// without the supplier ("4711_001" is sold as "4711"). Made at the first call, priced anew at every one.
qint64 Artikel_ableiten(qint64 Artikel_id);
