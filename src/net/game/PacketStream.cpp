/*
 * Turns the byte stream of a connection into whole packets and scrambles bytes with a two-byte
 * key. Received pieces are unscrambled as they arrive, cut by the size in each head and queued
 * until fetched.
 */
#include "net/game/PacketStream.h"

#include "net/game/Packets.h"

void PacketKey::Set(int key) {
    PasswordKey = {static_cast<uint8_t>(key), static_cast<uint8_t>(key >> 8)};
    PassworkOffset = 0;
}

void PacketKey::Scramble(std::span<uint8_t> bytes) {
    for (uint8_t& byte : bytes) {
        byte ^= PasswordKey[PassworkOffset];
        PassworkOffset ^= 1;
    }
}

bool PacketReceiver::Add(std::string_view received) {
    const size_t known = packetData.size();
    packetData.insert(packetData.end(), received.begin(), received.end());
    // Only the new bytes: what is left of an earlier piece is unscrambled already, and a second
    // time would garble it.
    key.Scramble(std::span(packetData).subspan(known));

    auto first = packetData.begin();
    while (packetData.end() - first >= static_cast<ptrdiff_t>(PacketHead)) {
        const size_t size = first[2] | static_cast<size_t>(first[3]) << 8;
        // A size below 4 must fail here: with 0, the loop would never advance.
        if (size < PacketHead || size > LargestPacket) return false;
        const auto end = static_cast<ptrdiff_t>(size);
        if (packetData.end() - first < end) break;
        whole.emplace_back(first, first + end);
        first += end;
    }
    packetData.erase(packetData.begin(), first);
    return true;
}

std::vector<uint8_t> PacketReceiver::Next() {
    if (whole.empty()) return {};
    std::vector<uint8_t> oldest = std::move(whole.front());
    whole.pop_front();
    return oldest;
}
