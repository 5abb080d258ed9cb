#pragma once

#include "engine/scene/Object.h"

class ZKUnitEntity;

/// Attacks the best target, for as long as it is held; or looks for the next one.
class UIButtonAttack : public engine::Component {
public:
    enum Type { Attack, ChangeTarget };

    void FirstFrame() override;
    void Frame() override;
    void Hidden() override { isPressed = false; }
    void OnPress();
    void OnRelease() { isPressed = false; }
    void OnClick();
    void SetLock(bool setlock);  // also on the portraits of opponents

    Type type = Attack;                      // from the layout
    engine::Ref<engine::Object> lockSprite;  // from the layout
    bool isLock = false;

private:
    void GoOnAttacking();
    bool isPressed = false, isHeld = false;
    float heldTime = 0;   // seconds
    int orderTurn = -10;  // of the latest order that holding has given
};

void RegisterUIButtonAttack();
