// How much of a core the game's server takes for a full house: 500 players in 83 matches, then commands besides, then a
// stranger who opens connections without end. Nobody in a match may notice the others.
// The first two take a tenth of the time each, the stranger all the rest.
//     build/play/ServerLoad [SECONDS [PLAYERS]]

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <asio.hpp>
#include <chrono>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <fstream>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "net/ZKSecurityAES.h"
#include "net/game/PacketStream.h"
#include "net/game/Packets.h"
#include "net/game/stRoomAttr.h"
#include "server/Database.h"

using asio::ip::tcp;
using engine::Json;
using Clock = std::chrono::steady_clock;
using namespace std::chrono_literals;

static double SecondsSince(Clock::time_point begin) {
    return std::chrono::duration<double>(Clock::now() - begin).count();
}

/// The server in a process of its own, with nothing in its database.
class Program {
public:
    Program() {
        // The server is expected beside this program, whatever the working directory is.
        const auto self = std::filesystem::read_symlink("/proc/self/exe");
        const std::string program = self.parent_path() / "teambattle-server";
        pid = fork();
        if (pid == 0) {
            // Ends the server also when this program dies without running the destructor.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            // Keeps the server's output from mixing with the results.
            const int nowhere = open("/dev/null", O_WRONLY);
            dup2(nowhere, 1);
            dup2(nowhere, 2);
            // Port 0 lets the system choose, so that runs don't get in each other's way. The
            // choice comes back through a file in the data folder.
            execl(program.c_str(), program.c_str(), "--data", folder.c_str(), "--port", "0", nullptr);
            // Reached only when execl has failed. _exit leaves the parent's buffers and
            // destructors alone in this copy of the process.
            _exit(1);
        }
        // The file is opened anew each time until both numbers can be read, so whoever holds a
        // Program can connect at once.
        while (!(std::ifstream(folder / "port") >> port >> gamePort))
            std::this_thread::sleep_for(20ms);
    }
    ~Program() {
        kill(pid, SIGKILL);
        // The server has to be gone before its folder is removed, or it could still write there.
        waitpid(pid, nullptr, 0);
        std::filesystem::remove_all(folder);
    }
    /// Online matches aren't for beginners.
    void LetAllPlay() const { Database(folder / "accounts.db").Run("UPDATE accounts SET level = 40"); }

    double CpuSeconds() const {
        std::ifstream stat("/proc/" + std::to_string(pid) + "/stat");
        std::string word;
        long user = 0, system = 0;
        // The 13 words before the times in user and kernel mode are skipped. The program's name is
        // one of them, so it must not contain a space.
        for (int i = 0; i < 13; ++i)
            stat >> word;
        stat >> user >> system;
        return static_cast<double>(user + system) / static_cast<double>(sysconf(_SC_CLK_TCK));
    }

    /// Of memory, and what it has open.
    std::string Size() const {
        // Hides the member of the same name: this is the process's folder in /proc, not the one
        // with the data.
        const std::string folder = "/proc/" + std::to_string(pid);
        long pages = 0;
        // The second number, the pages in memory, overwrites the first. 5,120 pages of 4,096 bytes
        // give 20 MB.
        std::ifstream(folder + "/statm") >> pages >> pages;
        const auto files = std::distance(std::filesystem::directory_iterator(folder + "/fd"), {});
        return engine::Format("{0} MB and {1} files", pages * sysconf(_SC_PAGESIZE) >> 20, files);
    }

    int port = 0, gamePort = 0;

private:
    // The process number keeps two runs apart. The folder is initialised before the constructor's
    // body starts, which hands it to the server.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("server-load-" + std::to_string(getpid()));
    pid_t pid = 0;
};

/// A client's way to the web server: one connection, one command after the other.
class Web {
public:
    Web(asio::io_context& context, int port, const std::string& device)
        : socket(context), host("127.0.0.1:" + std::to_string(port)) {
        socket.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)});
        // Each command waits for its answer, so a small packet must not be held back to be joined
        // with a later one.
        socket.set_option(tcp::no_delay(true));
        const Json login = Ask("login_login", {{"udid", device}, {"platform", "D"}});
        usn = static_cast<uint32_t>(engine::IntOr(login["usn"].Text()));
        // The login itself went out plain; from here on both directions are encrypted.
        key = login["key"].Text();
        // The part after the last slash becomes the start of the path for all later requests.
        token = engine::Split(login["ip"].Text(), '/').back();
    }
    // Blocks until the whole answer is there, and throws when the connection breaks. Connection,
    // buffer and number belong to one command at a time, so two threads must not share a Web.
    Json Ask(const std::string& command, Json::Entries members = {}) {
        members.push_back({"number", ++number});
        members.push_back({"command", command});
        const std::string plain = Json::Object(std::move(members)).Write();
        const std::string body = key.empty() ? plain : ZKSecurityAES::Encrypt(plain, key);
        const std::string head = engine::Format(
            "POST /{0}/vrw/{1} HTTP/1.1\r\nHost: {2}\r\nRequest-Number: {3}\r\nContent-Length: {4}\r\n\r\n", token,
            engine::Replace(command, "_", "/"), host, number, body.size());
        asio::write(socket, asio::buffer(head + body));
        // Gives the length of the head with its blank line, though more may have been read into
        // the buffer already.
        const size_t end = asio::read_until(socket, asio::dynamic_buffer(received), "\r\n\r\n");
        // 16 is the length of the searched text itself.
        const size_t at = received.find("Content-Length: ") + 16;
        const size_t length = std::stoul(received.substr(at));
        // With a head of 100 bytes, a body of 50 and 120 received so far, 30 are still to be read.
        if (received.size() < end + length)
            asio::read(socket, asio::dynamic_buffer(received), asio::transfer_exactly(end + length - received.size()));
        const std::string answer = received.substr(end, length);
        received.erase(0, end + length);
        return Json::Parse(key.empty() ? answer : ZKSecurityAES::Decrypt(answer, key).value_or("")).value_or(Json());
    }

    uint32_t usn = 0;

private:
    tcp::socket socket;
    std::string host, token = "load", key, received;
    int number = 0;
};

/// A player who takes every match, clicks twice a second and notes when his turns arrive.
class Gamer {
public:
    // Only connects and starts to read; all further steps happen while somebody runs the context.
    // The handlers keep this object's address, so it must not move, which is why main holds gamers
    // by unique_ptr.
    Gamer(asio::io_context& context, int port, uint32_t usn, int code)
        : socket(context), clock(context), usn(usn), code(code) {
        socket.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)});
        socket.set_option(tcp::no_delay(true));
        Read();
    }

    bool isIn = false;  // signed in
    int turns = 0;
    double worstGap = 0;  // seconds between two turns

private:
    template <class Record>
    void Say(const Record& record) {
        std::vector<uint8_t> packet = MakePacket(record);
        key.Scramble(packet);
        asio::write(socket, asio::buffer(packet));
    }
    // One read is under way at a time, and its handler starts the next. After an error or bytes
    // that the receiver refuses there is no further one.
    void Read() {
        socket.async_read_some(asio::buffer(bytes), [this](const asio::error_code& end, size_t count) {
            if (end || !receiver.Add({bytes.data(), count})) return void(std::puts("A player has lost his line."));
            // A read may bring several packets or part of one. An empty packet means that no whole
            // one is left.
            for (auto packet = receiver.Next(); !packet.empty(); packet = receiver.Next())
                Hear(packet);
            Read();
        });
    }
    // Leads the player into a match, each message of the server calling for the next step: key,
    // login, request for a match of six, consent, hero and readiness, loading, then clicks. Other
    // messages are ignored.
    void Hear(const std::vector<uint8_t>& packet) {
        switch (IdOf(packet)) {
            case MsgSC_AuthKeyNotify::Id: {
                const int chosen = ReadPacket<MsgSC_AuthKeyNotify>(packet)->GetAuthKey();
                // Both directions use the same key, and it has to be set before the login, the
                // first packet that is sent.
                key.Set(chosen);
                receiver.key.Set(chosen);
                return Say(MsgCS_LoginReq{.m_lUSN = usn, .m_dwServerCode = code, .m_nCSN = -1, .m_nRSN = -1});
            }
            case MsgSC_LoginAns::Id:
                isIn = true;
                return Say(MsgCS_GameMatchReq{.m_nRoomAttrBit =
                                                  stRoomAttr::ROOM_ATTR_PVP | stRoomAttr::ROOM_ATTR_GENERAL |
                                                  stRoomAttr::ROOM_ATTR_ARENA | stRoomAttr::ROOM_ATTR_USERCNT_6});
            case MsgSC_GameJoinAns::Id:
                slot = ReadPacket<MsgSC_GameJoinAns>(packet)->m_iPlayerIdx;
                return Say(MsgCS_GameMatchPlayReq{.isPlay = true});
            case MsgSC_GameMatchPlayAns::Id:
                // Consent is told of single players too; only the message for everybody goes on to
                // the choice of heroes.
                if (ReadPacket<MsgSC_GameMatchPlayAns>(packet)->usn != MsgSC_GameMatchPlayAns::Everybody) return;
                Say(MsgCS_ChangeHeroReq{{.hero = slot / 2 + 1}});  // new accounts own three
                return Say(MsgCS_GameReadyReq());
            case MsgSC_GameReadyNotify::Id:
                return Say(MsgCS_GameLoadingReq{.m_Loading = 100});
            case MsgSC_GameStartNotify::Id:
                return Click();
            case Msg_GameTurnMsg::Id:
                // The first turn has none before it to measure from.
                if (turns++ > 0) worstGap = std::max(worstGap, SecondsSince(lastTurn));
                lastTurn = Clock::now();
                return;
            default:
                return;
        }
    }
    void Click() {
        // Even slots get units 0 to 2 and odd ones 3 to 5: slot 3 has unit 1 + 3 = 4.
        const auto unit = static_cast<uint8_t>(slot / 2 + slot % 2 * 3);
        Say(MsgCS_TurnMsgReq{{2, unit, 0, 0, 0, 0, 0, 0, 0, 0, 0}});
        // Every second click brings a ping, which makes one a second.
        if (++clicks % 2 == 0) Say(Msg_GamePing());
        clock.expires_after(500ms);
        // Sets itself again, so the clicks go on as long as the context is run.
        clock.async_wait([this](const asio::error_code&) { Click(); });
    }

    tcp::socket socket;
    asio::steady_timer clock;
    const uint32_t usn;
    const int code;
    std::array<char, 4096> bytes{};
    PacketKey key;
    PacketReceiver receiver;
    int slot = 0, clicks = 0;
    // Holds a time only once turns is above 0.
    Clock::time_point lastTurn;
};

/// Somebody at another address who says nothing: 200 connections a second, of which he keeps 400.
class Stranger {
public:
    explicit Stranger(const Program& server) : ports{server.port, server.gamePort} {}
    ~Stranger() {
        // The thread looks at this once a round. Its sockets are local to Run and close when it
        // returns.
        stops = true;
        thread.join();
    }

private:
    void Run() {
        // A context of its own, as main runs the other one on its own thread.
        asio::io_context context;
        std::deque<tcp::socket> sockets;
        for (size_t i = 0; !stops; ++i) {
            asio::error_code refused;
            tcp::socket& socket =
                sockets.emplace_back(context, tcp::endpoint(asio::ip::make_address_v4("127.0.0.2"), 0));
            // Takes turns between the web port and the game port. A refusal goes into the error
            // code and doesn't throw, so the loop carries on.
            socket.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(ports[i % 2])}, refused);
            // The oldest goes first. At 5 ms a connection, each stays open for about two seconds.
            if (sockets.size() > 400) sockets.pop_front();
            std::this_thread::sleep_for(5ms);
        }
    }

    const std::array<int, 2> ports;
    std::atomic<bool> stops = false;
    // Has to stay the last member: the thread starts while the object is being initialised, and it
    // reads the two above.
    std::thread thread{[this] { Run(); }};
};

/// Of all players, since it was asked last.
static double LongestWait(const std::vector<std::unique_ptr<Gamer>>& gamers) {
    double worst = 0;
    // Each gap is set back to 0 as it is read, so a call also begins a new measurement.
    for (const auto& gamer : gamers)
        worst = std::max(worst, std::exchange(gamer->worstGap, 0));
    return 1000 * worst;
}

int main(int count, char** arguments) {
    // 50 seconds are split into 5, 5 and four times 10. The division is in whole seconds: 59 give
    // 5, 5 and four times 11.
    const auto length = std::chrono::seconds(count > 1 ? engine::IntOr(arguments[1], 50) : 50);
    const int players = count > 2 ? engine::IntOr(arguments[2], 500) : 500;
    std::setvbuf(stdout, nullptr, _IOLBF, 0);  // a long run is looked at
    // Declared before all clients, so that it is destroyed after them.
    const Program server;
    asio::io_context context;

    std::vector<std::pair<uint32_t, int>> codes;  // by player
    for (int i = 0; i < players; ++i) {
        Web web(context, server.port, "device " + std::to_string(i));
        // The web connection closes at the end of the round. User number and code are all that the
        // game port asks for later.
        codes.emplace_back(web.usn, static_cast<int>(web.Ask("login_game_login")["servercode"].Integer()));
    }
    // The update reaches only accounts that exist, so it comes after all sign-ins and before
    // anybody asks for a match.
    server.LetAllPlay();
    std::vector<std::unique_ptr<Gamer>> gamers;
    for (const auto& [usn, code] : codes) {
        gamers.push_back(std::make_unique<Gamer>(context, server.gamePort, usn, code));
        while (!gamers.back()->isIn)  // one address may have a few strangers only
            context.run_one();
    }
    // Time for the matches to begin before anything is measured.
    context.run_for(3s);

    double cpu = server.CpuSeconds();
    auto begin = Clock::now();
    // The result is dropped: the call only clears the waits from the time before.
    LongestWait(gamers);
    context.run_for(length / 10);
    // Somebody who has had a turn is in a match. 500 players fill 83 matches of six, and two are
    // left over.
    const auto playing =
        std::count_if(gamers.begin(), gamers.end(), [](const auto& gamer) { return gamer->turns > 0; });
    std::printf("%d connected, %d of them in matches: %.1f %% of a core; the longest wait for a turn was %.0f ms\n",
                players, static_cast<int>(playing), 100 * (server.CpuSeconds() - cpu) / SecondsSince(begin),
                LongestWait(gamers));

    // Commands that change something and others, while the matches go on.
    std::atomic<int> answered = 0;
    std::atomic<bool> stops = false;
    std::vector<std::unique_ptr<Web>> webs;
    // The devices of the first four players, so with the usual number of players these commands
    // come from accounts that are also playing.
    for (int i = 0; i < 4; ++i)
        webs.push_back(std::make_unique<Web>(context, server.port, "device " + std::to_string(i)));
    std::vector<std::thread> clients;
    cpu = server.CpuSeconds();
    begin = Clock::now();
    // Each thread has a Web of its own. The index is captured by value, since it changes while the
    // threads run.
    for (size_t i = 0; i < webs.size(); ++i)
        clients.emplace_back([&, i] {
            // Even turns change the name, odd ones only ask: client 2 becomes Name2x4 in turn
            // 1004. A command counts once its answer is there.
            for (int turn = 0; !stops; ++turn, ++answered)
                turn % 2
                    ? webs[i]->Ask("login_game_login")
                    : webs[i]->Ask("login_name_change", {{"nickname", engine::Format("Name{0}x{1}", i, turn % 1000)}});
        });
    // The matches go on in this thread while the others send commands.
    context.run_for(length / 10);
    stops = true;
    for (std::thread& client : clients)
        client.join();
    // Taken after the joins, so that the commands still under way at the end count with their
    // time.
    const double seconds = SecondsSince(begin), share = (server.CpuSeconds() - cpu) / seconds;
    std::printf("%.0f commands a second besides, at %.0f %% of a core; the longest wait was %.0f ms\n",
                answered / seconds, 100 * share, LongestWait(gamers));

    // Runs until main returns, and is stopped before the server because it was declared later.
    const Stranger stranger(server);
    // Four parts with a line each show whether memory, open files or waits grow with time.
    for (int part = 0; part < 4; ++part) {
        cpu = server.CpuSeconds();
        begin = Clock::now();
        context.run_for(length / 5);
        std::printf("Beside a stranger: %.1f %% of a core, %s; the longest wait was %.0f ms\n",
                    100 * (server.CpuSeconds() - cpu) / SecondsSince(begin), server.Size().c_str(),
                    LongestWait(gamers));
    }
    return 0;
}
