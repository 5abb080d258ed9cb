#pragma once

#include "engine/scene/Object.h"

class ZKUnitEntity;

/// The round shadow under a unit. It lies apart from the unit, so that it stays on the ground whatever the unit does.
class ZKFakeShadow : public engine::Component {
public:
    void CreateShadow();
    void Frame() override;
    void Hidden() override;
    void Destroyed() override;

    engine::Ref<engine::Object> shadow;
    ZKUnitEntity* unitEntity = nullptr;
};
