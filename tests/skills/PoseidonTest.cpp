/*
 * Plays the four skills of one champion in a small world and checks timing, reach, damage and
 * clean-up. Slot 1 calls a dragon that bites on its own, slot 2 charges at an enemy, slot 3
 * strikes and lifts those around him, and slot 4 is a whirl that is switched on and off. Most
 * checks count simulation steps: StepsToHit runs the world until the unit is hurt and returns the
 * steps taken, with 0 standing for no hit within the limit. Because it moves time on, the order of
 * the calls is part of each test.
 */
#include <gtest/gtest.h>

#include "map/ZKTileMapManager.h"
#include "match/ZKGameWorldEvent.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct Poseidon : testing::Test {
    static bool Has(const ZKUnitEntity* unit, ZKBasisBuffDefine::Type state) {
        return unit->BasisBuff()->IsBuffActive(state);
    }
    // Works on a copy, so erasing leaves the team's own list alone. What remains keeps the list's
    // order, which the test of the third dragon compares.
    std::vector<ZKUnitEntity*> Dragons() const {
        std::vector<ZKUnitEntity*> found = poseidon->TeamInfo()->ourUnitList;
        std::erase_if(found, [&](const ZKUnitEntity* unit) { return unit->Summoner != poseidon || unit->IsDead(); });
        return found;
    }
    std::vector<int> HitSteps(const ZKUnitEntity* unit, int count) {
        std::vector<int> steps;
        int step = 0;
        for (int i = 0; i < count; ++i)
            steps.push_back(step += world.StepsToHit(unit, 200));
        return steps;
    }

    ChampionWorld world{21};
    ZKUnitEntity* poseidon = world.champion;
};

}  // namespace

// The camp stands one unit from the dragon and the enemy four, yet the enemy is bitten first, so
// side counts before distance. Four units is still in reach and 4.1 is not, and the structure is
// ignored although it is close.
TEST_F(Poseidon, DragonBitesTheOtherSideAndThenTheCamp) {
    ZKUnitEntity* camp = world.Enemy({4, 0, 1}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* enemy = world.Enemy({8, 0, 0});
    ZKUnitEntity* outside = world.Enemy({8.1f, 0, 0});
    ZKUnitEntity* tower = world.Enemy({4, 0, -1}, ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    EXPECT_TRUE(world.UseAt(1, {4, 0, 0}));
    EXPECT_EQ(world.StepsToHit(enemy), 1 + 15 + 25);
    EXPECT_EQ(ChampionWorld::Lost(enemy), 20 + 20);
    EXPECT_EQ(ChampionWorld::Lost(camp), 0);
    EXPECT_EQ(world.StepsToHit(camp), 25);
    camp->ChangeAliveState(false);
    // This call only lines the count up with a bite; the next one then measures a whole interval,
    // 56 steps, with the enemy as the sole prey left.
    world.StepsToHit(enemy);
    EXPECT_EQ(world.StepsToHit(enemy), 56);
    EXPECT_EQ(ChampionWorld::Lost(outside) + ChampionWorld::Lost(tower), 0);

    ASSERT_EQ(Dragons().size(), 1u);
    const ZKUnitEntity* dragon = Dragons()[0];
    EXPECT_TRUE(dragon->IsStructure());
    EXPECT_EQ(dragon->Position(), (Vector3{4, 0, 0}));
}

TEST_F(Poseidon, TheThirdDragonSendsTheOldestAway) {
    std::vector<ZKUnitEntity*> called;
    for (const float x : {2.0f, 4.0f, 6.0f}) {
        world.UseAt(1, {x, 0, 0});
        world.Step(40);
        // The newest unit stands at the end of the list, so this has to be read before the next
        // dragon is called.
        called.push_back(poseidon->TeamInfo()->ourUnitList.back());
    }
    EXPECT_EQ(Dragons(), (std::vector{called[1], called[2]}));
    world.Step(20);
    EXPECT_EQ(called[0]->CurrentActivation(), ZKEntityObject::ActivationType::Deactivated) << "no body stays";
    // The fourth call is expected to revive the very object that was put away, which is why the
    // pointer from the first call is checked again.
    world.UseAt(1, {2, 0, 0});
    world.Step(3);
    EXPECT_TRUE(called[0]->IsAlive()) << "it comes again";
    world.Step(600);
    EXPECT_TRUE(Dragons().empty());
}

TEST_F(Poseidon, DragonsLeaveNoFootprint) {
    // Sums absolute counts over both layers. With signed values a tile left at -1 could cancel one
    // left at +1 and hide a leak.
    const auto taken = [] {
        int sum = 0;
        for (const int layer : {ZKTileMapManager::LAYER_UNIT, ZKTileMapManager::LAYER_STRUCTURE})
            for (const auto& column : ZKTileMapManager::Singleton()->GetTileMapByLayer(layer)->map)
                for (const int8_t count : column)
                    sum += std::abs(count);
        return sum;
    };
    const int before = taken();
    for (int i = 0; i < 2; ++i) {  // a new one, and the same again
        world.UseAt(1, {4, 0, 0});
        world.Step(30);
        EXPECT_GT(taken(), before);
        // No step runs between the death and the count, so the tiles have to be given back within
        // Die itself and not when the body disappears.
        ZKGameWorldEvent::Die(Dragons()[0], nullptr);
        EXPECT_EQ(taken(), before);
        world.Step(60);
    }
}

TEST_F(Poseidon, ChargeStrikesWhoeverHeSetOutFor) {
    ZKUnitEntity* enemy = world.Enemy({7, 0, 0});
    EXPECT_FALSE(world.Use(2, world.Enemy({9.5f, 0, 0})));
    EXPECT_TRUE(world.Use(2, enemy));
    world.Step(2);
    EXPECT_TRUE(Has(poseidon, ZKBasisBuffDefine::Invincible));
    // The enemy leaves after the charge has begun. Poseidon still runs to the old place, stopping
    // about 1.5 short of x = 7, and the blow lands on the enemy all the same. It comes 18 steps
    // after the use, two of which have already passed.
    enemy->SetPosition({7, 0, 5});
    EXPECT_EQ(world.StepsToHit(enemy), 18 - 2);
    EXPECT_NEAR(poseidon->Position().x, 5.5f, 0.34f);
    EXPECT_TRUE(IsStunned(enemy));
    EXPECT_FALSE(Has(poseidon, ZKBasisBuffDefine::Invincible));
    // The skill goes on for a while after the hit, although he can be hurt again from the hit
    // onwards.
    EXPECT_TRUE(world.Skill<ZKSkillScriptBase>(2).IsSkillProcessing());
    world.Step(14);
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(2).IsSkillProcessing());
    world.Step(31);
    EXPECT_FALSE(IsStunned(enemy));
}

TEST_F(Poseidon, StunnedOnTheWaveHeStopsThere) {
    ZKUnitEntity* enemy = world.Enemy({7, 0, 0});
    EXPECT_TRUE(world.Use(2, enemy));
    world.Step(5);
    // A full charge would take him to about 5.5. Stunned after five steps he has to stay below 2,
    // lose his invincibility and end the skill, or he would be left invincible for good.
    poseidon->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    EXPECT_EQ(world.StepsToHit(enemy, 40), 0);
    EXPECT_LT(poseidon->Position().x, 2);
    EXPECT_FALSE(Has(poseidon, ZKBasisBuffDefine::Invincible));
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(2).IsSkillProcessing());
}

TEST_F(Poseidon, GeyserTakesChampionsFirst) {
    const auto minion = ZKGameDataDefine::ENTITYTYPE_MINION;
    // Three victims are taken. Both heroes go before the minions although they stand farther off,
    // and the one place left falls to the first of two equally distant minions. Reach ends between
    // 5.4 and 5.5.
    ZKUnitEntity* minions[] = {world.Enemy({2, 0, 0}, minion), world.Enemy({-2, 0, 0}, minion)};
    ZKUnitEntity* heroes[] = {world.Enemy({0, 0, 5.4f}), world.Enemy({0, 0, -3})};
    ZKUnitEntity* edge = world.Enemy({5.5f, 0, 0});
    EXPECT_TRUE(world.Use(3, nullptr));
    world.Step();
    for (const ZKUnitEntity* unit : {heroes[0], heroes[1], minions[0]}) {
        EXPECT_EQ(ChampionWorld::Lost(unit), 50 + 40);
        EXPECT_TRUE(IsStunned(unit));
    }
    EXPECT_EQ(ChampionWorld::Lost(minions[1]) + ChampionWorld::Lost(edge), 0);
    EXPECT_EQ(world.StepsToHit(heroes[0]), 38);
    // The second blow comes with the landing and adds 4 percent of 1000, so the loss rises from 90
    // to 130. By then the hero is back on the ground and free to act.
    EXPECT_EQ(ChampionWorld::Lost(heroes[0]), 50 + 40 + 1000 * 0.04f);
    EXPECT_EQ(heroes[0]->Position().y, 0);
    EXPECT_FALSE(IsStunned(heroes[0]));
}

TEST_F(Poseidon, WhirlSlowsShieldsAndPullsIn) {
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    ZKUnitEntity* ally = world.Champion(2, GameTerms::Blue, {0, 0, 4});
    auto& skill = world.Skill<ZKSkillScriptBase>(4);
    // The first round lets the whirl run out, the second switches it off after 20 more steps. Both
    // must end with the same final blow, pull and cooldown.
    for (const bool endsItself : {true, false}) {
        enemy->SetPosition({5, 0, 0});
        // Lost counts from full life, so without healing the second round would see the 210 of the
        // first as well.
        ChampionWorld::Heal(enemy);
        EXPECT_TRUE(world.Use(4, nullptr));
        world.Step();
        EXPECT_TRUE(skill.toggleState);
        // The cooldown waits while the whirl is on and starts when it ends, whichever way that
        // happens.
        EXPECT_EQ(skill.RemainingCoolTime(), 0);
        for (const auto code : {ZKBuffDefine::SlowTarget, ZKBuffDefine::ChangeAttackSpeed})
            EXPECT_TRUE(enemy->Buff()->IsBuffActive(code));
        for (const ZKUnitEntity* unit : {ally, poseidon})
            EXPECT_TRUE(unit->Buff()->IsBuffActive(ZKBuffDefine::ReduceDamage));
        if (!endsItself) {
            world.Step(20);
            poseidon->Combat()->SetCurrentMagicPoint(0);
            EXPECT_TRUE(skill.StartSkillProcessing()) << "switching off is free";
        }
        EXPECT_EQ(world.StepsToHit(enemy, 200), endsItself ? 151 : 1);
        EXPECT_EQ(ChampionWorld::Lost(enemy), 150 + 60);
        EXPECT_FALSE(skill.toggleState);
        EXPECT_GT(skill.RemainingCoolTime(), 30);
        world.Step(20);
        EXPECT_NEAR(enemy->Position().x, 1, 0.01f);
        world.Step(20);
    }
}

TEST_F(Poseidon, TheComputerUsesSkillsWhereTheyHelp) {
    GameTerms::Current()->mode = GameTerms::Mode::NormalMatch;
    const auto makesSense = [&](int slot, ZKUnitEntity* target) {
        auto& skill = world.Skill<ZKSkillScriptBase>(slot);
        // MakesSenseNow takes no argument and judges the target stored in the skill, so it has to
        // be set before asking.
        skill.target = target;
        return skill.MakesSenseNow();
    };
    ZKUnitEntity* far = world.Enemy({6, 0, 0});
    EXPECT_FALSE(makesSense(3, far) || makesSense(4, far)) << "out of their reach";
    EXPECT_TRUE(makesSense(2, far));
    ZKUnitEntity* minion = world.Enemy({3, 0, 0}, ZKGameDataDefine::ENTITYTYPE_MINION);
    EXPECT_TRUE(makesSense(3, minion));
    EXPECT_FALSE(makesSense(4, minion)) << "not for minions";
    far->SetPosition({4, 0, 0});
    EXPECT_TRUE(makesSense(4, far));

    ZKUnitEntity* turret = world.Enemy({8, 0, 0}, ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    // The hero now stands at 4, four units from the turret and inside its range of 5. The same
    // charge that made sense before must therefore be refused.
    turret->Combat()->SetCurrentAttackRealRange(5);
    turret->TeamInfo()->contTurret.push_back(turret);
    EXPECT_FALSE(makesSense(2, far));
}

TEST_F(Poseidon, WhirlEndsWithHim) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    EXPECT_TRUE(world.Use(4, nullptr));
    world.Step(5);
    poseidon->ChangeAliveState(false);
    // Death breaks the whirl off without its final blow, but the cooldown still has to start.
    EXPECT_EQ(world.StepsToHit(enemy), 0);
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(4).toggleState);
    EXPECT_GT(world.Skill<ZKSkillScriptBase>(4).RemainingCoolTime(), 0);
}
