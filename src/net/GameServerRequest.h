#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// The session with the game server.
class GameServerRequest {
public:
    void SendGameTurnEvent(const std::vector<uint8_t>&, int) {}  // the first so many bytes
    void SendSyncCheck(int, int) {}                              // turn, checksum
    void SendGameLoading(int) {}                                 // percent
    void SendStorage() {}                                        // asks for the turns played so far
    void SendGameResult() {}                                     // the match is over
    void SendGiveUp() {}                                         // asks the own team to give up
    void SendGiveUpVote(bool) {}                                 // what the player says to it

    std::string address;
    int port = 0;
    int serverCode = 0;  // 0: the match is on another server
    int channel = -1, room = -1;
    float evalue = 0;        // how strong the players of the match are, for the web server
    int roomtime = 0;        // when the room was made, as the server tells it
    bool checkPing = false;  // a ping every second
    int turnTotalSize = 0;   // bytes of turns received
};
