#pragma once

#include <functional>

#include "ai/ZKUnitBaseAI.h"
#include "engine/Math.h"

/// Carries out what the champion's player commands. The latest command before a step wins.
class ZKPlayerControlAI : public ZKUnitBaseAI {
public:
    void MoveCommand(float, float, float) {}
    void ChaseTargetCommand(ZKUnitEntity*) {}
    void TownPortalCommand() {}

    // Orders of skills: come into range, then call back.
    using OnSkillRange = std::function<void()>;
    void PushCurrentCommand() {}  // goes on with it afterwards
    void SkillAreaCommand(engine::Vector3, float, OnSkillRange) {}
    void SkillChaseCommand(ZKUnitEntity*, float, OnSkillRange) {}
};
