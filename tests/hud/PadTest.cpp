/*
 * Checks the virtual pad from both ends: how fingers and keys set the stick's position, and how
 * the gameplay input turns that position into commands for the hero. The fixture joins an open
 * battle screen, the pad and the input, and sets the hero under the player's control. The first
 * tests feed touches or keys and read the pad after a frame. The later ones write the position or
 * press keys and call the input directly, so no running match has to carry the command.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "data/DeviceOptions.h"
#include "engine/base/Text.h"
#include "hud/BattleScreen.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "map/ZKComponent_Pathfinder.h"

using engine::Input;
using engine::Key;
using engine::Vector2;

namespace {

// The battle screen is a base and so is built before the members, which is why the pad can be
// opened and the input can take the scene right here. The agent has to wait for the constructor's
// body, where the hero is first given the player's kind of AI.
struct PadTest : testing::Test, BattleScreen {
    UIJoystick* pad = Open<UIJoystick>("VirtualPad");
    ZKInputEvent_GamePlay input{scene};
    ZKPlayerControlAI* agent;

    PadTest() {
        DeviceOptions::Singleton()->virtualPad = true;
        hero->AI()->SetAIType(ZKComponent_AI::AIType::Player);
        agent = hero->AI()->PlayerControlAI();
        input.VirtualPad = pad;
    }
    /// Where the champion was sent in this step; none when it got no command.
    std::string Step() {
        // Clearing the command first means that a Move found afterwards was given in this very
        // step and is no leftover.
        agent->newCommand = ZKPlayerControlAI::Command::Invalid;
        input.FixedStep();
        if (agent->newCommand != ZKPlayerControlAI::Command::Move) return "";
        // The command holds a place on the map, not a way. Less the hero's own position, a stick
        // pushed fully to the right reads "3.0,0.0", a goal three units beside him.
        const engine::Vector3 way = agent->commandDesValue - hero->position;
        return engine::Format("{0:F1},{1:F1}", way.x, way.z);
    }
    Vector2 Knob() const {
        const engine::Vector3 place = pad->joystickSprite->object->LocalPosition();
        return {place.x, place.y};
    }
};

}  // namespace

TEST_F(PadTest, SteersOnceTheThumbHasMoved) {
    screen.Down({0, 0});
    // Twelve pixels are still taken for a resting thumb, so the position stays zero although the
    // finger has moved.
    screen.Move({12, 0});
    screen.Frame();
    EXPECT_TRUE(pad->position == Vector2());

    // The finger is 50 from the middle, so the position is its direction at length one: 30/50 and
    // 40/50. The knob itself stays under the finger.
    screen.Move({30, 40});
    screen.Frame();
    EXPECT_TRUE(pad->position == Vector2(0.6f, 0.8f));
    EXPECT_NEAR(Knob().x, 30, 0.5f);

    // At 500 from the middle the direction is the same, but the knob is held back at 90, which is
    // about (54, 72). No frame runs here: the position has to be right as soon as the finger
    // moves.
    screen.Move({300, 400});
    EXPECT_TRUE(pad->position == Vector2(0.6f, 0.8f));
    EXPECT_NEAR(std::hypot(Knob().x, Knob().y), 90, 0.5f) << "three radii at most";

    screen.Up();
    EXPECT_TRUE(pad->position == Vector2());
    EXPECT_TRUE(Knob() == Vector2());
}

TEST_F(PadTest, APalmTakesItFromNoThumb) {
    constexpr int thumb = 1;
    screen.Down({-60, 0}, 0);
    screen.Down({0, 0}, thumb);
    screen.Move({50, 0}, thumb);
    screen.Frame();
    EXPECT_TRUE(pad->position == Vector2(1, 0)) << "it rested there before";
    screen.Down({-60, 40}, 2);
    // One palm came before the thumb and one after it. Lifting either must not reset the stick,
    // which belongs to the thumb until that goes up.
    for (const int palm : {0, 2})
        screen.Up(palm);
    EXPECT_TRUE(pad->position == Vector2(1, 0));
    screen.Up(thumb);
    EXPECT_TRUE(pad->position == Vector2());
}

TEST_F(PadTest, SwitchedOffItLetsGoOfItsFinger) {
    screen.Down({0, 0});
    screen.Move({50, 0});
    // The finger is never lifted, so switching off has to release it. Otherwise the old touch
    // would steer again once the pad is back.
    pad->SetActive(false);
    EXPECT_EQ(pad->touchId, UIJoystick::NoTouch);
    pad->SetActive(true);
    screen.Frame();
    EXPECT_TRUE(pad->position == Vector2());
}

TEST_F(PadTest, KeysDriveItFromItsPlaceWhateverTheSizeOfTheWindow) {
    for (const int height : {720, 360}) {
        // The windows are 1280 by 720 and 640 by 360. The knob is expected at the same 30 in both,
        // since it is measured in the layout's units and not in pixels.
        match.app.SetSize(height * 16 / 9, height);
        Input::FeedKey(Key::W, true);
        Input::FeedKey(Key::D, true);
        screen.Frame();
        // Two keys give a diagonal of length one, with 1/√2 on each axis, so it is no faster than
        // a single key.
        EXPECT_NEAR(pad->position.x, 0.7071f, 0.001f);
        EXPECT_NEAR(Knob().y, 30, 0.5f) << height;
        Input::FeedKey(Key::W, false);
        Input::FeedKey(Key::D, false);
        screen.Frame();
        EXPECT_TRUE(pad->position == Vector2());
    }
}

TEST_F(PadTest, OneMoveATurnAndAStopAtOnce) {
    auto& camera = *engine::Object::Make("Rig")->Add<ZKCameraManager>();
    camera.currentState = ZKCameraManager::State::MoveWithDragging;
    match.updator.currentTurn = 1;
    pad->position = {1, 0};
    EXPECT_EQ(Step(), "3.0,0.0");
    EXPECT_EQ(Step(), "") << "the same turn";
    EXPECT_EQ(camera.currentState, ZKCameraManager::State::FollowTarget);
    match.updator.currentTurn = 2;
    camera.followingTarget = match.Hero(GameTerms::Blue);
    EXPECT_EQ(Step(), "3.0,0.0");
    EXPECT_EQ(camera.followingTarget, hero) << "back from an ally";

    // The agent is set by hand to be walking. The turn is still 2 and has had its move, so this
    // shows that a stop doesn't wait for the next turn.
    agent->currentActiveCommand = ZKPlayerControlAI::Command::Move;
    agent->isMoving = true;
    hero->PathAISystem()->SetGoToDestination({5, 0, 0});
    pad->position = {};
    Step();
    EXPECT_FALSE(hero->PathAISystem()->IsGoToDestination());
    EXPECT_FALSE(input.isMoving);
}

TEST_F(PadTest, KeysReachPortraitsTargetsAndTheMenu) {
    auto& camera = *engine::Object::Make("Rig")->Add<ZKCameraManager>();
    engine::Object* portrait = engine::Instantiate("Base/UI/Prefabs/Battle/Portrait", screen.root->object);
    scene->uiEvent->PlayerInfo[0] = portrait->Get<UIButton_Player>();
    scene->uiEvent->battleUI = engine::Object::Make("BattleUI", screen.root->object);
    auto* options = Open<UIOptionPopup>("OptionPopup");
    scene->uiEvent->optionPopup = options;
    options->object->SetVisible(false);
    const auto press = [&](Key key) {
        Input::FeedKey(key, true);
        screen.Frame();
        input.UpdateUseSkillByKeyboard();
        screen.Frame();
        // Escape opens and closes the menu by turns, so a second count would shut it again within
        // the same press.
        input.UpdateUseSkillByKeyboard();  // still held: counts once
        Input::FeedKey(key, false);
        screen.Frame();
    };
    press(Key::Num1);
    EXPECT_EQ(camera.followingTarget, hero);
    EXPECT_EQ(UIButton_Player::GetFocus(), 0);
    portrait->SetVisible(false);
    press(Key::Num1);
    EXPECT_EQ(UIButton_Player::GetFocus(), 0) << "a hidden one has no key";

    ZKUnitEntity* enemy = match.Hero(GameTerms::Red, {3, 0, 0});
    press(Key::Tab);
    EXPECT_EQ(match.world.TargetNext, enemy);
    press(Key::Escape);
    EXPECT_TRUE(options->object->Visible());
    scene->myCharacter = nullptr;  // as in an arena battle whose first place is empty
    press(Key::Escape);
    EXPECT_FALSE(options->object->Visible());
}
