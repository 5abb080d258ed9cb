#pragma once

#include <string>

/// The session with the game server.
class GameServerRequest {
public:
    std::string address;
    int port = 0;
    int serverCode = 0;  // 0: the match is on another server
    int channel = -1, room = -1;
    int roomtime = 0;        // when the room was made, as the server tells it
    bool checkPing = false;  // a ping every second
};
