#pragma once

#include "platform/text/Value.h"

namespace text {

/// Shows a value by a pattern:
///
///     text::format(1234.5, u"#,##0.00")       "1.234,50"
///     text::format(17, u"\\R000000")          "R000017"
///     text::format(date, u"dd.mm.yyyy")       "24.12.2026"
///
/// Patterns hold "0", "#", "," (grouping), "." (decimal comma), "%", "@", literals behind "\" or in quotes,
/// up to three parts for positive, negative and zero, and for dates "d".."dddd", "m".."mmmm", "yy", "yyyy",
/// "h", "hh", "n", "nn", "s", "ss". A number rounds halves away from zero. A text that is no number stays as
/// it is under a number pattern, Null gives "".
QString format(const Value& value, QStringView pattern);

} // namespace text
