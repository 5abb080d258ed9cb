#pragma once

#include <memory>

class GameServerRequest;
class WebServerRequest;

/// The one door to both servers, made at first use.
class NetworkManager {
public:
    static NetworkManager* Singleton();

    NetworkManager();
    ~NetworkManager();

    const std::unique_ptr<WebServerRequest> webServer;
    const std::unique_ptr<GameServerRequest> gameServer;
};
