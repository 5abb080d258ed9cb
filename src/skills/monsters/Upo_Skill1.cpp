/*
 * Slams the ground in two phases, 1.05 and 0.9 seconds, under one mark that lasts for both. The
 * caster is checked once after the first and at each step of the second, when the slam's effect is
 * already out. If the cast survives, enemies around are struck, stunned and given a BuffAirFly.
 */
#include "skills/monsters/Upo_Skill1.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffAirFly.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

engine::Task Upo_Skill1::OnSkillSequence(Cast) {
    constexpr float radius = 6.5, rise = 1.05f, fall = 0.9f;
    ZKUnitEntity* unit = Unit();
    Play("Skill1");
    Warn(damageRadius, rise + fall);
    co_await WaitForSeconds{rise};
    if (IsUnitDeadOrStunned()) co_return;
    HeldEffect slam = HeldEffect::At(unit->Position(), unit->FacingDirection(), "Boss_Upo_Skill", 3);
    bool isStopped = false;
    co_await GetReady(fall, isStopped);
    // The effect would otherwise play on for a slam that never lands.
    if (isStopped) co_return slam.Dispose();
    // Measured from where the caster stands now, with the fixed radius and not damageRadius.
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Strike(victim, Physical, PhysicalAmount());
        Stun(victim, 1.5f);
        victim->Buff()->ApplyBuff(std::make_shared<BuffAirFly>(), 1, unit);
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUpo_Skill1() {
    DescribeSkill<Upo_Skill1>("Upo_Skill1").Fields<&Upo_Skill1::damagePercent, &Upo_Skill1::damageRadius>();
}
