/*
 * Checks the order in which a frame calls the hooks of components, how clocks and ticks move on,
 * and what one run leaves behind for the next. Probes note their hooks in a log; the fixture's
 * Frame empties it, runs a single frame and returns what was noted. Functions placed in
 * Probe::inside run within the named hook, which lets a test change the scene in the middle of a
 * stage. The end of the file measures the allocations of a busy scene.
 */
#include "engine/interface/Controls.h"
#include "engine/scene/App.h"

#include <gtest/gtest.h>

#include <thread>

#include "Probe.h"
#include "engine/base/Clock.h"
#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/system/Input.h"
#include "support/Allocations.h"

using namespace engine;

namespace {

// Goes before plain probes even if made after them, since the lower Order comes first and age
// decides only among equals.
class EarlyProbe : public Probe {
public:
    static constexpr int Order = -100;
};

/// Moved on between frame and late hooks.
class Animated : public Component {
public:
    // Marks the kind as one whose Advance is called with the seconds of each frame while it is
    // shown.
    static constexpr bool Animates = true;
    void Advance(float seconds) { total += seconds; }
    float total = 0;
};

struct FrameTest : testing::Test {
    HeadlessRun run;

    template <class T>
    T* Make(const char* name) {
        return Object::Make(name)->Add<T>();
    }
    std::string Frame(float seconds = 0) {
        // Throws away what was noted while the scene was built or changed, so the result holds
        // this frame alone.
        Probe::Take();
        Probe::frames = true;
        run.app.Frame(seconds);
        return Probe::Take();
    }
};

}  // namespace

TEST_F(FrameTest, StagesRunByOrderThenAge) {
    Probe *a = Make<Probe>("A"), *b = Make<Probe>("B");
    Make<EarlyProbe>("C");
    // 0.02 s is exactly one tick. The later calls pass no time and so show no Tick.
    EXPECT_EQ(Frame(0.02f),
              "C.FirstFrame A.FirstFrame B.FirstFrame C.Tick A.Tick B.Tick C.Frame A.Frame B.Frame "
              "C.LateFrame A.LateFrame B.LateFrame");
    // Hiding the object and disabling the component have the same effect here: no hook of the
    // frame is called.
    a->object->SetVisible(false);
    b->SetEnabled(false);
    EXPECT_EQ(Frame(), "C.Frame C.LateFrame");
    a->object->SetVisible(true);
    b->SetEnabled(true);
    EXPECT_EQ(Frame(), "C.Frame A.Frame B.Frame C.LateFrame A.LateFrame B.LateFrame") << "back in their places";
}

TEST_F(FrameTest, WhatAppearsDuringFrameHooksJoinsTheirEnd) {
    Make<Probe>("A");
    Object* b = Make<Probe>("B")->object;
    Frame();
    // Both newcomers get their first frame after A, the last of the old ones to have its turn.
    // Order sorts them among themselves, C before D, but can't put them before A. B is hidden
    // before its turn and gets none. The late stage is in full order again.
    Probe::inside["A.Frame"] = [&] {
        Make<Probe>("D");
        Make<EarlyProbe>("C");
        b->SetVisible(false);
    };
    Probe::inside["D.Frame"] = [&] {
        Object* a = FindObject("A");  // it has had its turn, whatever happens to it
        a->SetVisible(false);
        a->SetVisible(true);
    };
    EXPECT_EQ(Frame(),
              "A.Frame D.Loaded D.FirstShown D.Shown C.Loaded C.FirstShown C.Shown B.Hidden "
              "C.FirstFrame D.FirstFrame C.Frame D.Frame A.Hidden A.Shown "
              "C.LateFrame A.LateFrame D.LateFrame");

    b->SetVisible(true);
    // Unlike A above, B hasn't had its turn when it is hidden. Shown again by D, it gets that turn
    // at the end, so each probe has one Frame either way.
    Probe::inside["A.Frame"] = [b] { b->SetVisible(false); };
    Probe::inside["D.Frame"] = [b] { b->SetVisible(true); };
    EXPECT_EQ(Frame(),
              "C.Frame A.Frame B.Hidden D.Frame B.Shown B.Frame "
              "C.LateFrame A.LateFrame B.LateFrame D.LateFrame")
        << "its turn had passed while it was hidden";
}

TEST_F(FrameTest, FirstFrameNeverComesInsideTheCallThatShows) {
    Probe* probe = Make<Probe>("A");
    EXPECT_EQ(Probe::Take(), "A.Loaded A.FirstShown A.Shown");
    // Hidden before any frame has come, so the first frame is still owed. Showing it again brings
    // Shown but no second FirstShown.
    probe->object->SetVisible(false);
    EXPECT_EQ(Frame(), "");
    probe->object->SetVisible(true);
    EXPECT_EQ(Probe::Take(), "A.Shown");
    EXPECT_EQ(Frame(), "A.FirstFrame A.Frame A.LateFrame");
}

TEST(AppTest, TicksAreDueByFrameTime) {
    struct Case {
        float frame;
        int frames, ticks;
    };
    // A tick lasts 0.02 s and the rest is carried over. A frame of 0.05 s gives two ticks and
    // leaves 0.01 s, so the next one gives three, five in all.
    for (const Case& each : std::initializer_list<Case>{{0.02f, 1, 1},
                                                        {0.02f, 50, 50},
                                                        {0.05f, 1, 2},
                                                        {0.05f, 2, 5},
                                                        {0.1f, 7, 35},
                                                        {0.25f, 4, 50},
                                                        {1 / 60.0f, 60, 50},
                                                        {0, 9, 0}}) {
        App app({.headless = true});
        app.Run(each.frames, each.frame);
        // The tolerance is far below one tick, so a tick lost or gained by rounding fails.
        EXPECT_NEAR(Clock::TickTime(), each.ticks * 0.02f, 0.001f) << each.frames << " x " << each.frame;
        EXPECT_NEAR(Clock::Time(), each.frames * each.frame, 0.001f);
        EXPECT_EQ(Clock::FrameCount(), each.frames);
    }
}

TEST_F(FrameTest, HeadlessClocksMoveWithTheFramesOnly) {
    Clock::SetMilliseconds(1000);
    Clock::SetNow(7'000'000);
    // Three frames make 50 ms. Now counts ten million to the second, so it moves on by 500,000;
    // the tolerance allows for the rounding of the frame time.
    run.app.Run(3, 1 / 60.0f);
    EXPECT_EQ(Clock::Milliseconds(), 1050);
    EXPECT_NEAR(static_cast<double>(Clock::Now()), 7'500'000, 2);
    Clock::SetFrameTime(0.5f);
    Clock::SetTime(90);
    EXPECT_EQ(Clock::FrameTime(), 0.5f);
    EXPECT_EQ(Clock::Time(), 90);
}

TEST_F(FrameTest, AnimatedKindsMoveWhileShown) {
    auto* animated = Make<Animated>("A");
    run.app.Run(2, 0.25f);
    animated->object->SetVisible(false);
    run.app.Run(2, 0.25f);
    // Two frames of 0.25 s while shown; the two hidden ones add nothing.
    EXPECT_EQ(animated->total, 0.5f);
}

TEST_F(FrameTest, QuittingEndsTheLoopAfterTheFrame) {
    Make<Probe>("A");
    // Quit comes in the very first hook, yet Frame and LateFrame of that frame still follow. The
    // other four frames don't.
    Probe::inside["A.FirstFrame"] = [&] { run.app.Quit(); };
    Probe::frames = true;
    run.app.Run(5, 0);
    EXPECT_EQ(Probe::Take(), "A.Loaded A.FirstShown A.Shown A.FirstFrame A.Frame A.LateFrame");
}

TEST(AppTest, EveryRunStartsClean) {
    // Static, so the same singles serve both runs below and would show a value carried over.
    static Single<std::string> first, second;
    static std::string dropped;
    struct Note {
        ~Note() { dropped += "x"; }
    };
    static Single<Note> note;
    dropped.clear();
    {
        HeadlessRun run;
        *first = "old";
        *note;
        Object::Make("A")->Add<Probe>();
        // Runs while the first run is being torn down. It reads one single and writes another, so
        // both must still work then and be emptied afterwards.
        Probe::inside["A.Destroyed"] = [] { *second = *first; };  // singles outlive the objects
        // No frame follows, so this task is still waiting when the run ends.
        Start(Object::Make("B"), [](Object*) -> Task { co_await NextFrame{}; }(nullptr));
    }
    EXPECT_EQ(dropped, "x");
    HeadlessRun run;
    EXPECT_EQ(FindObject("A"), nullptr);
    EXPECT_EQ(*first + *second, "");
    EXPECT_EQ(Clock::Time(), 0);
}

/// Such as a server that a test runs in one.
TEST(AppTest, ThreadsBesideTheGameMakeSinglesToo) {
    constexpr int each = 20'000;
    int dropped = 0;
    const auto make = [&dropped] {
        for (int i = 0; i < each; ++i)
            engine::DropWithApp([&dropped] { ++dropped; });
    };
    std::thread other(make);
    make();
    other.join();
    // The functions run here, after the join, so the plain counter needs no lock. A registration
    // lost between the threads would leave the sum below 40,000.
    engine::DropSingles();
    EXPECT_EQ(dropped, 2 * each);
}

// What a frame costs -------------------------------------------------------------------------------------------------

static Task Forever() {
    // Passes through three ways of waiting, so that resuming from each is measured. NextFrame
    // suspends in every round, so the loop can't hold up a frame.
    while (true) {
        co_await NextFrame{};
        co_await WaitForSeconds{0.01f};
        co_await WaitUntil([] { return Clock::FrameCount() % 2 == 0; });
    }
}

/// A widget that spins, a bar that moves, a text and a button, below a panel.
static void MakeInterface() {
    Object* root = Object::Make("UI Root");
    root->Add<Root>();
    Object* panel = Object::Make("Panel", root);
    panel->Add<Panel>();
    for (int i = 0; i < 10; ++i) {
        Object* button = Object::Make("Button", panel);
        button->Add<Sprite>()->spin = 90;
        button->Add<Button>();
        Object::Make("Label", button)->Add<Label>()->text = "Some text";
        Tween::Run(button, TweenKind::Position, {100, 0, 0}, 100);
    }
}

TEST_F(FrameTest, AFrameInWhichNothingIsMadeAllocatesNothing) {
    MakeInterface();
    Probe* blinking = nullptr;
    for (int i = 0; i < 20; ++i) {
        blinking = Make<Probe>("B");
        Start(blinking, Forever());
    }
    struct Blink : Component {
        void Frame() override { other->SetVisible(!other->Visible()); }
        Object* other = nullptr;
    };
    // The last of the twenty probes is hidden or shown in each frame, so leaving and rejoining the
    // stages is measured too.
    Object::Make("C")->Add<Blink>()->other = blinking->object;
    // Room made beforehand, so that the probes' own notes don't allocate during the measured
    // frames.
    Probe::heard.reserve(100'000);
    Input::FeedTouchDown(1, {640, 360});
    // The first frames may allocate: first hooks run and buffers grow to their size. The ten after
    // them must manage with what is there, with the finger still down.
    run.app.Run(5, 0.02f);
    EXPECT_EQ(AllocationsIn([&] { run.app.Run(10, 0.02f); }), 0);
}
