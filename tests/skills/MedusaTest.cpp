/*
 * Plays the skills of champion 18 in a simulated world and checks damage, buffs and speeds after a
 * given number of steps. A test places enemies around the champion, casts from a skill slot, lets
 * the world advance in steps of a thirtieth of a second and then looks at the units. The step
 * counts are chosen to lie just before and just after the moment at which an effect begins or
 * ends, so a changed duration shows up here.
 */
#include <gtest/gtest.h>

#include "combat/ZKAffect.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "skills/ChampionWorld.h"
#include "skills/heroes/Medusa.h"

using engine::Vector3;

namespace {

struct Medusa : testing::Test {
    static int Doses(const ZKUnitEntity* unit) {
        // Item gives null while the unit has no venom, and that counts as zero doses.
        const auto* venom = unit->Buff()->Item<BuffMedusaIgenition>(ZKBuffDefine::MedusaIgnition);
        return venom ? venom->overlapCount : 0;
    }
    void Poke(ZKUnitEntity* by) { ZKAffect::ApplyAffect("Test", by, medusa, ZKAffect::PlainPhysical, 1); }

    ChampionWorld world{18};
    ZKUnitEntity* medusa = world.champion;
};

}  // namespace

TEST_F(Medusa, SnakeWeakensWhoHasHerVenom) {
    world.status.SetMagicalDefence(0, 100);
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    for (const bool isEnvenomed : {false, true}) {
        if (isEnvenomed) {
            auto venom = std::make_shared<BuffMedusaIgenition>(1);
            venom->totalDuration = 10;
            enemy->Buff()->ApplyBuff(venom, 1, medusa);
        }
        // Undoes the damage of the pass before, so that Lost measures this cast alone.
        ChampionWorld::Heal(enemy);
        EXPECT_TRUE(world.Use(1, enemy));
        world.Step(40);
        EXPECT_GT(ChampionWorld::Lost(enemy), 60);
        EXPECT_EQ(enemy->MagicalDefence(), isEnvenomed ? 85 : 100);
        world.Step(120);
        EXPECT_EQ(enemy->MagicalDefence(), 100);
    }
}

TEST_F(Medusa, BreathAddsTwoDosesToFour) {
    ZKUnitEntity* enemy = world.Enemy({7.8f, 0, 0});
    // The fan opens 60 degrees to each side. At x = 2 its border is at z = 2 * tan 60 = 3.464, so
    // 3.46 is inside and 3.47 is outside.
    ZKUnitEntity* edge = world.Enemy({2, 0, 3.46f});
    ZKUnitEntity* beside = world.Enemy({2, 0, 3.47f});
    enemy->Buff()->ApplyBuff(std::make_shared<ZKBuffBase>(ZKBuffDefine::Hide), 1, enemy);
    const float speed = enemy->MoveSpeed();
    // The casts are 38 steps apart, sooner than the venom fades, so doses add up to 2 and 4, and
    // the third cast stays at the limit. The speed was taken before the first cast, so 0.8 in each
    // pass means that the slowing doesn't stack.
    for (const int doses : {2, 4, 4}) {
        EXPECT_TRUE(world.UseAlong(2, engine::Right));
        world.Step(2);
        EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::Hide));
        world.Step(16);
        EXPECT_EQ(Doses(enemy), doses);
        EXPECT_EQ(Doses(edge), doses);
        EXPECT_NEAR(enemy->MoveSpeed(), speed * 0.8f, 0.01f);
        world.Step(20);
    }
    EXPECT_EQ(Doses(beside), 0);
    world.Step(80);
    EXPECT_EQ(Doses(enemy), 0);
}

TEST_F(Medusa, QuickUntilSheIsHit) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    // The pace to compare with must be taken without this buff.
    medusa->Buff()->RemoveBuff(ZKBuffDefine::SlowTarget);
    const float slow = medusa->MoveSpeed();
    const auto isQuick = [&] { return medusa->MoveSpeed() > slow + 0.1f; };
    Poke(enemy);
    // Five seconds without a hit are 150 steps, and the haste comes within the next three.
    world.Step(150);
    EXPECT_FALSE(isQuick());
    world.Step(3);
    EXPECT_TRUE(isQuick());
    Poke(enemy);
    world.Step();
    EXPECT_FALSE(isQuick());

    medusa->ChangeAliveState(false);
    // These 200 steps would be more than enough for the haste, but time spent dead doesn't count:
    // the wait starts afresh when she lives again.
    world.Step(200);
    medusa->ChangeAliveState(true);
    world.Step(150);
    EXPECT_FALSE(isQuick());
    world.Step(3);
    EXPECT_TRUE(isQuick());
}

TEST_F(Medusa, StrikesFasterForThreeSeconds) {
    const float pace = medusa->AttackSpeedRate();
    EXPECT_TRUE(world.Use(3, nullptr));
    world.Step(90);
    // The rate gets smaller as she strikes faster, hence the division.
    EXPECT_NEAR(medusa->AttackSpeedRate(), pace / 1.25f, 0.02f);
    world.Step(5);
    EXPECT_EQ(medusa->AttackSpeedRate(), pace);
}

TEST_F(Medusa, HasteLearnedByTheDeadBeginsInTheirNextLife) {
    ZKUnitEntity* other = world.Champion(18, GameTerms::Blue, {0, 0, 5});
    // Must come before LevelUP, since the case is a skill learned while dead.
    other->ChangeAliveState(false);
    other->Skill()->GetSkillBySlotType(3)->LevelUP();
    const float slow = other->MoveSpeed();
    world.Step(5);
    other->ChangeAliveState(true);
    world.Step(155);
    EXPECT_GT(other->MoveSpeed(), slow + 0.1f);
}

TEST_F(Medusa, GazeTurnsTheFanToStone) {
    ZKUnitEntity* enemy = world.Enemy({7, 0, 0});
    // Here the fan has 40 degrees to each side: 4 * tan 40 = 3.356 lies between the two z values.
    ZKUnitEntity* edge = world.Enemy({4, 0, 3.35f});
    ZKUnitEntity* beside = world.Enemy({4, 0, 3.37f});
    EXPECT_TRUE(world.UseAlong(4, engine::Right));
    world.Step(15);
    // Seen from here, edge would be at 64 degrees and escape.
    medusa->SetPosition({0, 0, -5});  // where she looked from counts
    EXPECT_EQ(world.StepsToHit(enemy), 14);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 170 + 100 * 0.7f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(edge), ChampionWorld::Lost(enemy));
    EXPECT_EQ(ChampionWorld::Lost(beside), 0);
    world.Step(59);
    EXPECT_TRUE(IsStunned(enemy));
    world.Step(4);
    EXPECT_FALSE(IsStunned(enemy));
}
