/*
 * Puts -70 percent physical defence on the turret for one second if a living enemy minion is in
 * range. CheckBuff starts it and the step method runs it out.
 */
#include "combat/buffs/BuffTower.h"

#include "data/ZKUtility.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void BuffTower::StartBuff() {
    const ZKGamePlay_TeamInfo* enemies = victim->EnemyInfo();
    if (!enemies) return;
    // The range check takes the square: a range of 8 is passed as 64.
    const float range = victim->AttackRange() * victim->AttackRange();
    for (const ZKUnitEntity* unit : enemies->ourUnitList) {
        float distance = 0;
        if (unit->IsDead() || !unit->IsMinion()) continue;
        if (!ZKUtility::CheckTargetIsInSqrRange(victim, unit, range, distance)) continue;
        isOnBuff = true;
        buffID = Apply({Type::ChangePhysicalDefence, ValueType::AddPercent, -70});
        buffTime = 1;
        // One minion is enough; further ones do not add to the effect.
        return;
    }
}

void BuffTower::OnBuffAffectProcess() {
    if (!isOnBuff) return;
    buffTime -= ZKFixedUpdator::currentStepDelta;
    if (buffTime > 0) return;
    Remove(buffID);
    isOnBuff = false;
}
