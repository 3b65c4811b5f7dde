#pragma once

#include <QColor>
#include <QtMath>

/// Sizes that are stored, printed or shown in centimetres are twips: 1440 an inch, 567 a centimetre, 15 a
/// logical pixel. They stay doubles until they meet the screen.
constexpr double twipsPerPixel = 15;
constexpr double twipsPerPoint = 20;
constexpr double twipsPerCentimetre = 567;

inline int toPixels(double twips) {
    return qRound(twips / twipsPerPixel);
}
constexpr double toTwips(double pixels) {
    return pixels * twipsPerPixel;
}

/// Stored and documented colours hold red in the lowest byte: 0xFF0000 is blue.
constexpr QRgb fromBgr(quint32 color) {
    return qRgb(color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF);
}
constexpr quint32 toBgr(QRgb color) {
    return quint32(qBlue(color)) << 16 | quint32(qGreen(color)) << 8 | quint32(qRed(color));
}
