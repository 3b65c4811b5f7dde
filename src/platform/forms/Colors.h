#pragma once

#include <QRgb>

/// What colours mean on the screen.
namespace look {

inline constexpr QRgb heading = qRgb(0, 0, 255);          ///< roots of trees, titles, heads of lists
inline constexpr QRgb warning = qRgb(0xC0, 0x39, 0x2B);   ///< what the user has to know before he goes on
inline constexpr QRgb confirmed = qRgb(0x2E, 0x8B, 0x57); ///< what is in order

} // namespace look
