/*
 * Checks how the battle camera answers a dragging finger, commands from other code and the mouse
 * wheel, and how a shaker moves the object it sits on. Touches are fed in as window pixels, and
 * the result is read from the camera rig's position and its state. Dragging, following and forced
 * moves compete for the same rig, so several tests are about which of them wins and what state is
 * left afterwards.
 */
#include <gtest/gtest.h>

#include "hud/TouchedField.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCameraShaker.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"

using engine::Object;
using engine::Vector2;
using engine::Vector3;
using State = ZKCameraManager::State;

namespace {

// The middle is that of a window of 1280 by 720, so tests that resize the window must scale it.
struct CameraTest : testing::Test, TouchedField {
    const Vector2 middle{640, 360};

    // A complete touch with a single move, so nothing of it is left for the next drag.
    void DragBy(Vector2 way) {
        Down(middle);
        Move(middle + way);
        Up();
    }
    Vector3 Place() const { return camera->object->Position(); }
    // The eye hangs below the rig, so the length of its local position is the zoom, wherever the
    // rig stands.
    float EyeDistance() const { return camera->attachedCamera->object->LocalPosition().Length(); }
};

}  // namespace

// The windows are 1280 by 720 and 640 by 360, and the finger's way shrinks with them, from (50,
// -40) to (25, -20). The camera must go equally far in both, against the finger, so that the
// ground seems to stick to it.
TEST_F(CameraTest, TheGroundGoesWithTheFingerAlikeInEveryWindow) {
    Vector3 before;
    for (const int height : {720, 360}) {
        app.SetSize(height * 16 / 9, height);
        // The first pass has moved the camera, and the places are compared as distances from the
        // origin.
        camera->object->SetPosition({});
        const auto scale = static_cast<float>(height) / 720;
        Down(middle * scale);
        Move((middle + Vector2{50, -40}) * scale);
        EXPECT_LT(Place().x, -1);
        EXPECT_GT(Place().z, 1);
        // In the first pass the place is compared with itself; the check below counts in the
        // second.
        if (height == 720) before = Place();
        EXPECT_NEAR(engine::Distance(Place(), before), 0, 0.01f);
        Up();
    }
}

TEST_F(CameraTest, AimingHoldsIt) {
    ZKClickLandAndMove::SetPriorityTouchActive(false);
    DragBy({100, 0});
    EXPECT_TRUE(Place() == Vector3());
    // The same drag must work once the flag is back, or the first half would also pass with
    // dragging broken altogether.
    ZKClickLandAndMove::SetPriorityTouchActive(true);
    DragBy({100, 0});
    EXPECT_FALSE(Place() == Vector3());
}

TEST_F(CameraTest, AQuickDragEndsFollowingWhereThereIsAPad) {
    struct Case {
        bool hasPad, steers;
        float pixels;
        State after;
    };
    // With an idle pad, 20 pixels still keep the camera on its target and 20.5 release it. A pad
    // being steered, or no pad at all, keeps it following even at 90.
    const Case cases[] = {
        {true, false, 20, State::FollowTarget},
        {true, false, 20.5f, State::MoveWithDragging},
        {true, true, 90, State::FollowTarget},
        {false, false, 90, State::FollowTarget},
    };
    auto* scene = ZKScene_GamePlay::Singleton();
    scene->inputEvent = std::make_shared<ZKInputEvent_GamePlay>(scene);
    auto* pad = Object::Make("Pad")->Add<UIJoystick>();
    hero->SetPosWithRenderer({7, 0, 3});
    for (const Case& each : cases) {
        scene->inputEvent->VirtualPad = each.hasPad ? pad : nullptr;
        pad->isDrag = each.steers;
        // The second case leaves the camera in another state and place, so each case starts again
        // on the hero.
        ZKCameraManager::SetCameraType(State::FollowTarget);
        ZKCameraManager::ViewCameraToTargetCharacter();
        EXPECT_TRUE(Place() == Vector3(7, 0, 3));
        Down(middle);
        Move(middle + Vector2{0, each.pixels});
        EXPECT_EQ(camera->CurrentState(), each.after) << each.pixels;
        Up();
    }
}

TEST_F(CameraTest, AForcedMoveEndsOnItsGoal) {
    // Turned a quarter, so that a move made along the rig's own axes instead of the world's would
    // miss the straight line checked below.
    camera->object->SetEuler({0, 90, 0});
    const Vector3 goal{10, 0, -5};
    // A speed of zero is refused. A goal just 0.1 away is accepted, but starts no forced move.
    EXPECT_FALSE(ZKCameraManager::SetCameraToPositionByVelocity(Place(), goal, 0, State::DoNothing));
    EXPECT_TRUE(ZKCameraManager::SetCameraToPositionByVelocity(Place(), {0.1f, 0, 0}, 60, State::DoNothing));
    EXPECT_EQ(camera->CurrentState(), State::MoveWithDragging);

    // The goal is about 11.2 away: the move is still under way after five frames and over after
    // fifteen, when the state passed last takes effect. The goal's z is minus half its x, and so
    // is that of the points on the way.
    ZKCameraManager::SetCameraToPositionByVelocity(Place(), goal, 60, State::DoNothing);
    Frames(5);
    EXPECT_EQ(camera->CurrentState(), State::OnForcedMove);
    EXPECT_NEAR(Place().z, Place().x / -2, 0.001f) << "straight there";
    Frames(10);
    EXPECT_EQ(camera->CurrentState(), State::DoNothing);
    EXPECT_TRUE(Place() == goal);

    // Ten times slower than before, so two frames leave the move unfinished and SetCameraType has
    // something to interrupt.
    ZKCameraManager::SetCameraToPositionByVelocity(Place(), {}, 6, State::DoNothing);
    Frames(2);
    ZKCameraManager::SetCameraType(State::FollowTarget);
    Frames(2);
    EXPECT_EQ(camera->CurrentState(), State::FollowTarget) << "whoever wants the camera ends the move";
    EXPECT_TRUE(Place() == hero->position);
}

TEST_F(CameraTest, TheWheelZoomsBetweenTwoDistances) {
    EXPECT_FLOAT_EQ(EyeDistance(), 22) << "at first all the way out";
    // Feeds the wheel anew before each frame, so the frames are also the number of turns.
    const auto turn = [](float notches, int frames) {
        for (; frames > 0; --frames) {
            engine::Input::FeedWheel(notches);
            Frames();
        }
    };
    // Four notches bring the eye 1 nearer, a quarter each. At that rate the whole range from 22 to
    // 14 takes 32, so 100 run well into either limit.
    turn(1, 4);
    EXPECT_NEAR(EyeDistance(), 21, 0.001f);
    turn(1, 100);
    EXPECT_FLOAT_EQ(EyeDistance(), 14);
    turn(-1, 100);
    EXPECT_FLOAT_EQ(EyeDistance(), 22);
}

TEST_F(CameraTest, AShakeStaysNearItsPlaceAndEnds) {
    const Vector3 home{3, 2, 1};
    Object* shaken = Object::Make("Eye");
    shaken->SetPosition(home);
    auto* shaker = shaken->Add<ZKCameraShaker>();
    shaker->CameraShake(0.3f, 0.5f);
    Frames(10);
    const Vector3 shaking = shaken->Position();
    EXPECT_FALSE(shaking == home);
    EXPECT_LE(engine::Distance(shaking, home), 0.5f);
    Frames(10);
    // The end is shown by rest: the place after twenty frames is still the same after twenty-five.
    // Whether that is exactly home is not asked.
    const Vector3 last = shaken->Position();
    Frames(5);
    EXPECT_TRUE(shaken->Position() == last);
}
