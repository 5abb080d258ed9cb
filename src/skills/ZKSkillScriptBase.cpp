/*
 * Takes a skill from its level data through the checks, the payment and the busy time of a use.
 * MayStart only asks; once it agrees, StartSkillProcessing starts the cool time, marks the unit
 * busy, takes the mana and tells the passive skill. From then on two clocks run apart: UpdateStep
 * counts down the cool time, while the coroutine KeepBusy holds isSkillProcessing. A sequence may
 * lower that flag early, and busyUse keeps an outdated coroutine from disturbing the next use.
 */
#include "skills/ZKSkillScriptBase.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffReduceSkillCoolTime.h"
#include "combat/buffs/BuffStun.h"
#include "data/ZKDebugTracer.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"

using engine::Vector3;

// Level 0 has no data, so the base version of OnChangeLevel changes nothing here; an override is
// called all the same.
bool ZKSkillScriptBase::Initialize() {
    OnChangeLevel(0);
    return true;
}

ZKUnitEntity* ZKSkillScriptBase::Unit() const {
    return parent->unitEntity;
}

// With a distance of 1 and an arrow of 3, a skill aimed by direction reaches 3 and the others 1.
float ZKSkillScriptBase::AimReach() const {
    return useType == SkillUseType::DirectionGiven ? std::max(distance, arrowDistVal) : distance;
}

Vector3 ZKSkillScriptBase::DirectionTo(const ZKUnitEntity& victim) const {
    const Vector3 way = OnGround(victim.Position() - Unit()->Position()).Normalized();
    return way == engine::Zero ? Unit()->FacingDirection() : way;
}

// Time advances by the fixed Step, not by the argument. OnFinishCoolTime comes once, in the step
// that brings the rest to 0 or below; a rest set to 0 from outside does not call it.
void ZKSkillScriptBase::UpdateStep(float) {
    if (remainingCoolTime > 0) {
        remainingCoolTime -= Step;
        if (remainingCoolTime <= 0) OnFinishCoolTime();
    }
    if (SkillAvailable) IsSkillAvailable = SkillAvailable();
}

// Levels -------------------------------------------------------------------------------------------------------------

void ZKSkillScriptBase::LevelUP() {
    ZKDebugTracer::Trace(" level : {0}", currentSkillLevel + 1);
    Learn(currentSkillLevel + 1);
}

// The level is stored first, so that an override of OnChangeLevel already reads the new one.
void ZKSkillScriptBase::Learn(int level) {
    currentSkillLevel = level;
    OnChangeLevel(level);
}

// With 3 entries, level 4 gets the third one; levels 0 and 5 get null.
const SkillInfo::LevelInfo* ZKSkillScriptBase::LevelData(int level) const {
    if (level < 1 || level > 4 || !skillInfoData || skillInfoData->levelInfoList.empty()) return nullptr;
    return &skillInfoData->levelInfoList[std::min(static_cast<size_t>(level), skillInfoData->levelInfoList.size()) - 1];
}

void ZKSkillScriptBase::OnChangeLevel(int level) {
    const SkillInfo::LevelInfo* info = LevelData(level);
    // LevelData would answer its last entry for a level beyond the list. That is refused here, so
    // with 3 entries level 4 keeps the values already set.
    if (!info || static_cast<size_t>(level) > skillInfoData->levelInfoList.size()) return;
    distance = info->range;
    mpCost = static_cast<float>(info->costMagicPoint);
    totalCoolTime = info->coolTime;
    for (const auto& property : info->propertyInfoList)
        SetSkillField(*this, property.name, property.value);
}

void ZKSkillScriptBase::LockOtherSkills(bool isLock) {
    // Places in the list may be empty. Unlocking enables each other skill, whatever had locked it
    // before.
    for (ZKSkillScriptBase* skill : parent->specialAttack)
        if (skill && skill != this) skill->isEnable = !isLock;
}

// A use --------------------------------------------------------------------------------------------------------------

bool ZKSkillScriptBase::PrimaryConditionCheck() {
    // The first check that fails decides which reason is traced. A missing target is no reason to
    // refuse here; a skill that needs one has to ask in CustomConditionCheck.
    const ZKUnitEntity* unit = Unit();
    const std::string& name = unit->object->name;
    const auto refuse = [](std::string_view pattern, const auto&... values) {
        ZKDebugTracer::Trace(pattern, values...);
        return false;
    };
    if (!isEnable) return refuse("{0} locked!\n", object->name);
    if (currentSkillLevel < 1) return refuse("level 0! \n");
    if (!unit->IsAlive()) return refuse("{0} die! \n", name);
    if (unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned)) return refuse("{0} stun!\n", name);
    // A skill that is switched on passes without enough mana, so that it can still be switched
    // off.
    if (unit->MagicPoint() < mpCost && !toggleState) return refuse("{0} more mp!\n", name);
    if (parent->IsSkillInProcess()) return refuse("{0} busy!\n", name);
    if (unit->Buff()->IsBuffActive(ZKBuffDefine::Silence)) return refuse("{0} silence!\n", name);
    if (target && target->Buff() && target->Buff()->IsBuffActive(ZKBuffDefine::Hide))
        return refuse("{0} target is hide!\n", target->object->name);
    if (remainingCoolTime > 0) return refuse("\n =>{0} cool time! : {1}", object->name, remainingCoolTime);
    return true;
}

// CustomConditionCheck comes last, so an override can count on the primary conditions being met.
bool ZKSkillScriptBase::MayStart() {
    if (isSkillProcessing || !PrimaryConditionCheck()) return false;
    if (CustomConditionCheck()) return true;
    ZKDebugTracer::Trace(" CustomCheck false!\n");
    return false;
}

// Answers false before anything has been paid or started, so an override that adds a sequence must
// begin it only after true.
bool ZKSkillScriptBase::StartSkillProcessing() {
    if (!MayStart()) return false;
    ZKUnitEntity* unit = Unit();
    unit->Buff()->AttackBegins();
    StartCoolTime();
    SetOnSkillProcessTime(totalProcessTime);
    ConsumeMP();
    if (SkillPassiveDefault* passive = parent->passiveSkill) {
        if (passive->triggerType == SkillPassiveDefault::Trigger::AfterSkill) passive->OnCustomTrigger(unit);
        if (passive->triggerType == SkillPassiveDefault::Trigger::CountSkillAttack) passive->OnSkillAttack(unit);
    }
    // Clears a stop meant for an earlier use, which would otherwise end the new sequence at its
    // first test.
    forceStopSkill = false;
    ZKDebugTracer::Trace("\n {0} On Process!", object->name);
    return true;
}

// A total of 10 seconds at a rate of 0.8 gives 8, and a buff with ratio 0.5 makes it 4. That buff
// serves one use, and default attacks neither profit from it nor spend it.
void ZKSkillScriptBase::StartCoolTime() {
    ZKUnitEntity* unit = Unit();
    remainingCoolTime = totalCoolTime * unit->ReduceCooldownTimeRate();
    if (!isDefaultSkill) {
        if (const auto* buff = unit->Buff()->Item<BuffReduceSkillCoolTime>(ZKBuffDefine::ReduceSkillCoolTime)) {
            remainingCoolTime *= buff->ReduceRatio();
            unit->Buff()->RemoveBuff(ZKBuffDefine::ReduceSkillCoolTime);
        }
    }
    if (remainingCoolTime > 0) ZKDebugTracer::Trace("\n => {0} set coolTime : {1}", object->name, remainingCoolTime);
}

void ZKSkillScriptBase::ConsumeMP() {
    // The limit at 0 matters for a switched-on skill, which may get here with less mana than its
    // cost.
    if (ZKComponent_Combat* combat = Unit()->Combat())
        combat->SetCurrentMagicPoint(std::max(0.0f, combat->CurrentMagicPoint() - mpCost));
}

void ZKSkillScriptBase::SetOnSkillProcessTime(float seconds) {
    if (seconds <= 0) return;
    isSkillProcessing = true;
    // The raised number makes an earlier KeepBusy outdated.
    ZKFixedUpdator::StartCoroutine(KeepBusy(seconds, ++busyUse));
}

/// A sequence may end its use early, and the next one begin at once: that one has its own whole time.
engine::Task ZKSkillScriptBase::KeepBusy(float remaining, int use) {
    // If use 1 ends early and use 2 begins before the next step, the flag is up again when the
    // first coroutine wakes. It then finds busyUse at 2 and leaves without lowering the flag.
    while (remaining > 0 && isSkillProcessing && use == busyUse) {
        remaining -= Step;
        co_await NextStep{};
    }
    if (use == busyUse) isSkillProcessing = false;
}

// The wish travels as an event from the unit to its own skill component; the identifier and slot
// say which skill sent it.
void ZKSkillScriptBase::ReduceCoolTime(float seconds) {
    ZKEventManager* events = ZKGameWorld::Singleton()->EventManager();
    ZKEventObject* event = events->GetEventObject();
    event->SendTo(Unit(), Unit());
    event->receiverComponent = ZKComponentBase::SKILL;
    event->eventType = ZKEventDefine::ReduceSkillCoolTime;
    event->floatArg[0] = seconds;
    event->intArg[0] = identifier;
    event->intArg[ZKEventDefine::SKILL_NUMBER] = slot;  // tells those without an identifier apart
    event->SetReceivingTimeAsNow();
    events->SendEvent(event);
}

void ZKSkillScriptBase::Give(ZKUnitEntity* unit, std::shared_ptr<ZKBuffBase> buff, float seconds) const {
    // The duration must be set before the buff is handed over, as the pointer is moved away in the
    // next call.
    buff->totalDuration = seconds;
    unit->Buff()->ApplyBuff(std::move(buff), 1, Unit());
}

void ZKSkillScriptBase::Stun(ZKUnitEntity* victim, float seconds, ZKMeshEffectWrapper* effect) const {
    auto buff = std::make_shared<BuffStun>();
    buff->customEffect = effect;
    Give(victim, std::move(buff), seconds);
}

// Ridicule counts too, although PrimaryConditionCheck does not ask about it: such a unit may begin
// a use, and a sequence that asks here then learns of it.
bool ZKSkillScriptBase::IsUnitDeadOrStunned() const {
    const ZKUnitEntity* unit = Unit();
    return !unit->IsAlive() || unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned) ||
           unit->Buff()->IsBuffActive(ZKBuffDefine::Ridicule);
}
