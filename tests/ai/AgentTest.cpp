#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKKelberosAI.h"
#include "ai/ZKMonsterAI.h"
#include "ai/ZKPlayerControlAI.h"
#include "combat/FightWorld.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKPassageManager.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillNormalDefault.h"
#include "support/Allocations.h"

using engine::Vector3;
using Type = ZKComponent_AI::AIType;

namespace {

struct AgentTest : testing::Test {
    AgentWorld world;
};

}  // namespace

TEST_F(AgentTest, EveryTreeFindsItsHandlers) {
    static std::string problems;
    problems.clear();
    ZKUnitEntity* unit = world.Hero(GameInfo::Blue);
    const auto before = engine::Log::SetHook([](const engine::LogEntry& entry) { problems += entry.text + "\n"; });
    for (const Type type : {Type::Minion, Type::Hero, Type::Neutral, Type::Player, Type::Tower, Type::Kelberos}) {
        unit->AI()->SetAIType(type);
        EXPECT_NE(unit->AI()->UnitAI(), nullptr);
    }
    engine::Log::Deliver();
    engine::Log::SetHook(before);
    EXPECT_EQ(problems, "");
    unit->AI()->SetAIType(Type::IdleUnit);
    EXPECT_NE(unit->AI()->UnitAI(), nullptr);  // as it was
}

TEST_F(AgentTest, MinionsMeetAndFight) {
    ZKUnitEntity* blue = world.Armed(world.Minion(GameInfo::Blue, {0, 0, 0}), Type::Minion);
    ZKUnitEntity* red = world.Armed(world.Minion(GameInfo::Red, {7, 0, 0}), Type::Minion);
    world.Step(60);
    EXPECT_LT(engine::Distance(blue->Position(), red->Position()), 4);
    world.Step(60);
    EXPECT_LT(red->LifePoint(), 1000);
    EXPECT_LT(blue->LifePoint(), 1000);
    EXPECT_EQ(AllocationsIn([&] { world.Step(1); }), 0);
    world.Step(2000);
    EXPECT_TRUE(blue->LifePoint() <= 0 || red->LifePoint() <= 0);
}

TEST_F(AgentTest, PlayersHeroesWalkAndChase) {
    ZKUnitEntity* hero = world.Armed(world.Hero(GameInfo::Blue), Type::Player);
    ZKUnitEntity* enemy = world.Minion(GameInfo::Red, {6, 0, 3});
    world.Step(3);
    hero->AI()->PlayerControlAI()->MoveCommand(Vector3{3, 0, 0});
    world.Step(60);
    EXPECT_NEAR(hero->Position().x, 3, 0.6f);
    EXPECT_EQ(enemy->LifePoint(), 1000);  // stands without orders
    hero->AI()->PlayerControlAI()->ChaseTargetCommand(enemy);
    world.Step(90);
    EXPECT_LT(enemy->LifePoint(), 1000);
}

TEST_F(AgentTest, MonstersGuardTheirCamp) {
    ZKUnitEntity* monster = world.Armed(world.Monster({0, 0, 0}), Type::Neutral);
    ZKUnitEntity* hero = world.Hero(GameInfo::Blue, {3, 0, 0});
    monster->AI()->MonsterAI()->SetOriginalPosition({0, 0, 0});
    world.Step(30);
    EXPECT_EQ(hero->LifePoint(), 1000);
    monster->AI()->MonsterAI()->HittingGolem(hero);
    world.Step(60);
    EXPECT_LT(hero->LifePoint(), 1000);
    hero->SetPosition({30, 0, 0});  // it gives up and goes home
    world.Step(600);
    EXPECT_LT(monster->Position().Length(), 1);
}

TEST_F(AgentTest, HelpersTurnOnWhoHurtsAChampion) {
    ZKUnitEntity* victim = world.Hero(GameInfo::Blue, {0, 0, 0});
    ZKUnitEntity* minion = world.Armed(world.Minion(GameInfo::Blue, {2, 0, 0}), Type::Minion);
    ZKUnitEntity* decoy = world.Minion(GameInfo::Red, {3, 0, 0});
    ZKUnitEntity* enemy = world.Hero(GameInfo::Red, {0, 0, 3});
    world.Step(10);
    EXPECT_EQ(minion->AI()->UnitAI()->onTargetUnit, decoy);
    minion->AI()->UnitAI()->HeroAbused(enemy);
    (void)victim;
    world.Step(40);
    EXPECT_EQ(minion->AI()->UnitAI()->onTargetUnit, enemy);
}

TEST_F(AgentTest, StunnedUnitsDoNothing) {
    ZKUnitEntity* blue = world.Armed(world.Minion(GameInfo::Blue, {0, 0, 0}), Type::Minion);
    world.Minion(GameInfo::Red, {6, 0, 0});
    blue->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step(60);
    EXPECT_EQ(blue->Position(), Vector3());
}

TEST(Lanes, DistancesFallTowardsTheEnd) {
    engine::App app({.headless = true});
    std::vector<engine::Object*> points;
    for (const Vector3 place : {Vector3{0, 0, 0}, {1, 0, 0}, {3, 0, 0}, {3, 0, 2}}) {
        points.push_back(engine::Object::Make("Point"));
        points.back()->SetPosition(place);
    }
    const auto distances = [&](bool reverse) {
        std::vector<float> all;
        for (const auto& point : ZKUnitBaseAI::CalculateDistancePrecachePath(points, reverse))
            all.push_back(point.distance);
        return all;
    };
    EXPECT_EQ(distances(false), (std::vector<float>{23, 10, 1, 0}));
    EXPECT_EQ(distances(true), (std::vector<float>{25, 12, 4, 0}));
}
