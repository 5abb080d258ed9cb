/*
 * Checks on each step whether the carrier hides in a bush, and holds two life regeneration
 * modifiers for just that time.
 */
#include "combat/buffs/BuffTaoCuteMuncher.h"

#include "sim/ZKUnitEntity.h"

void BuffTaoCuteMuncher::OnBuffAffectStart() {
    buffOn = false;
    elapsedTime = 0;
}

void BuffTaoCuteMuncher::OnBuffAffectProcess() {
    if (!victim->IsHideBush()) return SwitchOff();
    if (buffOn) return;
    buffID1 = Apply({Type::ChangeHPRecoveryRate, ValueType::AddPercent, hpRegenRate});
    // Fixed on entering the bush: 2000 maximum life with hpRatio 0.01 adds 20.
    buffID2 = Apply({Type::ChangeHPRecoveryRate, ValueType::AddConstant, victim->LifePointMax() * hpRatio});
    buffOn = true;
}

void BuffTaoCuteMuncher::SwitchOff() {
    Remove(buffID1);
    Remove(buffID2);
    buffOn = false;
}
