/*
 * Keeps the upgrades that a hero has chosen, and turns them into stats. Each slot holds up to
 * three steps, with -1 for a step not taken, and the first choice helps to decide which item a
 * later step means. SetFeature stores a choice and adds its item to `featureStatus`; ResetFeature
 * takes the items out again and pays back part of their cost. Both go through ApplyItemStatus,
 * which has the unit's stats worked out anew after every change.
 */
#include "sim/Component_Feature.h"

#include <algorithm>

#include "combat/ZKComponent_Combat.h"
#include "data/ResourceInfoManager.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKUnitEntity.h"

using Slot = Component_Feature::HeroFeatureSlot;
using Type = FeatureInfo::FeatureType;

// Compared with the index in `step1`, while CanTake goes by the item's type, so it has to match
// the place of the shoes in the loaded table.
static constexpr int ShoesFeature = 4;
static constexpr float RefundRate = 0.7f;

/// The stat that an upgrade raises.
struct Effect {
    Type type;
    int stat;
    // Whether the value is added as a constant or as a percentage.
    int part = ZKStatusData::VALUETYPE_CONSTANT;
    // An item's value is divided by this: 30 for movement speed adds 0.3.
    float divisor = 1;
};
static constexpr Effect Effects[] = {
    {Type::AttackDamage, ZKStatusData::STATUSTYPEINDEX_PHYSICAL_DAMAGE},
    {Type::AbilityPower, ZKStatusData::STATUSTYPEINDEX_MAGICAL_DAMAGE},
    {Type::HealthPoint, ZKStatusData::STATUSTYPEINDEX_LIFE},
    {Type::ManaPoint, ZKStatusData::STATUSTYPEINDEX_MAGIC},
    {Type::MovementSpeed, ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, ZKStatusData::VALUETYPE_CONSTANT, 100},
    {Type::CriticalHitRate, ZKStatusData::STATUSTYPEINDEX_CRITICAL_STRIKE},
    {Type::AttackSpeed, ZKStatusData::STATUSTYPEINDEX_ATTACK_SPEED, ZKStatusData::VALUETYPE_PERCENT},
    {Type::HPSteal, ZKStatusData::STATUSTYPEINDEX_HP_STEAL},
    {Type::AmorPenetration, ZKStatusData::STATUSTYPEINDEX_PHYSICAL_PENETRATION},
    {Type::SkillVampiric, ZKStatusData::STATUSTYPEINDEX_MP_STEAL},
    {Type::CooldownReduction, ZKStatusData::STATUSTYPEINDEX_CONCENTRATION},
    {Type::MagicPenetration, ZKStatusData::STATUSTYPEINDEX_MAGICAL_PENETRATION},
    {Type::HealthRegen, ZKStatusData::STATUSTYPEINDEX_REGENERATE_LIFE, ZKStatusData::VALUETYPE_PERCENT},
    {Type::Defense, ZKStatusData::STATUSTYPEINDEX_PHYSICAL_DEFENCE},
    {Type::MagicResist, ZKStatusData::STATUSTYPEINDEX_MAGICAL_DEFENCE},
    {Type::ManaRegen, ZKStatusData::STATUSTYPEINDEX_REGENERATE_MAGIC, ZKStatusData::VALUETYPE_PERCENT},
};

static int Slot::*StepField(int step) {
    // Every number but 1 and 2 leads to `step3`, so callers have to keep to 1 to 3.
    return step == 1 ? &Slot::step1 : step == 2 ? &Slot::step2 : &Slot::step3;
}

static const FeatureInfo::Item* FindItem(int step, int first, int index) {
    const auto& info = ResourceInfoManager::Singleton()->featureInfo;
    return info ? info->GetItem(step, first, index) : nullptr;
}

Slot* Component_Feature::GetSlot(int slotNum) {
    return slotNum >= 0 && slotNum < static_cast<int>(featureSlot.size()) ? &featureSlot[slotNum] : nullptr;
}

int Component_Feature::GetFeature(int slotNum, int step) {
    const Slot* slot = GetSlot(slotNum);
    // -1 stands both for a slot that doesn't exist and for a step not taken.
    return slot ? slot->*StepField(step) : -1;
}

// The last step taken: 0 for an empty slot, -1 for one that doesn't exist. Without a first step
// the others aren't looked at.
int Component_Feature::GetStep(int slotNum) {
    const Slot* slot = GetSlot(slotNum);
    if (!slot) return -1;
    if (slot->step1 == -1) return 0;
    return slot->step3 != -1 ? 3 : slot->step2 != -1 ? 2 : 1;
}

void Component_Feature::SetFeature(int slotNum, int step, int featureIndex) {
    Slot* slot = GetSlot(slotNum);
    if (!slot) return;
    // Step 0 means the next free one: after one step it becomes 2. A full slot gives 4, and
    // nothing happens.
    if (step == 0) step = GetStep(slotNum) + 1;
    if (step > 3) return;
    // Stored before the stats are applied, because the lookup there reads `step1` from the slot.
    slot->*StepField(step) = featureIndex;
    ApplyItemStatus(slotNum, step, featureIndex, false);
}

static void AddStat(ZKStatusData& status, Type type, float value) {
    // A type without a row changes nothing.
    for (const Effect& effect : Effects)
        if (effect.type == type) status.AddStatus(effect.stat, effect.part, value / effect.divisor);
}

void Component_Feature::ApplyItemStatus(int slotNum, int step, int featureIndex, bool reset) {
    const Slot* slot = GetSlot(slotNum);
    const FeatureInfo::Item* item = slot ? FindItem(step, slot->step1, featureIndex) : nullptr;
    // Taking back is adding the negative: an item of 20 adds 20 when chosen and -20 when reset.
    if (item) AddStat(featureStatus, item->type, static_cast<float>(reset ? -item->value : item->value));
    unitEntity->Combat()->RecalculateStatus(true);
}

void Component_Feature::ResetFeature(int slotNum) {
    Slot* slot = GetSlot(slotNum);
    if (!slot) return;
    for (int step = 3; step >= 1; --step) {  // the first choice last: it decides what the later steps offer
        int& index = slot->*StepField(step);
        if (index == -1) continue;
        const FeatureInfo::Item* item = FindItem(step, slot->step1, index);
        // Must come before `index` is cleared: in step 1 it refers to `step1` itself, and the
        // lookup would then search with -1.
        ApplyItemStatus(slotNum, step, index, true);
        index = -1;
        // An item that cost 1000 brings back 700. Without an item in the table there is nothing to
        // pay.
        if (item) unitEntity->Inventory()->AddMoney(static_cast<float>(item->cost) * RefundRate);
    }
}

bool Component_Feature::HasShoes() const {
    return std::any_of(featureSlot.begin(), featureSlot.end(),
                       [](const Slot& slot) { return slot.step1 == ShoesFeature; });
}

bool Component_Feature::CanTake(int step, const FeatureInfo::Item& item) const {
    // Only a first step can be refused, and only for movement speed when some slot already has
    // shoes.
    return step != 1 || item.type != Type::MovementSpeed || !HasShoes();
}
