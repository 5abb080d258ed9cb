// How the player aims a skill: it asks for its target, and gives the order once it has one.

#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "hud/battle/BattleButton.h"
#include "hud/input/PlayerOrder.h"
#include "hud/input/ZKSkillUIManager.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;
using Shape = ZKSkillUIManager::TypeOfUI;

static void GiveOrder(const ZKSkillScriptBase& skill, ZKTurnEventDefine::TurnEvent code, ZKUnitEntity* target = nullptr,
                      Vector3 destination = {}, Vector3 direction = {}) {
    PlayerOrder order(*skill.Unit(), code, target);
    order.skill = static_cast<uint8_t>(skill.slot);
    order.destnation = destination;
    order.direction = direction;
    order.Give();
}

// Asking -------------------------------------------------------------------------------------------------------------

void ZKSkillScriptBase::InfoCollectingStage() {
    if (useType == SkillUseType::Self) JustUseSkillRightNow();
}

void ZKSkillScriptBase::JustUseSkillRightNow() {
    if (isEnable) GiveOrder(*this, ZKTurnEventDefine::UseSkillOnSelf);
}

/// The world's target when the player wants no aiming; clears the wish.
bool ZKSkillScriptBase::TakeDirectTarget(ZKUnitEntity*& unit) {
    if (!std::exchange(isDirect, false)) return false;
    unit = ZKGameWorld::Singleton()->Target;
    return true;
}

ZKSkillUIBase* ZKSkillScriptBase::OpenAiming(int shape) {
    isSkillUIOnCollectingStage = true;
    skillUI = ZKSkillUIManager::GetSkillUI(static_cast<Shape>(shape));
    return skillUI;
}

void ZKSkillScriptBase::SingleUnitInfoCollect() {
    ZKUnitEntity* unit = nullptr;
    if (TakeDirectTarget(unit)) {
        if (unit && !unit->IsAlive()) unit = ZKGameWorld::Singleton()->Target = nullptr;
        return GotUnit(unit);
    }
    if (ZKSkillUIBase* aim = OpenAiming(static_cast<int>(Shape::GlobalUnitSelect)))
        aim->GetUnitForSkill(
            Unit(), [this](ZKUnitEntity* chosen) { GotUnit(chosen); }, distance);
}

void ZKSkillScriptBase::AreaInfoCollect(bool blockCheck) {
    ZKUnitEntity* unit = nullptr;
    if (TakeDirectTarget(unit)) {
        if (!unit) return;
        const Vector3 own = OnGround(Unit()->Position()), there = OnGround(unit->Position());
        // Whose edge is in reach is hit from there; nobody comes nearer while the pad is held.
        if (ZKTouchMaster::IsPadHeld()) return GotArea(engine::MoveTowards(own, there, distance), false);
        return IsInReach(there) || unit->IsStructure() ? GotArea(there, false) : GotUnit(unit);
    }
    if (ZKSkillUIBase* aim = OpenAiming(static_cast<int>(Shape::GlobalArea)))
        aim->GetAreaForSkill(
            Unit(), [this](Vector3 point, bool cancelled) { GotArea(point, cancelled); }, distance, areaRad,
            blockCheck);
}

bool ZKSkillScriptBase::UseDirectDirection() {
    ZKUnitEntity* unit = nullptr;
    if (!TakeDirectTarget(unit)) return false;
    if (unit) GotDirection(DirectionTo(*unit));
    return true;
}

void ZKSkillScriptBase::DirectionInfoCollect() {
    if (UseDirectDirection()) return;
    if (ZKSkillUIBase* aim = OpenAiming(static_cast<int>(Shape::GlobalDirection)))
        aim->GetDirectionForSkill(
            Unit(), [this](Vector3 way) { GotDirection(way); }, arrowDistVal);
}

void ZKSkillScriptBase::FanShapedDirectionInfoCollect() {
    if (UseDirectDirection()) return;
    if (ZKSkillUIBase* aim = OpenAiming(static_cast<int>(Shape::FanShaped)))
        aim->GetFanShapedDirectionForSkill(
            Unit(), [this](Vector3 way) { GotDirection(way); }, distance);
}

void ZKSkillScriptBase::QuadrangleDirectionInfoCollect() {
    if (UseDirectDirection()) return;
    if (ZKSkillUIBase* aim = OpenAiming(static_cast<int>(Shape::Quadrangle)))
        aim->GetQuadrangleDirectionForSkill(
            Unit(), [this](Vector3 way) { GotDirection(way); }, distance);
}

void ZKSkillScriptBase::EndAiming() {
    if (skillUI) skillUI->EndGettingData();
}

// Answers ------------------------------------------------------------------------------------------------------------

/// The skill's own button says it. While the pad is held, a unit out of reach is no target: the pad's next move would
/// end any approach.
void ZKSkillScriptBase::SayNoTarget() const {
    if (engine::Object* button = BattleButton::OfSkill(slot)) BattleButton::ShowNoTarget(button);
}

/// A champion who is held up uses the skill afterwards, if he still can. The conditions are those of the new target,
/// which is set only when the order comes back.
bool ZKSkillScriptBase::MayBeOrdered(ZKUnitEntity* unit) {
    ZKUnitEntity* before = std::exchange(target, unit);
    const bool passes = parent->IsHeldUp() || PrimaryConditionCheck();
    target = before;
    return passes;
}

void ZKSkillScriptBase::GotUnit(ZKUnitEntity* unit) {
    isSkillUIOnCollectingStage = false;
    const bool isInReach = !ZKTouchMaster::IsPadHeld() || ZKUtility::CheckTargetIsInRange(Unit(), unit, distance);
    if (!unit || unit->IsStructure() || !isInReach) return SayNoTarget();
    if (!unit->IsAlive() || isSkillProcessing || !MayBeOrdered(unit)) return;
    if (currentSkillLevel == 0 && !isDefaultSkill) return engine::Log::Debug("Its Level 0. Cannot use Skill");
    GiveOrder(*this, ZKTurnEventDefine::UseSkillOnTarget, unit);
}

void ZKSkillScriptBase::GotArea(Vector3 point, bool cancelled) {
    isSkillUIOnCollectingStage = false;
    if (cancelled || isSkillProcessing || !MayBeOrdered()) return;
    if (ZKTouchMaster::IsPadHeld() && !PullIntoReach(point)) return SayNoTarget();
    GiveOrder(*this, ZKTurnEventDefine::UseSkillOnGround, nullptr, point);
}

void ZKSkillScriptBase::GotDirection(Vector3 way) {
    isSkillUIOnCollectingStage = false;
    if (isSkillProcessing || !MayBeOrdered()) return;
    GiveOrder(*this, ZKTurnEventDefine::UseSkillToDirection, nullptr, {}, way);
}
