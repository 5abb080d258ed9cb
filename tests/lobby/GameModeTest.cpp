/*
 * Plays the ways into a match, from the quick match panel to the screen of game modes, and checks
 * what level, energy, map and tutorial allow. A stand joins the lobby with a web server whose
 * waiting requests the tests can answer or fail. The choices are read back from the shared
 * GameInfo and the state of a search from the current message box. Events of the game server are
 * fed in through NetworkManager, so a whole search runs without a real opponent. Account changes
 * come before the screen is opened or pressed again.
 */
#include <cstdlib>

#include "account/MyInfo.h"
#include "account/states/ModeStates.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/TutorialStep.h"
#include "engine/draw/Renderer.h"
#include "engine/interface/Widgets.h"
#include "lobby/LobbyStand.h"
#include "lobby/modes/UILobbyGameMode.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "support/LayoutFaults.h"
#include "support/Pupil.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

namespace {

struct GameModeStand : LobbyStand {
    // The body runs after the members below are built, so the lobby has already been entered when
    // this time passes.
    GameModeStand() { Run(0.4f); }  // then the lobby takes touches
    // Declared before the lobby, so it is in place when Enter runs.
    WebServerStand server;
    GameInfo& game = *GameInfo::Singleton();
    LobbyManager& lobby = Enter();

    void Switch(const std::string& path) {
        EXPECT_TRUE(PressPart(lobby.object->Find(path))) << path;
        Run(0.1f);
    }
    // The part must exist, hidden or not, as the result of Find is used unchecked.
    bool Shows(const std::string& path) { return lobby.object->Find(path)->Visible(); }
    void Look(const std::string& name) {
        Run(0.3f);
        EXPECT_EQ(LayoutFaults(lobby.object), "") << name;
        // The layout is checked in any case; pictures are written only when this variable names a
        // folder.
        if (const char* folder = std::getenv("SHOTS"))
            engine::Shot(std::string(folder) + "/" + name + ".png", 1280, 720);
    }
};

}  // namespace

TEST(GameMode, QuickMatchFollowsLevelAndEnergy) {
    GameModeStand stand;
    MyInfo& me = *MyInfo::Singleton();
    me.user->level = 19;
    // A ranked mode left over from before must not survive at level 19: the panel falls back to
    // the normal match, and the switch can't change that.
    stand.game.mode = GameInfo::Mode::RankMatch;
    stand.lobby.OnClickQuickMatch();
    stand.Run(0.1f);
    stand.Switch("QuickMatch/Online");  // not yet his
    EXPECT_EQ(stand.game.mode, GameInfo::Mode::NormalMatch);

    me.user->level = 20;
    // Leaving and opening again makes the panel take in the new level.
    stand.lobby.OnClickHome();
    stand.lobby.OnClickQuickMatch();
    stand.Switch("QuickMatch/Online");
    EXPECT_EQ(stand.game.mode, GameInfo::Mode::RankMatch);
    stand.Look("QuickOnline");
    // A match takes 5 energy: with 4 the start ends in an offer, with 5 it goes on to the next
    // condition.
    me.energy = 4;
    stand.lobby.quickMatchPanel->OnClickStart();
    EXPECT_NE(MessageBox::Current()->buttonMode, MessageBox::MB_WAITING);  // the offer
    MessageBox::Close();
    me.energy = 5;
    // A reference, so the assignments below change the very checksum that the start compares with
    // the client's own.
    std::string& server = ResourceInfoManager::Singleton()->serverChecksum;
    server = "of other tables";
    stand.lobby.quickMatchPanel->OnClickStart();
    stand.Look("QuickOtherTables");
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("server_tables"));
    MessageBox::Close();
    server = ResourceInfoManager::Singleton()->checksum;
    // Level 20 is enough for this mode but not for a ranked rule, so the start has to put the rule
    // back to Normal.
    stand.game.rule = GameInfo::RankSolo;  // of a friend's room
    stand.lobby.quickMatchPanel->OnClickStart();
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_WAITING);
    EXPECT_EQ(stand.game.rule, GameInfo::Normal) << "ranked games begin at level 40";

    // Hands in an event as if the game server had sent it; with the wait inside Look, 0.6 seconds
    // pass before the next check.
    const auto happens = [&stand](NetworkManager::GS_Event event, const char* name) {
        NetworkManager::Singleton()->setEvent(event);
        stand.Run(0.3f);
        stand.Look(name);
    };
    stand.Look("QuickSearching");
    const engine::Object* panel = stand.lobby.quickMatchPanel->object;
    EXPECT_EQ(engine::GetAlpha(panel), 0) << "nothing of it beside chat and box";

    // The live queue and not a copy: its front is the oldest request still open, and loseLine
    // needs at least one there.
    const auto& commands = stand.server.web.requestList;
    const auto loseLine = [&] {
        commands.front()->retry = 100;  // the client's own tries are over
        commands.front()->state = -1;
        stand.Run(0.2f);
    };
    loseLine();
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("msg11"));
    MessageBox::Current()->OnClickButton2();
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_WAITING) << "it still searches";
    loseLine();
    // The match is found while the box about the lost line is still open, and the question has to
    // take its place.
    happens(NetworkManager::GS_Event::MatchingConfirm, "QuickFound");
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_YESNO_COUNT);
    MessageBox::Current()->OnClickButton2();
    stand.Run(0.1f);
    // After accepting, the back key must not lead out of the room.
    stand.lobby.OnClickBack();
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_ROOM) << "the others still answer";
    // Settles what is still open, or the requests failed above would stay in the queue during the
    // rest of the search.
    while (!commands.empty())
        stand.server.Answer(R"({"code":200})");
    stand.Look("QuickAccepted");
    happens(NetworkManager::GS_Event::ReMatching, "QuickAgain");  // somebody else doesn't want to
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_WAITING);

    // One single frame of 301 seconds, which takes the search past its limit without playing the
    // minutes out.
    stand.app.Frame(301);
    stand.Look("QuickNobody");
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("MatchingOver"));
    MessageBox::Current()->OnClickButton2();
    stand.Run(0.1f);
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_WAITING) << "another try";

    happens(NetworkManager::GS_Event::MatchingConfirm, "QuickFoundAgain");
    MessageBox::Current()->OnClickButton2();
    stand.Run(0.1f);
    // He has accepted, but no further event comes; after 36 seconds the client stops waiting by
    // itself.
    stand.app.Frame(36);
    stand.Run(0.1f);
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("MessageInfoTips4"))
        << "the server has said nothing";
    MessageBox::Close();
    stand.lobby.quickMatchPanel->OnClickStart();

    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::MatchingFail);
    stand.Run(0.3f);
    EXPECT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_OK);
    EXPECT_TRUE(stand.lobby.quickMatchPanel->IsOpen()) << "for another try";
    // The panel was made transparent for the search, so a failed one has to bring it back to full
    // view.
    EXPECT_EQ(engine::GetAlpha(panel), 1);
}

TEST(GameMode, QuickMatchesAreRankedInTheArenaOnly) {
    GameModeStand stand;
    // High enough for ranked games, so that the map alone decides.
    MyInfo::Singleton()->user->level = 40;
    stand.game.mode = GameInfo::Mode::RankMatch;
    for (const auto& [map, rule] :
         {std::pair{GameInfo::Arena, GameInfo::RankSolo}, {GameInfo::Bridge, GameInfo::Normal}}) {
        stand.game.map = map;
        // Set again in each round, because a start on the bridge turns it into Normal.
        stand.game.rule = GameInfo::RankSolo;  // chosen for the arena, among the other ways
        stand.lobby.OnClickQuickMatch();
        stand.Look("QuickRanked" + std::to_string(map));
        stand.lobby.quickMatchPanel->OnClickStart();
        EXPECT_EQ(stand.game.rule, rule);
        MessageBox::OnClickBack();
        stand.Run(0.3f);
        stand.lobby.OnClickHome();
    }
}

TEST(GameMode, QuickMatchPromisesWhatTheNextOneBrings) {
    GameModeStand stand;
    QuickMatchState::Singleton()->gifts = {0, 1};
    // The order matters: the checks after the loop need the rewards that only the second pass
    // shows.
    for (const int learned : {TutorialStep::RubyBook, TutorialStep::Practice}) {
        MyInfo::Singleton()->tutorial = learned;
        stand.lobby.OnClickHome();
        stand.lobby.OnClickQuickMatch();
        stand.Look("QuickFirst" + std::to_string(learned));
        EXPECT_EQ(stand.Shows("QuickMatch/Rewards"), learned == TutorialStep::Practice) << "a lesson isn't reported";
    }
    // Of the gifts 0 and 1 set above, the first counts as received and the second doesn't.
    EXPECT_TRUE(stand.Shows("QuickMatch/Rewards/Item0/Checked"));
    EXPECT_FALSE(stand.Shows("QuickMatch/Rewards/Item1/Checked"));
}

TEST(GameMode, OffersWhatRuleAndLevelAllow) {
    GameModeStand stand;
    MyInfo::Singleton()->user->level = 9;
    stand.lobby.OnClickQuickMatch();
    stand.Run(0.3f);
    // A tap at the button's place on the screen, where Switch presses the part itself.
    Pupil::Tap(Pupil::PixelOf(stand.lobby.object->Find("QuickMatch/More")));
    EXPECT_TRUE(stand.Shows("GameMode"));
    stand.Switch("GameMode/DivineBridge/AI/Hard");
    // At level 9 the press on Hard changes nothing; the same press at level 10 opens the match
    // button and the room.
    EXPECT_EQ(stand.game.rule, GameInfo::Novice);
    EXPECT_FALSE(stand.Shows("GameMode/PVEMatchButton"));
    EXPECT_TRUE(stand.Shows("GameMode/CreateRoomButton/Closed"));
    stand.Switch("GameMode/CreateRoomButton");
    EXPECT_FALSE(stand.game.isCustom);
    stand.Look("ModeEasy");
    MyInfo::Singleton()->user->level = 10;
    stand.Switch("GameMode/DivineBridge/AI/Hard");
    EXPECT_TRUE(stand.Shows("GameMode/PVEMatchButton"));
    EXPECT_FALSE(stand.Shows("GameMode/CreateRoomButton/Closed"));
    stand.Switch("GameMode/Mode1vs1");
    EXPECT_EQ(stand.game.match, GameInfo::One);
    stand.Look("ModeHard");

    stand.game.mode = GameInfo::Mode::RankMatch;
    // Opened once more so that the screen takes in the ranked mode.
    stand.lobby.object->Find("GameMode")->Get<UILobbyGameMode>()->Open();
    stand.Switch("GameMode/Mode3vs3");
    // The ways are bits that can be combined here. Pressing 1vs1 again removes its bit, but the
    // last bit can't be removed, so a search has at least one way to look for.
    EXPECT_EQ(stand.game.match, GameInfo::One | GameInfo::Three);
    stand.Switch("GameMode/Mode1vs1");
    stand.Switch("GameMode/Mode3vs3");  // the last one stays
    EXPECT_EQ(stand.game.match, GameInfo::Three);
    EXPECT_FALSE(stand.Shows("GameMode/SingleMatchButton"));
    stand.Look("ModeOnline");
}
