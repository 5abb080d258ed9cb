/*
 * Puts a new curse on the target of each default attack, naming the carrier as its shooter.
 */
#include "combat/buffs/BuffRedEffect.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffRedEffectCurse.h"
#include "sim/ZKUnitEntity.h"

void BuffRedEffect::OnBuffDefaultAttack(ZKUnitEntity* target) {
    if (target && target->Buff()) target->Buff()->ApplyBuff(std::make_shared<BuffRedEffectCurse>(), 1, victim);
}
