/*
 * Runs the timed events of a match, such as minion waves, revivals, camps, supply items, callback
 * sequences and unit moves, in a simulated battlefield. A test asks the manager for an updator by
 * type with a list of positional parameters, advances the world in fixed steps and looks at the
 * units. Thirty steps make one second, and many checks stand one step before and one step after
 * the moment something is due. An updator that has ended is handed out again for the next request
 * of its type.
 */
#include <gtest/gtest.h>

#include <limits>

#include "ai/MonsterGroupManager.h"
#include "combat/ZKComponent_Combat.h"
#include "match/Battlefield.h"
#include "match/ZKEventUpdatorManager.h"
#include "match/ZKEventUpdator_ManageNeutralUnit.h"
#include "match/ZKEventUpdator_ManageSupplyItem.h"
#include "match/ZKEventUpdator_SpawnMinion.h"
#include "match/ZKGamePlay_TeamInfo.h"

using engine::Vector3;
using Type = ZKEventUpdatorBase::Type;

// As a duration this means that the updator does not end by time.
static constexpr float Endless = std::numeric_limits<float>::infinity();

namespace {

struct EventUpdatorTest : testing::Test {
    // The references below point into the battlefield, so it has to be declared first.
    Battlefield field;
    TestWorld& fixture = field.fixture;
    ZKGameWorld& world = fixture.world;
    ZKEventUpdatorManager& manager = *world.EventUpdatorManager();
    ZKUnitEntity* player = fixture.Player();

    template <class T>
    T* Start(Type type, const ZKEventUpdatorBase::Parameters& parameters) {
        // The result is null both when the manager starts nothing and when the updator is of
        // another class than T.
        return dynamic_cast<T*>(manager.GenerateEventUpdator(type, parameters));
    }
    /// Dead for the bus and the unit itself.
    static void Kill(ZKUnitEntity* unit) {
        // Changing the state alone tells nobody. The camps and their updators learn of a death
        // from the event, which is made due at once so that their wait counts from now.
        unit->ChangeAliveState(false);
        ZKEventObject* event = ZKEventManager::Singleton()->GetEventObject();
        event->eventType = ZKEventDefine::Global_OnUnitDeath;
        event->senderID = unit->instanceID;
        event->receiverID = ZKEventDefine::GLOBAL_EVENT;
        event->intArg = {unit->instanceID, -1};
        event->SetReceivingTimeAsNow();
        ZKEventManager::Singleton()->SendEvent(event);
    }
    // Dead minions may still be in the team's list, so they are left out here.
    int Count(uint32_t code) const {
        int count = 0;
        for (const ZKUnitEntity* unit : world.GetTeamInfoByForce(GameTerms::Blue)->ourUnitList)
            count += unit->entityCode == code && unit->IsAlive();
        return count;
    }
};

}  // namespace

TEST_F(EventUpdatorTest, WavesComeInTurnsOneMinionAfterAnother) {
    // Odd waves bring two pikers and even ones a sorcerer, with ten seconds from wave to wave.
    field.Spawning(GameTerms::Blue) = {.spawningTimeInterval = 10,
                                       .oddWaveList = {Battlefield::Piker, Battlefield::Piker},
                                       .evenWaveList = {Battlefield::Sorcerer}};
    // The parameters are the mission, the side, the half second before each minion, the duration
    // and the spawn point.
    auto* spawner = Start<ZKEventUpdator_SpawnMinion>(Type::SpawnMinion,
                                                      {Battlefield::MissionCode, GameTerms::Blue, 0.5f, Endless, 0});
    ASSERT_TRUE(spawner);
    fixture.Step(30);
    EXPECT_EQ(spawner->WaveCount(), 0);  // the mission holds it back

    spawner->allowed = true;
    fixture.Step(1);
    EXPECT_EQ(spawner->WaveCount(), 1);
    // Half a second is 15 steps and a wave interval is 300. The first piker is due 15 steps after
    // the wave began, and the second follows 16 steps later. The first five entries add up to 299
    // steps, just short of the second wave; the last brings them to 316, enough for its start and
    // the sorcerer's half second.
    const struct {
        int steps, pikers, sorcerers;
    } Moments[] = {{14, 0, 0}, {1, 1, 0}, {15, 1, 0}, {1, 2, 0}, {268, 2, 0}, {17, 2, 1}};
    for (const auto& moment : Moments) {
        fixture.Step(moment.steps);
        EXPECT_EQ(Count(Battlefield::Piker), moment.pikers);
        EXPECT_EQ(Count(Battlefield::Sorcerer), moment.sorcerers);
    }
    EXPECT_EQ(spawner->WaveCount(), 2);

    // The first place in the list was taken before any minion came, so the first minion is at 1.
    const ZKUnitEntity* first = world.GetTeamInfoByForce(GameTerms::Blue)->ourUnitList[1];
    EXPECT_EQ(first->Position(), (Vector3{-50, 0, 0}));
    EXPECT_EQ(first->idxPassage, 1);
}

TEST_F(EventUpdatorTest, LaterMinionsAreStronger) {
    // Gives the full life of a minion sent at the current time. It is killed again at once so that
    // it takes no part in what follows.
    const auto lifeOfNext = [] {
        ZKUnitEntity* minion = ZKEventUpdator_SpawnMinion::SpawnSpecificMinion(Battlefield::Piker, GameTerms::Blue, 0);
        EXPECT_FLOAT_EQ(minion->LifePoint(), minion->LifePointMax());
        Kill(minion);
        return minion->LifePointMax();
    };
    const float first = lifeOfNext();
    // The clock is set directly, since stepping through two hours would take 216000 steps.
    ZKFixedUpdator::currentTime() = 200;
    const float later = lifeOfNext();
    EXPECT_GT(later, first);
    ZKFixedUpdator::currentTime() = 3600;
    const float last = lifeOfNext();
    ZKFixedUpdator::currentTime() = 7200;
    EXPECT_GT(last, later);
    // Growth has an end: after one hour and after two a minion has the same life.
    EXPECT_EQ(lifeOfNext(), last);
}

TEST_F(EventUpdatorTest, ASpawnerWithoutItsPointOrMissionSendsNobody) {
    field.Spawning(GameTerms::Blue).oddWaveList = {Battlefield::Piker};
    // One case has a point that does not exist, one an unknown mission and one a negative point.
    // Ten steps are more than three times the delay, so a wave would show.
    for (const auto& [code, point] :
         {std::pair{Battlefield::MissionCode, 5}, {1u, 0}, {Battlefield::MissionCode, -1}}) {
        auto* spawner =
            Start<ZKEventUpdator_SpawnMinion>(Type::SpawnMinion, {code, GameTerms::Blue, 0.1f, Endless, point});
        spawner->allowed = true;
        fixture.Step(10);
        EXPECT_EQ(spawner->WaveCount(), 0);
    }
    EXPECT_EQ(Count(Battlefield::Piker), 0);
}

TEST_F(EventUpdatorTest, SpawnersEndWithTheirTimeAndBeginAnew) {
    // Within its one second the spawner begins waves at 0 and at 0.5 seconds. The second has no
    // minions listed but is counted all the same. Ninety steps go well past the end.
    field.Spawning(GameTerms::Blue) = {.spawningTimeInterval = 0.5f, .oddWaveList = {Battlefield::Piker}};
    const ZKEventUpdatorBase::Parameters oneSecond = {Battlefield::MissionCode, GameTerms::Blue, 0.1f, 1.0f, 0};
    auto* spawner = Start<ZKEventUpdator_SpawnMinion>(Type::SpawnMinion, oneSecond);
    spawner->allowed = true;
    fixture.Step(90);
    EXPECT_EQ(spawner->WaveCount(), 2);
    EXPECT_FALSE(spawner->Activated());
    // The ended spawner is used again, and its count starts anew. The permission to spawn is not
    // taken back, so its first wave comes without setting it.
    EXPECT_EQ(Start<ZKEventUpdator_SpawnMinion>(Type::SpawnMinion, oneSecond), spawner);
    fixture.Step(2);
    EXPECT_EQ(spawner->WaveCount(), 1) << "it is still allowed";
}

TEST_F(EventUpdatorTest, ADeadChampionReturnsToItsBaseAfterTheWait) {
    player->ChangeAliveState(false);
    ZKEventUpdatorBase* countdown = manager.GenerateEventUpdator(Type::ResurrectHero, {player, 6.0f, true});
    fixture.Step(1);
    // One step is 0.033 seconds, so the tolerance is a little more than a step.
    EXPECT_NEAR(player->respawnTimer, 6, 0.04f);
    // The wait of 6 seconds is 180 steps. After those the champion is still dead, and the next
    // step brings it back.
    fixture.Step(179);
    EXPECT_TRUE(player->IsDead());
    fixture.Step(1);
    EXPECT_TRUE(player->IsAlive());
    EXPECT_EQ(player->Position(), (Vector3{-70, 0, 0}));
    EXPECT_FALSE(countdown->Activated());

    // Whoever is revived by a skill stays where that happened; the countdown is the same one.
    player->ChangeAliveState(false);
    EXPECT_EQ(manager.GenerateEventUpdator(Type::ResurrectHero, {player, 1.0f, true}), countdown);
    player->ChangeAliveState(true);
    player->SetPosWithRenderer({1, 0, 1});
    // Two seconds are twice the wait. The countdown has to end by then without moving a champion
    // that already lives.
    fixture.Step(60);
    EXPECT_FALSE(countdown->Activated());
    EXPECT_EQ(player->Position(), (Vector3{1, 0, 1}));
}

TEST_F(EventUpdatorTest, ACampReturnsTogetherOnceAllOfItAreDead) {
    ZKUnitEntity* alone = fixture.Monster({9, 0, 9});
    ZKUnitEntity* camp[] = {fixture.Monster(), fixture.Monster()};
    // Each monster gets an updator of its own with a wait of 2 seconds and the place and angle to
    // return to.
    auto keep = [&](ZKUnitEntity* monster) {
        return Start<ZKEventUpdator_ManageNeutralUnit>(Type::ManageNeutralUnit,
                                                       {Endless, 2.0f, Vector3{5, 0, 5}, 90.0f, monster});
    };
    keep(alone);
    for (ZKUnitEntity* monster : camp) {
        // The group is set before the monster is handed to the group manager. The lone one is not
        // handed over and returns by its own wait.
        monster->group = 3;
        MonsterGroupManager::SingleTon()->AddMonster(monster, keep(monster));
    }

    Kill(alone);
    Kill(camp[0]);
    // Seventy steps are 2.3 seconds, enough for the lone monster. The first of the camp has waited
    // as long but stays dead, because the other still lives.
    fixture.Step(70);
    EXPECT_TRUE(alone->IsAlive());
    EXPECT_EQ(alone->Position(), (Vector3{5, 0, 5}));
    EXPECT_TRUE(camp[0]->IsDead());
    Kill(camp[1]);
    // The wait counts from the last death: 55 steps are too few and 70 are enough, and then both
    // return together.
    fixture.Step(55);
    EXPECT_TRUE(camp[0]->IsDead() && camp[1]->IsDead());
    fixture.Step(15);
    EXPECT_TRUE(camp[0]->IsAlive() && camp[1]->IsAlive());
    // The group manager is shared, so the camp is taken out of it before its monsters go.
    MonsterGroupManager::SingleTon()->Clear();
}

TEST_F(EventUpdatorTest, SupplyItemsComeAgainAfterTheyWereTaken) {
    for (float z : {30.0f, -30.0f})
        Start<ZKEventUpdator_ManageSupplyItem>(Type::ManageSupplyItem, {Endless, 1.0f, Vector3{0, 0, z}});
    // The places fill in the order the updators were started, z 30 first. After 29 steps the
    // second is not over yet; after 32 it is.
    fixture.Step(29);
    EXPECT_FALSE(world.supplyItems[0] || world.supplyItems[1]);
    fixture.Step(3);
    ASSERT_TRUE(world.supplyItems[0] && world.supplyItems[1]);
    EXPECT_EQ(world.supplyItems[1]->position, (Vector3{0, 0, -30}));

    player->Combat()->SetCurrentLifePoint(player->LifePointMax() / 2);
    player->SetPosWithRenderer({0, 0, -29});
    fixture.Step(2);
    EXPECT_FALSE(world.supplyItems[1]);
    EXPECT_TRUE(world.supplyItems[0]);
    // The player leaves first, so that it does not stand at the item when it comes back.
    player->SetPosWithRenderer({});
    fixture.Step(32);
    EXPECT_TRUE(world.supplyItems[1]);
}

TEST_F(EventUpdatorTest, ASequenceCallsAsOftenAsItWasTold) {
    using Callback = ZKEventUpdatorBase::Callback;
    std::string calls;
    const Callback call = [&] { calls += 'c'; }, begin = [&] { calls += 'b'; }, end = [&] { calls += 'e'; };
    // The repeated callback stands first in the parameters, yet begin is called before it. Three
    // calls 0.1 seconds apart fit easily into the one second that is run.
    ZKEventUpdatorBase* sequence = manager.GenerateEventUpdator(Type::CallbackSequency, {call, begin, end, 3, 0.1f});
    fixture.Step(30);
    EXPECT_EQ(calls, "bccce");
    EXPECT_FALSE(sequence->Activated());
}

TEST_F(EventUpdatorTest, WhatIsNotUnderstoodStartsNothing) {
    // Types that stand for no updator give null. The others give one that stays idle when its
    // parameters do not fit, so callers have to look at Activated and not only at the pointer.
    EXPECT_EQ(manager.GenerateEventUpdator(Type::Kind, {}), nullptr);
    EXPECT_EQ(manager.GenerateEventUpdator(Type::Invalid, {}), nullptr);
    for (Type type : {Type::MoveToTargetDirection, Type::CallbackSequency, Type::ManageNeutralUnit,
                      Type::ManageSupplyItem, Type::ResurrectHero, Type::SpawnMinion, Type::TranslateUnit}) {
        const ZKEventUpdatorBase* updator = manager.GenerateEventUpdator(type, {1.0f});
        ASSERT_TRUE(updator);
        EXPECT_FALSE(updator->Activated()) << static_cast<int>(type);
    }
    // The idle ones must also get through the steps that follow.
    fixture.Step(2);
}

TEST_F(EventUpdatorTest, AUnitIsMovedInTheFirstStepOfItsTurnOnly) {
    // The last parameter is the turn in which to move. Turn -1 does not come, so this one keeps
    // waiting and must not move the unit.
    ZKEventUpdatorBase* late = manager.GenerateEventUpdator(Type::TranslateUnit, {player, Vector3{8, 0, 8}, -1});
    ZKEventUpdatorBase* move = manager.GenerateEventUpdator(Type::TranslateUnit, {player, Vector3{4, 0, 4}, 2});
    // Twelve steps leave the unit at the origin, and the thirteenth is the first of turn 2. With
    // the move done its updator ends.
    fixture.Step(12);
    EXPECT_EQ(player->Position(), Vector3());
    fixture.Step(1);
    EXPECT_EQ(player->Position(), (Vector3{4, 0, 4}));
    EXPECT_FALSE(move->Activated());
    EXPECT_TRUE(late->Activated());
}
