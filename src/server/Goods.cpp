/*
 * Changes what a player owns in the course of one command and writes the outcome into the
 * command's answer. Payments and gifts of currency alter `command.account` in memory, while items,
 * champions and the diary are saved to the database at once. Rewards come in as text or as
 * `ItemInfo` and branch into currencies, soul stones, champions and items. Keep() and GiveStones()
 * also note what has changed, and Tell() or TellOne() reads those notes, so telling must come
 * after the last change.
 */
#include "server/Goods.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "data/ItemManager.h"
#include "data/ItemOptions.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "server/Diary.h"

using engine::Json;

int Draw(int low, int high) {
    return engine::Random::Range(low, high + 1);
}
bool IsDrawn(int percent) {
    // With 30 percent the numbers 1 to 30 count as drawn; 0 never is, and 100 always.
    return Draw(1, 100) <= percent;
}

// Items --------------------------------------------------------------------------------------------------------------

void Item::Fields(Columns& row) {
    // The SQL further down spells out some of these names, such as `usn`, `isWorn` and `count`, so
    // a column renamed here must be renamed there too.
    row("id", id);
    row("usn", usn);
    row("code", code);
    row("level", level);
    row("exp", exp);
    row("count", count);
    row("bind", bind);
    row("magic", magic);
    row("isWorn", isWorn);
    row("stat", stats);
    row("value", values);
}

Json Item::Tell() const {
    Json item = Json::Object({{"itemid", id},
                              {"relicid", code},
                              {"lv", level},
                              {"exp", exp},
                              {"cnt", count},
                              {"state", isWorn ? 1 : 0},
                              {"belong", bind},
                              {"gm", magic}});
    // The slots are told from 1, as "p1" with its value "p1v" up to "p3" and "p3v", and empty ones
    // are told as 0.
    for (size_t i = 0; i < stats.size(); ++i) {
        const std::string name = "p" + std::to_string(i + 1);
        item[name] = stats[i];
        item[name + "v"] = values[i];
    }
    return item;
}

static const ItemData& RowOf(uint32_t code) {
    // Stands in for codes that the tables don't know, so that callers can read a grade or a part
    // without a check for null.
    static const ItemData none;
    const ItemData* row = ItemManager::Singleton()->item(code);
    return row ? *row : none;
}
ItemInfo::Grade Item::Grade() const {
    return RowOf(code).grade;
}
ItemInfo::Parts Item::Parts() const {
    return RowOf(code).parts;
}

// Slot 0 takes the stat that the item's row prescribes, the others draw one from its option group.
// Stats are stored one higher than the tables count them, because 0 means none. With the group {4,
// 7, 9} and a 5 in slot 0, slot 1 can get 8 or 10. The stat that a slot holds already may come
// again. The slot must be 0 to 2, the size of the arrays.
void Item::DrawOption(int slot) {
    const auto place = static_cast<size_t>(slot);
    const ItemData& row = RowOf(code);
    int stat = row.statid;
    if (slot > 0) {
        std::vector<int> free;
        for (const int one : ItemOptions::Group(row.optid))
            if (std::find(stats.begin(), stats.end(), one + 1) == stats.end() || stats[place] == one + 1)
                free.push_back(one + 1);
        // Nothing is left to draw, and the slot stays as it was.
        if (free.empty()) return;
        stat = DrawOne(free);
    }
    // Stats beyond the first have the limits of one grade lower.
    const auto [low, high] = ItemOptions::Limits(stat - 1, row.grade - (slot > 0 ? 1 : 0));
    constexpr int steps = 100;
    stats[place] = stat;
    // One of 101 even steps between the limits: from 10 to 20, a draw of 25 gives 12.5.
    values[place] = low + (high - low) * static_cast<float>(Draw(0, steps)) / steps;
}

// Paying -------------------------------------------------------------------------------------------------------------

static void Pay(int& purse, int price) {
    // A negative price would add to the purse. The check comes before the subtraction, so a
    // refusal leaves the purse untouched, and paying the exact amount leaves 0.
    if (price < 0 || purse < price) throw Refusal{Refusal::Failed};
    purse -= price;
}

void Goods::PayCoins(int price) {
    Pay(command.account.coin, price);
}

void Goods::PayRubies(int price) {
    // Paying comes first, so that a refusal never reaches the diary.
    Pay(command.account.ruby, price);
    Diary diary = Diary::Today(command);
    diary.rubiesSpent += price;
    command.database.Save(diary);
}

Item Goods::Stack(uint32_t code) const {
    const auto found = command.database.All<Item>("WHERE usn = ? AND code = ?", command.account.usn, code);
    // The new stack is not saved yet and holds 0, so Use() refuses to take anything from it.
    return found.empty() ? Item{.usn = command.account.usn, .code = code, .count = 0} : found.front();
}

void Goods::Use(uint32_t stack, int count) {
    Item item = Stack(stack);
    // A stack that is used up stays in the table with a count of 0, which is why Held() asks for
    // more than 0.
    Pay(item.count, count);
    Keep(item);
}

Item Goods::OwnItem(uint32_t key) const {
    const auto item = command.database.Find<Item>(key);
    // An unknown key and another player's item are refused alike.
    if (!item || item->usn != command.account.usn) throw Refusal{Refusal::Failed};
    return *item;
}

Champion Goods::OwnChampion(uint32_t id) const {
    const auto champion = command.database.Find<Champion>(command.account.usn, id);
    // GiveStones() may save a record for a champion whom the player hasn't got, so a record alone
    // proves nothing; grade 0 means not owned.
    if (!champion || champion->grade == 0) throw Refusal{Refusal::Failed};
    return *champion;
}

int64_t Goods::Held() const {
    command.database.Know<Item>();
    return command.database.Number("SELECT COUNT(*) FROM items WHERE usn = ? AND NOT isWorn AND count > 0",
                                   command.account.usn);
}

// Giving -------------------------------------------------------------------------------------------------------------

void Goods::Give(const std::string& rewards) {
    if (rewards.empty()) return;
    for (const std::string& text : engine::Split(rewards, ',')) {
        ItemInfo reward;
        // A part that can't be read is skipped, and the others are still given.
        if (reward.update(text)) Give(reward);
    }
}

void Goods::Give(const ItemInfo& reward) {
    constexpr uint32_t firstScroll = 10011, lastScroll = 10015, firstDrop = 5;  // a scroll calls an item of its list
    Account& account = command.account;
    const uint32_t code = reward.code;
    // Stones and champions go first, because their code is a champion's number and must not be
    // compared with the codes of currencies and scrolls below.
    if (reward.type == ItemInfo::Stone) return GiveStones(code, reward.count);
    if (reward.type == ItemInfo::Champ) return GiveChampion(code, std::max(reward.level, 1));
    if (code == ItemInfo::Coin) {
        account.coin += reward.count;
    } else if (code == ItemInfo::Ruby) {
        account.ruby += reward.count;
    } else if (code == ItemInfo::Energy) {
        account.energy += reward.count;
    } else if (code == ItemInfo::Experience) {
        account.Earn(reward.count, 0);
    } else if (code >= firstScroll && code <= lastScroll) {
        const auto& drops = ItemManager::Singleton()->dropTable;
        // Scroll 10012 draws from list 6: 10012 - 10011 + 5. Each scroll of the reward draws anew,
        // and a list beyond the table gives nothing.
        const size_t list = code - firstScroll + firstDrop;
        for (int i = 0; i < reward.count && list < drops.size(); ++i)
            GiveItem(DrawOne(drops[list]));
    } else {
        GiveItem(code, reward.count);
    }
}

void Goods::GiveItem(uint32_t code, int count) {
    // Codes without a row in the item tables are passed over silently, as are counts below 1.
    if (count <= 0 || !ItemManager::Singleton()->item(code)) return;
    if (code <= ItemInfo::LastStackable) {
        Item stack = Stack(code);
        stack.count = std::min(stack.count, Account::Most) + count;
        return Keep(stack);
    }
    // Other items don't stack: each one becomes a row of its own with its own drawn options. A
    // piece has as many options as its grade, a material none.
    while (count-- > 0) {
        Item item{.usn = command.account.usn, .code = code};
        const int options = item.Parts() == ItemInfo::Material ? 0 : item.Grade();
        for (int slot = 0; slot < options; ++slot)
            item.DrawOption(slot);
        Keep(item);
    }
}

void Goods::GiveStones(uint32_t champion, int count) {
    // Checked before the cast value can create a record for a champion that doesn't exist.
    if (champion < 1 || champion > static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp)) return;
    Champion record = command.database.Find<Champion>(command.account.usn, champion)
                          .value_or(Champion{.usn = command.account.usn, .id = champion});
    record.stones += count;
    command.database.Save(record);
    areStonesNew = true;
}

void Goods::GiveChampion(uint32_t champion, int grade) {
    auto record = command.database.Find<Champion>(command.account.usn, champion)
                      .value_or(Champion{.usn = command.account.usn, .id = champion});
    // Only a champion owned at this grade or above turns into stones; one of a lower grade rises
    // instead. Owned at 3, a gift of grade 2 brings the stones for 2, and a gift of 4 raises him,
    // up to the highest grade.
    if (record.grade >= grade) return GiveStones(champion, ChampInfo::StonesForOwned(grade));
    record.grade = std::min(grade, ChampInfo::HighestGrade);
    Keep(record);
}

// Saves first, because the lookup goes by id and new items all start with 0. The list has one
// entry for an id, in its latest state; an item changed again keeps its place there.
void Goods::Keep(Item item) {
    command.database.Save(item);
    const auto known = std::find_if(items.begin(), items.end(), [&](const Item& one) { return one.id == item.id; });
    if (known != items.end())
        *known = item;
    else
        items.push_back(item);
}
void Goods::Keep(Champion champion) {
    command.database.Save(champion);
    // Only the last champion kept is remembered, so an answer tells of one at most.
    newChampion = champion.id;
}
void Goods::Drop(uint32_t key) {
    command.database.Know<Item>();
    // Goes by the key alone, so the caller must have made sure that the player owns the item. It
    // leaves the list as well, or Tell() would still report it.
    command.database.Run("DELETE FROM items WHERE id = ?", key);
    std::erase_if(items, [key](const Item& item) { return item.id == key; });
}

void Reward(Command& command, int exp, int coins) {
    constexpr int boost = 50;  // percent
    Account& account = command.account;
    // Whole numbers, rounded down: 15 points bring 7 more. The answer lists base and boost
    // separately, and the account earns their sum.
    const int moreExp = account.exptime > command.now ? exp * boost / 100 : 0;
    const int moreCoins = account.cointime > command.now ? coins * boost / 100 : 0;
    command.answer["exp"] = exp;
    command.answer["coin"] = coins;
    command.answer["boostexp"] = moreExp;
    command.answer["boostcoin"] = moreCoins;
    command.answer["lvup"] = account.Earn(exp + moreExp, coins + moreCoins) ? "Y" : "N";
}

// Telling ------------------------------------------------------------------------------------------------------------

Json TellStones(Database& database, uint32_t usn) {
    Json stones = Json::Object();
    // Zeros for all champions first, so that those without a record are in the answer too.
    for (int id = 1; id <= ZKGlobalData::Singleton()->maxChamp; ++id)
        stones["cp" + std::to_string(id)] = 0;
    for (const Champion& champion : database.All<Champion>("WHERE usn = ?", usn))
        stones["cp" + std::to_string(champion.id)] = champion.stones;
    return stones;
}

Json TellFighters(Command& command, const std::vector<uint32_t>& champions) {
    Json answer = Json::Object({{"servertime", command.now.ToText()}, {"user", command.account.Tell()}});
    // Set in the answer only; the account keeps its own step.
    answer["user"]["tutorial"] = int{TutorialStep::Done};  // no lesson speaks when nobody plays
    Json &list = answer["champ"] = Json::List(), &items = answer["relic"] = Json::List();
    for (const uint32_t id : champions) {
        const auto champion = command.database.Find<Champion>(command.account.usn, id);
        // Champions whom the player doesn't own are left out rather than refused.
        if (!champion || champion->grade == 0) continue;
        list.Add(champion->Tell());
        for (const uint32_t key : champion->slots)
            if (const auto item = key ? command.database.Find<Item>(key) : std::nullopt) items.Add(item->Tell());
    }
    return answer;
}

void Goods::Tell() {
    TellOne();
    // Replaces the single item that TellOne() may have written, and leaves an empty list when no
    // item has changed.
    command.answer["relic"] = Json::List();
    for (const Item& item : items)
        command.answer["relic"].Add(item.Tell());
}

void Goods::TellAccount() {
    // Must come before the account is told, so that the answer has its state as of now.
    command.account.Refresh(command.now);
    command.answer["user"] = command.account.Tell();
}

void Goods::TellOne() {
    Json& answer = command.answer;
    TellAccount();
    if (areStonesNew) answer["champstone"] = TellStones(command.database, command.account.usn);
    if (newChampion)
        answer["champ"] = command.database.Find<Champion>(command.account.usn, newChampion).value_or(Champion()).Tell();
    if (!items.empty()) answer["relic"] = items.back().Tell();
}
