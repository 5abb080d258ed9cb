/*
 * Checks how tweens move position, scale, turn and alpha of an object over time, by advancing
 * frames of known length and comparing the values. A tween is started from code with Run, RunFrom
 * or RunOwn, or added as a component and set going by PlayAll or by being shown. One object has
 * one tween per kind: starting a kind again replaces the running one, while different kinds run
 * together. The end is reported through whenDone or an operation named by atEnd.
 */
#include "engine/scene/Tween.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/scene/Values.h"
#include "support/Screen.h"

using namespace engine;

namespace {

class Listener : public Component {
public:
    // The tween reaches this by its name through atEnd, and times shows how often its end was
    // reported.
    void Dispose() { ++times; }
    int times = 0;
};

struct TweenTest : testing::Test, Screen {
    Object* object = Box("A", {0, 0});
};

}  // namespace

TEST_F(TweenTest, RunsFromThePresentValueToItsExactEnd) {
    object->SetLocalPosition({0.1f, 0, 3});
    Tween* tween = Tween::Run(object, TweenKind::Position, {0.7f, 0, 0}, 0.3f, 0.1f);
    int done = 0;
    tween->whenDone = [&] { ++done; };
    Frame(0.1f);
    EXPECT_EQ(object->LocalPosition().x, 0.1f) << "the delay";
    // Halfway through the 0.3 s that follow the delay: 0.1 + 0.6 / 2 = 0.4.
    Frame(0.15f);
    EXPECT_NEAR(object->LocalPosition().x, 0.4f, 0.0001f);
    Frame(0.05f);
    Frame(0.05f);
    Frame(0.05f);
    // Compared exactly, since a tween must finish on the given value and not on a sum close to it.
    EXPECT_EQ(object->LocalPosition().x, 0.7f);
    EXPECT_EQ(object->LocalPosition().z, 0);
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(tween->Running());
}

TEST_F(TweenTest, AGivenStartIsAppliedAtOnceAndNoTimeSetsAtOnce) {
    Tween::RunFrom(object, TweenKind::Scale, {2.5f, 2.5f, 1}, One, 0.3f, 1);
    EXPECT_EQ(object->LocalScale().x, 2.5f);
    int done = 0;
    // With no time the value is set before Run returns, but whenDone is assigned after that. So
    // the end is reported in a later frame, and just once.
    Tween::Run(object, TweenKind::Scale, {3, 3, 3}, 0)->whenDone = [&] { ++done; };
    EXPECT_EQ(object->LocalScale().x, 3);
    Frame();
    Frame();
    EXPECT_EQ(done, 1);
    EXPECT_EQ(object->LocalScale().x, 3) << "the older one is replaced";
}

TEST_F(TweenTest, KindsRunSideBySideAndALayoutsReceiverStays) {
    Describe<Listener>("TestListener").Operations<&Listener::Dispose>();
    auto* listener = object->Add<Listener>();
    auto* toast = object->Add<Tween>();  // as a layout has it
    // Receiver and atEnd belong to the component, so they must outlive later starts of the same
    // kind.
    toast->receiver = object;
    toast->atEnd = "Dispose";
    Frame(1);
    EXPECT_EQ(GetAlpha(object), 1) << "it waits until it is played";
    Tween::PlayAll(object);
    Frame(0.3f);
    EXPECT_EQ(GetAlpha(object), 0);
    EXPECT_EQ(std::exchange(listener->times, 0), 1);
    Tween::Run(object, TweenKind::Turn, {0, 0, 90}, 0.2f);
    // The existing alpha tween is used again instead of a second one being added, which keeps its
    // receiver.
    EXPECT_EQ(Tween::RunFrom(object, TweenKind::Alpha, {1, 0, 0}, {0, 0, 0}, 1.5f, 0, Ease::In), toast);
    Frame(0.2f);
    EXPECT_NEAR(object->LocalEuler().z, 90, 0.001f);
    Tween::RunFrom(object, TweenKind::Alpha, {1, 0, 0}, {0, 0, 0}, 1.5f);
    EXPECT_EQ(GetAlpha(object), 1);
    // Beginning anew halfway isn't an end, so Dispose isn't called until the full 1.5 s have run.
    EXPECT_EQ(listener->times, 0);
    app.Run(15, 0.1f);
    EXPECT_EQ(GetAlpha(object), 0);
    EXPECT_EQ(listener->times, 1);
}

TEST_F(TweenTest, AHiddenOneStandsStillAndAnAutomaticOneBeginsAnew) {
    Tween::Run(object, TweenKind::Position, {100, 0, 0}, 1);
    Frame(0.25f);
    object->SetVisible(false);
    Frame(0.5f);
    object->SetVisible(true);
    // The 0.5 s spent hidden don't count: a quarter of the way is 25, and the next 0.25 s lead to
    // 50.
    EXPECT_FLOAT_EQ(object->LocalPosition().x, 25);
    Frame(0.25f);
    EXPECT_FLOAT_EQ(object->LocalPosition().x, 50);

    Object* popup = Box("Popup", {0, 0});
    popup->SetVisible(false);
    auto* tween = popup->Add<Tween>();
    tween->kind = TweenKind::Scale;
    tween->hasFrom = tween->automatic = true;
    tween->to = One;
    tween->seconds = 0.2f;
    for (int i = 0; i < 2; ++i) {
        popup->SetVisible(true);
        // Showing the object applies the start value at once, before a frame, so the popup doesn't
        // flash at full size. The second round proves that this happens again.
        EXPECT_EQ(popup->LocalScale().x, 0);
        Frame(0.2f);
        EXPECT_EQ(popup->LocalScale().x, 1);
        popup->SetVisible(false);
    }
}

TEST_F(TweenTest, CurvesAndWraps) {
    for (const Ease curve : {Ease::Linear, Ease::In, Ease::Out, Ease::Both, Ease::Bounce}) {
        std::vector<float> factors;
        bool ended = false;
        Tween::RunOwn(
            object, 1, [&](float factor, bool last) { factors.push_back(factor), ended |= last; }, 0, curve);
        app.Run(10, 0.1f);
        ASSERT_EQ(factors.size(), 10u);
        EXPECT_EQ(factors.back(), 1);
        EXPECT_TRUE(ended);
        const float middle = factors[4];  // at half the time
        EXPECT_TRUE(curve == Ease::In ? middle < 0.4f : curve == Ease::Out ? middle > 0.6f : middle > 0.45f) << middle;
    }
    Tween* bob = Tween::RunFrom(object, TweenKind::Position, {0, 45, 0}, {0, 55, 0}, 0.5f);
    bob->wrap = Wrap::BackAndForth;
    // The way is 10 in 0.5 s, so a frame of 0.2 s covers 4. After 49 and 53 it reaches 55, turns
    // and is at 53 again, then goes back to 45.
    const float way[] = {49, 53, 53, 49, 45, 49};
    for (const float y : way) {
        Frame(0.2f);
        EXPECT_NEAR(object->LocalPosition().y, y, 0.001f);
    }
    // Stop leaves the value where it is; it goes neither to the end nor to the start.
    bob->Stop();
    Frame(0.2f);
    EXPECT_NEAR(object->LocalPosition().y, 49, 0.001f);
}

TEST_F(TweenTest, ItsEndMayBeginTheNext) {
    int rounds = 0;
    std::function<void()> next = [&] {
        // Runs while the previous alpha tween is ending, so it starts the same tween again from
        // within its own callback. The third call starts nothing.
        if (++rounds < 3) Tween::Alpha(object, 0.5f, 0.1f)->whenDone = next;
    };
    next();
    app.Run(10, 0.1f);
    EXPECT_EQ(rounds, 3);
    int steps = 0;
    // The first step replaces the callback that is running at that moment. Of the three frames one
    // goes to the outer and two to the inner.
    Tween::RunOwn(object, 1, [&](float, bool) { Tween::RunOwn(object, 1, [&](float, bool) { ++steps; }); });
    app.Run(3, 0.1f);
    EXPECT_EQ(steps, 2);
}

TEST_F(TweenTest, AlphaOfAnObjectWithoutAWidget) {
    Object* bare = Object::Make("Bare", root->object);
    Tween::RunFrom(bare, TweenKind::Alpha, {0, 0, 0}, {1, 0, 0}, 1);
    EXPECT_EQ(GetAlpha(bare), 0);
    // Alpha is kept in a widget, so the tween adds one to an object that has none.
    ASSERT_NE(bare->Get<Widget>(), nullptr);
    Frame(0.25f);
    EXPECT_FLOAT_EQ(GetAlpha(bare), 0.25f);
}
