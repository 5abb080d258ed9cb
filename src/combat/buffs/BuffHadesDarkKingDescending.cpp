/*
 * Keeps a magical defence penalty on the enemies near the carrier by taking the whole set back and
 * handing it out anew about once a second. Each pass fills targetUnitList from the front, and the
 * buff id and effect kept there are what the next pass, or the end of the buff, needs to undo it.
 */
#include "combat/buffs/BuffHadesDarkKingDescending.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "data/ZKUtility.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void BuffHadesDarkKingDescending::OnBuffAffectStart() {
    // Fixed at the start: a carrier of level 4 takes 10 from each enemy, even if his level rises
    // meanwhile.
    buffValue = static_cast<float>(victim->level + 6);
    ApplyAffect();
    processTime = 0;
}

void BuffHadesDarkKingDescending::OnBuffAffectProcess() {
    if (processTime < 1) {
        processTime += ZKFixedUpdator::currentStepDelta;
        return;
    }
    processTime = 0;
    ApplyAffect();
}

void BuffHadesDarkKingDescending::ApplyAffect() {
    // The old penalties go first; otherwise an enemy that stays near would gather one more with
    // each pass, and the ids needed to remove them would be overwritten.
    ClearAllBuff();
    size_t used = 0;
    const auto enemies = victim->GetEnemyList();  // a copy: passives that hear of the change may ask for theirs
    for (const auto& side : enemies)
        for (ZKUnitEntity* unit : side) {
            float distance = 0;
            if (unit->IsDead() || unit->IsStructure() || !unit->BasisBuff()) continue;
            if (!ZKUtility::CheckTargetIsInSqrRange(victim, unit, radius, distance)) continue;
            if (used == targetUnitList.size()) targetUnitList.emplace_back();
            TargetUnit& target = targetUnitList[used++];
            target.isUsed = true;
            target.unit = unit;
            target.buffId =
                unit->BasisBuff()->ApplyBasicBuff(Type::ChangeMagicalDefence, ValueType::AddConstant, -buffValue);
            if (unit->IsHero() && unit->Achievement()) unit->Achievement()->setAttack(victim);
            target.effect = HeldEffect::On(unit, ZKUtility::GetSocketBone(unit, Socket::Top), "DebuffMRDown");
        }
}

void BuffHadesDarkKingDescending::ClearAllBuff() {
    for (TargetUnit& target : targetUnitList) {
        // Used slots lie at the front without gaps, so the first unused one ends the search.
        if (!target.isUsed) break;
        target.unit->BasisBuff()->RemoveBuff(target.buffId);
        target.isUsed = false;
        target.effect.Dispose();
    }
}
