/*
 * Keeps the modifiers on one unit and has its combat component work out the stats again after each
 * change. A modifier is either a state, which is counted, or a change to a stat, which goes into a
 * running sum. ApplyBasicBuff returns the id that RemoveBuff later needs to take the same amount
 * back.
 */
#include "combat/ZKComponent_BasisBuff.h"

#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGameDataDefine.h"
#include "data/ZKIDGenerator.h"
#include "sim/ZKUnitEntity.h"

using Define = ZKBasisBuffDefine;
using Stats = ZKStatusData;

/// The stat that each modifier from `ChangeHealthPoint` on changes; -1: it is only kept.
static constexpr int ChangedStat[] = {
    Stats::STATUSTYPEINDEX_LIFE,
    Stats::STATUSTYPEINDEX_MAGIC,
    -1,  // intelligence
    Stats::STATUSTYPEINDEX_ATTACK_SPEED,
    Stats::STATUSTYPEINDEX_PHYSICAL_DEFENCE,
    Stats::STATUSTYPEINDEX_MAGICAL_DEFENCE,
    Stats::STATUSTYPEINDEX_MOVE_SPEED,
    -1,  // luck
    Stats::STATUSTYPEINDEX_CRITICAL_STRIKE,
    -1,  // fleeing
    Stats::STATUSTYPEINDEX_REGENERATE_LIFE,
    Stats::STATUSTYPEINDEX_REGENERATE_MAGIC,
    Stats::STATUSTYPEINDEX_PHYSICAL_DAMAGE,
    Stats::STATUSTYPEINDEX_MAGICAL_DAMAGE,
    Stats::STATUSTYPEINDEX_CONCENTRATION,
    Stats::STATUSTYPEINDEX_ATTACK_RANGE,
};
// Fails the build when a modifier is added to the enum without a row here, which would shift the
// stats of those after it.
static_assert(Define::ChangeHealthPoint + std::size(ChangedStat) == Define::ChangeAttackRange + 1);

static int StatOf(Define::Type type) {
    return type >= Define::ChangeHealthPoint && type <= Define::ChangeAttackRange
               ? ChangedStat[type - Define::ChangeHealthPoint]
               : -1;
}

int ZKComponent_BasisBuff::ApplyBasicBuff(Type buffType, ValueType calcType, float value) {
    const int id = ZKIDGenerator::BasisBuffs()->GenerateID(ZKGameDataDefine::ENTITYTYPE_AFFECT);
    const ZKAppliedBasisBuff buff{id, buffType, calcType, value, resetCount};
    // Must come before Recalculate, so that the sums already hold the new modifier.
    Count(buff, 1);
    currentActiveBuffList[id] = buff;
    Recalculate(buffType);
    return id;
}

void ZKComponent_BasisBuff::RemoveBuff(int basicBuffID) {
    const auto found = currentActiveBuffList.find(basicBuffID);
    // An unknown id, or one already removed, changes nothing, so no modifier is taken back twice.
    if (found == currentActiveBuffList.end()) return;
    // A copy, because erasing destroys the record that Count still needs.
    const ZKAppliedBasisBuff buff = found->second;
    currentActiveBuffList.erase(found);
    ZKIDGenerator::BasisBuffs()->WasteID(basicBuffID);
    Count(buff, -1);
    Recalculate(buff.type);
}

// Clears the states only; the list and the stat sums stay, and their ids can still be removed.
void ZKComponent_BasisBuff::Reset() {
    unitStateArray = {};
    ++resetCount;
}

/// Adds a modifier, or takes it back with the sign -1.
void ZKComponent_BasisBuff::Count(const ZKAppliedBasisBuff& buff, int sign) {
    if (IsState(buff.type)) {
        // A state from before a Reset is no longer in the counter. Applied at reset count 3 and
        // removed at 4, it is skipped; otherwise the counter would fall to -1. Two overlapping
        // states count 2, and ending one leaves 1.
        if (buff.resetCount == resetCount) unitStateArray[buff.type] += sign;
        return;
    }
    const float value = buff.value * static_cast<float>(sign);
    const int stat = StatOf(buff.type);
    if (buff.valueType == ValueType::AddConstant) sumOfAffectStat.AddStatus(stat, Stats::VALUETYPE_CONSTANT, value);
    if (buff.valueType == ValueType::AddPercent) sumOfAffectStat.AddStatus(stat, Stats::VALUETYPE_PERCENT, value);
}

void ZKComponent_BasisBuff::Recalculate(Type changed) {
    unitEntity->Combat()->RecalculateStatus(true);
    if (changed == Define::ChangeMoveSpeed)
        ZKDebugTracer::Trace("\n{0} MoveSpeed : {1}", unitEntity->object->name, unitEntity->MoveSpeed());
}
