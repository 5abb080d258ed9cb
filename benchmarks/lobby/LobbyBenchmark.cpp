/*
 * Times what a player waits for outside a match: the lobby's opening, its frames at rest, each of
 * its screens and the start of the title. All of them set up a headless app, register the rooms
 * and, for the lobby, prepare an account before they load the scene. Time passes only through
 * calls of app.Frame, and Frame::Fill stands for the finished picture.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <string>

#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "engine/draw/Frame.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "lobby/TrialLobby.h"
#include "match/TrialMatch.h"

/// From the request to the first picture: at most 500 ms.
static void LobbyOpens(benchmark::State& state) {
    for (auto _ : state) {
        // Each round needs an app that hasn't opened the lobby yet. Setting it up stays outside
        // the measured time.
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
    // One second of play passes first, so that the work of opening isn't taken for the lobby at
    // rest.
    for (int i = 0; i < 60; ++i)
        app.Frame(1 / 60.0f);
    for (auto _ : state) {
        app.Frame(1 / 60.0f);
        frame.Fill(1280, 720);
    }
    // 1 when the main panel is open, otherwise 0, also without a lobby. With 0 the times belong to
    // some other picture.
    state.counters["shown"] = LobbyManager::Singleton() && LobbyManager::Singleton()->mainPanel->IsOpen();
    state.counters["steps"] = static_cast<double>(frame.SightAt(0).list.steps.size());
}
BENCHMARK(LobbyFrame)->Unit(benchmark::kMillisecond);

/// The slowest of all screens, from the tap to its picture: at most two frames, 33 ms.
static void ScreenOpens(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    double slowest = 0;
    std::string name;
    for (auto _ : state) {
        engine::App app({.headless = true});
        RegisterRooms();
        TrialMatch().PrepareAccount();
        engine::LoadScene("Lobby2020");
        engine::Frame frame;
        for (int i = 0; i < 30; ++i)
            app.Frame(1 / 60.0f);
        frame.Fill(1280, 720);
        for (const engine::Object* screen : LobbyManager::Singleton()->object->Children()) {
            // Only children with one of these two components are screens; the lobby's other
            // objects are passed over.
            if (!screen->Get<UILobbyPopup>() && !screen->Get<UILobbyPanel>()) continue;
            // All three times count from here: 5, 12 and 20 mean 5 ms for opening, 7 for the frame
            // and 8 for filling the picture.
            const auto start = Clock::now();
            const auto passed = [start] {
                return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
            };
            TrialLobby{.panel = screen->name}.OpenPanel();
            const double opened = passed();
            app.Frame(1 / 60.0f);
            const double filled = passed();
            frame.Fill(1280, 720);
            const double time = passed();
            // With ALL set in the environment, to whatever value, each screen is printed and not
            // just the slowest.
            if (std::getenv("ALL"))
                std::printf("%6.1f ms, opened after %.1f, filled after %.1f: %s\n", time, opened, filled,
                            screen->name.c_str());
            if (time > slowest) slowest = time, name = screen->name;
            // These frames aren't timed. They keep what a screen still does after its first
            // picture out of the next one's time.
            for (int i = 0; i < 10; ++i)
                app.Frame(1 / 60.0f);
        }
    }
    state.SetLabel(name);
    // The benchmark's own time covers the whole round with sign-in and pauses; the result to look
    // at is this counter, and the label names its screen.
    state.counters["ms"] = slowest;
}
// One round goes through all screens by itself.
BENCHMARK(ScreenOpens)->Unit(benchmark::kMillisecond)->Iterations(1);

/// All that the title does until somebody can sign in, without its own pause and the server: at most 2 s.
static void TitleStarts(benchmark::State& state) {
    for (auto _ : state) {
        engine::App app({.headless = true});
        RegisterRooms();
        engine::LoadScene("Title");
        app.Frame(0);
        app.Frame(1 / 60.0f);
        engine::Frame frame;
        frame.Fill(1280, 720);
        ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
        const engine::TaskHandle loading = tables.StartLoadResourceInfo();
        // The loading is a task, and the loop keeps frames coming without a pause until it has
        // ended.
        while (loading.Running())
            app.Frame(1 / 60.0f);
    }
}
BENCHMARK(TitleStarts)->Unit(benchmark::kMillisecond);
