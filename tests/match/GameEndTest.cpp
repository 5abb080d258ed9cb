/*
 * Follows the end of a match from its cause to the final screen: a fallen citadel, a surrender, a
 * player who leaves, or a lesson. Each cause leads to the result coroutine, which fills the shared
 * result at once and then, over several frames, shows the broken citadel. In the first test it
 * also waits for the web server's answer before it leaves the match. The game state lets one end
 * through, so a test that wants a second one has to set it back to playing.
 */
#include <gtest/gtest.h>

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/system/Settings.h"
#include "match/Battlefield.h"
#include "match/ZKCoroutineManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/WSRequest.h"
#include "net/WebServerRequest.h"
#include "net/game/Packets.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKSlaveTurnClient.h"
#include "tutorial/TutorialManager.h"

using Event = ZKGameWorldEvent;
using Kind = Event::ResultSubType;
using Result = GameInfo::Result;

namespace {

/// A match that is being played, with both citadels.
struct GameEndTest : testing::Test {
    // The members below reach into the battlefield and its mission, so it is built before them.
    Battlefield field{std::make_unique<ZKGameMissionBase>()};
    TestWorld& fixture = field.fixture;
    ZKGameMissionBase& mission = *fixture.world.Mission();
    ZKUnitEntity* player = fixture.Player();
    // This is a reference to the shared result, so the checks see changes without fetching it
    // again.
    const Result& result = GameInfo::Singleton()->result;
    WebServerRequest& web = *NetworkManager::Singleton()->webServer;

    // Both citadels are needed, as either may be shown broken. The state has to be playing, or the
    // end of the match would be ignored.
    GameEndTest() {
        for (GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
            mission.CreateCitadel(force, Team(force).citadel);
        ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GamePlaying;
    }
    ZKGamePlay_TeamInfo& Team(GameInfo::Team force) const { return *fixture.world.GetTeamInfoByForce(force); }
    // The coroutine runs up to its first wait within this call, so the result can be read right
    // after it. The handle lets a test stop the rest.
    static engine::TaskHandle End(GameInfo::Team winner, Kind kind) {
        return ZKCoroutineManager::PlayCoroutine(Event::OnGameCompletedResult(winner, kind));
    }
    // Frames are a tenth of a second long, so Frames(0.2f) runs two.
    void Frames(float seconds) { fixture.app.Run(static_cast<int>(seconds * 10), 0.1f); }
    /// Its broken model is shown.
    bool IsBroken(GameInfo::Team force) const {
        // One of the two models has to be visible and the other hidden, whichever state the
        // citadel is in.
        const engine::Object* citadel = Team(force).citadel->object;
        const bool broken = citadel->Find("Model_Dead")->Visible();
        EXPECT_NE(citadel->Find("AnimationModel")->Visible(), broken);
        return broken;
    }
};

}  // namespace

TEST_F(GameEndTest, ACitadelsFallIsReportedAndThenShown) {
    ZKComponent_Achievement& record = *player->Achievement();
    record.KillCount = 3;
    record.DeathCount = 1;
    record.AssistCount = 4;
    record.KillCountMinion = 20;
    record.KillCountMonster = 5;
    record.KillCountUpo = 2;
    record.GoldCount = 1234;
    // The game time is cut to whole seconds and not rounded, so 61 is reported.
    mission.time_ElapsedStartMission = 61.9f;
    MyInfo::Singleton()->exp = 7;
    MyInfo::Singleton()->nexp = 50;
    MyInfo::Singleton()->user->level = 9;
    GameInfo::Singleton()->result.rewardGold = 99;  // of the game before
    // This entry marks a running game room. It has to stay until the server has answered.
    engine::Settings::SetInt(ZKGlobalData::PREFKEY_GAMEROOM, 1);

    // Minions and monsters are reported as one number, 20 + 5 = 25. Experience and level are
    // copied from the account, and the gold left from the last game is set to 0.
    Event::Die(Team(GameInfo::Red).citadel, player);
    // All that within the step in which it fell.
    EXPECT_EQ(ZKGlobalData::Singleton()->gameState, ZKGlobalData::GameState::GameEnd);
    EXPECT_FALSE(fixture.world.isGamePlayStarted);
    EXPECT_EQ(web.isResponse(), WebServerRequest::game_finish);
    EXPECT_EQ(result.victory, Result::Win);
    EXPECT_EQ(result.resultType, "0");
    EXPECT_EQ((std::array{result.killCount, result.deathCount, result.assistCount, result.mkillCount,
                          result.killCountUpo, result.goldCount, result.gameTime}),
              (std::array{3, 1, 4, 25, 2, 1234, 61}));
    EXPECT_EQ((std::array{result.currentExp, result.currentNExp, result.currentLevel, result.rewardGold}),
              (std::array{7, 50, 9, 0}));

    // Whatever ends the game again comes too late.
    End(GameInfo::Red, Kind::Surrender);
    Event::Die(Team(GameInfo::Blue).citadel, nullptr);
    EXPECT_EQ(result.victory, Result::Win);
    EXPECT_EQ(result.resultType, "0");

    // The result is known at once, but the model changes a little later, and it does so without
    // waiting for the server.
    EXPECT_FALSE(IsBroken(GameInfo::Red));
    Frames(1);  // the fire still burns
    EXPECT_TRUE(IsBroken(GameInfo::Red)) << "the server may be slow";
    EXPECT_FALSE(IsBroken(GameInfo::Blue));
    // After ten seconds without an answer the room entry is still there and the program still
    // runs.
    Frames(9);
    EXPECT_TRUE(engine::Settings::Has(ZKGlobalData::PREFKEY_GAMEROOM));
    EXPECT_FALSE(fixture.app.Quitting()) << "there is no result without its word";
    // The answer is put into the waiting request by hand, and ReceivePacket then completes it. The
    // coroutine needs a frame or two to notice.
    web.requestList.front()->response = engine::Json::Object({{"code", 500}});  // a refusal is an answer too
    web.ReceivePacket();
    Frames(0.2f);
    EXPECT_FALSE(engine::Settings::Has(ZKGlobalData::PREFKEY_GAMEROOM));
    EXPECT_TRUE(fixture.app.Quitting()) << "without a lobby the program ends here";
}

TEST_F(GameEndTest, SurrenderAndLeavingEndOnlineMatches) {
    GameInfo* game = GameInfo::Singleton();
    game->mode = GameInfo::Mode::RankMatch;
    game->room->state = RoomInfo::GamePlay;
    // Blue is the player's side, so a win for Blue is a victory. The type tells the cause: 0 for a
    // citadel, 1 for surrender, 2 for a player who left.
    engine::TaskHandle end = End(GameInfo::Blue, Kind::Disconnect);
    EXPECT_EQ(game->room->state, RoomInfo::GamePlayResult);
    EXPECT_EQ(result.victory, Result::Win);
    EXPECT_EQ(result.resultType, "2");
    // The rest of the first end is stopped, so that it does not run beside the second and break
    // the wrong citadel.
    end.Stop();

    // Without this the second end would be ignored like any that comes too late.
    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GamePlaying;
    End(GameInfo::Red, Kind::Surrender);
    EXPECT_EQ(result.victory, Result::Lose);
    EXPECT_EQ(result.resultType, "1");
    // Reports may be waiting from both ends, so they are answered until none is left.
    while (web.isResponse() > 0)
        web.ReceivePacket();
    Frames(3);
    EXPECT_TRUE(IsBroken(GameInfo::Blue)) << "the loser sees its own";
    EXPECT_FALSE(IsBroken(GameInfo::Red));
}

TEST_F(GameEndTest, TheServerTellsWhoGivesUpOrHasLeft) {
    GameInfo* game = GameInfo::Singleton();
    GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    const ZKSlaveTurnClient client;
    // User 2 is the one who leaves; user 1 stays.
    const auto leave = MakePacket(MsgSC_GamePlayerLeaveNotify{.m_stUserData = {.usn = 2}});
    for (const uint32_t usn : {1, 2}) {
        game->room->userList.push_back(std::make_shared<UserInfo>(usn, "Player"));
        game->room->userList.back()->state = UserInfo::GamePlay;
    }
    // PvE comes first because it must leave the result untouched and the match running. The same
    // message then ends the ranked match.
    for (const GameInfo::Mode mode : {GameInfo::Mode::PvE, GameInfo::Mode::RankMatch}) {
        game->mode = mode;
        game->room->state = RoomInfo::GamePlay;
        server.Dispatch(leave);
        EXPECT_EQ(result.resultType, mode == GameInfo::Mode::PvE ? "" : "2");  // there nobody was Red
    }
    EXPECT_EQ(result.victory, Result::Win);

    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GamePlaying;
    // A vote that fails changes nothing, so the type is still the 2 from before. One that passes
    // with m_bRed false is Blue giving up, which the player loses.
    server.Dispatch(MakePacket(MsgSC_GiveUpVoteAns{.m_bGiveUp = false, .m_bRed = false}));
    EXPECT_EQ(result.resultType, "2");
    server.Dispatch(MakePacket(MsgSC_GiveUpVoteAns{.m_bGiveUp = true, .m_bRed = false}));
    EXPECT_EQ(result.resultType, "1");
    EXPECT_EQ(result.victory, Result::Lose);
}

TEST_F(GameEndTest, ALessonIsAlwaysWonAndReportsNothing) {
    TutorialManager::isPlayTutorial() = true;
    // The player's own citadel falls, yet it is the enemy's that is shown broken. No request is
    // sent, and the program does not quit after three seconds.
    Event::Die(Team(GameInfo::Blue).citadel, nullptr);
    Frames(3);
    EXPECT_EQ(web.isResponse(), WebServerRequest::none);
    EXPECT_EQ(ZKGlobalData::Singleton()->gameState, ZKGlobalData::GameState::GameEnd);
    EXPECT_TRUE(IsBroken(GameInfo::Red));
    EXPECT_FALSE(fixture.app.Quitting());
}
