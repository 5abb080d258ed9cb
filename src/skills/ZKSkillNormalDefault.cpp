/*
 * Carries one melee default attack from its table row to the damage. StartSkillProcessing lets
 * Begin decide and then starts the coroutine Attack, which shows the swing at once, waits for the
 * moment of the blow and then deals it. The speed that PlayClip answers ties these steps together:
 * it scales both the delay and the pitch of the swing. An attack broken off during the wait takes
 * back its swing effect and clip and never reaches Hit.
 */
#include "skills/ZKSkillNormalDefault.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "data/SkillIdentifiers.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/base/Random.h"
#include "engine/scene/Clips.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/ZKSoundContainer.h"

void ZKSkillNormalDefault::OnCreate() {
    ZKSkillDefaultAttack::OnCreate();
    identifier = ZKSkillScriptDefine::Normal_Attack_Melee;
}

// The row must have its melee part, since the pointer is followed without a test.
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
    ZKFixedUpdator::StartCoroutine(Attack(target));
    return true;
}

// The victim is a parameter, so a later change of target does not redirect a blow under way.
// Without a victim the busy flag is lowered again, or the unit would stay busy for an attack that
// does not happen.
engine::Task ZKSkillNormalDefault::Attack(ZKUnitEntity* victim) {
    if (!victim) co_return SetSkillProcess(false);
    Unit()->SetFacingDirection(victim->Position() - Unit()->Position());
    int index = DrawClip();
    const std::string clip = index < 0 ? "" : animationNames[static_cast<size_t>(index)];
    const float speed = PlayClip(index);
    // DrawClip answers -1 without clips, but from here on the number is a subscript for effects
    // and sounds.
    index = std::max(index, 0);
    // Swing may set index back to 0, and the sound follows it: with 3 clips, 2 effects and 3
    // sounds, a drawn 2 becomes 0 and sound 0 is played.
    HeldEffect swing = Swing(victim, index);
    if (!attackSounds.empty()) {
        const bool fits = index < static_cast<int>(attackSounds.size());
        ZKSoundContainer::PlaySound(fits ? attackSounds[static_cast<size_t>(index)] : Any(attackSounds), Unit(),
                                    Pitch(speed));
    }
    // A clip of 1.2 seconds pressed into an attack of 0.6 runs at speed 2, so a hit time of 0.4
    // comes after 0.2 seconds.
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

// Each way out answers a speed above 0, because Attack divides by it. The 0.5 used without a clip
// doubles the hit time.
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
    // The same clip may be drawn twice in a row and has to start from its beginning again.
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

// Damage needs a unit of the physical attack type and a victim open to such attacks; the buffs and
// the passive skill are told of the blow in either case. A hit sound from the buffs' look goes
// before those of the row.
void ZKSkillNormalDefault::Hit(ZKUnitEntity* victim) {
    ZKUnitEntity* unit = Unit();
    if (!hitSounds.empty()) {
        const std::string_view own = unit->Buff()->LookOfAttack().hitSound;
        ZKSoundContainer::PlaySound(own.empty() ? Any(hitSounds) : std::string(own), unit, Pitch());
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
    unit->Buff()->DefaultAttackHits(victim);
    if (parent->passiveSkill) parent->passiveSkill->OnDefaultAttack(victim);
}

// The camera decides about the hit effect alone: the displays for critical and avoided blows
// depend on their result bits and start out of view too.
void ZKSkillNormalDefault::OnAffectResult(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t bits, float damage) {
    if (hasHitEffect && ZKUtility::IsPositionVisibleToCamera(victim->Position())) {
        const std::string_view own = Unit()->Buff()->LookOfAttack().hitEffect;
        HeldEffect::On(nullptr, victim->Hitted(), own.empty() ? Any(hitEffectNames) : std::string(own), 2, true);
    }
    if (bits & ZKAffect::RESULT_CRITICAL) ZKAffect::DefaultCriticalEffectRoutine(shooter, victim, bits, damage);
    if (bits & ZKAffect::RESULT_AVOIDED) ZKAffect::DefaultAvoidedEffectRoutine(shooter, victim, bits, damage);
}
