/*
 * After two seconds of gathering strength, deals five blows around the caster, 0.2 seconds apart.
 * The caster is checked before each blow, and a stop cancels those that are left. Victims are
 * gathered anew each time, so one who walks out escapes the rest.
 */
#include "skills/monsters/GolemAbaddon_Skill1.h"

#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

engine::Task GolemAbaddon_Skill1::OnSkillSequence(Cast) {
    constexpr int hits = 5;
    constexpr float radius = 6, lastHit = 3.2f;  // seconds
    const ZKUnitEntity* unit = Unit();
    Play("Skill1");
    Warn(damageRadius, lastHit);
    bool isStopped = false;
    co_await GetReady(2, isStopped);
    for (int hitCount = 0; hitCount < hits; ++hitCount) {
        // isStopped tells only of the wind-up; between the blows the second test does the work.
        if (isStopped || IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
        HeldEffect::At(unit->Position(), unit->FacingDirection(), "Boss_Golem_Skill", 3);
        PlaySound("Monster_Abaddon_Skill");
        // Each blow has the full amount: 100 physical damage with 20 percent added makes 120, and
        // 600 for one who stays for all five.
        for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius))
            if (ZKUtility::IsSpecialPhysicalAttackEffective(victim)) Strike(victim, Physical, PhysicalAmount());
        co_await WaitForSeconds{0.2f};
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterGolemAbaddon_Skill1() {
    // damageRadius changes the mark alone; the blows keep their own radius of 6.
    DescribeSkill<GolemAbaddon_Skill1>("GolemAbaddon_Skill1")
        .Fields<&GolemAbaddon_Skill1::damagePercent, &GolemAbaddon_Skill1::damageRadius>();
}
