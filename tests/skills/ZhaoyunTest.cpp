/*
 * Checks a champion's spear, wounds, sweep, charge and leaps by the exact step of each hit, the
 * place he ends on and whom he spares. His passive skill is switched off for all tests but the one
 * about wounds, as its damage would blur the losses compared. Several skills pause his movement,
 * so the tests also look whether the pause has ended after a hit or a stun; otherwise he would
 * stay rooted.
 */
#include <gtest/gtest.h>

#include "map/ZKComponent_MoveControl.h"
#include "map/ZKTileMapManager.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct Zhaoyun : testing::Test {
    // Runs after the members are set up, so the champion is already there.
    Zhaoyun() { knight->Skill()->passiveSkill->effectType = SkillPassiveDefault::Effect::Invalid; }  // nobody bleeds

    bool IsPaused() const { return knight->MoveControl()->CurrentStatus() == ZKComponent_MoveControl::Status::Pause; }
    float Sweep() const { return 80 + knight->LifePointMax() * 0.03f; }

    ChampionWorld world{5};
    ZKUnitEntity* knight = world.champion;
    const float thrust = 90 + knight->PhysicalDamage() * 0.6f;  // of his last skill; a critical hit adds to it
};

}  // namespace

TEST_F(Zhaoyun, SpearStrikesOneRatherAnEnemyThanANeutral) {
    ZKUnitEntity* camp = world.Enemy({4, 0, 0.5f}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* first = world.Enemy({4, 0, 0});
    ZKUnitEntity* behind = world.Enemy({5.5f, 0, 0});
    EXPECT_TRUE(world.UseAlong(1, engine::Right * 3));
    world.Step(5);
    EXPECT_TRUE(IsPaused());
    EXPECT_EQ(world.StepsToHit(first), 15);
    EXPECT_FALSE(IsPaused());
    EXPECT_GE(ChampionWorld::Lost(first), 60 + knight->PhysicalDamage() * 0.8f - 0.01f);
    world.Step(30);
    // The camp is as far along the way as the first enemy, but a neutral yields to an enemy, and
    // the spear goes no further than the one it strikes.
    EXPECT_EQ(ChampionWorld::Lost(camp) + ChampionWorld::Lost(behind), 0);
}

TEST_F(Zhaoyun, SpearFliesAsFarAsItsAim) {
    const float reach = world.Skill<ZKSkillScriptBase>(1).AimReach();
    // The spear still meets an enemy 0.7 past its reach, but not one 1.6 past it; a count of 0
    // means no hit.
    for (const auto& [beyond, hits] : {std::pair(0.7f, true), std::pair(1.6f, false)}) {
        const float distance = reach + beyond;
        ZKUnitEntity* enemy = world.Enemy({distance, 0, 0});
        EXPECT_TRUE(world.UseAlong(1, engine::Right));
        EXPECT_EQ(world.StepsToHit(enemy) > 0, hits) << distance;
        enemy->ChangeAliveState(false);
    }
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    world.Step(5);
    // A stun before the throw has to end both the skill and the pause.
    knight->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step(10);
    EXPECT_FALSE(IsPaused() || world.Skill<ZKSkillScriptBase>(1).IsSkillProcessing());
}

TEST_F(Zhaoyun, WoundsAddUpToThree) {
    ZKUnitEntity* enemy = world.Enemy({2, 0, 0});
    SkillPassiveDefault& passive = *knight->Skill()->passiveSkill;
    passive.effectType = SkillPassiveDefault::Effect::BuffToTarget;
    const float wound = (12 + static_cast<float>(knight->level) + knight->PhysicalDamage() * 0.1f) / 5;
    // At level 1 with 70 physical damage, one layer costs (12 + 1 + 7) / 5 = 4, so the four rounds
    // cost 4, 8, 12 and again 12.
    for (const float layers : {1, 2, 3, 3}) {
        passive.OnDefaultAttack(enemy);
        // Clears the earlier loss, so that the 31 steps show a single beat of the wounds.
        ChampionWorld::Heal(enemy);
        world.Step(31);
        EXPECT_NEAR(ChampionWorld::Lost(enemy), wound * layers, 0.01f);
    }
}

TEST_F(Zhaoyun, SweepHitsAroundItsTarget) {
    ZKUnitEntity* target = world.Enemy({2, 0, 0});
    ZKUnitEntity* edge = world.Enemy({4, 0, 0});
    ZKUnitEntity* outside = world.Enemy({4.1f, 0, 0});
    // Half a unit from the knight but 2.5 from the target: the circle of 2 lies around the target.
    ZKUnitEntity* behind = world.Enemy({-0.5f, 0, 0});
    EXPECT_TRUE(world.Use(2, target));
    EXPECT_EQ(world.StepsToHit(target), 18);
    for (const ZKUnitEntity* hit : {target, edge})
        EXPECT_NEAR(ChampionWorld::Lost(hit), Sweep(), 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(outside) + ChampionWorld::Lost(behind), 0);
}

TEST_F(Zhaoyun, ChargesUpToHisEnemy) {
    // Each step carries him 2/3. Towards 7 he makes 7 moves, 4.667, and strikes on the 8th step;
    // at 2.5 he need not move at all. In the last case he stops at 4.0, where the enemy is 2.5
    // away along the ground but 3.2 through the air, so height does not count.
    for (const auto& [place, steps, way] : {std::tuple(Vector3{2.5f, 0, 0}, 1, 0.0f),
                                            {Vector3{7, 0, 0}, 8, 4.667f},
                                            {Vector3{6.5f, 2, 0}, 7, 4.0f}}) {  // thrown up
        knight->SetPosition(engine::Zero);
        ZKUnitEntity* enemy = world.Enemy(place);
        EXPECT_TRUE(world.Use(3, enemy));
        EXPECT_EQ(world.StepsToHit(enemy), steps) << place.x;
        EXPECT_NEAR(engine::Distance(knight->Position(), {way, 0, 0}), 0, 0.01f);
        EXPECT_FALSE(IsPaused());
        enemy->ChangeAliveState(false);
    }
}

TEST_F(Zhaoyun, ChargeThatIsBrokenOffInAWallEndsBesideIt) {
    ZKUnitEntity* enemy = world.Enemy({7, 0, 0});
    ZKTileLayer& walls = *ZKTileMapManager::Singleton()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL);
    ZKPointInt2 from, to;
    ZKTileLayer::GetTileIndexByRealPos({1, 0, 3}, from);
    ZKTileLayer::GetTileIndexByRealPos({3.7f, 0, -3}, to);
    // Both indices must grow from the first corner to the second, or nothing is filled; hence z
    // goes from 3 down to -3.
    for (int x = from.x; x <= to.x; ++x)
        for (int y = from.y; y <= to.y; ++y)
            walls.map[x][y] = 1;
    EXPECT_TRUE(world.Use(3, enemy));
    world.Step(3);
    // Three moves of 2/3 put him at 2, inside the wall, which does not stop a charge. Broken off
    // there, he must be set on a free tile on the side he came from.
    EXPECT_NEAR(knight->Position().x, 2, 0.01f);
    knight->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step();
    ZKPointInt2 rest;
    ZKTileLayer::GetTileIndexByRealPos(knight->Position(), rest);
    EXPECT_EQ(walls.map[rest.x][rest.y], 0);
    EXPECT_LT(knight->Position().x, 1);
    EXPECT_EQ(ChampionWorld::Lost(enemy), 0);
    EXPECT_FALSE(IsPaused());
}

TEST_F(Zhaoyun, LeapsFromChampionToChampionAndBack) {
    ZKUnitEntity* first = world.Enemy({3, 0, 0});
    ZKUnitEntity* minion = world.Enemy({4, 0, 0}, ZKGameDataDefine::ENTITYTYPE_MINION);
    ZKUnitEntity* second = world.Enemy({7.9f, 0, 0});
    ZKUnitEntity* third = world.Enemy({11, 0, 0});  // near the second only
    EXPECT_TRUE(world.Use(4, first));
    // The first blow falls at once, and each leap to the next champion takes 11 steps.
    const std::pair<ZKUnitEntity*, int> strikes[] = {{first, 1}, {second, 11}, {third, 11}};
    for (const auto& [victim, steps] : strikes) {
        EXPECT_EQ(world.StepsToHit(victim), steps);
        EXPECT_GE(ChampionWorld::Lost(victim), thrust - 0.01f);
        EXPECT_EQ(knight->Position(), victim->Position());
        EXPECT_TRUE(knight->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible));
    }
    world.Step(11);
    EXPECT_FALSE(knight->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible) || IsPaused());
    EXPECT_EQ(ChampionWorld::Lost(minion), 0);
    EXPECT_NEAR(world.Skill<ZKSkillScriptBase>(1).DirectionTo(*third).Length(), 1, 0.01f) << "he stands on him";

    // With no other champion near, he strikes the same one again in a normal match, while in a
    // campaign the minion counts too.
    for (const auto& [mode, next] :
         {std::pair(GameTerms::Mode::NormalMatch, first), {GameTerms::Mode::Campaign, minion}}) {
        GameTerms::Current()->mode = mode;
        for (ZKUnitEntity* far : {second, third})
            far->SetPosition({20, 0, 0});
        knight->SetPosition(engine::Zero);
        world.Step(50);
        EXPECT_TRUE(world.Use(4, first));
        world.Step(5);
        // The first blow falls on step 1 and the next 11 later, on step 12, of which 5 have
        // passed.
        EXPECT_EQ(world.StepsToHit(next), 7);
    }
}
