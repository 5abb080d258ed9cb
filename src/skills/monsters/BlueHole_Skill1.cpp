/*
 * Gives the enemies a wind-up of 0.53 seconds to see the mark on the ground, then stuns those in a
 * fan before the caster. The mark runs beside the sequence, which waits by itself. No strike is
 * made here: stunTime alone decides what a victim suffers.
 */
#include "skills/monsters/BlueHole_Skill1.h"

#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

engine::Task BlueHole_Skill1::OnSkillSequence(Cast) {
    constexpr float radius = 6, halfAngle = 0.7853982f, windUp = 0.53f;  // 45 degrees
    Play("Skill1");
    Warn("Monster_Elemental_Ground", windUp);
    co_await WaitForSeconds{windUp};
    // A caster that dies or is stunned in the wind-up loses the cast before the sound, the effect
    // and the stun.
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Monster_Bluehole_Skill");
    HeldEffect::At(Unit()->WorldProjectileFirePos(), Unit()->FacingDirection(), "Monster_Elemental_Skill", 2);
    // The facing is read again after the wait, so the fan follows a turn made meanwhile.
    for (ZKUnitEntity* victim : EnemiesInFan(Unit()->FacingDirection(), radius, halfAngle))
        if (ZKUtility::IsSpecialMagicalAttackEffective(victim)) Stun(victim, stunTime);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterBlueHole_Skill1() {
    DescribeSkill<BlueHole_Skill1>("BlueHole_Skill1")
        .Fields<&BlueHole_Skill1::damagePercent, &BlueHole_Skill1::stunTime>();
}
