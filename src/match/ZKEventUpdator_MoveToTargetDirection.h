#pragma once

#include "data/ZKGameDataDefine.h"
#include "match/ZKEventUpdatorBase.h"

class ZKEntityObject;

/// Knows which units are to move where for a while. Parameters: two that are not read, the speed, and how long in
/// seconds.
class ZKEventUpdator_MoveToTargetDirection : public ZKEventUpdatorBase {
public:
    struct MoveInfo {
        ZKUnitEntity* target = nullptr;
        engine::Vector3 moveDirection;  // a second's way
    };

    ZKEventUpdator_MoveToTargetDirection() : ZKEventUpdatorBase(Type::MoveToTargetDirection) {}

    void Initialize(const Parameters& parameters) override;
    void Process() override;
    /// Takes the targets that a unit finds, each with its own look into one of eight directions.
    void InitializeMoveEntities(ZKUnitEntity* source, ZKGameDataDefine::TargetType targetType, int direction8);

    ZKEntityObject* owner = nullptr;
    std::vector<MoveInfo> contMoveInfo;
    float moveSpeed = 0;
};
