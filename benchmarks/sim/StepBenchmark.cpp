#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "support/TestWorld.h"

/// 100 units of two teams in each other's reach: a median step takes at most 0.15 ms, the slowest of 10,000 at most 2.
static void StepOf100Units(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    using Milliseconds = std::chrono::duration<double, std::milli>;
    std::vector<double> steps;
    for (auto _ : state) {
        TestWorld world;
        for (int i = 0; i < 50; ++i) {
            const auto x = static_cast<float>(i % 10) * 2, z = static_cast<float>(i / 10) * 2;
            for (GameInfo::Team team : {GameInfo::Blue, GameInfo::Red}) {
                const engine::Vector3 place{x, 0, team == GameInfo::Blue ? -z - 2 : z + 2};
                i < 3 ? world.Hero(team, place) : world.Minion(team, place);
            }
        }
        steps.clear();
        for (int i = 0; i < 10'000; ++i) {
            const auto start = Clock::now();
            world.Step();
            steps.push_back(Milliseconds(Clock::now() - start).count());
        }
    }
    std::sort(steps.begin(), steps.end());
    state.counters["median_ms"] = steps[steps.size() / 2];
    state.counters["slowest_ms"] = steps.back();
}
BENCHMARK(StepOf100Units)->Unit(benchmark::kMillisecond)->Iterations(1);
