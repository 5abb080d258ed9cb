#include <signal.h>

#include <chrono>
#include <fstream>
#include <map>
#include <thread>

#include "Players.h"
#include "RegisterRooms.h"
#include "SlowLine.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "hud/input/PlayerOrder.h"
#include "match/TrialMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/HomeServer.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKSlaveTurnClient.h"

using Event = NetworkManager::GS_Event;

namespace {

/// The client's own process: the game without a window, its player a handful of fixed habits.
class Client {
public:
    struct Wish {
        std::string folder{}, nickname{};
        int web = 0, line = 0;  // ports of the web server and of the slow way to the game server
        int dies = 0;           // turn in which it is killed; 0: never
        int givesUp = 0;        // turn
        bool returns = false;   // to the match in which it was killed
        bool isAlone = false;   // with the computer
    };

    explicit Client(const Wish& wish) : wish(wish), app({.headless = true, .dataFolder = wish.folder}) {
        RegisterRooms();
        TrialMatch().PrepareAccount();
        engine::Log::SetDebugLines(true);
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
    }

    /// 0 when the match has come to its end.
    int Run() {
        SignIn();
        if (wish.isAlone) {
            PlayAlone();
            return 0;
        }
        if (wish.returns) {
            Require(ZKGlobalData::Singleton()->LoadRoomInfo(), "no match to come back to");
            network.ReJoin();
            Await("the way back", Event::StartLoading);
        } else {
            Meet();
        }
        engine::LoadScene("Loading");
        Until("a battlefield", [] { return ZKSlaveTurnClient::Singleton(); });
        Play();
        return 0;
    }

private:
    static void Require(bool holds, const std::string& what) {
        if (!holds) throw std::runtime_error(what);
    }
    void Until(const char* what, const std::function<bool()>& happens, float frame = 0.02f) {
        constexpr int patience = 15'000;
        for (int i = 0; i < patience; ++i) {
            if (happens()) return;
            app.Frame(frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        throw std::runtime_error(std::string("in vain: ") + what);
    }
    void Await(const char* what, Event event) {
        Until(what, [&] { return network.isEvent(event); });
    }
    int Answer() {
        Until("an answer", [&] { return web.isResponse() > 0; });
        return web.ReceivePacket();
    }

    void SignIn() {
        ZKBuildOptionDefine::Config();
        const std::string address = "127.0.0.1:" + std::to_string(wish.web);
        ZKGlobalData::SetWebServer(address);
        Require(HomeServer::Meet(address), "no server");
        MyInfo::Singleton()->loginPlatform = "guest";
        web.Version();
        Require(Answer() == 200, "another version");
        web.Login();
        if (Answer() != WebServerRequest::Result::Nickname) return;
        web.Nickname(wish.nickname);
        Require(Answer() == 200, "no nickname");
    }

    /// From the account to the reward.
    void PlayAlone() {
        web.UserInfo();
        Require(Answer() == 200, "no account");
        const int coins = MyInfo::Singleton()->coin;
        TrialMatch().Open();
        MyInfo::Singleton()->coin = coins;
        web.GameStart();
        Require(Answer() == 200, "no game");
        Until("a battlefield", [] { return ZKGameWorld::Singleton() && ZKScene_GamePlay::Singleton(); });
        LeaveInRuins();
        Until("an end", [] {
            TrialMatch::Advance();
            return GameInfo::Singleton()->result.rewardExp > 0;
        });
        Require(MyInfo::Singleton()->coin > coins, "no reward");
    }

    /// As the screens do it: the search, the offer, the champion.
    void Meet() {
        GameInfo& game = *GameInfo::Singleton();
        game.mode = GameInfo::Mode::RankMatch;
        game.rule = GameInfo::Normal;
        game.map = GameInfo::Bridge;
        game.match = GameInfo::One;
        game.mission = ZKGlobalData::ConvertGameModeToMission();
        web.GameLogin();
        Require(Answer() == 200, "no game server");
        session.port = wish.line;
        network.Matching();
        Await("an opponent", Event::MatchingConfirm);
        session.SendGameMatchPlay(true);
        Await("his yes", Event::Countdown);
        session.SendChangeChamp(*MyInfo::Singleton()->getChamp(game.room->isMaster ? 2 : 3));
        Until("a champion", [&] { return MyInfo::Singleton()->user->hero != 0; });
        session.SendGameReady(2);
        Require(Answer() == 200, "the match is not known");
    }

    /// One blow fells each structure, so that the match ends soon.
    static void LeaveInRuins() {
        for (GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
            for (const ZKUnitEntity* unit : ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->ourUnitList)
                if (unit->Is(ZKGameDataDefine::ENTITYTYPE_STRUCTURE)) unit->Combat()->SetCurrentLifePoint(1);
    }
    void Play() {
        LeaveInRuins();
        std::ofstream sums(wish.folder + "/sums", std::ios::app);
        ZKGameWorld::Singleton()->watchUpdate.push_back([&sums, this](float) {
            const int turn = ZKFixedUpdator::Singleton()->CurrentTurn();
            if (ZKFixedUpdator::Singleton()->CurrentStep() != 0) return;
            sums << turn << " " << ZKSlaveTurnClient::CheckSum() << std::endl;
            if (wish.dies != 0 && turn >= wish.dies) raise(SIGKILL);
            if (wish.givesUp != 0 && turn == wish.givesUp) session.SendGiveUp();
        });
        int frames = 0;
        Until(
            "an end",
            [&] {
                if (++frames % 8 == 0) Order();
                return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GameEnd;
            },
            0.1f);
        const GameInfo& game = *GameInfo::Singleton();
        sums << "end " << (game.room->sync ? "in step" : "apart") << std::endl;
        app.Run(20, 0.1f);  // the report leaves
        network.Disconnect();
    }
    void Order() const {
        const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
        if (!hero || hero->IsDead()) return;
        const ZKUnitEntity* goal = ZKGameWorld::Singleton()->EnemyInfo()->citadel;
        PlayerOrder order(*hero, ZKTurnEventDefine::AttackToDestination);
        order.destnation = goal->Position();
        order.Give();
    }

    const Wish wish;
    engine::App app;
    NetworkManager& network = *NetworkManager::Singleton();
    WebServerRequest& web = *network.webServer;
    GameServerRequest& session = *network.gameServer;
};

/// The last checksum of each turn, and in the end whether the server found them all equal.
std::map<std::string, std::string> Sums(const std::string& folder) {
    std::map<std::string, std::string> sums;
    std::ifstream in(folder + "/sums");
    for (std::string turn, sum; in >> turn && std::getline(in, sum);)
        sums[turn] = sum;
    return sums;
}

struct OnlineMatchTest : PlayersTest {
    /// In a client's process the test ends here, with that client's life.
    static bool IsClient() {
        if (!OrdersOfThis()) return false;
        std::istringstream orders(OrdersOfThis());
        Client::Wish wish;
        orders >> wish.folder >> wish.nickname >> wish.web >> wish.line >> wish.dies >> wish.givesUp >> wish.returns >>
            wish.isAlone;
        try {
            EXPECT_EQ(Client(wish).Run(), 0);
        } catch (const std::exception& fault) {
            ADD_FAILURE() << fault.what();
        }
        return true;
    }
    std::unique_ptr<Process> Start(const Client::Wish& wish) const {
        std::ostringstream orders;
        orders << FolderOf(wish.nickname) << " " << wish.nickname << " " << web << " " << wish.line << " " << wish.dies
               << " " << wish.givesUp << " " << wish.returns << " " << wish.isAlone;
        return StartPlayer(wish.nickname, orders.str());
    }
};

}  // namespace

TEST_F(OnlineMatchTest, BothSidesComputeTheSameThroughDelayAndALostClient) {
    if (IsClient()) return;
    const SlowLine line(game, 100, 200);
    const auto anna = Start({.nickname = "Anna", .line = line.Port()});
    const auto berta = Start({.nickname = "Berta", .line = line.Port(), .dies = 150});
    ASSERT_EQ(berta->Wait(), -SIGKILL) << LogOf("Berta");
    const auto again = Start({.nickname = "Berta", .line = line.Port(), .returns = true});
    ASSERT_EQ(anna->Wait(), 0) << LogOf("Anna");
    ASSERT_EQ(again->Wait(), 0) << LogOf("Berta");

    const auto first = Sums(folder.path / "Anna"), second = Sums(folder.path / "Berta");
    EXPECT_GT(first.size(), 200u);
    EXPECT_EQ(first, second);
    EXPECT_EQ(first.at("end"), " in step");
}

TEST_F(OnlineMatchTest, OneWhoGivesUpEndsTheMatchOfTwo) {
    if (IsClient()) return;
    const auto anna = Start({.nickname = "Anna", .line = game}),
               berta = Start({.nickname = "Berta", .line = game, .givesUp = 60});
    EXPECT_EQ(anna->Wait(), 0) << LogOf("Anna");
    EXPECT_EQ(berta->Wait(), 0) << LogOf("Berta");
}

TEST_F(OnlineMatchTest, AMatchAgainstTheComputerBeginsAndIsRewardedThere) {
    if (IsClient()) return;
    const auto anna = Start({.nickname = "Anna", .isAlone = true});
    EXPECT_EQ(anna->Wait(), 0) << LogOf("Anna");
}
