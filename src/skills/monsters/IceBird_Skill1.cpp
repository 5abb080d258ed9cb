/*
 * Makes the caster invincible, winds up for two seconds, then strikes around it five times and at
 * last freezes enemies around the place of the cast. The storm is centred on the caster, the frost
 * on cast.areaPos, which was fixed beforehand. The invincible buff spans the whole sequence, so
 * each way out has to remove it by its id.
 */
#include "skills/monsters/IceBird_Skill1.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

static constexpr float Radius = 5;

engine::Task IceBird_Skill1::OnSkillSequence(Cast cast) {
    constexpr int ticks = 5;
    constexpr float frozen = 6.3f;  // seconds until the storm has passed
    ZKUnitEntity* unit = Unit();
    StopClips();
    CrossFade("Skill1");
    const int invincibleBuff =
        unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Invincible, ZKBasisBuffDefine::ValueType::OnOff, 0);
    Warn(Radius, frozen);
    co_await WaitForSeconds{0.33f};
    HeldEffect::At(unit->Position(), unit->FacingDirection(), "Monster_IceBird_Skill", 6);
    co_await WaitForSeconds{1.67f};
    if (IsUnitDeadOrStunned()) {
        unit->BasisBuff()->RemoveBuff(invincibleBuff);
        co_return SetSkillProcess(false);
    }
    // Starts full so that the first hit falls at once, two seconds into the cast.
    float damageTime = 1;
    for (int damageCount = 0; damageCount < ticks;) {
        if (damageTime < 1) {
            // A step that hits adds no time, so hits are one second and one step apart. The fifth
            // comes a little after six seconds, near the end of the mark.
            damageTime += ZKFixedUpdator::currentStepDelta;
        } else {
            damageTime = 0;
            ++damageCount;
            for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), Radius))
                if (ZKUtility::IsSpecialPhysicalAttackEffective(victim)) Strike(victim, Magical, PhysicalAmount());
        }
        co_await NextStep{};
    }
    // An infinite place means that none was given; then there is no frost.
    if (!ZKUtility::IsInfinity(cast.areaPos)) FreezeEnemy(cast.areaPos);
    unit->BasisBuff()->RemoveBuff(invincibleBuff);
}

void IceBird_Skill1::FreezeEnemy(engine::Vector3 center) const {
    for (ZKUnitEntity* victim : EnemiesWithin(center, Radius))
        if (victim->IsAlive()) Freeze(victim, 3);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterIceBird_Skill1() {
    DescribeSkill<IceBird_Skill1>("IceBird_Skill1").Fields<&IceBird_Skill1::damagePercent>();
}
