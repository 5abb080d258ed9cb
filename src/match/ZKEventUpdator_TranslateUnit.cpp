/*
 * Moves a unit at one agreed point of the simulation instead of at once. Initialize stores the
 * unit, place and turn, and Process lets steps go by until step 0 of that turn, then moves the
 * unit and ends.
 */
#include "match/ZKEventUpdator_TranslateUnit.h"

#include <limits>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "data/ZKDebugTracer.h"
#include "engine/base/Log.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void ZKEventUpdator_TranslateUnit::Initialize(const Parameters& parameters) {
    // The turn number ends this process, so no time limit is set.
    duration = std::numeric_limits<float>::infinity();
    currElapsedTime = 0;
    const auto values = Read<ZKUnitEntity*, engine::Vector3, int>(parameters);
    if (!values || !std::get<0>(*values)) return engine::Log::Debug("To move a unit takes it, a place and a turn");
    std::tie(target, coord, operateTurn) = *values;
    Activate();
    if (operateTurn < ZKFixedUpdator::Singleton()->CurrentTurn())
        ZKDebugTracer::Trace("\nTranslate : {0} turn {1} has passed", target->object->name, operateTurn);
}

void ZKEventUpdator_TranslateUnit::Process() {
    UpdateTime();
    const ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    if (!ValidUpdate() || updator->CurrentTurn() != operateTurn || updator->CurrentStep() != 0) return;
    // The agent's automatic movement is dealt with before the position changes. A unit without an
    // AI is simply placed.
    if (ZKUnitBaseAI* agent = target->AI() ? target->AI()->UnitAI() : nullptr) agent->AutoMovingStopInit();
    target->SetPosWithRenderer(coord);
    Deactivate();
    ZKDebugTracer::Trace("\nTranslate : {0} {1}, {2}, {3}", target->object->name, coord.x, coord.y, coord.z);
}
