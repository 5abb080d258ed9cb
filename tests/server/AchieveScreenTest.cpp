/*
 * Plays the achievement screen inside the lobby and compares its rows with the achievement data,
 * the rubies and the rewardCheck counter. The fixture prepares an account and hands it over with
 * Become(); Open() then goes through the lobby to the popup. Of() reaches the shared entry in
 * AchieveManager and Row() the visible slot pointing to it, so a click on a row and a look at the
 * data concern the same object. Run() lets time pass between a click and its effect.
 */
#include "LobbyGuest.h"
#include "account/AchieveManager.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/states/EventStates.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/days/UILobbyAchievePopup.h"
#include "lobby/days/UILobbyAchieveSlot.h"
#include "lobby/items/UILobbyInven.h"
#include "lobby/modes/UILobbyArena.h"
#include "match/DungeonManager.h"
#include "support/Pupil.h"
#include "ui/MessageBox.h"

using Step = AchieveData::STATE;

namespace {

struct AchieveScreen : LobbyGuest {
    AchieveScreen() {
        // Level 12 is past the goal of achievement 102 (level 10) and one short of the 13 that the
        // arena needs; both limits are used below.
        account.level = 12;
        // The ItemSplit cases count these three: 2 / 2, where the goal caps the number, and 3 / 5.
        account.extract = 3;
        Become();
    }
    UILobbyAchievePopup& Open() {
        Enter().RightMenuAchieve();
        Run(0.5f);
        return *LobbyManager::GetAchievePopup();
    }
    static AchieveData& Of(int id) { return *AchieveManager::Singleton()->GetAchieveData(id); }
    // Matches by address, so a row filled with a copy of the data isn't found. Gives nullptr when
    // no visible row shows the achievement; the tests dereference the result at once, so the popup
    // must be open and list it.
    static UILobbyAchieveSlot* Row(int id) {
        for (auto* row : LobbyManager::Singleton()->object->GetAllBelow<UILobbyAchieveSlot>())
            if (row->achieve == &Of(id) && row->object->Visible()) return row;
        return nullptr;
    }
};

}  // namespace

TEST_F(AchieveScreen, ARewardComesOnceTheServerHasAgreed) {
    Enter();
    EXPECT_TRUE(LobbyManager::Singleton()->IconAchieve->Visible()) << "a reward waits";
    Open();
    EXPECT_EQ(Of(101).state, Step::Complete);
    Look("Achieve");
    refusal = 500;
    Row(101)->OnClickReward();
    Run(0.2f);
    EXPECT_EQ(Of(101).state, Step::Complete);
    EXPECT_FALSE(LobbyManager::GetCommonRewardPopup()->IsOpen());
    MessageBox::Close();
    refusal = 0;
    const int rubies = MyInfo::Singleton()->ruby, waiting = AchieveState::Singleton()->rewardCheck;
    const engine::Vector2 claim = PixelOf(Row(101)->rewardBtn->object) + engine::Vector2{40, 0};  // beside the reward
    // Both taps fall on the same pixel, 0.1 s apart; 30 rubies and not 60 show that the reward is
    // paid once.
    for (int tap = 0; tap < 2; ++tap) {  // the second one doesn't close what the first has opened
        Pupil::Tap(claim);
        Run(0.1f);
    }
    EXPECT_EQ(MyInfo::Singleton()->ruby, rubies + 30);
    EXPECT_TRUE(LobbyManager::GetCommonRewardPopup()->IsOpen());
    EXPECT_EQ(Of(101).state, Step::Reward);
    EXPECT_EQ(Of(102).state, Step::Complete);  // level 10
    // 101 has been claimed, but 102 has become claimable in its place: waiting - 1 + 1.
    EXPECT_EQ(AchieveState::Singleton()->rewardCheck, waiting);
    Look("AchieveReward");
    LobbyManager::Singleton()->OnClickBack();
    Run(0.2f);
    Row(102)->OnClickReward();
    Run(0.3f);
    LobbyManager::Singleton()->OnClickBack();
    Run(0.2f);
    EXPECT_EQ(AchieveState::Singleton()->rewardCheck, waiting - 1);
    EXPECT_FALSE(Row(103)->rewardBtn->object->Visible()) << "nothing leads to the next level";
}

TEST_F(AchieveScreen, TheLobbyShowsWhatAnotherScreenHasCompleted) {
    LobbyManager& lobby = Enter();
    const int waiting = AchieveState::Singleton()->rewardCheck;
    EXPECT_EQ(Of(301).state, Step::Process);  // two champions with two stars
    lobby.LeftMenuChampClick();
    Run(0.3f);
    for (const uint32_t id : {1u, 2u})
        MyInfo::Singleton()->getChamp(id)->grade = 2;
    lobby.OnClickHome();
    EXPECT_EQ(AchieveState::Singleton()->rewardCheck, waiting + 1);
    AchieveManager::Singleton()->ReCheck(301);
    lobby.LeftMenuItemClick();
    Run(0.3f);
    for (const uint32_t id : {1u, 2u, 3u})  // with three stars
        MyInfo::Singleton()->getChamp(id)->grade = 3;
    // New grades don't move the counter by themselves. It has dropped back from waiting + 1 and
    // rises again once the inventory is closed.
    EXPECT_EQ(AchieveState::Singleton()->rewardCheck, waiting);
    LobbyManager::GetInvenPopup()->OnClickClose();
    Run(0.5f);
    EXPECT_EQ(AchieveState::Singleton()->rewardCheck, waiting + 1);
}

TEST_F(AchieveScreen, RowsCountWhatTheAccountHasDone) {
    Open();
    DungeonManager& dungeons = *DungeonManager::Singleton();
    // With a goal of 30 this reads 5 / 15: the first fifteen stages are left out on both sides, 20
    // - 15 and 30 - 15.
    dungeons.maxStage = 20;
    dungeons.getDungeon(1)->stageList[2].clear[1] = 1;
    for (uint32_t id = 1; id <= 4; ++id)
        MyInfo::Singleton()->getChamp(id)->grade = static_cast<int>(id) + 1;
    const struct {
        int type, sort, goal;
        const char* text;
        bool isReached;
    } cases[] = {
        {AchieveData::CampaignNormal, 2, 30, "5 / 15", false}, {AchieveData::CampaignElite, 7, 18, "18 / 18", true},
        {AchieveData::CampaignElite, 7, 19, "0 / 1", false},   {AchieveData::ChampionStar, 2, 3, "3 / 3", true},
        {AchieveData::ItemSplit, 1, 2, "2 / 2", true},         {AchieveData::ItemSplit, 1, 5, "3 / 5", false},
    };
    auto* row = LobbyManager::Singleton()->object->GetBelow<UILobbyAchieveSlot>();
    for (const auto& each : cases) {
        AchieveData achieve = Of(101);
        achieve.atype = each.type;
        achieve.sort = each.sort;
        achieve.goal = each.goal;
        // Achievement 101 is already complete for this account, so its copy is put back to
        // Process; otherwise a Complete below needn't come from Check().
        achieve.state = Step::Process;
        UILobbyAchieveSlot::Check(achieve);
        row->Init(&achieve);
        EXPECT_EQ(row->progressLabel->text, each.text) << each.type;
        EXPECT_EQ(achieve.state == Step::Complete, each.isReached) << each.type;
    }
    // The row was given the address of a copy that ends with its pass through the loop, so the
    // popup is set up anew before time runs on.
    LobbyManager::GetAchievePopup()->Init();
}

TEST_F(AchieveScreen, LeadsWhereAGoalIsReached) {
    UILobbyAchievePopup& popup = Open();
    popup.GoToCompleteAchieve(AchieveData::Arena);  // from level 13 on
    popup.GoToCompleteAchieve(AchieveData::CampaignElite);
    EXPECT_TRUE(popup.IsOpen()) << "he is told, and stays";
    MyInfo::Singleton()->user->level = 13;
    popup.GoToCompleteAchieve(AchieveData::Arena);
    Run(0.3f);
    EXPECT_FALSE(popup.IsOpen());
    EXPECT_TRUE(LobbyManager::GetAranePanle()->IsOpen());
}
