/*
 * Plays the campaign from the map through stage info and champion choice into a battle and back,
 * and also sweeps a stage and buys new chances for it. The fixture clears what earlier tests may
 * have left, saves champions and progress, and then calls Become(). Open() leads to the map,
 * Click() follows paths below it, and Said() reads a message and closes it. Results are checked
 * both in the client's managers and in the server's stage records.
 */
#include "LobbyGuest.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/system/Settings.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "match/DungeonManager.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "server/Goods.h"
#include "server/games/CampaignRecord.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

namespace {

/// A player with strong champions who has won the first stages.
struct CampaignScreen : LobbyGuest {
    CampaignScreen() {
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        // The dungeon data and the remembered teams outlive a single test. Without this, progress
        // or a team from an earlier one would show up here.
        DungeonManager::Dispose();
        for (int slot : {0, 1, 2})
            engine::Settings::Delete("CampaignChamp" + engine::ToText(slot));
        account.level = 20;
        // Stages 1 and 2 are won, which opens stage 3, the first boss, shown on the map as 103.
        account.maxstg = 2;
        account.tutorial = TutorialStep::Done;
        // Champion 1 isn't saved here, yet the first team is {1, 2, 3}: the account has him
        // already.
        for (uint32_t id : {2, 3, 5}) {
            Champion champion{.usn = account.usn, .id = id, .grade = 3, .level = 20};
            server.database.Save(champion);
        }
        Become();
    }
    UILobbyCampaignMap& Open() {
        LobbyManager& lobby = Enter();
        lobby.OnClickModeSelectCampaign();
        Run(0.5f);
        return *lobby.campaignPanel;
    }
    std::string Said() {
        const MessageBox* box = MessageBox::Current();
        // Copied before the box closes. A message can therefore be read once; a second call gives
        // an empty text unless a new box has come up.
        const std::string text = box ? box->descLabel->text : "";
        MessageBox::Close();
        Run(0.1f);
        return text;
    }
};

const std::string MapPath = "CampaignMap/";

}  // namespace

TEST_F(CampaignScreen, LeadsFromTheLobbyIntoABossStageAndBack) {
    UILobbyCampaignMap& map = Open();
    EXPECT_EQ(map.lastStage, 2);
    Click(MapPath + "WorldMap/Area1/103/BossStageSlot");
    Click(MapPath + "StageInfo/ReadyButton");
    const std::string card = MapPath + "SelectChamp/ChampList/ScrollView/Table/";
    Click(card + "5");
    EXPECT_EQ(map.curChamps.team, (std::vector<uint32_t>{1, 2, 3}));
    EXPECT_EQ(LobbyManager::GetInfoMsg()->msg->text, ZKLocalization::getString("team_full"));
    // From {1, 2, 3} the first tap takes 1 out and the second puts 5 into the gap, so the team is
    // {5, 2, 3} and not {2, 3, 5}.
    for (const char* champion : {"1", "5"})  // one leaves, another takes his place
        Click(card + champion);
    const int energy = MyInfo::Singleton()->energy;
    Click(MapPath + "SelectChamp/StartButton");
    EXPECT_EQ(MyInfo::Singleton()->energy, energy - DungeonManager::Singleton()->getStage()->energy);
    for (int i = 0; i < 400 && !(ZKScene_GamePlay::Singleton() && ZKScene_GamePlay::Singleton()->myCharacter); ++i)
        Run(0.05f);
    ASSERT_TRUE(ZKScene_GamePlay::Singleton() && ZKScene_GamePlay::Singleton()->myCharacter);
    // Lets the computer play the hero, since nobody steers him during the wait below.
    ZKScene_GamePlay::Singleton()->myCharacter->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
    const auto stars = [this] {
        // There is no record for stage 3 until the server has accepted a victory, so 0 stands for
        // not yet won.
        const auto record = server.database.Find<StageRecord>(account.usn, 3);
        return record ? record->normal : 0;
    };
    for (int second = 0; second < 240 && stars() == 0; ++second)
        Run(1);
    EXPECT_EQ(stars(), 3);

    // Set before the return, because the lobby then opens the campaign again with the last team
    // instead of its main panel.
    DungeonManager::Singleton()->SetIsRetry(true);  // as his board offers
    ZKGameManager::Singleton()->ReturnToLobby(false);
    Run(1);
    ASSERT_TRUE(LobbyManager::Singleton());
    UILobbyCampaignMap& again = *LobbyManager::Singleton()->campaignPanel;
    EXPECT_TRUE(again.IsOpen());
    EXPECT_EQ(again.lastStage, 3);
    EXPECT_EQ(again.curChamps.team, (std::vector<uint32_t>{5, 2, 3})) << "chosen as before";
    Look("CampaignRetry");
    // Three steps back, as three led in: map, stage info and champion choice.
    for (int i = 0; i < 3; ++i)
        LobbyManager::Singleton()->OnClickBack();
    EXPECT_TRUE(LobbyManager::Singleton()->mainPanel->IsOpen());
}

/// Else this stage would count as passed for good, while the server lets him into no further one.
TEST_F(CampaignScreen, AStageWhoseVictoryIsRefusedCanBePlayedAgain) {
    // The fixture's Become() has already run with two stages won, so the dungeon data is dropped
    // again before the account starts from nothing.
    DungeonManager::Dispose();
    account.maxstg = 0;
    Become();
    Open();
    const std::string stage = MapPath + "WorldMap/Area1/101/NormalStageSlot", ready = MapPath + "StageInfo/ReadyButton";
    for (const std::string& part : {stage, ready, MapPath + "SelectChamp/StartButton"})
        Click(part);
    for (int i = 0; i < 400 && !ZKScene_GamePlay::OwnHero(); ++i)
        Run(0.05f);
    ASSERT_TRUE(ZKScene_GamePlay::OwnHero());
    Run(5);  // until there are enemies
    // Refuses from here on and not earlier, so that the start of the battle is accepted and just
    // its result is turned down.
    refusal = 400;
    ZKGameWorld::Singleton()->Mission()->ChangeStatus(ZKGameMissionBase::Status::Succeeded);
    Run(2);
    EXPECT_EQ(Said(), ZKLocalization::getString("ResultRefused"));
    refusal = 0;
    Run(1);
    ASSERT_TRUE(LobbyManager::Singleton());
    Greeted().OnClickModeSelectCampaign();
    Run(0.5f);
    Click(stage);
    Click(ready);
}

TEST_F(CampaignScreen, SweepsAndBuysEliteChances) {
    account.maxstg = 15;
    account.vip = 5;
    account.ruby = 100;
    // Covers the bosses 3, 6, 9, 12 and 15. All have three normal stars, but stage 3 alone has
    // elite ones, and it is the one swept below.
    for (int boss = 3; boss <= 15; boss += 3) {
        StageRecord record{.usn = account.usn, .stage = boss, .normal = 3, .elite = boss == 3 ? 3 : 0};
        server.database.Save(record);
    }
    Item tickets{.id = 90000, .usn = account.usn, .code = ItemInfo::Ticket, .count = 20};
    server.database.Save(tickets);
    Become();
    UILobbyCampaignMap& map = Open();
    map.OnChangeLevel(map.object->Find("Navigator/LevelButton/Elite"));
    Click(MapPath + "WorldMap/Area1/103/BossStageSlot");
    Click(MapPath + "StageInfo/Sweep/10/ButtonSweep10");
    EXPECT_TRUE(map.isSweepProgress);
    Run(10);
    Look("CampaignSweep");
    Click(MapPath + "SweepResult/OKButton");
    // The sweep has used up the elite chances, so the ready button answers with a message. Buying
    // brings back 3 and costs 20 rubies, 100 - 20 = 80.
    EXPECT_EQ(DungeonManager::Singleton()->getStage()->restCount, 0);
    Click(MapPath + "StageInfo/ReadyButton");
    EXPECT_EQ(Said(), ZKLocalization::getString("NoChances"));
    Click(MapPath + "StageInfo/StageInfo/ChancesLeft/BuyButton");
    MessageBox::Current()->OnClickButton3();
    Run(0.3f);
    EXPECT_EQ(DungeonManager::Singleton()->getStage()->restCount, 3);
    EXPECT_EQ(MyInfo::Singleton()->ruby, 80);
}
