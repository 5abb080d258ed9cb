/*
 * Plays the four skills of champion 8: a staff that strikes a fan twice, a ride that speeds him
 * up, a blow that breaks armour, and doubles that fight for him. The tests count steps from the
 * use of a skill and read life, height, buffs and stats. The doubles are ordinary units in his
 * team's list, marked as clones, and their objects are used again by later calls. The last tests
 * therefore follow the same pointers through several calls.
 */
#include <gtest/gtest.h>

#include "map/ZKComponent_MoveControl.h"
#include "match/ZKGameWorldEvent.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct SunWuKong : testing::Test {
    /// Those that stand on the field now.
    std::vector<ZKUnitEntity*> Doubles() const {
        // Works on a copy, as the filter below would otherwise remove units from the team itself.
        std::vector<ZKUnitEntity*> found = world.champion->TeamInfo()->ourUnitList;
        std::erase_if(found, [](const ZKUnitEntity* unit) { return !unit->isClone || unit->IsDead(); });
        return found;
    }

    ChampionWorld world{8};
    ZKUnitEntity* king = world.champion;
};

}  // namespace

TEST_F(SunWuKong, StaffCatchesEverybodyInTheFanOnce) {
    ZKUnitEntity* far = world.Enemy({8, 0, 0});
    // 1.73 beside 3 ahead is just under 30 degrees and 1.75 just over, so these two enclose the
    // edge of the fan. The pair at 8 and 8.1 does the same for its length.
    ZKUnitEntity* edge = world.Enemy({3, 0, 1.73f});
    ZKUnitEntity* beside = world.Enemy({3, 0, 1.75f});
    ZKUnitEntity* beyond = world.Enemy({8.1f, 0, 0});
    const float damage = 50 + king->PhysicalDamage() * 0.6f;
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    EXPECT_EQ(world.StepsToHit(far), 13);
    EXPECT_EQ(king->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    EXPECT_NEAR(ChampionWorld::Lost(far), damage, 0.01f);
    EXPECT_NEAR(ChampionWorld::Lost(edge), damage, 0.01f);
    EXPECT_TRUE(IsStunned(far) && IsStunned(edge));
    world.Step(2);
    EXPECT_GT(far->Position().y, 0.3f);
    EXPECT_GT(edge->Position().y, 0.3f);

    // Steps into the fan between the two blows. The second comes at 13 + 7 = 20, and two of those
    // seven steps have passed. It hurts only those the first one missed, and without throwing them
    // up.
    beside->SetPosition({3, 0, 0});
    EXPECT_EQ(world.StepsToHit(beside), 5) << "seven steps after the first blow";
    EXPECT_FALSE(IsStunned(beside)) << "others are in the air";
    world.Step(40);
    EXPECT_NEAR(ChampionWorld::Lost(far), damage, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(beyond), 0);
    EXPECT_EQ(far->Position().y, 0);
    EXPECT_FALSE(IsStunned(far));
    EXPECT_NE(king->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
}

TEST_F(SunWuKong, StunnedHeDropsTheStaffAndCanWalk) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    world.Step(5);
    king->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    // The blow is due at step 13 and the stun comes at 5, so it must not fall at all; 0 stands for
    // no hit.
    EXPECT_EQ(world.StepsToHit(enemy), 0);
    EXPECT_NE(king->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
}

TEST_F(SunWuKong, RidesTheCloudUntilHeStrikes) {
    ZKUnitEntity* enemy = world.Enemy({2, 0, 0});
    const float speed = king->MoveSpeed();
    const auto isRiding = [&] { return king->Buff()->IsBuffActive(ZKBuffDefine::SunWuKong_MightyCloud); };
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step(2);
    EXPECT_NEAR(king->MoveSpeed(), speed * 1.35f, 0.01f);
    // The strike itself has to end the ride and take back the speed, long before the ride would
    // run out.
    EXPECT_TRUE(world.Use(3, enemy));
    world.Step();
    EXPECT_FALSE(isRiding());
    EXPECT_NEAR(king->MoveSpeed(), speed, 0.01f);
    world.Step(30);
    EXPECT_TRUE(world.Use(2, nullptr));
    // Undisturbed, the ride lasts longer than 110 steps and ends before 130.
    world.Step(110);
    EXPECT_TRUE(isRiding());
    world.Step(20);
    EXPECT_FALSE(isRiding());
}

TEST_F(SunWuKong, BrokenArmourMendsAlsoOnTheDead) {
    world.status.SetPhysicalDefence(0, 100);
    world.status.SetMagicalDefence(0, 50);
    for (const bool dies : {false, true}) {
        ZKUnitEntity* enemy = world.Enemy({2, 0, 0});
        EXPECT_TRUE(world.Use(3, enemy));
        EXPECT_EQ(world.StepsToHit(enemy), 23);
        // A fifth is taken from both defences: 100 becomes 80 and 50 becomes 40.
        EXPECT_EQ(enemy->PhysicalDefence(), 80);
        EXPECT_EQ(enemy->MagicalDefence(), 40);
        // Dying while the armour is broken must not make the loss permanent, or he would come back
        // weaker.
        if (dies) enemy->ChangeAliveState(false);
        world.Step(125);
        EXPECT_EQ(enemy->PhysicalDefence(), 100) << dies;
        EXPECT_EQ(enemy->MagicalDefence(), 50) << dies;
    }
}

TEST_F(SunWuKong, DoublesFightForTenSecondsAndHealHim) {
    king->skin = 1;
    king->Combat()->SetCurrentLifePoint(1);
    // The second level calls three doubles instead of two.
    world.Skill<ZKSkillScriptBase>(4).LevelUP();
    EXPECT_TRUE(world.Use(4, nullptr));
    world.Step(9);
    const std::vector<ZKUnitEntity*> doubles = Doubles();
    // Stops the test here if the number is wrong, since the lines below index all three.
    ASSERT_EQ(doubles.size(), 3u);
    for (const ZKUnitEntity* own : doubles) {
        EXPECT_TRUE(own->IsMinion() && !own->IsHero() && own->Summoner == king);
        EXPECT_EQ(own->skin, 1);
        EXPECT_EQ(own->PhysicalDefence() + own->MagicalDefence(), 0);
        EXPECT_EQ(own->LifePoint(), king->LifePointMax());
        EXPECT_NEAR(engine::Distance(own->Position(), king->Position()), 1.5f, 0.01f);
    }
    ZKGameWorldEvent::Die(doubles[0], nullptr);
    // The two survivors leave with 20 and 30 life, which gives the 50 expected below. The fallen
    // one adds nothing, and he must not simply be healed to the full.
    doubles[1]->Combat()->SetCurrentLifePoint(20);
    doubles[2]->Combat()->SetCurrentLifePoint(30);
    // 9 + 299 = 308 steps: they are still there, and the next step ends their ten seconds.
    world.Step(299);
    EXPECT_EQ(Doubles().size(), 2u);
    const float before = king->LifePoint();
    world.Step();
    EXPECT_TRUE(Doubles().empty());
    EXPECT_GE(king->LifePoint(), before + 50);
    EXPECT_LT(king->LifePoint(), king->LifePointMax());
}

TEST_F(SunWuKong, EachCallKeepsItsOwnDoubles) {
    ZKUnitEntity* fallen = world.Champion(8, GameTerms::Blue, {5, 0, 5});  // another player's, who waits for his return
    fallen->ChangeAliveState(false);
    world.Step(100);
    // He is now an inactive unit of the same champion and team, so a call that looks for idle
    // units to use again could take him by mistake.
    ASSERT_EQ(fallen->CurrentActivation(), ZKEntityObject::ActivationType::Deactivated);

    world.Use(4, nullptr);
    world.Step(150);
    const std::vector<ZKUnitEntity*> first = Doubles();
    world.Use(4, nullptr);
    world.Step(10);
    EXPECT_EQ(Doubles().size(), 4u);
    // The first pair was called 150 + 10 + 210 = 370 steps ago and has left; the second, at 220,
    // still fights.
    world.Step(210);
    const std::vector<ZKUnitEntity*> second = Doubles();
    ASSERT_EQ(second.size(), 2u);
    EXPECT_NE(first, second);
    // Leaves a trace of the earlier life on the unit, which the next call has to clear.
    first[0]->RoninSkill3_Hide = true;

    world.Use(4, nullptr);  // the first ones have left the field
    world.Step(10);
    // The old pointers are alive again, so the call took back the first pair and left the other
    // player's champion alone.
    EXPECT_TRUE(first[0]->IsAlive() && first[1]->IsAlive() && fallen->IsDead());
    EXPECT_FALSE(first[0]->RoninSkill3_Hide);
    EXPECT_EQ(first[0]->LifePoint(), first[0]->LifePointMax());

    king->ChangeAliveState(false);
    world.Step(2);
    EXPECT_TRUE(Doubles().empty()) << "they go with him";
}
