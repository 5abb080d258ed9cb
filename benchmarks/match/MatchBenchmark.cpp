#include <benchmark/benchmark.h>

#include "RegisterRooms.h"
#include "data/GameInfo.h"
#include "engine/scene/App.h"
#include "match/TrialMatch.h"

/// A whole match of three against three, from its set-up to the fall of a citadel, on one core: at least 1,000
/// times as fast as it is played.
static void WholeMatch(benchmark::State& state) {
    constexpr float longest = 60 * 60;
    double played = 0;  // seconds of match time
    for (auto _ : state) {
        engine::App app({.headless = true, .unseen = true});
        RegisterRooms();
        TrialMatch{.map = static_cast<GameInfo::Map>(state.range(0))}.Open();
        if (!TrialMatch::PlayUntil(longest)) state.SkipWithError("Nobody has won");
        played += GameInfo::Singleton()->result.gameTime;
    }
    state.counters["times_as_fast"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
}
BENCHMARK(WholeMatch)->ArgName("map")->Arg(GameInfo::Arena)->Arg(GameInfo::Bridge)->Unit(benchmark::kMillisecond);
