#pragma once

#include <QString>

#include <array>

namespace text {

/// A number as its decimal digits, which is what people read and what all rounding works on:
/// 0.d0d1d2... times 10 to the power of `point`. A floating-point number gives its 15 significant digits, so
/// that the traces of binary computing are gone. Zero has no digits.
struct Decimal {
    explicit Decimal(double finite);
    explicit Decimal(qint64 whole);

    /// Keeps this many digits behind the comma; halves go away from zero.
    void roundTo(int decimals);
    double toDouble() const;

    /// The digit with the weight 10 to the power of `place`.
    char digit(int place) const {
        const int index = point - 1 - place;
        return index >= 0 && index < count ? digits[size_t(index)] : '0';
    }
    int decimals() const { return qMax(0, count - point); }

    std::array<char, 20> digits;
    int count = 0;
    int point = 0;
    bool negative = false;

private:
    void dropZerosAtEnd();
};

} // namespace text
