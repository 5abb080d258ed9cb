/*
 * Sends single hits through A::ApplyAffect in a small fight world and checks what comes out: the
 * result bits and final damage given to the callback, the life of both sides, and how many random
 * numbers were used. Hit stores the callback's values in the fixture, Give puts a buff on a unit,
 * and Draws compares the match's generator with a fresh one. That comparison works because SetUp
 * seeds with 0, so a test that counts draws must keep to that seed. ShieldTest uses the same
 * fixture and also counts ended shields.
 */
#include "combat/ZKAffect.h"

#include <gtest/gtest.h>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffAbsorbDamage.h"
#include "combat/buffs/BuffReduceDamage.h"
#include "combat/buffs/BuffReflectDamage.h"
#include "combat/buffs/BuffShield.h"
#include "match/ZKGameManager.h"
#include "sim/ZKComponent_Achievement.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/heroes/Hel.h"

using A = ZKAffect;
using Code = ZKBuffDefine::Code;

static constexpr uint32_t Physical = A::RESULT_PHYSICAL_DAMAGE, Magical = A::RESULT_MAGICAL_DAMAGE;
// Sure leaves out the critical roll, so such a hit draws no random number and ignores the
// shooter's critical chance. Raw leaves out defence.
static constexpr uint32_t Sure = A::RESULT_IGNORE_CRITICAL, Raw = A::RESULT_IGNORE_DEFENCE;
static constexpr uint32_t Attack = A::RESULT_DEFAULT_ATTACK;
static constexpr uint32_t Critical = A::RESULT_CRITICAL, Died = A::RESULT_DIED, Blocked = A::RESULT_BLOCKED;
static constexpr float Infinite = std::numeric_limits<float>::infinity();

class AffectTest : public testing::Test {
protected:
    void SetUp() override { ZKGameManager::Singleton()->InitializeRandomNumber(0); }

    void Hit(uint32_t bits, float damage) { Hit(hero, enemy, bits, damage); }
    // The tests read result and final right after this returns, so they count on the callback
    // running inside ApplyAffect. Without a call the values of the previous hit would remain.
    void Hit(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t bits, float damage) {
        A::ApplyAffect("Test", shooter, victim, bits, damage,
                       [&](ZKUnitEntity*, ZKUnitEntity*, uint32_t resultBits, float finalDamage) {
                           result = resultBits;
                           final = finalDamage;
                       });
    }
    // The unit is passed as the giver of its own buff. The endless default duration keeps expiry
    // from interfering with what a test checks.
    template <class Buff>
    std::shared_ptr<Buff> Give(ZKUnitEntity* unit, Buff&& value, float duration = Infinite) {
        auto buff = std::make_shared<Buff>(std::move(value));
        buff->totalDuration = duration;
        unit->Buff()->ApplyBuff(buff, 1, unit);
        return buff;
    }
    /// How many random numbers have been drawn since the start of the test.
    int Draws() {
        // now is a copy, so looking at its next number doesn't advance the match's generator. The
        // fresh one is sampled until it yields the same number: equal at the first sample means 0
        // draws, at the second 1.
        ZKRandomGenerator fresh(0), now = ZKGameManager::Singleton()->randomGenerator;
        const double next = now.Sample();
        for (int draws = 0; draws < 100; ++draws)
            if (fresh.Sample() == next) return draws;
        // No match within 100 samples, as after a different seed.
        return -1;
    }

    FightWorld world;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    ZKUnitEntity* enemy = world.Hero(GameTerms::Red);
    uint32_t result = 0;
    float final = -1;
};

// Damage is scaled by 100 / (100 + defence - penetration). With 50 physical defence and 10
// penetration, 100 becomes 100 x 100 / 140 = 71.43; with 25 magical defence it becomes 80. A
// critical multiplies by 1.5, and a hit with both damage bits goes by the physical numbers.
TEST_F(AffectTest, Fights) {
    ZKUnitEntity* minion = world.Minion(GameTerms::Red);
    ZKUnitEntity* turret = world.Structure(GameTerms::Red);
    for (ZKUnitEntity* unit : {enemy, minion, turret}) {
        unit->Combat()->SetCurrentPhysicalDefence(50);
        unit->Combat()->SetCurrentMagicalDefence(25);
    }
    ZKComponent_Combat& shooter = *hero->Combat();
    shooter.SetCurrentPhysicalPenetration(10);
    shooter.SetCurrentHPSteal(10);
    shooter.SetCurrentSkillVamp(50);

    // Healing is cut to whole points: 10% of 71.43 gives 7, 10% of 8.57 gives nothing. It follows
    // the final damage and not the life really lost, so 9000 would heal 900 but stops at the full
    // 1000. Turrets cause no roll, take no critical and heal nobody. Damage below zero is raised
    // to 1, except with Raw, where it stays negative and leaves life alone. Without a damage bit
    // the hit does 0, or its plain damage with Raw.
    const struct {
        ZKUnitEntity* victim;
        uint32_t bits;
        float damage, criticalChance;
        uint32_t result;
        float final, life, shooterLife;  // the victim had 1000, the shooter 500
        int draws;
    } cases[] = {
        {enemy, Physical, 100, 0, Physical, 71.42857f, 928.5714f, 507, 1},
        {enemy, Physical, 100, 100, Physical | Critical, 107.142857f, 892.85714f, 510, 1},
        {enemy, Physical | Critical, 100, 0, Physical | Critical, 107.142857f, 892.85714f, 510, 1},
        {enemy, Physical | Sure, 100, 100, Physical | Sure, 71.42857f, 928.5714f, 507, 0},
        {enemy, Physical | Sure | Raw, 100, 0, Physical | Sure | Raw, 100, 900, 510, 0},
        {enemy, Magical | Sure, 100, 0, Magical | Sure, 80, 920, 540, 0},
        {enemy, Magical | Physical | Sure, 100, 0, Magical | Physical | Sure, 71.42857f, 928.5714f, 507, 0},
        {minion, Physical | Sure, 12, 0, Physical | Sure, 8.571428f, 991.42857f, 500, 0},  // less than 1 heals nothing
        {turret, Physical, 100, 100, Physical, 71.42857f, 928.5714f, 500, 0},
        {turret, Physical | Critical, 100, 100, Physical | Critical, 71.42857f, 928.5714f, 500, 0},
        {enemy, Physical | Sure, -5, 0, Physical | Sure, 1, 999, 500, 0},
        {enemy, Physical | Sure | Raw, -5, 0, Physical | Sure | Raw, -5, 1000, 500, 0},
        {enemy, Sure, 100, 0, Sure, 0, 1000, 500, 0},
        {enemy, Sure | Raw, 100, 0, Sure | Raw, 100, 900, 500, 0},
        {enemy, Physical | Sure | Raw, 1000, 0, Physical | Sure | Raw | Died, 1000, 0, 600, 0},
        {enemy, Physical | Sure | Raw, 9000, 0, Physical | Sure | Raw | Died, 9000, 0, 1000, 0},
    };
    // The rows share their units, so the seed and both lives are put back before each hit.
    // Otherwise Draws and the healing would carry over from the row before.
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << "bits " << each.bits << " damage " << each.damage);
        ZKGameManager::Singleton()->InitializeRandomNumber(0);
        shooter.SetCurrentLifePoint(500);
        shooter.SetCurrentCriticalStrikeRate(each.criticalChance);
        each.victim->Combat()->SetCurrentLifePoint(1000);
        Hit(hero, each.victim, each.bits, each.damage);
        EXPECT_EQ(result, each.result);
        EXPECT_FLOAT_EQ(final, each.final);
        EXPECT_FLOAT_EQ(each.victim->LifePoint(), each.life);
        EXPECT_EQ(hero->LifePoint(), each.shooterLife);
        EXPECT_EQ(Draws(), each.draws);
        EXPECT_EQ(hero->AttackingEntity, each.victim);
        EXPECT_EQ(each.victim->AttackingMeEntity, hero);
    }
}

// Defence above 10000 counts as 10000: 10100 x 100 / 10100 = 100. Penetration larger than the
// defence brings it to zero and not below, so the second hit isn't strengthened.
TEST_F(AffectTest, DefenceCountsUpTo10000) {
    enemy->Combat()->SetCurrentPhysicalDefence(20000);
    Hit(Physical | Sure, 10100);
    EXPECT_FLOAT_EQ(final, 100);
    hero->Combat()->SetCurrentPhysicalPenetration(20000);
    Hit(Physical | Sure, 100);
    EXPECT_EQ(final, 100);
}

// The roll still takes its random number and the critical bit stays set, so invincibility doesn't
// shift the random sequence for later hits. Neither damage nor healing follows.
TEST_F(AffectTest, TheInvincibleAreOnlyRolledFor) {
    enemy->SetInvincible(true);
    hero->Combat()->SetCurrentHPSteal(50);
    hero->Combat()->SetCurrentLifePoint(500);
    Hit(Physical | Critical, 100);
    EXPECT_EQ(result, Physical | Critical | Blocked);
    EXPECT_EQ(final, 0);
    EXPECT_EQ(enemy->LifePoint(), 1000);
    EXPECT_EQ(enemy->Combat()->AccuDamage, 0);
    EXPECT_EQ(hero->LifePoint(), 500);
    EXPECT_EQ(Draws(), 1);
}

// Traces 200 damage: the reflection takes its half from the full 200, the pool of 150 leaves 50,
// the mark adds 24, and the reduction of 30% applies to the sum, giving 51.8. Another order would
// give another number.
TEST_F(AffectTest, BuffsChangeTheHitInOrder) {
    hero->Combat()->SetCurrentPhysicalDamage(100);
    hero->level = 4;
    Give(enemy, BuffReflectDamage(0.5f));
    const auto pool = Give(enemy, BuffAbsorbDamage(150));
    const auto mark = Give(enemy, BuffHelSign());
    mark->extraDamage = 10, mark->adRatio = 0.1f;
    Give(enemy, BuffReduceDamage(30));
    Hit(Physical | Sure | Attack, 200);
    EXPECT_EQ(hero->LifePoint(), 900);         // half of 200, before anything else took from it
    EXPECT_FLOAT_EQ(final, (50 + 24) * 0.7f);  // past the pool, with the mark's 10 + 14, reduced
    EXPECT_EQ(pool->totalDamage, 0);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(Code::Hel_Sign));
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(Code::AbsorbDamage));
    // The mark goes with the hit itself, but the emptied pool stays listed until the next step
    // clears it away.
    world.Step();
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(Code::AbsorbDamage));
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(Code::ReduceDamage));
}

// Damage equal to the pool is absorbed whole. No step runs between the hits, so the emptied buff
// is still there for the second one and must absorb nothing.
TEST_F(AffectTest, AFullPoolLetsNothingThrough) {
    Give(enemy, BuffAbsorbDamage(100));
    Hit(Magical | Sure, 100);
    EXPECT_EQ(final, 0);
    Hit(Magical | Sure, 10);
    EXPECT_EQ(final, 10);
}

// Both sides reflect everything. If a reflected hit were reflected again, the two would go on
// hitting each other, so each loses 100 just once.
TEST_F(AffectTest, ReflectionsDontBounce) {
    Give(hero, BuffReflectDamage(1));
    Give(enemy, BuffReflectDamage(1));
    Hit(Physical | Sure, 100);
    EXPECT_EQ(hero->LifePoint(), 900);
    EXPECT_EQ(enemy->LifePoint(), 900);
}

// A reduction this close to 100 counts as complete: the final damage is exactly 0 and not the
// 0.0005 that arithmetic would leave. It's used up by that hit, reports once through its callback,
// and the next hit lands in full.
TEST_F(AffectTest, AFullReductionTakesOneHit) {
    int calls = 0;
    Give(enemy, BuffReduceDamage(99.9995f))->SetCallBack([&] { ++calls; });
    Hit(Physical | Sure, 100);
    EXPECT_EQ(final, 0);
    Hit(Physical | Sure, 100);
    EXPECT_EQ(final, 100);
    EXPECT_EQ(calls, 1);
}

class ShieldTest : public AffectTest {
protected:
    std::shared_ptr<BuffShield> Shield() {
        BuffShield shield;
        shield.callback = [&] { ++calls; };
        return Give(enemy, std::move(shield), 2);
    }
    void ExpectShield(bool on) {
        // A shield consists of three buffs that must come and go together. calls has to be 0 when
        // a shield begins, because one call is expected once it has ended.
        for (Code code : {Code::Shield, Code::ReduceDamage, Code::ReflectDamage})
            EXPECT_EQ(enemy->Buff()->IsBuffActive(code), on) << code;
        EXPECT_EQ(calls, on ? 0 : 1);
    }

    int calls = 0;
};

// The default attack bit decides: an attack passes and leaves the shield alone, while a hit
// without that bit is blocked, throws half back and ends the shield.
TEST_F(ShieldTest, BlocksOneSkill) {
    Shield();
    Hit(Physical | Sure | Attack, 100);
    EXPECT_EQ(final, 100);
    EXPECT_EQ(hero->LifePoint(), 1000);
    ExpectShield(true);
    Hit(Magical | Sure, 100);
    EXPECT_EQ(final, 0);
    EXPECT_EQ(hero->LifePoint(), 950);
    ExpectShield(false);
}

// Three ways to end are tried: time, removal and death. Whichever it is, the three parts vanish
// and the callback runs once. Two seconds are 60 steps, and the shield is still whole after 61.
TEST_F(ShieldTest, EndsAsOneHoweverItEnds) {
    Shield();
    world.Step(61);
    ExpectShield(true);
    world.Step();
    ExpectShield(false);

    calls = 0;
    // Takes effect without a step, unlike the other two endings.
    Shield()->RemoveAtOnce();
    ExpectShield(false);

    calls = 0;
    Shield();
    enemy->ChangeAliveState(false);
    world.Step(2);
    ExpectShield(false);
}

// The second shield ends the first, which calls back. Afterwards the Shield code is reported as
// inactive although the next hit is still blocked, so that code alone doesn't tell whether a unit
// is protected.
TEST_F(ShieldTest, ASecondOneStillBlocks) {
    Shield();
    Shield();
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(Code::Shield));
    Hit(Magical | Sure, 100);
    EXPECT_EQ(final, 0);
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(Code::ReflectDamage));
}

// A lethal hit on a unit that is already dead still reports the Died bit, but the death event must
// not be sent again, or a kill would count twice. The event carries the victim's id first and the
// killer's second.
TEST_F(AffectTest, TheDeadDieOnce) {
    struct Listener : ZKIEventListener {
        void OnEvent(ZKEventObject& event) override { deaths.push_back({event.intArg[0], event.intArg[1]}); }
        std::vector<std::pair<int, int>> deaths;
    } listener;
    world.world.EventManager()->AddToSpecificEventListener(ZKEventDefine::Global_OnUnitDeath, &listener);
    Hit(Magical | Sure, 1000);
    world.Step(2);
    enemy->ChangeAliveState(false);
    Hit(Magical | Sure, 1000);
    EXPECT_EQ(result, Magical | Sure | Died);
    world.Step(2);
    EXPECT_EQ(listener.deaths, (std::vector<std::pair<int, int>>{{enemy->instanceID, hero->instanceID}}));
}

// With a passive triggered by death, the hit leaves the Died bit out and the passive decides about
// the death. It is wired up by hand here, including its way back to the skill component.
TEST_F(AffectTest, APassiveMayTakeTheDeathOver) {
    auto* skills = enemy->object->Add<ZKComponent_Skill>();
    skills->passiveSkill = enemy->object->Add<SkillPassiveDefault>();
    skills->passiveSkill->parent = skills;
    skills->passiveSkill->triggerType = SkillPassiveDefault::Trigger::Death;
    Hit(Magical | Sure, 2000);
    EXPECT_EQ(result, Magical | Sure);
    EXPECT_TRUE(enemy->IsDead());  // at once, by the passive itself
}

// A null shooter is allowed: the critical roll still happens, a reflection finds nobody to strike,
// and the victim can die of the hit.
TEST_F(AffectTest, HitsWithoutAShooter) {
    Give(enemy, BuffReflectDamage(1));
    Hit(nullptr, enemy, Physical | Attack, 100);
    EXPECT_EQ(enemy->LifePoint(), 900);
    EXPECT_EQ(Draws(), 1);
    Hit(nullptr, enemy, Physical | Critical | Sure, 1000);
    EXPECT_EQ(result, Physical | Critical | Sure | Died);
}

// The entry is made under the hero's id and not the clone's. A hit with 0 damage leaves it at 0.
TEST_F(AffectTest, SummonedUnitsEarnForTheirHero) {
    ZKUnitEntity* clone = world.Minion(GameTerms::Blue);
    clone->Summoner = hero;
    world.Step(12);
    Hit(clone, enemy, Physical | Sure, 0);
    EXPECT_EQ(enemy->Achievement()->attacker[hero->instanceID], 0);
    Hit(clone, enemy, Physical | Sure, 10);
    EXPECT_EQ(enemy->Achievement()->attacker[hero->instanceID], 2);
}
