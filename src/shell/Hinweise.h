#pragma once

#include <QStringList>

/// Shows many lines as one message.
void Hinweise_zeigen(const QStringList& zeilen);
