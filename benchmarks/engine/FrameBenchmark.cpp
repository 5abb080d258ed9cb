/*
 * Times what the app's frame and the object tree cost by themselves, with components and tasks
 * that do no work of their own. Each benchmark builds its own app and objects before the timed
 * loop. A time step of 0 is enough for the frames, since nothing here depends on time passing.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Task.h"
#include "engine/scene/App.h"
#include "engine/scene/Object.h"

using namespace engine;

namespace {

// The empty override is the point: what is measured is the call of the hook, not any work in it.
class Idle : public Component {
public:
    void Frame() override {}
};

// Never ends. Each frame wakes it once, and it goes back to waiting at once.
Task Sleep() {
    while (true)
        co_await NextFrame{};
}

}  // namespace

/// 2,000 shown components with an empty frame hook: at most 0.1 ms a frame.
static void EmptyFrameHooks(benchmark::State& state) {
    App app({.headless = true});
    for (int i = 0; i < state.range(0); ++i)
        Object::Make("Idle")->Add<Idle>();
    for (auto _ : state)
        app.Frame(0);
}
// The run with no objects gives the cost of a bare frame, to be taken off the one with 2,000.
BENCHMARK(EmptyFrameHooks)->Arg(0)->Arg(2000)->Unit(benchmark::kMicrosecond);

static void SleepingTasks(benchmark::State& state) {
    App app({.headless = true});
    for (int i = 0; i < 200; ++i)
        Start(Object::Make("Sleeper"), Sleep());
    for (auto _ : state)
        app.Frame(0);
}
BENCHMARK(SleepingTasks)->Unit(benchmark::kMicrosecond);

/// A popup of 300 objects is shown and hidden again.
static void ShowAndHideTree(benchmark::State& state) {
    App app({.headless = true});
    Object* root = Object::Make("Popup");
    for (int i = 0; i < 300; ++i)
        Object::Make("Row", root)->Add<Idle>();
    for (auto _ : state) {
        // Hiding, showing and the frame after them are timed together, so that work which is put
        // off until the frame counts too.
        root->SetVisible(false);
        root->SetVisible(true);
        app.Frame(0);
    }
}
BENCHMARK(ShowAndHideTree)->Unit(benchmark::kMicrosecond);

/// Units move below a map root and are asked where they are.
static void MoveObjects(benchmark::State& state) {
    App app({.headless = true});
    Object* map = Object::Make("Map");
    std::vector<Object*> units;
    for (int i = 0; i < 200; ++i) {
        units.push_back(Object::Make("Unit", map));
        for (int part = 0; part < 10; ++part)
            Object::Make("Bone", units.back());
    }
    for (auto _ : state)
        for (Object* unit : units) {
            // Asking a bone, not the unit, makes the position pass through the whole chain of map,
            // unit and bone after each move.
            unit->SetPosition(unit->Position() + Vector3{0.01f, 0, 0});
            benchmark::DoNotOptimize(unit->Children().back()->Position());
        }
}
BENCHMARK(MoveObjects)->Unit(benchmark::kMicrosecond);
