/*
 * Runs Poseidon's four skills and the water charge of his passive, mostly as coroutines that
 * advance step by step. Each sea dragon lives inside the coroutine of the cast that summoned it,
 * and these coroutines share one small array of slots. The charge, the geyser and the whirl strike
 * first and then stun, throw or pull only those who survive. The passive hands him a buff whose
 * missile later calls back into that buff, which hurts the target, heals him and resets the
 * passive's count. RegisterPoseidon at the end makes the skills and the passive known.
 */
#include "skills/heroes/Poseidon.h"

#include <algorithm>

#include "ai/ZKComponent_AI.h"
#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffHitFly.h"
#include "combat/buffs/BuffReduceDamage.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_SelfTileUpdator.h"
#include "match/Outside.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/Servants.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKFakeShadow.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"
#include "ui/HeldSound.h"

using engine::Vector3;

// Shared by the charge, the geyser and the whirl's last blow, so a change here alters all three.
// The dragon's bites use Magical instead.
static constexpr uint32_t Water =
    ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_IGNORE_AVOIDANCE;  // can be critical

// For units other than the caster, here the dragon: the skill's own CrossFade moves Poseidon. A
// unit without clips is passed over.
static void CrossFadeOf(const ZKUnitEntity* unit, const char* clip) {
    if (engine::Clips* clips = ClipsOf(unit)) clips->CrossFade(clip);
}

// Sea dragon ---------------------------------------------------------------------------------------------------------

static constexpr float SearchInterval = 0.2f;  // seconds

void Poseidon_Skill1::OnUnitDeath() {
    HeldEffect::At(Unit()->Position(), "Hero_Poseidon_Die", 2);
}

// The coroutine lasts as long as its dragon, so several can run at once, each holding a different
// slot. Whatever way the dragon ends, the slot is reset as the last act, and only then can
// TakeDragon hand it out again.
engine::Task Poseidon_Skill1::OnSkillSequence(Cast cast) {
    TraceUse();
    SeaDragon* dragon = TakeDragon();
    if (!dragon) {
        Outside::ReportFault("SeaDragon Index is -1", "Poseidon_Skill1.OnSkillSequence()");
        co_return;
    }
    // Squared once for each use, so that Prey can compare squared lengths without a root: a range
    // of 6 lets through squares up to 36. Dragons already on the field use the new value too.
    sqrPetRange = petRange * petRange;
    // The slot counts as taken from here on. This has to happen before the first wait, or another
    // cast could pick the same one.
    dragon->state = State::Searching;
    Unit()->SetFacingDirectionImm(WayTo(cast.areaPos));
    CrossFade("Idle");
    CrossFade("Skill1");
    dragon->unit = Summon(cast.areaPos);
    // Without a unit there is nothing to live through, and the slot is given back at once.
    if (dragon->unit) co_await Live(dragon);
    *dragon = {};
}

/// The first free one; null when all are taken. With two on the field the oldest has to go.
Poseidon_Skill1::SeaDragon* Poseidon_Skill1::TakeDragon() {
    const auto isFree = [](const SeaDragon& dragon) { return dragon.state == State::Free; };
    // Of three slots, fewer than two free means that at least two dragons are out.
    if (std::ranges::count_if(dragons, isFree) < 2) {
        SeaDragon* oldest = &dragons.front();
        for (SeaDragon& dragon : dragons)
            if (!isFree(dragon) && dragon.time > oldest->time) oldest = &dragon;
        // This only makes the oldest one's time run out. Its own coroutine sees that at its next
        // loop check, or after the bites it is busy with, and frees the slot itself; the new
        // dragon therefore needs another slot right now.
        oldest->time = petTime;
    }
    const auto free = std::ranges::find_if(dragons, isFree);
    return free == dragons.end() ? nullptr : &*free;
}

// The servant gets the skill's level and stands on the ground, at height 0, whatever height the
// aimed place has. Null when no servant could be called.
ZKUnitEntity* Poseidon_Skill1::Summon(Vector3 place) const {
    static const uint32_t kind = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Monster, 45, 0);
    ZKUnitEntity* dragon = CallServant(*Unit(), kind, {place.x, 0, place.z}, currentSkillLevel);
    if (!dragon) return nullptr;
    dragon->LookAt(engine::Zero);
    // From here Live and Hunt decide what the dragon does; its AI would interfere with them.
    dragon->AI()->StopAI(true);
    // It stands like a structure. Its footprint is counted by kind, so it is lifted meanwhile.
    dragon->SelfTileUpdator()->SetMarkAsWall(false);
    // The type has to change between the two calls around it: the footprint is taken away under
    // the old kind and put down again under the new one.
    dragon->typeCode |= ZKGameDataDefine::ENTITYTYPE_STRUCTURE;
    dragon->SelfTileUpdator()->SetMarkAsWall(true);
    if (dragon->fakeShadow) dragon->object->Remove(dragon->fakeShadow);
    return dragon;
}

// First the dragon rises for 0.45 seconds, in which it neither bites nor ages. Then each step
// either counts down the rest after a bite or brings the next search nearer, until its time is up
// or it has been killed. The body effect is held here and has to be disposed of before the dragon
// leaves.
engine::Task Poseidon_Skill1::Live(SeaDragon* dragon) {
    ZKUnitEntity* unit = dragon->unit;
    if (engine::Clips* clips = ClipsOf(unit)) clips->Play("Skill1");
    HeldEffect body = HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Poseidon_Skill1_Body");
    if (body) ZKSoundContainer::PlaySound("Poseidon_Skill1_Summon", unit);
    co_await WaitForSeconds{0.45f};
    CrossFadeOf(unit, "Idle");
    dragon->time = 0;
    // Starting with a full interval makes the first step search at once, instead of after 0.2
    // seconds.
    sinceSearch = SearchInterval;
    while (dragon->time < petTime && unit->IsAlive()) {
        constexpr float recovery = 1;  // seconds
        // Only this loop adds to its age. While Hunt is awaited the loop stands still, so time
        // spent biting is not taken from petTime.
        dragon->time += Step;
        if (dragon->state == State::Recovering) {
            dragon->sinceAttack += Step;
            if (dragon->sinceAttack >= recovery) {
                dragon->state = State::Searching;
                // The rest is over, so the next step may search without waiting for another
                // interval.
                sinceSearch = SearchInterval;
            }
        } else if ((sinceSearch += Step) >= SearchInterval) {
            sinceSearch = 0;
            // Awaited, not started on its own: the dragon can't search again or leave in the
            // middle of a bite.
            co_await Hunt(dragon);
        }
        co_await NextStep{};
    }
    body.Dispose();
    Leave(unit);
}

/// One of the other side, then a neutral one.
engine::Task Poseidon_Skill1::Hunt(SeaDragon* dragon) {
    ZKUnitEntity* unit = dragon->unit;
    // Both lists get a turn in the same hunt, so it may bite twice, 0.8 seconds each. The prey of
    // the second list is looked for only after the first bite has landed.
    for (const size_t side : {0, 1}) {
        ZKUnitEntity* prey = Prey(*dragon, side);
        if (!prey) continue;
        // Set before the wait, so that the rest follows as soon as Hunt returns. A second bite
        // sets the count back to 0, but since the count stands still during a hunt, the rest is
        // one full second either way.
        dragon->state = State::Recovering;
        dragon->sinceAttack = 0;
        unit->SetFacingDirection(prey->Position() - unit->Position());
        CrossFadeOf(unit, "Attack1");
        co_await WaitForSeconds{0.8f};
        // The dragon is the one who deals the damage, but its strength comes from Poseidon at the
        // moment of the bite. With 60 petMagicalDamage, a ratio of 0.5 and 100 magical damage of
        // his, a bite is worth 110.
        ZKAffect::ApplyAffect(unit->object->name, unit, prey, Magical,
                              petMagicalDamage + Unit()->MagicalDamage() * petApRatio);
        if (!prey->VisibleToCamera()) continue;
        HeldEffect::On(nullptr, prey->Center(), "Hero_Poseidon_NormalHit", 2);
        ZKSoundContainer::PlaySound("Poseidon_Skill1_Hit", prey);
    }
}

// Takes the first suitable unit in the list's own order, not the nearest. Range is measured from
// the dragon, not from Poseidon. Null when nobody fits.
ZKUnitEntity* Poseidon_Skill1::Prey(const SeaDragon& dragon, size_t side) const {
    const auto& units = Unit()->GetEnemyList()[side];
    const auto found = std::ranges::find_if(units, [&](const ZKUnitEntity* unit) {
        return ZKUtility::IsSpecialMagicalAttackEffective(unit) &&
               (unit->Position() - dragon.unit->Position()).SqrLength() <= sqrPetRange;
    });
    return found == units.end() ? nullptr : *found;
}

void Poseidon_Skill1::Leave(ZKUnitEntity* dragon) const {
    // It may have been killed already, which also ends Live. Only one whose time ran out still has
    // to die here.
    if (dragon->IsAlive()) ZKGameWorldEvent::ForceDie(dragon, nullptr);  // nobody's kill
    if (dragon->AnimComponent()) dragon->AnimComponent()->PlayAnimation("Die");
    if (dragon->VisibleToCamera()) {
        HeldEffect::At(dragon->Position(), dragon->object->Forward(), "Hero_Poseidon_Skill1_Die", 1);
        ZKSoundContainer::PlaySound("Poseidon_Skill1_Die", dragon);
    }
}

// Tidal charge -------------------------------------------------------------------------------------------------------

bool Poseidon_Skill2::MakesSenseNow() const {
    return IsTargetInTheOpen();
}

// The way is measured once, at the start: he rides to where the victim stood, even if it walks on.
// The blow at the end still goes to the victim itself. Both ways out end the skill process and
// take the invincibility back.
engine::Task Poseidon_Skill2::OnSkillSequence(Cast cast) {
    constexpr float speed = 10, gap = 1.5f, gushTime = 0.1f;
    ZKUnitEntity *unit = Unit(), *victim = cast.target;
    const Vector3 way = Vector3{victim->Position().x, 0, victim->Position().z} - unit->Position();
    const Vector3 velocity = way.Normalized() * speed;
    TraceUse();
    StopClips();
    unit->SetFacingDirectionImm(way.Normalized());
    Play("Skill2_A");
    HeldEffect wave;
    if (unit->VisibleToCamera()) {
        wave = HeldEffect::On(nullptr, unit->GetRenderingTransform(), "Hero_Poseidon_Skill2", 0, true);
        PlaySound("Poseidon_Skill2");
    }

    const int invincible = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Invincible);
    // He stops 1.5 short of the victim. From 7.5 away the ride takes (7.5 - 1.5) / 10 = 0.6
    // seconds; from nearer than the gap the value is below 0 and the loop is skipped.
    const float duration = (way.Length() - gap) / speed;
    bool hasGushed = false, isStopped = false;
    {
        // Lives only in this block, so its end comes before the wave goes and before the blow,
        // whether he arrived or was stopped.
        const RestsOnOpenGround landing(unit);
        for (float elapsed = 0; elapsed < duration;) {
            // Being invincible doesn't spare him this test: death or a stun breaks off the ride,
            // and then the victim is neither struck nor stunned.
            isStopped = IsUnitDeadOrStunned();
            if (isStopped) break;
            unit->SetPosition(unit->Position() + velocity * Step);
            unit->SetFacingDirection(velocity);
            elapsed += Step;
            // The gush comes 0.1 seconds before arrival, in the example after 0.5 of 0.6 seconds.
            // The exchange lets it happen once, although the condition stays true for the
            // remaining steps.
            if (elapsed >= duration - gushTime && !std::exchange(hasGushed, true)) Gush();
            co_await NextStep{};
        }
    }
    wave.Dispose();
    // Stands before the branch so that a broken ride loses the protection as well.
    unit->BasisBuff()->RemoveBuff(invincible);
    if (isStopped) {
        unit->MoveControl()->Pause(false);
        co_return SetSkillProcess(false);
    }
    // Only for rides so short that the loop never ran.
    if (!hasGushed) Gush();
    Strike(victim, Water, magicalDamage + unit->MagicalDamage() * apRatio);
    // Started on its own because the stun may outlast the skill, which ends 0.4 seconds later.
    if (Survives(victim)) ZKFixedUpdator::StartCoroutine(Stun(victim, stunTime));
    co_await WaitForSeconds{0.4f};
    SetSkillProcess(false);
}

void Poseidon_Skill2::Gush() const {
    StopClips();
    Play("Skill2_B");
    HeldEffect::At(Unit()->Position(), "Hero_Poseidon_Skill2_Up", 2);
}

// Needs nothing of the skill, only its arguments. The water is held for exactly as long as
// StunUnit runs.
engine::Task Poseidon_Skill2::Stun(ZKUnitEntity* victim, float seconds) {
    HeldEffect water = HeldEffect::On(nullptr, victim->GetRenderingTransform(), "Hero_Poseidon_Skill2_Stun");
    co_await StunUnit(victim, seconds, true);
    water.Dispose();
}

// Geyser -------------------------------------------------------------------------------------------------------------

/// Champions before others.
std::vector<ZKUnitEntity*> Poseidon_Skill3::Victims() const {
    constexpr float radius = 5.5f;
    constexpr size_t considered = 20, count = 3;
    std::vector<ZKUnitEntity*> near = Enemies();
    // The edge is left out here: squares from 30.25 upwards are dropped.
    std::erase_if(near, [&](const ZKUnitEntity* unit) {
        return !ZKUtility::IsSpecialMagicalAttackEffective(unit) ||
               (unit->Position() - Unit()->Position()).SqrLength() >= radius * radius;
    });
    // Only the first 20 near ones are considered, so a champion further down the list gets no
    // preference. The minimum keeps resize from adding null entries to a shorter list.
    near.resize(std::min(near.size(), considered));
    // Stable, so that the list's order holds within both groups. If the fourth and the ninth of
    // ten are champions, the victims are the fourth, the ninth and the first.
    std::ranges::stable_partition(near, &ZKUnitEntity::IsHero);
    near.resize(std::min(near.size(), count));
    return near;
}

engine::Task Poseidon_Skill3::OnSkillSequence(Cast) {
    TraceUse();
    Play("Skill3");
    HeldEffect::At(Unit()->Position(), "Hero_Poseidon_Skill3_Floor", 2);
    // Chosen once, before anyone is hurt, so a death from the first blow doesn't move somebody
    // else up.
    const std::vector<ZKUnitEntity*> victims = Victims();
    if (!victims.empty()) ZKSoundContainer::PlaySound("Poseidon_Skill3", victims.front());
    for (ZKUnitEntity* victim : victims) {
        ShowAt(victim->Position(), "Hero_Poseidon_Skill3_Water", 3);
        Strike(victim, Water, magicalDamage + Unit()->MagicalDamage() * apRatio);
        // Each victim flies in a coroutine of its own; awaiting them here would throw them one
        // after the other.
        if (Survives(victim)) ZKFixedUpdator::StartCoroutine(Throw(victim));
    }
    co_return;
}

engine::Task Poseidon_Skill3::Throw(ZKUnitEntity* victim) {
    constexpr uint32_t fall = ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_DEFENCE |
                              ZKAffect::RESULT_IGNORE_AVOIDANCE | ZKAffect::RESULT_IGNORE_REFLECT;
    co_await ThrowUnitUp(victim, 12, true);
    // Asked again, because others may have killed it in the air. The fall goes by its greatest
    // life, not by what is left: 2000 with a damagePerLife of 5 gives 100, which defence doesn't
    // lessen.
    if (Survives(victim)) Strike(victim, fall, victim->LifePointMax() * damagePerLife * 0.01f);
}

// Maelstrom ----------------------------------------------------------------------------------------------------------

static constexpr float WhirlRadius = 5;

bool Poseidon_Skill4::MakesSenseNow() const {
    // While the whirl is on, using the skill again would end it, so that never counts as sensible.
    return !toggleState && IsTargetWorthIt() && WayTo(target).SqrLength() <= WhirlRadius * WhirlRadius;
}

// Three things end the whirl: skillTime, his death, or toggleState being cleared from elsewhere,
// which the loop notices at its next check. The pull comes at the end in each case but his death.
engine::Task Poseidon_Skill4::SwitchOn(Cast) {
    constexpr float interval = 1;  // seconds
    ZKUnitEntity* unit = Unit();
    TraceUse();
    HeldEffect whirl = Around("Hero_Poseidon_Special");
    HeldSound roar;
    if (unit->VisibleToCamera()) roar = {"Poseidon_Skill4", unit};

    // Full from the start, so that the first step churns and later ones follow about a second
    // apart.
    float sinceTick = interval;
    for (float elapsed = 0; elapsed < skillTime && toggleState && unit->IsAlive(); elapsed += Step) {
        sinceTick += Step;
        if (sinceTick >= interval) {
            sinceTick = 0;
            Churn();
        }
        co_await NextStep{};
    }
    // Still on means that time or death ended it, and the cool time has to start here. If it was
    // switched off before, this leaves the cool time alone.
    if (std::exchange(toggleState, false)) StartCoolTime();
    whirl.Dispose();
    roar.End();
    if (unit->IsAlive()) PullIn();
}

// Asked anew for each churn and for the pull, so only those inside at that moment are touched.
std::vector<ZKUnitEntity*> Poseidon_Skill4::EnemiesInWhirl() const {
    std::vector<ZKUnitEntity*> found = EnemiesWithin(Unit()->Position(), WhirlRadius);
    std::erase_if(found, [](const ZKUnitEntity* unit) { return !ZKUtility::IsSpecialMagicalAttackEffective(unit); });
    return found;
}

void Poseidon_Skill4::Churn() const {
    // As long as the interval between churns: whoever stays is slowed and shielded nearly without
    // a gap, and whoever leaves loses it within a second.
    constexpr float duration = 1;  // seconds
    for (ZKUnitEntity* victim : EnemiesInWhirl()) {
        ChangeAttackSpeed(victim, -slowRatio, duration);
        ChangeSpeed(victim, -slowRatio, duration);
    }
    // A copy, so the loop doesn't depend on the team's list staying as it is while buffs are
    // given.
    const std::vector<ZKUnitEntity*> allies = Unit()->TeamInfo()->ourUnitList;
    for (ZKUnitEntity* ally : allies)
        if (ally->IsAlive() && !ally->IsStructure() &&
            (ally->Position() - Unit()->Position()).SqrLength() <= WhirlRadius * WhirlRadius)
            Give(ally, std::make_shared<BuffReduceDamage>(damageResist), duration);
}

void Poseidon_Skill4::PullIn() const {
    const ZKUnitEntity* unit = Unit();
    if (HeldEffect::At(unit->Position(), "Hero_Poseidon_Special_Explosion", 2))
        ZKSoundContainer::PlaySound("Poseidon_Skill4_Pull");
    for (ZKUnitEntity* victim : EnemiesInWhirl()) {
        // The blow comes before the pull, so the dead are not dragged along.
        Strike(victim, Water, magicalDamage + unit->MagicalDamage() * apRatio);
        if (!Survives(victim)) continue;
        auto pull = std::make_shared<BuffHitFly>();
        pull->damageCenter = unit->Position();
        pull->isPull = true;
        victim->Buff()->ApplyBuff(pull, 1, Unit());  // lasts as long as the way
    }
}

// What his buffs do --------------------------------------------------------------------------------------------------

void BuffPoseidonPowerOfWater::AttackTarget(ZKUnitEntity* target) {
    // The buff stays active while its missile flies, and isFired keeps further attacks from
    // sending a second one. A target that magic can't affect doesn't use up the charge.
    if (isFired || !target || !ZKUtility::IsSpecialMagicalAttackEffective(target)) return;
    ZKMissileObject* missile = ZKMissileFactory::Singleton()->GetNewMissile();
    // In this buff, victim is the one who carries it, so Poseidon himself; the one to be hurt is
    // target.
    const engine::Vector3 start = victim->WorldProjectileFirePos();
    // The missile may arrive after the buff has ended, so it keeps it.
    missile->LaunchAfter(target, start, 20,
                         [buff = shared_from_this(), this](ZKRangeChecker& checker) { CloseToTarget(checker); });
    if (ZKUtility::IsPositionVisibleToCamera(start)) missile->SetLinkedEffect(projectileName, 0);
    isFired = true;
    buffEffect.Dispose();
}

// A target that died on the way is not struck and gives no healing, but the charge is spent all
// the same: missile and buff end in both cases.
void BuffPoseidonPowerOfWater::CloseToTarget(ZKRangeChecker& checker) {
    ZKUnitEntity* target = checker.GetTargetUnit();
    if (target && target->IsAlive()) Strike(target);
    ZKMissileFactory::Singleton()->DisposeMissile(checker.GetParentMissileObject());
    // The buff may have run out during the flight, and then it must not be ended a second time.
    if (parent->IsBuffActive(buffCode)) parent->BuffEnded(buffCode);
}

void BuffPoseidonPowerOfWater::Strike(ZKUnitEntity* target) {
    // With 2000 greatest life and a rate of 5 this is 100.
    const float damage = target->LifePointMax() * magicalDamagePerMaxLifeRate * 0.01f;
    ZKAffect::ApplyAffect(victim->object->name, victim, target, ZKAffect::PlainMagical, damage);
    if (target->VisibleToCamera())
        HeldEffect::On(nullptr, ZKUtility::GetSocketBone(target, Socket::HittedEffect), "Hero_Poseidon_Passive_Hit", 1);

    ZKComponent_Combat* combat = victim->Combat();
    // His level is added to the percentage. For 100 damage, a rate of 20 and level 10 he gets 100
    // * 30 * 0.01 = 30. It counts the damage as dealt out above, before the target's defence.
    const float heal = damage * (healByDamageRate + static_cast<float>(victim->level)) * 0.01f;
    combat->SetCurrentLifePoint(combat->CurrentLifePoint() + heal);
    ZKDebugTracer::Trace("\nPoseidonPoserOfWater Heal : {0} HP : {1}", TargetName(), combat->CurrentLifePoint());
    if (victim->VisibleToCamera())
        HeldEffect::On(nullptr, victim->GetRenderingTransform(), "Hero_Poseidon_Passive_heal", 2);
}

void BuffPoseidonPowerOfWater::OnBuffAffectEnd() {
    const ZKComponent_Skill* skills = victim->Skill();
    // The count starts over when the charge ends, whether it was thrown or ran out, and not
    // already when it is given.
    if (skills && skills->passiveSkill) skills->passiveSkill->SkillCountReset();
}

// Passive ------------------------------------------------------------------------------------------------------------

/// From time to time he has a charge of water.
static void Poseidon_Passive(SkillPassiveDefault& passive, ZKUnitEntity&) {
    // A new buff each time, because a missile still under way may hold on to the previous one.
    auto water = std::make_shared<BuffPoseidonPowerOfWater>();
    water->magicalDamagePerMaxLifeRate = passive.paramFloat[0];
    water->healByDamageRate = passive.paramFloat[1];
    passive.Give(passive.Unit(), std::move(water));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterPoseidon() {
    // RegisterHeroSkills declares this function itself, by its name, so renaming it or changing
    // its signature shows up only when linking.
    DescribeSkill<Poseidon_Skill1>("Poseidon_Skill1")
        .Fields<&Poseidon_Skill1::petMagicalDamage, &Poseidon_Skill1::petApRatio, &Poseidon_Skill1::petRange,
                &Poseidon_Skill1::petTime, &Poseidon_Skill1::petHP>();
    DescribeSkill<Poseidon_Skill2>("Poseidon_Skill2")
        .Fields<&Poseidon_Skill2::magicalDamage, &Poseidon_Skill2::apRatio, &Poseidon_Skill2::stunTime>();
    DescribeSkill<Poseidon_Skill3>("Poseidon_Skill3")
        .Fields<&Poseidon_Skill3::magicalDamage, &Poseidon_Skill3::apRatio, &Poseidon_Skill3::damagePerLife>();
    DescribeSkill<Poseidon_Skill4>("Poseidon_Skill4")
        .Fields<&Poseidon_Skill4::skillTime, &Poseidon_Skill4::damageResist, &Poseidon_Skill4::slowRatio,
                &Poseidon_Skill4::magicalDamage, &Poseidon_Skill4::apRatio>();
    DescribePassive(ZKBuffDefine::Poseidon_PowerOfWater, Poseidon_Passive, 2);
}
