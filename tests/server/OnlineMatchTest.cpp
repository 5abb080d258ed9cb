/*
 * Plays whole matches with the game's own client against the running server and compares what the
 * sides have computed and been paid. A test body runs in two kinds of process: the test itself
 * starts players with Start, and a player's process runs the same body again, where IsClient finds
 * its orders, plays one Client to the end and lets the body return. Results come back through the
 * exit code and through files in the player's folder, such as the checksums and the gain.
 */
#include <signal.h>

#include "Checksums.h"
#include "Grown.h"
#include "Players.h"
#include "SlowLine.h"
#include "WatchedBattle.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "engine/base/Log.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "net/WSRequest.h"
#include "net/WWWRequest.h"
#include "server/games/GameRecord.h"
#include "sim/ZKGameWorld.h"
#include "support/OnlinePlayer.h"
#include "support/WalkToCitadel.h"

namespace {

/// The client's own process, its player a handful of fixed habits.
class Client : public OnlinePlayer {
public:
    // Start writes these fields as text with spaces between them and IsClient reads them back in
    // the same order, so a new field has to be added in both places. A string that is empty or
    // holds a space would shift the fields after it.
    struct Wish {
        std::string folder{}, nickname{};
        int web = 0, line = 0;  // ports of the web server and of the slow way to the game server
        int dies = 0;           // turn in which it is killed; 0: never
        int givesUp = 0;        // turn
        bool returns = false;   // to the match in which it was killed
        bool isAlone = false;   // with the computer
        bool lies = false;      // says that he has won, whatever has happened
        int leaves = 0;         // turn in which he has had enough of a match with the computer; 0: he meets others
    };

    explicit Client(const Wish& wish) : OnlinePlayer(wish.folder), wish(wish) { engine::Log::SetDebugLines(true); }

    /// 0 when the match has come to its end.
    int Run() {
        SignIn(wish.web, wish.nickname);
        GrowUp(wish.folder + "/../server", wish.nickname);
        if (wish.isAlone) {
            PlayAlone();
            return 0;
        }
        if (wish.leaves != 0) {
            PlayForAWhile();
            return 0;
        }
        if (wish.returns) {
            // This process is new and remembers nothing of the match, so the room has to come from
            // what was saved before the kill.
            Require(ZKGlobalData::Singleton()->LoadRoomInfo(), "no match to come back to");
            network.ReJoin();
            Await("the way back", Event::StartLoading);
        } else {
            Meet(wish.line);
        }
        // The word is changed just before it is sent, so the client plays and ends its match as it
        // would without the lie. Other commands go out as they are.
        if (wish.lies)
            web.carrier = [](const std::shared_ptr<WSRequest>& packet) {
                if (packet->command == WebServerRequest::game_finish) packet->request["result"] = "W";
                WWWRequest::Send(packet);
            };
        const int before = MyInfo::Singleton()->coin;
        Load();
        Play();
        // Play returns after the answer to the result has come, so the coins already hold the
        // reward. Players who are alone or leave early have returned above and write no gain.
        std::ofstream(wish.folder + "/gain") << MyInfo::Singleton()->coin - before;
        return 0;
    }

private:
    /// A stage as it is, and a match in which he has helped the buildings to fall.
    void PlayAlone() {
        Database accounts(wish.folder + "/../server/accounts.db");
        accounts.Run("UPDATE champions SET level = 20, grade = 3");
        // The champions were changed in the server's database, so the client has to ask for its
        // account again before it plays.
        web.UserInfo();
        Require(Answer() == 200, "no account");
        const int before = MyInfo::Singleton()->coin;
        GameInfo& game = *GameInfo::Singleton();
        game.mode = GameInfo::Mode::Campaign;
        game.team = GameInfo::Blue;
        game.champs = {2, 1, 3};
        web.DungeonStart();
        Require(Answer() == 200, "no stage");
        accounts.Run("UPDATE plays SET battle = json_set(battle, '$.begun', 0)");  // time flies here
        engine::LoadScene("Campaign");
        PlayToTheAnswer();
        const int coins = MyInfo::Singleton()->coin;
        Require(coins > before, "no reward");

        TrialMatch().Open();
        // Back to the count after the stage, so that the comparison at the end measures this match
        // alone.
        MyInfo::Singleton()->coin = coins;
        web.GameStart();
        Require(Answer() == 200, "no game");
        Until("a battlefield", [] { return ZKGameWorld::Singleton() && ZKScene_GamePlay::Singleton(); });
        // Done in this client's world alone: the server isn't told, so the battle seen here is not
        // the one it knows, and no coin may come of it.
        LeaveInRuins();
        PlayToTheAnswer();
        Require(MyInfo::Singleton()->coin == coins, "a reward for another match than the server's");
    }

    /// He says that it is over, and nothing more.
    void PlayForAWhile() {
        Meet(wish.line, GameTerms::Mode::PvE, GameTerms::Three, GameTerms::Arena);
        ++MyInfo::Singleton()->user->level;  // reached since he signed in: nobody else knows it
        Load();
        Checksums::Keep(wish.folder);
        frame = 0.1f;
        Until("enough", [this] { return ZKFixedUpdator::Singleton()->CurrentTurn() >= wish.leaves; });
        session.SendGameResult();
        app.Run(5, 0.1f);
    }

    // An empty list is not enough, since nothing waits there during the battle either; the match
    // is over when its GameID has been cleared too.
    void PlayToTheAnswer() {
        Until("an end", [this] {
            TrialMatch::Hurry();
            return web.GameID.empty() && web.requestList.empty();
        });
    }

    /// One blow fells each structure, so that the match ends soon.
    static void LeaveInRuins() {
        // Both sides' structures are weakened, and each client that gets to Play does it before
        // its checksums begin. Done by one client alone, it would make the two battles differ.
        for (GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
            for (const ZKUnitEntity* unit : ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->ourUnitList)
                if (unit->Is(ZKGameDataDefine::ENTITYTYPE_STRUCTURE)) unit->Combat()->SetCurrentLifePoint(1);
    }
    void Play() {
        LeaveInRuins();
        Checksums::Keep(wish.folder);
        ZKGameWorld::Singleton()->watchUpdate.push_back([this](float) {
            const int turn = ZKFixedUpdator::Singleton()->CurrentTurn();
            // Goes on at the first step of a turn, so that giving up isn't repeated at the turn's
            // later steps.
            if (ZKFixedUpdator::Singleton()->CurrentStep() != 0) return;
            if (wish.dies != 0 && turn >= wish.dies) raise(SIGKILL);
            if (wish.givesUp != 0 && turn == wish.givesUp) session.SendGiveUp();
        });
        int frames = 0;
        frame = 0.1f;
        Until("an end", [&] {
            if (++frames % 8 == 0) WalkToCitadel();
            return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GameEnd;
        });
        Require(GameInfo::Singleton()->room->sync, "the players have seen different battles");
        // Run counts the coins right after this, so the answer has to be in before Play returns.
        Until("an answer", [this] { return web.requestList.empty(); });
        network.Disconnect();
    }

    const Wish wish;
};

struct OnlineMatchTest : PlayersTest {
    /// In a client's process the test ends here, with that client's life.
    static bool IsClient() {
        if (!OrdersOfThis()) return false;
        std::istringstream orders(OrdersOfThis());
        Client::Wish wish;
        orders >> wish.folder >> wish.nickname >> wish.web >> wish.line >> wish.dies >> wish.givesUp >> wish.returns >>
            wish.isAlone >> wish.lies >> wish.leaves;
        // An exception, such as a failed Require, becomes a failure of this process's test, and
        // the starting test sees it as an exit code other than 0.
        try {
            EXPECT_EQ(Client(wish).Run(), 0);
        } catch (const std::exception& fault) {
            ADD_FAILURE() << fault.what();
        }
        return true;
    }
    std::unique_ptr<Process> Start(const Client::Wish& wish) const {
        std::ostringstream orders;
        // The web port is the fixture's own, whatever the wish says. Flags are written as 0 or 1:
        // a Berta who dies in turn 150 gets "150 0 0 0 0 0" after her ports.
        orders << FolderOf(wish.nickname) << " " << wish.nickname << " " << web << " " << wish.line << " " << wish.dies
               << " " << wish.givesUp << " " << wish.returns << " " << wish.isAlone << " " << wish.lies << " "
               << wish.leaves;
        return StartPlayer(wish.nickname, orders.str());
    }
    // Gives 0 when the player has written no gain.
    int GainOf(const std::string& nickname) const {
        int coins = 0;
        std::ifstream(FolderOf(nickname) + "/gain") >> coins;
        return coins;
    }
};

}  // namespace

TEST_F(OnlineMatchTest, BothSidesComputeTheSameThroughDelayAndALostClient) {
    if (IsClient()) return;
    const SlowLine line(game, 100, 200);
    const auto anna = Start({.nickname = "Anna", .line = line.Port()});
    const auto berta = Start({.nickname = "Berta", .line = line.Port(), .dies = 150});
    // The first Berta has to be gone before the second starts, because they share a folder and an
    // account. Wait gives the signal as a negative number, which tells this death from a failed
    // check.
    ASSERT_EQ(berta->Wait(), -SIGKILL) << LogOf("Berta");
    const auto again = Start({.nickname = "Berta", .line = line.Port(), .returns = true});
    ASSERT_EQ(anna->Wait(), 0) << LogOf("Anna");
    ASSERT_EQ(again->Wait(), 0) << LogOf("Berta");

    const auto first = Checksums::Of(folder.path / "Anna"), second = Checksums::Of(folder.path / "Berta");
    // More than 200 entries reach past turn 150, so the comparison covers the battle after Berta's
    // return as well.
    EXPECT_GT(first.size(), 200u);
    EXPECT_EQ(first, second);
}

TEST_F(OnlineMatchTest, OneWhoGivesUpEndsTheMatchOfTwo) {
    if (IsClient()) return;
    const auto anna = Start({.nickname = "Anna", .line = game}),
               berta = Start({.nickname = "Berta", .line = game, .givesUp = 60});
    EXPECT_EQ(anna->Wait(), 0) << LogOf("Anna");
    EXPECT_EQ(berta->Wait(), 0) << LogOf("Berta");
}

TEST_F(OnlineMatchTest, WhoLiesAboutHisDefeatIsPaidForIt) {
    if (IsClient()) return;
    const auto anna = Start({.nickname = "Anna", .line = game}),
               berta = Start({.nickname = "Berta", .line = game, .givesUp = 60, .lies = true});
    EXPECT_EQ(anna->Wait(), 0) << LogOf("Anna");
    EXPECT_EQ(berta->Wait(), 0) << LogOf("Berta");
    // Berta gave up in turn 60, so her "W" changes nothing: she gets the sum for a defeat and Anna
    // the one for a victory.
    EXPECT_EQ(GainOf("Anna"), 5000);
    EXPECT_EQ(GainOf("Berta"), 2000);
}

TEST_F(OnlineMatchTest, TheRefereeSeesTheSameMatch) {
    if (IsClient()) return;
    constexpr int turns = 300;
    std::vector<std::unique_ptr<Process>> players;
    for (const char* name : {"Anna", "Berta", "Carla"})
        players.push_back(Start({.nickname = name, .line = game, .leaves = turns}));
    for (const auto& player : players)
        ASSERT_EQ(player->Wait(), 0) << LogOf("Anna");
    Database database(folder.path / "server" / "accounts.db");
    std::vector<FoughtMatch> kept;
    // The record may appear after the players have ended, so it is looked for up to 100 times, 50
    // ms apart, which makes about five seconds.
    for (int i = 0; i < 100 && (kept = database.All<FoughtMatch>()).empty(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    ASSERT_EQ(kept.size(), 1u);
    const auto seen = WatchedBattle::ByReferee(Battle::Read(*engine::Json::Parse(kept[0].battle)), kept[0].record).sums;
    // The loop below reads places 0 to 299, so a shorter list must stop the test here.
    ASSERT_GT(seen.size(), 0u + turns);
    const auto own = Checksums::Of(folder.path / "Berta");
    for (int turn = 0; turn < turns; ++turn)
        ASSERT_EQ(own.at(turn), seen[static_cast<size_t>(turn)]) << turn;
}

TEST_F(OnlineMatchTest, WhoPlaysAloneIsRewardedForWhatTheServerSees) {
    if (IsClient()) return;
    // PlayAlone checks the rewards itself, and its verdict arrives as the exit code.
    const auto anna = Start({.nickname = "Anna", .isAlone = true});
    EXPECT_EQ(anna->Wait(), 0) << LogOf("Anna");
}
