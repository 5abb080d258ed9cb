#include "skills/monsters/Cerberus_skill1.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/HeldEffect.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector3;

static constexpr float Reach = 4;

engine::Task Cerberus_skill1::OnSkillSequence() {
    ZKUnitEntity* unit = Unit();
    StopClips();
    co_await WaitForSeconds{3};
    GetTarget();
    if (!target) co_return;
    const bool isOwnKind = target->typeCode == unit->typeCode;
    CrossFade(isOwnKind ? "Attack1" : "Skill1");
    HeldEffect::At(RenderPoint(), unit->FacingDirection(),
                   isOwnKind ? "Monster_Cerberus_SkillAura" : "Monster_Cerberus_SkillAttack", 3);
    if (!isOwnKind) co_return Strike(target, Physical);
    ZKGameWorldEvent::Die(target, unit);
    unit->Combat()->SetCurrentLifePoint(unit->LifePointMax());
    ZKDebugTracer::Trace("\nCerverus Skill1 : {0} HP : {1}", unit->object->name, unit->LifePoint());
}

void Cerberus_skill1::GetTarget() {
    const ZKUnitEntity* unit = Unit();
    const auto sqrDistance = [unit](const ZKUnitEntity* other) {
        return (other->Position() - unit->Position()).SqrLength();
    };
    for (ZKUnitEntity* ally : unit->TeamInfo()->ourUnitList) {
        if (ally == unit || ally->CurrentActivation() != ZKEntityObject::ActivationType::Activated) continue;
        if (ally->IsDead() || ally->IsStructure() || sqrDistance(ally) >= Reach * Reach) continue;
        target = ally;
        return;
    }
    if (target) return;
    for (const auto& side : unit->GetEnemyList())
        for (ZKUnitEntity* enemy : side) {
            if (sqrDistance(enemy) > Reach * Reach) continue;
            target = enemy;
            ZKFixedUpdator::StartCoroutine(PushTarget(enemy));
            break;  // one of each side
        }
}

engine::Task Cerberus_skill1::PushTarget(ZKUnitEntity* victim) {
    constexpr float speed = 15;
    const int stunned = victim->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    const Vector3 start = victim->Position();
    const Vector3 way = ZKUtility::IsInfinity(dir) ? victim->Position() - Unit()->Position() : dir;
    Vector3 stop;
    bool isBlocked = false;
    ZKUtility::CalcBlockingPoint(start, start + way.Normalized() * Reach, stop, isBlocked);
    const float arrival = (stop - start).Length() / speed;
    if (!(start == stop))
        for (float elapsed = 0; elapsed <= arrival; elapsed += ZKFixedUpdator::currentStepDelta) {
            victim->SetPosition(engine::Lerp(start, stop, elapsed / arrival));
            co_await NextStep{};
        }
    victim->SetPosition(stop);
    victim->BasisBuff()->RemoveBuff(stunned);
    Stun(victim, 1);
}
