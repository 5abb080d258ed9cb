#pragma once

#include <functional>

#include "engine/base/Ref.h"
#include "hud/input/ZKTouchEventHandler.h"

class ZKUnitEntity;

/// Which unit the player has picked.
class ZKObjectTouchHandler : public ZKTouchEventHandler {
public:
    using IsClickable = std::function<bool(ZKUnitEntity*)>;

    ZKObjectTouchHandler() { type = Type::ObjectHandler; }

    bool Initialize() override;
    void Update() override;
    void EventScreenTouchUp(engine::Vector2 position, const engine::Ray& ray, bool tapped) override;

    void CheckEventAsUsed() { isHit = false; }  // the pick has been taken
    void SetCriteriaDelegate(IsClickable criterion) { delegateObject = std::move(criterion); }

    bool isHit = false;                             // a unit was picked in this frame, and nobody has taken it
    engine::Ref<ZKUnitEntity> currentSelectedUnit;  // at the last release; may be none
    IsClickable delegateObject;                     // which units can be picked; none: all

private:
    bool IsPickable(ZKUnitEntity* unit) const;
    ZKUnitEntity* FindUnit(const engine::Ray& ray) const;
    ZKUnitEntity* FindUnitBeside(const engine::Ray& ray) const;
};
