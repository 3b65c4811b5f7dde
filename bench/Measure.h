#pragma once

#include <QElapsedTimer>

#include <functional>

/// What must be fast is measured against the bare engine below it, in one run:
///
///     static const bool reading = bench::add("data/reading", 2.5, [] {
///         return bench::time([&] { ours(); }) / bench::time([&] { bareSqlite(); });
///     });
///
/// ./bench/run prints name, ratio and goal, and fails when a ratio is above its goal.
namespace bench {

bool add(const char* name, double goal, std::function<double()> ratio);

/// Seconds of the fastest of several runs.
double time(const std::function<void()>& work, int runs = 3);
/// Of two times. The works take turns, so that it doesn't matter when the machine is busy.
double ratio(const std::function<void()>& ours, const std::function<void()>& bare, int runs);

} // namespace bench
