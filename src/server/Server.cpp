#include "server/Server.h"

#include <asio/awaitable.hpp>
#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/io_context.hpp>
#include <asio/steady_timer.hpp>
#include <asio/use_awaitable.hpp>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Text.h"
#include "engine/system/Certificate.h"
#include "server/HttpDoor.h"
#include "server/Listen.h"
#include "server/Upgrade.h"
#include "server/Visitors.h"
#include "server/WebServer.h"
#include "server/games/GameDoor.h"
#include "server/games/GameServer.h"
#include "server/games/MatchResult.h"
#include "server/referee/Referee.h"

static std::string ReadFile(const std::filesystem::path& file) {
    std::ostringstream text;
    text << std::ifstream(file, std::ios::binary).rdbuf();
    return text.str();
}

/// Clients keep the certificate that they have met here, so it is made once. It proves a name of its own, whatever
/// address leads here.
static engine::Certificate TakeCertificate(const std::filesystem::path& folder) {
    constexpr int days = 100 * 365;
    const std::filesystem::path text = folder / "certificate.pem", key = folder / "key.pem";
    engine::Certificate certificate;
    certificate.text = ReadFile(text);
    certificate.key = ReadFile(key);
    if (!certificate.text.empty() && !certificate.key.empty()) return certificate;
    certificate = engine::Certificate(Server::Name, days);
    std::ofstream(key, std::ios::binary) << certificate.key;
    std::ofstream(text, std::ios::binary) << certificate.text;
    return certificate;
}

/// The server's folder, made if need be. Keys are in it, so it is for its owner alone.
static std::filesystem::path Made(const std::string& folder) {
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
    return folder;
}

struct Server::State {
    explicit State(const Options& options)
        : ports(options.isHome ? 10 : 1),
          folder(Made(options.folder)),
          database((folder / "accounts.db").string()),
          games(database, options.turnLength),
          referee(context, options.program),
          door(
              Listen(context, options.port, ports), TakeCertificate(folder),
              [this](const WebQuery& query, bool& isPlayer) { return web.Answer(query, &isPlayer); },
              [this](WebQuery& query) { return GetReady(query); }, {}),
          gameDoor(Listen(context, options.port == 0 ? 0 : door.Port() + 1, ports), games),
          web(database, gameDoor.Port()) {
        Upgrade(database);
        database.SetPatience(100);  // no match notices that
        if (options.isHome) asio::co_spawn(context, EndWhenUnused(), asio::detached);
    }

    /// In this form, for g++ 12 builds a crash out of early returns.
    asio::awaitable<bool> GetReady(WebQuery& query) {
        bool isReady = co_await MayWrite();
        if (isReady) isReady = co_await HaveJudged(query);
        if (isReady) isReady = co_await MayWrite();  // else the battle would be judged again
        co_return isReady;
    }

    /// Another program may write into the accounts for long, and matches go on meanwhile. Clients wait for 30 seconds,
    /// and after three times they tell the player that nobody answers.
    asio::awaitable<bool> MayWrite() {
        for (int patience = 800; database.IsLocked(); co_await Pause(25))
            if (patience-- == 0) co_return false;
        co_return true;
    }

    /// A player has one battle judged at a time, however often he asks: its answer is good for a repeat, too.
    asio::awaitable<bool> HaveJudged(WebQuery& query) {
        std::optional<FoughtBattle> battle = web.BattleOf(query);
        if (!battle) co_return true;
        const std::string player = engine::ToText(battle->player);
        std::shared_ptr<void> turn;
        while (!(turn = judged.Enter(player))) {
            battle.reset();  // it may be long
            co_await Pause(100);
        }
        if (!battle) battle = web.BattleOf(query);
        if (!battle) co_return true;
        co_return co_await Judge(query, std::move(*battle));
    }

    asio::awaitable<bool> Judge(WebQuery& query, FoughtBattle battle) {
        const uint32_t match = battle.match;
        if (match != 0) {
            bool isDecided = co_await DoPlayersAgree(match, 20);
            // Who is still on the way to the end will tell the same, and sooner than the referee.
            if (!isDecided && games.MayAgree(match)) isDecided = co_await DoPlayersAgree(match, 200);
            std::optional<FoughtBattle> record = isDecided ? std::nullopt : games.RecordOf(match);
            if (!record) co_return true;
            battle = std::move(*record);
        }
        std::optional<engine::Json> report = co_await referee.Watch(std::move(battle), query.address);
        if (!report) {
            games.AwaitReports();
            co_return false;
        }
        const bool isUnseen = match != 0 && (*report)["winner"].Integer() == Game::Nobody;
        if (isUnseen) co_await DoPlayersAgree(match, 400);  // the others' machines may be slow
        query.report = std::move(*report);
        co_return true;
    }

    /// All who have seen the end of a match tell of it in the same moment.
    asio::awaitable<bool> DoPlayersAgree(uint32_t match, int patience) {
        std::optional<int> winner;
        while (!(winner = HearPlayers(database, match)) && patience-- > 0)
            co_await Pause(25);
        co_return winner.value_or(Game::Nobody) != Game::Nobody;
    }

    /// The server of somebody's home stays for all who play on it, and for those who may come back to a match.
    asio::awaitable<void> EndWhenUnused() {
        using Clock = std::chrono::steady_clock;
        // The game that has started this server may have died before it came in.
        const Clock::time_point patience = Clock::now() + std::chrono::seconds(30);
        while (door.IsUsed() || games.IsUsed() || (!door.HasHadGames() && Clock::now() < patience))
            co_await Pause(100);
        context.stop();
    }

    asio::awaitable<void> Pause(int milliseconds) {
        asio::steady_timer pause(context, std::chrono::milliseconds(milliseconds));
        co_await pause.async_wait(asio::use_awaitable);
    }

    const int ports;  // to choose from: players have been told those of a server that stays
    std::filesystem::path folder;
    asio::io_context context{1};
    Database database;
    GameServer games;
    Referee referee;
    Visitors judged{1};  // battles, by player
    HttpDoor door;
    GameDoor gameDoor;
    WebServer web;
};

Server::Server(const Options& options) : state(std::make_unique<State>(options)) {}
Server::~Server() = default;

int Server::Port() const {
    return state->door.Port();
}

int Server::GamePort() const {
    return state->gameDoor.Port();
}

void Server::Run() {
    state->context.run();
}
