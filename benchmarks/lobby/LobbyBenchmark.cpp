#include <benchmark/benchmark.h>

#include "RegisterRooms.h"
#include "engine/draw/Frame.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "match/TrialMatch.h"

/// From the request to the first picture: at most 500 ms.
static void LobbyOpens(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        engine::App app({.headless = true});
        RegisterRooms();
        TrialMatch().PrepareAccount();
        engine::Frame frame;
        state.ResumeTiming();
        engine::LoadScene("Lobby2020");
        app.Frame(0);
        app.Frame(1 / 60.0f);
        frame.Fill(1280, 720);
    }
}
BENCHMARK(LobbyOpens)->Unit(benchmark::kMillisecond);

/// The lobby at rest, without the graphics card: at most 4 ms.
static void LobbyFrame(benchmark::State& state) {
    engine::App app({.headless = true});
    RegisterRooms();
    TrialMatch().PrepareAccount();
    engine::LoadScene("Lobby2020");
    engine::Frame frame;
    for (int i = 0; i < 60; ++i)
        app.Frame(1 / 60.0f);
    for (auto _ : state) {
        app.Frame(1 / 60.0f);
        frame.Fill(1280, 720);
    }
    state.counters["shown"] = LobbyManager::Singleton() && LobbyManager::Singleton()->mainPanel->IsOpen();
    state.counters["steps"] = static_cast<double>(frame.SightAt(0).list.steps.size());
}
BENCHMARK(LobbyFrame)->Unit(benchmark::kMillisecond);
