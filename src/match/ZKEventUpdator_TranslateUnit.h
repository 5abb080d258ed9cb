#pragma once

#include "data/ZKUtility.h"
#include "match/ZKEventUpdatorBase.h"

/// Puts a unit somewhere else at the start of a turn. Parameters: the unit, the place, and the turn's number.
class ZKEventUpdator_TranslateUnit : public ZKEventUpdatorBase {
public:
    ZKEventUpdator_TranslateUnit() : ZKEventUpdatorBase(Type::TranslateUnit) {}

    void Initialize(const Parameters& parameters) override;
    void Process() override;

    ZKUnitEntity* target = nullptr;
    engine::Vector3 coord = ZKUtility::INVALID_VECTOR3;
    int operateTurn = -1;
};
