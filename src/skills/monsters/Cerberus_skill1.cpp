/*
 * Waits three seconds, then lets GetTarget choose a victim and acts by its typeCode. One with the
 * caster's own typeCode dies and the caster's life is filled up; another takes a physical strike.
 * GetTarget is more than a question: when it finds neither an ally nor a given target, it also
 * starts PushTarget on enemies nearby. Those pushes run on their own beside the sequence.
 */
#include "skills/monsters/Cerberus_skill1.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

using engine::Vector3;

static constexpr float Reach = 4;

engine::Task Cerberus_skill1::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    StopClips();
    co_await WaitForSeconds{3};
    ZKUnitEntity* victim = GetTarget(cast);
    // Nobody was in reach and no target was given, so the cast ends without clip or effect.
    if (!victim) co_return;
    const bool isOwnKind = victim->typeCode == unit->typeCode;
    CrossFade(isOwnKind ? "Attack1" : "Skill1");
    HeldEffect::At(unit->Position(), unit->FacingDirection(),
                   isOwnKind ? "Monster_Cerberus_SkillAura" : "Monster_Cerberus_SkillAttack", 3);
    if (!isOwnKind) co_return Strike(victim, Physical, PhysicalAmount());
    ZKGameWorldEvent::Die(victim, unit);
    unit->Combat()->SetCurrentLifePoint(unit->LifePointMax());
    ZKDebugTracer::Trace("\nCerverus Skill1 : {0} HP : {1}", unit->object->name, unit->LifePoint());
}

// Tries three sources in order: an active, living ally nearby, the target of the cast, then
// enemies in reach. Call it once per cast, as the last source sets pushes going.
ZKUnitEntity* Cerberus_skill1::GetTarget(const Cast& cast) const {
    const ZKUnitEntity* unit = Unit();
    const auto sqrDistance = [unit](const ZKUnitEntity* other) {
        return (other->Position() - unit->Position()).SqrLength();
    };
    for (ZKUnitEntity* ally : unit->TeamInfo()->ourUnitList) {
        if (ally == unit || ally->CurrentActivation() != ZKEntityObject::ActivationType::Activated) continue;
        // Squares are compared to spare the root: 4 * 4 = 16. An ally at exactly 4 is too far,
        // while an enemy at exactly 4 still counts below.
        if (ally->IsDead() || ally->IsStructure() || sqrDistance(ally) >= Reach * Reach) continue;
        return ally;
    }
    // Taken without a look at the distance; with a target given, nobody is pushed.
    if (cast.target) return cast.target;
    ZKUnitEntity* last = nullptr;
    for (const auto& side : unit->GetEnemyList())
        for (ZKUnitEntity* enemy : side) {
            if (sqrDistance(enemy) > Reach * Reach) continue;
            // The first in list order, not the nearest. With several sides, the one from the last
            // side is returned and takes the strike.
            last = enemy;
            ZKFixedUpdator::StartCoroutine(PushTarget(enemy, cast.dir));
            break;  // one of each side
        }
    return last;
}

engine::Task Cerberus_skill1::PushTarget(ZKUnitEntity* victim, Vector3 way) const {
    constexpr float speed = 15;
    // The id is kept so that just this stun can be taken off after the push, when the timed one
    // follows.
    const int stunned = victim->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    // An infinite vector stands for no direction; the victim is then pushed straight away from the
    // caster.
    if (ZKUtility::IsInfinity(way)) way = victim->Position() - Unit()->Position();
    co_await PushUnit(victim, way, Reach, speed);
    victim->BasisBuff()->RemoveBuff(stunned);
    Stun(victim, 1);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterCerberus_skill1() {
    DescribeSkill<Cerberus_skill1>("Cerberus_skill1").Fields<&Cerberus_skill1::damagePercent>();
}
