/*
 * Runs the missions fought along lanes: the skirmish, players against players, and players against
 * the computer. LaneMatch puts the chosen rules into a small Battlefield, fills its mission record
 * with waves, turrets and money, and sets mode and map. A test then describes the players in
 * GameInfo, the room or MyInfo and calls Initialize, which makes heroes and buildings from them,
 * so these values must be there first. After that it steps the match, and writes a result into
 * GameInfo where the end is of interest.
 */
#include <gtest/gtest.h>

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/Physics.h"
#include "map/Component_Fog.h"
#include "match/Battlefield.h"
#include "match/BushZone.h"
#include "match/ZKEventUpdator_SpawnMinion.h"
#include "match/ZKGameMission_Entking.h"
#include "match/ZKGameMission_PvE.h"
#include "match/ZKGameMission_PvP.h"
#include "match/ZKGameMission_Skirmish.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKHealingZone.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Inventory.h"

using engine::Object;
using engine::Vector3;
using Define = ZKGameDataDefine;
using Mode = GameInfo::Mode;
using Status = ZKGameMissionBase::Status;

namespace {

// A battlefield for one kind of rules. Initialize is left to the test, so that players, map and
// record can still be changed after construction.
template <class Rules>
struct LaneMatch : Battlefield {
    LaneMatch() : Battlefield(std::make_unique<Rules>(nullptr)) {
        // The rules are made before the Battlefield that receives them, hence without a record,
        // and are given its mission here.
        rules.linkedInformation = mission;
        mission->givenMoneyAtStarted = 300;
        for (auto& side : mission->spawningInfo) {
            side.time_WaitForSpawnMinion = 2;
            side.spawningTimeInterval = 10;
            // Red's units have the code one above blue's, so this 0 or 1 is added to both the
            // piker and the turret.
            const uint32_t red = side.forceCode == GameInfo::Red ? 1 : 0;
            side.oddWaveList = {Piker + red};
            // Two entries for each side, which the skirmish test finds again as two turrets in
            // contTurret.
            side.turretArrangementInfo.contArrangementInfo = {{0, Turret + red, 0}, {1, Turret + red, 1}};
        }
        GameInfo::Singleton()->mode = rules.type;
        GameInfo::Singleton()->map = GameInfo::Bridge;
        // Own() reads the player's hero from this scene, so it has to exist even though it is
        // switched off.
        Object::Make("SceneRoot")->Add<ZKScene_GamePlay>()->SetEnabled(false);  // its match is this one
        // So long a limit that running out of time does not end a match in these tests.
        rules.maxLimitTimeForSolve = 1e9f;
    }

    ZKGamePlay_TeamInfo& Team(GameInfo::Team force) { return *World().GetTeamInfoByForce(force); }
    static ZKUnitEntity* Own() { return ZKScene_GamePlay::Singleton()->myCharacter; }

    // Set before the constructor's body runs, which uses it. As a cast to a reference it throws if
    // the world holds other rules.
    Rules& rules = dynamic_cast<Rules&>(*World().Mission());
};

}  // namespace

TEST(LaneMission, EveryModeHasItsRules) {
    engine::App app({.headless = true});
    const auto record = std::make_shared<ZKResInfo_Mission>();
    // The mode asked for, then the type of the rules that come: a custom game is played by those
    // of a ranked match.
    const std::pair<Mode, Mode> modes[] = {{Mode::NormalMatch, Mode::NormalMatch},
                                           {Mode::RankMatch, Mode::RankMatch},
                                           {Mode::Custom, Mode::RankMatch},
                                           {Mode::PvE, Mode::PvE}};
    for (const auto& [mode, type] : modes) {
        GameInfo::Singleton()->mode = mode;
        ASSERT_TRUE(ZKGameMissionBase::Create(record));
        EXPECT_EQ(ZKGameMissionBase::Create(record)->type, type);
        // Without a record there are no rules, whatever the mode; below, a record does not help
        // where the mode is None.
        EXPECT_FALSE(ZKGameMissionBase::Create(nullptr));
    }
    GameInfo::Singleton()->mode = Mode::None;
    EXPECT_FALSE(ZKGameMissionBase::Create(record));
}

TEST(LaneMission, ASkirmishIsSetUpFromTheChosenSide) {
    LaneMatch<ZKGameMission_Skirmish> match;
    GameInfo* game = GameInfo::Singleton();
    game->team = GameInfo::Red;
    // A side ends at its first 0, so heroes 2 and 3 come and 4 and 5 do not.
    game->champs = {2, 3, 0, 4, 5};
    game->enemy = {5, 6, 0};
    // The first three names belong to the player's own side and the enemy's begin at index 3, so
    // "Foe" is the first enemy.
    game->names = {"Me", "Ally", "", "Foe"};
    MyInfo::Singleton()->user->hero = 2;
    ASSERT_TRUE(match.rules.Initialize());

    const auto &red = match.Team(GameInfo::Red), &blue = match.Team(GameInfo::Blue);
    ASSERT_EQ(red.contHero.size(), 2u);
    ASSERT_EQ(blue.contHero.size(), 2u);
    // The player takes the first place on the side chosen, here red.
    EXPECT_EQ(match.Own(), red.contHero[0]);
    EXPECT_TRUE(match.Own()->Is(Define::ENTITYTYPE_MY_CHARACTER));
    EXPECT_EQ(red.contHero[1]->linkedUserData->nickname, "Ally");
    EXPECT_EQ(blue.contHero[0]->linkedUserData->nickname, "Foe");
    for (const auto* side : {&red, &blue}) {
        for (size_t place = 0; place < 2; ++place) {
            const ZKUnitEntity* hero = side->contHero[place];
            // The sides stand at x = 70 for red and -70 for blue, and a hero's place in the list
            // is its z.
            EXPECT_EQ(hero->Position(), (Vector3{side == &red ? 70.0f : -70.0f, 0, static_cast<float>(place)}));
            EXPECT_EQ(hero->Inventory()->Money(), 300);
        }
        ASSERT_TRUE(side->citadel);
        EXPECT_EQ(side->contTurret.size(), 2u);
    }
    EXPECT_FALSE(match.rules.entkingManager);
}

TEST(LaneMission, WavesStartAfterTheirWaitAndEndWithTheGame) {
    LaneMatch<ZKGameMission_Skirmish> match;
    match.rules.Initialize();
    match.fixture.Step(4);
    EXPECT_EQ(match.rules.CurrentStatus(), Status::Accepted);
    ASSERT_EQ(match.rules.contSpawner_Blue.size(), 1u);
    ASSERT_EQ(match.rules.contSpawner_Red.size(), 1u);
    // The wait of 2 set in LaneMatch lasts about 60 steps: after 59 no wave has come, and three
    // more bring the first on both sides.
    match.fixture.Step(59);
    EXPECT_EQ(match.rules.contSpawner_Red[0]->WaveCount(), 0);
    match.fixture.Step(3);
    EXPECT_EQ(match.rules.contSpawner_Red[0]->WaveCount(), 1);
    EXPECT_EQ(match.rules.contSpawner_Blue[0]->WaveCount(), 1);

    // In a skirmish a victory alone does not end the mission; it succeeds once isGameover is set
    // too.
    GameInfo::Singleton()->result.victory = 1;
    match.fixture.Step(3);
    EXPECT_EQ(match.rules.CurrentStatus(), Status::Accepted);
    GameInfo::Singleton()->result.isGameover = true;
    match.fixture.Step(2);
    EXPECT_EQ(match.rules.CurrentStatus(), Status::Succeeded);
}

TEST(LaneMission, PlayersOfARoomStandInTheirPlaces) {
    LaneMatch<ZKGameMission_PvP> match;
    auto& slots = GameInfo::Singleton()->room->userList;
    slots.resize(6);
    // Even slots are blue and odd ones red: 100 and 104 play for blue, 101 and 103 for red. Slots
    // 2 and 5 stay empty and leave no gap in the hero lists.
    for (uint32_t slot : {0, 1, 3, 4}) {
        slots[slot] = std::make_shared<UserInfo>(100 + slot, "Player");
        slots[slot]->hero = slot + 1;
    }
    // The player is recognised by this number: 103 is in slot 3, the second red one.
    MyInfo::Singleton()->user->usn = 103;
    match.rules.Initialize();

    const auto &red = match.Team(GameInfo::Red), &blue = match.Team(GameInfo::Blue);
    ASSERT_EQ(red.contHero.size(), 2u);
    ASSERT_EQ(blue.contHero.size(), 2u);
    EXPECT_EQ(match.Own(), red.contHero[1]);
    EXPECT_FALSE(red.contHero[0]->Is(Define::ENTITYTYPE_MY_CHARACTER));
    EXPECT_EQ(blue.contHero[1]->linkedUserData->usn, 104u);

    match.fixture.Step(5);
    // isGameover is not touched here: in this mode -1 is enough for the mission to fail.
    GameInfo::Singleton()->result.victory = -1;
    match.fixture.Step(2);
    EXPECT_EQ(match.rules.CurrentStatus(), Status::Failed);
}

TEST(LaneMission, WhoComesBackMayGiveUpWhenTheOthersMay) {
    LaneMatch<ZKGameMission_PvP> match;
    match.rules.Initialize();
    match.fixture.Step(4);
    const float first = match.rules.time_NextVote;
    match.fixture.Step(30);
    // In ordinary play the time of the next vote stands still.
    EXPECT_EQ(match.rules.time_NextVote, first);
    ZKGlobalData::Singleton()->isRejoining = true;
    match.fixture.Step(60);  // which he has missed
    // While rejoining, the time comes nearer by what is caught up: 60 steps count as 2.
    EXPECT_NEAR(match.rules.time_NextVote, first - 2, 0.01f);
}

TEST(LaneMission, ARoomMeetsTheComputersChampionsUpToTheFirstGap) {
    LaneMatch<ZKGameMission_PvE> match;
    // The 0 ends the list, so only champion 5 comes and 6 behind the gap does not.
    GameInfo::Singleton()->enemy = {5, 0, 6};
    GameInfo::Singleton()->map = GameInfo::Arena;
    // Must be set before Initialize, since the manager's delay is taken from it.
    match.mission->startTime_SpawnMasterSoul = 90;
    match.rules.Initialize();
    EXPECT_TRUE(match.Team(GameInfo::Blue).contHero.empty());
    ASSERT_EQ(match.Team(GameInfo::Red).contHero.size(), 1u);
    EXPECT_TRUE(match.Team(GameInfo::Red).contHero[0]->linkedUserData->IsThere()) << "portraits show who has left";
    ASSERT_TRUE(match.rules.entkingManager);
    EXPECT_EQ(match.rules.entkingManager->delay, 90);
}

TEST(LaneMission, ZonesComeFromTheStage) {
    LaneMatch<ZKGameMission_Skirmish> match;
    // The stage has a healing zone for red alone, so index 1 is filled and index 0, blue's, stays
    // empty.
    Object::Make("Red_HealingZone")->Add<engine::BoxCollider>();
    Object* bushes = Object::Make("BushZones");
    // Each bush lies in a group of its own beneath BushZones, so the search has to go deeper than
    // the direct children.
    for (const char* name : {"Bush1", "Bush2"})
        Object::Make(name, Object::Make("Group", bushes))->Add<engine::BoxCollider>();
    match.rules.Initialize();
    EXPECT_FALSE(match.World().healingZones[0]);
    EXPECT_TRUE(match.World().healingZones[1]);
    EXPECT_EQ(match.World().bushZones.size(), 2u);
}
