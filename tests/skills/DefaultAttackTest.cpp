/*
 * Runs the default attacks of fighters in a small world and checks when they land, whom they hit,
 * what breaks them off and how buffs take part. Most tests start a blow or shot with `Attack`,
 * step the world and read the loss of life with `Lost`, where one hit is worth 50. `StepsToHit`
 * measures the time to a hit in steps, of which the numbers here imply 30 a second. The turret's
 * rising damage is asked for directly, without any shot.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_BasisBuff.h"
#include "skills/SkillWorld.h"
#include "skills/ZKSkillRangeDefault.h"
#include "skills/heroes/MiHo.h"

using Code = ZKBuffDefine::Code;
using engine::Vector3;

namespace {

struct DefaultAttacks : testing::Test {
    // Sets the target first, because the attack takes it over when it starts. `EXPECT_TRUE` rather
    // than `ASSERT_TRUE`, as GoogleTest allows the latter only in functions that return nothing.
    ZKSkillScriptBase& Attack(ZKUnitEntity* by, ZKUnitEntity* at) {
        by->Skill()->normalAttack->target = at;
        EXPECT_TRUE(by->Skill()->normalAttack->StartSkillProcessing());
        return *by->Skill()->normalAttack;
    }
    static float Lost(const ZKUnitEntity* unit) { return unit->LifePointMax() - unit->LifePoint(); }
    /// Steps until it is hurt.
    int StepsToHit(const ZKUnitEntity* victim) {
        // Compares with the life at the call, so earlier losses do not matter. Gives up after 300
        // steps and then returns 300, which no expected number here equals.
        const float before = victim->LifePoint();
        int steps = 0;
        while (victim->LifePoint() == before && steps < 300)
            world.Step(), ++steps;
        return steps;
    }

    // Has to stay above `enemy`, whose initialiser creates a fighter in it.
    SkillWorld world;
    ZKUnitEntity* enemy = world.Fighter(GameTerms::Red, {2, 0, 0}, SkillWorld::Melee());
};

}  // namespace

TEST_F(DefaultAttacks, BlowsLandInTimeAndPaceThemselves) {
    // Half speed doubles the time: 0.25 becomes 0.5 seconds or 15 steps, and the blow lands in the
    // next one, the 16th. Likewise 0.1 gives 6 + 1 = 7, and 0 gives 1.
    const std::pair<float, int> cases[] = {{0, 1}, {0.25f, 16}, {0.1f, 7}};  // without a clip: at half speed
    for (const auto& [hitTime, steps] : cases) {
        ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {}, SkillWorld::Melee(hitTime));
        ZKSkillScriptBase& attack = Attack(unit, enemy);
        EXPECT_EQ(StepsToHit(enemy), steps);
        // Too early right after the hit, but possible 40 steps later. The 60 steps at the end let
        // this second blow land before the next case.
        EXPECT_FALSE(attack.StartSkillProcessing());
        world.Step(40);
        EXPECT_TRUE(attack.StartSkillProcessing());
        world.Step(60);
    }
    // Three cases with two blows each, so no fighter of an earlier case has struck on its own.
    EXPECT_EQ(Lost(enemy), 6 * 50);
}

TEST_F(DefaultAttacks, BrokenOffWhenEitherSideCannotGoOn) {
    ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {}, SkillWorld::Melee());
    ZKSkillScriptBase& attack = Attack(unit, enemy);
    world.Step(5);
    const int stun = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step();
    EXPECT_FALSE(attack.IsSkillProcessing());
    unit->BasisBuff()->RemoveBuff(stun);
    Attack(unit, enemy);
    world.Step(5);
    enemy->ChangeAliveState(false);
    world.Step(30);
    EXPECT_FALSE(attack.IsSkillProcessing());
    // Holds for both halves of the test: neither the stunned attacker nor the one whose target
    // died has done harm.
    EXPECT_EQ(Lost(enemy), 0);
}

TEST_F(DefaultAttacks, BrokenBlowLeavesTheNextOneItsWholeTime) {
    ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {}, SkillWorld::Melee());
    // Measures a blow from its start until it is no longer processing, which may be later than its
    // hit.
    const auto stepsOfBlow = [&] {
        const ZKSkillScriptBase& attack = Attack(unit, enemy);
        int steps = 0;
        while (attack.IsSkillProcessing())
            world.Step(), ++steps;
        return steps;
    };
    const int whole = stepsOfBlow();
    Attack(unit, enemy);
    // Five steps are used up before the stun. If the broken blow left its clock running, the next
    // would come out shorter than `whole`.
    world.Step(5);
    const int stun = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step();
    unit->BasisBuff()->RemoveBuff(stun);
    EXPECT_EQ(stepsOfBlow(), whole);
}

TEST_F(DefaultAttacks, RunningBlowKeepsItsTarget) {
    ZKUnitEntity* other = world.Fighter(GameTerms::Red, {1, 0, 0}, SkillWorld::Melee());
    // The target is swapped after the start, so the blow has to go by the one it began with.
    Attack(world.Fighter(GameTerms::Blue, {}, SkillWorld::Melee()), enemy).target = other;
    world.Step(30);
    EXPECT_EQ(Lost(enemy), 50);
    EXPECT_EQ(Lost(other), 0);
}

TEST_F(DefaultAttacks, PearlIsKeptForThoseThatItCanStun) {
    ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {}, SkillWorld::Melee());
    unit->Buff()->ApplyBuff(std::make_shared<BuffMiHoPearl>(), 1, unit);
    // A structure cannot be stunned, so this blow must not use up the pearl; the one at `enemy`
    // does, and stuns.
    Attack(unit, world.Fighter(GameTerms::Red, {1, 0, 0}, SkillWorld::Melee(), ZKGameDataDefine::ENTITYTYPE_STRUCTURE));
    world.Step(40);
    EXPECT_TRUE(unit->Buff()->IsBuffActive(Code::MiHoPearl));
    Attack(unit, enemy);
    world.Step(20);
    EXPECT_FALSE(unit->Buff()->IsBuffActive(Code::MiHoPearl));
    EXPECT_TRUE(enemy->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned));
}

TEST_F(DefaultAttacks, BuffsTakePartInThem) {
    // Notes whom the attack hit and then removes itself. The test's own shared pointers keep it
    // alive, so `hit` and `isActive` can still be read afterwards.
    struct Edge : ZKBuffBase {
        explicit Edge(bool endsAtOnce) : ZKBuffBase(endsAtOnce ? Code::Sign : Code::Burns), endsAtOnce(endsAtOnce) {}
        bool EndsWithAttack() const override { return endsAtOnce; }
        void OnDefaultAttack(ZKUnitEntity* target) override {
            hit = target;
            parent->RemoveBuff(buffCode);
        }
        bool endsAtOnce;
        ZKUnitEntity* hit = nullptr;
    };
    for (const SkillInfo& kind : {SkillWorld::Melee(), SkillWorld::Ranged(0.2f, 100)}) {
        ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {}, kind);
        const auto brief = std::make_shared<Edge>(true), lasting = std::make_shared<Edge>(false);
        for (const auto& edge : {brief, lasting})
            unit->Buff()->ApplyBuff(edge, 1, unit);
        Attack(unit, enemy);
        // No step has been run yet: such a buff ends with the start of the attack, and so never
        // hears of the hit.
        EXPECT_FALSE(brief->isActive);
        EXPECT_TRUE(lasting->isActive);
        world.Step(40);
        EXPECT_EQ(brief->hit, nullptr);
        EXPECT_EQ(lasting->hit, enemy);
        EXPECT_FALSE(lasting->isActive);
    }
}

TEST_F(DefaultAttacks, ShotsFlyToTheirTarget) {
    ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {0.5f, 0, 0}, SkillWorld::Ranged(0));
    Attack(unit, enemy);
    // 0.1 a step: found 0.2 away, which is near enough, in the 14th step after the launch.
    EXPECT_EQ(StepsToHit(enemy), 15);
    EXPECT_EQ(Lost(enemy), 50);

    // The same 1.5 to fly, but 100 a second is 3.3 a step: one step covers it and the next finds
    // the target, hence the 2 after 31.
    unit = world.Fighter(GameTerms::Blue, {0.5f, 0, 0}, SkillWorld::Ranged(1, 100));
    Attack(unit, enemy);
    EXPECT_EQ(StepsToHit(enemy), 31 + 2);
}

TEST_F(DefaultAttacks, ShotsArriveEachForItself) {
    ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {}, SkillWorld::Ranged());
    ZKUnitEntity* near = world.Fighter(GameTerms::Red, {1, 0, 0}, SkillWorld::Melee());
    enemy->SetPosition({9, 0, 0});
    Attack(unit, enemy);  // 3 seconds of flight
    world.Step(31);
    // Started while the first shot is still in the air. Each has to keep its own target, or
    // `enemy` would be hurt too early or not at all.
    Attack(unit, near);
    StepsToHit(near);
    world.Step();
    EXPECT_EQ(Lost(enemy), 0);
    world.Step(60);
    EXPECT_EQ(Lost(enemy), 50);
}

TEST_F(DefaultAttacks, ShotsLoseWhoHides) {
    Attack(world.Fighter(GameTerms::Blue, {}, SkillWorld::Ranged(0)), enemy);
    world.Step(5);
    // Hidden for a single step in mid-flight, which is enough: the shot must not pick its target
    // up again once it shows.
    enemy->Buff()->ApplyBuff(std::make_shared<ZKBuffBase>(Code::Hide), 1, enemy);
    world.Step();
    enemy->Buff()->RemoveBuff(Code::Hide);
    world.Step(60);
    EXPECT_EQ(Lost(enemy), 0);
}

TEST_F(DefaultAttacks, TurretsHitTheSameChampionHarderEachTime) {
    ZKUnitEntity* turret =
        world.Fighter(GameTerms::Blue, {}, SkillWorld::Ranged(), ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    ZKUnitEntity* minion = world.Fighter(GameTerms::Red, {}, SkillWorld::Melee(), ZKGameDataDefine::ENTITYTYPE_MINION);
    // The cast is unchecked and relies on `Ranged` giving the unit this kind of attack.
    auto& attack = static_cast<ZKSkillRangeDefault&>(*turret->Skill()->normalAttack);
    // The order matters, as each call counts as a shot. A champion costs 50 + 100, then 50 + 200,
    // then 50 + 300 and no more; a shot at the minion starts the count again.
    const std::pair<ZKUnitEntity*, float> shots[] = {{enemy, 150}, {enemy, 250}, {enemy, 350}, {enemy, 350},
                                                     {minion, 50}, {minion, 50}, {enemy, 150}, {enemy, 250}};
    for (const auto& [victim, damage] : shots)
        EXPECT_EQ(attack.CalculateDamageToTarget(victim), damage);
    // Without this the next would be the third in a row, at 350.
    attack.ForgetTarget();
    EXPECT_EQ(attack.CalculateDamageToTarget(enemy), 150);
}
