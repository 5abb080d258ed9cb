// How a skill's caster comes near enough to its target.

#include "ai/ZKPlayerControlAI.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;

void ZKSkillScriptBase::SkillPerfectlyPreparedWithPrimaryCheck() {
    if (!PrimaryConditionCheck()) return;
    ZKDebugTracer::Trace("\nCheck Ok!");
    SkillPerfectlyPrepared();
}

void ZKSkillScriptBase::FollowTargetUntilItsInDistance() {
    ZKPlayerControlAI* agent = Unit()->PlayerAgent();
    if (!agent) return;
    agent->PushCurrentCommand();
    agent->SkillChaseCommand(target, distance, [this] { FinishedRequest(); });
}

void ZKSkillScriptBase::GoToDestinationUntilItsInDistance() {
    constexpr float slack = 0.01f;
    if (engine::Distance(Unit()->Position(), areaPos) - slack <= distance) {
        StartSkillProcessing();
        return;
    }
    ZKPlayerControlAI* agent = Unit()->PlayerAgent();
    if (!agent) return;
    agent->PushCurrentCommand();
    agent->SkillAreaCommand(areaPos, distance, [this] { FinishedRequest(); });
}

void ZKSkillScriptBase::FinishedRequest() {
    if (PrimaryConditionCheck() && CustomConditionCheck()) StartSkillProcessing();
}

bool ZKSkillScriptBase::CheckTargetInDistance() const {
    return target && target->IsAlive() && ZKUtility::CheckTargetIsInRange(Unit(), target, distance);
}

bool ZKSkillScriptBase::CheckTargetIsStructure() const {
    return !target || !target->IsStructure();
}

bool ZKSkillScriptBase::CheckAreaInDistance() const {
    return (Unit()->Position() - areaPos).SqrLength() <= distance * distance;
}

// Trace --------------------------------------------------------------------------------------------------------------

std::string_view ZKSkillScriptBase::TargetEntityName() const {
    return target ? std::string_view(target->object->name) : "EmptyTarget";
}

static std::string Written(Vector3 v) {
    return ZKUtility::IsInfinity(v) ? "(Invalid, Invalid, Invalid)" : engine::Format("({0}, {1}, {2})", v.x, v.y, v.z);
}
std::string ZKSkillScriptBase::TargetGroundCoordString() const {
    return Written(areaPos);
}
std::string ZKSkillScriptBase::TargetDirectionString() const {
    return Written(dir);
}
