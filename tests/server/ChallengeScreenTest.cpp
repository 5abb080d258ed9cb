/*
 * Clicks through the challenge screen by object path, with a server running inside the test. The
 * fixture stores the player's champions, then each test opens the screen from the lobby and drives
 * it through choice of area, team, difficulty and start. Outcomes are read from the message box,
 * from the player's own numbers and from the team that the settings keep as five comma-separated
 * champion numbers, where 0 is an empty place.
 */
#include "LobbyGuest.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/system/Settings.h"
#include "lobby/modes/UILobbyChallengeMode.h"
#include "match/DungeonManager.h"
#include "match/ZKGameManager.h"
#include "match/ZKScene_GamePlay.h"
#include "ui/MessageBox.h"

namespace {

struct ChallengeScreen : LobbyGuest {
    ChallengeScreen() {
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        account.level = 25;
        for (uint32_t id = 2; id <= 8; ++id) {
            Champion champion{.usn = account.usn, .id = id, .grade = 3, .level = 25};
            server.database.Save(champion);
        }
        Become();
        MyInfo::Singleton()->user->usn = account.usn;
    }
    UILobbyChallengeMode& Open() {
        LobbyManager& lobby = Enter();
        lobby.OnClickModeSelectChallenge();
        Run(0.5f);
        return *lobby.challengePanel;
    }
    // The key ends in the player's number, so two players on one device don't share a team.
    std::string Kept() const { return engine::Settings::Text("chmodeteam" + guest.usn); }
    // Reading also closes the box, so a second call sees the next box or gets an empty text.
    static std::string Said() {
        const MessageBox* box = MessageBox::Current();
        const std::string text = box ? box->descLabel->text : "";
        MessageBox::Close();
        return text;
    }
    static std::string Text(const char* key) { return ZKLocalization::getString(key); }
};

}  // namespace

TEST_F(ChallengeScreen, LeadsFromTheLobbyIntoAChallengeAndBack) {
    UILobbyChallengeMode& screen = Open();
    screen.OpenSelectMode(3, 0);  // whatever day it is
    Run(0.1f);
    Look("Challenge");
    Click("Challenge/SelectMode/Area1/Enter");
    EXPECT_EQ(DungeonManager::Singleton()->Stage(), 2);  // level 25
    EXPECT_EQ(Kept(), "1,2,3,4,5");
    Look("ChallengeLevel");
    const int energy = MyInfo::Singleton()->energy;
    Click("Challenge/SelectLevelPopup/StartButton");
    EXPECT_EQ(MyInfo::Singleton()->energy, energy - 5);
    // Waits at most 200 * 0.05 = 10 seconds. The scene can be there before its character, so both
    // are asked for; the checks below tell if time ran out.
    for (int i = 0; i < 200 && !(ZKScene_GamePlay::Singleton() && ZKScene_GamePlay::Singleton()->myCharacter); ++i)
        Run(0.05f);
    ASSERT_TRUE(ZKScene_GamePlay::Singleton());
    EXPECT_TRUE(ZKScene_GamePlay::Singleton()->myCharacter);
    Run(5);

    ZKGameManager::Singleton()->ReturnToLobby(false);
    Run(1);
    ASSERT_TRUE(LobbyManager::Singleton());
    // The lobby is asked for again, because `screen` belongs to the one from before the match.
    EXPECT_TRUE(LobbyManager::Singleton()->challengePanel->IsOpen());
}

TEST_F(ChallengeScreen, TheTeamIsKeptAndItsFirstPlaceIsFilled) {
    engine::Settings::SetText("chmodeteam" + guest.usn, "1,7,7,x");  // no five numbers
    UILobbyChallengeMode& screen = Open();
    screen.OpenSelectMode(2, 0);
    Click("Challenge/SelectMode/Area1/Enter");
    EXPECT_EQ(Said(), Text("ChallengeMode12"));
    Click("Challenge/SelectMode/Area2/Enter");
    // The unreadable team is replaced as a whole, not mended place by place.
    EXPECT_EQ(Kept(), "1,2,3,4,5");
    Click("Challenge/SelectLevelPopup/TeamInfo/Change");
    const std::string picker = "Challenge/SelectChamp/", cards = picker + "ChampList/ScrollView/Table/";
    Click(cards + "7");
    EXPECT_EQ(screen.SelectedChampCount(), 5) << "full";
    Look("ChallengeTeam");
    // Starting from 1,2,3,4,5, this tap takes out champion 1 and the next one empties the place at
    // index 3, leaving 0,2,3,0,5. Saving is refused while the first place is empty; champion 8
    // then lands in the first gap.
    Click(cards + "1");
    Click(picker + "TeamInfo/Champ3");
    Click(picker + "Save");
    EXPECT_EQ(Said(), Text("PlzSelHero"));
    Click(cards + "8");
    Click(picker + "Save");
    EXPECT_EQ(Kept(), "8,2,3,0,5");

    engine::Settings::SetText("chmodeteam" + guest.usn, "8,9,3,3,6");  // one isn't his, one stands there twice
    screen.UpdateTeamInfo();
    // A bad place becomes 0 where it stands and the others don't move up; of the two 3s the first
    // stays.
    EXPECT_EQ(screen.curChamps.Write(), "8,0,3,0,6");
}

TEST_F(ChallengeScreen, RefusalsAreSaidAndTheBackKeyLeadsOut) {
    UILobbyChallengeMode& screen = Open();
    LobbyManager& lobby = *LobbyManager::Singleton();
    MyInfo& me = *MyInfo::Singleton();
    screen.OpenSelectMode(3, 0);
    me.crytalCaveCount = 0;
    screen.Refresh();
    Run(0.1f);
    Look("ChallengeNoTries");
    Click("Challenge/SelectMode/Area2/Enter");
    EXPECT_EQ(Said(), engine::Format(Text("ChallengeMode13"), 5));
    // Having no tries left doesn't bar the way to the difficulties; a choice that is too hard is
    // refused at the start button.
    Click("Challenge/SelectMode/Area1/Enter");
    Click("Challenge/SelectLevelPopup/Difficulty/Table/Difficulty6");
    Look("ChallengeTooHard");
    Click("Challenge/SelectLevelPopup/StartButton");
    EXPECT_EQ(Said(), Text("ChallengeMode15"));
    // Back to an allowed difficulty, or its refusal would come in place of the one about energy.
    Click("Challenge/SelectLevelPopup/Difficulty/Table/Difficulty1");
    me.energy = 2;
    Click("Challenge/SelectLevelPopup/StartButton");
    EXPECT_TRUE(MessageBox::Current()) << "more energy is offered";
    MessageBox::Close();
    me.energy = 10;
    refusal = 500;
    Click("Challenge/SelectLevelPopup/StartButton");
    // A locked box would pass the first half alone, so the lock is checked too.
    EXPECT_TRUE(MessageBox::Current() && !MessageBox::IsLock());
    MessageBox::Close();
    refusal = 0;

    Click("Challenge/SelectLevelPopup/TeamInfo/Change");
    // From the top layer down. The check before each step back also shows that the step before it
    // closed no more than one layer.
    for (const auto& layer : {screen.champSelectPanel, screen.levelSelectPanel}) {
        EXPECT_TRUE(layer->Visible());
        lobby.OnClickBack();
        Run(0.3f);
        EXPECT_FALSE(layer->Visible());
    }
    EXPECT_TRUE(screen.dungeonSelectPanel->Visible());
    lobby.OnClickBack();
    EXPECT_TRUE(lobby.mainPanel->IsOpen());
}
