#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "data/ZKStatusData.h"

class InvenInfo;
class ItemInfo;
namespace engine {
class Json;
}

/// One champion as an account holds it: stars, level, soul stones, equipment and the stats that follow from them.
class ChampInfo {
public:
    static constexpr int SlotMax = 6, HighestGrade = 5;
    /// Three ratings of 1 to 5 and the number of a trait text; null when there is no such champion.
    static const int* Summary(uint32_t champ);

    explicit ChampInfo(uint32_t champid);

    std::string name() const;
    /// The server's champion object. Reading changes nothing when something is wrong; `fault` then names it.
    bool updateInfo(const engine::Json& info, std::string* fault = nullptr);
    bool setCube(const engine::Json& data,
                 std::string* fault = nullptr);  // equipment; none keeps the slots as they are
    void updateItem(uint32_t item);
    std::shared_ptr<ItemInfo> getEquip(int slot) const;
    void SetOriginalStatus();

    int reqStoneGradeUp() const { return StonesForGrade(grade); }  // 0 at the highest grade
    int reqCoinGradeUp() const { return CoinsForGrade(grade); }
    int reqCoinLevelUp() const { return CoinsForLevel(level); }  // for one level
    int reqCoinLevelUpMax() const;                               // up to the player's level
    static int StonesForGrade(int grade);                        // the next one after it
    static int StonesForOwned(int grade);  // what one with that grade turns into who is owned already
    static int CoinsForGrade(int grade);
    static bool CanRise(int grade, int stones);  // or be summoned, with so many
    static constexpr bool CanLevelUp(int level, int playerLevel) { return level < playerLevel; }
    bool CanLevelUp() const;  // below the player's own
    static int CoinsForLevel(int level);
    static int CoinsForLevels(int from, int to);
    void checkLevelUp();  // offers levels
    bool checkUpgrade();  // offers the next star, or to summon him; false: stones are missing

    uint32_t id = 0;
    int level = 1;
    uint32_t exp = 0;  // within the level
    int grade = 0;     // stars, 0 to 5; 0: not owned
    int stone = 0;     // soul stones
    int win = 0, lose = 0;
    int rwin = 0, rlose = 0;                // in ranked matches
    std::array<uint32_t, SlotMax> items{};  // equipped keys: weapon, armor, shoes, gloves, accessary, charm; 0: empty
    std::shared_ptr<InvenInfo> inven;       // what the keys refer to; null: the player's own
    // Shared with the units that fight with them; the blocks themselves are never replaced.
    std::shared_ptr<ZKStatusData> originalStatus = std::make_shared<ZKStatusData>();
    std::shared_ptr<ZKStatusData> statusItems = std::make_shared<ZKStatusData>();
    std::shared_ptr<ZKStatusData> finalStatus = std::make_shared<ZKStatusData>();

private:
    void AddUpItems();
};
