#pragma once

#include "engine/Object.h"

/// The round shadow under a unit.
class ZKFakeShadow : public engine::Component {
public:
    void CreateShadow() {}
};
