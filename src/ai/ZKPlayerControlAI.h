#pragma once

#include "ai/ZKUnitBaseAI.h"
#include "engine/Math.h"

/// Carries out what the champion's player commands. The latest command before a step wins.
class ZKPlayerControlAI : public ZKUnitBaseAI {
public:
    void MoveCommand(float, float, float) {}
    void ChaseTargetCommand(ZKUnitEntity*) {}
    void TownPortalCommand() {}
};
