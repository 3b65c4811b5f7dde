#pragma once

#include <QString>

#include <cmath>
#include <limits>
#include <optional>

/// Numbers as the office writes them, always German, whatever the machine's language.
///
///     text::fromNumber(1999 * 0.01)   "19,99"     at most 15 significant digits
///     text::toNumber(u"1.234,5")      1234.5      "12.5" is no number
///     text::toWhole(12.5)             12          a stored whole number: halves to the even neighbour
///     text::roundShown(0.125, 2)      0.13        a displayed number: halves away from zero

/// Which numbers a box, a cell or a column takes; both ends count. At first all of them.
struct Range {
    double from = -std::numeric_limits<double>::infinity();
    double to = std::numeric_limits<double>::infinity();
    bool whole = false; ///< no fractions

    bool contains(double number) const {
        return number >= from && number <= to && (!whole || number == std::rint(number));
    }
    /// The same as it is typed: hundredths divided by 100 are an amount.
    Range operator/(double factor) const { return {from / factor, to / factor, whole && factor == 1}; }
};

namespace text {

QString fromNumber(double number);
QString fromNumber(qint64 number);
inline QString fromNumber(int number) {
    return fromNumber(qint64(number));
}
/// With a blank in the place of a missing minus sign, as many messages write their numbers: " 51", "-3".
QString fromNumberWithSign(qint64 number);

/// Empty when the text is no number. Blanks around it are ignored; "7," counts, "-" and "" do not. "50,00-",
/// as on bank statements, is -50, and "50,-" an even 50.
std::optional<double> toNumber(QStringView text);
/// What is typed where a number stands may have been copied as "50,00 €" or "50,00 EUR".
QStringView withoutCurrency(QStringView typed);
inline bool isNumber(QStringView text) {
    return toNumber(text).has_value();
}
/// A text of the database or of a file: older programs and other ones wrote numbers with a decimal point,
/// too. "1234.5" is 1234.5 then; "1.234" stays a German 1234.
std::optional<double> storedNumber(QStringView text);
/// The number, or 0 for a text that is none.
inline double numberOrZero(QStringView text) {
    return toNumber(text).value_or(0);
}
/// What the user typed, an empty text as 0. An Error tells him which numbers go when this one doesn't.
///
///     const double menge = text::numberWithin(text, Zahlenbereich("Ast_A_A", "Menge"));
double numberWithin(QStringView typed, Range range);

/// Halves to even on the value's 15 decimal digits, so that 4.35 * 100 is 435. Throws an Error on overflow.
qint64 toWhole(double number);
/// The same for what must fit into a whole-number column or setting.
int toWhole32(double number);
/// Money typed or computed as an amount, in the whole hundredths that are stored.
qint64 toHundredths(double amount);

/// Halves away from zero on the value's 15 decimal digits.
double roundShown(double number, int decimals);

/// Number with "." as decimal point, for SQL text and exchange files: "1234.5", "-0.25".
QString toPointNumber(double number);

} // namespace text
