/*
 * Reads the JSON table "ItemData" into items by code, drop lists by id and three boards of gifts,
 * and hands out pointers to them. The constructor loads at once. The reading helpers throw on bad
 * data and `Load` catches that in one place, logs it and keeps what was read before. Pointers to
 * items lead into the map, so they hold only until the next `Load`.
 */
#include "data/ItemManager.h"

#include <stdexcept>

#include "data/ServerValues.h"
#include "data/ZKLocalization.h"
#include "data/ZKResourceInfoDefine.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

using engine::Json;
using engine::ToText;

ItemManager* ItemManager::Singleton() {
    static engine::Single<ItemManager> manager;
    return &*manager;
}

std::string ItemData::name() const {
    return ZKLocalization::getString("item" + ToText(code));
}

static ItemData ReadItem(const Json& row) {
    RequiredValues values(row);
    ItemData item;
    item.code = values.Uint("code");
    item.icon = values.Int("icon");
    item.reqLv = values.Int("reqlv");
    item.statid = values.Int("statid");
    item.optid = values.Int("optid");
    // `Parts` has int as its fixed base, so any number may be cast first and checked for its range
    // afterwards.
    item.parts = static_cast<ItemInfo::Parts>(values.Int("parts"));
    if (item.parts < ItemInfo::Weapon || item.parts > ItemInfo::Material) values.Blame("parts");
    // The position of a letter is the value in `Grade`: "R" is found at 2, which is Rare. A change
    // in the order of that enum has to be made here too.
    static constexpr std::string_view grades = "PNRE";
    const std::string letter = values.Text("grade");
    // Exactly one letter is wanted; the test of the size also keeps an empty text from being
    // searched by its end mark.
    const size_t grade = letter.size() == 1 ? grades.find(letter[0]) : std::string_view::npos;
    if (grade == std::string_view::npos) values.Blame("grade");
    // Thrown only after all members were read, and before the cast below could turn "not found"
    // into a grade.
    if (!values.fault.empty()) throw std::runtime_error(ToText(item.code) + ": " + values.fault);
    item.grade = static_cast<ItemInfo::Grade>(grade);
    return item;
}

/// One number after the other in the members of an object that are named `first` and so on.
static std::array<int, 3> Numbers(const Json& group, int name) {
    // The members are named by numbers, so 5 looks up "5". A text such as "5,1000,1" becomes the
    // numbers 5, 1000 and 1.
    const std::vector<std::string> texts = engine::Split(group[ToText(name)].Text(), ',');
    std::array<int, 3> numbers{};
    bool isFine = texts.size() == numbers.size();
    // Stops at the first part that isn't a number; with a wrong count of parts it doesn't start,
    // so `texts` is never read past its end.
    for (size_t i = 0; isFine && i < numbers.size(); ++i)
        isFine = engine::ReadInt(texts[i], numbers[i]);
    if (!isFine) throw std::runtime_error("three numbers are wanted in " + ToText(name));
    return numbers;
}

/// A day of the monthly attendance: kind, count and level.
static ItemInfo ReadCheckIn(const std::array<int, 3>& numbers) {
    const auto [kind, count, level] = numbers;
    ItemInfo item;
    item.count = count;
    item.level = level;
    // These kinds are already the codes of stacks, and the type stays Equipment as by default.
    // Kind 5 with count 1000 becomes 1000 coins; kinds 7 and 8 stand for the champion with id 1
    // and his stones.
    if (kind >= 1 && kind <= 4) item.code = static_cast<uint32_t>(kind);
    if (kind == 5) item.type = ItemInfo::Misc, item.code = ItemInfo::Coin;
    if (kind == 6) item.type = ItemInfo::Misc, item.code = ItemInfo::Ruby;
    if (kind == 7) item.type = ItemInfo::Champ, item.code = 1;
    if (kind == 8) item.type = ItemInfo::Stone, item.code = 1;
    return item;
}

// The numbers are type, code and count as they are in the enums of `ItemInfo`: "3,10020,50" is 50
// rubies.
static ItemInfo ReadGift(const std::array<int, 3>& numbers) {
    ItemInfo item;
    item.type = static_cast<ItemInfo::Type>(numbers[0]);
    item.code = static_cast<uint32_t>(numbers[1]);
    item.count = numbers[2];
    return item;
}

// The size of the board decides how many members are read, counted up from `first`. One that isn't
// three numbers throws, and the entries before it stay filled.
template <size_t Size>
static void ReadBoard(std::array<ItemInfo, Size>& board, const Json& group, int first,
                      ItemInfo (*read)(const std::array<int, 3>&)) {
    for (size_t i = 0; i < Size; ++i)
        board[i] = read(Numbers(group, first + static_cast<int>(i)));
}

void ItemManager::Load() {
    itemDic.clear();
    const auto text = ZKResourceInfoDefine::ReadText("ItemData");
    if (!text) return;
    std::string error;
    const auto table = Json::Parse(*text, &error);
    if (!table) return engine::Log::Error("ItemData: {0}", error);
    // The order matters when something is wrong: items come first, then drops, then the boards,
    // and a fault skips all that follows it.
    try {
        for (const Json& row : (*table)["relic"].Elements()) {
            ItemData item = ReadItem(row);
            // When a code occurs twice, the later row wins.
            itemDic.insert_or_assign(item.code, std::move(item));
        }
        const std::vector<Json>& drops = (*table)["drop"].Elements();
        // Ids count from 1, so one more place is needed: three drops allow ids up to 3.
        dropTable.assign(drops.size() + 1, {});
        for (const Json& drop : drops) {
            const uint32_t id = GetUintValue(drop, "dropid");
            // Checked before the id is used as an index below. Ids may come in any order but can't
            // be higher than the number of rows.
            if (id >= dropTable.size()) throw std::runtime_error("drop " + ToText(id) + " is out of range");
            for (const Json& code : drop["item"].Elements())
                dropTable[id].push_back(static_cast<uint32_t>(code.Integer()));
        }
        // Attendance is numbered from "1" in the file but from 0 in the array, so day "31" lands
        // at index 30. The spin starts at "0" in both.
        ReadBoard(monthlyEventTable, (*table)["checkin"], 1, ReadCheckIn);
        ReadBoard(sevenDaysTable, (*table)["SevenDays"], 1, ReadGift);
        ReadBoard(spinItem, (*table)["SpinItem"], 0, ReadGift);
    } catch (const std::runtime_error& fault) {
        engine::Log::Error("ItemData: {0}", fault.what());
    }
}

const ItemData* ItemManager::item(uint32_t code) const {
    const auto found = itemDic.find(code);
    return found == itemDic.end() ? nullptr : &found->second;
}

template <size_t Size>
static const ItemInfo* At(const std::array<ItemInfo, Size>& board, int index) {
    // The sign is tested first, so the cast to an unsigned type only ever sees indexes from 0 up.
    return index >= 0 && static_cast<size_t>(index) < Size ? &board[index] : nullptr;
}

const ItemInfo* ItemManager::getMonthlyItem(int day) const {
    return At(monthlyEventTable, day);
}
const ItemInfo* ItemManager::GetSevenDaysItem(int day) const {
    return At(sevenDaysTable, day);
}
const ItemInfo* ItemManager::GetSpinItem(int id) const {
    return At(spinItem, id);
}
