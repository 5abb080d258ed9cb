#pragma once

#include <asio/awaitable.hpp>
#include <asio/io_context.hpp>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Json.h"
#include "server/referee/Battle.h"

/// Sees for itself how battles have ended that players fight alone, and online matches of which they tell different
/// ends. Each is played again in a process of its own, and matches of others go on meanwhile.
class Referee {
public:
    Referee(asio::io_context& context, std::string program) : context(context), program(std::move(program)) {}

    /// What it has seen; see `PlayAgain`. None when the machine has ended the processes that played it: the same battle
    /// may come again, until it counts as one whose end nobody has seen. Who asks for the same battle while it is being
    /// played hears the same, whatever his record. One address has one battle played at a time.
    asio::awaitable<std::optional<engine::Json>> Watch(FoughtBattle fought, std::string address);

private:
    struct Game;
    std::shared_ptr<Game> Enter(FoughtBattle fought, std::string address);
    std::shared_ptr<Game> FindNext() const;
    void PlayNext();
    asio::awaitable<void> Play(std::shared_ptr<Game> game);

    asio::io_context& context;
    const std::string program;                   // that calls `JudgeBattle` with the switch `--referee`
    std::vector<std::shared_ptr<Game>> games{};  // that are being played, or wait for it
    std::map<std::string, int64_t> turns{};      // by address: which one its last battle was
    int64_t lastTurn = 0;
    std::map<std::string, int> losses{};  // by battle: processes that the machine has ended
};
