#pragma once

#include <deque>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "server/games/Player.h"

/// A player's client without a network: keeps what it hears.
struct TestPlayer : Player {
    void Send(std::vector<uint8_t> packet) override { heard.push_back(std::move(packet)); }
    void HangUp() override { isCut = true; }

    /// The next packet of that kind; what came before it is forgotten.
    template <class Record>
    std::optional<Record> Hear() {
        while (!heard.empty()) {
            const auto packet = std::move(heard.front());
            heard.pop_front();
            if (auto record = ReadPacket<Record>(packet)) return record;
        }
        return std::nullopt;
    }
    template <class Record>
    bool Hears() {
        return Hear<Record>().has_value();
    }
    /// Everything that has come, by name.
    std::string All() {
        std::string names;
        for (const auto& packet : std::exchange(heard, {}))
            names += NameOf(IdOf(packet)) + " ";
        return names;
    }

    std::deque<std::vector<uint8_t>> heard;
    bool isCut = false;
};
