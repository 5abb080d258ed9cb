#pragma once

#include <gtest/gtest.h>

#include <string>

#include "net/game/PacketStream.h"
#include "net/game/Packets.h"
#include "support/LoopbackServer.h"

/// The game server's end of a connection, played by the test.
class GamePeer {
public:
    /// Greets the client and chooses a key.
    explicit GamePeer(LoopbackServer::Client& client) : client(client) {
        MsgSC_AuthKeyNotify notice{.m_nKeyIdx = 5};
        notice.m_wKeys[5] = 0xBEEF;
        Say(notice);
        key.Set(notice.GetAuthKey());
        receiver.key.Set(notice.GetAuthKey());
    }

    template <class Record>
    void Say(const Record& record) {
        std::vector<uint8_t> packet = MakePacket(record);
        key.Scramble(packet);
        client.Write({packet.begin(), packet.end()});
    }
    /// The next packet, which must be that one.
    template <class Record>
    Record Hear() {
        std::vector<uint8_t> packet = receiver.Next();
        while (packet.empty()) {
            const std::string next = client.Read(1);
            if (next.empty() || !receiver.Add(next)) break;
            packet = receiver.Next();
        }
        const auto record = ReadPacket<Record>(packet);
        EXPECT_TRUE(record) << NameOf(IdOf(packet)) << " came instead of " << NameOf(Record::Id);
        return record.value_or(Record());
    }

private:
    LoopbackServer::Client& client;
    PacketKey key;
    PacketReceiver receiver;
};
