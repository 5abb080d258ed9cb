/*
 * Checks how effects are lent out, returned and used again, both straight from the container and
 * through `HeldEffect`. An effect counts as taken from `StartEffect` on and comes back when its
 * time is over or it is disposed of; after that a former holder must have no more power over it.
 * While a match is being rejoined no effects are handed out, but what is held is remembered and
 * shown after `CaughtUp`.
 */
#include <gtest/gtest.h>

#include "data/ZKGlobalData.h"
#include "engine/draw/Effects.h"
#include "sim/ZKFixedUpdator.h"
#include "skills/ZKMeshEffectContainer.h"
#include "support/TestContent.h"
#include "ui/HeldEffect.h"

using namespace engine;

namespace {

struct EffectCache : testing::Test {
    // Two small prefabs in place of the game's: one with particles, one with a trail that has to
    // fade.
    TestContent content{
        {"Base/Effect/MeshPrefabs/Hit.xml", "<Object name=\"Hit\"><Particles name=\"Sparks\" burst=\"3\"/></Object>"},
        {"Base/Effect/MeshPrefabs/Band.xml", "<Object name=\"Band\"><Trail/></Object>"}};
    // `GetMeshEffect` is static and finds the container without this pointer, which is kept for
    // looking into its lists.
    ZKMeshEffectContainer* container = Object::Make("Effects")->Add<ZKMeshEffectContainer>();

    static ZKMeshEffectWrapper* Get(const std::string& name) { return ZKMeshEffectContainer::GetMeshEffect(name); }
};

}  // namespace

TEST_F(EffectCache, HandsOutWhatIsFree) {
    ZKMeshEffectWrapper* first = Get("Hit");
    ASSERT_NE(first, nullptr);
    EXPECT_EQ(Get("Hit"), first);  // not started yet
    first->StartEffect(0.5f);
    EXPECT_TRUE(first->meshEffect->Shown());
    ZKMeshEffectWrapper* second = Get("Hit");
    EXPECT_NE(second, first);

    // Frames end at 0.2, 0.4, 0.6 and 0.8: the 0.5 seconds are over in the third, and the fourth
    // sees it returned.
    content.app.Run(4, 0.2f);  // back by itself, one frame after its time
    EXPECT_FALSE(first->inUse);
    EXPECT_FALSE(first->meshEffect->Shown());
    EXPECT_EQ(Get("Hit"), first);

    EXPECT_EQ(Get("Unknown"), nullptr);
    ZKGlobalData::Singleton()->isRejoining = true;
    // Null although `first` is free, because of the rejoining.
    EXPECT_EQ(Get("Hit"), nullptr);
}

TEST_F(EffectCache, LateReturnsSpareTheNextUser) {
    HeldEffect held = HeldEffect::At({1, 2, 3}, "Hit", 1);
    ZKMeshEffectWrapper* effect = held.Get();
    ASSERT_NE(effect, nullptr);
    EXPECT_EQ(effect->meshEffect->Position(), (Vector3{1, 2, 3}));
    effect->DisposeNow();
    EXPECT_FALSE(held);

    Get("Hit")->StartEffect();  // the same one again
    // 1.6 seconds, well past the one second of `held`, whose end must not touch the new use.
    // Neither must its `Dispose` below.
    content.app.Run(8, 0.2f);
    EXPECT_TRUE(effect->inUse);
    held.Dispose();
    content.app.Run(2, 0.2f);
    EXPECT_TRUE(effect->inUse);
}

TEST_F(EffectCache, WhatAHiddenUnitGaveBackShowsAgain) {
    ZKMeshEffectWrapper* effect = Get("Hit");
    effect->StartEffect();
    effect->Hide(false);
    EXPECT_FALSE(effect->rendererList[0]->Enabled());
    effect->DisposeNow();
    Get("Hit")->StartEffect();
    EXPECT_TRUE(effect->rendererList[0]->Enabled());
}

TEST_F(EffectCache, TrailsStayUntilTheyHaveFaded) {
    ZKMeshEffectWrapper* band = Get("Band");
    band->StartEffect();
    band->Dispose();
    // After 0.6 seconds the trail is still fading, after 1.6 it is gone. `DisposeNow` would not
    // wait for it.
    content.app.Run(3, 0.2f);
    EXPECT_TRUE(band->inUse);
    content.app.Run(5, 0.2f);
    EXPECT_FALSE(band->inUse);
}

TEST_F(EffectCache, FollowsItsPoint) {
    Object* hand = Object::Make("Hand");
    const HeldEffect held = HeldEffect::On(nullptr, hand, "Hit");
    hand->SetPosition({4, 0, 1});
    content.app.Run(1, 0.02f);
    EXPECT_EQ(held.Object()->Position(), hand->Position());
}

TEST_F(EffectCache, WhoeverComesBackIntoAMatchSeesWhatIsStillHeld) {
    ZKGlobalData::Singleton()->isRejoining = true;
    const HeldEffect lasting = HeldEffect::At({1, 2, 3}, "Hit"), brief = HeldEffect::At({}, "Hit", 1);
    HeldEffect ended = HeldEffect::At({}, "Hit");
    // A copy stands for the same effect, so ending `ended` ends this one too.
    const HeldEffect copy = ended;
    HeldEffect::At({}, "Hit");  // nobody would end it
    ended.Dispose();
    // There is no effect to change yet, so the change has to be kept and made up for later.
    lasting.Do([](const ZKMeshEffectWrapper& effect) { effect.meshEffect->SetLocalScale(One * 2); });
    // Moves the game's clock past the one second of `brief` without running a frame.
    ZKFixedUpdator::currentTime() += 2;
    EXPECT_FALSE(lasting);

    ZKGlobalData::Singleton()->isRejoining = false;
    HeldEffect::CaughtUp();
    ASSERT_TRUE(lasting);
    EXPECT_EQ(lasting.Object()->Position(), (Vector3{1, 2, 3}));
    EXPECT_EQ(lasting.Object()->LocalScale(), One * 2);
    EXPECT_FALSE(brief);
    EXPECT_FALSE(copy);
    // Of all those asked for, only `lasting` may have cost an effect.
    EXPECT_EQ(container->createdListByName["Hit"].size(), 1u);
}
