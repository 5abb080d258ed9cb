/*
 * Checks coroutine tasks through the text they leave in `told`. `Start` ties a task to an owner
 * and runs it to its first wait; from then on the app's frames resume it until it ends, is stopped
 * or loses its owner. The second group of tests has no owner and no app and calls `Advance` by
 * hand. `Guard` objects inside the tasks show when their locals are destroyed, which is how a cut
 * is told from an end.
 */
#include "engine/base/Task.h"

#include <gtest/gtest.h>

#include "Probe.h"
#include "engine/base/Clock.h"

using namespace engine;

namespace {

// Shared by all tasks here. The `TaskTest` fixture clears it for each test; tests without the
// fixture clear it themselves if they read it.
std::string told;

/// Tells when it goes: what a lock or busy flag looks like inside a task.
struct Guard {
    explicit Guard(std::string name) : name(std::move(name)) {}
    ~Guard() { told += "~" + name + " "; }
    std::string name;
};

struct Load : Pending {};

struct TaskTest : testing::Test {
    TaskTest() { told.clear(); }
    HeadlessRun run;
    Object* owner = Object::Make("Owner");
    Probe* component = owner->Add<Probe>();

    void Frames(int count, float seconds = 0.1f) { run.app.Run(count, seconds); }
    std::string Take() { return std::exchange(told, ""); }
};

Task Say(std::string text) {
    told += text + " ";
    co_return;
}

Task Steps() {
    Guard guard("steps");
    co_await Say("a");
    co_await NextFrame{};
    told += "b ";
    co_await WaitForSeconds{0.25f};
    told += "c ";
    co_await WaitForSeconds{0};
    told += "d ";
}

Task UntilFrame(int64_t frame) {
    // A local of the coroutine, so the condition lives as long as the wait that tests it.
    auto reached = [frame] { return Clock::FrameCount() >= frame; };
    co_await WaitUntil(reached);
    told += "reached ";
}

// Both parameters are taken by value: they are kept in the coroutine's frame while it waits, after
// the caller's own are gone.
Task WaitFor(TaskHandle other, std::string text) {
    co_await other;
    told += text + " ";
}

Task WaitFor(std::shared_ptr<Load> load) {
    co_await load;
    told += "loaded ";
}

Task Fail() {
    Guard guard("fail");
    co_await NextFrame{};
    throw std::runtime_error("expected by this test");
}

// The first failure is caught and the task goes on; the second leaves the coroutine and ends it.
Task Catch() {
    try {
        co_await Fail();
    } catch (const std::runtime_error&) {
        told += "caught ";
    }
    co_await Fail();
}

}  // namespace

TEST_F(TaskTest, WaitsForFramesAndTime) {
    TaskHandle handle = Start(component, Steps());
    EXPECT_EQ(Take(), "a ") << "runs to its first wait inside the call";
    // Frames last 0.1 seconds. "b" comes in the first; 0.25 seconds are passed at 0.3, three
    // frames later, so "c" is in the fourth. A wait of zero seconds still costs a frame, so "d" is
    // in the fifth.
    const char* expected[] = {"b ", "", "", "c ", "d ~steps ", ""};
    for (const char* each : expected) {
        // The task must run as long as something is expected; after the last step an empty entry
        // lets it be over.
        EXPECT_TRUE(handle.Running() || !*each);
        Frames(1);
        EXPECT_EQ(Take(), each);
    }
    EXPECT_FALSE(handle.Running() || handle.WasCut());
}

TEST_F(TaskTest, ConditionsAreTestedAtOnce) {
    Start(component, UntilFrame(0));
    EXPECT_EQ(Take(), "reached ");
    Start(component, UntilFrame(2));
    Frames(1);
    EXPECT_EQ(Take(), "");
    Frames(1);
    EXPECT_EQ(Take(), "reached ");
}

TEST_F(TaskTest, WhatFinishesWakesItsWaitersInTheSameFrame) {
    auto load = std::make_shared<Load>();
    Start(component, WaitFor(load));
    TaskHandle steps = Start(component, UntilFrame(3));
    TaskHandle chain = Start(component, WaitFor(steps, "first"));
    Start(component, WaitFor(chain, "second"));
    Frames(1);
    EXPECT_EQ(Take(), "");
    Probe::frames = true;
    // Finished as late as `LateFrame`, the load still wakes its waiter within this frame.
    Probe::inside["Owner.LateFrame"] = [&] { load->Finish(); };
    Frames(1);
    EXPECT_EQ(Take(), "loaded ");
    Frames(1);
    // One frame carries the end along the whole chain: the condition, the task waiting for it, and
    // the task waiting for that one.
    EXPECT_EQ(Take(), "reached first second ");
    Start(component, WaitFor(chain, "at once"));
    Start(component, WaitFor(load));
    EXPECT_EQ(Take(), "at once loaded ") << "what is over costs no frame";
}

TEST_F(TaskTest, EndsWhereItWaitsForWhatNeverComes) {
    const auto load = std::make_shared<Load>();
    const TaskHandle waiting = Start(component, WaitFor(load));
    // Cancelling cuts the waiter instead of resuming it, so "loaded" is not told.
    load->Cancel();
    Frames(1);
    EXPECT_TRUE(waiting.WasCut());
    EXPECT_EQ(Take(), "");
}

TEST_F(TaskTest, EndsWithItsOwner) {
    struct Case {
        const char* what;
        std::function<void(TaskHandle&)> act;
        bool cut;
    };
    Object* parent = Object::Make("Parent");
    const Case cases[] = {
        {"stopped", [](TaskHandle& handle) { handle.Stop(); }, true},
        {"all of the owner stopped", [&](TaskHandle&) { StopTasks(component); }, true},
        {"owner hidden", [&](TaskHandle&) { owner->SetVisible(false); }, true},
        {"parent hidden", [&](TaskHandle&) { parent->SetVisible(false); }, true},
        {"owner disabled", [&](TaskHandle&) { component->SetEnabled(false); }, false},
        {"component removed", [&](TaskHandle&) { owner->Remove(component); }, true},
        {"owner destroyed", [&](TaskHandle&) { owner->Destroy(); }, true},
    };
    for (const Case& each : cases) {
        parent->SetVisible(true);
        owner = Object::Make("Owner", parent);
        component = owner->Add<Probe>();
        TaskHandle handle = Start(component, Steps());
        // If `parent` is a root, the waiter gets an object of its own, which hiding `parent` does
        // not touch.
        Start(parent->Parent() ? parent : Object::Make("Waiter"), WaitFor(handle, "waiter"));
        Take();
        each.act(handle);
        // The guard goes inside the act itself, but whoever waits for the task is resumed a frame
        // later.
        EXPECT_EQ(Take(), each.cut ? "~steps " : "") << each.what << ": the locals go at once";
        EXPECT_EQ(handle.WasCut(), each.cut) << each.what;
        Frames(1);
        EXPECT_EQ(Take(), each.cut ? "waiter " : "b ") << each.what;
        // Ends the task that was not cut, so that the next case starts with nothing told.
        handle.Stop();
        Frames(1);
        Take();
    }
}

static Task HideOwner(Object* owner, bool waits) {
    Guard guard("hide");
    owner->SetVisible(false);
    told += "hidden ";
    if (waits) co_await NextFrame{};
    told += "end ";
}

TEST_F(TaskTest, ATaskMayHideItsOwner) {
    // The running task is not torn down while it hides its owner. It gets as far as its next wait
    // and is cut there, before `Start` returns.
    TaskHandle waits = Start(owner, HideOwner(owner, true));
    EXPECT_EQ(Take(), "hidden ~hide ");
    EXPECT_TRUE(waits.WasCut());
    owner->SetVisible(true);
    // Without a wait it runs to its end and counts as finished, not cut.
    TaskHandle returns = Start(owner, HideOwner(owner, false));
    EXPECT_EQ(Take(), "hidden end ~hide ");
    EXPECT_FALSE(returns.WasCut() || returns.Running());
}

TEST_F(TaskTest, DoesNotRunOnAHiddenOwner) {
    owner->SetVisible(false);
    TaskHandle handle = Start(component, Steps());
    EXPECT_EQ(Take(), "");
    EXPECT_FALSE(handle.Running());
    EXPECT_FALSE(TaskHandle().Running());
}

TEST_F(TaskTest, ExceptionsEndThatTaskOnly) {
    TaskHandle handle = Start(component, Catch());
    Start(component, UntilFrame(2));
    Frames(1);
    // Unwinding destroys the locals of `Fail` before the handler in `Catch` runs. In the next
    // frame the second failure ends that task, and the other one still reaches its frame.
    EXPECT_EQ(Take(), "~fail caught ");
    Frames(1);
    EXPECT_EQ(Take(), "~fail reached ");
    EXPECT_FALSE(handle.Running());
}

static Task Nothing() {
    co_return;
}

static Task ManyParts() {
    // If each finished part resumed its caller by a nested call, this many would exhaust the
    // stack.
    for (int i = 0; i < 200'000; ++i)
        co_await Nothing();
}

TEST(StepTaskTest, PartsThatNeverWaitTakeNoStack) {
    EXPECT_EQ(ManyParts().Advance().kind, Wait::Finished);
}

TEST(StepTaskTest, AdvanceAnswersWhatTheTaskWaitsFor) {
    told.clear();
    Task task = Steps();
    // A task does nothing until it is first advanced.
    EXPECT_EQ(told, "");
    EXPECT_EQ(task.Advance().kind, Wait::Next);
    const Wait& wait = task.Advance();
    EXPECT_EQ(wait.kind, Wait::Seconds);
    EXPECT_EQ(wait.seconds, 0.25f);
    // No clock is involved: `Advance` resumes the task whether or not the seconds have passed.
    // This call tells "c" and stops at the wait of zero seconds; the next one ends the task.
    task.Advance();
    EXPECT_EQ(task.Advance().kind, Wait::Finished);
    EXPECT_TRUE(task.Finished());
    EXPECT_EQ(task.Advance().kind, Wait::Finished);
    EXPECT_EQ(told, "a b c d ~steps ");

    Task failing = Catch();
    failing.Advance();
    failing.Advance();
    // The first advance reaches the wait in `Fail`, the second catches its exception and waits in
    // the next `Fail`, and the third hands that exception to the caller.
    EXPECT_THROW(failing.Advance(), std::runtime_error);
    EXPECT_TRUE(failing.Finished());
}
