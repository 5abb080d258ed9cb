#pragma once

#include <asio/awaitable.hpp>
#include <asio/ip/tcp.hpp>
#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "server/WebServer.h"

namespace engine {
struct Certificate;
}

/// The way in for commands: http and https through one port, for the first byte tells them apart. Whoever comes for the
/// first time gets the certificate under "/certificate".
class HttpDoor {
public:
    using Answer = std::function<std::optional<std::string>(const WebQuery&, bool& isPlayer)>;
    /// Whatever takes longer. False: it can't be answered now, and the connection ends, so that the client asks again.
    using Prepare = std::function<asio::awaitable<bool>(WebQuery&)>;

    /// How long a connection may be silent. Whoever fights alone asks nothing until he has won.
    struct Patience {
        std::chrono::milliseconds stranger = std::chrono::seconds(10);
        std::chrono::milliseconds visitor = std::chrono::minutes(10);  // has been answered, and may look around
        std::chrono::milliseconds player = std::chrono::hours(3);      // has signed in
    };

    HttpDoor(asio::ip::tcp::acceptor acceptor, const engine::Certificate& certificate, Answer answer, Prepare prepare,
             const Patience& patience);

    int Port() const { return port; }
    bool IsUsed() const;       // a game of this machine is there, or anybody whose commands have been answered
    bool HasHadGames() const;  // of this machine

    struct House;  // what its connections share

private:
    std::shared_ptr<House> house;  // connections keep it
    int port;
};
