/*
 * Checks the scheduler that cuts the match into turns of six steps, 1/30 s each. Rendered frames
 * drive it through RenderUpdate(): online a turn starts only once it has been reported ready,
 * while single play goes on by itself. Other tests call Step() directly, where the clock on the
 * wall plays no part, to see how coroutines wait, fail and end along with the steps. The last
 * groups cover a returning player who catches up on many turns, and the pausable clock.
 */
#include "sim/ZKFixedUpdator.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/scene/App.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "sim/ZKIFixedUpdatee.h"
#include "sim/ZKSlaveTurnClient.h"

using engine::NextFrame;
using engine::Task;
using engine::WaitForSeconds;
using UpdatorState = ZKFixedUpdator::UpdatorState;

/// A scheduler without a world, on a clock set by hand. The log has "T" for a turn start and the number of each step.
class FixedUpdatorTest : public testing::Test, ZKIFixedUpdatee {
public:
    FixedUpdatorTest() {
        // Set before Initialize(), so that the scheduler starts at time 0.
        engine::Clock::SetMilliseconds(0);
        updator.Initialize();
        updator.SetUpdator(this);
    }

    void Start(bool online) {
        updator.SetNetworking(online);
        updator.StartGame();
    }
    // Plays one rendered frame that comes the given time after the last, and returns only what ran
    // in it.
    std::string Frame(int milliseconds) {
        log.clear();
        engine::Clock::SetMilliseconds(engine::Clock::Milliseconds() + milliseconds);
        updator.RenderUpdate();
        return log;
    }

    engine::App app{{.headless = true}};
    ZKFixedUpdator updator;
    std::string log;
    int steps = 0;
    // Lets a test act inside a step. It starts as an empty lambda because calling an empty
    // std::function throws.
    std::function<void()> inStep = [] {};

private:
    std::string NameOfUpdatee() const override { return "Test"; }
    void TurnStarting(ZKFixedUpdator&) override { log += "T"; }
    void FixedStep(ZKFixedUpdator& updator) override {
        ++steps;
        log += std::to_string(updator.CurrentStep());
        inStep();
    }
    void LateFixedStep(ZKFixedUpdator&) override {}
    void UpdateeDestroyed(ZKFixedUpdator&) override {}
};

TEST_F(FixedUpdatorTest, OnlineTurnsWaitForTheServer) {
    Start(true);
    EXPECT_EQ(updator.CurrentTurn(), -1);
    EXPECT_EQ(Frame(500), "");

    updator.SetTurnReady(0);
    EXPECT_EQ(Frame(17), "");  // only notices it
    EXPECT_EQ(Frame(17), "T0");
    EXPECT_EQ(Frame(34), "1");
    // Steps 2 and 3 are due at 0.067 s and 0.1 s; step 4 is due only at 0.133 s.
    EXPECT_EQ(Frame(86), "23");  // 0.12 s after the start of the turn
    updator.SetTurnReady(0);     // runs already
    // Half a second would be enough for more, but the turn ends with step 5 and no other turn is
    // ready.
    EXPECT_EQ(Frame(500), "45");
    EXPECT_EQ(Frame(17), "");
    EXPECT_EQ(updator.currentState, UpdatorState::WaitingForTurnReady);
    EXPECT_EQ(updator.CurrentTurn(), 0);
}

TEST_F(FixedUpdatorTest, SinglePlayNeverWaitsAndRunsOneTurnAFrameAtMost) {
    Start(false);
    Frame(17);
    EXPECT_EQ(Frame(17), "T0");
    // The frame is long enough for several turns but only finishes the running one.
    EXPECT_EQ(Frame(1000), "12345");
    EXPECT_EQ(Frame(17), "T0123");  // most of the time left over is gone
    EXPECT_EQ(Frame(1000), "45");
    EXPECT_EQ(updator.currentState, UpdatorState::OnTurnProcess);
    EXPECT_EQ(updator.CurrentTurn(), 1);
}

TEST_F(FixedUpdatorTest, TimeAloneGoesAsFastWhateverTheFrames) {
    Start(false);
    for (const int milliseconds : {5, 16, 17, 33, 50, 65}) {
        steps = 0;
        for (int time = 0; time < 20'000; time += milliseconds)
            Frame(milliseconds);
        // Steps of 1/30 s make 600 in 20 s. Turns rarely end exactly on a frame: at 65 ms the
        // fourth frame comes at 260 ms, 60 ms past the end of a turn of 200 ms. If such remainders
        // were lost at each turn, the count would fall far below 600.
        EXPECT_NEAR(steps, 600, 6) << milliseconds;  // 20 s
    }
}

TEST_F(FixedUpdatorTest, SpeedScalesTimeWithoutJumps) {
    Start(false);
    Frame(17);
    Frame(17);
    // At speed 0 the five seconds count for nothing, and they are not made up for later.
    updator.ChangeTimeSpeed(0);
    EXPECT_EQ(Frame(5000), "");
    updator.ChangeTimeSpeed(4);
    // 17 ms at speed 4 count as 68 ms, enough for steps 1 and 2. Back at speed 1 the next frames
    // reach 85 ms and 102 ms, so step 3 at 100 ms comes with the second of them.
    EXPECT_EQ(Frame(17), "12");
    updator.ChangeTimeSpeed(1);
    EXPECT_EQ(Frame(17), "");
    EXPECT_EQ(Frame(17), "3");
}

TEST_F(FixedUpdatorTest, NothingRunsOnceStopped) {
    Start(false);
    Frame(17);
    Frame(17);
    // Stops from inside step 1. Steps 2 to 5 are also due in that frame and must not run any more.
    inStep = [&] { updator.StopFixedUpdating(); };
    EXPECT_EQ(Frame(1000), "1");
    EXPECT_EQ(Frame(1000), "");
}

TEST_F(FixedUpdatorTest, ClockAddsUpInSinglePrecision) {
    for (int i = 0; i < 30; ++i)
        updator.Step();
    // The time is a sum of single-precision steps, and its rounding error is part of the expected
    // result. Adding in double or multiplying the step count would give other values, and after
    // 1800 steps the sum is visibly short of 60.
    EXPECT_EQ(ZKFixedUpdator::currentTime(), 1.0000004f);
    for (int i = 30; i < 1800; ++i)
        updator.Step();
    EXPECT_NEAR(ZKFixedUpdator::currentTime(), 59.99943f, 4e-6f);
}

static Task WaitOnce(float seconds, int* steps, int* resumed) {
    // Read when the body first runs, which is in a step and not at the start call, so the result
    // counts steps from there.
    const int since = *steps;
    co_await WaitForSeconds{seconds};
    *resumed = *steps - since;
}
static Task WaitForNextStep(int* steps, int* resumed) {
    const int since = *steps;
    co_await NextFrame{};
    *resumed = *steps - since;
}

TEST_F(FixedUpdatorTest, TasksWaitInWholeSteps) {
    // Seconds times 30 is not enough to foretell the count. A wait of 0 still takes one step, 0.1
    // s is three steps long and takes 4, and 0.2 s is six steps long and takes 8.
    const std::pair<float, int> cases[] = {{0, 1},      {1.0f / 30, 2}, {0.1f, 4}, {0.2f, 8},
                                           {0.43f, 14}, {0.5f, 17},     {1, 31}};
    int resumed[std::size(cases)] = {}, next = 0;
    for (size_t i = 0; i < std::size(cases); ++i)
        ZKFixedUpdator::StartCoroutine(WaitOnce(cases[i].first, &steps, &resumed[i]));
    ZKFixedUpdator::StartCoroutine(WaitForNextStep(&steps, &next));
    // More than the longest wait of 31 steps, so that all the tasks have ended and the list is
    // empty.
    for (int i = 0; i < 40; ++i)
        updator.Step();
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(resumed[i], cases[i].second) << cases[i].first << " seconds";
    EXPECT_EQ(next, 1);
    EXPECT_TRUE(updator.coroutineList.empty());
}

/// Writes its name when it runs and when it ends.
struct Note {
    Note(std::string* log, char name) : log(log), name(name) {}
    // The small letter shows when the locals of a coroutine are destroyed, whether it ran to its
    // end, threw or was dropped.
    ~Note() { *log += static_cast<char>(std::tolower(name)); }
    std::string* log;
    char name;
};
static Task RunOnce(std::string* log, char name) {
    Note note(log, name);
    *log += name;
    // Makes the function a coroutine although it waits for nothing.
    co_return;
}
static Task StartAnother(std::string* log, char name, char other) {
    *log += name;
    ZKFixedUpdator::StartCoroutine(RunOnce(log, other));
    co_return;
}
static Task Fail(std::string* log) {
    Note note(log, 'F');
    *log += 'F';
    throw std::runtime_error("a skill that fails");
    // Is not reached, but without it this would be a plain function that throws at the call
    // instead of inside the scheduler.
    co_return;
}
static Task WaitUntilOpen(std::string* log, const bool* open) {
    // Kept as a local, so the predicate lives in the coroutine frame for as long as the wait
    // lasts.
    auto isOpen = [open] { return *open; };
    co_await engine::WaitUntil(isOpen);
    *log += 'U';
}
static Task Forever(std::string* log) {
    Note note(log, 'E');
    for (;;)
        co_await NextFrame{};
}

TEST_F(FixedUpdatorTest, TasksMayStartOthersAndFailWhileTheyRun) {
    bool open = false;
    ZKFixedUpdator::StartCoroutine(StartAnother(&log, 'A', 'D'));
    ZKFixedUpdator::StartCoroutine(Fail(&log));
    ZKFixedUpdator::StartCoroutine(WaitUntilOpen(&log, &open));
    ZKFixedUpdator::StartCoroutine(RunOnce(&log, 'B'));
    inStep = [&] {
        // steps is already 1 during the first step, whose own number is 0.
        if (steps == 1) ZKFixedUpdator::StartCoroutine(RunOnce(&log, 'C'));
    };
    EXPECT_EQ(log, "");  // a start runs nothing
    updator.Step();
    // The step itself runs before the tasks. C was started during it and D only when A ran, so
    // both come after B, in that order, yet still in this step. The failure of F does not keep the
    // later tasks from running.
    EXPECT_EQ(log, "0AFfBbCcDd");
    updator.Step();
    open = true;
    log.clear();
    updator.Step();
    EXPECT_EQ(log, "2U");
}

static Task StartWhenItEnds(std::string* log) {
    struct Starter {
        // Starts a task while the scheduler is being destroyed. That task must not run, and the
        // task after this one must still be ended.
        ~Starter() { ZKFixedUpdator::StartCoroutine(RunOnce(log, 'X')); }
        std::string* log;
    } starter{log};
    for (;;)
        co_await NextFrame{};
}

TEST(FixedUpdatorEnd, TasksEndWithTheMatch) {
    // Declared outside the block, because the tasks write to it while the scheduler is destroyed.
    std::string log;
    {
        ZKFixedUpdator updator;
        updator.Initialize();
        ZKFixedUpdator::StartCoroutine(Forever(&log));
        ZKFixedUpdator::StartCoroutine(StartWhenItEnds(&log));
        ZKFixedUpdator::StartCoroutine(Forever(&log));
        updator.Step();
        EXPECT_EQ(log, "");
    }
    EXPECT_EQ(log, "ee");
    EXPECT_EQ(ZKFixedUpdator::Singleton(), nullptr);
    // Without a scheduler the call is harmless and the task does not run.
    ZKFixedUpdator::StartCoroutine(RunOnce(&log, 'X'));
    EXPECT_EQ(log, "ee");
    engine::DropSingles();
}

TEST_F(FixedUpdatorTest, ReturnedPlayerCatchesUpInAFewFrames) {
    ZKSlaveTurnClient client;
    Start(true);
    for (int turn = 0; turn <= 400; ++turn)
        updator.SetTurnReady(turn);
    Frame(17);
    Frame(17);
    ZKGlobalData::Singleton()->isRejoining = true;
    client.receivedTurnMax = client.restoreTurnMax = client.restoreTurnEnd = 400;
    Frame(1000);
    Frame(17);
    EXPECT_EQ(updator.currentState, UpdatorState::Restore);
    // Catching up does not depend on the clock, since these frames take no time. One frame runs at
    // most 151 turns here: up to 151, then 302, and the last 98 in the third.
    for (const int turn : {151, 302, 400}) {
        EXPECT_TRUE(ZKGlobalData::Singleton()->isRejoining);
        Frame(0);
        EXPECT_EQ(updator.CurrentTurn(), turn);
    }
    // Turns 0 to 400 have all run with their six steps; none is skipped to save time.
    EXPECT_EQ(steps, 401 * 6);
    EXPECT_FALSE(ZKGlobalData::Singleton()->isRejoining);
    EXPECT_TRUE(NetworkManager::Singleton()->isEvent(NetworkManager::GS_Event::StartGame));
    EXPECT_TRUE(NetworkManager::Singleton()->gameServer->checkPing);
    EXPECT_EQ(updator.currentState, UpdatorState::WaitingForTurnReady);
}

TEST_F(FixedUpdatorTest, CatchingUpStopsAtTheEndOfTheGame) {
    ZKSlaveTurnClient client;
    client.receivedTurnMax = client.restoreTurnEnd = 400;
    Start(true);
    for (int turn = 0; turn <= 400; ++turn)
        updator.SetTurnReady(turn);
    ZKGlobalData::Singleton()->isRejoining = true;
    updator.ChangeState(UpdatorState::Restore);
    inStep = [&] {
        // All turns to 400 are ready, so only the end of the game can stop the frame at turn 10.
        if (updator.CurrentTurn() == 10) ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GameEnd;
    };
    Frame(17);
    EXPECT_EQ(updator.CurrentTurn(), 10);
    EXPECT_FALSE(ZKGlobalData::Singleton()->isRejoining);
    EXPECT_EQ(updator.currentState, UpdatorState::WaitingForTurnReady);
}

TEST(CustomTime, PausesAndGoesOn) {
    engine::Clock::SetMilliseconds(1000);
    ZKCustomTime time;
    const auto pass = [&](int milliseconds) {
        engine::Clock::SetMilliseconds(engine::Clock::Milliseconds() + milliseconds);
        return time.TimeSinceFromStart();
    };
    time.Resume();  // without a pause
    EXPECT_FLOAT_EQ(pass(500), 0.5f);
    time.ChangeSpeed(2);
    time.Pause();
    time.Pause();
    // The second pause changes nothing, and the new speed does not touch the half second already
    // counted.
    EXPECT_FLOAT_EQ(pass(500), 0.5f);
    time.Resume();
    // One Resume() ends both pauses. The 500 ms after it count double, which adds 1 to the 0.5.
    EXPECT_FLOAT_EQ(pass(500), 1.5f);
    engine::Clock::Reset();
}
