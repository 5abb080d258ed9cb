/*
 * Checks a supporting champion's four skills: a bolt that springs on from its first victim, a
 * shield that heals allies, stars falling on a place, and an aurora that strengthens one following
 * cast. Timing is counted in world steps, and overlapping casts are used to show that an older one
 * does not end or lengthen a newer one. Stuns set the skills apart, since a stun on her breaks the
 * shield but leaves the falling stars alone.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "skills/ChampionWorld.h"

using engine::Vector3;
using Basis = ZKBasisBuffDefine;

namespace {

struct Isis : testing::Test {
    // Life is brought down to 100 so that healing shows and expected values can start from a round
    // number.
    ZKUnitEntity* Ally(Vector3 position) {
        ZKUnitEntity* ally = world.Fighter(GameTerms::Blue, position, SkillWorld::Melee());
        ally->Combat()->SetCurrentLifePoint(100);
        return ally;
    }
    static bool Has(const ZKUnitEntity* unit, Basis::Type state) { return unit->BasisBuff()->IsBuffActive(state); }
    static bool IsShielded(const ZKUnitEntity* unit) {
        return unit->Buff()->IsBuffActive(ZKBuffDefine::Isis_StarlightShield);
    }

    ChampionWorld world{4};
    ZKUnitEntity* isis = world.champion;
};

}  // namespace

TEST_F(Isis, StarlightSlowsTheFirstAndSpringsOnToThree) {
    ZKUnitEntity* neutral = world.Enemy({5, 0, 0.5f}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* first = world.Enemy({5, 0, 0});
    ZKUnitEntity* behind = world.Enemy({7, 0, 0});
    ZKUnitEntity* edge = world.Enemy({5, 0, 5});
    ZKUnitEntity* beyond = world.Enemy({5, 0, -5.1f});
    // Comes to 125: the first one hit takes it in full, those the bolt springs on to take half,
    // 62.5. The springing reaches 5 from the first victim, as edge and beyond show.
    const float speed = first->MoveSpeed(), damage = 65 + 100 * 0.6f;
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    world.Step(40);
    EXPECT_NEAR(ChampionWorld::Lost(first), damage, 0.01f);
    for (const ZKUnitEntity* other : {neutral, behind, edge})
        EXPECT_NEAR(ChampionWorld::Lost(other), damage / 2, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(beyond), 0);
    EXPECT_NEAR(first->MoveSpeed(), speed * 0.75f, 0.01f);
    EXPECT_EQ(behind->MoveSpeed(), speed);

    ZKUnitEntity* fourth = world.Enemy({5, 0, 1});
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    world.Step(40);
    // neutral came into this cast with 62.5 already lost. A sum of 125 therefore means that just
    // one of the two was hit now and the other left out, whichever it was.
    EXPECT_EQ(ChampionWorld::Lost(fourth) + ChampionWorld::Lost(neutral), damage) << "three are enough";
    // Fired to the other side, where nobody stands, the bolt has no first victim and so nothing to
    // spring from.
    EXPECT_TRUE(world.UseAlong(1, engine::Right * -1));
    EXPECT_EQ(world.StepsToHit(first), 0);
}

TEST_F(Isis, AuroraStrengthensTheNextSkillAlone) {
    ZKUnitEntity* enemy = world.Enemy({4, 0, 0});
    const float defence = isis->PhysicalDefence(), damage = 65 + 100 * 0.6f;
    EXPECT_TRUE(world.Use(4, nullptr));
    world.Step(2);
    EXPECT_NEAR(isis->PhysicalDefence(), defence * 1.25f, 0.01f);
    // The first cast uses up the aurora: 125 * 1.4 = 175 with a stun, then plain 125 without. The
    // gain in defence goes at the same moment.
    for (const bool isStrong : {true, false}) {
        // Gives back the life lost, so that each round measures its own cast alone.
        ChampionWorld::Heal(enemy);
        EXPECT_TRUE(world.UseAlong(1, engine::Right));
        EXPECT_GT(world.StepsToHit(enemy), 0);
        EXPECT_NEAR(ChampionWorld::Lost(enemy), damage * (isStrong ? 1.4f : 1), 0.01f);
        EXPECT_NEAR(isis->PhysicalDefence(), defence, 0.01f);
        world.Step();
        EXPECT_EQ(Has(enemy, Basis::Stunned), isStrong);
        // Lets the first round's stun pass, or the second round would find it still there.
        world.Step(40);
    }
}

TEST_F(Isis, EachAuroraLastsItsOwnSevenSeconds) {
    const float defence = isis->PhysicalDefence();
    EXPECT_TRUE(world.Use(4, nullptr));
    world.Step(100);
    EXPECT_TRUE(world.Use(4, nullptr));
    // The first aurora is now 250 steps old and the second 150. The bonus must still be there, and
    // just once, not 1.25 twice over. At 215 steps the second is over as well.
    world.Step(150);  // the first would be over
    EXPECT_NEAR(isis->PhysicalDefence(), defence * 1.25f, 0.01f);
    world.Step(65);
    EXPECT_NEAR(isis->PhysicalDefence(), defence, 0.01f);
}

TEST_F(Isis, LightShieldsAndHealsTwoAlliesNearby) {
    ZKUnitEntity* far = Ally({10, 0, 0});
    ZKUnitEntity* friends[] = {Ally({9.9f, 0, 0}), Ally({0, 0, 3}), Ally({0, 0, 4})};
    const float heal = 12 + std::floor(isis->MagicPointMax() * 0.01f), defence = friends[1]->PhysicalDefence();
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step();
    EXPECT_EQ(friends[1]->PhysicalDefence(), defence + 10);
    // friends[2] at 4 goes without, though it is nearer than friends[0] at 9.9: with two places to
    // give, nearness does not decide.
    EXPECT_FALSE(IsShielded(far) || IsShielded(friends[2]));
    // Brings the count to 29, one step short of the first healing at 30.
    world.Step(28);
    EXPECT_EQ(friends[0]->LifePoint(), 100);
    world.Step();
    EXPECT_EQ(friends[0]->LifePoint(), 100 + heal);
    // Just beyond the reach of 10: the shield falls off and the healing due at step 60 is missed,
    // but what was healed before remains.
    friends[0]->SetPosition({10.1f, 0, 0});
    world.Step(30);
    EXPECT_FALSE(IsShielded(friends[0]));
    EXPECT_EQ(friends[0]->LifePoint(), 100 + heal);
    // Step 150 is reached, with healings at 30, 60, 90, 120 and 150, and the shield ends with the
    // fifth.
    world.Step(90);
    EXPECT_EQ(friends[1]->LifePoint(), 100 + 5 * heal);
    EXPECT_EQ(friends[0]->LifePoint(), 100 + heal);
    EXPECT_FALSE(IsShielded(friends[1]));
}

TEST_F(Isis, NewLightLetsTheOldOneGo) {
    ZKUnitEntity* ally = Ally({3, 0, 0});
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step(20);
    ally->SetPosition({20, 0, 0});
    ZKUnitEntity* other = Ally({4, 0, 0});
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step();
    EXPECT_FALSE(IsShielded(ally));
    // This is 161 steps after the first cast, past the 150 it would have lasted, and 141 after the
    // second. The end of the old light must not take the new shield with it.
    world.Step(140);
    EXPECT_TRUE(IsShielded(other));
    isis->BasisBuff()->ApplyBasicBuff(Basis::Stunned);
    world.Step();
    EXPECT_FALSE(IsShielded(other));
}

TEST_F(Isis, StarsFallThreeTimesWhateverBecomesOfHer) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 3});
    ZKUnitEntity* beyond = world.Enemy({6, 0, 3.1f});
    EXPECT_TRUE(world.UseAt(3, {6, 0, 0}));
    // A stun after each hit must not stop the next. The three hits together make 110 + 80 = 190,
    // and the enemy stands exactly at the edge, 3 from the centre.
    for (const int steps : {1, 31, 31}) {
        EXPECT_EQ(world.StepsToHit(enemy), steps);
        isis->BasisBuff()->ApplyBasicBuff(Basis::Stunned);
    }
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 110 + 100 * 0.8f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(beyond), 0);
    // Counted from the last hit, the silence still holds after 44 steps and is gone after 48.
    world.Step(44);
    EXPECT_TRUE(Has(enemy, Basis::Silence));
    world.Step(4);
    EXPECT_FALSE(Has(enemy, Basis::Silence));
}
