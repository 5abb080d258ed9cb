/*
 * Feeds fingers and a mouse into the touch handlers and checks what comes out at the far end: a
 * move command for the champion, a target in the world, or nothing. The fixture joins the test
 * framework to TouchedField, whose WasSent takes the command out as it reads it, so a second call
 * answers only for what happened in between. Checks on targets run frames first where the change
 * is made by a tick and not by the tap.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_BasisBuff.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Widgets.h"
#include "hud/TouchedField.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"

using engine::Object;
using engine::Vector2;
using engine::Vector3;
using TouchState = ZKTouchEventHandler::TouchState;

namespace {

struct TouchTest : testing::Test, TouchedField {
    const Vector3 place{4, 0, 2};

    /// A button in the middle of the screen.
    static void CoverMiddle() {
        Object* root = Object::Make("UI Root");
        root->Add<engine::Root>();
        Object* button = Object::Make("Button", root);
        button->Add<engine::Sprite>();
        button->Add<engine::Button>();
    }
};

}  // namespace

TEST_F(TouchTest, ATapOnTheGroundIsShortAndCalm) {
    struct Case {
        const char* what;
        std::vector<Vector2> way;  // a frame each, from where the finger went down
        int frames;                // that it rests there
        bool walks;
    };
    // The limits are exclusive: a slip of 30 pixels is no tap, one of 29 still is. Only the
    // distance between press and release counts, not the way between them, so a finger that
    // wanders to {80, 40} and comes back still walks. The time limit of 0.4 seconds falls between
    // the 20 and the 30 frames of the last two cases.
    const Case cases[] = {
        {"at once", {}, 0, true},
        {"as far as a tap may slip", {{30, 0}}, 0, false},
        {"not quite so far", {{29, 0}}, 0, true},
        {"there and back", {{80, 40}, {0, 0}}, 0, true},
        {"not long", {}, 20, true},
        {"too long", {}, 30, false},
    };
    for (const Case& each : cases) {
        const Vector2 start = PixelOf(place);
        Down(start);
        for (const Vector2 step : each.way)
            Move(start + step);
        Frames(each.frames);
        // The command must come with the lift. A finger still resting may yet turn out to be a
        // drag.
        EXPECT_FALSE(WasSent()) << each.what << ", before the release";
        Up();
        EXPECT_EQ(WasSent(), each.walks) << each.what;
        Frames(2);
        // The check before this one took the command out, so a hit here means the same tap was
        // sent twice.
        EXPECT_FALSE(WasSent()) << each.what << ", again";
        // Puts the rig back at the origin, so that the next case starts from the same view
        // whatever this one's drag did to it.
        camera->object->SetPosition({});
    }
}

TEST_F(TouchTest, TheChampionGoesWhereTheGroundWasTapped) {
    Vector3 goal;
    Tap(place);
    ASSERT_TRUE(WasSent(goal));
    EXPECT_NEAR(engine::Distance(goal, place), 0, 0.01f);

    // A goal 0.05 from the champion's own position is too near to be worth a command.
    Tap(hero->position + Vector3{0.05f, 0, 0});
    EXPECT_FALSE(WasSent()) << "it stands there already";

    engine::Input::FeedMouseMove(PixelOf(place));
    engine::Input::FeedMouseButton(0, true);
    // A frame between press and release, so that they arrive as two separate changes of the
    // button.
    Frames();
    engine::Input::FeedMouseButton(0, false);
    Frames();
    EXPECT_TRUE(WasSent()) << "with the mouse";
}

TEST_F(TouchTest, OneFingerCounts) {
    Down(PixelOf(place), 0);
    // A second finger taps while the first is down. It is ignored, and the first still counts as a
    // tap when it lifts.
    Tap({-3, 0, 0}, 1);
    EXPECT_FALSE(WasSent());
    Up(0);
    EXPECT_TRUE(WasSent());

    auto* pad = Object::Make("Pad")->Add<UIJoystick>();
    auto* scene = ZKScene_GamePlay::Singleton();
    scene->inputEvent = std::make_shared<ZKInputEvent_GamePlay>(scene);
    scene->inputEvent->VirtualPad = pad;
    // With touch 0 held by the pad, the second finger becomes the one that walks. The goal's x of
    // -3 instead of 4 shows whose tap it was, and lifting the pad's finger sends nothing.
    pad->touchId = 0;
    Down(PixelOf(place), 0);
    Tap({-3, 0, 0}, 1);
    Vector3 goal;
    ASSERT_TRUE(WasSent(goal)) << "beside the finger on the pad";
    EXPECT_NEAR(goal.x, -3, 0.01f);
    Up(0);
    EXPECT_FALSE(WasSent());
}

TEST_F(TouchTest, ACancelledTouchIsNoTapAndLetsTheNextOneIn) {
    Down(PixelOf(place));
    Up(0, true);
    EXPECT_FALSE(WasSent());
    // A cancelled touch goes back to Invalid and not to Ended. If it stayed held, the tap that
    // follows would be taken for a second finger and ignored.
    EXPECT_EQ(touches->LandTouchHandler().CurrentTouchState(), TouchState::Invalid);
    Tap(place);
    EXPECT_TRUE(WasSent());
}

TEST_F(TouchTest, WhatBeginsOnAButtonIsItsOwnUnlessItHandsTheFingerOn) {
    CoverMiddle();
    const Vector2 middle{640, 360};
    ZKLandTouchHandler& land = touches->LandTouchHandler();
    Down(middle);
    Move(PixelOf(place));
    EXPECT_EQ(land.CurrentTouchState(), TouchState::Invalid);
    Up();
    EXPECT_FALSE(WasSent());
    EXPECT_EQ(land.CurrentTouchState(), TouchState::Invalid);

    Down(middle);
    // Without this the land handler leaves a finger that began on a button alone, as the first
    // half shows. With it the handler takes the finger over in mid-drag and hittedPosition follows
    // the ground below it.
    land.SetIsControlMoving(true);
    Move(PixelOf(place));
    EXPECT_EQ(land.CurrentTouchState(), TouchState::Moving);
    EXPECT_NEAR(engine::Distance(land.hittedPosition, place), 0, 0.01f);
    touches->touchOnWidget = false;
    Up();
    EXPECT_EQ(land.CurrentTouchState(), TouchState::Ended);
    EXPECT_FALSE(WasSent()) << "a drag is no tap";
}

// Units --------------------------------------------------------------------------------------------------------------

TEST_F(TouchTest, TappedOpponentsAreAttackedAndNoUnitIsWalkedInto) {
    // The two stand 0.6 apart in depth. The camera looks from negative z towards positive z, so
    // the one at z 2 is hit before the one at z 2.6.
    ZKUnitEntity* far = Minion(GameTerms::Red, {4, 0, 2.6f});
    ZKUnitEntity* near = Minion(GameTerms::Red, place);
    const Vector3 middle = Vector3{0, 0.5f, 0};
    Tap(near->position + middle);
    EXPECT_EQ(world.Target, near) << "the nearer to the eye";
    EXPECT_FALSE(WasSent());

    // Cleared because the target of the last tap would otherwise stay. The far minion is moved
    // away too, so that the tap cannot reach it past the invincible one.
    world.Target = nullptr;
    near->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Invincible);
    far->SetPosWithRenderer({20, 0, 0});
    Tap(near->position + middle);
    EXPECT_EQ(world.Target, nullptr);
    EXPECT_FALSE(WasSent()) << "nobody wants to walk below it";

    near->SetPosWithRenderer({20, 0, 0});
    ZKUnitEntity* tower = Structure(GameTerms::Red, place);
    tower->SetDestructableTier(2);
    Tap(tower->position + middle);
    EXPECT_EQ(world.Target, nullptr) << "the one before it still stands";
    EXPECT_FALSE(WasSent());
}

TEST_F(TouchTest, WhoCanBePicked) {
    using Pick = ZKUnitEntity::TargetType;
    ZKUnitEntity* ally = Minion(GameTerms::Blue, {1, 0, 1});
    ZKUnitEntity* enemy = Minion(GameTerms::Red, {2, 0, 1});
    ZKUnitEntity* monster = Monster({3, 0, 1});
    struct Case {
        Pick pick;
        bool ally, self;
    };
    // The champion himself can be picked only under Unit; UnitIncludeOwn takes allies but refuses
    // him. Enemies and monsters pass under all three.
    for (const Case& each :
         {Case{Pick::Enemy, false, false}, {Pick::Unit, true, true}, {Pick::UnitIncludeOwn, true, false}}) {
        hero->attackType = each.pick;
        EXPECT_EQ(clicks->CheckInclusion(ally), each.ally);
        EXPECT_EQ(clicks->CheckInclusion(hero), each.self);
        EXPECT_TRUE(clicks->CheckInclusion(enemy));
        EXPECT_TRUE(clicks->CheckInclusion(monster));
    }
    enemy->SetIsHideBush(true);
    EXPECT_FALSE(clicks->CheckInclusion(enemy));
    monster->ChangeAliveState(false);
    EXPECT_FALSE(clicks->CheckInclusion(monster));
    // The enemy is still hidden in the bush here, so the seller's bit is shown to outweigh that.
    enemy->typeCode |= ZKGameDataDefine::ENTITYTYPE_HEROITEM_SELLER;
    EXPECT_TRUE(clicks->CheckInclusion(enemy)) << "sellers always";
}

TEST_F(TouchTest, WithThePadOnlyUnitsAreTapped) {
    // This sits in a singleton and outlasts the test; TouchedField's constructor switches it off
    // again for the next one.
    DeviceOptions::Singleton()->virtualPad = true;
    ZKClickLandAndMove::SetPriorityTouchActive(true);
    Tap(place);
    EXPECT_FALSE(WasSent());
    ZKUnitEntity* enemy = Minion(GameTerms::Red, place);
    Tap(enemy->position + Vector3{0, 0.5f, 0});
    EXPECT_EQ(world.Target, enemy);
}

TEST_F(TouchTest, TargetsThatCannotBeSeenAreLetGo) {
    ZKUnitEntity* enemy = Minion(GameTerms::Red, place);
    world.Target = enemy;
    // Shows first that a visible target is kept, so the loss further down can only come from the
    // hiding.
    Frames(2);
    EXPECT_EQ(world.Target, enemy);
    enemy->SetIsHideBush(true);
    Frames(2);
    EXPECT_EQ(world.Target, nullptr);

    world.Target = world.TargetNext = enemy;
    hero->ChangeAliveState(false);
    Frames(2);
    EXPECT_EQ(world.TargetNext, nullptr) << "the dead aim at nobody";
}

TEST_F(TouchTest, TheNextTargetHasAMark) {
    clicks->targetSelectedMark = Object::Make("Mark");
    ZKUnitEntity* enemy = Minion(GameTerms::Red, place);
    enemy->indicatorScale = 2;
    world.TargetNext = enemy;
    Frames(2);
    EXPECT_EQ(clicks->targetSelectedMark->Parent(), enemy->object);
    // The mark is ten times the unit's indicatorScale in width and height: 2 gives 20 by 20, with
    // the depth left at 1.
    EXPECT_TRUE(clicks->targetSelectedMark->LocalScale() == Vector3(20, 20, 1));
    world.TargetNext = nullptr;
    Frames(2);
    // The mark is not destroyed without a target but parked at a fixed place, ready for the next
    // one.
    EXPECT_TRUE(clicks->targetSelectedMark->Position() == ZKClickLandAndMove::OUT_OF_VIEW);
}
