#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/ItemInfo.h"
#include "server/Commands.h"

/// A piece of equipment, a material or a stack that a player holds.
struct Item {
    static constexpr const char* Table = "items";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "usn";
    void Fields(Columns& row);
    engine::Json Tell() const;

    ItemInfo::Grade Grade() const;
    ItemInfo::Parts Parts() const;
    void DrawOption(int slot);  // the first one is the piece's own stat

    uint32_t id = 0, usn = 0;
    uint32_t code = 0;
    int level = 1, exp = 0, count = 1;
    uint32_t bind = 0;  // the one champion who may wear it; 0: all
    int magic = 0;      // options drawn anew so far
    bool isWorn = false;
    std::array<int, 3> stats{};      // from 1; 0: none
    std::array<double, 3> values{};  // at level 1
};

/// What a command takes from its player and gives to him, and how the answer tells of it.
class Goods {
public:
    explicit Goods(Command& command) : command(command) {}

    // The command is refused when he hasn't got it.
    void PayCoins(int price);
    void PayRubies(int price);
    void Use(uint32_t stack, int count);
    Item OwnItem(uint32_t key) const;
    Champion OwnChampion(uint32_t id) const;
    int64_t Held() const;  // stacks and pieces that nobody wears

    void Give(const std::string& rewards);  // as mails and tables have them: "R:0:20,I:5:3"
    void Give(const ItemInfo& reward);
    void GiveItem(uint32_t code, int count = 1);
    void GiveStones(uint32_t champion, int count);
    void GiveChampion(uint32_t champion, int grade);  // who has him already gets soul stones

    void Keep(Item item);  // as it is now
    void Keep(Champion champion);
    void Drop(uint32_t key);

    void TellAccount();
    /// The account and whatever has changed, under the names that all answers share.
    void Tell();
    void TellOne();  // likewise when the answer has room for a single item

    std::vector<Item> items;  // that have changed

private:
    Item Stack(uint32_t code) const;  // a new one when there is none

    Command& command;
    bool areStonesNew = false;
    uint32_t newChampion = 0;
};

/// What a game has brought, with what a boost adds to it.
void Reward(Command& command, int exp, int coins);
engine::Json TellStones(Database& database, uint32_t usn);  // soul stones of all champions
/// What `user_info_get` tells of the player, as far as it matters when these champions fight.
engine::Json TellFighters(Command& command, const std::vector<uint32_t>& champions);
/// A list of a player's items or champions: `TellAll<Item>(database, "WHERE usn = ? AND isWorn", usn)`.
template <class Record>
engine::Json TellAll(Database& database, std::string_view which, uint32_t usn) {
    engine::Json list = engine::Json::List();
    for (const Record& record : database.All<Record>(which, usn))
        list.Add(record.Tell());
    return list;
}

/// A number from `low` to `high`, both included.
int Draw(int low, int high);
bool IsDrawn(int percent);
template <class List>
const auto& DrawOne(const List& list) {
    if (list.empty()) throw Refusal{};
    return list[static_cast<size_t>(Draw(0, static_cast<int>(list.size()) - 1))];
}
