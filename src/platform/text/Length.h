#pragma once

#include <QString>

namespace text {

/// The beginning of a text that has room for so many characters. What shows as one sign, such as an emoji,
/// stays whole or goes.
QString cut(const QString& text, qsizetype length);

} // namespace text
