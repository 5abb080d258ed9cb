#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <span>
#include <string_view>
#include <vector>

/// Scrambles what goes one way through a connection: each byte with one of the key's two, in turn, on from packet to
/// packet. Doing it again on the other side brings the bytes back.
class PacketKey {
public:
    static constexpr int First = 0x5DA7;  // both sides use it until the server has chosen another one

    PacketKey() { Set(First); }
    void Set(int key);  // its low 16 bits; the next byte takes the lower one
    void Scramble(std::span<uint8_t> bytes);

private:
    std::array<uint8_t, 2> PasswordKey{};
    size_t PassworkOffset = 0;
};

/// Puts whole packets together from the pieces in which they arrive.
class PacketReceiver {
public:
    /// False when the size of a packet makes no sense: nothing that follows can be understood.
    bool Add(std::string_view received);
    std::vector<uint8_t> Next();  // the oldest whole packet; empty when there is none

    PacketKey key;

private:
    std::vector<uint8_t> packetData;  // of the packet that is arriving
    std::deque<std::vector<uint8_t>> whole;
};
