#pragma once

#include <asio/io_context.hpp>
#include <memory>

class GameServer;

/// The way in for the game server's packets, and its clock.
class GameDoor {
public:
    GameDoor(asio::io_context& context, int port, GameServer& games);  // that port or the next free one

    int Port() const { return port; }

private:
    int port;
};
