/*
 * Steps a small battlefield by hand and checks the rules that its mission carries out: changes of
 * state, placing of structures, camps and minions, pay, the Entking's cycle, squad heroes and
 * reporting a result. A probe mission is handed to the battlefield and records which state
 * callbacks reach it. The tests first fill in the field's spawning data, then call the mission's
 * creating methods and look at the teams. Simulated time runs at thirty steps a second, on which
 * the step counts rest.
 */
#include <gtest/gtest.h>

#include "account/ChampInfo.h"
#include "ai/MonsterGroupManager.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"
#include "map/Component_Fog.h"
#include "match/Battlefield.h"
#include "match/ZKEventUpdatorManager.h"
#include "match/ZKGameMission_Entking.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKComponent_Inventory.h"
#include "skills/ZKComponent_Skill.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

using engine::Vector3;
using Status = ZKGameMissionBase::Status;

namespace {

/// Writes down what the rules are told, a letter each.
struct Probe : ZKGameMissionBase {
    // Capitals mark entering a state, small letters an update in it, and the slash leaving
    // Activated. Leaving the other states writes nothing, so such a step is missing from the text.
    void EnterActivated() override { told += "A"; }
    void UpdateActivated() override { told += "a"; }
    void ExitActivated() override { told += "/"; }
    void EnterAccepted() override {
        told += "B";
        // Sets off the elapsed time that the state test reads.
        StartMission();
    }
    void UpdateAccepted() override { told += "b"; }
    void EnterSucceeded() override { told += "S"; }
    void UpdateSucceeded() override { told += "s"; }

    std::string told;
};

struct MissionTest : testing::Test {
    // The references below are taken from one another in this order, so the field must stay first
    // and the declarations may not be rearranged.
    Battlefield field{std::make_unique<Probe>()};
    TestWorld& fixture = field.fixture;
    ZKGameWorld& world = fixture.world;
    // Casting a reference throws if the world runs another mission, so a test cannot go on with
    // the wrong one.
    Probe& mission = dynamic_cast<Probe&>(*world.Mission());
    ZKGamePlay_TeamInfo& blue = *world.GetTeamInfoByForce(GameTerms::Blue);
    ZKGamePlay_TeamInfo& red = *world.GetTeamInfoByForce(GameTerms::Red);

    std::string Step(int count) {
        // Cleared first, so the answer holds the letters of these steps alone.
        mission.told.clear();
        fixture.Step(count);
        return mission.told;
    }
    static bool IsInvincible(const ZKUnitEntity* unit) {
        return unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible);
    }
};

}  // namespace

TEST_F(MissionTest, StatesChangeOverTwoSteps) {
    mission.ChangeStatus(Status::Succeeded);
    mission.ChangeStatus(Status::Activated);  // the last request wins
    // Four steps but three letters: the first step leaves the old state, the second enters the new
    // one, and two updates follow.
    EXPECT_EQ(Step(4), "Aaa");
    mission.ChangeStatus(Status::Activated);
    EXPECT_EQ(Step(2), "Aa");  // the same state again: entered without being left
    mission.ChangeStatus(Status::Accepted);
    EXPECT_EQ(Step(3), "/Bb");
    // With the one update above this makes thirty, which is one second.
    Step(29);
    EXPECT_NEAR(mission.time_ElapsedStartMission, 1, 0.001f);
    mission.ChangeStatus(Status::Succeeded);
    EXPECT_EQ(Step(4), "Sss");
    // The clock stands still once the mission has succeeded, though four more steps have run.
    EXPECT_NEAR(mission.time_ElapsedStartMission, 1, 0.001f);
}

TEST_F(MissionTest, StructuresStandInTheirPlacesAndOpenFromOutside) {
    // Of the four entries, the third names place 7, which does not exist, and the fourth a code
    // that cannot be built. Both are passed over without stopping the rest.
    field.Spawning(GameTerms::Red).turretArrangementInfo = {.citadelTier = 2,
                                                            .contArrangementInfo = {{0, Battlefield::Turret + 1, 0},
                                                                                    {1, Battlefield::Turret + 1, 1},
                                                                                    {7, Battlefield::Turret + 1, 1},
                                                                                    {1, 5, 1}}};
    mission.CreateCitadel(GameTerms::Red, red.citadel);
    mission.CreateTurret(GameTerms::Red);

    ASSERT_TRUE(red.citadel);
    EXPECT_EQ(red.citadel->Position(), (Vector3{60, 0, 0}));
    EXPECT_EQ(red.citadel->object->name, "Structure_Citadel_Red_" + std::to_string(red.citadel->instanceID));
    ASSERT_EQ(red.contTurret.size(), 2u);  // one has no place, one cannot be built
    EXPECT_EQ(red.contTurret[1]->Position(), (Vector3{40, 0, 0}));
    EXPECT_TRUE(red.contTurret[0]->Buff()->IsBuffActive(ZKBuffDefine::TowerEffect));

    // Listed by tier, 0 to 2, so that the index can be compared with the tier Blue has reached.
    const ZKUnitEntity* structures[] = {red.contTurret[0], red.contTurret[1], red.citadel};
    for (int tier = 0; tier < 3; ++tier) {
        for (int i = 0; i < 3; ++i) {
            // In the round for tier 1, both turrets are open and the citadel is still shut. The
            // buff and the team's own answer must agree, or a structure could be chosen as a
            // target yet take no harm.
            EXPECT_EQ(IsInvincible(structures[i]), i > tier);
            EXPECT_EQ(blue.IsAbleToAttack(structures[i]), i <= tier);
        }
        // Blue's tier has to rise before the structures are told, since they work out anew whether
        // they can be harmed.
        blue.IncreaseDestrctableTier();
        red.SendMessageToStructure("ResetDestructable");
    }
}

TEST_F(MissionTest, CampsAndSupplyItemsAreKept) {
    // The second entry has no place and the third no known unit, so two monsters come of four
    // entries. Group -1 means none: that monster keeps 0 and adds no group to the manager, which
    // holds just group 2.
    field.mission->contNeutralUnit = {{.entityCode = Battlefield::Imp, .idxPositionObject = 0, .group = 2},
                                      {.entityCode = Battlefield::Imp, .idxPositionObject = 9},
                                      {.entityCode = 7, .idxPositionObject = 0},
                                      {.entityCode = Battlefield::Imp, .idxPositionObject = 1, .group = -1}};
    mission.CreateNeutralMonster();
    const auto& monsters = world.NeutralTeamInfo()->ourUnitList;
    ASSERT_EQ(monsters.size(), 2u);
    EXPECT_EQ(monsters[0]->Position(), (Vector3{0, 0, 20}));
    EXPECT_EQ(monsters[0]->group, 2);
    EXPECT_EQ(monsters[1]->group, 0);
    EXPECT_EQ(MonsterGroupManager::SingleTon()->groupList.size(), 1u);
    mission.CreateSupplyItem();
    EXPECT_EQ(world.EventUpdatorManager()->contEventUpdator.size(), 4u);
}

TEST_F(MissionTest, MinionsAreMadeBeforehandOnceForEachLane) {
    field.Spawning(GameTerms::Blue).oddWaveList = {Battlefield::Piker, Battlefield::Piker};
    field.Spawning(GameTerms::Blue).evenWaveList = {Battlefield::Sorcerer};
    EXPECT_TRUE(mission.PrecacheMinion(GameTerms::Blue));
    // Two from the odd wave and one from the even wave.
    ASSERT_EQ(blue.ourUnitList.size(), 3u);
    // Asking for a piker hands out the first one made beforehand, the same object, instead of
    // building a fourth unit.
    EXPECT_EQ(world.GenerateNonPlayerCharacter(Battlefield::Piker, GameTerms::Blue), blue.ourUnitList[0]);
    GameTerms::Current()->mission = 1;
    EXPECT_FALSE(mission.PrecacheMinion(GameTerms::Blue));
}

TEST_F(MissionTest, ChampionsArePaidOnOneStepMoreThanTheInterval) {
    ZKUnitEntity* hero = fixture.Hero(GameTerms::Red);
    // A copy is changed and put into a new definition, which then replaces the shared one.
    auto settings = ZKGlobalData::Singleton()->gameData->settings;
    settings.gainInPlayMoneyTimeInterval = 1;
    settings.gainInPlayMoneyPerTick = 5;
    ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(settings);
    const int before = hero->Inventory()->Money();
    for (int i = 0; i < 30; ++i)
        mission.CheckGainInPlayMoney();
    EXPECT_EQ(hero->Inventory()->Money(), before);
    // Together 62 calls: pay comes on the 31st and the 62nd, so twice 5 is added. Thirty calls
    // reach the interval without passing it.
    for (int i = 0; i < 32; ++i)
        mission.CheckGainInPlayMoney();
    EXPECT_EQ(hero->Inventory()->Money(), before + 10);
}

TEST_F(MissionTest, TheEntkingSleepsUntilItsSuperMinionsAreGone) {
    using State = ZKGameMissionBase::EntkingSpawn::State;
    ZKGameMissionBase::EntkingSpawn cycle;
    // Runs whole steps, so 0.1 seconds is three of them, and answers the state after the last.
    auto run = [&](float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 30); ++i)
            cycle.UpdateStep(ZKFixedUpdator::currentStepDelta);
        return cycle.currentState;
    };
    cycle.Init();
    // The first spawn comes after 60 seconds and later ones 30 seconds after the cycle starts
    // again.
    cycle.SetInitialInfo(60, 30);
    cycle.StartEntking();
    ASSERT_TRUE(cycle.entkingUnit);
    EXPECT_EQ(run(49.9f), State::Delay);
    // About 50.2 seconds have passed: here this state begins ten seconds before the spawn,
    // whatever its name says.
    EXPECT_EQ(run(0.3f), State::ThirtySecondRemaining);
    EXPECT_EQ(run(8), State::TenSecondRemaining);
    // The unit exists from StartEntking on, but stays unseen until it spawns.
    EXPECT_FALSE(cycle.entkingUnit->object->Visible());
    EXPECT_EQ(run(2), State::Spawned);
    EXPECT_TRUE(cycle.entkingUnit->IsAlive() && cycle.entkingUnit->object->Visible());
    EXPECT_EQ(cycle.entkingUnit->Position(), Vector3());

    cycle.entkingUnit->ChangeAliveState(false);
    // Set by hand, as no super minions are made here. While two are alive the cycle must wait, and
    // at zero it takes back the permission and starts its delay again.
    world.allowSpawnSuperMinion = true;
    world.aliveSuperMinionCount = 2;
    EXPECT_EQ(run(1), State::WaitForSuperMinionDeath);
    world.aliveSuperMinionCount = 0;
    EXPECT_EQ(run(0.1f), State::Delay);
    EXPECT_FALSE(world.allowSpawnSuperMinion);
    EXPECT_EQ(run(30.2f), State::Spawned);
    EXPECT_TRUE(cycle.entkingUnit->IsAlive());
}

TEST_F(MissionTest, ASquadFightsAtTheAccountsStrengthWithoutChangingIt) {
    ChampInfo record(2);
    record.level = 7;
    record.finalStatus->SetLife(0, 1234);
    // Kept as text, so that a change to any value written there shows up after the hero has been
    // prepared.
    const std::string before = record.finalStatus->ToString();
    auto user = std::make_shared<UserInfo>();
    user->hero = 2;
    const ZKUnitEntity* hero = ZKGameMissionBase::PrepareSquadHero(user, GameTerms::Red, record, false, {3, 0, 3});
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->level, 7);
    EXPECT_EQ(hero->LifePointMax(), 1234);
    // A hero raised to level 7 at once must not bring unspent points along.
    EXPECT_EQ(hero->Skill()->AvailableSkillPoint(), 0);
    EXPECT_EQ(record.finalStatus->ToString(), before);
    EXPECT_EQ(red.contHero, std::vector{const_cast<ZKUnitEntity*>(hero)});
}

TEST_F(MissionTest, AResultWaitsForItsOwnAnswer) {
    WebServerStand server;
    engine::Object* scene = engine::Object::Make("SceneRoot");
    scene->Add<engine::Root>();
    // Another request goes out first, so the first answer below belongs to it and must not end the
    // report.
    server.web.QuestUpdate(1, 1);
    const engine::TaskHandle report =
        engine::Start(scene, mission.ReportResult([&] { return server.web.ArenaReset(); }));
    fixture.app.Run(6, 0.2f);
    EXPECT_EQ(server.web.requestList.size(), 2u);
    EXPECT_TRUE(MessageBox::IsLock());
    server.Answer(R"({"code":400})");
    // The quest's answer has come, but the report's has not, so the screen remains locked.
    fixture.app.Run(2, 0.2f);
    EXPECT_TRUE(report.Running() && MessageBox::IsLock());
    server.Answer(R"({"code":400})");
    fixture.app.Run(2, 0.2f);
    EXPECT_TRUE(report.Running());  // the player has to read that it was refused
    EXPECT_FALSE(MessageBox::IsLock());
    EXPECT_TRUE(MessageBox::Close());
    // Closing the message is what lets the task finish, and it takes one more frame to do so.
    fixture.app.Run(1, 0.2f);
    EXPECT_FALSE(report.Running());
}
