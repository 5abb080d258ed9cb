/*
 * Checks how camp monsters choose whom to fight, how far they chase, and how they return home and
 * heal. The fixture makes one monster without a group at the origin, and tests add attackers and
 * further monsters. A hit sets the monster's hittedTarget, which the ticks turn into a target and
 * later clear when it gives up. Monsters with a group number are also entered in the shared group
 * manager, which passes a fight on to the others.
 */
#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "ai/MonsterGroupManager.h"
#include "ai/ZKMonsterAI.h"
#include "combat/ZKAffect.h"

using Type = AgentWorld::Type;

namespace {

/// A camp at the origin. Its monsters are ticked ten times a second.
struct Monsters : testing::Test {
    // The order of these members matters: Monster() uses the world, and the agent is read from the
    // finished monster.
    AgentWorld world;
    ZKUnitEntity* monster = Monster();
    ZKMonsterAI* agent = monster->AI()->MonsterAI();

    // The place is both where the monster stands and the home it returns to. Group 0 means that it
    // isn't entered in the manager. The tick at the end runs the whole world, so monsters made
    // earlier get one too.
    ZKUnitEntity* Monster(int group = 0, engine::Vector3 place = {}) {
        ZKUnitEntity* made = world.Armed(world.Monster(place), Type::Neutral);
        made->AI()->MonsterAI()->SetOriginalPosition(place);
        made->group = group;
        if (group > 0) MonsterGroupManager::SingleTon()->AddMonster(made, nullptr);
        world.Tick();  // its life begins, nobody has hit it yet
        return made;
    }
    static void Hit(ZKUnitEntity* shooter, ZKUnitEntity* victim) {
        ZKAffect::ApplyAffect("Test", shooter, victim, ZKAffect::RESULT_PHYSICAL_DAMAGE, 100);
    }
};

}  // namespace

TEST_F(Monsters, MindHeroesAndTheSummonedAlone) {
    ZKUnitEntity* minion = world.Minion(GameTerms::Blue, {3, 0, 0});
    Hit(minion, monster);
    Hit(world.Structure(GameTerms::Blue, {4, 0, 0}), monster);
    world.Tick(3);
    EXPECT_EQ(agent->hittedTarget, nullptr);
    // With a summoning hero the same minion now counts. It hits before the hero does, and the
    // second hit doesn't replace it.
    minion->Summoner = world.Hero(GameTerms::Blue, {0, 0, 5});
    Hit(minion, monster);
    Hit(minion->Summoner, monster);
    world.Tick(3);
    EXPECT_EQ(world.TargetOf(monster), minion) << "the first who hit it";
}

TEST_F(Monsters, HealATenthOfTheirLifeASecondAtHome) {
    monster->Combat()->SetCurrentLifePoint(500);
    // Ten ticks are one second, so a tenth of 1000 life makes 10 a tick: 500 becomes 600. The
    // tolerance allows for rounding in the repeated sums.
    world.Tick(10);
    EXPECT_NEAR(monster->LifePoint(), 600, 0.1f);
    monster->Combat()->SetCurrentLifePoint(995);
    // Two ticks would add 20 and give 1015, so this shows that healing stops exactly at full life.
    world.Tick(2);
    EXPECT_EQ(monster->LifePoint(), 1000);
}

TEST_F(Monsters, ChaseSevenUnitsFarThenWaitAndGoHome) {
    engine::Clips* clips = world.Animated(monster);
    // A clip that is fading out towards zero doesn't count as running, even while it still plays.
    const auto runs = [clips] { return clips->Playing("Run") && clips->State("Run")->fadeTo > 0; };

    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {3, 0, 0});
    Hit(hero, monster);
    const auto tick = [&] {
        world.Tick();
        return monster->Position().x;
    };
    float x = 0;
    for (int ticks = 0; ticks < 100 && x < 7; ++ticks) {
        // Keeping the hero 4 ahead of the monster makes the chase last until the limit of 7. The
        // bound of 100 ticks ends the loop if the monster gives up early.
        hero->SetPosition(monster->Position() + engine::Vector3{4, 0, 0});  // it runs
        x = tick();
    }
    ASSERT_GE(x, 7);
    EXPECT_TRUE(runs());
    tick();  // the first of ten ticks of waiting; its feet stop in the second
    const float stopped = tick();
    EXPECT_FALSE(runs()) << "on the spot";
    // Ticks three to nine must leave it exactly where the second did. The tenth, just below,
    // already takes it back towards x 0.
    for (int waited = 3; waited < 10; ++waited)
        EXPECT_EQ(tick(), stopped) << waited;
    EXPECT_LT(tick(), stopped);
    EXPECT_TRUE(runs());
    world.Tick(40);
    EXPECT_LT(monster->Position().Length(), 0.6f);
    EXPECT_EQ(agent->hittedTarget, nullptr);
    EXPECT_EQ(monster->LifePoint(), 1000);
}

TEST_F(Monsters, TakeTheirTurnsWithWhoeverHitsThemOnTheWay) {
    ZKUnitEntity* first = world.Hero(GameTerms::Blue, {3, 0, 0});
    ZKUnitEntity* second = world.Hero(GameTerms::Blue, {0, 0, 5});
    Hit(first, monster);
    world.Tick(10);
    ASSERT_EQ(world.TargetOf(monster), first);
    first->ChangeAliveState(false);
    world.Tick(15);
    Hit(second, monster);
    world.Tick(10);
    EXPECT_EQ(world.TargetOf(monster), second);
    // The target is far away and the monster is more than 7 from home, so it has to give up and
    // walk back.
    second->SetPosition({0, 0, 50});
    monster->SetPosition({0, 0, 8});  // thrown out of its camp
    world.Tick(60);
    EXPECT_LT(monster->Position().Length(), 0.6f);
    EXPECT_EQ(agent->hittedTarget, nullptr);
}

TEST_F(Monsters, GroupsFightTogether) {
    MonsterGroupManager* groups = MonsterGroupManager::SingleTon();
    std::vector<ZKUnitEntity*> camp{Monster(1, {0, 0, 3}), Monster(1, {0, 0, 6}), Monster(1, {0, 0, 9})};
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {4, 0, 6});
    ZKUnitEntity* summoned = world.Minion(GameTerms::Blue, {4, 0, 9});
    // Told directly and before the hit below, so this monster already has a fight when the call of
    // its group arrives.
    camp[2]->AI()->MonsterAI()->HittingGolem(summoned);
    Hit(hero, camp[0]);
    world.Tick(3);
    EXPECT_EQ(world.TargetOf(camp[0]), hero);
    EXPECT_EQ(world.TargetOf(camp[1]), hero);
    EXPECT_EQ(world.TargetOf(camp[2]), summoned) << "it keeps to its own fight";
    EXPECT_EQ(agent->hittedTarget, nullptr) << "of no group";

    EXPECT_FALSE(groups->IsAllDead(1));
    // A group that was never filled doesn't count as dead.
    EXPECT_FALSE(groups->IsAllDead(2)) << "unknown";
    for (ZKUnitEntity* each : camp)
        each->ChangeAliveState(false);
    EXPECT_TRUE(groups->IsAllDead(1));
    // These calls for the unknown group have no expectation: they just have to return.
    groups->SetAttackTarget(2, hero);
    groups->StartRespawn(2);
}
