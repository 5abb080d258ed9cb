#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

/// One stage of a dungeon: its map, its price, what it gives, and its waves of monsters.
struct StageData {
    static constexpr int Slots = 5;     // monsters a wave
    static constexpr int BossSlot = 1;  // of the last wave

    struct GroundPoint {
        float x = 0, z = 0;
    };

    /// What makes a stage worth more for some days.
    struct Event {
        enum class Type { none, drop, dropRate, coin, exp, energy };
        Type type = Type::none;
        int start = 0, end = 0;
    };

    const std::vector<uint32_t>& getDrops() const;
    uint32_t getChampStone() const { return static_cast<uint32_t>(champStone); }
    int Clear() const;                                          // at the chosen difficulty
    const std::vector<std::array<int, Slots>>& Levels() const;  // likewise, of the monsters in each wave
    uint32_t BossID() const;                                    // the boss monster's number; 0 without one
    void addWave();
    void removeWave(int index);

    std::string map;  // scene
    int energy = 0, ticket = 0;
    std::string dropItems;  // codes with "," between them
    int champStone = 0;
    int exp = 0, coin = 0;
    bool isBoss = false;
    std::array<int, 3> clear{};          // stars by difficulty
    int restCount = 3;                   // elite plays left
    int initCount = 0;                   // elite plays renewed
    std::array<GroundPoint, 3> spawn{};  // where the squad stands
    Event::Type eventType = Event::Type::none;
    std::vector<std::array<int, Slots>> waveList;  // unique codes, -1 for none
    std::vector<std::array<int, Slots>> levelList;
    std::vector<std::array<int, Slots>> eliteLevelList;  // above the normal difficulty; empty: no others
    std::vector<std::array<GroundPoint, Slots>> spawnList;
    std::array<Event, 7> events{};

private:
    mutable std::vector<uint32_t> drops;
    mutable bool areDropsRead = false;
};

struct DungeonData {
    int code = 0;  // names its text, "dungeon" and the code
    std::string name, desc;
    int day = 7;  // on which it is open, Monday is 0; 7: every day
    bool isOpen = false;
    std::array<int, 3> clear{};
    std::vector<StageData> stageList;
};

/// What the stages of a challenge dungeon pay: for a share, and for the boss.
struct ChallengeDungeonRewardData {
    std::array<int, 6> reward{}, bonus{};
};

void RegisterDungeonData();
