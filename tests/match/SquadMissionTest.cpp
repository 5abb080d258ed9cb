/*
 * Checks the rules of the campaign, challenge and arena missions on a bare Battlefield, where time
 * passes only when a test steps it. SquadMissionTest builds the field around one kind of mission;
 * Fight then writes a stage into the dungeon and initializes the mission, while ArenaFight lays
 * out places and formations instead. From there tests let time pass with Run, which holds the AI
 * still, kill units by hand and read the status, the wave and the result kept by DungeonManager.
 * That manager, GameInfo and MyInfo are singletons, so they have to be filled before the mission
 * is initialized.
 */
#include <gtest/gtest.h>

#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "engine/base/Random.h"
#include "match/Battlefield.h"
#include "match/Dungeon.h"
#include "match/DungeonManager.h"
#include "match/ZKGameMission_Arena.h"
#include "match/ZKGameMission_Campaign.h"
#include "match/ZKGameMission_Challenge.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "ui/ZKSoundContainer.h"

using Status = ZKGameMissionBase::Status;

namespace {

// The shifts bind tighter than the bar: Monster(5) is 0x0A000000 | 0x00050000 = 0x0A050000. The
// value stays positive as an int, so it can never be mistaken for None.
constexpr int Monster(int kind) {
    return 10 << 24 | kind << 16;
}
constexpr int Boar = Monster(5), IceBird = Monster(26), None = -1;
// A wave always has five slots, and None fills those that stay empty. Nobody is a wave that comes
// without monsters.
constexpr std::array OneBoar{Boar, None, None, None, None}, Nobody{None, None, None, None, None};

/// A battle in which nobody moves or strikes unless the test wants it.
template <class Mission>
struct SquadMissionTest : testing::Test {
    // Has to stay the first member: members are initialized in the order of their declaration, and
    // the references below are taken from this field.
    Battlefield field{std::make_unique<Mission>(std::make_shared<ZKResInfo_Mission>())};
    ZKGameWorld& world = field.World();
    Mission& mission = dynamic_cast<Mission&>(*world.Mission());
    ZKGamePlay_TeamInfo& blue = *world.GetTeamInfoByForce(GameInfo::Blue);
    ZKGamePlay_TeamInfo& red = *world.GetTeamInfoByForce(GameInfo::Red);
    DungeonManager& dungeons = *DungeonManager::Singleton();

    SquadMissionTest() {
        // The mode is taken from the mission itself, so the two agree for each kind of mission the
        // fixture is built with.
        GameInfo::Singleton()->mode = mission.type;
        MyInfo::Singleton()->Initialize();
    }

    // Makes 30 steps a second and drops any fraction of a step: 2.9 s are 87 steps, 0.1 s are 3.
    void Run(float seconds) {
        for (int step = 0; step < static_cast<int>(seconds * 30); ++step) {
            // Repeated before each step, because waves and summons bring new units whose AI has
            // not been stopped yet.
            for (const auto* team : {&blue, &red})
                for (const ZKUnitEntity* unit : team->ourUnitList)
                    unit->AI()->StopAI(true);
            field.fixture.Step();
        }
    }
    static void KillAll(const ZKGamePlay_TeamInfo& team) {
        for (ZKUnitEntity* unit : team.ourUnitList)
            ZKGameWorldEvent::Die(unit, nullptr);
    }

    /// A stage whose waves hold these monsters, all of one level.
    void Fight(const std::vector<std::array<int, 5>>& waves, int dungeon = 0, size_t squad = 3) {
        // Each wave gets the same row of levels and the same five places, so only the monsters
        // differ. Levels and places must have as many rows as there are waves.
        StageData stage;
        stage.waveList = waves;
        stage.levelList.assign(waves.size(), {3, 3, 3, 3, 3});
        stage.spawnList.assign(waves.size(), {{{6, 1}, {6, 2}, {6, 3}, {6, 4}, {6, 5}}});
        stage.spawn = {{{-6, 0}, {-6, 2}, {-6, 4}}};
        dungeons.SetDungeon(dungeon);
        // The dungeon has to be chosen first, since getDungeon() gives the chosen one. Only its
        // stage 0 is replaced.
        dungeons.getDungeon()->stageList[0] = stage;
        // Champions are numbered from 2 on: a squad of three is 2, 3 and 4, one of five goes up to
        // 6.
        for (size_t i = 0; i < squad; ++i)
            GameInfo::Singleton()->champs[i] = static_cast<uint32_t>(i + 2);
        // Comes last, when stage and squad are in place. The four steps after it count towards the
        // times in the tests.
        mission.Initialize();
        field.fixture.Step(4);
    }
};

using CampaignMission = SquadMissionTest<ZKGameMission_Campaign>;
using ChallengeMission = SquadMissionTest<ZKGameMission_Challenge>;
using ArenaMission = SquadMissionTest<ZKGameMission_Arena>;

}  // namespace

// Campaign -----------------------------------------------------------------------------------------------------------

TEST_F(CampaignMission, TheNextWaveComesAfterAMinuteOrSoonAfterTheLastOneFell) {
    // Counted from here, the first wave comes at about 3 s. It is killed at 13.2 s; the empty
    // second wave follows some 3 s later and the third another 3 s after that, by 19.6 s. That one
    // is left alive, so the fourth has to wait for the whole minute and comes between 79.1 and
    // 80.1 s.
    Fight({{Boar, Boar, None, None, None}, Nobody, OneBoar, OneBoar});
    ASSERT_EQ(blue.contHero.size(), 3u);
    Run(2.9f);
    EXPECT_EQ(mission.wave, -1);
    Run(0.2f);
    EXPECT_EQ(mission.wave, 0);
    Run(0.1f);
    EXPECT_EQ(mission.RedCount, 2);
    EXPECT_EQ(blue.contHero[0]->Combat()->CurrentMagicPoint(), blue.contHero[0]->LifePointMax());
    Run(10);
    KillAll(red);
    Run(2.9f);
    EXPECT_EQ(mission.wave, 0);
    Run(3.5f);
    EXPECT_EQ(mission.wave, 2);  // nobody came with the second one
    Run(59.5f);
    EXPECT_EQ(mission.wave, 2);
    Run(1);
    EXPECT_EQ(mission.wave, 3);
    Run(5);
    // One of the three champions falls before the victory, and the win is then rated 2.
    ZKGameWorldEvent::Die(blue.contHero[1], nullptr);
    KillAll(red);
    Run(0.2f);
    EXPECT_EQ(mission.CurrentStatus(), Status::Succeeded);
    EXPECT_EQ(dungeons.Result(), 2);
    EXPECT_EQ(dungeons.Clear(), 2);
    // The runs add up to about 85.3 s; without the 3 s before the first wave, 82 whole seconds are
    // left.
    EXPECT_EQ(dungeons.clearTime, "82");
}

TEST_F(CampaignMission, ASquadThatDiesWithItsLastEnemiesHasLost) {
    Fight({OneBoar});
    Run(3.5f);
    // Both sides die between the same two steps, so the mission finds them dead together and has
    // to decide for the loss.
    KillAll(blue);
    KillAll(red);
    Run(0.2f);
    EXPECT_EQ(mission.CurrentStatus(), Status::Failed);
    EXPECT_EQ(dungeons.Result(), 0);
    // After a defeat clearTime holds no time: it begins with D when the squad died, and with T
    // when the minute ran out, as in the next test.
    EXPECT_EQ(dungeons.clearTime, "D0");
}

TEST_F(CampaignMission, TheLastWaveHasAMinute) {
    Fight({OneBoar});
    // The wave comes at about 3 s and its minute ends at about 63 s; the two checks stand at 62.5
    // and 63.5 s.
    Run(62.5f);
    EXPECT_EQ(mission.CurrentStatus(), Status::Accepted);
    Run(1);
    EXPECT_EQ(mission.CurrentStatus(), Status::Failed);
    EXPECT_EQ(dungeons.clearTime, "T0");
}

TEST_F(CampaignMission, DifficultyMakesMonstersStronger) {
    float life[3], damage[3];
    Fight({OneBoar});
    for (int level = 0; level < 3; ++level) {
        dungeons.SetLevel(level);
        // Creates wave 0 again at the level just set, without waiting for its time. The newcomer
        // is the last in the list.
        mission.CreateMonsterForTutorial(0);
        const ZKUnitEntity* boar = red.ourUnitList.back();
        EXPECT_EQ(boar->LifePoint(), boar->LifePointMax());
        life[level] = boar->LifePointMax();
        damage[level] = boar->PhysicalDamage();
    }
    // All measured against level 0: a boar with 100 life there would have 120 at level 1 and 200
    // at level 2.
    const float factors[] = {1, 1.2f, 2};
    for (int level = 0; level < 3; ++level) {
        EXPECT_NEAR(life[level], life[0] * factors[level], 0.1f);
        EXPECT_NEAR(damage[level], damage[0] * factors[level], 0.1f);
    }
    // The bird stands in the second slot behind an empty one, so it also shows that None is passed
    // over. The difficulty is still 2 from the loop above.
    dungeons.getDungeon()->stageList[0].waveList[0] = {None, IceBird, None, None, None};
    mission.CreateMonsterForTutorial(0);
    EXPECT_EQ(red.ourUnitList.back()->Skill()->specialAttack[0]->currentSkillLevel, 3);
}

TEST_F(CampaignMission, TheMusicChangesForThoseWhoseRowsSaySo) {
    engine::Object::Make("Sounds")->Add<ZKSoundContainer>();
    Fight({OneBoar});
    // The music before any monster has come; both rounds are compared with it.
    const ZKSoundWrapper* calm = *ZKSoundContainer::swBGM;
    ASSERT_TRUE(calm);
    // The boar has to go first: after the bird the music is no longer the calm one, and the boar's
    // check would fail.
    for (const int monster : {Boar, IceBird}) {
        dungeons.getDungeon()->stageList[0].waveList[0][0] = monster;
        mission.CreateMonsterForTutorial(0);
        EXPECT_EQ(*ZKSoundContainer::swBGM != calm, monster == IceBird);
    }
}

TEST_F(CampaignMission, EliteStagesHaveLevelsOfTheirOwn) {
    Fight({OneBoar});
    dungeons.getDungeon()->stageList[0].eliteLevelList = {{20, 20, 20, 20, 20}};
    // Goes by the level expected: 3 from levelList at difficulty 0, 20 from eliteLevelList at
    // difficulty 1.
    for (const int level : {3, 20}) {
        dungeons.SetLevel(level == 20 ? 1 : 0);
        mission.CreateMonsterForTutorial(0);
        EXPECT_EQ(red.ourUnitList.back()->level, level);
    }
}

// Challenge ----------------------------------------------------------------------------------------------------------

TEST_F(ChallengeMission, KillsShareOutTheReward) {
    // Four shares for the first wave, none for the second, three for the third and one for its
    // boss. With 100 for a common share and 7 for the boss's, all of it makes (4 + 0 + 3) * 100 +
    // 7 = 707.
    dungeons.rewards = {4, 0, 3, 1};
    dungeons.challengeDungeonReward[0] = {{100}, {7}};
    Fight({{Boar, Boar, Boar, None, None}, OneBoar, {Boar, Boar, Boar, Boar, Boar}}, 7, 5);
    EXPECT_EQ(blue.contHero.size(), 5u);
    Run(3.5f);
    EXPECT_EQ(mission.remainRewardCount, 4);
    const auto kill = [&](ZKUnitEntity* unit) {
        // Names the first champion as the killer and lets three steps pass, so that each death is
        // settled before the next.
        ZKGameWorldEvent::ForceDie(unit, blue.contHero[0]);
        Run(0.1f);
    };
    // The death of an own champion must hand out nothing, even though the same killer is named.
    kill(blue.contHero[4]);
    EXPECT_EQ(mission.remainRewardCount, 4);
    // A copy again, because time passes inside the loop and the list may change meanwhile.
    for (ZKUnitEntity* boar : std::vector(red.ourUnitList))
        kill(boar);
    EXPECT_EQ(mission.remainRewardCount, 0);  // the last one has all that is left
    EXPECT_EQ(mission.rewardValue, 400);
    Run(3.5f);
    KillAll(red);
    Run(3.5f);
    ASSERT_EQ(mission.wave, 2);
    ASSERT_TRUE(mission.bossUnit);

    std::vector<ZKUnitEntity*> boars;
    // Leaves out the dead of earlier waves and the boss, which leaves four of the five monsters of
    // this wave.
    for (ZKUnitEntity* unit : red.ourUnitList)
        if (unit->IsAlive() && unit != mission.bossUnit) boars.push_back(unit);
    for (size_t i = 0; i < 3; ++i) {
        kill(boars[i]);
        EXPECT_GE(mission.remainRewardCount, 1);  // the boss's own
    }
    const int before = mission.remainRewardCount;
    // Killed while one boar still lives, so the boss's share must go out with him and not with the
    // last kill.
    kill(mission.bossUnit);
    EXPECT_LT(mission.remainRewardCount, before);
    kill(boars[3]);
    EXPECT_EQ(mission.rewardValue, 707);
    Run(0.2f);
    EXPECT_EQ(mission.CurrentStatus(), Status::Succeeded);
    EXPECT_EQ(dungeons.Result(), 1);
}

// Arena --------------------------------------------------------------------------------------------------------------

namespace {

struct ArenaFight : ArenaMission {
    void SetUp() override {
        engine::Object* root = engine::Object::Make("MapRoot");
        auto* places = root->Add<Dungeon>();
        // Nine places a side, one for each slot of a formation; the slot's index becomes the z of
        // the place.
        for (int i = 0; i < 9; ++i) {
            places->PositionA.push_back({-3, static_cast<float>(i)});
            places->PositionB.push_back({3, static_cast<float>(i)});
        }
        world.TerrainMap()->mapRoot = root;
        for (uint32_t id = 1; id < 9; ++id)
            MyInfo::Singleton()->setChamp(std::make_shared<ChampInfo>(id));
        auto arena = std::make_shared<ArenaInfo>();
        // Zero is an empty slot. The champions therefore stand in slots 1, 3 and 8, and
        // contHero[1] is the one from slot 3, at z = 3. The thousands of 1005 give his skin, 1.
        arena->formation[1] = {0, 2, 0, 1005, 0, 0, 0, 0, 7};
        arena->getOpponent().formation = {3, 0, 0, 0, 0, 0, 0, 0, 4};
        MyInfo::Singleton()->arena = arena;
        // Map, champions and formations must be there by now, since the mission places the heroes
        // from them.
        mission.Initialize();
        field.fixture.Step(4);
    }
};

}  // namespace

TEST_F(ArenaFight, StandsForTwoSecondsAndFightsForNinetyNine) {
    ASSERT_EQ(blue.contHero.size(), 3u);
    EXPECT_EQ(blue.contHero[1]->Position(), (engine::Vector3{-3, 0, 3}));
    EXPECT_EQ(blue.contHero[1]->skin, 1);
    EXPECT_EQ(red.contHero[1]->Position(), (engine::Vector3{3, 0, 8}));
    const engine::Vector3 start = blue.contHero[1]->Position();
    // Steps directly instead of calling Run, which would stop the AI and keep the heroes from
    // walking. With the 4 steps of SetUp this makes 62, and with the 30 below 92, about 3 s.
    field.fixture.Step(58);
    EXPECT_FALSE(mission.isMissionStarted);
    EXPECT_EQ(blue.contHero[1]->Position(), start);
    EXPECT_EQ(mission.BlueHP, mission.BlueHPMax);
    field.fixture.Step(30);
    EXPECT_TRUE(mission.isMissionStarted);
    EXPECT_NE(blue.contHero[1]->Position(), start);

    // One enemy at half his life and the other dead bring Red below half of its total. The AI is
    // held still from here on, so nothing but the clock can end the fight.
    red.contHero[0]->Combat()->SetCurrentLifePoint(red.contHero[0]->LifePointMax() / 2);
    ZKGameWorldEvent::Die(red.contHero[1], nullptr);
    // About 100.6 s in all by now; two seconds of standing and 99 of fighting end at about 101 s,
    // within the last second run below.
    Run(97.5f);
    EXPECT_LT(mission.RedHP, mission.RedHPMax / 2);
    EXPECT_EQ(mission.CurrentStatus(), Status::Accepted);
    Run(1);
    EXPECT_EQ(mission.CurrentStatus(), Status::Failed);  // the attacker has to win in time
}

TEST_F(ArenaFight, SummonsCountForRedAlone) {
    Run(2.5f);
    const uint32_t boar = static_cast<uint32_t>(Boar);
    ZKUnitEntity* summoned = world.GenerateNonPlayerCharacter(boar, GameInfo::Red);
    for (ZKUnitEntity* hero : red.contHero)
        ZKGameWorldEvent::Die(hero, nullptr);
    // All of Red's heroes are dead, but the summoned boar keeps the fight open until it falls too.
    Run(1);
    EXPECT_EQ(mission.CurrentStatus(), Status::Accepted);
    ZKGameWorldEvent::Die(summoned, nullptr);
    Run(0.2f);
    EXPECT_EQ(mission.CurrentStatus(), Status::Succeeded);
    EXPECT_EQ(mission.Result, 1);
}

TEST_F(ArenaFight, WhoFallsWithTheOthersHasLost) {
    Run(2.5f);
    // Blue's boar outlives everybody and still does not save its side. With the heroes of both
    // sides gone, the attacker has lost.
    world.GenerateNonPlayerCharacter(static_cast<uint32_t>(Boar), GameInfo::Blue);
    for (const auto* team : {&blue, &red})
        for (ZKUnitEntity* hero : team->contHero)
            ZKGameWorldEvent::Die(hero, nullptr);
    Run(0.2f);
    EXPECT_EQ(mission.CurrentStatus(), Status::Failed);
    EXPECT_EQ(mission.Result, 0);
}
