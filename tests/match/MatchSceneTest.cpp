/*
 * Takes whole matches from the loading screen into the battlefield and out again, alone and
 * online. The fixture opens a trial match, and Scene runs frames until the match is set up, so a
 * test makes its changes to GameInfo, the room or the global flags before calling it. Play then
 * lets time pass, and the results are read from the scene, the fixed clock and the message box. On
 * the way to the lobby the chosen champions are cleared, which several tests use as the sign that
 * the player was led there.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/EnumNames.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/draw/Shot.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "match/Loading.h"
#include "match/TrialMatch.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKGameWorld.h"
#include "support/Archive.h"
#include "support/Press.h"
#include "ui/MessageBox.h"

using Mode = GameInfo::Mode;
using GameState = ZKGlobalData::GameState;

namespace {

constexpr int LongestLoad = 1000;  // frames

struct MatchSceneTest : testing::Test {
    engine::App app{{.headless = true}};
    GameInfo& game = *GameInfo::Singleton();

    MatchSceneTest() {
        RegisterRooms();
        // One against one: the first three places are the player's side and the others the
        // enemy's, so enemy[0] is 2.
        TrialMatch{.champions = {1, 0, 0, 2, 0, 0}}.Open();
        game.match = GameInfo::One;
    }

    /// Runs frames until the match is set up; null when it never is.
    ZKScene_GamePlay* Scene() {
        // The updator is the sign that the match stands; the scene alone could be there earlier.
        for (int frame = 0; frame < LongestLoad && !ZKFixedUpdator::Singleton(); ++frame)
            app.Frame(0.05f);
        return ZKFixedUpdator::Singleton() ? ZKScene_GamePlay::Singleton() : nullptr;
    }
    // Changes the trial into a ranked match with the player in slot 0 of the room. This has to
    // happen before Scene(), whose frames build the match from it.
    ZKScene_GamePlay* OnlineScene() {
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        game.mode = Mode::RankMatch;
        game.room->gameid = 77;
        game.room->userList.resize(6);
        game.room->userList[0] = MyInfo::Singleton()->user;
        return Scene();
    }
    void Play(float seconds) {
        for (float time = 0; time < seconds; time += 0.05f)
            app.Frame(0.05f);
    }
    /// Buys the first upgrade; answers what that has cost until now.
    static int Buy(ZKScene_GamePlay& scene) {
        ZKComponent_Inventory* wallet = scene.myCharacter->Inventory();
        wallet->AddMoney(5000);
        // Read after the gift of 5000, so the answer is the price alone, and 0 if nothing was
        // bought at once.
        const int before = wallet->Money();
        scene.UpgradeFeature(scene.myCharacter, 0, 0);
        return before - wallet->Money();
    }
};

}  // namespace

TEST_F(MatchSceneTest, AloneTheMatchRunsAtOnceAndStandsStillWhenPaused) {
    ZKGameManager::Singleton()->InitializeRandomNumber(5);
    ZKScene_GamePlay* scene = Scene();
    ASSERT_TRUE(scene);
    EXPECT_EQ(ZKGlobalData::Singleton()->gameState, GameState::GamePlaying);
    EXPECT_FALSE(scene->SlaveTurnClient());
    EXPECT_TRUE(scene->myCharacter);
    // The match is set up but the loading screen still covers it; both change within the next
    // second.
    EXPECT_FALSE(ZKScene_GamePlay::LoadingIsComplete());
    Play(1);
    EXPECT_TRUE(ZKScene_GamePlay::LoadingIsComplete());
    EXPECT_FALSE(engine::FindFirst<Loading>());
    EXPECT_GT(Buy(*scene), 0);

    scene->SetPause();
    Play(0.5f);
    // Noted half a second after the order, so that a turn under way can run out. From then on the
    // clock must not move at all.
    const float paused = ZKFixedUpdator::currentTime();
    Play(1);
    EXPECT_EQ(ZKFixedUpdator::currentTime(), paused);
    scene->SetResume();
    Play(1);
    EXPECT_GT(ZKFixedUpdator::currentTime(), paused + 0.5f);

    // Everything of the match hangs on this object: one frame later scene, world and updator are
    // gone, so another match can begin.
    scene->object->Destroy();
    app.Frame(0.05f);
    EXPECT_FALSE(ZKScene_GamePlay::Singleton() || ZKGameWorld::Singleton() || ZKFixedUpdator::Singleton());
}

TEST_F(MatchSceneTest, OnlineItWaitsForTurnsAndDrawsTheRoomsNumbers) {
    ZKScene_GamePlay* scene = OnlineScene();
    ASSERT_TRUE(scene && scene->SlaveTurnClient());
    Play(1);
    // No turn has been confirmed yet, so a second of frames moves the match by nothing.
    EXPECT_EQ(ZKFixedUpdator::currentTime(), 0);
    // The room's number 77 is the seed, so players of one room draw alike. Comparing with a fresh
    // generator also shows that nothing was drawn before.
    EXPECT_EQ(ZKGameManager::Singleton()->RandomInt(0, 1000000), ZKRandomGenerator(77).Next(0, 1000000));
    EXPECT_EQ(scene->GetMissionObject()->type, Mode::RankMatch);

    // Confirms turns 0 to 4; the match plays up to 4 and waits there, in spite of the pause
    // ordered below.
    for (int turn = 0; turn < 5; ++turn)
        scene->SlaveTurnClient()->ConfirmTurn(turn);
    scene->SetPause();  // nobody pauses for the others
    Play(2);
    EXPECT_EQ(scene->FixedUpdator()->CurrentTurn(), 4);
    EXPECT_EQ(Buy(*scene), 0);  // not before it comes back in a turn
}

TEST_F(MatchSceneTest, WhoeverReturnsFindsTheRoomPlaying) {
    // Set before the match is built, which then marks both the room and the player as playing.
    ZKGlobalData::Singleton()->isRejoining = true;
    ASSERT_TRUE(OnlineScene());
    EXPECT_EQ(game.room->state, RoomInfo::GamePlay);
    EXPECT_EQ(MyInfo::Singleton()->user->state, UserInfo::GamePlay);
}

TEST_F(MatchSceneTest, HearsTheServers) {
    ASSERT_TRUE(Scene());
    NetworkManager* network = NetworkManager::Singleton();
    const auto answer = network->webServer->DungeonFinish();
    app.Frame(0.05f);
    EXPECT_TRUE(answer->Done());

    // Who has seen the end waits for its result, also when the last turns were under way as his line broke.
    GameState& state = ZKGlobalData::Singleton()->gameState;
    // state is a reference to the global value, so the tests below change the game itself and need
    // this copy to go back.
    const GameState playing = state;
    // Breaks the line and answers whether the player is told of it by a box.
    const auto loseLine = [&] {
        network->setEvent(NetworkManager::GS_Event::Disconnect);
        Play(0.1f);
        return MessageBox::Current() != nullptr;
    };
    state = GameState::GameEnd;
    EXPECT_FALSE(loseLine());
    state = playing;
    ASSERT_TRUE(loseLine());
    // The match ends while the box is open: closing it must not lead away, so the enemy is still
    // there.
    state = GameState::GameEnd;
    MessageBox::Close();
    EXPECT_EQ(game.enemy[0], 2u);

    state = playing;
    ASSERT_TRUE(loseLine());
    MessageBox::Close();
    EXPECT_EQ(game.enemy[0], 0u);  // on the way to the lobby
}

TEST_F(MatchSceneTest, WhatCannotBePlayedLeadsBack) {
    // Runs until a box or the end of the app shows that the match was refused; in neither case may
    // a world have been made.
    const auto tryToPlay = [&] {
        for (int frame = 0; frame < LongestLoad && !MessageBox::Current() && !app.Quitting(); ++frame)
            app.Frame(0.05f);
        EXPECT_FALSE(ZKGameWorld::Singleton());
    };
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    const std::function<void()> faults[] = {
        [&] { game.mission = 1; }, [&] { game.map = static_cast<GameInfo::Map>(7); }, [&] { game.mode = Mode::None; }};
    for (const auto& breakGame : faults) {
        // Opened anew for each fault, as the way back has cleared the game; the fault goes in
        // before the frames that would load it.
        TrialMatch{}.Open();
        breakGame();
        tryToPlay();
        ASSERT_TRUE(MessageBox::Close());
        EXPECT_EQ(game.champs[0], 0u);
        EXPECT_FALSE(app.Quitting());
    }
    TrialMatch{}.Open();
    // Without the intro there is no lobby to return to, so the same fault ends the app with an
    // exit code of 1.
    ZKGlobalData::Singleton()->isStartedFromIntro = false;
    game.mission = 1;
    tryToPlay();
    EXPECT_EQ(app.ExitCode(), 1);  // without a lobby
}

TEST_F(MatchSceneTest, WhoHasDamagedFilesReadsItInEveryMode) {
    const auto damaged =
        std::make_shared<const std::string>(Pack({{"Base/Character/Player/Prefabs/Agni.xml", "<Cut"}}));
    // The bundle's file takes the place of the shipped one, so the champion chosen below cannot be
    // read.
    ASSERT_TRUE(engine::Resources::AddBundle("Damaged", damaged));
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    for (const Mode mode : {Mode::Arena, Mode::Campaign, Mode::Challenge}) {
        TrialMatch{}.PrepareAccount();
        game.mode = mode;
        game.champs = {2, 0, 0, 0, 0};
        const std::string scene(NameOf(mode));
        // These modes have scenes of their own, named like the mode, and are entered without the
        // loading screen.
        engine::LoadScene(scene);
        for (int frame = 0; frame < LongestLoad && !MessageBox::Current(); ++frame)
            app.Frame(0.05f);
        ASSERT_TRUE(MessageBox::Current()) << scene;
        EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("damagedGame"));
        // The box must still be there after 30 frames, since its button is pressed next.
        app.Run(30, 0.05f);
        // Pictures are written only when SHOTS names a folder for them.
        if (const char* pictures = std::getenv("SHOTS"))
            engine::Shot(std::string(pictures) + "/Damaged" + scene + ".png", 1280, 720);
        EXPECT_TRUE(PressPart(MessageBox::Current()->button2->object)) << scene;
        EXPECT_EQ(game.champs[0], 0u) << "on the way to the lobby";
    }
}

TEST(MatchScene, OnlyMatchesAloneThatNobodyWatchesAllBeginWithTheSameNumber) {
    // A fixed time, so the last check does not depend on when the test is run.
    engine::Clock::SetNow(639'021'342'120'000'007);
    GameTerms::Current()->room = std::make_unique<RoomInfo>();
    GameTerms::Current()->room->gameid = 77;
    // Online the room's number goes first. Otherwise the second argument decides between the fixed
    // 0 and a number that differs from it.
    EXPECT_EQ(ZKScene_GamePlay::FirstNumber(true, false), 77) << "else the computer's lanes would be known beforehand";
    EXPECT_EQ(ZKScene_GamePlay::FirstNumber(false, true), 0);
    EXPECT_NE(ZKScene_GamePlay::FirstNumber(false, false), 0);
}
