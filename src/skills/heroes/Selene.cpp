/*
 * Plays out four magical skills and moves the small moon that goes with their caster. The skills
 * are coroutines: one shares its damage among all it finds, one hands a shield to its caster, one
 * strikes a single target in turns, and the last sends a missile whose arrival starts a second
 * coroutine for the blast. Numbers of hers are read when the damage is worked out, which for the
 * last skill is after the flight. The moon hooks itself into her animation component once and from
 * then on is told each clip she plays. RegisterSelene ties skills and moon to their names and
 * fields.
 */
#include "skills/heroes/Selene.h"

#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffHitFly.h"
#include "combat/buffs/BuffShield.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"
#include "ui/ZKSoundContainer.h"

using engine::Vector3;

// Moonfall -----------------------------------------------------------------------------------------------------------

engine::Task Selene_Skill1::OnSkillSequence(Cast cast) {
    Begin(WayTo(cast.areaPos), "Skill1");
    co_await WaitForSeconds{0.1f};
    SetSkillProcess(false);
    ShowAt(cast.areaPos, "Hero_Selene_Skill1", 3);
    ZKSoundContainer::PlaySound("Selene_Skill1", cast.areaPos, Unit());

    std::vector<ZKUnitEntity*> victims = EnemiesWithin(cast.areaPos, effectRadius);
    // Must come before the division, so that enemies whom magic cannot touch do not use up a
    // share.
    std::erase_if(victims, [](const ZKUnitEntity* unit) { return !ZKUtility::IsSpecialMagicalAttackEffective(unit); });
    // 300 damage is 100 each for three victims and 300 for one alone. With nobody there this
    // divides by zero, but as floats, and the loop below then has nobody to give it to.
    const float share =
        (magicalDamage + Unit()->MagicalDamage() * strToDamageRatio) / static_cast<float>(victims.size());
    for (ZKUnitEntity* victim : victims) {
        // The share is the same for all, so without damage nobody is slowed either.
        if (share <= 0) continue;
        StrikeAnyhow(victim, Magical, share);
        if (Survives(victim)) ChangeSpeed(victim, -reduceMoveSpeedRatio, slowDuration);
    }
}

// Moon mirror --------------------------------------------------------------------------------------------------------

engine::Task Selene_Skill2::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    if (ZKUtility::IsPositionVisibleToCamera(unit->Position())) PlaySound("Selene_Skill2");
    auto shield = std::make_shared<BuffShield>();
    shield->reflectRate = defenceIncreaseRate;
    // The effect starts right here, as the capture is made, and the callback owns it from then on.
    // It goes out when the shield calls back.
    shield->callback = [shell = HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Selene_Skill2")]() mutable {
        shell.Dispose();
    };
    // The buff carries the time, so the sequence has nothing to wait for.
    Give(unit, shield, duration);
    co_return;
}

// Three crescents ----------------------------------------------------------------------------------------------------

engine::Task Selene_Skill3::OnSkillSequence(Cast cast) {
    constexpr int hits = 3;
    ZKUnitEntity* victim = cast.target;
    CrossFade("Idle");
    CrossFade("Skill3");
    co_await WaitForSeconds{0.5f};
    // Decided once for all three hits, by where the victim stands before the first.
    const bool isSeen = ZKUtility::IsPositionVisibleToCamera(victim->Position());
    const float damage = static_cast<float>(magicDamage) + Unit()->MagicalDamage() * adToDamageRatio;
    // Life is checked again after each pause. If the first hit kills, the other two are dropped,
    // not passed on to somebody else.
    for (int hit = 0; hit < hits && victim->IsAlive(); ++hit) {
        if (isSeen) {
            PlaySound("Selene_Skill3");
            HeldEffect::On(nullptr, victim->GetRenderingTransform(), "Hero_Selene_Skill3", hit == 0 ? 1 : 0.5f);
        }
        // A float divided by a whole number, so nothing is lost: 90 + 100 * 0.6 = 150 gives 50 a
        // hit.
        Strike(victim, Magical, damage / hits);
        co_await WaitForSeconds{0.5f};
    }
}

// Full moon ----------------------------------------------------------------------------------------------------------

engine::Task Selene_Skill4::OnSkillSequence(Cast cast) {
    constexpr float height = 1.5f, shortest = 0.01f;  // where she stands herself it must arrive too
    TraceUse();
    CrossFade("Idle");
    CrossFade("Skill4");
    if (ZKUtility::IsPositionVisibleToCamera(cast.areaPos)) PlaySound("Selene_Skill4");
    const Vector3 start = Unit()->Position() + Vector3{0, height, 0};
    // Takes the height of the start, so the moon flies level whatever the height of the chosen
    // place.
    const Vector3 way = Vector3{cast.areaPos.x, start.y, cast.areaPos.z} - start;
    // Cast on her own spot the way has no length and gives no direction; she then keeps the one
    // she has.
    if (way.SqrLength() > 0) Unit()->SetFacingDirectionImm(way.Normalized());
    const auto arrive = [this](ZKRangeChecker& end) {
        // The place is read before the missile is disposed of, and goes to Burst by value, since
        // that runs on after both are gone.
        const Vector3 center = end.GetParentMissileObject()->Position();
        Dispose(end.GetParentMissileObject());
        ZKFixedUpdator::StartCoroutine(Burst(center));
    };
    // At this speed a place 9 away is reached in 0.6 seconds.
    ShootAlong({.start = start, .way = way, .speed = 15, .radius = 1.5f, .reach = std::max(way.Length(), shortest)},
               arrive)
        ->SetLinkedEffect("Hero_Selene_Special_Missile", 0);
    // She is free as soon as the moon is on its way; flight and blast go on without this sequence.
    SetSkillProcess(false);
    co_return;
}

engine::Task Selene_Skill4::Burst(Vector3 center) const {
    constexpr float radius = 4.5f;
    ShowAt(center, "Hero_Selene_Special_Explosion", 3);
    co_await WaitForSeconds{0.5f};
    // Looked up after the wait, so who leaves the circle in that half second escapes, and who
    // walks in is struck.
    for (ZKUnitEntity* victim : EnemiesWithin(center, radius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        StrikeAnyhow(victim, Magical, magicalDamage + Unit()->MagicalDamage() * strToDamageRatio);
        if (!Survives(victim)) continue;
        auto blast = std::make_shared<BuffHitFly>();
        blast->damageCenter = center;
        victim->Buff()->ApplyBuff(blast, 1, Unit());  // lasts as long as the way
    }
}

// Her companion ------------------------------------------------------------------------------------------------------

void Selene_Moon::FirstFrame() {
    // Without her model or its animation component the moon is never linked and plays no clips;
    // LateFrame still holds its rotation.
    auto* animation = selene ? selene->Get<ZKComponent_Animation>() : nullptr;
    if (!animation) return engine::Log::Debug("Selene AnimationComponent is null");
    if (!object->Children().empty()) moonAnimation = object->Children().front()->Get<engine::Clips>();
    // The link lies in her component and may be called when the moon is gone, so it holds a Ref
    // and asks it first.
    animation->linkedAnimation.emplace_back([moon = engine::Ref<Selene_Moon>(this)](std::string_view clip) {
        if (moon) moon->PlayAnimation(clip);
    });
}

void Selene_Moon::PlayAnimation(std::string_view clip) {
    if (!moonAnimation) return;
    lockRotation = clip != "Die" && clip != "Win";
    // Her rotation is copied once, as the clip starts. LateFrame leaves it alone until another
    // clip locks it again.
    if (!lockRotation) object->SetRotation(selene->Rotation());
    // The moon need not have all her clips; for one it lacks, it goes on with what it plays.
    if (moonAnimation->State(clip)) moonAnimation->CrossFade(clip);
}

void Selene_Moon::LateFrame() {
    // Done late in each frame, to undo any turn the moon took during it.
    if (lockRotation) object->SetRotation({});
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterSelene() {
    DescribeSkill<Selene_Skill1>("Selene_Skill1")
        .Fields<&Selene_Skill1::effectRadius, &Selene_Skill1::magicalDamage, &Selene_Skill1::strToDamageRatio,
                &Selene_Skill1::reduceMoveSpeedRatio, &Selene_Skill1::slowDuration>();
    DescribeSkill<Selene_Skill2>("Selene_Skill2")
        .Fields<&Selene_Skill2::defenceIncreaseRate, &Selene_Skill2::duration>();
    DescribeSkill<Selene_Skill3>("Selene_Skill3")
        .Fields<&Selene_Skill3::magicDamage, &Selene_Skill3::adToDamageRatio>();
    DescribeSkill<Selene_Skill4>("Selene_Skill4")
        .Fields<&Selene_Skill4::effectRadius, &Selene_Skill4::magicalDamage, &Selene_Skill4::strToDamageRatio>();
    // The moon is a plain component, not a skill. Its own clips are not listed because FirstFrame
    // finds them.
    engine::Describe<Selene_Moon>("Selene_Moon").Fields<&Selene_Moon::selene, &Selene_Moon::lockRotation>();
}
