#pragma once

#include "engine/scene/Object.h"

/// Attacks the best target, or looks for the next one.
class UIButtonAttack : public engine::Component {
public:
    enum Type { Attack, ChangeTarget };

    void FirstFrame() override;
    void Frame() override;
    void OnClick();
    void SetLock(bool setlock);  // also on the portraits of opponents

    Type type = Attack;  // from the layout
    engine::Ref<engine::Object> lockSprite;
    bool isLock = false;
};

void RegisterUIButtonAttack();
