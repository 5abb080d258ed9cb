/*
 * Runs particles, curves, triggers and trails in a headless app and checks the state they are left
 * in. Each test adds a component to the shared object or to one made beside it, sets its fields,
 * and then shows the object or calls the component. Time passes in app.Run and app.Frame alone, so
 * the expected counts and scales follow from the frame lengths.
 */
#include "engine/draw/Effects.h"

#include <gtest/gtest.h>

#include "engine/draw/Camera.h"
#include "engine/draw/WorldList.h"
#include "engine/scene/App.h"

using namespace engine;

class EffectsTest : public testing::Test {
protected:
    App app{{.headless = true}};
    Object* object = Object::Make("Effect");
};

TEST_F(EffectsTest, ParticlesBeginAnewWhenShown) {
    auto* sparks = object->Add<Particles>();
    sparks->burst = 10;
    sparks->rate = 20;
    sparks->life = {0.5f, 0.5f};
    // The object was already visible when the particles were added, before their fields were set.
    // Hiding and showing it starts them again with these values.
    object->SetVisible(false);
    object->SetVisible(true);
    EXPECT_EQ(sparks->alive.size(), 10u);
    app.Run(4, 0.1f);
    // The burst of 10 and 0.4 s at 20 a second make 18; none has reached its life of 0.5 s yet.
    EXPECT_EQ(sparks->alive.size(), 18u);
    EXPECT_NEAR(sparks->PlayTime(), 0.4f, 0.001f);
    app.Run(20, 0.1f);
    EXPECT_FALSE(sparks->Playing());
    EXPECT_TRUE(sparks->alive.empty());

    object->SetVisible(false);
    object->SetVisible(true);
    EXPECT_EQ(sparks->alive.size(), 10u);
    object->SetVisible(false);
    app.Run(5, 0.1f);  // stands still meanwhile
    EXPECT_EQ(sparks->alive.size(), 10u);

    sparks->delay = 0.25f;
    object->SetVisible(true);
    // After 0.2 s the delay of 0.25 s still holds the burst back, and the particles kept while
    // hidden are gone. The third frame reaches 0.3 s.
    app.Run(2, 0.1f);
    EXPECT_TRUE(sparks->Playing());
    EXPECT_EQ(sparks->alive.size(), 0u);
    app.Run(1, 0.1f);
    EXPECT_EQ(sparks->alive.size(), 10u);
}

TEST_F(EffectsTest, ParticlesFollowTheScaleOfTheirObject) {
    auto* ring = object->Add<Particles>();
    ring->burst = 20;
    ring->shape = EmitShape::Ring;
    ring->radius = 1;
    // Without speed the particles stay where they were emitted, at radius 1 times scale 3.
    ring->speed = {0, 0};
    object->SetLocalScale(One * 3);
    ring->Play();
    for (const auto& particle : ring->alive)
        EXPECT_NEAR(particle.position.Length(), 3, 0.001f);
}

TEST_F(EffectsTest, WhatDriftsPastTheCameraCoversNothing) {
    auto* petal = object->Add<Particles>();
    petal->burst = 1;
    petal->speed = {0, 0};
    petal->Play();
    const auto* camera = Object::Make("Camera")->Add<Camera>();
    // Moves the camera, not the petal, and collects into a fresh list. An empty list and a corner
    // whose top colour byte is 200 or less both count as unseen.
    const auto isSeen = [&](float distance) {
        camera->object->SetPosition(object->Position() - Vector3{0, 0, distance});
        WorldList list;
        list.Begin(*camera, 1);
        petal->Collect(list);
        return !list.corners.empty() && (list.corners.front().color >> 24) > 200;
    };
    EXPECT_FALSE(isSeen(0.8f));
    EXPECT_TRUE(isSeen(5));
}

TEST_F(EffectsTest, CurvesLeadTheirValue) {
    struct Case {
        Wrap wrap;
        float before, after;  // after 0.5 and 1.5 lengths
    };
    for (Case each :
         {Case{Wrap::Once, 2, 3}, Case{Wrap::Hold, 2, 3}, Case{Wrap::Loop, 2, 2}, Case{Wrap::BackAndForth, 2, 2}}) {
        Object* led = Object::Make("Led");
        auto* curve = led->Add<Curve>();
        curve->keys = {{0, One}, {1, One * 3}};
        curve->length = 4;
        curve->wrap = each.wrap;
        // Shortens the curve from 4 seconds to 1. Half a second then leads halfway from 1 to 3,
        // which is 2; at the old length it would be 1.25.
        Curve::SetLength(led, 1);
        curve->Play();
        EXPECT_EQ(led->LocalScale(), One);
        app.Run(2, 0.25f);
        EXPECT_FLOAT_EQ(led->LocalScale().x, each.before);
        app.Run(4, 0.25f);
        // At 1.5 lengths Once and Hold rest on the last key, 3. Loop is halfway through its second
        // pass and BackAndForth halfway back, so both give 2.
        EXPECT_FLOAT_EQ(led->LocalScale().x, each.after);
    }
}

TEST_F(EffectsTest, TriggersShowHideAndStart) {
    Object *glow = Object::Make("Glow", object), *smoke = Object::Make("Smoke", object);
    glow->SetVisible(false);
    auto* curve = glow->Add<Curve>();
    curve->automatic = false;
    curve->keys = {{0, One * 5}, {1, One}};
    auto* trigger = object->Add<Trigger>();
    // Each case holds a name, then the objects to show, to hide and to start. A name without a
    // case changes nothing.
    trigger->cases = {{"SpeedUp", {glow}, {smoke}, {glow}}, {"EndEvent", {smoke}, {glow}, {}}};
    trigger->OnCustomTriggerWithValue("Other");
    EXPECT_FALSE(glow->Visible());
    trigger->OnCustomTriggerWithValue("SpeedUp");
    EXPECT_TRUE(glow->Visible());
    EXPECT_FALSE(smoke->Visible());
    // No frame has run, so the scale of the first key shows that the trigger started the curve,
    // which doesn't start by itself.
    EXPECT_EQ(glow->LocalScale(), One * 5);
    trigger->OnCustomTriggerWithValue("EndEvent");
    EXPECT_TRUE(smoke->Visible());
}

TEST_F(EffectsTest, TrailsForgetTheWayBeforeTheyWereShown) {
    auto* trail = object->Add<Trail>();
    for (int i = 0; i < 5; ++i) {
        object->SetPosition({static_cast<float>(i), 0, 0});
        app.Frame(0.05f);
    }
    EXPECT_EQ(trail->points.size(), 5u);
    object->SetVisible(false);
    object->SetPosition({100, 0, 0});
    object->SetVisible(true);
    // Otherwise a streak would lead from x = 4 to x = 100.
    EXPECT_TRUE(trail->points.empty());
}
