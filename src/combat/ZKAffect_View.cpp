// What players see of a hit. None of it changes the match.

#include "combat/ZKAffect.h"

#include <unordered_map>

#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "data/ZKUtility.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Ref.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Clips.h"
#include "match/Outside.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKMeshEffectContainer.h"

using engine::Vector3;

static constexpr float OthersSize = 0.7f;  // of the own champion's numbers
// With 2000 life, a hit below 100 is small.
static constexpr float SmallHit = 0.05f;   // of his life; a crowd deals many
static constexpr std::string_view CriticalColor = "[FFB13D]";
static constexpr int BarrierClips = 4;

// Units serve as keys by address only; they are never reached through this map.
static engine::Single<std::unordered_map<const ZKUnitEntity*, float>> nextNumbers;  // when others may have theirs

// Own hits are those the player takes as well as those he deals.
static bool IsOwnHit(const ZKUnitEntity* shooter, const ZKUnitEntity* victim) {
    return victim->IsPlayer() || (shooter && shooter->IsPlayer());
}

/// Numbers of others are left out where many fight; elsewhere they are fewer, so that one's own can be read.
static bool IsNumberShown(const ZKUnitEntity* shooter, const ZKUnitEntity* victim) {
    constexpr float pause = 0.7f;  // seconds
    if (ZKGlobalData::Singleton()->isRejoining) return false;
    if (IsOwnHit(shooter, victim)) return true;
    if (GameTerms::Current()->isLaneMatch()) return false;
    // A unit asked about for the first time gets an entry of 0, so its first number needn't wait.
    float& next = (*nextNumbers)[victim];
    const float now = engine::Clock::Time();
    if (now < next) return false;
    // Saying yes also books the pause, so ask only when a number is really wanted. Shown at 10.0,
    // the next may come at 10.7; a hit at 10.5 is skipped and doesn't lengthen the wait.
    next = now + pause;
    return true;
}

// Searches by path until the label is found, then keeps it with the effect for later hits. Null if
// the effect has no such label.
static engine::Label* FindLabel(ZKMeshEffectWrapper& effect) {
    if (!effect.storage)
        if (const engine::Object* label = effect.meshEffect->Find("Panel/HitDamage"))
            effect.storage = label->Get<engine::Label>();
    return effect.storage;
}

void ZKAffect::DisplayDamage(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue, float damage) {
    // Before the filters below, so a unit flinches even where its number isn't shown. The strength
    // is the share of its full life that the hit takes.
    if (damage > 0 && victim->AnimComponent())
        victim->AnimComponent()->Flinch(shooter, damage / victim->LifePointMax());
    constexpr float least = 0.5f;  // less would be a 0
    // The damage is tested first, so that a hit too small to show doesn't use up the victim's
    // pause.
    if (damage < least || !IsNumberShown(shooter, victim)) return;
    const bool isPhysical = resultBitValue & RESULT_PHYSICAL_DAMAGE, isCritical = resultBitValue & RESULT_CRITICAL;
    if (!isPhysical && !(resultBitValue & RESULT_MAGICAL_DAMAGE)) return;
    // One of four effects: physical or magical, each with an "Ally" form for victims of the own
    // team. Physical wins if both bits are set.
    std::string name = isPhysical ? "HitDmg" : "MagicalHitDmg";
    if (victim->IsMyTeam()) name += "Ally";
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(name);
    engine::Label* label = effect ? FindLabel(*effect) : nullptr;
    if (!label) return;

    label->text = engine::Format("{0}{1:0}", isCritical ? CriticalColor : "", damage);
    // Numbers of small hits are smaller and gone sooner: they would pile up beside him.
    const bool isSmall = victim->IsPlayer() && damage < victim->LifePointMax() * SmallHit;
    // An own hit has size 1, or 2 if critical; a hit among others, or a small one on the player,
    // has 0.7, or 1.4 if critical.
    const float size = (isCritical ? 2 : 1) * (IsOwnHit(shooter, victim) && !isSmall ? 1 : OthersSize);
    engine::Object& number = *effect->meshEffect;
    // The place depends on the size of the text, so the label must have its new text by now.
    number.SetPosition(ZKUtility::TowardsCamera(Outside::PlaceForNumber(*victim, label->TextSize() * size), 1));
    number.SetRotation({});
    number.SetLocalScale(ZKUtility::SCALE_NORMAL * size);
    const float seconds = isSmall ? 0.6f : 1;
    // The curves get the same time as the effect, so the number's movement fits into its shorter
    // or longer life.
    effect->SetNcCurveAnimationTime(seconds);
    effect->StartEffect(seconds);
}

void ZKAffect::DefaultEffectRoutine(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                                    float damage) {
    // A blocked hit shows the barrier alone. The other bits add up: a critical physical hit runs
    // both routines.
    if (resultBitValue & RESULT_BLOCKED) return DefaultStoneSkinEffectRoutine(shooter, victim, resultBitValue, damage);
    if (resultBitValue & RESULT_PHYSICAL_DAMAGE) DefaultPhysicalEffectRoutine(shooter, victim, resultBitValue, damage);
    if (resultBitValue & RESULT_MAGICAL_DAMAGE) DefaultMagicalEffectRoutine(shooter, victim, resultBitValue, damage);
    if (resultBitValue & RESULT_CRITICAL) DefaultCriticalEffectRoutine(shooter, victim, resultBitValue, damage);
    if (resultBitValue & RESULT_AVOIDED) DefaultAvoidedEffectRoutine(shooter, victim, resultBitValue, damage);
}

void ZKAffect::DefaultStoneSkinEffectRoutine(ZKUnitEntity*, ZKUnitEntity* victim, uint32_t, float) {
    engine::Object* hitted = victim->Hitted();
    // The effect is fetched only after this test, so none is taken for a victim out of view.
    if (!hitted || !ZKUtility::IsPositionVisibleToCamera(hitted->Position())) return;
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect("StoneSkinBarrier");
    if (!effect) return;
    const int number = engine::Random::Range(0, BarrierClips);
    engine::Log::Debug("EffectNum = {0}", number);
    effect->SetToAttachOnTarget(hitted);
    effect->StartEffect(1);
    if (auto* clips = effect->meshEffect->GetBelow<engine::Clips>()) {
        const auto& states = clips->States();
        // The model may have fewer clips than BarrierClips; a number past the last one passes an
        // empty name instead of reading beyond the list.
        clips->Play(number < static_cast<int>(states.size()) ? states[number].Name() : "");
    }
}

void ZKAffect::DefaultCriticalEffectRoutine(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t, float) {
    // Shown only to the player whose own hero struck; criticals of his summoned units don't count.
    if (!shooter || !shooter->IsHero() || shooter != ZKScene_GamePlay::OwnHero()) return;
    const engine::Object* top = victim->Top();
    if (!top || !ZKUtility::IsPositionVisibleToCamera(top->Position())) return;
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect("CriticalEffect");
    if (!effect) return;
    effect->meshEffect->SetPosition(ZKUtility::TowardsCamera(top->Position(), 1));
    effect->StartEffect(1);
}
