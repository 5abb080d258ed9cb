/*
 * Puts units with computer-driven agents into a small fight world and checks that their trees find
 * handlers, that they fight, that they follow lanes and that deciding allocates nothing.
 * AgentWorld arms the units and fixes their sight, reach and speed, and the distances chosen here
 * rest on those numbers. The fight and memory tests advance whole steps; the lane test calls
 * single actions with a tree as their sender.
 */
#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "ai/BLUnitAI.h"
#include "ai/ZKPlayerControlAI.h"
#include "engine/base/Log.h"
#include "support/Allocations.h"

using engine::Vector3;
using Type = ZKComponent_AI::AIType;

namespace {

struct AgentTest : testing::Test {
    AgentWorld world;
};

}  // namespace

TEST_F(AgentTest, EveryTreeFindsItsHandlers) {
    // Static, so that the hook can reach it without a capture. It outlives the test, hence the
    // clear.
    static std::string problems;
    problems.clear();
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue);
    const auto before = engine::Log::SetHook([](const engine::LogEntry& entry) { problems += entry.text + "\n"; });
    for (const Type type : {Type::Minion, Type::Hero, Type::Neutral, Type::Player, Type::Tower, Type::Kelberos}) {
        unit->AI()->SetAIType(type);
        EXPECT_NE(unit->AI()->UnitAI(), nullptr);
    }
    // Comes before the old hook is put back, so that entries still waiting reach this one.
    engine::Log::Deliver();
    engine::Log::SetHook(before);
    EXPECT_EQ(problems, "");
    unit->AI()->SetAIType(Type::IdleUnit);
    EXPECT_NE(unit->AI()->UnitAI(), nullptr);  // as it was
}

TEST_F(AgentTest, MinionsMeetAndFight) {
    // Seven units apart is within the sight of 8 but beyond the reach of 2, so they have to walk
    // first.
    ZKUnitEntity* blue = world.Armed(world.Minion(GameTerms::Blue, {0, 0, 0}), Type::Minion);
    ZKUnitEntity* red = world.Armed(world.Minion(GameTerms::Red, {7, 0, 0}), Type::Minion);
    world.Step(60);
    EXPECT_LT(engine::Distance(blue->Position(), red->Position()), 4);
    world.Step(60);
    EXPECT_LT(red->LifePoint(), 1000);
    EXPECT_LT(blue->LifePoint(), 1000);
    EXPECT_EQ(AllocationsIn([&] { world.Step(1); }), 0);
    world.Step(2000);
    EXPECT_TRUE(blue->LifePoint() <= 0 || red->LifePoint() <= 0);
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
    // These match running sums of squared straight distances, not path lengths. From (0,0,0) the
    // squares are 1, 9 and 13, giving 1, 10 and 23; from (3,0,2) they are 4, 8 and 13, giving 4,
    // 12 and 25.
    EXPECT_EQ(distances(false), (std::vector<float>{23, 10, 1, 0}));
    EXPECT_EQ(distances(true), (std::vector<float>{25, 12, 4, 0}));
}

TEST_F(AgentTest, DecidingTakesNoMemory) {
    ZKUnitEntity* walker = nullptr;
    float x = -100;
    for (const Type type : {Type::Minion, Type::Hero, Type::Neutral, Type::Player, Type::Tower, Type::Kelberos}) {
        ZKUnitEntity* unit = type == Type::Neutral ? world.Monster({x, 0, 0}) : world.Hero(GameTerms::Blue, {x, 0, 0});
        world.Armed(unit, type);
        world.Minion(GameTerms::Red, {x + 5, 0, 0});  // in sight, out of reach
        if (type == Type::Player) walker = unit;
        // The groups stand 30 apart, far beyond the sight of 8, so each unit meets its own enemy
        // only.
        x += 30;
    }
    world.Step(6);
    // Ordered before the count starts, so that the walk is measured but not the command.
    walker->AI()->PlayerControlAI()->MoveCommand(Vector3{0, 0, 10});
    EXPECT_EQ(AllocationsIn([&] { world.Step(12); }), 0);
}

TEST_F(AgentTest, LanesAreWalkedForwardFromAnywhere) {
    const ZKUnitBaseAI::Lane lane{{{0, 0, 0}, 23}, {{1, 0, 0}, 10}, {{3, 0, 0}, 1}, {{3, 0, 2}, 0}};
    ZKUnitEntity* unit = world.Minion(GameTerms::Blue);
    ZKUnitBaseAI agent(unit);
    const auto tree = BLUnitAI::InstantiateTree(BLUnitAI::AICollection_MoveListOfPath, &agent);
    agent.currentPathIndex = 1;
    EXPECT_EQ(tree->Tick(), ZKAIBase::Result::Running);
    EXPECT_EQ(tree->Tick(), ZKAIBase::Result::Success) << "without a lane";

    // At (2,0,0), beyond point 1, index 1 moves on to 2. On the lane's last point index 1 stays as
    // it is.
    static constexpr struct {
        Vector3 place;
        int index, next;
        Vector3 destination;
    } cases[] = {
        {{0, 0, 0}, 1, 1, {1, 0, 0}}, {{2, 0, 0}, 1, 2, {3, 0, 0}}, {{1, 0, 0}, 2, 2, {3, 0, 0}},
        {{3, 0, 0}, 3, 3, {3, 0, 2}}, {{3, 0, 2}, 1, 1, {1, 0, 0}},
    };
    agent.listOfPath = &lane;
    for (const auto& each : cases) {
        unit->SetPosition(each.place);
        agent.currentPathIndex = each.index;
        agent.TickSetNextPathAction(*tree);
        EXPECT_EQ(agent.currentPathIndex, each.next);
        EXPECT_EQ(agent.onMoveDestination, each.destination);
    }
    agent.SetCurrentPathIndex(4);
    // Index 4 is one past the lane's last point. The first call leaves it there and the second
    // sets 1, not 0.
    for (const int index : {4, 1}) {
        agent.TickPathIndexToZeroAction(*tree);
        EXPECT_EQ(agent.currentPathIndex, index);
    }
}
