#pragma once

#include <QRectF>
#include <QString>

/// Width divided by height of a JPEG file, read from its frame header; 0 after a message when it is none.
double JPEG_Seitenverhaeltnis(const QString& pfad);

/// Where a picture of that ratio stands in a box: as large as it can be, in the middle. Ratio 0 fills the
/// box.
QRectF Bild_einpassen(double verhaeltnis, const QRectF& kasten);
