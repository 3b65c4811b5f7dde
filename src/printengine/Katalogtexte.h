#pragma once

#include "articles/Katalogtext.h"
#include "platform/data/Recordset.h"
#include "printengine/cl_PrintV.h"

/// What a detailed quotation shows below a position.
struct Positionsbeschreibung {
    RichText Text;
    QImage Bild;
};

/// What the catalogue says of the positions' articles, by their keys.
QHash<qint64, Katalogtext> Katalogtexte_von(const Recordset& positionen);
/// The position's own long text (LANG) and picture (Bild). What it lacks comes from the catalogue: a picture,
/// and, unless it is a long position (LP), the article's texts in place of its own.
Positionsbeschreibung Beschreibung_lesen(cl_PrintV& druck, const Recordset& position,
                                         const Katalogtext& katalog);
