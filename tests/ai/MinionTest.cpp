/*
 * Drives armed minions through a small world tick by tick and checks whom they pick as target and
 * how they move along a lane. Each test places units by hand, gives the world a number of ticks
 * and then reads targets, positions and life. Damage dealt directly between units is how a minion
 * hears that a champion was hurt. Units start with 1000 life, so anything below that proves a blow
 * has landed.
 */
#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "map/ZKTileMapManager.h"

using Type = AgentWorld::Type;

namespace {

struct Minions : testing::Test {
    AgentWorld world;
    // The lane runs along x from 0 to 40, so progress can be read from Position().x alone. Walking
    // hands out the address of this member, so it has to stay in place while units walk.
    const ZKUnitBaseAI::Lane lane{{{0, 0, 0}, 900}, {{20, 0, 0}, 400}, {{40, 0, 0}, 0}};

    // Applies 10 damage without any approach or swing, so the shooter needs no agent and no reach.
    // Avoidance is ignored because a dodged hit would leave the tests waiting for a reaction. The
    // damage is small against 1000 life, so nobody dies of it.
    static void Hit(ZKUnitEntity* shooter, ZKUnitEntity* victim) {
        ZKAffect::ApplyAffect("Test", shooter, victim,
                              ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_AVOIDANCE, 10);
    }
    // Returns a blue unit that starts at the origin and is already on its way. The path is set
    // before the first tick, and the check after four ticks makes sure that callers compare
    // against a unit that really moves.
    ZKUnitEntity* Walking(Type type) {
        ZKUnitEntity* unit = world.Armed(world.Minion(GameTerms::Blue), type);
        unit->AI()->UnitAI()->listOfPath = &lane;
        world.Tick(4);
        EXPECT_GT(unit->Position().x, 0);
        return unit;
    }
};

}  // namespace

TEST_F(Minions, FightOthersBeforeHeroes) {
    ZKUnitEntity* minion = world.Armed(world.Minion(GameTerms::Blue), Type::Minion);
    // The hero stands at 2 and the minion at 5, so a choice by distance alone would give the hero.
    world.Hero(GameTerms::Red, {2, 0, 0});
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {5, 0, 0});
    world.Tick();
    EXPECT_EQ(world.TargetOf(minion), enemy);
}

TEST_F(Minions, WalkTheirLaneUntilSomebodyComesInSight) {
    ZKUnitEntity* minion = Walking(Type::Minion);
    // The enemy is placed 5 ahead of where the minion has got to, not at a fixed place, so the
    // test doesn't depend on walking speed.
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, minion->Position() + engine::Vector3{5, 0, 0});
    world.Tick(7);
    EXPECT_EQ(world.TargetOf(minion), enemy);
    world.Tick(60);
    EXPECT_LT(enemy->LifePoint(), 1000);
    enemy->ChangeAliveState(false);
    const float left = minion->Position().x;
    world.Tick(20);
    // Two units of progress are asked for, so that a small shift after the fight doesn't pass for
    // walking on.
    EXPECT_GT(minion->Position().x, left + 2) << "it goes on";
}

TEST_F(Minions, GoOnWhenACrowdThatHeldThemUpIsGone) {
    ZKUnitEntity* minion = Walking(Type::Minion);
    engine::Vector3 center;
    // The crowd is laid around the centre of the tile and not around the minion, which may stand
    // anywhere within it. With 0.75 on each side along x and z, the four close it in.
    ZKTileLayer::GetCenterOfTile(minion->Position(), center);
    std::vector<ZKUnitEntity*> crowd;
    for (const engine::Vector3 side : {engine::Vector3{0.75f, 0, 0}, {-0.75f, 0, 0}, {0, 0, 0.75f}, {0, 0, -0.75f}})
        crowd.push_back(world.Minion(GameTerms::Blue, center + side));
    // The first 20 ticks let it come to rest, the next 20 prove that it stays. The positions must
    // be exactly equal, and the test stops here if they aren't, since nothing would have been held
    // up.
    world.Tick(20);
    const float held = minion->Position().x;
    world.Tick(20);
    ASSERT_EQ(minion->Position().x, held);
    // Death alone has to clear the way: the dead units aren't moved or taken out by the test.
    for (ZKUnitEntity* unit : crowd)
        unit->ChangeAliveState(false);
    world.Tick(20);
    EXPECT_GT(minion->Position().x, held + 2);
}

TEST_F(Minions, TurnOnWhoHurtsAChampion) {
    ZKUnitEntity* victim = world.Hero(GameTerms::Blue, {0, 0, -2});
    ZKUnitEntity* minion = world.Armed(world.Minion(GameTerms::Blue), Type::Minion);
    // This one stands 8 from the victim and 12 from the offender, while the other minion is 2 and
    // 6 away from them. Both have the same enemy in sight, so only the distance to the incident
    // tells them apart.
    ZKUnitEntity* distant = world.Armed(world.Minion(GameTerms::Blue, {0, 0, 6}), Type::Minion);
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {5, 0, 0});
    ZKUnitEntity* offender = world.Hero(GameTerms::Red, {0, 0, -6});
    world.Tick(3);
    ASSERT_EQ(world.TargetOf(minion), enemy);

    Hit(offender, victim);
    // The hit isn't acted on at once: after one tick the flag is still unset, and after the second
    // the target has changed and the flag is set.
    world.Tick(1);
    EXPECT_FALSE(minion->AI()->UnitAI()->isChampAggravation);
    world.Tick(1);
    EXPECT_EQ(world.TargetOf(minion), offender);
    EXPECT_TRUE(minion->AI()->UnitAI()->isChampAggravation);
    EXPECT_EQ(world.TargetOf(distant), enemy) << "too far away to hear of it";

    // The minion returns to the enemy it fought before, and the remembered offender must be
    // cleared so that no dead hero is kept.
    offender->ChangeAliveState(false);
    world.Tick(8);
    EXPECT_EQ(world.TargetOf(minion), enemy);
    EXPECT_EQ(minion->AI()->UnitAI()->abusedAllyHero, nullptr);
}

TEST_F(Minions, OffendersOutOfSightAreForgotten) {
    ZKUnitEntity* minion = world.Armed(world.Minion(GameTerms::Blue), Type::Minion);
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {5, 0, 0});
    world.Tick(3);
    // Reports the offender directly, without a victim or a hit, so that just the distance of 20
    // between minion and offender decides. The report has to be dropped, not kept for later.
    minion->AI()->UnitAI()->HeroAbused(world.Hero(GameTerms::Red, {0, 0, 20}));
    world.Tick(2);
    EXPECT_EQ(world.TargetOf(minion), enemy);
    EXPECT_EQ(minion->AI()->UnitAI()->abusedAllyHero, nullptr);
}

TEST_F(Minions, FightOnWhenAChampionIsHurtOutOfSmoke) {
    ZKUnitEntity* victim = world.Hero(GameTerms::Blue, {0, 0, -2});
    ZKUnitEntity* minion = world.Armed(world.Minion(GameTerms::Blue), Type::Minion);
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {2, 0, 0});
    ZKUnitEntity* offender = world.Hero(GameTerms::Red, {0, 0, -6});
    Hit(offender, victim);
    world.Tick(3);
    ASSERT_EQ(world.TargetOf(minion), offender);
    // Set by hand and left on to the end, so each hit in the loop below comes from a hidden
    // offender.
    offender->RoninSkill3_Hide = true;
    world.Tick(10);  // a blow that has begun still lands
    // Each round reports the offender anew. A single round could pass by chance of timing, ten
    // show that the repeated reports don't pull the minion away.
    for (int hits = 0; hits < 10; ++hits) {
        Hit(offender, victim);
        world.Tick(3);
        EXPECT_EQ(world.TargetOf(minion), enemy) << hits;
    }
    // The hits above went to the victim, so this loss of life is the minion's own work: it kept
    // striking and didn't merely keep its target.
    EXPECT_LT(enemy->LifePoint(), 1000);
}

TEST_F(Minions, SilenceStopsFightsButNoWalks) {
    ZKUnitEntity* minion = world.Armed(world.Minion(GameTerms::Blue), Type::Minion);
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {2, 0, 0});
    world.Tick(20);
    const int silence = minion->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Silence);
    world.Tick(5);  // a blow that has begun still lands
    // Read after the five ticks, so that the last blow is already counted and the next 30 ticks
    // must leave the value untouched.
    const float life = enemy->LifePoint();
    EXPECT_LT(life, 1000);
    world.Tick(30);
    EXPECT_EQ(enemy->LifePoint(), life);
    minion->BasisBuff()->RemoveBuff(silence);
    world.Tick(15);
    EXPECT_LT(enemy->LifePoint(), life);

    // The enemy has to be gone before the walker starts, or it would stop to fight instead of
    // walking.
    enemy->ChangeAliveState(false);
    ZKUnitEntity* walker = Walking(Type::Minion);
    const float left = walker->Position().x;
    walker->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Silence);
    world.Tick(10);
    EXPECT_GT(walker->Position().x, left + 1);
}

TEST_F(Minions, SuperMinionsMindStructuresAlone) {
    ZKUnitEntity* super = Walking(Type::Kelberos);
    ZKUnitEntity* hero = world.Hero(GameTerms::Red, {2, 0, 0});
    ZKUnitEntity* closed = world.Structure(GameTerms::Red, {4, 0, 3});
    // Tier 1 isn't open to the blue team yet, so this structure must be passed by although it is
    // nearer than the turret.
    closed->SetDestructableTier(1);
    ZKUnitEntity* turret = world.Structure(GameTerms::Red, {14, 0, 0});
    // Even being struck by the hero mustn't turn it from its way to the turret.
    Hit(hero, super);
    world.Tick(130);
    EXPECT_EQ(hero->LifePoint(), 1000);
    EXPECT_EQ(closed->LifePoint(), 1000);
    EXPECT_LT(turret->LifePoint(), 1000);
    turret->ChangeAliveState(false);
    world.Tick(30);
    // The turret stood at 14, so beyond 15 the unit has passed its place and is back on the lane.
    EXPECT_GT(super->Position().x, 15);
}
