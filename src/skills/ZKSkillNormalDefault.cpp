#include "skills/ZKSkillNormalDefault.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffMiHoPearl.h"
#include "combat/buffs/BuffPoseidonPowerOfWater.h"
#include "combat/buffs/BuffRedEffect.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/base/Random.h"
#include "engine/scene/Clips.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/ZKSoundContainer.h"

using Code = ZKBuffDefine::Code;

void ZKSkillNormalDefault::OnCreate() {
    ZKSkillDefaultAttack::OnCreate();
    identifier = ZKSkillScriptDefine::Normal_Attack_Melee;
}

ZKSkillScriptBase* ZKSkillNormalDefault::InitWithData(engine::Object* skills, const SkillInfo& info) {
    const SkillInfo::DefaultMeleeInfo& data = *info.defaultMelee;
    totalProcessTime = data.totalProcessTime;
    areaRad = data.areaRad;
    distance = data.distance;
    damageHitTime = data.damageHitTime;
    animationNames = data.animationName;
    attackSounds = data.attackSound;
    hitSounds = data.hitSound;
    hitEffectNames = data.hitEffect;
    attackEffectNames = data.attackEffect;
    hasHitEffect = !hitEffectNames.empty();
    Cache(hitEffectNames);
    Cache(attackEffectNames);
    return TakePlace(skills);
}

bool ZKSkillNormalDefault::StartSkillProcessing() {
    if (!Begin()) return false;
    if (Unit()->Buff()->IsBuffActive(Code::SunWuKong_MightyCloud))
        Unit()->Buff()->RemoveBuff(Code::SunWuKong_MightyCloud);
    ZKFixedUpdator::StartCoroutine(Attack(target));
    return true;
}

engine::Task ZKSkillNormalDefault::Attack(ZKUnitEntity* victim) {
    if (!victim) co_return SetSkillProcess(false);
    Unit()->SetFacingDirection(victim->Position() - Unit()->Position());
    int index = DrawClip();
    const std::string clip = index < 0 ? "" : animationNames[static_cast<size_t>(index)];
    const float speed = PlayClip(index);
    index = std::max(index, 0);
    HeldEffect swing = Swing(victim, index);
    if (!attackSounds.empty()) {
        const bool fits = index < static_cast<int>(attackSounds.size());
        ZKSoundContainer::PlaySound(fits ? attackSounds[static_cast<size_t>(index)] : Any(attackSounds), Unit(), speed);
    }
    const float delay = damageHitTime / speed;
    ZKDebugTracer::Trace("\n{0} Range Attack delay : {1}", Unit()->object->name, delay);

    bool isBroken = false;
    co_await Wait(victim, delay, isBroken);
    if (isBroken) {
        swing.Dispose();
        BreakOff(clip);
        co_return;
    }
    Hit(victim);
}

float ZKSkillNormalDefault::PlayClip(int index) {
    constexpr float withoutClip = 0.5f;
    engine::Clips* clips = parent->SelfAnimation();
    if (index < 0 || !clips) return withoutClip;
    const std::string& name = animationNames[static_cast<size_t>(index)];
    engine::ClipState* state = clips->State(name);
    const float attackTime = Unit()->AttackSpeedRate();
    if (!state || state->Length() <= 0 || attackTime <= 0) return withoutClip;
    state->speed = state->Length() / attackTime;
    clips->CrossFade(name);
    state->time = 0;
    clips->CrossFade("Idle");  // below, on its own layer
    return state->speed;
}

HeldEffect ZKSkillNormalDefault::Swing(ZKUnitEntity* victim, int& index) {
    if (attackEffectNames.empty()) return {};
    if (index >= static_cast<int>(attackEffectNames.size())) index = 0;
    return HeldEffect::At(Unit()->WorldProjectileFirePos(), victim->Position() - Unit()->Position(),
                          attackEffectNames[static_cast<size_t>(index)], 2);
}

void ZKSkillNormalDefault::Hit(ZKUnitEntity* victim) {
    ZKUnitEntity* unit = Unit();
    const auto has = [unit](Code code) { return unit->Buff()->IsBuffActive(code); };
    if (!hitSounds.empty()) {
        const std::string& drawn = Any(hitSounds);
        ZKSoundContainer::PlaySound(has(Code::Chiwoo_LightningClub) ? "Chiyou_Skill1_Hit" : drawn, unit, 0);
    }
    if (unit->Is(ZKGameDataDefine::ENTITYTYPE_PHYSICAL_ATTACKTYPE) &&
        ZKUtility::IsNormalPhysicalAttackEffective(victim)) {
        ZKAffect::AffectCallback callback;
        if (hasHitEffect)
            callback = [this](ZKUnitEntity* shooter, ZKUnitEntity* hit, uint32_t bits, float damage) {
                OnAffectResult(shooter, hit, bits, damage);
            };
        ZKAffect::ApplyAffect(object->name, unit, victim,
                              ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_DEFAULT_ATTACK,
                              unit->PhysicalDamage(), callback);
    }
    if (has(Code::MiHoPearl) && victim->IsAlive() && !victim->IsStructure()) ThrowPearl(victim);
    TellBuffs(victim);
    if (parent->passiveSkill) parent->passiveSkill->OnDefaultAttack(victim);
}

void ZKSkillNormalDefault::ThrowPearl(ZKUnitEntity* victim) {
    ZKUnitEntity* unit = Unit();
    const auto* pearl = unit->Buff()->Item<BuffMiHoPearl>(Code::MiHoPearl);
    ZKAffect::ApplyAffect(object->name, unit, victim, ZKAffect::PlainMagical, pearl->BuffDamage());
    Stun(victim, 1);
    unit->Buff()->RemoveBuff(Code::MiHoPearl);
}

/// Some buffs and the skills that made them take part in every blow.
void ZKSkillNormalDefault::TellBuffs(ZKUnitEntity* victim) {
    ZKComponent_Buff& buffs = *Unit()->Buff();
    ZKSkillScriptBase* first = parent->GetSkillBySlotType(ZKSkillScriptDefine::SLOT_SPECIAL_ATTACK);
    if (buffs.IsBuffActive(Code::Chiwoo_LightningClub) && first) {
        first->target = victim;
        first->OnEvent(0);
    }
    if (buffs.IsBuffActive(Code::MasterWong_MartialArts) && first) first->OnEvent(0);
    if (auto* water = buffs.Item<BuffPoseidonPowerOfWater>(Code::Poseidon_PowerOfWater)) water->AttackTarget(victim);
    if (auto* red = buffs.Item<BuffRedEffect>(Code::RedEffect)) red->OnBuffDefaultAttack(victim);
}

void ZKSkillNormalDefault::OnAffectResult(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t bits, float damage) {
    if (hasHitEffect && ZKUtility::IsPositionVisibleToCamera(victim->Position())) {
        const bool isMartial = shooter && shooter->Buff()->IsBuffActive(Code::MasterWong_MartialArts);
        HeldEffect::On(nullptr, victim->Hitted(), isMartial ? "Hero_MasterWong_Skill1_Hit" : Any(hitEffectNames), 2,
                       true);
    }
    if (bits & ZKAffect::RESULT_CRITICAL) ZKAffect::DefaultCriticalEffectRoutine(shooter, victim, bits, damage);
    if (bits & ZKAffect::RESULT_AVOIDED) ZKAffect::DefaultAvoidedEffectRoutine(shooter, victim, bits, damage);
}
