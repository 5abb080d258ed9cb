/*
 * Stuns the target of a default attack for one second and then removes the buff; structures and
 * targets that fail the check leave it in place.
 */
#include "combat/buffs/BuffWhiteRabbitJockerCard.h"

#include "combat/ZKComponent_Buff.h"
#include "data/ZKUtility.h"
#include "sim/ZKUnitEntity.h"

void BuffWhiteRabbitJockerCard::OnDefaultAttack(ZKUnitEntity* target) {
    if (target->IsStructure() || !ZKUtility::IsNormalPhysicalAttackEffective(target)) return;
    Stun(target, 1);
    parent->RemoveBuff(buffCode);
}
