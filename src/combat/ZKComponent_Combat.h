/*
 * Holds the values a unit fights with in three layers: what it has by itself, the sum with
 * everything that counts now, and the current values that other code reads and sets.
 * RecalculateStatus carries changes from the first to the last, so a current value set by hand
 * lasts until the next recalculation, except that life and mana keep their share of the maximum.
 * Setters mark the component as changed, and UpdateStep then tells the ordinary observers once,
 * while those for the passive hear at the end of a recalculation.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "data/ZKStatusData.h"
#include "sim/ZKComponentBase.h"

class ZKComponent_Combat;
struct ZKResInfo_UnitStatus;

/// Hears that a unit's values have changed. Lives as long as the unit.
using ZKChangedCombatStatusCallback = std::function<void(ZKComponent_Combat&)>;

/// The numbers that a unit fights with, made from its table row, level, champion, items and modifiers.
class ZKComponent_Combat : public ZKComponentBase {
public:
    // A critical hit of 100 becomes 150.
    static constexpr float CRITICAL_DAMAGE_INCREASE_RATE = 1.5f;

    void SetType() override { type = COMBAT; }
    bool Initialize() override;
    void UpdateStep(float fixedTime) override;
    void Reset() override;  // full life and mana
    void OnEvent(ZKEventObject& event) override;

    // Ends with a recalculation, so the current values follow at once. It does not write the
    // unit's own level; SetLevel does that.
    void SetUnitStatus(int8_t level);  // rebuilds the original block for that level
    // True also calls the observers for the passive; the ordinary ones wait for the next step in
    // either case.
    void RecalculateStatus(bool passiveNotify);
    void BuffStatChanged() { RecalculateStatus(true); }
    void SetLevel(int8_t level, float currentLevelExperienceRatio);
    // Reads the unit's experience and leaves it and the unit's level untouched, while the overload
    // above writes both.
    void SetLevel(int8_t level);  // the counters alone, from the unit's experience
    float ResurrectTime() const;  // seconds

    int RequiredExperienceToNextLevel() const { return requiredExperienceToNextLevel; }
    void SetRequiredExperienceToNextLevel(int value) { Change(requiredExperienceToNextLevel, value); }
    int AccumulatedCurrentLevelExperience() const { return accumulatedCurrentLevelExperience; }
    void SetAccumulatedCurrentLevelExperience(int value) { Change(accumulatedCurrentLevelExperience, value); }

    float CurrentLifePoint() const { return currentLifePoint; }
    void SetCurrentLifePoint(float value);  // within 0 and the maximum
    float CurrentMagicPoint() const { return currentMagicPoint; }
    void SetCurrentMagicPoint(float value);

    // A share from 0 to 1 in spite of the name: 300 of 1200 gives 0.25. The maximum must not be 0.
    float CurrentLifePointPercent() const { return currentLifePoint / currentLifePointMax; }
    float CurrentMagicPointPercent() const { return currentMagicPoint / currentMagicPointMax; }
    float CalculateCriticalDamage(float damage) const { return damage * CRITICAL_DAMAGE_INCREASE_RATE; }
    float CurrentCriticalPhysicalDamage() const { return CalculateCriticalDamage(currentPhysicalDamage); }
    float CurrentCriticalMagicalDamage() const { return CalculateCriticalDamage(currentMagicalDamage); }
    // The value is kept as a fraction, so 0.3 gives 30. The critical strike rate below is already
    // in percent and is not scaled.
    float CurrentPhysicalPenetrationPercent() const { return currentPhysicalPenetration * 100; }
    float CurrentMagicalPenetrationPercent() const { return currentMagicalPenetration * 100; }
    float CurrentCriticalStrikePercent() const { return currentCriticalStrikeRate; }
    int CurrentAttackTileRange() const { return engine::ToInt(currentAttackRange); }

    // Callbacks run in the order they were added. One must not add another to the same list while
    // it is being called, because the list may move in memory during the walk.
    void AddObserver(ZKChangedCombatStatusCallback callback) { observerList.push_back(std::move(callback)); }
    void AddObserverForPassive(ZKChangedCombatStatusCallback callback) {
        observerListForPassive.push_back(std::move(callback));
    }

// clang-format off
#define VALUE(Name, field)               \
    float Name() const { return field; } \
    void Set##Name(float value) { Change(field, value); }
    // clang-format on
    VALUE(CurrentLifePointMax, currentLifePointMax)
    VALUE(CurrentRegenerateLife, currentRegenerateLife)
    VALUE(CurrentMagicPointMax, currentMagicPointMax)
    VALUE(CurrentRegenerateMagic, currentRegenerateMagic)
    VALUE(CurrentPhysicalDamage, currentPhysicalDamage)
    VALUE(CurrentPhysicalDefence, currentPhysicalDefence)
    VALUE(CurrentPhysicalPenetration, currentPhysicalPenetration)
    VALUE(CurrentMagicalDamage, currentMagicalDamage)
    VALUE(CurrentMagicalDefence, currentMagicalDefence)
    VALUE(CurrentMagicalPenetration, currentMagicalPenetration)
    VALUE(CurrentCriticalStrikeRate, currentCriticalStrikeRate)
    VALUE(CurrentMoveSpeed, currentMoveSpeed)
    VALUE(CurrentAttackSpeedRate, currentAttackSpeedRate)
    VALUE(CurrentSkillSpeedRate, currentSkillSpeedRate)
    VALUE(CurrentSkillCooldownTimeRate, currentSkillCooldownTimeRate)
    VALUE(CurrentAttackRealRange, currentAttackRange)
    VALUE(CurrentHPSteal, currentHPSteal)
    VALUE(CurrentSkillVamp, currentSkillVamp)
    VALUE(CurrentVampiric, currentVampiric)
    VALUE(DefaultSkillProcessTime, defaultSkillProcessTime)
#undef VALUE

    std::shared_ptr<const ZKResInfo_UnitStatus> linkedInfo;  // null: the unit has no row
    // What the unit has by itself, and with everything that counts now.
    std::shared_ptr<ZKStatusData> originalStatus = std::make_shared<ZKStatusData>();
    // Cleared and summed again on each recalculation, so anything written here directly is lost
    // then.
    std::shared_ptr<ZKStatusData> finalStatus = std::make_shared<ZKStatusData>();
    engine::Vector3 tempVelocity;
    // Life stays within 0 and its maximum when it goes through SetCurrentLifePoint. Lowering the
    // maximum alone does not cut it.
    float currentLifePoint = 0, currentLifePointMax = 0;
    float currentRegenerateLife = 0;  // every 31 steps
    // May be above the maximum outside matches.
    float currentMagicPoint = 0, currentMagicPointMax = 0;
    float currentRegenerateMagic = 0;
    float currentPhysicalDamage = 0, currentPhysicalDefence = 0, currentPhysicalPenetration = 0;
    float currentMagicalDamage = 0, currentMagicalDefence = 0, currentMagicalPenetration = 0;
    float currentCriticalStrikeRate = 0;  // percent
    float currentMoveSpeed = 0;           // units a second
    // The inverse of the attack speed in the status block, so a smaller number means faster
    // attacks.
    float currentAttackSpeedRate = 1;     // seconds for one default attack
    float currentSkillSpeedRate = 1;
    // 1 minus the reduction: 0.8 stands for cooldowns that are a fifth shorter.
    float currentSkillCooldownTimeRate = 1;  // factor
    float currentAttackRange = 0;
    float currentHPSteal = 0, currentSkillVamp = 0;  // percent of the damage
    float currentVampiric = 0;
    float defaultSkillProcessTime = 0;               // seconds
    // They stand still while the value is full or has no regeneration, and go back to 0 when it is
    // set.
    float recoverLifeTime = 0, recoverManaTime = 0;  // seconds towards the next regeneration
    // Both count within the current level, not from the start of the game.
    int requiredExperienceToNextLevel = 0;
    int accumulatedCurrentLevelExperience = 0;
    std::vector<ZKChangedCombatStatusCallback> observerList;            // once a step, after changes
    std::vector<ZKChangedCombatStatusCallback> observerListForPassive;  // right after a recalculation
    // Collects any number of changes into one call of the observers, which clears it.
    bool isChangedStatus = false;
    float AccuDamage = 0;  // taken since the AI last looked
    int usedSupplyItemCount = 0;

private:
    template <class T>
    void Change(T& field, T value) {
        // Does not compare with the old value, so setting the same one again also wakes the
        // observers.
        field = value;
        isChangedStatus = true;
    }
    // Needs finalStatus to be complete, and the old life and mana with their old maxima still in
    // place, since it takes the shares from them.
    void ReassignFinalStatToCurrentStat();
    void SendInformationToOtherComponent();
    void RegenerateLife();
    void RegenerateMagic();
    void PickUpSupplyItem();
    void NotifyObservers();
};
