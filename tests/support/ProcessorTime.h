#pragma once

#include <ctime>
#include <functional>
#include <limits>

/// Seconds of the fastest of three runs, in which other programs on the machine don't count. Tests compare
/// them for works of two sizes:
///
///     QVERIFY(processorTime([] { read(10'000); }) < 30 * processorTime([] { read(1'000); }));
inline double processorTime(const std::function<void()>& work) {
    double fastest = std::numeric_limits<double>::max();
    for (int run = 0; run < 3; ++run) {
        const std::clock_t start = std::clock();
        work();
        fastest = std::min(fastest, double(std::clock() - start) / CLOCKS_PER_SEC);
    }
    return fastest;
}
