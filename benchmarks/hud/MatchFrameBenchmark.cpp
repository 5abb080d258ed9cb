#include <benchmark/benchmark.h>

#include <algorithm>

#include "RegisterRooms.h"
#include "engine/draw/Frame.h"
#include "engine/scene/App.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "match/TrialMatch.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKUnitEntity.h"

/// Who stands in the thickest crowd, and how many stand there.
static std::pair<const ZKUnitEntity*, int> Crowd() {
    constexpr float around = 7;  // units of the world: about what the screen shows
    std::vector<const ZKUnitEntity*> alive;
    for (ZKEntityObject* entity : ZKEntityManager::Singleton()->contEntityList)
        if (const auto* unit = engine::As<ZKUnitEntity>(entity); unit && unit->IsAlive()) alive.push_back(unit);
    std::pair<const ZKUnitEntity*, int> best{};
    for (const ZKUnitEntity* unit : alive) {
        const auto isNear = [&](const ZKUnitEntity* other) {
            return engine::Distance(unit->position, other->position) < around;
        };
        const auto count = static_cast<int>(std::ranges::count_if(alive, isNear));
        if (count > best.second) best = {unit, count};
    }
    return best;
}

/// A match where most units fight on one screen, without the simulation and without the graphics card: at most 4 ms.
static void MatchFrame(benchmark::State& state) {
    constexpr int full = 18;  // units on the screen
    engine::App app({.headless = true});
    RegisterRooms();
    TrialMatch{}.Open();
    const ZKUnitEntity* middle = nullptr;
    while (!app.Quitting() && !middle) {
        app.Frame(ZKFixedUpdator::TICKTIME_PER_TURN);
        const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
        if (!scene || !scene->myCharacter) continue;
        TrialMatch::LeaveToComputer();
        if (const auto [unit, count] = Crowd(); count >= full) middle = unit;
    }
    if (!middle) return state.SkipWithError("nowhere do so many fight");
    ZKCameraManager::SetCameraType(ZKCameraManager::State::DoNothing);
    ZKCameraManager::SetCameraToPosition(middle->position);
    ZKScene_GamePlay::Singleton()->uiEvent->GameStop();
    engine::Frame frame;
    for (auto _ : state) {
        app.Frame(1 / 60.0f);
        frame.Fill(1280, 720);
    }
    state.counters["steps"] = static_cast<double>(frame.SightAt(0).list.steps.size());
}
BENCHMARK(MatchFrame)->Unit(benchmark::kMillisecond);
