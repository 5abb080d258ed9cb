#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "data/ZKStatusData.h"

namespace engine {
class Json;
class Texture;
}  // namespace engine

/// Something that an account holds or is given: a piece of equipment, a stack, a champion's soul stones, a champion or
/// an amount of money.
class ItemInfo {
public:
    enum Type : int { Equipment, Stone, Champ, Misc, Craft };  // the last one: what the workshop can make
    enum Grade : int { Piece, Normal, Rare, Epic };
    enum Parts : int { Weapon, Armor, Shoes, Gloves, Accessary, Charm, Material };

    enum Code : uint32_t {
        EnchantStone = 1,
        Ticket = 5,
        LastStackable = Ticket,
        Coin = 10010,
        Ruby = 10020,
        NoReward = 10030,
        Energy = 10050,
        Experience = 10051,
        Key = 10052,
    };

    ItemInfo() = default;
    explicit ItemInfo(const engine::Json& item) { update(item); }  // the server's object

    // Reading changes nothing when something is wrong; `fault` then names it.
    bool update(const engine::Json& item, std::string* fault = nullptr);
    bool update(const std::string& reward);  // a reward's text: "I:301:1", "R:0:20"
    void update(const ItemInfo& item);       // the same thing as it is now; who wears it feels it

    void setOption(int slot, int stat, float value);

    std::string name() const;
    std::string ToString(int form) const;  // with the colour of its grade; 1: in brackets, 0: without
    std::string getOption(int slot) const;
    std::string getOptionDetail(int slot) const;
    std::string getSortValue() const;   // grows as the first option weakens
    float OptionValue(int slot) const;  // at the item's level
    int EpicTier() const;               // 1 to 3 by the first option; 0 for what isn't epic

    // From the table of items.
    int icon() const;
    int reqLv() const;
    int reqChamp() const;
    Grade grade() const;
    Parts parts() const;
    int optid() const;
    static std::shared_ptr<engine::Texture> GetItemTexture(int code);  // null without one

    int price() const;       // coins for one piece, when it is sold
    int magicPrice() const;  // coins for drawing an option anew
    static int Price(uint32_t code, Grade grade);
    static int MagicPrice(int magic, Grade grade);

    bool IsStack() const { return code <= LastStackable; }
    bool IsPrecious() const { return grade() == Epic; }  // its owner is asked before it is sold or taken apart
    /// May be used up as material: neither worn, raised, bound nor drawn anew.
    bool IsDitchable() const { return !equiped && level <= 1 && bind == 0 && magic == 0; }

    uint32_t key = 0;   // of the held item; 0 for rewards
    uint32_t code = 0;  // of the table, `Code`, or the champion's id
    Type type = Equipment;
    int level = 0;  // for a champion: the new grade
    int exp = 0;
    int count = 1;
    uint32_t bind = 0;                      // the one champion who may wear it; 0: all
    int magic = 0;                          // options drawn anew so far
    bool equiped = false;                   // for a champion: he was owned already
    std::array<int, 3> option{-1, -1, -1};  // stats, -1: none
    std::array<float, 3> value{};           // at level 1
    ZKStatusData status;                    // what the options give at the item's level
};
