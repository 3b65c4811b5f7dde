#include "platform/text/Decimal.h"

#include <charconv>
#include <cmath>

namespace text {

Decimal::Decimal(double finite) : negative(std::signbit(finite) && finite != 0) {
    const double size = std::abs(finite);
    if (size < 1e15 && size == std::floor(size)) {
        *this = Decimal(qint64(finite));
        return;
    }
    char buffer[32];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, size, std::chars_format::scientific, 14);
    digits[0] = buffer[0];
    std::copy_n(buffer + 2, 14, digits.begin() + 1);
    count = 15;
    const char* exponent = buffer + 17; // behind "d.dddddddddddddde"
    std::from_chars(exponent + (*exponent == '+'), end.ptr, point);
    ++point;
    dropZerosAtEnd();
}

Decimal::Decimal(qint64 whole) : negative(whole < 0) {
    if (whole == 0)
        return;
    const quint64 size = negative ? 0 - quint64(whole) : quint64(whole);
    count = int(std::to_chars(digits.begin(), digits.end(), size).ptr - digits.begin());
    point = count;
    dropZerosAtEnd();
}

void Decimal::dropZerosAtEnd() {
    while (count > 0 && digits[size_t(count - 1)] == '0')
        --count;
    if (count == 0) {
        point = 0;
        negative = false;
    }
}

void Decimal::roundTo(int decimals) {
    const int keep = point + decimals;
    if (keep >= count)
        return;
    const bool up = keep >= 0 && digits[size_t(keep)] >= '5';
    count = qMax(keep, 0);
    if (up) {
        while (count > 0 && digits[size_t(count - 1)] == '9')
            --count;
        if (count > 0) {
            ++digits[size_t(count - 1)];
        } else {
            digits[0] = '1';
            count = 1;
            ++point;
        }
    }
    dropZerosAtEnd();
}

double Decimal::toDouble() const {
    char buffer[40] = "-0.";
    char* end = std::copy_n(digits.begin(), count, buffer + 3);
    *end++ = 'e';
    end = std::to_chars(end, buffer + sizeof buffer, point).ptr;
    double number = 0;
    std::from_chars(buffer + (negative ? 0 : 1), end, number);
    return number;
}

} // namespace text
