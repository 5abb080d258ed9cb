#include "server/referee/Referee.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/local/connect_pair.hpp>
#include <asio/local/stream_protocol.hpp>
#include <asio/read.hpp>
#include <asio/redirect_error.hpp>
#include <asio/use_awaitable.hpp>
#include <asio/write.hpp>
#include <chrono>
#include <optional>
#include <set>
#include <string_view>
#include <thread>

#include "engine/base/Log.h"

using asio::awaitable;
using asio::use_awaitable;
using engine::Json;

/// One battle, and those who wait for its end.
struct Referee::Game {
    Game(asio::io_context& context, FoughtBattle fought, std::string address)
        : fought(std::move(fought)),
          address(std::move(address)),
          end(context, std::chrono::steady_clock::time_point::max()) {}

    const FoughtBattle fought;
    const std::string address;  // of the player
    asio::steady_timer end;
    bool isPlayed = false, isOver = false;
    std::optional<Json> report{};
};

namespace {

/// The process in which a battle is played, and the line to it.
struct Judge {
    Judge(asio::io_context& context, const std::string& program) : line(context) {
        asio::local::stream_protocol::socket other(context);
        asio::local::connect_pair(line, other);
        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_adddup2(&files, other.native_handle(), STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&files, other.native_handle(), STDOUT_FILENO);
        posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
        posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);  // players' connections among them
        char* arguments[] = {const_cast<char*>(program.c_str()), const_cast<char*>("--referee"), nullptr};
        if (posix_spawn(&process, program.c_str(), &files, nullptr, arguments, environ) != 0) process = 0;
        posix_spawn_file_actions_destroy(&files);
    }
    ~Judge() {
        if (process == 0) return;
        kill(process, SIGKILL);  // it has told all, or nobody hears it any more
        waitpid(process, nullptr, 0);
    }
    Judge(const Judge&) = delete;

    awaitable<std::string> Ask(const std::string& question) {
        std::string report;
        asio::error_code fault;
        co_await asio::async_write(line, asio::buffer(question), asio::redirect_error(use_awaitable, fault));
        line.shutdown(asio::socket_base::shutdown_send, fault);
        co_await asio::async_read(line, asio::dynamic_buffer(report), asio::redirect_error(use_awaitable, fault));
        co_return report;
    }

    asio::local::stream_protocol::socket line;
    pid_t process = 0;
};

}  // namespace

/// The record of a battle that is known already isn't kept while its player waits.
std::shared_ptr<Referee::Game> Referee::Enter(FoughtBattle fought, std::string address) {
    const auto isSame = [&](const std::shared_ptr<Game>& game) { return game->fought.battle == fought.battle; };
    const auto known = std::ranges::find_if(games, isSame);
    if (known != games.end()) return *known;
    auto game = std::make_shared<Game>(context, std::move(fought), std::move(address));
    games.push_back(game);
    PlayNext();
    return game;
}

awaitable<std::optional<Json>> Referee::Watch(FoughtBattle fought, std::string address) {
    const std::shared_ptr<Game> game = Enter(std::move(fought), std::move(address));
    asio::error_code ended;
    while (!game->isOver)
        co_await game->end.async_wait(asio::redirect_error(use_awaitable, ended));
    co_return game->report;
}

/// Next is the address whose last battle was begun longest ago. One that has had none comes first.
std::shared_ptr<Referee::Game> Referee::FindNext() const {
    std::set<std::string_view> served;
    for (const auto& game : games)
        if (game->isPlayed) served.insert(game->address);
    const auto turnOf = [this](const Game& game) {
        const auto last = turns.find(game.address);
        return last == turns.end() ? 0 : last->second;
    };
    std::shared_ptr<Game> next;
    for (const auto& game : games)
        if (!game->isPlayed && !served.contains(game->address) && (!next || turnOf(*game) < turnOf(*next))) next = game;
    return next;
}

/// Begins as many battles as the machine has room for: it has matches to carry on.
void Referee::PlayNext() {
    static const auto most = std::max<std::ptrdiff_t>(2, std::thread::hardware_concurrency() / 2);
    const auto isPlayed = [](const std::shared_ptr<Game>& game) { return game->isPlayed; };
    while (std::ranges::count_if(games, isPlayed) < most) {
        const std::shared_ptr<Game> next = FindNext();
        if (!next) break;
        next->isPlayed = true;
        turns[next->address] = ++lastTurn;
        asio::co_spawn(context, Play(next), asio::detached);
    }
    if (std::ranges::all_of(games, isPlayed)) turns.clear();  // nobody waits, so nobody comes first
}

/// No player pays for a process that the machine has ended. Each time the machine gets longer to recover.
awaitable<void> Referee::Play(std::shared_ptr<Game> game) {
    constexpr int triesAtOnce = 2, mostTries = 4;
    const std::string question =
        Json::Object({{"battle", game->fought.battle}, {"record", game->fought.record}}).Write();
    int& lost = losses[game->fought.battle];
    std::optional<Json> read;
    asio::steady_timer pause(context);
    for (int tries = 0; tries < triesAtOnce && !read; ++tries) {
        pause.expires_after(std::chrono::seconds(lost));
        co_await pause.async_wait(use_awaitable);
        try {
            Judge judge(context, program);
            const std::string report = co_await judge.Ask(question);
            read = Json::Parse(report);
        } catch (const std::exception& fault) {  // too many connections are open, for instance
            engine::Log::Error("No battle can be played again: {0}", fault.what());
        }
        if (!read) ++lost;
    }
    if (!read) engine::Log::Error("A battle could not be played again");
    if (!read && lost >= mostTries) read = Json();
    if (read) losses.erase(game->fought.battle);
    game->report = std::move(read);
    game->isOver = true;
    game->end.cancel();
    std::erase(games, game);
    PlayNext();
}
