// How a skill's caster comes near enough to its target.

#include <utility>

#include "ai/ZKPlayerControlAI.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;

bool ZKSkillScriptBase::LacksVictims() {
    return useType == SkillUseType::Self && !CustomConditionCheck();
}

/// A second skill that is tapped right behind the first one is meant for those whom the first is about to hit.
void ZKSkillScriptBase::SkillPerfectlyPreparedWithPrimaryCheck() {
    if (parent->IsHeldUp() || LacksVictims() || !PrimaryConditionCheck()) return parent->Postpone(*this);
    ZKDebugTracer::Trace("\nCheck Ok!");
    SkillPerfectlyPrepared();
}

void ZKSkillScriptBase::UseFromHere() {
    const bool isForArea = useType == SkillUseType::AreaSelecting;
    const bool isForUnit = useType == SkillUseType::SingleTargeted || (isForArea && target);
    const bool reaches = isForUnit ? CheckTargetInDistance() : !isForArea || PullIntoReach(areaPos);
    if (reaches) return SkillPerfectlyPreparedWithPrimaryCheck();
    if (Unit()->IsPlayer()) SayNoTarget();
}

/// For an agent that is about to come nearer. Skills that he was on his way for already follow this one.
std::function<void()> ZKSkillScriptBase::OnArrival(const ZKPlayerControlAI& agent) {
    std::vector<ZKSkillScriptBase*>& ordered = parent->onTheWay;
    if (!agent.IsForSkill(agent.LatestCommand())) ordered.clear();
    std::erase(ordered, this);
    ordered.push_back(this);
    return [this] {
        const std::vector<ZKSkillScriptBase*> skills = std::exchange(parent->onTheWay, {});
        FinishedRequest();
        for (ZKSkillScriptBase* skill : skills)
            if (skill != this) skill->SkillPerfectlyPreparedWithPrimaryCheck();
    };
}

/// A target in reach is no reason to chase: the next move of a held stick would call the skill off. One that the skill
/// before has felled is none at all.
void ZKSkillScriptBase::FollowTargetUntilItsInDistance() {
    ZKPlayerControlAI* agent = Unit()->PlayerAgent();
    if (!agent || !target || target->IsDead()) return;
    if (CheckTargetInDistance()) {
        FinishedRequest();
        return agent->FightOn(target);
    }
    agent->PushCurrentCommand();
    agent->SkillChaseCommand(target, distance, OnArrival(*agent));
}

/// An area that was tapped on a unit out of reach is for him, wherever he stands by then.
void ZKSkillScriptBase::GoToDestinationUntilItsInDistance() {
    if (target) return FollowTargetUntilItsInDistance();
    if (CheckAreaInDistance()) {
        StartSkillProcessing();
        return;
    }
    ZKPlayerControlAI* agent = Unit()->PlayerAgent();
    if (!agent) return;
    agent->PushCurrentCommand();
    agent->SkillAreaCommand(areaPos, distance, OnArrival(*agent));
}

void ZKSkillScriptBase::FinishedRequest() {
    if (parent->IsHeldUp() || !PrimaryConditionCheck()) return parent->Postpone(*this);
    if (target && !CheckTargetInDistance()) return;
    if (target) areaPos = engine::MoveTowards(OnGround(Unit()->Position()), OnGround(target->Position()), distance);
    if (CustomConditionCheck()) StartSkillProcessing();
}

bool ZKSkillScriptBase::CheckTargetInDistance() const {
    const float reach = isDefaultSkill ? Unit()->AttackRange() : distance;
    return target && target->IsAlive() && ZKUtility::CheckTargetIsInRange(Unit(), target, reach);
}

bool ZKSkillScriptBase::CheckTargetIsStructure() const {
    return !target || !target->IsStructure();
}

bool ZKSkillScriptBase::IsInReach(Vector3 point) const {
    constexpr float slack = 0.01f;  // for points on the very edge
    return engine::Distance(Unit()->Position(), point) - slack <= distance;
}

/// A point that the champion's own steps have put out of reach moves to the edge: the area covers it from there.
bool ZKSkillScriptBase::PullIntoReach(Vector3& point) const {
    if (IsInReach(point)) return true;
    const Vector3 edge = engine::MoveTowards(OnGround(Unit()->Position()), point, distance);
    if (engine::Distance(edge, point) > areaRad) return false;
    point = edge;
    return true;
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
