#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// What the player has done in a battle that he fights alone. A battle is computed alike everywhere, so with this his
/// server plays it again and sees for itself how it has ended.
class BattleRecord {
public:
    struct Order {
        bool operator==(const Order&) const = default;

        int step = 0;                  // before which it was given, from 0
        std::vector<uint8_t> bytes{};  // as it goes through a turn; a single one tells who leads the champion
        bool IsOfLeader() const { return bytes.size() == 1; }
        bool IsForComputer() const { return bytes[0] != 0; }
    };

    void Add(std::vector<uint8_t> order);  // now
    void AddLeader(bool isComputer) { Add({isComputer}); }

    std::string Write() const;
    static std::optional<BattleRecord> Read(std::string_view text);  // none when it is damaged

    std::vector<Order> orders{};
    int steps = 0;  // of the whole battle
};
