#pragma once

#include "documents/Position.h"

/// Writes a document's articles with their quantities as a text file with fixed columns, one line each.
/// Titles are left out. No window offers it.
void Export_Auftrag(const QString& datei, const QString& nummer, const QString& suchname,
                    const QList<Position>& positionen);
