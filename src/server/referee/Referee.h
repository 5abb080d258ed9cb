#pragma once

#include <asio/awaitable.hpp>
#include <asio/io_context.hpp>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Json.h"
#include "server/referee/Battle.h"

/// Sees for itself how battles have ended that players fight alone. Each is played again in a process of its own, and
/// matches of others go on meanwhile.
class Referee {
public:
    Referee(asio::io_context& context, std::string program) : context(context), program(std::move(program)) {}

    /// What it has seen; see `PlayAgain`. Who asks for the same battle while it is being played hears the same,
    /// whatever his record. One address has one battle played at a time, so that nobody keeps all others waiting.
    asio::awaitable<engine::Json> Watch(FoughtBattle fought, std::string address);

private:
    struct Game;
    void PlayNext();
    asio::awaitable<void> Play(std::shared_ptr<Game> game);

    asio::io_context& context;
    const std::string program;                   // that calls `JudgeBattle` with the switch `--referee`
    std::vector<std::shared_ptr<Game>> games{};  // that are being played, or wait for it
};
