#pragma once

#include "data/ZKUtility.h"
#include "engine/base/Ref.h"

class UIJoystick;
class ZKFixedUpdator;
class ZKScene_GamePlay;

/// The local player's controls other than touches on the battlefield: virtual pad and keyboard.
class ZKInputEvent_GamePlay {
public:
    enum class InputMoveState { Start, Update, Arrive, Stop };

    explicit ZKInputEvent_GamePlay(ZKScene_GamePlay* ownerScene);

    bool Initialize();                // finds pad and pointer; false while the battle screen is missing
    void Process();                   // every frame
    void FixedStep();                 // every step, before the world's
    void UpdateUseSkillByKeyboard();  // every frame
    /// Online a target may have left a skill's reach when the order comes back. The pad keeps silent for a turn: its
    /// next way would call off the few steps that are missing. The latest one leads on for longer.
    void LetSkillBegin() { ++lastSendTurn; }

    UIJoystick* JoyStick() const;  // null without a pad

    engine::Ref<UIJoystick> VirtualPad;
    bool isMoving = false;                // the pad was deflected at the last step
    int lastSendTurn = 0;                 // up to which the pad gives no more ways
    engine::Ref<engine::Object> pointer;  // shows a direction in the world
    engine::Ref<ZKScene_GamePlay> ownerScene;
    InputMoveState inputMoveStatus = InputMoveState::Stop;  // of the keyboard
    ZKUtility::Direction8 currDirection = ZKUtility::Invalid;
    bool initialized = false;

private:
    void UpdateMoveByKeypad(const ZKFixedUpdator& updator);
    void UpdateMoveByKeyboard();
};
