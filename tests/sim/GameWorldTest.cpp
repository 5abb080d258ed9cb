/*
 * Checks the world as a whole: the order in which a step runs its parts, that a settled step
 * allocates no memory, the lists of enemies and teams, and how the player picks targets.
 * ChangeTarget() only proposes a target in TargetNext, and Attack() turns it into Target or drops
 * what can no longer be seen. The target tests need a main camera, because visibility is judged on
 * the screen.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "ai/ZKComponent_AI.h"
#include "engine/draw/Camera.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "support/Allocations.h"
#include "support/TestWorld.h"

namespace {

// Shared by the parts below and alive for the whole run, so a test clears it first.
std::string order;  // what has run, a letter each

struct Rules : ZKGameMissionBase {
    void Process() override { order += 'm'; }
};
struct Agent : ZKComponent_AI {
    void UpdateStep(float) override { order += 'u'; }
    void OnEvent(ZKEventObject&) override { order += 'e'; }
};

struct TargetsTest : testing::Test {
    TestWorld fixture;
    ZKGameWorld& world = fixture.world;
    ZKUnitEntity* player = fixture.Player();

    void SetUp() override {
        engine::Object* camera = engine::Object::Make("Camera");
        camera->SetTag("MainCamera");
        // Looks straight down from a height of 20 on the origin, which puts the origin in the
        // middle of the screen.
        camera->SetPosition({0, 20, 0});
        camera->SetEuler({90, 0, 0});
        camera->Add<engine::Camera>();
    }
};

}  // namespace

TEST(GameWorld, StepsItsPartsInOrder) {
    order.clear();
    TestWorld fixture(std::make_unique<Rules>());
    fixture.Hero(GameTerms::Blue)->object->Add<Agent>();
    fixture.world.watchUpdate.push_back([](float) { order += 'w'; });
    fixture.Step();
    // Components are updated first, then events delivered, then the mission runs, and the watchers
    // come last.
    EXPECT_EQ(order, "uemw");
    fixture.world.isGamePlayStarted = false;
    fixture.Step();
    // Before play has started a step runs none of the parts, and the world's time stands still at
    // one step.
    EXPECT_EQ(order, "uemw");
    EXPECT_FLOAT_EQ(fixture.world.gameWorldTime, 1 / 30.0f);
}

TEST(GameWorld, AStepThatSpawnsNothingAllocatesNothing) {
    TestWorld fixture;
    for (float x = 0; x < 10; ++x) {
        fixture.Hero(GameTerms::Blue, {x, 0, 0});
        fixture.Minion(GameTerms::Red, {x, 0, 5});
    }
    fixture.world.watchUpdate.push_back([&](float) {
        // Sends an event to each blue hero in every step, so that the count below covers the event
        // pool and delivery too.
        for (ZKUnitEntity* unit : fixture.world.GetEnemyList(GameTerms::Red)[0]) {
            ZKEventObject* event = fixture.world.EventManager()->GetEventObject();
            event->SendingSelf(unit);
            event->eventType = ZKEventDefine::OnPhysicalDamage;
            event->receiverComponent = ZKEventDefine::ALL_COMPONENT;
            event->SetReceivingTimeAsNow();
            fixture.world.EventManager()->SendEvent(event);
        }
    });
    // These steps let pools and lists grow to the size they need before allocations are counted.
    fixture.Step(12);
    EXPECT_EQ(AllocationsIn([&] { fixture.Step(60); }), 0);
}

TEST(GameWorld, KnowsItsTeams) {
    TestWorld fixture;
    ZKGameWorld& world = fixture.world;
    ZKUnitEntity* blue = fixture.Hero(GameTerms::Blue);
    ZKUnitEntity* red = fixture.Hero(GameTerms::Red);
    ZKUnitEntity* monster = fixture.Monster();
    using Lists = std::array<std::vector<ZKUnitEntity*>, 2>;
    // The first list holds the units of the other team, the second the monsters. A monster gets
    // blue and red instead.
    EXPECT_EQ(world.GetEnemyList(GameTerms::Blue), (Lists{{{red}, {monster}}}));
    EXPECT_EQ(world.GetEnemyList(GameTerms::Red), (Lists{{{blue}, {monster}}}));
    EXPECT_EQ(monster->GetEnemyList(), (Lists{{{blue}, {red}}}));
    EXPECT_EQ(world.GetEnemyList(GameTerms::Max), (Lists{{{blue}, {red}}}));  // as it was
    EXPECT_EQ(world.GetHero(red->instanceID), red);
    EXPECT_EQ(world.GetHero(monster->instanceID), nullptr);
    // The nearest numbers outside the teams and bushes on either side; both lookups answer null.
    for (int outside : {-1, 3}) {
        EXPECT_EQ(world.GetTeamInfoByForce(GameTerms::Team(outside)), nullptr);
        EXPECT_EQ(world.GetBush(outside), nullptr);
    }
    // The own and the enemy side follow the current team at the moment of the call.
    GameTerms::Current()->team = GameTerms::Red;
    EXPECT_EQ(world.TeamInfo()->forceCode, GameTerms::Red);
    EXPECT_EQ(world.EnemyInfo()->forceCode, GameTerms::Blue);
}

TEST_F(TargetsTest, CyclingGoesFromChampionsToOthersAndAround) {
    ZKUnitEntity* farMinion = fixture.Minion(GameTerms::Red, {0, 0, 4});
    ZKUnitEntity* nearMinion = fixture.Minion(GameTerms::Red, {0, 0, 1});
    ZKUnitEntity* farHero = fixture.Hero(GameTerms::Red, {9, 0, 0});
    ZKUnitEntity* nearHero = fixture.Hero(GameTerms::Red, {5, 0, 0});
    fixture.Hero(GameTerms::Red, {13, 0, 0});  // out of reach
    fixture.Hero(GameTerms::Blue, {1, 0, 0});
    // This unit and the next two stand closer than any valid champion, so they would come up early
    // if being dead, hidden or not yet destructible did not rule them out.
    fixture.Hero(GameTerms::Red, {1, 0, 0})->ChangeAliveState(false);
    fixture.Hero(GameTerms::Red, {1, 0, 0})->SetIsHideBush(true);
    fixture.Structure(GameTerms::Red, {1, 0, 0})->SetDestructableTier(1);
    auto cycle = [&] {
        std::vector<ZKUnitEntity*> targets;
        for (int i = 0; i < 5; ++i) {
            world.ChangeTarget();
            targets.push_back(world.TargetNext);
        }
        return targets;
    };
    // Champions come before minions even when they are farther away, and within each kind the
    // nearest comes first. The fifth call starts over.
    EXPECT_EQ(cycle(), (std::vector{nearHero, farHero, nearMinion, farMinion, nearHero}));
    world.TargetNext = nullptr;
    world.Target = nearHero;  // the present one comes last
    EXPECT_EQ(cycle(), (std::vector{farHero, nearMinion, farMinion, nearHero, farHero}));
}

TEST_F(TargetsTest, AttackTakesTheChosenTarget) {
    ZKUnitEntity* first = fixture.Hero(GameTerms::Red, {3, 0, 0});
    ZKUnitEntity* second = fixture.Hero(GameTerms::Red, {-3, 0, 0});
    world.TargetNext = first;
    // Without an argument the proposed target is taken and the proposal cleared. The next call
    // finds no proposal and keeps the target.
    world.Attack(nullptr);
    EXPECT_EQ(world.Target, first);
    EXPECT_EQ(world.TargetNext, nullptr);
    world.Attack(nullptr);
    EXPECT_EQ(world.Target, first);
    EXPECT_FALSE(world.AutoTarget);
    world.Attack(second);
    EXPECT_EQ(world.Target, second);
    // A target handed over by the caller is marked as automatic, unlike one the player has chosen.
    EXPECT_TRUE(world.AutoTarget);

    player->ChangeAliveState(false);
    // A dead player cannot change the target.
    world.Attack(first);
    EXPECT_EQ(world.Target, second);
}

TEST_F(TargetsTest, AttackDropsWhatCannotBeSeen) {
    ZKUnitEntity* red = fixture.Hero(GameTerms::Red);
    // Converts pixels to world units on the ground: from a height of 20, half the screen's height
    // covers 20 * tan(30°), about 11.5 units.
    const float unitsPerPixel =
        20 * std::tan(30 * engine::DegreesToRadians) / (static_cast<float>(fixture.app.Height()) / 2);
    const float edge = static_cast<float>(fixture.app.Width()) / 2;
    // A target may stand a little outside the screen: 40 pixels beyond either edge is kept, 60 is
    // not.
    for (const auto& [pixels, isKept] : {std::pair(edge + 40, true), {edge + 60, false}, {-edge - 40, true}}) {
        red->SetPosition({pixels * unitsPerPixel, 0, 0});
        // Set again for each case, since the case before may have dropped it.
        world.Target = red;
        world.Attack(nullptr);
        EXPECT_EQ(world.Target, isKept ? red : nullptr) << pixels;
    }
    red->SetPosition({});
    // Back in the middle of the screen, so only this flag can be what makes Attack() refuse it.
    red->isUIVisible = false;
    world.Attack(red);
    EXPECT_EQ(world.Target, nullptr);
}
