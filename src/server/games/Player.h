#pragma once

#include <cstdint>
#include <vector>

#include "net/game/Packets.h"

class Room;

/// A client's connection to the game server. Signed in, it stands for a player.
class Player {
public:
    virtual ~Player() = default;
    virtual void Send(std::vector<uint8_t> packet) = 0;
    virtual void HangUp() = 0;  // what the client has not read by then is lost

    template <class Record>
    void Say(const Record& record) {
        Send(MakePacket(record));
    }

    UserData user{};        // `usn` is 0 before he has signed in
    int64_t heard = 0;      // when he said something last, milliseconds
    int32_t code = 0;       // what the client takes for the server's number
    Room* room = nullptr;   // where he is
    Room* offer = nullptr;  // a match that he may take
};
