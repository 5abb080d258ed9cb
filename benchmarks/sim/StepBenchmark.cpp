#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "RegisterRooms.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "engine/scene/App.h"
#include "match/TrialMatch.h"
#include "match/ZKEventUpdator_SpawnMinion.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"

namespace {

/// What this thread has computed, whatever else the machine does.
double Milliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

size_t Standing(GameInfo::Team force) {
    return static_cast<size_t>(std::ranges::count_if(
        ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->ourUnitList, [](const ZKUnitEntity* unit) {
            return unit->IsAlive() && unit->CurrentActivation() == ZKEntityObject::ActivationType::Activated;
        }));
}

/// No side wins.
void HealCitadels() {
    for (GameInfo::Team force : {GameInfo::Blue, GameInfo::Red}) {
        const ZKUnitEntity* citadel = ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->citadel;
        citadel->Combat()->SetCurrentLifePoint(citadel->LifePointMax());
    }
}

/// Sends more minions along the lanes until there are so many units.
void Reinforce(size_t units) {
    constexpr uint32_t pikers[] = {0, 8 << 24 | 11 << 16, 8 << 24 | 11 << 16 | 1};
    static int sent = 0;
    for (;;) {
        const size_t blue = Standing(GameInfo::Blue), red = Standing(GameInfo::Red);
        if (blue + red + Standing(GameInfo::Neutral) >= units) return;
        const GameInfo::Team force = blue < red ? GameInfo::Blue : GameInfo::Red;
        if (!ZKEventUpdator_SpawnMinion::SpawnSpecificMinion(pikers[force], force, ++sent % 2)) return;
    }
}

}  // namespace

/// 100 units in a match of the lanes, which fight: a median step takes at most 0.15 ms, the slowest of 10,000 at
/// most 2.
static void StepOf100FightingUnits(benchmark::State& state) {
    constexpr float fighting = 60;  // seconds of play
    constexpr size_t units = 100;
    engine::App app({.headless = true});
    RegisterRooms();
    TrialMatch{}.Open();
    TrialMatch::PlayUntil(fighting);
    ZKFixedUpdator& updator = *ZKFixedUpdator::Singleton();
    updator.ChangeTimeSpeed(0);  // steps run here alone
    const auto step = [&] {
        Reinforce(units);
        HealCitadels();
        const double start = Milliseconds();
        updator.Step();
        const double time = Milliseconds() - start;
        if (updator.currentStep % 2 == 0) app.Frame(ZKFixedUpdator::currentStepDelta * 2);  // what is seen goes on
        if (updator.currentStep == ZKFixedUpdator::stepsPerTurn) {
            updator.currentStep = 0;
            ++updator.currentTurn;
        }
        return time;
    };
    for (int i = 0; i < 900; ++i)  // until the reinforcements have met
        step();
    std::vector<double> steps;
    for (auto _ : state) {
        steps.push_back(step());
        state.SetIterationTime(steps.back() / 1000);
    }
    if (GameInfo::Singleton()->result.isGameover) state.SkipWithError("the match is over");
    std::ranges::sort(steps);
    state.counters["median_ms"] = steps[steps.size() / 2];
    state.counters["slowest_ms"] = steps.back();
}
BENCHMARK(StepOf100FightingUnits)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10'000);
