#pragma once

#include <QStringList>

/// "A, B und 3 weitere"
QString Die_ersten(const QStringList& namen);
/// Shows many lines as one message.
void Hinweise_zeigen(const QStringList& zeilen);
