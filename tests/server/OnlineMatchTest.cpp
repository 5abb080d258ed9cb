#include <gtest/gtest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <map>
#include <thread>

#include "RegisterRooms.h"
#include "SlowLine.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "combat/ZKComponent_Combat.h"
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
#include "support/LoopbackServer.h"
#include "support/TemporaryFolder.h"

using Event = NetworkManager::GS_Event;

namespace {

constexpr const char* Orders = "ONLINE_CLIENT";  // what a client's process is told
constexpr int turnLength = 6;                    // milliseconds: the match is played quickly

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

/// A program beside this test. It ends with this object.
class Process {
public:
    Process(const std::vector<std::string>& arguments, const std::string& output, const std::string& orders = "") {
        pid = fork();
        if (pid != 0) return;
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        if (!orders.empty()) setenv(Orders, orders.c_str(), 1);
        if (!std::freopen(output.c_str(), "a", stdout) || !std::freopen(output.c_str(), "a", stderr)) _exit(1);
        std::vector<char*> list;
        for (const std::string& argument : arguments)
            list.push_back(const_cast<char*>(argument.c_str()));
        list.push_back(nullptr);
        execv(list[0], list.data());
        _exit(1);
    }
    ~Process() {
        if (pid <= 0) return;
        kill(pid, SIGKILL);
        Wait();
    }
    Process(const Process&) = delete;

    int Wait() {  // gives the exit code, or the signal that has ended it as a negative number
        int status = 0;
        waitpid(std::exchange(pid, 0), &status, 0);
        return WIFSIGNALED(status) ? -WTERMSIG(status) : WEXITSTATUS(status);
    }

private:
    pid_t pid;
};

std::string ReadFile(const std::string& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

/// The last checksum of each turn, and in the end whether the server found them all equal.
std::map<std::string, std::string> Sums(const std::string& folder) {
    std::map<std::string, std::string> sums;
    std::ifstream in(folder + "/sums");
    for (std::string turn, sum; in >> turn && std::getline(in, sum);)
        sums[turn] = sum;
    return sums;
}

struct OnlineMatchTest : testing::Test {
    OnlineMatchTest() {
        if (std::getenv(Orders)) return;
        const std::string program = self.parent_path() / "teambattle-server";
        server = std::make_unique<Process>(
            std::vector<std::string>{program, "--data", folder.path / "server", "--port", std::to_string(ClosedPort()),
                                     "--turn", std::to_string(turnLength)},
            folder.path / "log");
        for (int i = 0; i < 600 && game == 0; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            std::ifstream(folder.path / "server" / "port") >> web >> game;
        }
    }

    /// In a client's process the test ends here, with that client's life.
    static bool IsClient() {
        if (!std::getenv(Orders)) return false;
        std::istringstream orders(std::getenv(Orders));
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
    std::unique_ptr<Process> Start(Client::Wish wish) const {
        std::filesystem::create_directories(folder.path / wish.nickname);
        std::ostringstream orders;
        orders << (folder.path / wish.nickname).string() << " " << wish.nickname << " " << web << " " << wish.line
               << " " << wish.dies << " " << wish.givesUp << " " << wish.returns << " " << wish.isAlone;
        const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
        return std::make_unique<Process>(
            std::vector<std::string>{self,
                                     std::string("--gtest_filter=") + test->test_suite_name() + "." + test->name()},
            folder.path / wish.nickname / "log", orders.str());
    }
    std::string LogOf(const std::string& nickname) const {
        const std::string log = ReadFile(folder.path / nickname / "log");
        return log.substr(log.size() > 300000 ? log.size() - 300000 : 0);
    }

    const std::filesystem::path self = std::filesystem::read_symlink("/proc/self/exe");
    TemporaryFolder folder;
    std::unique_ptr<Process> server;
    int web = 0, game = 0;  // ports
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
