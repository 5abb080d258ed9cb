/*
 * Sets up the engine, drives it frame by frame and takes it down again. The constructor needs its
 * order: folders and class registration come first, then the clocks and input are reset, then the
 * window opens. Frame then passes through events, ticks, animation, layout, drawing and removal,
 * in an order that later steps lean on. Both forms of Run repeat Frame until the quitting flag in
 * the shared state is set.
 */
#include "engine/scene/App.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/base/BuildFolders.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Post.h"
#include "engine/base/Ref.h"
#include "engine/base/Task.h"
#include "engine/draw/Display.h"
#include "engine/interface/DebugGui.h"
#include "engine/interface/Lists.h"
#include "engine/interface/Touches.h"
#include "engine/scene/RegisterEngine.h"
#include "engine/scene/Resources.h"
#include "engine/scene/SceneChanges.h"
#include "engine/scene/Stages.h"
#include "engine/system/Input.h"

namespace engine {

// The run ------------------------------------------------------------------------------------------------------------

struct App::State {
    AppOptions options;
    bool quitting = false;
    int exitCode = 0;
    double tickOwed = 0;  // frame time that no tick has used yet
};

static App* current = nullptr;

/// Folders that the run does not name are those of the build, and the user's own for data. A headless run leaves none.
static void SetFolders(const AppOptions& options) {
    auto either = [](const std::string& named, const std::string& other) { return named.empty() ? other : named; };
    Resources::SetFolders(either(options.contentFolder, BuiltContentFolder()),
                          either(options.generatedFolder, BuiltGeneratedFolder()));
    Files::SetFolder(either(options.dataFolder, options.headless ? "" : Files::UserFolder("teambattle")));
}

App::App(const AppOptions& options) : state(new State{options}) {
    // Set before the rest of the setup, so that code called from there already finds this run
    // through Current.
    current = this;
    SetFolders(options);
    RegisterEngine();
    Clock::Reset();
    Input::Reset();
    // A window that fails to open leaves an object that is whole but already quitting, so Run
    // returns without a single frame.
    if (!options.headless && !Display::Open(options.title, options.width, options.height)) Quit();
}

App::~App() {
    // Scenes go first, while the display and the shared singles still exist for whatever their
    // objects do on the way out. The state and the pointer to the run go last, so Current and
    // Unseen still answer during the clearing.
    Stages::Clear();
    Display::Close();
    DropSingles();
    DropPosted();
    delete state;
    current = nullptr;
}

App* App::Current() {
    return current;
}

void App::Frame(float seconds) {
    Display::PollEvents();
    Clock::Advance(seconds, Headless());
    Input::BeginFrame();
    Log::Deliver();
    RunPosted();
    SceneChanges::Arrive();
    Touches::Dispatch();
    state->tickOwed += seconds;
    // Ticks have a fixed length while frames don't: a frame of 2.5 tick lengths runs two ticks and
    // leaves half a one owed. The small tolerance lets a sum that rounding left just short of a
    // tick count as a whole one.
    while (state->tickOwed > Clock::TickLength - 1e-6) {
        state->tickOwed -= Clock::TickLength;
        Clock::AdvanceTick();
        Stages::Ticks();
    }
    Stages::Frames();
    SceneChanges::Finish();
    FrameTasks::Run();
    Stages::Animate(seconds);
    FrameTasks::Wake();
    Stages::LateFrames();
    FrameTasks::Wake();
    // Layout follows the late frames, so what they changed is already in place when the picture is
    // drawn.
    LayOutInterface();
    gui::Begin();
    Stages::DebugGuis();
    Display::DrawFrame();
    // Destroyed objects go only after drawing, and a change of scene comes last, when no stage of
    // this frame is still running.
    Stages::RemoveDestroyed();
    SceneChanges::Change();
}

void App::Run(int frames, float seconds) {
    for (int i = 0; i < frames && !state->quitting; ++i)
        Frame(seconds);
}

void App::Run() {
    using namespace std::chrono;
    constexpr auto shortest = duration_cast<steady_clock::duration>(duration<double>(1.0 / 60));
    auto last = steady_clock::now();
    while (!state->quitting) {
        std::this_thread::sleep_until(last + shortest);
        auto now = steady_clock::now();
        // A long stall counts as a quarter of a second at most: after a pause of 3 seconds the
        // frame gets 0.25, which bounds the ticks it has to catch up on.
        Frame(std::min(duration<float>(now - last).count(), 0.25f));
        last = now;
    }
}

void App::Quit(int code) {
    state->quitting = true;
    state->exitCode = code;
}
int App::ExitCode() const {
    return state->exitCode;
}
bool App::Quitting() const {
    return state->quitting;
}

bool App::Headless() const {
    return state->options.headless;
}
bool App::Unseen() {
    const App* app = Current();
    return app && app->state->options.unseen;
}
int App::Width() const {
    return state->options.width;
}
int App::Height() const {
    return state->options.height;
}
void App::SetSize(int width, int height) {
    state->options.width = std::max(width, 1);
    state->options.height = std::max(height, 1);
}

void App::KeepAwake(bool on) {
    Display::KeepAwake(on);
}

int64_t App::MemoryInUse() {
    // Bytes that malloc has handed out from its arenas, not the memory of the whole process.
    return static_cast<int64_t>(mallinfo2().uordblks);
}

}  // namespace engine
