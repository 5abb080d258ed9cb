#include <benchmark/benchmark.h>

#include "RegisterRooms.h"
#include "ai/ZKComponent_AI.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/TrialMatch.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"

/// A match in its second minute, seen from the middle of a lane's fight, without the simulation and without the graphics
/// card: at most 4 ms.
static void MatchFrame(benchmark::State& state) {
    constexpr float fighting = 100;  // seconds of play
    engine::App app({.headless = true});
    RegisterRooms();
    TrialMatch{}.Open();
    ZKUnitEntity* hero = nullptr;
    while (ZKFixedUpdator::currentTime() < fighting) {
        app.Frame(ZKFixedUpdator::TICKTIME_PER_TURN);
        const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
        if (hero || !scene || !scene->myCharacter) continue;
        hero = scene->myCharacter;
        hero->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
        ZKGameMissionBase::ChooseLane(*hero);
    }
    ZKScene_GamePlay::Singleton()->uiEvent->GameStop();
    engine::Frame frame;
    for (auto _ : state) {
        app.Frame(1 / 60.0f);
        frame.Fill(1280, 720);
    }
    state.counters["steps"] = static_cast<double>(frame.SightAt(0).list.steps.size());
}
BENCHMARK(MatchFrame)->Unit(benchmark::kMillisecond);
