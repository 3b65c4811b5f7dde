#pragma once

#include <QSet>

/// Adds parts to a package or service, at the end and one of each. With `statt`, a part's row in Ast_A_A,
/// they take its place, the first of them in its quantity; without articles it is just removed. All parts are
/// numbered anew, so whoever shows them reads them again (articles/Bestandteile.h). Returns the first new
/// row. An Error when the package or the part to be replaced is gone, or when the package would contain
/// itself.
qint64 Einfuegen_Hinterlegung(qint64 Artikel_id, const QList<qint64>& neue, qint64 statt = 0);

/// All articles that contain one of these, directly or through others.
QSet<qint64> Behaelter(const QList<qint64>& teile);
