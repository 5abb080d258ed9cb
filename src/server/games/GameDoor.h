#pragma once

#include <asio/ip/tcp.hpp>
#include <memory>

class GameServer;

/// The way in for the game server's packets, and its clock.
class GameDoor {
public:
    GameDoor(asio::ip::tcp::acceptor acceptor, GameServer& games);

    int Port() const { return port; }

private:
    int port;
};
