#pragma once

#include <cstdint>
#include <vector>

/// Numbers the things that live in one match; the range tells the kind. Every match begins with a fresh one.
class ZKIDGenerator {
public:
    static constexpr int INSTANCEID_INVALID = -1;
    static constexpr int INSTANCEID_MIN = 0, INSTANCEID_MAX = 99'999'999, INSTANCEID_CAPACITY = 100'000'000;
    static constexpr uint32_t USERID_INVALID = 0;
    static constexpr int GENERATE_COUNT_MAX = 1000;

    /// The match's generator, for units and missiles: the same numbers on every client.
    static ZKIDGenerator* Singleton();
    /// Numbers basis buffs, which would use up the match's thousand.
    static ZKIDGenerator* BasisBuffs();
    /// Numbers effects, sounds and screen markers: each player's camera makes another number of them.
    static ZKIDGenerator* Presentation();
    static void StartMatch();  // fresh generators for units and basis buffs

    /// The kind is read from a unit's type code. -1 when there is none left.
    int GenerateID(uint32_t entityTypeCode);
    void WasteID(int id) { contWastedID.push_back(id); }
    bool ExtractWastedID(uint32_t entityTypeCode, int& id);
    int GeneratedCount() const { return currGeneratedCount; }

    static constexpr bool IsHeroID(int id) { return id >= 0 && id <= 49; }
    static constexpr bool IsMinionID(int id) { return id >= 50 && id <= 199; }  // neutral monsters too
    static constexpr bool IsNonStructureID(int id) { return id >= 200 && id <= 250; }
    static constexpr bool IsEffectID(int id) { return id / 1'000'000 == 4; }
    static constexpr bool IsSoundID(int id) { return id / 1'000'000 == 5; }
    static constexpr bool IsAffectID(int id) { return id / 1'000'000 == 6; }
    static constexpr bool IsUpdatorID(int id) { return id / 1'000'000 == 7; }
    static constexpr bool IsUIID(int id) { return id / 1'000'000 == 7; }
    static constexpr bool IsMissileID(int id) { return id / 1'000'000 == 8; }
    static constexpr bool IsETCID(int id) { return id >= 10'000'000 && id <= INSTANCEID_MAX; }
    static constexpr bool IsInstantID(int id) { return id >= INSTANCEID_MIN && id <= INSTANCEID_MAX; }

    std::vector<int> contWastedID;  // given back, in that order
    int currGeneratedCount = 0;     // fresh ones only
    int maxGenerateCount = GENERATE_COUNT_MAX;
    int allocatedLastID_Hero = 0;  // the next one; all others are the last one handed out
    int allocatedLastID_Minion = 50;
    int allocatedLastID_Structure = 200;
    int allocatedLastID_Effect = 4'000'000;
    int allocatedLastID_Sound = 5'000'000;
    int allocatedLastID_Affect = 6'000'000;
    int allocatedLastID_Updator = 7'000'000;
    int allocatedLastID_UI = 7'000'000;
    int allocatedLastID_Missile = 8'000'000;
    int allocatedLastID_ETC = 10'000'000;
};
