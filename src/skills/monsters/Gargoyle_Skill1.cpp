/*
 * Charges for 1.83 seconds with an effect on the caster's socket, then strikes enemies in a fan
 * with magical damage. GetReady watches the caster at each step, so a stun breaks the charge at
 * once and not at its end. The charge effect is held through all this, and both ways out must
 * dispose of it.
 */
#include "skills/monsters/Gargoyle_Skill1.h"

#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

engine::Task Gargoyle_Skill1::OnSkillSequence(Cast) {
    constexpr float radius = 5, halfAngle = 0.6981317f, windUp = 1.83f;  // 40 degrees
    CrossFade("Skill1");
    PlaySound("Monster_Gargoyle_Skill");
    HeldEffect charge = HeldEffect::On(nullptr, ZKUtility::FindTransform(Unit()->object, "Socket_Skill1"),
                                       "Boss_Gargoyle_Skill", 0, true);
    Warn("Boss_Gargoyle_Ground", windUp);
    bool isStopped = false;
    co_await GetReady(windUp, isStopped);
    if (isStopped) {
        SetSkillProcess(false);
        charge.Dispose();
        co_return;
    }
    // The damage is dealt as magical, but its amount comes from the caster's physical damage, and
    // victims are chosen by the physical test.
    for (ZKUnitEntity* victim : EnemiesInFan(Unit()->FacingDirection(), radius, halfAngle))
        if (ZKUtility::IsSpecialPhysicalAttackEffective(victim)) Strike(victim, Magical, PhysicalAmount());
    charge.Dispose();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterGargoyle_Skill1() {
    DescribeSkill<Gargoyle_Skill1>("Gargoyle_Skill1")
        .Fields<&Gargoyle_Skill1::damagePercent, &Gargoyle_Skill1::magicalDamage>();
}
