/*
 * Builds the fighting values of a unit and keeps them up to date. SetUnitStatus turns the table
 * row and level into originalStatus; RecalculateStatus adds modifiers, feature, passive and items
 * into finalStatus, and ReassignFinalStatToCurrentStat copies that into the current values that
 * fights read. Each simulation step then regenerates life and mana, lets heroes pick up supply
 * items and tells the observers once if something has changed. Life and mana are scaled with their
 * maxima on a recalculation, so a new unit needs Reset to fill them.
 */
#include "combat/ZKComponent_Combat.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUtility.h"
#include "map/ZKComponent_MoveControl.h"
#include "match/Outside.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"

static constexpr int MaxLevel = ZKResInfo_UnitStatus::MaxLevel;
static constexpr int Constant = ZKStatusData::VALUETYPE_CONSTANT;
static constexpr float PenetrationMax = 10'000'000;

// Compared with a squared distance, so the reach is about 1.41 units.
static constexpr float SupplyItemSqrRange = 2;
static constexpr float SupplyItemHeal = 0.3f;  // of the maximum

/// Matches between players, where champions grow into what they bring along.
static bool IsMatch() {
    // Relies on the order of the enum: every mode listed after Challenge counts as a match, so the
    // place of a new mode decides how champions, items and mana behave in it.
    return GameTerms::Current()->mode > GameTerms::Mode::Challenge;
}

// SetUnitStatus has to come before Reset, which fills life and mana up to the maxima found there.
// A unit without a row skips the status and level parts and keeps its original block as it is.
bool ZKComponent_Combat::Initialize() {
    linkedInfo = ResourceInfoManager::Singleton()->infoTable_UnitStatus->Find(unitEntity->entityCode);
    recoverLifeTime = recoverManaTime = 0;
    SetUnitStatus(unitEntity->level);
    SetLevel(unitEntity->level, 0);
    Reset();
    return true;
}

void ZKComponent_Combat::Reset() {
    // The maxima must be current before life and mana are set to them. The observers are told at
    // once and don't wait for the next step.
    RecalculateStatus(true);
    SetCurrentLifePoint(currentLifePointMax);
    SetCurrentMagicPoint(currentMagicPointMax);
    AccuDamage = 0;
    NotifyObservers();
}

void ZKComponent_Combat::UpdateStep(float) {
    if (unitEntity->IsAlive()) {
        RegenerateLife();
        RegenerateMagic();
    }
    if (unitEntity->IsHero()) PickUpSupplyItem();
    if (isChangedStatus) NotifyObservers();
}

void ZKComponent_Combat::NotifyObservers() {
    for (const auto& observer : observerList)
        observer(*this);
    // Cleared after the calls, so a change that an observer makes itself does not cause another
    // round in the next step.
    isChangedStatus = false;
}

void ZKComponent_Combat::SetCurrentLifePoint(float value) {
    isChangedStatus = true;
    value = engine::Clamp(value, 0.0f, currentLifePointMax);
    // An equal value leaves the regeneration timer alone. A real change, such as damage, starts
    // the second again, so frequent hits hold regeneration back.
    if (value == currentLifePoint) return;
    currentLifePoint = value;
    recoverLifeTime = 0;
    ZKDebugTracer::Trace("\nRecover Set! : {0}", unitEntity->object->name);
}

/// Waves of the campaign give more mana than there is room for.
void ZKComponent_Combat::SetCurrentMagicPoint(float value) {
    // Outside matches the value may exceed the maximum. The timer below restarts on each call,
    // even when the value stays the same.
    if (IsMatch()) value = std::min(value, currentMagicPointMax);
    Change(currentMagicPoint, value);
    recoverManaTime = 0;
}

// What a unit is made of ---------------------------------------------------------------------------------------------

/// How much more a champion has of its row's growth, by its grade and level on the account.
static float ChampionBonus(const ZKUnitEntity& unit, int level) {
    const float bonus = ZKResInfo_UnitStatus::GrowthOfChampion(unit.cGrade, unit.cLevel);
    // Grows with the level in the game and reaches the full bonus at level 14; level 7 gets half
    // of it.
    if (GameTerms::Current()->rule == GameTerms::RankSolo) return bonus * (static_cast<float>(level) / 14);
    // Other matches give a quarter of that: level 14 gets 14 / 56 = 0.25 of the bonus. Outside
    // matches it counts in full from the first level.
    return IsMatch() ? bonus * (static_cast<float>(level) / 56) : bonus;
}

void ZKComponent_Combat::SetUnitStatus(int8_t level) {
    if (!linkedInfo) return;
    ZKStatusData base = linkedInfo->status, growth = linkedInfo->lvUpStatus;
    ZKStatusData& original = *originalStatus;
    // Growth starts after level 1, so a unit of level 1 has just the base values and one of level
    // 5 has four steps of growth.
    const float n = static_cast<float>(level - 1);
    original.SetLife(Constant, base.LifeReal() + growth.LifeReal() * n);
    original.SetRegenerateLife(Constant, base.RegenerateLifeReal() + growth.RegenerateLifeReal() * n);
    original.SetMagic(Constant, base.MagicReal() + growth.MagicReal() * n);
    original.SetRegenerateMagic(Constant, base.RegenerateMagicReal() + growth.RegenerateMagicReal() * n);
    original.SetPhysicalDamage(Constant, base.PhysicalDamageReal() + growth.PhysicalDamageReal() * n);
    original.SetPhysicalDefence(Constant, base.PhysicalDefenceReal() + growth.PhysicalDefenceReal() * n);
    original.SetMagicalDefence(Constant, base.MagicalDefenceReal() + growth.MagicalDefenceReal() * n);
    // Attack speed grows by percents.
    const float attackSpeed = base.AttackSpeedReal();
    // With a base of 0.6, a growth of 3 and level 5 this gives 0.6 + 0.6 * 12 / 100 = 0.672
    // attacks a second.
    original.SetAttackSpeed(Constant, attackSpeed + attackSpeed * (growth.AttackSpeedReal() * n) / 100);
    original.SetMoveSpeed(Constant, base.MoveSpeedReal());
    original.SetAttackRange(Constant, base.AttackRangeReal());
    original.SetSenseEnemyRange(Constant, base.SenseEnemyRangeReal());
    original.SetMagicalDamage(Constant, 0);

    const float bonus = ChampionBonus(*unitEntity, level);
    // Added on top of the values set above. Those are set anew on each call, magical damage to 0,
    // so repeated calls don't pile up the bonus.
    original.AddLife(Constant, bonus * linkedInfo->levelHP);
    original.AddPhysicalDamage(Constant, bonus * linkedInfo->levelAD);
    original.AddMagicalDamage(Constant, bonus * linkedInfo->levelAP);
    RecalculateStatus(true);
}

// The sum is cleared and built again from its sources, so a modifier that is gone simply no longer
// counts and nothing has to be subtracted. An observer that calls this with passiveNotify true
// would be called again from within its own call; false leaves that list out.
void ZKComponent_Combat::RecalculateStatus(bool passiveNotify) {
    ZKStatusData& sum = *finalStatus;
    sum.Clear();
    sum.Add(*originalStatus, 1);
    sum.Add(unitEntity->BasisBuff()->sumOfAffectStat, 1);
    if (const Component_Feature* feature = unitEntity->Feature()) sum.Add(feature->featureStatus, 1);
    const SkillPassiveDefault* passive = unitEntity->Skill() ? unitEntity->Skill()->passiveSkill : nullptr;
    if (passive && passive->usedStatus && passive->PassiveStatus()) sum.Add(*passive->PassiveStatus(), 1);
    // In matches items grow with the level: at level 7 an item gives half its values, at level 14
    // all of them.
    if (const ZKComponent_Inventory* inventory = unitEntity->Inventory())
        sum.Add(*inventory->itemStatus, IsMatch() ? static_cast<float>(unitEntity->level) / 14 : 1);

    ReassignFinalStatToCurrentStat();
    isChangedStatus = true;
    if (!passiveNotify) return;
    for (const auto& observer : observerListForPassive)
        observer(*this);
}

/// The part of its maximum that a unit keeps when the maximum changes.
static float Share(float value, float max) {
    return ZKUtility::EqualEpsilon(0, max) ? 0 : value / max;
}

/// In practice the other side is half as tough.
static bool IsPracticeOpponent(const ZKUnitEntity& unit) {
    if (!Outside::IsPractice()) return false;
    // Without an own hero there is no side to compare with, and nobody is weakened.
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    return (unit.IsHero() || unit.IsMinion()) && hero && hero->ForceCode() != unit.ForceCode();
}

void ZKComponent_Combat::ReassignFinalStatToCurrentStat() {
    ZKStatusData& stats = *finalStatus;
    // Taken before the maximum changes, so that the unit keeps its share: 300 of 600 becomes 400
    // when the maximum rises to 800. With an old maximum of 0 the share is 0, and life stays at 0
    // until someone fills it.
    const float lifeShare = Share(currentLifePoint, currentLifePointMax);
    // The maximum goes first, because SetCurrentLifePoint clamps to it.
    SetCurrentLifePointMax(stats.LifeReal());
    SetCurrentLifePoint(lifeShare * currentLifePointMax);
    SetCurrentRegenerateLife(stats.RegenerateLifeReal());
    if (IsPracticeOpponent(*unitEntity)) {
        // Halves the maximum that was just set from the sum, so it doesn't shrink further with
        // each recalculation. The share from above is applied again: a maximum of 800 becomes 400,
        // and a unit at half life has 200.
        SetCurrentLifePointMax(currentLifePointMax * 0.5f);
        SetCurrentLifePoint(lifeShare * currentLifePointMax);
    }

    // Mana above its maximum survives this outside matches: 500 of 400 is a share of 1.25 and
    // becomes 1000 of 800.
    const float magicShare = Share(currentMagicPoint, currentMagicPointMax);
    SetCurrentMagicPointMax(stats.MagicReal());
    SetCurrentMagicPoint(magicShare * currentMagicPointMax);
    SetCurrentRegenerateMagic(stats.RegenerateMagicReal());

    SetCurrentPhysicalDefence(stats.PhysicalDefenceReal());
    SetCurrentPhysicalPenetration(engine::Clamp(stats.PhysicalPenetrationReal(), 0.0f, PenetrationMax));
    SetCurrentPhysicalDamage(stats.PhysicalDamageReal());
    SetCurrentHPSteal(stats.HpStealReal());
    // What raises MpSteal in the block raises the skill vamp here.
    SetCurrentSkillVamp(stats.MpStealReal());
    SetCurrentMagicalDamage(stats.MagicalDamageReal());
    SetCurrentMagicalDefence(stats.MagicalDefenceReal());
    SetCurrentMagicalPenetration(engine::Clamp(stats.MagicalPenetrationReal(), 0.0f, PenetrationMax));
    SetCurrentCriticalStrikeRate(stats.CriticalStrikeReal());
    SetCurrentMoveSpeed(stats.MoveSpeedReal());
    // Turns attacks a second into seconds for one attack: 0.8 becomes 1.25.
    SetCurrentAttackSpeedRate(1 / stats.AttackSpeedReal());
    // Turns a reduction into a factor: 0.2 off leaves 0.8.
    SetCurrentSkillCooldownTimeRate(1 - stats.ReduceCooldownTimeRate());
    SetCurrentAttackRealRange(stats.AttackRangeReal());
    SetDefaultSkillProcessTime(currentAttackSpeedRate);
    SendInformationToOtherComponent();
}

void ZKComponent_Combat::SendInformationToOtherComponent() {
    // Movement works with its own copy of the speed, so SetCurrentMoveSpeed alone does not reach
    // it.
    unitEntity->MoveControl()->walkSpeed = currentMoveSpeed;
}

// Levels -------------------------------------------------------------------------------------------------------------

static int Experience(int level) {
    return ZKHeroDataDefine::GetRequiredExperience(level);
}

void ZKComponent_Combat::SetLevel(int8_t level, float currentLevelExperienceRatio) {
    // The last level has no next one to measure against, so nothing is written for it.
    if (!linkedInfo || level >= MaxLevel) return;
    // The table holds totals, so the need of one level is a difference. With totals of 280 and 660
    // it is 380; a ratio of 0.5 then gives 190 within the level and 470 as the unit's experience.
    SetRequiredExperienceToNextLevel(Experience(level + 1) - Experience(level));
    SetAccumulatedCurrentLevelExperience(
        engine::ToInt(static_cast<float>(requiredExperienceToNextLevel) * currentLevelExperienceRatio));
    unitEntity->level = static_cast<int8_t>(engine::Clamp(int(level), 1, MaxLevel));
    unitEntity->experience = Experience(level) + accumulatedCurrentLevelExperience;
}

void ZKComponent_Combat::SetLevel(int8_t level) {
    if (!linkedInfo || level >= MaxLevel) return;
    SetRequiredExperienceToNextLevel(Experience(level + 1) - Experience(level));
    SetAccumulatedCurrentLevelExperience(
        engine::Clamp(unitEntity->experience - Experience(level), 0, Experience(level + 1)));
}

float ZKComponent_Combat::ResurrectTime() const {
    return static_cast<float>(unitEntity->level) * 2;
}

// Each step ----------------------------------------------------------------------------------------------------------

/// True when a second of steps has passed before this one. Whoever changes the value starts the second again.
static bool IsDue(float& waited) {
    // Tested before adding, so the value changes on the step after the second is full: with steps
    // of 0.25, four fill it and the fifth answers true. The timer is not cleared here; the setters
    // of life and mana do that.
    if (waited >= 1) return true;
    waited += ZKFixedUpdator::currentStepDelta;
    return false;
}

void ZKComponent_Combat::RegenerateLife() {
    // IsDue stands last because it also counts: time spent at full life or without regeneration
    // does not add to the second.
    if (currentRegenerateLife == 0 || !(currentLifePoint < currentLifePointMax) || !IsDue(recoverLifeTime)) return;
    SetCurrentLifePoint(currentLifePoint + currentRegenerateLife);
    ZKDebugTracer::Trace("\nRecover : {0} HP : {1}", unitEntity->object->name, currentLifePoint);
}

void ZKComponent_Combat::RegenerateMagic() {
    if (currentRegenerateMagic == 0 || !(currentMagicPoint < currentMagicPointMax) || !IsDue(recoverManaTime)) return;
    // Clamped here because the setter has no upper limit outside matches. Mana already above the
    // maximum never gets this far and is not cut.
    SetCurrentMagicPoint(engine::Clamp(currentMagicPoint + currentRegenerateMagic, 0.0f, currentMagicPointMax));
}

void ZKComponent_Combat::PickUpSupplyItem() {
    auto& items = ZKGameWorld::Singleton()->supplyItems;
    // Takes the first item in reach, so at most one a step. Empty slots are those already picked
    // up.
    const auto item = std::find_if(items.begin(), items.end(), [&](const auto& each) {
        return each && (each->position - unitEntity->Position()).SqrLength() < SupplyItemSqrRange;
    });
    if (item == items.end()) return;
    ++usedSupplyItemCount;
    // The setter cuts what is too much: with 800 of 1000, the 300 from the item bring it to 1000.
    SetCurrentLifePoint(currentLifePoint + SupplyItemHeal * currentLifePointMax);
    ZKDebugTracer::Trace("Supply Item : {0} > {1}", unitEntity->object->name, currentLifePoint);
    (*item)->effect.Dispose();
    // Empties the slot but leaves it in the list, so the other items keep their index, which the
    // event below sends along.
    item->reset();

    ZKEventObject* event = ZKEventManager::Singleton()->GetEventObject();
    event->eventType = ZKEventDefine::Global_OnGettingSupplyItem;
    event->receiverID = ZKEventDefine::GLOBAL_EVENT;
    event->senderID = unitEntity->instanceID;
    event->intArg[0] = static_cast<int>(item - items.begin());
    event->SetReceivingTimeAsNow();
    ZKEventManager::Singleton()->SendEvent(event);

    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect("SupplyItemEffect");
    // The healing and the event are done by now; a missing effect costs only the visuals.
    if (!effect) return;
    effect->SetToAttachOnTarget(unitEntity->GetRenderingTransform());
    effect->SetEntity(unitEntity);
    effect->StartEffect(2);
}

// Death --------------------------------------------------------------------------------------------------------------

/// Seconds until a dead unit leaves the field; infinite when it stays.
static float DelayAfterDeath(const ZKUnitEntity& unit) {
    float least = 0;
    if (unit.IsHero())
        least = 3;
    else if (unit.IsMinion())
        least = 1.5f;
    else if (unit.IsStructure())
        least = unit.formCode == ZKGameDataDefine::Entking ? 2 : ZKUtility::Infinity;
    else if (unit.IsNeutral())
        least = 3;
    else
        return 0;
    // The death clip may prolong the wait but not shorten it: a minion with a clip of 2.2 seconds
    // stays 2.2, one without a clip stays 1.5. An infinite wait stays infinite.
    const float clip = unit.AnimComponent() ? unit.AnimComponent()->ClipLength("Die") : 0;
    return std::max(least, clip > 0 ? clip : 1);
}

void ZKComponent_Combat::OnEvent(ZKEventObject& event) {
    if (event.eventType != ZKEventDefine::OnDeath) return;
    const float delay = DelayAfterDeath(*unitEntity);
    // Units with an infinite delay are not deactivated and stay on the field as dead ones.
    if (!ZKUtility::IsInfinity(delay)) ZKEntityManager::Singleton()->DeactivateEntity(unitEntity->instanceID, delay);
}
