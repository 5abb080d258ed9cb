/*
 * Carries one ranged default attack through two waits: first until the clip reaches the moment of
 * the shot, then until the missile arrives. Attack runs the whole sequence as a coroutine, and
 * damage falls at its very end, so a victim that dies or hides during the flight takes none.
 * Structures and other units part ways in Hit: a structure's damage grows with successive shots at
 * one hero, while the others bring in their buffs and passive skill. What the camera sees decides
 * about effects and some sounds, not about damage.
 */
#include "skills/ZKSkillRangeDefault.h"

#include <algorithm>

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffAddAttackDamage.h"
#include "data/SkillIdentifiers.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/scene/Clips.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"
#include "ui/ZKSoundContainer.h"

using Code = ZKBuffDefine::Code;

void ZKSkillRangeDefault::OnCreate() {
    ZKSkillDefaultAttack::OnCreate();
    identifier = ZKSkillScriptDefine::Normal_Attack_Ranged;
}

// The row must have its ranged part, since the pointer is followed without a test. Effects and the
// projectile's mesh are cached here, ahead of the first shot.
ZKSkillScriptBase* ZKSkillRangeDefault::InitWithData(engine::Object* skills, const SkillInfo& info) {
    const SkillInfo::DefaultRangeInfo& data = *info.defaultRange;
    totalProcessTime = data.totalProcessTime;
    areaRad = data.areaRad;
    distance = data.distance;
    animationNames = data.animationName;
    firingSound = data.firingSound;
    hitSounds = data.hitSound;
    firingEffectNames = data.firingEffect;
    hitEffectNames = data.hitEffect;
    meshProjectileName = data.projectileName;
    projectileSpeed = data.speed;
    projectileFireTime = data.fireTime;
    isLookAtTarget = data.isLookAtTarget;
    Cache(firingEffectNames);
    Cache(hitEffectNames);
    ZKMeshEffectContainer::CachingMeshEffect(meshProjectileName);
    return TakePlace(skills);
}

bool ZKSkillRangeDefault::StartSkillProcessing() {
    if (!Begin()) return false;
    ZKFixedUpdator::StartCoroutine(Attack(target));
    return true;
}

// The victim is held as a parameter through both waits and read on each step of the flight, so it
// has to stay a valid object until the missile is gone. Without a victim the busy flag is lowered
// at once.
engine::Task ZKSkillRangeDefault::Attack(ZKUnitEntity* victim) {
    if (!victim) co_return SetSkillProcess(false);
    const int index = DrawClip();
    const std::string clip = index < 0 ? "" : animationNames[static_cast<size_t>(index)];
    const float speed = PlayClip(index);
    if (isLookAtTarget) Unit()->SetFacingDirection(victim->Position() - Unit()->Position());
    // Speed 0 means that no clip runs, and the fire time then counts as it stands. Otherwise it
    // shrinks with the clip: 0.6 seconds at speed 1.5 become 0.4.
    const float delay = speed == 0 ? projectileFireTime : projectileFireTime / speed;
    ZKDebugTracer::Trace("\n{0} Range Attack delay : {1}", Unit()->object->name, delay);

    bool isBroken = false;
    co_await Wait(victim, delay, isBroken);
    // Nothing has been fired yet, so only the clip has to be broken off.
    if (isBroken) co_return BreakOff(clip);

    ZKMissileObject* missile = Fire(victim);
    // Fire gives the missile an empty callback, so its arrival is noticed here, by asking on each
    // step whether its range checker is still active.
    while (missile->rangeChecker.isActive) {
        if (victim->IsDead() || victim->Buff()->IsBuffActive(Code::Hide))
            co_return ZKMissileFactory::Singleton()->DisposeMissile(missile);
        co_await NextStep{};
    }
    // The trace reads the missile's name and therefore comes before the missile goes back to the
    // factory.
    ZKDebugTracer::Trace("\n{0} Hit : {1}", missile->object->name, victim->object->name);
    ZKMissileFactory::Singleton()->DisposeMissile(missile);
    Hit(victim);
}

// The stance, or Idle where there is none, is started before the attack clip is looked up, so the
// unit still has a pose when that clip turns out to be unusable.
float ZKSkillRangeDefault::PlayClip(int index) {
    engine::Clips* clips = index < 0 ? nullptr : parent->SelfAnimation();
    if (!clips) return 0;
    clips->Stop();
    clips->CrossFade(clips->State("Attack_Stance") ? "Attack_Stance" : "Idle");
    const std::string& name = animationNames[static_cast<size_t>(index)];
    engine::ClipState* state = clips->State(name);
    const float attackTime = Unit()->AttackSpeedRate();
    if (!state || state->Length() <= 0 || attackTime <= 0) {
        engine::Log::Debug("No animation !!!! : {0} rand : {1} ani : [{2}]", Unit()->object->name, index, name);
        return 0;
    }
    // A clip of 1 second for an attack of 0.8 runs at speed 1.25 and so fills the attack exactly.
    state->speed = state->Length() / attackTime;
    state->weight = 1;
    clips->CrossFade(name);
    return state->speed;
}

ZKMissileObject* ZKSkillRangeDefault::Fire(ZKUnitEntity* victim) {
    ZKUnitEntity* unit = Unit();
    const engine::Vector3 start = unit->WorldProjectileFirePos();
    if (!firingSound.empty()) ZKSoundContainer::PlaySound(Any(firingSound), unit, Pitch());
    if (!firingEffectNames.empty())
        HeldEffect::At(start, victim->Position() - unit->Position(), Any(firingEffectNames), 1);

    ZKMissileObject* missile = ZKMissileFactory::Singleton()->GetNewMissile();
    // The missile follows its course whether or not it can be seen; the mesh is linked further
    // down, only for a start in view of the camera. The moment of the hit must not hang on that
    // test.
    missile->LaunchAfter(victim, start, projectileSpeed, [](ZKRangeChecker&) {});
    ZKDebugTracer::Trace("{0} 발사 : {1}", unit->object->name, missile->object->name);
    const engine::Vector3 goal = victim->Position();
    ZKDebugTracer::Trace("({0}, {1}, {2}) => ({3}, {4}, {5})", start.x, start.y, start.z, goal.x, goal.y, goal.z);

    if (ZKUtility::IsPositionVisibleToCamera(start) && !meshProjectileName.empty()) {
        const std::string_view own = unit->Buff()->LookOfAttack().projectile;
        missile->SetLinkedEffect(own.empty() ? meshProjectileName : std::string(own), 0);
    }
    return missile;
}

// A structure's shot ignores defence and reflection and skips the buffs and the passive skill. For
// other units these two are told of the hit even if the victim is not open to physical attacks.
void ZKSkillRangeDefault::Hit(ZKUnitEntity* victim) {
    ZKUnitEntity* unit = Unit();
    if (unit->IsStructure()) {
        constexpr uint32_t bits = ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_DEFENCE |
                                  ZKAffect::RESULT_DEFAULT_ATTACK | ZKAffect::RESULT_IGNORE_REFLECT;
        // CalculateDamageToTarget also counts the shot, so it must be called just once for each
        // hit.
        ZKAffect::ApplyAffect(object->name, unit, victim, bits, CalculateDamageToTarget(victim));
    } else {
        if (unit->Is(ZKGameDataDefine::ENTITYTYPE_PHYSICAL_ATTACKTYPE) &&
            ZKUtility::IsNormalPhysicalAttackEffective(victim))
            HitWithBuffs(victim);
        unit->Buff()->DefaultAttackHits(victim);
        if (parent->passiveSkill) parent->passiveSkill->OnDefaultAttack(victim);
    }
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position())) ShowHit(victim);
}

void ZKSkillRangeDefault::HitWithBuffs(ZKUnitEntity* victim) {
    ZKUnitEntity* unit = Unit();
    ZKComponent_Buff& buffs = *unit->Buff();
    ZKAffect::ApplyAffect(object->name, unit, victim,
                          ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_DEFAULT_ATTACK, unit->PhysicalDamage());
    // The added damage is a second, magical hit that uses up its buff; against a structure the
    // buff is kept for a later shot. With 40 from the buff, level 5 and 100 magical damage it
    // comes to 40 + 5 + 10 = 55.
    if (const auto* added = buffs.Item<BuffAddAttackDamage>(Code::AddAttackDamage); added && !victim->IsStructure()) {
        const float damage = added->AdditionalDamage() + static_cast<float>(unit->level) + 0.1f * unit->MagicalDamage();
        // The amount is worked out before this, since the pointer to the buff should not be used
        // after its removal.
        buffs.RemoveBuff(Code::AddAttackDamage);
        ZKAffect::ApplyAffect(
            object->name, unit, victim,
            ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_DEFAULT_ATTACK,
            damage);
    }
}

// The sound is placed where the victim is drawn, so a victim without a rendering transform gets
// none.
void ZKSkillRangeDefault::ShowHit(ZKUnitEntity* victim) {
    if (!hitEffectNames.empty())
        HeldEffect::At(ZKUtility::TowardsCamera(victim->ProjectileHitPos(), 0.85f), Any(hitEffectNames), 0.5f);
    ZKSoundWrapper* sound = hitSounds.empty() ? nullptr : ZKSoundContainer::GetSound(Any(hitSounds));
    if (!sound || !victim->GetRenderingTransform()) return;
    sound->selfTransform->SetPosition(victim->GetRenderingTransform()->Position());
    sound->source->pitch = Pitch();
    sound->SetMaker(Unit());
    sound->StartSound(2);
}

// With 150 physical damage, shots at a hero of 1000 life deal 250, 350, 450 and then 450 each
// time. Another target starts again at the first share. The count also rises against victims that
// are no heroes, but adds nothing there.
float ZKSkillRangeDefault::CalculateDamageToTarget(ZKUnitEntity* victim) {
    static constexpr float shareOfLife[] = {0.1f, 0.2f, 0.3f};
    if (!victim) {
        // The count may stay as it is: the next victim differs from null and sets it to 0.
        prevTarget = nullptr;
        return 0;
    }
    // The limit of 2 is the last subscript of shareOfLife, so both have to change together.
    attackCount = victim == prevTarget ? std::min(attackCount + 1, 2) : 0;
    prevTarget = victim;
    const float bonus = victim->IsHero() ? victim->LifePointMax() * shareOfLife[attackCount] : 0;
    return Unit()->PhysicalDamage() + bonus;
}
