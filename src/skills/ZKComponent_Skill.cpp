/*
 * Holds a unit's normal attack, special skills and passive, and carries orders, points and events
 * to them. Initialize has to run first, since it gives the skills their parent and the specials
 * their slot. A press enters by TryUsingSkill, which begins the aiming stage when IsSkillReady
 * agrees. An order that can't be carried out yet is queued by Postpone, and UpdateStep carries out
 * at most one such order in a step. Events arrive at OnEvent, which spends points, changes cool
 * times and passes on life and death.
 */
#include "skills/ZKComponent_Skill.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/scene/Clips.h"
#include "match/Outside.h"
#include "sim/ZKEventManager.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"

using Define = ZKSkillScriptDefine;
using Trigger = Define::SkillPassiveTrigger;

/// Every special skill that there is: a hero's slot may be empty.
template <class Call>
static void ForSpecials(const ZKComponent_Skill& skills, Call call) {
    for (ZKSkillScriptBase* skill : skills.specialAttack)
        if (skill) call(*skill);
}

// Empty slots are skipped, so a unit without special skills gives false.
template <class Test>
static bool AnySpecial(const ZKComponent_Skill& skills, Test test) {
    for (const ZKSkillScriptBase* skill : skills.specialAttack)
        if (skill && test(*skill)) return true;
    return false;
}

// Parent and slot are set before a skill's own Initialize, so that it can already rely on both.
bool ZKComponent_Skill::Initialize() {
    const auto prepare = [this](ZKSkillScriptBase* skill) {
        if (!skill) return;
        skill->parent = this;
        skill->Initialize();
    };
    prepare(normalAttack);
    for (size_t i = 0; i < specialAttack.size(); ++i) {
        if (specialAttack[i]) specialAttack[i]->slot = static_cast<int>(i) + Define::SLOT_SPECIAL_ATTACK;
        prepare(specialAttack[i]);
    }
    prepare(passiveSkill);
    return true;
}

void ZKComponent_Skill::UpdateStep(float fixedTime) {
    if (normalAttack) normalAttack->UpdateStep(fixedTime);
    ForSpecials(*this, [&](ZKSkillScriptBase& skill) { skill.UpdateStep(fixedTime); });
    if (passiveSkill) passiveSkill->UpdateStep(fixedTime);
    // The queue comes after the skills' own steps, so a special that ends in this step no longer
    // holds up what waits.
    if (!postponed.empty()) UsePostponed();
}

// Looking up ---------------------------------------------------------------------------------------------------------

ZKSkillScriptBase* ZKComponent_Skill::GetSkillBySlotType(int slot) const {
    // The passive and the normal attack are told apart before the range check, for they aren't in
    // `specialAttack`. Special slots count from 1: with four entries, slot 4 is index 3 and slot 5
    // gives null.
    if (slot == Define::PASSIVE) return passiveSkill;
    if (slot == Define::SLOT_NORMAL_ATTACK) return normalAttack;
    if (slot < 1 || slot > static_cast<int>(specialAttack.size())) return nullptr;
    return specialAttack[static_cast<size_t>(slot) - 1];
}

// On equal identifiers the normal attack wins, then the lowest special slot, then the passive.
ZKSkillScriptBase* ZKComponent_Skill::GetSkillByIdentifier(Define::Identifier identifier) const {
    if (normalAttack && normalAttack->identifier == identifier) return normalAttack;
    if (const int slot = GetSkillSlotNumber(identifier); slot != -1) return GetSkillBySlotType(slot);
    return passiveSkill && passiveSkill->identifier == identifier ? passiveSkill : nullptr;
}

// The result counts from 1, as GetSkillBySlotType expects it, and isn't an index into
// `specialAttack`.
int ZKComponent_Skill::GetSkillSlotNumber(Define::Identifier identifier) const {
    for (size_t i = 0; i < specialAttack.size(); ++i)
        if (specialAttack[i] && specialAttack[i]->identifier == identifier) return static_cast<int>(i) + 1;
    return -1;
}

bool ZKComponent_Skill::IsSkillInProcess() const {
    return AnySpecial(*this, [](const ZKSkillScriptBase& skill) { return skill.IsSkillProcessing(); });
}

bool ZKComponent_Skill::isUsingSkill(int slot) const {
    const ZKSkillScriptBase* skill = GetSkillBySlotType(slot);
    return skill && skill->isSkillUIOnCollectingStage;
}

bool ZKComponent_Skill::IsSkillUIActive() const {
    return AnySpecial(*this, [](const ZKSkillScriptBase& skill) { return skill.isSkillUIOnCollectingStage; });
}

void ZKComponent_Skill::TurnOffAllSkillUI() {
    ForSpecials(*this, [](ZKSkillScriptBase& skill) { skill.CancelInfoCollect(); });
}

// Found once and then kept; while nothing is found, each call searches again.
engine::Clips* ZKComponent_Skill::SelfAnimation() {
    if (!selfAnimation) selfAnimation = object->Get<engine::Clips>();
    if (!selfAnimation) engine::Log::Debug("Cannot find Animation");
    return selfAnimation;
}

// Use ----------------------------------------------------------------------------------------------------------------

static bool IsAffordable(const ZKUnitEntity* unit, const ZKSkillScriptBase& skill) {
    // With `toggleState` set the price doesn't matter, so the skill stays usable when magic points
    // have run out.
    return skill.mpCost <= unit->MagicPoint() || skill.toggleState;
}

// True only when the aiming stage was entered. The skill's own aim is checked before the others
// are turned off; the other way round, a second press would cancel the aim and start it anew.
// Another skill's aim is lost even if this one then proves not to be ready.
bool ZKComponent_Skill::TryUsingSkill(int slot, bool onTarget) {
    ZKSkillScriptBase* skill = GetSkillBySlotType(slot);
    if (!skill) {
        engine::Log::Debug("There is no such skill called {0}", slot);
        return false;
    }
    if (skill->isSkillUIOnCollectingStage) {  // a second press takes the aim back
        skill->CancelInfoCollect();
        return false;
    }
    if (IsSkillUIActive()) TurnOffAllSkillUI();
    if (!IsSkillReady(slot)) return false;
    // Set before the collecting stage begins, so that the stage can already read it.
    skill->isDirect = onTarget;
    skill->InfoCollectingStage();
    return true;
}

// Only special skills in process count here; a running normal attack holds nothing up.
bool ZKComponent_Skill::IsHeldUp() const {
    return IsSkillInProcess() || unitEntity->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned) ||
           unitEntity->Buff()->IsBuffActive(ZKBuffDefine::Silence) ||
           unitEntity->Buff()->IsBuffActive(ZKBuffDefine::Ridicule);
}

void ZKComponent_Skill::Postpone(ZKSkillScriptBase& skill) {
    // Only what has to wait is queued: nothing for the dead, nothing for a skill already in
    // process, and nothing that could be used at once.
    if (skill.IsSkillProcessing() || !unitEntity->IsAlive() || !(IsHeldUp() || skill.LacksVictims())) return;
    // A skill waits at most once. Ordered again, it moves to the end with full patience and may
    // approach again.
    std::erase_if(postponed, [&](const Postponed& order) { return order.skill == &skill; });
    postponed.push_back({&skill});
}

// The orders stay in the queue, but UsePostponed will then use them from where the unit stands.
void ZKComponent_Skill::WalkAway() {
    for (Postponed& order : postponed)
        order.mayApproach = false;
}

// Goes through the orders from the earliest and ends at the first that is used or has run out of
// patience; the rest wait for a later step. One that lacks victims but has patience left is passed
// over, so a later order may overtake it. Steps in which the unit is held up cost no patience.
void ZKComponent_Skill::UsePostponed() {
    if (IsHeldUp()) return;
    if (unitEntity->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) return postponed.clear();  // he goes home
    for (auto order = postponed.begin(); order != postponed.end(); ++order) {
        const bool isEarly = order->skill->LacksVictims();
        // Patience shrinks only while victims are lacking: with 0.03 left and a Step of 0.05 it
        // falls to -0.02, and the order is dropped below.
        if (isEarly && (order->patience -= Step) > 0) continue;
        // Copied because the erase ends the life of the entry. The loop must not go on after it
        // either, as the iterator is no longer valid.
        const Postponed next = *order;
        postponed.erase(order);
        if (isEarly) return;  // nobody has come
        return next.mayApproach ? next.skill->SkillPerfectlyPreparedWithPrimaryCheck() : next.skill->UseFromHere();
    }
}

// Takes the skill itself instead of a slot, so level, life, magic points and cool time are checked
// here and not by IsSkillReady.
void ZKComponent_Skill::TryUsingScroll(ZKSkillScriptBase* skill) {
    if (!skill) return engine::Log::Debug("There is no such skill called ");
    if (skill->isSkillUIOnCollectingStage) return skill->CancelInfoCollect();
    if (IsSkillUIActive()) TurnOffAllSkillUI();
    if (skill->currentSkillLevel < 1 || !unitEntity->IsAlive()) return;
    if (unitEntity->MagicPoint() < skill->mpCost || skill->RemainingCoolTime() > 0) return;
    skill->InfoCollectingStage();
}

bool ZKComponent_Skill::IsSkillUsable(int slot) const {
    const ZKSkillScriptBase* skill = GetSkillBySlotType(slot);
    return skill && skill->isEnable && skill->currentSkillLevel > 0 && !skill->IsSkillProcessing() &&
           IsAffordable(unitEntity, *skill) && skill->IsSkillAvailable;
}

// IsSkillUsable stands before the cool time because it rules out an empty slot, which the next
// call would dereference.
bool ZKComponent_Skill::IsSkillReady(int slot) const {
    return unitEntity->IsAlive() && IsSkillUsable(slot) && GetSkillBySlotType(slot)->RemainingCoolTime() <= 0 &&
           !ZKGlobalData::Singleton()->isRejoining;
}

// Levels -------------------------------------------------------------------------------------------------------------

bool ZKComponent_Skill::IsSkillUpAvailable(int slot) const {
    const ZKSkillScriptBase* skill = GetSkillBySlotType(slot);
    if (slot < 1 || slot == Define::SLOT_NORMAL_ATTACK || !skill) return false;
    using Restriction = Define::SkillLevelUpRestrictionType;
    // Asks about the next level, so a skill at level 2 is checked for 3. It goes by all points
    // ever gained, not by those still unspent; SpendSkillPoint looks at these.
    return Define::CheckSkillUpIsAvailable(
        slot == Define::SLOT_GUNG ? Restriction::FinalSkill : Restriction::RegularSkill, totalSkillPoint,
        skill->currentSkillLevel + 1);
}

// Changes nothing by itself: the level rises when the event comes back to OnEvent, where
// SpendSkillPoint checks it again.
void ZKComponent_Skill::RequestSkillUp(int slot) {
    ZKEventManager::Singleton()->SendToSelf(unitEntity, ZKEventDefine::IncreaseSkillLevel, {0, slot}, type);
}

// The point is counted without a check, so with 1 of 1 used AvailableSkillPoint falls to -1.
// SpendSkillPoint is the way that asks first.
void ZKComponent_Skill::IncreaseSkillLevel(int slot) {
    ZKSkillScriptBase* skill = GetSkillBySlotType(slot);
    if (!skill) return;
    skill->LevelUP();
    ++currentUsedUpSkillPoint;
}

void ZKComponent_Skill::LearnSpecials(int level) {
    ForSpecials(*this, [&](ZKSkillScriptBase& skill) { skill.Learn(level); });
}

void ZKComponent_Skill::SendCustomMessage(Define::Message message) {
    if (normalAttack) normalAttack->OnMessage(message);
    ForSpecials(*this, [&](ZKSkillScriptBase& skill) { skill.OnMessage(message); });
}

// Events -------------------------------------------------------------------------------------------------------------

/// Whether the skill itself has the others' cool times cut.
static bool HasAsked(const ZKSkillScriptBase& skill, const ZKEventObject& event) {
    // An identifier of 0 or more is enough to tell the skill. Negative ones may be shared, so the
    // slot decides: if slots 2 and 3 both have -1 and the event names 2, only 2 is spared.
    if (skill.identifier != event.intArg[0]) return false;
    return skill.identifier >= 0 || skill.slot == event.intArg[ZKEventDefine::SKILL_NUMBER];
}

void ZKComponent_Skill::OnEvent(ZKEventObject& event) {
    switch (event.eventType) {
        case ZKEventDefine::LevelUp:
            // Raised before the skills are told, so they already see the new total.
            ++totalSkillPoint;
            ZKDebugTracer::Trace("\nSkill Point Up : {0}", totalSkillPoint);
            ForSpecials(*this, [](ZKSkillScriptBase& skill) { skill.OnUnitLevelUp(); });
            break;
        case ZKEventDefine::ChageStatus:
            engine::Log::Warning("OnEvent ChangeStatus{0}", unitEntity->object->name);
            break;
        case ZKEventDefine::IncreaseSkillLevel:
            SpendSkillPoint(event.intArg[ZKEventDefine::SKILL_NUMBER]);
            break;
        case ZKEventDefine::SkillEvent:
            if (ZKSkillScriptBase* skill = GetSkillByIdentifier(Define::Identifier(event.intArg[1])))
                skill->OnEvent(event.intArg[0]);
            break;
        case ZKEventDefine::RecoverSkillCoolTime:
            ForSpecials(*this, [](ZKSkillScriptBase& skill) {
                skill.SetRemainingCoolTime(0);
                ZKDebugTracer::Trace("\nReset CoolTime : 0");
            });
            break;
        case ZKEventDefine::ReduceSkillCoolTime:
            ForSpecials(*this, [&](ZKSkillScriptBase& skill) {
                // A skill that is ready must be left out, or the lower limit below would give it a
                // new cool time of 0.01.
                if (skill.RemainingCoolTime() <= 0 || HasAsked(skill, event)) return;
                // Never cut down to 0: 3 seconds less 5 leaves 0.01, and IsSkillReady still
                // refuses until that has passed.
                skill.SetRemainingCoolTime(std::max(0.01f, skill.RemainingCoolTime() - event.floatArg[0]));
            });
            break;
        case ZKEventDefine::OnAlive:
            ForSpecials(*this, [](ZKSkillScriptBase& skill) { skill.OnUnitAlive(); });
            if (!passiveSkill) break;
            if (passiveSkill->triggerType == Trigger::Alive) passiveSkill->OnAlive();
            if (passiveSkill->triggerType == Trigger::LevelUP) passiveSkill->OnLevelUp();
            break;
        case ZKEventDefine::OnDeath:
            // UsePostponed doesn't ask whether the unit lives, so its orders have to go here.
            postponed.clear();
            ForSpecials(*this, [](ZKSkillScriptBase& skill) { skill.OnUnitDeath(); });
            if (unitEntity->IsPlayer()) {
                TurnOffAllSkillUI();  // else the next press would only take the aim back
                Outside::PlayerDied();
            }
            // Called through a copy, because replacing `OnDeath` during the call would destroy the
            // function that is running.
            if (const DeathDelgate callback = OnDeath) callback();  // it may set the next one
            if (passiveSkill) passiveSkill->SkillCountReset();
            break;
        default:
            break;
    }
}

// Needs both an unspent point and a level that the rules allow. In the trace of a refusal, "(!!:"
// means that there was a point but the slot may not rise, "(!:" that all points are used.
void ZKComponent_Skill::SpendSkillPoint(int slot) {
    ZKDebugTracer::Trace("\nSkill Level Up : ");
    const bool isFree = currentUsedUpSkillPoint < totalSkillPoint;
    if (isFree && IsSkillUpAvailable(slot)) {
        IncreaseSkillLevel(slot);
        return ZKDebugTracer::Trace(" ok\n");
    }
    ZKDebugTracer::Trace("{0}{1}<{2})", isFree ? "(!!:" : "(!:", currentUsedUpSkillPoint, totalSkillPoint);
}
