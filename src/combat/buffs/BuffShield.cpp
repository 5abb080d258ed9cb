/*
 * Builds the shield from two further buffs on the same carrier, one that reduces skill damage and
 * one that reflects it. The reduction's callback leads to EndBuff, which takes off the rest and
 * then informs the owner through `callback`.
 */
#include "combat/buffs/BuffShield.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffReduceDamage.h"
#include "combat/buffs/BuffReflectDamage.h"

void BuffShield::OnBuffAffectStart() {
    auto reduction = std::make_shared<BuffReduceDamage>(reduceRate);
    reduction->totalDuration = totalDuration;
    reduction->reduceType = BuffReduceDamage::ReduceDamageType::SkillAttack;
    // It keeps the shield: a shield that replaces another one loses its slot to the old one's end.
    reduction->SetCallBack([shield = shared_from_this(), this] { EndBuff(); });
    parent->ApplyBuff(reduction, 1, victim);

    auto reflection = std::make_shared<BuffReflectDamage>(reflectRate);
    reflection->reflectType = BuffReflectDamage::ReflectDamageType::SkillAttack;
    parent->ApplyBuff(reflection, 1, victim);
}

// Leaves the reduction alone, since it is the reduction's own callback that leads here.
void BuffShield::EndBuff() {
    parent->RemoveBuff(buffCode);
    parent->RemoveBuff(ZKBuffDefine::ReflectDamage);
    if (callback) callback();
}

// Takes off all three by code and does not call `callback` itself.
void BuffShield::RemoveAtOnce() {
    for (auto code : {ZKBuffDefine::ReduceDamage, ZKBuffDefine::ReflectDamage, buffCode})
        parent->RemoveBuff(code);
}
