/*
 * Checks a marksman's haste, a shot that pierces a row, a shot that knocks back and a long aimed
 * shot with a curse after it. Hits are timed to the step, and damage is worked out from his
 * strength at that moment. The knock-back is tried in the open and against a wall written into the
 * tile map, because the wall changes both the distance and the length of the stun.
 */
#include <gtest/gtest.h>

#include "map/ZKTileMapManager.h"
#include "skills/ChampionWorld.h"
#include "skills/heroes/Max.h"

using engine::Vector3;

namespace {

struct Max : testing::Test {
    float Strength(float share) const { return world.champion->PhysicalDamage() * share; }
    // Steps the world until the stun ends and returns how many steps that took, so it has to be
    // called right after the hit. It gives up at 100, so a stun without end cannot hang the test.
    int StepsStunned(const ZKUnitEntity* unit) {
        int steps = 0;
        while (IsStunned(unit) && steps < 100)
            world.Step(), ++steps;
        return steps;
    }

    ChampionWorld world{6};
};

}  // namespace

TEST_F(Max, HasteLastsThreeSeconds) {
    const float walk = world.champion->MoveSpeed(), shots = world.champion->AttackSpeedRate();
    EXPECT_TRUE(world.Use(1, nullptr));
    world.Step();
    EXPECT_FLOAT_EQ(world.champion->MoveSpeed(), walk * 1.2f);
    // The rate falls under haste, so the earlier value is divided by the present one to get 1.25.
    EXPECT_NEAR(shots / world.champion->AttackSpeedRate(), 1.25f, 0.01f);
    world.Step(92);
    EXPECT_EQ(world.champion->MoveSpeed(), walk);
    EXPECT_EQ(world.champion->AttackSpeedRate(), shots);
}

TEST_F(Max, PiercingShotLosesATenthWithEach) {
    std::vector<ZKUnitEntity*> row;
    // Eleven enemies stand 0.55 apart, from 2.2 to 7.7, so that the shot can take one after
    // another although it hits only one in a step.
    for (int i = 0; i < 11; ++i)
        row.push_back(world.Enemy({2.2f + static_cast<float>(i) * 0.55f, 0, 0}));
    ZKUnitEntity* beyond = world.Enemy({10.5f, 0, 0});
    EXPECT_TRUE(world.UseAlong(2, engine::Right));
    EXPECT_EQ(world.StepsToHit(row[0]), 22);
    world.Step(30);
    const float full = 45 + Strength(0.7f);
    for (size_t i = 0; i < row.size(); ++i)
        EXPECT_NEAR(ChampionWorld::Lost(row[i]), i < 10 ? full * (1 - static_cast<float>(i) * 0.1f) : 1, 0.01f) << i;
    EXPECT_EQ(ChampionWorld::Lost(beyond), 0);
}

TEST_F(Max, PiercingShotHitsOneAStepAndRivalsFirst) {
    // All three share one place, and the neutral one was made first. The shot has room for one hit
    // as it passes, and that must go to a rival.
    ZKUnitEntity* camp = world.Enemy({4, 0, 0}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* rival = world.Enemy({4, 0, 0});
    ZKUnitEntity* second = world.Enemy({4, 0, 0});
    EXPECT_TRUE(world.UseAlong(2, engine::Right));
    world.Step(60);
    EXPECT_GT(ChampionWorld::Lost(rival), 0);
    EXPECT_EQ(ChampionWorld::Lost(second) + ChampionWorld::Lost(camp), 0);
}

TEST_F(Max, KnocksBackAndStunsLongerAtAWall) {
    ZKUnitEntity* free = world.Enemy({4, 0, 0});
    EXPECT_TRUE(world.Use(3, free));
    EXPECT_EQ(world.StepsToHit(free), 17 + 7);
    EXPECT_FLOAT_EQ(ChampionWorld::Lost(free), 45 + Strength(0.5f));
    // In the open the stun lasts just 8 steps, while the enemy is pushed 3.5, from 4 to 7.5.
    EXPECT_EQ(StepsStunned(free), 8);
    EXPECT_NEAR(free->Position().x, 7.5f, 1e-4f);

    // Built only now, since the first enemy had to come to rest at 7.5, where this wall begins.
    // The reference leads to the map itself, so writing through it changes the terrain.
    auto& walls = ZKTileMapManager::Singleton()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map;
    for (size_t y = 0; y < 100; ++y)
        walls[135][y] = 1;  // from x = 7.5 on
    ZKUnitEntity* cornered = world.Enemy({5, 0, 0});
    EXPECT_TRUE(world.Use(3, cornered));
    // Called only to move on to the hit; the count is of no interest. From 5 the push would end at
    // 8.5, so the wall stops it short of 7.5 and the stun grows past 45 steps.
    world.StepsToHit(cornered);
    EXPECT_GT(StepsStunned(cornered), 45);
    EXPECT_LT(cornered->Position().x, 7.5f);
}

TEST_F(Max, WhoFallsIsNotKnockedBack) {
    ZKUnitEntity* enemy = world.Enemy({4, 0, 0});
    // One point of life makes the hit deadly, and the dead must be neither moved nor stunned.
    enemy->Combat()->SetCurrentLifePoint(1);
    EXPECT_TRUE(world.Use(3, enemy));
    world.Step(60);
    EXPECT_EQ(enemy->Position().x, 4);
    EXPECT_FALSE(IsStunned(enemy));
}

TEST_F(Max, AimsForASecondAndCurses) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    EXPECT_TRUE(world.Use(4, enemy));
    EXPECT_EQ(world.StepsToHit(enemy), 36 + 9);
    EXPECT_FLOAT_EQ(ChampionWorld::Lost(enemy), 180 + Strength(1));
    // Takes the shot out of the account, leaving only the curse: three times 30 plus 0.3 of the
    // victim's own physical damage, not of his.
    ChampionWorld::Heal(enemy);
    world.Step(150);
    EXPECT_FLOAT_EQ(ChampionWorld::Lost(enemy), 3 * (30 + 0.3f * enemy->PhysicalDamage()));
}

TEST_F(Max, StunEndsTheAim) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    EXPECT_TRUE(world.Use(4, enemy));
    // The shot would hit at step 45, so the stun at 20 falls well within the aiming. One step must
    // be enough to end it, and no shot may follow.
    world.Step(20);
    world.champion->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step();
    EXPECT_FALSE(world.Skill<Max_Skill4>(4).IsSkillProcessing());
    EXPECT_EQ(world.StepsToHit(enemy), 0);
}
