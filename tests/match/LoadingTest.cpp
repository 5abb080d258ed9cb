/*
 * Drives the loading screen through its stages: who is shown in which panel, what percentage
 * stands there, when panels come in and when the screen gives way to the match. Join fills a slot
 * of the room, Open loads the scene and finds the screen, and SetProgress puts a loading job of
 * the test's own in place of the real one. The event StartGame from the network is what ends the
 * screen. The last test stands apart, as it needs an app for each window size.
 */
#include "data/GameInfo.h"
#include "match/Loading.h"

#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "match/TrialMatch.h"
#include "net/NetworkManager.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKSlaveTurnClient.h"
#include "support/Press.h"
#include "ui/MessageBox.h"

using Mode = GameInfo::Mode;

namespace {

// The app is the first member, so it is there before the singleton behind game is asked for and
// before the constructor prepares the room.
struct LoadingTest : testing::Test {
    engine::App app{{.headless = true}};
    GameInfo& game = *GameInfo::Singleton();

    LoadingTest() {
        RegisterRooms();
        TrialMatch{}.PrepareAccount();
        game.mode = Mode::RankMatch;
        game.map = GameInfo::Arena;
        game.match = GameInfo::Three;
        // Three on each side make six slots; tests fill some of them and leave the others empty.
        game.room->userList.resize(6);
    }

    void Join(size_t slot, const char* name) {
        auto& user = game.room->userList[slot];
        user = std::make_shared<UserInfo>(static_cast<uint32_t>(slot + 1), name);
        // Counts from 1, as a hero of 0 means that nobody is chosen.
        user->hero = static_cast<uint32_t>(slot + 1);
    }
    // Loads the scene afresh, so a screen from an earlier call must not be used afterwards. Null
    // when no screen is found.
    Loading* Open() {
        engine::LoadScene("Loading");
        app.Run(2, 0.01f);
        return engine::FindFirst<Loading>();
    }
    /// As if the battlefield had come so far.
    static void SetProgress(Loading& screen, float progress) {
        // A job that loads nothing; its progress, from 0 to 1, stays where the test puts it.
        screen.async = std::make_shared<engine::SceneLoad>();
        screen.async->progress = progress;
    }
};

}  // namespace

TEST_F(LoadingTest, PercentagesStandWithTheirPlayers) {
    Join(0, "Blue1");
    Join(3, "Red1");
    Join(4, "Blue2");
    Join(5, "Red2");
    // The very object in slot 5, so the screen takes this panel for the player's own.
    MyInfo::Singleton()->user = game.room->userList[5];
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::StartGame);  // left by a campaign battle
    Loading* screen = Open();
    ASSERT_TRUE(screen);
    // Other players' figures come from their user records, the player's own from the job: 0.125 is
    // 12.5 percent and is cut to 12.
    game.room->userList[4]->loading = 42;
    SetProgress(*screen, 0.125f);
    app.Frame(0.01f);
    // Panels alternate between blue and red, and empty slots are closed up on each side: slot 3 is
    // the first red player and gets panel 1, slot 5 the second and gets panel 3.
    const std::pair<const char*, const char*> panels[] = {{"Blue1", "0%"}, {"Red1", "0%"}, {"Blue2", "42%"},
                                                          {"Red2", "12%"}, {"", ""},       {"", ""}};
    for (size_t i = 0; i < std::size(panels); ++i) {
        if (!*panels[i].first) continue;
        EXPECT_EQ(screen->UserName[i]->text, panels[i].first);
        EXPECT_EQ(screen->LoadingLabel[i]->text, panels[i].second) << panels[i].first;
    }
    EXPECT_EQ(screen->loading, 12);
    SetProgress(*screen, 1);
    app.Frame(0.01f);
    EXPECT_EQ(screen->LoadingLabel[3]->text, "100%");
    EXPECT_EQ(screen->loading, 12);  // the match itself tells of the last one

    // With the battlefield loaded, the event takes the screen away within one frame.
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::StartGame);
    app.Frame(0.01f);
    EXPECT_FALSE(engine::FindFirst<Loading>());
}

TEST_F(LoadingTest, ChampionsOfTheComputerAreThereAtOnce) {
    game.mode = Mode::PvE;
    game.enemy = {7, 8, 9};
    Join(0, "Me");
    const Loading* screen = Open();
    ASSERT_TRUE(screen);
    // The odd panels belong to the enemy side, which is complete from the start as nobody has to
    // load there.
    for (size_t panel : {1, 3, 5}) {
        EXPECT_EQ(screen->UserName[panel]->text, "AI");
        EXPECT_EQ(screen->LoadingLabel[panel]->text, "100%");
    }

    game.mode = Mode::NormalMatch;
    // The enemy's names begin at index 3, so "Foe" goes to panel 1 and "Ally" to panel 2, the
    // second of the player's own side.
    game.names = {"Me", "Ally", "", "Foe"};
    game.champs = {1, 2, 0};
    screen = Open();
    ASSERT_TRUE(screen);
    EXPECT_EQ(screen->UserName[2]->text, "Ally");
    EXPECT_EQ(screen->UserName[1]->text, "Foe");
    EXPECT_EQ(screen->LoadingLabel[1]->text, "");
}

TEST_F(LoadingTest, ThePlayersComeInWhileTheBattlefieldIsBuilt) {
    // Each pass fills two more slots of the same room and opens the screen again.
    for (const size_t players : {1, 2, 3}) {  // in a room for three on each side
        for (size_t slot = 0; slot < 2 * players; ++slot)
            Join(slot, "Somebody");
        const Loading* screen = Open();
        // Some 0.2 seconds in, the second and third pairs are still hidden. The second comes by
        // 0.4 and the third by 0.7, each only if it has players.
        app.Run(2, 0.1f);
        EXPECT_TRUE(screen->async) << "it begins at once";
        EXPECT_FALSE(screen->UserPanel[2]->Visible() || screen->UserPanel[4]->Visible());
        app.Run(2, 0.1f);
        EXPECT_EQ(screen->UserPanel[2]->Visible(), players > 1);
        EXPECT_FALSE(screen->UserPanel[4]->Visible());
        app.Run(3, 0.1f);
        EXPECT_EQ(screen->UserPanel[4]->Visible(), players == 3);
    }
}

TEST_F(LoadingTest, ShowsHowFarAReturningPlayerHasCaughtUp) {
    ZKFixedUpdator updator;
    ZKSlaveTurnClient client;
    // The turn already reached; the percentages below are this divided by the goal.
    updator.currentTurn = 30;
    ZKGlobalData::Singleton()->isRejoining = true;
    Loading* screen = Open();
    // -1 means that the goal is not known yet and shows 0%, while 0 means nothing to catch up. 30
    // of 240 is 12.5, cut to 12, and 30 of 20 is held at 100%.
    const std::pair<int, const char*> goals[] = {{-1, "0%"}, {0, "100%"}, {240, "12%"}, {60, "50%"}, {20, "100%"}};
    for (const auto& [goal, text] : goals) {
        client.restoreTurnMax = goal;
        SetProgress(*screen, 1);
        app.Frame(0.001f);
        EXPECT_EQ(screen->progressLabel->text, text) << goal;
    }
    EXPECT_TRUE(screen->ProgressObj->Visible());
    EXPECT_FALSE(screen->TipLabel->object->Visible());
}

/// Whose line breaks while he catches up reads it here, and the way out hangs on his answer.
TEST_F(LoadingTest, NoBoxGoesUnreadWithTheScreen) {
    Loading* screen = Open();
    ASSERT_TRUE(screen);
    SetProgress(*screen, 1);
    bool isRead = false;
    MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK, [&](int) { isRead = true; });
    // The match may start now, but an open box holds the screen back until it has been answered.
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::StartGame);
    app.Run(3, 0.01f);
    ASSERT_TRUE(PressPart(MessageBox::Current()->button2->object));
    EXPECT_TRUE(isRead);
    // The event is not sent again: the one that came while the box was open still counts.
    app.Run(2, 0.01f);
    EXPECT_FALSE(engine::FindFirst<Loading>());
}

TEST(LoadingScreen, EveryPlayerIsOnTheScreen) {
    for (const auto& [width, height] : {std::pair{1600, 720}, {1024, 768}}) {
        engine::App app({.headless = true, .width = width, .height = height});
        RegisterRooms();
        TrialMatch{}.Open();
        app.Frame(0);
        const engine::Object* top = engine::FindObject("LoadingRoot");
        ASSERT_TRUE(top);
        const auto* loading = top->Get<Loading>();
        // Half the width in the root's own units, so panels can be compared with it at either
        // window shape.
        const float side = top->Get<engine::Root>()->Width() / 2;
        app.Frame(0);
        ASSERT_EQ(loading->UserPanel.size(), 6u);
        for (const auto& panel : loading->UserPanel) {
            // Panels are placed within Players, which may be scaled to fit, so their outer edge
            // must be scaled too: a panel at 500 that is 200 wide ends at 600, or at 480 with a
            // scale of 0.8.
            const float scale = top->Find("Panel/Players")->LocalScale().x;
            const float end = std::abs(panel->LocalPosition().x) + panel->Get<engine::Widget>()->size.x / 2;
            EXPECT_LT(end * scale, side) << width << ": " << panel->name;
        }
    }
}
