/*
 * Follows a champion's cards, thrown watch, guard and time field step by step. The watch carries
 * state from one use to the next: the first use throws it, the second brings the rabbit to where
 * it lies, and no cool time runs while it lies there. The time field is centred on the watch, so
 * its test throws the watch first and gives it time to land.
 */
#include "skills/heroes/WhiteRabbit.h"

#include <gtest/gtest.h>

#include "map/ZKComponent_MoveControl.h"
#include "map/ZKTileMapManager.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct WhiteRabbit : testing::Test {
    // Raises the count of the wall layer's tile under that point, which is enough to keep the
    // watch from staying there.
    static void Wall(Vector3 at) {
        ZKPointInt2 tile;
        ZKTileMapBase::GetTileIndexByRealPos(at, tile);
        auto* walls = ZKTileMapManager::Singleton()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL);
        ZKTileUtil::IncrementPersonCountOnTile(*walls, tile.x, tile.y);
    }
    /// Uses the skill as it is, with the mana and cool time that there are.
    bool UseAgain() { return watch.StartSkillProcessing(); }

    ChampionWorld world{7};
    ZKUnitEntity* rabbit = world.champion;
    WhiteRabbit_Skill2& watch = world.Skill<WhiteRabbit_Skill2>(2);
};

}  // namespace

TEST_F(WhiteRabbit, CardsFlyThreeWaysThroughOneVictimAStep) {
    // Turns the direction of the throw about the vertical, so that angle 0 is straight ahead and
    // the cards are expected at -15, 0 and 15 degrees.
    const auto at = [&](float angle, float distance) {
        return rabbit->Position() + engine::Quaternion::About(engine::Up, angle) * engine::Right * distance;
    };
    ZKUnitEntity* left = world.Enemy(at(-15, 6));
    ZKUnitEntity* camp = world.Enemy(at(0, 6), ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* right = world.Enemy(at(15, 6));
    ZKUnitEntity* beside = world.Enemy(at(35, 6));
    ZKUnitEntity* beyond = world.Enemy(at(0, 9.5f));
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    EXPECT_GT(world.StepsToHit(left), 8 + 9);  // wind-up and flight
    world.Step(30);
    for (const ZKUnitEntity* unit : {left, camp, right})
        EXPECT_GE(ChampionWorld::Lost(unit), 35 + 30) << unit->Position().z;
    EXPECT_EQ(ChampionWorld::Lost(beside) + ChampionWorld::Lost(beyond), 0);
}

TEST_F(WhiteRabbit, ACardPrefersTheOtherSideToACamp) {
    ZKUnitEntity* camp = world.Enemy({1, 0, 0.3f}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* first = world.Enemy({1, 0, 0});
    ZKUnitEntity* second = world.Enemy({1, 0, -0.3f});
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    EXPECT_EQ(world.StepsToHit(first), 10);  // wind-up and first move
    EXPECT_EQ(ChampionWorld::Lost(camp) + ChampionWorld::Lost(second), 0);
    // The stun has to cut off the cards that would follow and also end the pause of his movement;
    // the loss stays at 65.
    const int stun = rabbit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step(20);
    EXPECT_EQ(ChampionWorld::Lost(first), 35 + 30);  // no further card
    EXPECT_NE(rabbit->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    rabbit->BasisBuff()->RemoveBuff(stun);
}

TEST_F(WhiteRabbit, IsWhereHisWatchLies) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    Vector3 center;
    ZKTileMapBase::GetCenterOfTile({6.3f, 0, 0.2f}, center);
    EXPECT_TRUE(world.UseAt(2, {6.3f, 0, 0.2f}));
    EXPECT_FALSE(UseAgain());  // it flies
    EXPECT_GT(world.StepsToHit(enemy), 0);
    EXPECT_FALSE(UseAgain());
    world.Step(10);
    EXPECT_TRUE(watch.WatchPlace());
    EXPECT_EQ(watch.RemainingCoolTime(), 0);
    world.Step(60);
    // The way back to the watch must be open without any mana, so the second use is free.
    rabbit->Combat()->SetCurrentMagicPoint(0);
    EXPECT_TRUE(UseAgain());
    EXPECT_FALSE(UseAgain());
    const float wait = watch.RemainingCoolTime();
    EXPECT_GT(wait, 10);
    // Changed after the use has begun, this target must not draw him away from the watch's tile.
    watch.areaPos = {-5, 0, 0};  // a late order
    world.Step(6);
    EXPECT_EQ(rabbit->Position(), center);
    world.Step(60);
    // 66 steps are 2.2 seconds, so the rest has fallen by more than 2 unless his arrival started
    // the cool time again.
    EXPECT_LT(watch.RemainingCoolTime(), wait - 2);  // begun once
    EXPECT_FALSE(watch.toggleState);
    EXPECT_EQ(watch.useType, ZKSkillScriptDefine::SkillUseType::AreaSelecting);
}

TEST_F(WhiteRabbit, HisWatchComesBackByItself) {
    EXPECT_TRUE(world.UseAt(2, {6, 0, 0}));
    // The watch still lies there after 91 steps and is gone after 92, and its cool time begins
    // with that.
    world.Step(91);
    EXPECT_TRUE(watch.toggleState);
    EXPECT_EQ(watch.RemainingCoolTime(), 0);
    world.Step();
    EXPECT_FALSE(watch.toggleState || watch.WatchPlace());
    EXPECT_GT(watch.RemainingCoolTime(), 13);
    EXPECT_TRUE(watch.isEnable);

    Wall({6, 0, 0});
    EXPECT_TRUE(world.UseAt(2, {6, 0, 0}));
    world.Step(15);
    EXPECT_FALSE(watch.toggleState || watch.WatchPlace());
    EXPECT_GT(watch.RemainingCoolTime(), 13);

    EXPECT_TRUE(world.UseAt(2, {-6, 0, 0}));
    world.Step(15);
    EXPECT_TRUE(watch.WatchPlace());
    // Death takes the watch away without a cool time. The skill hears of it through OnUnitDeath,
    // which the test calls itself once life and state are set.
    rabbit->Combat()->SetCurrentLifePoint(0);
    rabbit->ChangeAliveState(false);
    watch.OnUnitDeath();
    world.Step(2);
    EXPECT_FALSE(watch.toggleState || watch.WatchPlace());
    EXPECT_EQ(watch.RemainingCoolTime(), 0);
}

TEST_F(WhiteRabbit, GuardPaysForHitsAndSendsAPartBack) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    constexpr uint32_t pure = ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_DEFENCE |
                              ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_IGNORE_AVOIDANCE;
    const float pool = 60 + rabbit->MagicPointMax() * 0.15f;
    EXPECT_TRUE(world.Use(3, nullptr));
    world.Step();
    // With 400 mana the pool is 60 + 60 = 120: of a blow of 170, 50 get through, and 30% of the
    // whole blow, 51, goes back.
    ZKAffect::ApplyAffect("Blow", enemy, rabbit, pure, pool + 50);
    EXPECT_NEAR(ChampionWorld::Lost(rabbit), 50, 0.5f);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), (pool + 50) * 0.3f, 0.5f);
    world.Step(95);
    ChampionWorld::Heal(enemy);
    ZKAffect::ApplyAffect("Blow", enemy, rabbit, pure, 50);
    EXPECT_EQ(ChampionWorld::Lost(enemy), 0);
}

TEST_F(WhiteRabbit, TimeGoesAnotherWayAroundHisWatch) {
    world.status.SetMoveSpeed(0, 4);
    ZKUnitEntity* slowed = world.Enemy({8, 0, 4});
    // Stands near the rabbit but far from the watch, which shows where the effect is centred.
    ZKUnitEntity* beside = world.Enemy({0, 0, 2});
    ZKUnitEntity* friendly = world.Fighter(GameTerms::Blue, {8, 0, -4}, SkillWorld::Melee());
    world.Step();
    const float speed = slowed->MoveSpeed(), own = friendly->MoveSpeed(), hands = friendly->AttackSpeedRate();
    EXPECT_TRUE(world.UseAt(2, {8, 0, 0}));
    world.Step(15);
    EXPECT_TRUE(world.Use(4, nullptr));
    world.Step(17);
    EXPECT_EQ(slowed->MoveSpeed(), speed);
    world.Step(3);
    // Looks 0, 31, 62, 93 and 124 steps after the effect was first due. The last look is 159 steps
    // after the throw, past the 92 after which an unused watch comes back, so the effect outlasts
    // that time.
    for (int second = 0; second < 5; ++second) {
        EXPECT_LT(slowed->MoveSpeed(), speed);
        EXPECT_GT(friendly->MoveSpeed(), own);
        EXPECT_NE(friendly->AttackSpeedRate(), hands);
        EXPECT_EQ(beside->MoveSpeed(), speed);
        world.Step(31);
    }
    world.Step(2);
    EXPECT_EQ(slowed->MoveSpeed(), speed);
}
