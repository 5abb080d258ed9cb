/*
 * Runs the four skills of Hades and the two buffs that go with them. Each skill is a coroutine
 * that shows its clip and sound, leaves early if he is dead or stunned, and then does its work at
 * once or over several steps. The bolt reports its hits through a collector callback, the drain
 * repeats its own blow while its conditions hold, and the gate keeps a servant alive for a limited
 * time. Fear steers its carrier with random goals, while the passive's aura takes back and renews
 * its debuffs about once a second. RegisterHades ties the classes to their names.
 */
#include "skills/heroes/Hades.h"

#include <cmath>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKGameManager.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/Servants.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"
#include "ui/HeldSound.h"

using engine::Vector3;

// Bident -------------------------------------------------------------------------------------------------------------

engine::Task Hades_Skill1::OnSkillSequence(Cast cast) {
    TraceUse();
    StopClips();
    Unit()->SetFacingDirectionImm(cast.dir);
    CrossFade("Skill1");
    // The process ends before the shot, so the bolt's flight does not keep the skill busy; what it
    // hits comes back through UnitCollectorHasChanged.
    SetSkillProcess(false);
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Hades_Skill1");
    // No receiver is passed, so ShootAlong's own one disposes of the missile once its reach of 10
    // is used up.
    ShootAlong({.start = Unit()->WorldProjectileFirePos(),
                .way = cast.dir,
                .speed = 18,
                .radius = 3,
                .reach = 10,
                .tolerance = 1})
        ->SetLinkedEffect("Hero_Hades_Skill1", 0);
}

void Hades_Skill1::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    // One victim is taken per change of the collector, an enemy before a neutral unit, and null
    // means that nobody who entered can be hit. The missile is not disposed of here, which is why
    // it flies on.
    ZKUnitEntity* victim = FirstEntered(collector);
    if (!victim) return;
    Strike(victim, Magical, magicDamage + Unit()->MagicalDamage() * apRatio);
    // The ratio is a positive percentage, so it is negated to slow: 35 becomes a change of -35. A
    // victim killed by the strike gets no slow.
    if (Survives(victim)) ChangeSpeed(victim, -reduceMoveSpeedRatio, slowDuration);
}

// Terror -------------------------------------------------------------------------------------------------------------

engine::Task Hades_Skill2::OnSkillSequence(Cast cast) {
    ZKUnitEntity* victim = cast.target;
    TraceUse();
    CrossFade("Skill2");
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Hades_Skill2");
    // Visibility decides only about the effect. Nothing that changes the match may move under this
    // condition, or clients with different cameras would drift apart.
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position()))
        HeldEffect::On(nullptr, victim->Top(), "Hero_Hades_Skill2", buffTime);
    const int turn = ZKGameManager::Singleton()->RandomInt(0, 18) * 20;  // drawn on every client, seen or not
    // The turn is added to the present rotation about the y axis, in steps of 20 degrees: a draw
    // of 3 turns the victim by 60.
    victim->LocalRotate(victim->object->LocalRotation() *
                        engine::Quaternion::FromEuler({0, static_cast<float>(turn), 0}));
    // Slow and fear get the same buffTime, so neither is meant to outlast the other.
    ChangeSpeed(victim, -slow, buffTime);
    Give(victim, std::make_shared<BuffHadesFear>(), buffTime);
}

// Soul drain ---------------------------------------------------------------------------------------------------------

namespace {

/// What is seen and heard of a soul on its way.
class Stream {
public:
    Stream(ZKUnitEntity* drinker, ZKUnitEntity* victim) : drinker(drinker), victim(victim) {
        // The line has to stay last in this list, because Follow fetches it with back().
        effects = {HeldEffect::On(nullptr, drinker->Center(), "Hero_Hades_Skill3_Absorb"),
                   HeldEffect::On(nullptr, victim->Center(), "Hero_Hades_Skill3_Absorbed", 0, true),
                   HeldEffect::At(drinker->Position(), "Hero_Hades_Skill3_Line")};
        sound = {"Hades_Skill3_Loop", drinker};
        Follow();
    }
    /// The line is one unit long and reaches from one to the other.
    void Follow() const {
        engine::Object* line = effects.back().Object();
        // The line may have no object and either unit may lack a centre; the picture then stays as
        // it was and the drain itself goes on.
        if (!line || !drinker->Center() || !victim->Center()) return;
        const Vector3 start = drinker->Center()->Position(), way = victim->Center()->Position() - start;
        line->SetPosition(start);
        // With both centres on one point there is no direction to face, so the old one is kept and
        // only the length becomes 0.
        if (way.SqrLength() > 0) line->SetForward(way);
        line->SetLocalScale({1, 1, way.Length()});
    }
    // Ends the looping sound together with all three effects, so every way out of the drain loop
    // has to pass through here.
    void End() {
        for (HeldEffect& effect : effects)
            effect.Dispose();
        sound.End();
    }

private:
    ZKUnitEntity *drinker, *victim;
    std::vector<HeldEffect> effects;
    HeldSound sound;
};

}  // namespace

engine::Task Hades_Skill3::OnSkillSequence(Cast cast) {
    TraceUse();
    PlaySound("Hades_Skill3_Ready");
    if (IsUnitDeadOrStunned()) co_return;
    Unit()->SetFacingDirection(WayTo(cast.target));
    CrossFade("Idle");
    CrossFade("Skill3");
    Stream stream(Unit(), cast.target);
    // The first drink comes at once; the loop adds the later ones, each after a full second of
    // steps.
    Drink(cast.target);
    // Both conditions are asked anew before every step: the process time must still run, and Holds
    // must still accept the victim. A victim that dies or steps out of range ends the drain early.
    for (float sinceDrink = 0; IsSkillProcessing() && Holds(cast.target);) {
        stream.Follow();
        sinceDrink += Step;
        if (sinceDrink >= 1) {
            // Counting starts again from 0 rather than from the remainder, so the gap between
            // drinks is a whole number of steps and at least a second.
            sinceDrink = 0;
            Drink(cast.target);
        }
        co_await NextStep{};
    }
    stream.End();
    SetSkillProcess(false);
    StopClip("Skill3");  // he may be on his way already
}

// The range is measured between the two units as they stand now, so either of them can break the
// drain by moving away.
bool Hades_Skill3::Holds(const ZKUnitEntity* victim) const {
    return victim->IsAlive() && ZKUtility::CheckTargetIsInRange(Unit(), victim, distance) && !IsUnitDeadOrStunned();
}

// Deals one portion of damage and heals him by a share of it. With the default values and 100
// magical damage, that is 70 + 100 * 0.5 = 120 for the victim and 45 / 100 * 120 = 54 life for
// him.
void Hades_Skill3::Drink(ZKUnitEntity* victim) const {
    if (!victim->IsAlive()) return;
    ZKComponent_Combat& own = *Unit()->Combat();
    const float damage = magicDamage + own.CurrentMagicalDamage() * apRate;
    Strike(victim, Magical, damage);
    // The share is taken from the amount handed to Strike, not from what the victim loses after
    // its defences.
    own.SetCurrentLifePoint(own.CurrentLifePoint() + damageRatio / 100 * damage);
    HeldEffect::On(nullptr, Unit()->GetRenderingTransform(), "Hero_Jiknyeo_Skill1_HP", 2, true);
}

// Gate of the dead ---------------------------------------------------------------------------------------------------

static constexpr float Radius = 3.5f;  // of the gate

engine::Task Hades_Skill4::OnSkillSequence(Cast cast) {
    const ZKUnitEntity* unit = Unit();
    TraceUse();
    Unit()->SetFacingDirectionImm(WayTo(cast.areaPos));
    StopClips();
    Play("Skill4");
    // The process is closed by hand here, since the regular call further down is not reached on
    // this path.
    if (IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
    PlaySound("Hades_Skill4");
    MarkGround(cast.areaPos, Radius, 0.6f);
    // The wait equals the time the mark lies on the ground, which gives enemies the chance to step
    // out before Slam looks for them.
    co_await WaitForSeconds{0.6f};
    // He is free again from here on, although this coroutine lives on to look after the servant.
    SetSkillProcess(false);
    ShowAt(cast.areaPos, "Hero_Hades_Skill4", 5);
    co_await WaitForSeconds{0.2f};

    ZKUnitEntity* servant = Summon(cast.areaPos);
    Slam(cast.areaPos);
    // The servant stays until existTime has passed or its master dies, whichever comes first; both
    // ways lead to the dismissal below.
    for (float elapsed = 0; elapsed < existTime && unit->IsAlive(); elapsed += Step)
        co_await NextStep{};
    DismissServant(servant);
}

ZKUnitEntity* Hades_Skill4::Summon(Vector3 place) const {
    static const uint32_t cerberus = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Minion, 15, 0);
    ZKUnitEntity* servant = CallServant(*Unit(), cerberus, place, currentSkillLevel);
    // CallServant may return null, so the scaling to half size is guarded.
    if (servant) servant->object->SetLocalScale(engine::One * 0.5f);
    return servant;
}

void Hades_Skill4::Slam(Vector3 place) const {
    // Victims are gathered at the moment of the slam, so whoever left the circle during the two
    // waits is spared.
    for (ZKUnitEntity* victim : EnemiesWithin(place, Radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        Strike(victim, Magical, magicDamage + Unit()->MagicalDamage() * apRatio);
        // Each throw runs as its own coroutine; waiting for one here would lift the victims one
        // after another.
        if (Survives(victim)) ZKFixedUpdator::StartCoroutine(ThrowUnitUp(victim, 10, true));
    }
}

// What his buffs do --------------------------------------------------------------------------------------------------

/// Toward +x and +z; a draw of 0 gives the direction of its axis, two of them the diagonal.
static Vector3 RandomWay() {
    ZKGameManager* game = ZKGameManager::Singleton();
    const float x = game->RandomFloat(), z = game->RandomFloat();
    if (x == 0 || z == 0) return Vector3{x == 0 ? 1.0f : 0.0f, 0, z == 0 ? 1.0f : 0.0f}.Normalized();
    // Inverting the draws favours the axis with the smaller one: x = 0.5 and z = 0.25 give (2, 0,
    // 4), which points more along z. The zero case above keeps this from dividing by 0.
    return Vector3{1 / x, 0, 1 / z}.Normalized();
}

void BuffHadesFear::OnBuffAffectStart() {
    ModifierBuff::OnBuffAffectStart();
    Drive(true);
    // A time of 0 makes the first step without a stun pick a goal at once.
    randTime = 0;
}

void BuffHadesFear::OnBuffAffectProcess() {
    if (IsCarrierStunned()) return victim->MoveControl()->Pause(true);  // not even fear moves it
    if (engine::Clips* clips = ClipsOf(victim)) clips->CrossFade("Run");
    // Until the next pick is due, the carrier keeps running to its last goal.
    if (elapsedTime < randTime) return;
    ZKGameManager* game = ZKGameManager::Singleton();
    const Vector3 way = RandomWay();
    // The remainder lies below 1, so a goal is from 1 to just under 2 units away: a draw of 0.7
    // gives 1.7.
    const float distance = std::fmod(game->RandomFloat(), 1.0f) + 1;
    victim->PathAISystem()->GoForced(victim->Position() + way * distance);
    // The next pick follows after half a second to just under a full one: a draw of 0.7 leaves
    // 0.2, so 0.7 seconds.
    randTime = elapsedTime + std::fmod(game->RandomFloat(), 0.5f) + 0.5f;
}

void BuffHadesFear::OnBuffAffectEnd() {
    Drive(false);
    ModifierBuff::OnBuffAffectEnd();
}

void BuffHadesDarkKingDescending::OnBuffAffectStart() {
    ApplyAffect();
    processTime = 0;
}

void BuffHadesDarkKingDescending::OnBuffAffectProcess() {
    // Time is gathered up to a second between two looks, so a unit that walks in or out is noticed
    // with that delay at most, give or take a step.
    if (processTime < 1) {
        processTime += ZKFixedUpdator::currentStepDelta;
        return;
    }
    processTime = 0;
    ApplyAffect();
}

void BuffHadesDarkKingDescending::ApplyAffect() {
    // Old debuffs go first; otherwise a unit that stays near would collect another one with every
    // look.
    ClearAllBuff();
    size_t used = 0;
    const auto enemies = victim->GetEnemyList();  // a copy: passives that hear of the change may ask for theirs
    for (const auto& side : enemies)
        for (ZKUnitEntity* unit : side) {
            float distance = 0;
            if (unit->IsDead() || unit->IsStructure() || !unit->BasisBuff()) continue;
            if (!ZKUtility::CheckTargetIsInSqrRange(victim, unit, radius, distance)) continue;
            // Slots are filled from the front and the list grows only when all are taken. After a
            // look that found three units and one that finds two, slots 0 and 1 are in use and
            // slot 2 waits.
            if (used == targetUnitList.size()) targetUnitList.emplace_back();
            TargetUnit& target = targetUnitList[used++];
            target.isUsed = true;
            target.unit = unit;
            // The id is kept because ClearAllBuff can take back exactly this debuff only with it.
            target.buffId =
                unit->BasisBuff()->ApplyBasicBuff(Type::ChangeMagicalDefence, ValueType::AddConstant, -buffValue);
            if (unit->IsHero() && unit->Achievement()) unit->Achievement()->setAttack(victim);
            if (unit->IsHero()) target.effect = HeldEffect::On(unit, unit->Top(), "DebuffMRDown");
        }
}

void BuffHadesDarkKingDescending::ClearAllBuff() {
    for (TargetUnit& target : targetUnitList) {
        // Used slots form an unbroken run from the front, so the first free one ends the search.
        if (!target.isUsed) break;
        target.unit->BasisBuff()->RemoveBuff(target.buffId);
        target.isUsed = false;
        target.effect.Dispose();
    }
}

// Passive ------------------------------------------------------------------------------------------------------------

/// Near him nobody is safe from magic.
static void Hades_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    auto darkness = std::make_shared<BuffHadesDarkKingDescending>();
    // The level is read once, when the buff is made: level 5 and a parameter of 10 lower the
    // defence by 15.
    darkness->buffValue = static_cast<float>(target.level) + passive.paramFloat[0];
    // Squared here because the range check compares squared distances: a parameter of 6 is stored
    // as 36.
    darkness->radius = passive.paramFloat[1] * passive.paramFloat[1];
    passive.Give(&target, std::move(darkness));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterHades() {
    DescribeSkill<Hades_Skill1>("Hades_Skill1")
        .Fields<&Hades_Skill1::magicDamage, &Hades_Skill1::apRatio, &Hades_Skill1::reduceMoveSpeedRatio,
                &Hades_Skill1::slowDuration>();
    DescribeSkill<Hades_Skill2>("Hades_Skill2").Fields<&Hades_Skill2::buffTime, &Hades_Skill2::slow>();
    DescribeSkill<Hades_Skill3>("Hades_Skill3")
        .Fields<&Hades_Skill3::magicDamage, &Hades_Skill3::apRate, &Hades_Skill3::damageRatio>();
    DescribeSkill<Hades_Skill4>("Hades_Skill4")
        .Fields<&Hades_Skill4::magicDamage, &Hades_Skill4::apRatio, &Hades_Skill4::existTime>();
    DescribePassive(ZKBuffDefine::Hades_DarkKingDescending, Hades_Passive, 2);
}
