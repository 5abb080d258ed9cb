/*
 * After two seconds, strikes the enemies wherever they are, then freezes, slows and reveals those
 * still alive. The place of the cast only says where the effect appears. Strikes come first and
 * the frost in a second pass, so the dead are left out of it.
 */
#include "skills/monsters/Khazhad_Skill1.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

void Khazhad_Skill1::InfoCollectingStage() {
    // Set before the base stage, which starts the collecting of the area. It does not limit the
    // hits.
    areaRad = 3;
    AreaMonsterSkill::InfoCollectingStage();
}
engine::Task Khazhad_Skill1::OnSkillSequence(Cast cast) {
    const ZKUnitEntity* unit = Unit();
    Play("Skill1");
    co_await WaitForSeconds{2};
    if (IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
    // The camera test looks at the caster, not at the place, and guards the effect alone; the
    // strikes must not depend on it.
    if (IsOnCamera() && !ZKUtility::IsInfinity(cast.areaPos))
        HeldEffect::At(cast.areaPos, "Boss_Khazhad_ActiveSkill", 4);
    for (ZKUnitEntity* victim : Enemies())
        if (ZKUtility::IsSpecialPhysicalAttackEffective(victim)) Strike(victim, Magical, PhysicalAmount());
    // The caster is asked again after its strikes: dead or stunned by now, it freezes nobody.
    if (unit->IsAlive() && !unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned)) FreezeEnemy();
}

void Khazhad_Skill1::FreezeEnemy() const {
    for (ZKUnitEntity* victim : Enemies()) {
        if (!victim->IsAlive()) continue;
        Freeze(victim, 1);
        // A new buff for each victim, so that none shares its state with another.
        auto slow = std::make_shared<ZKBuffMoveSpeed>();
        slow->addSpeed = -slowPercent;
        slow->customEffectName = "Hero_Skadi_Skill1_Slow";
        // Freeze and slow begin together, so the slow is still felt for a second after the frost.
        Give(victim, std::move(slow), 2);
        Reveal(victim);
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterKhazhad_Skill1() {
    DescribeSkill<Khazhad_Skill1>("Khazhad_Skill1")
        .Fields<&Khazhad_Skill1::damagePercent, &Khazhad_Skill1::slowPercent>();
}
