#pragma once

#include <QElapsedTimer>

#include <functional>

/// What must be fast is measured against the bare engine below it, in one run:
///
///     static const bool reading = bench::add("data/reading", 2.5, [] {
///         return bench::ratio([&] { ours(); }, [&] { bareSqlite(); }, 5);
///     });
///
/// ./bench/run prints name, ratio and goal, and fails when a ratio is above its goal. A goal leaves room for
/// chance, but is less than twice what is reached.
namespace bench {

bool add(const char* name, double goal, std::function<double()> ratio);

/// Of the processor's time for the fastest runs of both; waiting for the disk or other programs doesn't
/// count. They take turns, so that a machine that slows down slows both. What is done before each isn't
/// counted.
double ratio(const std::function<void()>& ours, const std::function<void()>& bare, int runs,
             const std::function<void()>& before = {});

} // namespace bench
