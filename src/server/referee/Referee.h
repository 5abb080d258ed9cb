#pragma once

#include <asio/awaitable.hpp>
#include <asio/io_context.hpp>
#include <asio/steady_timer.hpp>
#include <map>
#include <memory>
#include <string>

#include "engine/base/Json.h"
#include "server/referee/Battle.h"

/// Sees for itself how battles have ended that players fight alone. Each is played again in a process of its own, and
/// matches of others go on meanwhile.
class Referee {
public:
    Referee(asio::io_context& context, std::string program) : context(context), program(std::move(program)) {}

    /// What it has seen; see `PlayAgain`. Who asks for the same battle while it is being played hears the same,
    /// whatever his record.
    asio::awaitable<engine::Json> Watch(FoughtBattle fought);

private:
    struct Game;
    asio::awaitable<void> Play(std::shared_ptr<Game> game, FoughtBattle fought);

    asio::io_context& context;
    const std::string program;                             // that calls `JudgeBattle` with the switch `--referee`
    std::map<std::string, std::shared_ptr<Game>> games{};  // that are being played, or wait for it
    int running = 0;
};
