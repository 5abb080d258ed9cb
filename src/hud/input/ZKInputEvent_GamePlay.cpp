/*
 * Feeds the on-screen pad and the keyboard into the match. Process repeats Initialize until the
 * scene and its UI exist. FixedStep turns the pad into move orders, paced by lastSendTurn and
 * isMoving, and then advances the keyboard's direction and state, which send no order here.
 * UpdateUseSkillByKeyboard handles single key presses for going back, skills, portraits and
 * changing the target.
 */
#include "hud/input/ZKInputEvent_GamePlay.h"

#include "account/MyInfo.h"
#include "ai/ZKPlayerControlAI.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Log.h"
#include "engine/system/Input.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/UIButtonSkill.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/PlayerOrder.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCameraManager.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "ui/ScreenParts.h"

using engine::Input;
using engine::Key;
using engine::Log;
using engine::Vector3;

namespace {

ZKUtility::Direction8 DirectionOf(float horizontal, float vertical) {
    using enum ZKUtility::Direction8;
    static constexpr ZKUtility::Direction8 directions[3][3] = {
        {BackwardLeft, Backward, BackwardRight}, {Left, Invalid, Right}, {ForwardLeft, Forward, ForwardRight}};
    // Maps negative to 0, nearly zero to 1 and positive to 2. Horizontal 1 with vertical -1
    // therefore reads directions[0][2], BackwardRight, and two centred axes give Invalid.
    const auto sign = [](float value) { return ZKUtility::EqualEpsilon(value, 0.0f) ? 1 : value > 0 ? 2 : 0; };
    return directions[sign(vertical)][sign(horizontal)];
}

}  // namespace

ZKInputEvent_GamePlay::ZKInputEvent_GamePlay(ZKScene_GamePlay* ownerScene) : ownerScene(ownerScene) {}

UIJoystick* ZKInputEvent_GamePlay::JoyStick() const {
    return VirtualPad;
}

bool ZKInputEvent_GamePlay::Initialize() {
    if (!ownerScene) {
        Log::Debug("There is no ownerScene");
        return false;
    }
    if (!ownerScene->uiEvent) {
        Log::Debug("There is no uiEvent");
        return false;
    }
    // Set before the exit for the arena, where pad and pointer aren't looked up but Process must
    // still stop trying. A pad that isn't found is no failure either.
    initialized = true;
    if (GameTerms::Current()->mode == GameTerms::Mode::Arena) return true;

    VirtualPad = FindPart<UIJoystick>(ownerScene->object_UIScreenSpace, "BattleUI/VirtualPad");
    if (VirtualPad && !MyInfo::Singleton()->VirtualPad()) VirtualPad->SetActive(false);
    pointer = ownerScene->object->Find("Prefabs/DirPointer");
    return true;
}

void ZKInputEvent_GamePlay::Process() {
    if (!initialized) Initialize();
}

void ZKInputEvent_GamePlay::FixedStep() {
    if (!ownerScene) return;
    if (const ZKFixedUpdator* updator = ownerScene->FixedUpdator()) UpdateMoveByKeypad(*updator);
    UpdateMoveByKeyboard();
}

/// At most one command a turn while the pad is held; letting go stops the champion at once.
void ZKInputEvent_GamePlay::UpdateMoveByKeypad(const ZKFixedUpdator& updator) {
    const ZKUnitEntity* hero = ownerScene->myCharacter;
    if (!hero || hero->IsDead() || ZKGlobalData::Singleton()->isRejoining || !VirtualPad) return;
    if (GameTerms::Current()->mode == GameTerms::Mode::Arena) return;

    // Starts from where the champion stands, so the order sent on letting go leads to his own
    // place.
    Vector3 destination = hero->position;
    if (const engine::Vector2 way = VirtualPad->position; way.x != 0 || way.y != 0) {
        isMoving = true;
        // The pad's y becomes the world's z. With a way of (0.6, 0.8) and a speed of 5 the
        // destination lies 3 further in x and 4 in z.
        destination += Vector3{way.x, 0, way.y} * hero->MoveSpeed();
        const auto* camera = ZKCameraManager::Singleton();
        const bool isAway = camera && camera->currentState == ZKCameraManager::State::MoveWithDragging;
        const bool isWithAnother = camera && camera->currentState == ZKCameraManager::State::FollowTarget &&
                                   camera->followingTarget != ownerScene->myCharacter;
        if (isAway || isWithAnother) ZKCameraManager::GlideTo(ownerScene->myCharacter);
        // With both turns at 7 nothing is sent; the next order goes out at 8. Letting go skips
        // this check, so the stop isn't held up by a move already sent this turn.
        if (lastSendTurn >= updator.currentTurn) return;
    } else {
        // Only the first step after letting go sends an order. Otherwise a pad at rest would
        // switch AutoTarget off and order the champion to his own place at every step.
        if (!isMoving) return;
        isMoving = false;
    }
    lastSendTurn = updator.currentTurn;
    if (auto* world = ZKGameWorld::Singleton()) world->AutoTarget = false;
    PlayerOrder::Move(*hero, destination, !isMoving);
}

void ZKInputEvent_GamePlay::UpdateMoveByKeyboard() {
    const float horizontal = Input::Axis("Horizontal"), vertical = Input::Axis("Vertical");
    currDirection = DirectionOf(horizontal, vertical);
    if (!ownerScene->myCharacter) return;

    using enum InputMoveState;
    // Start and Arrive last one step each: a held key runs through Stop, Start, Update and, once
    // released, Arrive and Stop. A key released during Start still passes through Update.
    const bool held = horizontal != 0 || vertical != 0;
    switch (inputMoveStatus) {
        case Start:
            inputMoveStatus = Update;
            break;
        case Update:
            if (!held) inputMoveStatus = Arrive;
            break;
        case Arrive:
            inputMoveStatus = Stop;
            break;
        case Stop:
            if (held) inputMoveStatus = Start;
            break;
    }
}

void ZKInputEvent_GamePlay::UpdateUseSkillByKeyboard() {
    // Comes before the check for a champion, so going back works without one.
    if (ownerScene && ownerScene->uiEvent && Input::Down(Key::Escape)) ownerScene->uiEvent->OnClickBack();
    const ZKUnitEntity* hero = ownerScene ? ownerScene->myCharacter : nullptr;
    ZKGameWorld* world = ZKGameWorld::Singleton();
    // A champion implies an ownerScene, which is why the code below uses it untested.
    if (!hero || !hero->Skill() || !world) return;

    if (!MyInfo::Singleton()->VirtualPad()) {
        constexpr Key skillKeys[] = {Key::Q, Key::W, Key::E, Key::R};
        for (int slot = 1; slot <= 4; ++slot) {
            // Slots count from 1 and keys from 0, so Q belongs to slot 1. The button is looked up
            // only when its key goes down, and a missing one is skipped.
            const engine::Object* place = Input::Down(skillKeys[slot - 1]) ? BattleButton::OfSkill(slot) : nullptr;
            if (auto* button = place ? place->Get<UIButtonSkill>() : nullptr) button->Tap();
        }
    }
    if (ZKUIEvent_GamePlay* screen = ownerScene->uiEvent.get()) {
        constexpr Key portraitKeys[] = {Key::Num1, Key::Num2, Key::Num3};
        for (size_t i = 0; i < 3; ++i)
            if (UIButton_Player* portrait = screen->PlayerInfo[i];
                portrait && portrait->object->Shown() && Input::Down(portraitKeys[i]))
                portrait->OnClick();
    }
    // Outside the pad condition above, so it works for pad players too.
    if (Input::Down(Key::Tab)) world->ChangeTarget();
}
