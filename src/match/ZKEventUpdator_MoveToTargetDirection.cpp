/*
 * Sets up a timed movement for a group of units. Initialize reads speed and duration, and
 * InitializeMoveEntities then stores one velocity per unit found. The velocity is computed once,
 * with the speed held at that moment, so Initialize has to come first.
 */
#include "match/ZKEventUpdator_MoveToTargetDirection.h"

#include "sim/ZKUnitEntity.h"

void ZKEventUpdator_MoveToTargetDirection::Initialize(const Parameters& parameters) {
    currElapsedTime = 0;
    constexpr size_t speed = 2, time = 3;
    // At least four parameters are needed. Too few, or one of another type than float, means
    // Activate is not called.
    if (parameters.size() <= time) return;
    const float* moveSpeedValue = std::get_if<float>(&parameters[speed]);
    const float* durationValue = std::get_if<float>(&parameters[time]);
    if (!moveSpeedValue || !durationValue) return;
    moveSpeed = *moveSpeedValue;
    duration = *durationValue;
    Activate();
}

void ZKEventUpdator_MoveToTargetDirection::Process() {
    UpdateTime();
    ValidUpdate();
}

void ZKEventUpdator_MoveToTargetDirection::InitializeMoveEntities(ZKUnitEntity* source,
                                                                  ZKGameDataDefine::TargetType targetType,
                                                                  int direction8) {
    owner = source;
    contMoveInfo.clear();
    for (ZKUnitEntity* unit : source->FindTargetEntity(targetType))
        contMoveInfo.push_back({unit, unit->GetLookAtToTargetDirection(direction8) * moveSpeed});
}
