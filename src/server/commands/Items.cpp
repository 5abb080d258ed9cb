// Equipment, the workshop, and champions that grow.

#include <algorithm>
#include <utility>

#include "account/ChampInfo.h"
#include "account/CraftManager.h"
#include "account/ItemRules.h"
#include "account/Prices.h"
#include "data/ItemManager.h"
#include "engine/base/Text.h"
#include "server/Diary.h"
#include "server/Goods.h"

using engine::Json;

// Wearing ------------------------------------------------------------------------------------------------------------

/// A piece of equipment is bound to the first champion who wears it.
static void Equip(Command& command) {
    // Takes off whatever is in the slot, then puts on the piece named by "relic". A request
    // without one just empties the slot.
    Goods goods(command);
    Champion champion = goods.OwnChampion(static_cast<uint32_t>(command.Int("champid")));
    const int slot = command.Int("slot");
    // Must come before the cast below, which would turn a negative slot into a huge index.
    if (slot < 0 || slot >= static_cast<int>(champion.slots.size())) throw Refusal{};
    // A reference into the champion: emptying or filling it changes what is saved at the end.
    uint32_t& worn = champion.slots[static_cast<size_t>(slot)];
    if (worn != 0) {
        // The piece comes off but keeps its bind, so it stays bound to this champion.
        Item before = goods.OwnItem(std::exchange(worn, 0));
        before.isWorn = false;
        goods.Keep(before);
    }
    if (command.message.Find("relic")) {
        Item item = goods.OwnItem(static_cast<uint32_t>(command.Int("relic")));
        // Asked before bind is set below, as the answer depends on whom the piece was bound to
        // until now.
        const auto wear = ItemRules::CheckWear(item.code, item.bind, item.level, champion.id, champion.level);
        if (item.Parts() != slot || wear != ItemRules::Wear::Allowed) throw Refusal{};
        item.isWorn = true;
        worn = item.id;
        item.bind = champion.id;
        goods.Keep(item);
    }
    command.database.Save(champion);
    command.answer["champ"] = champion.Tell();
    Json& relics = command.answer["relic"] = Json::List();
    for (const Item& item : goods.items)
        relics.Add(item.Tell());
}

static void Sell(Command& command) {
    Goods goods(command);
    Item item = goods.OwnItem(static_cast<uint32_t>(command.Int("relic")));
    const int count = command.Int("cnt");
    // The count comes from the client. Zero or less would pay nothing or take coins and enlarge
    // the stack.
    if (!ItemRules::IsForSale(item.code) || item.isWorn || count < 1 || count > item.count) throw Refusal{};
    // Worked out in 64 bits, since a large stack can pass the range of int: 50,000 coins times
    // 100,000 pieces is 5,000,000,000. The cap then makes the cast to int fit.
    const int64_t price = int64_t{ItemInfo::Price(item.code, item.Grade())} * count;
    command.account.coin += static_cast<int>(std::min<int64_t>(price, Account::Most));
    item.count -= count;
    // A stack sold in part stays with the rest; one sold to the last piece is dropped, so none
    // with a count of 0 remains.
    if (item.count > 0)
        goods.Keep(item);
    else
        goods.Drop(item.id);
    goods.TellAccount();
}

// Raising ------------------------------------------------------------------------------------------------------------

static void Enchant(Command& command) {
    Goods goods(command);
    Account& account = command.account;
    Item item = goods.OwnItem(static_cast<uint32_t>(command.Int("relic")));
    // This is the level to reach, not the number of steps.
    const int level = command.Int("lv");
    // While a piece is worn, its bind names the wearer, as Equip sets both together. For one that
    // lies in the bag 0 is passed instead of a champion's level.
    const int wearer = item.isWorn ? goods.OwnChampion(item.bind).level : 0;
    if (!ItemRules::IsEquipment(item.code) || level <= item.level ||
        ItemRules::CheckRaise(level, wearer) != ItemRules::Raise::Allowed)
        throw Refusal{};
    // The cost covers all steps from the present level to the new one, so it is worked out before
    // the level changes.
    const int stones = ItemRules::StonesForLevels(item.code, item.level, level);
    goods.Use(ItemInfo::EnchantStone, stones);
    int* const raised[] = {&account.enchant1, &account.enchant2, &account.enchant3, &account.enchant4,
                           &account.enchant5};
    // Each counter stands for one step: 10, 20, 30, 40 and 50. A rise from 8 to 21 passes 10 and
    // 20 and raises enchant1 and enchant2; one from 10 to 19 passes none, as 10 was counted when
    // it was reached.
    for (int i = 0; i < 5; ++i)
        if (const int step = (i + 1) * 10; item.level < step && level >= step) ++*raised[i];
    // Counts the levels gained, 13 for a rise from 8 to 21, and so has to come before the new
    // level is stored.
    CountQuest(command, QuestData::ItemLevelUp, level - item.level);
    item.level = level;
    goods.Keep(item);
    goods.TellAccount();
    command.answer["relic"] = item.Tell();
    command.answer["es"] = stones;
}

namespace {

/// An option as it was before it was drawn anew.
struct OldOption {
    // The id is the only key and comes back to the client as "gmid". DrawMagic keeps just the
    // latest row of each player, so only his last draw can be undone.
    static constexpr const char* Table = "oldoptions";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "usn";
    void Fields(Columns& row) {
        row("id", id);
        row("usn", usn);
        row("item", item);
        row("slot", slot);
        row("stat", stat);
        row("value", value);
    }

    int id = 0;
    uint32_t usn = 0, item = 0;
    int slot = 0, stat = 0;
    double value = 0;
};

}  // namespace

static void DrawMagic(Command& command) {
    Goods goods(command);
    Item item = goods.OwnItem(static_cast<uint32_t>(command.Int("itemid")));
    const int slot = command.Int("slot");
    // Only the options at 1 and 2 can be drawn anew, and only where there is one already; a stat
    // of 0 marks an empty place.
    if (slot < 1 || slot > 2 || item.stats[static_cast<size_t>(slot)] == 0) throw Refusal{};
    // The price depends on how often the piece has been drawn, so it is taken before magic rises.
    goods.PayCoins(ItemInfo::MagicPrice(item.magic, item.Grade()));
    OldOption old{.usn = item.usn,
                  .item = item.id,
                  .slot = slot,
                  .stat = item.stats[static_cast<size_t>(slot)],
                  .value = item.values[static_cast<size_t>(slot)]};
    // Saved first, because that gives the row its id, which the next line needs to spare it while
    // the player's older ones go.
    command.database.Save(old);
    command.database.Run("DELETE FROM oldoptions WHERE usn = ? AND id <> ?", old.usn, old.id);
    item.DrawOption(slot);
    ++item.magic;
    ++command.account.grantmagic;
    goods.Keep(item);
    CountQuest(command, QuestData::ItemMagic);
    command.answer["gmid"] = old.id;
    goods.TellOne();
}

static void UndoMagic(Command& command) {
    const auto old = command.database.Find<OldOption>(command.Int("gmid"));
    // The number comes from the client and may belong to another player's row.
    if (!old || old->usn != command.account.usn) throw Refusal{};
    Goods goods(command);
    Item item = goods.OwnItem(old->item);
    if (item.magic == 0) throw Refusal{};  // another one, which has got its number
    item.stats[static_cast<size_t>(old->slot)] = old->stat;
    item.values[static_cast<size_t>(old->slot)] = old->value;
    // Only the option goes back. The coins stay spent and magic keeps its count, so the next draw
    // costs no less for having been undone.
    goods.Keep(item);
    // Without the row, the same draw cannot be undone a second time over a later state of the
    // piece.
    command.database.Run("DELETE FROM oldoptions WHERE id = ?", old->id);
    goods.TellOne();
}

// Workshop -----------------------------------------------------------------------------------------------------------

static void Extract(Command& command) {
    struct Yield {
        int low, high;
    };
    // Enchant stones, great ones, magic powder, great powder: the stacks 1 to 4, by grade.
    static constexpr Yield yields[3][4] = {
        {{2, 4}, {0, 0}, {1, 2}, {0, 0}}, {{6, 10}, {0, 1}, {3, 5}, {0, 1}}, {{15, 25}, {2, 3}, {8, 12}, {1, 2}}};
    Goods goods(command);
    int gathered[4] = {}, count = 0, price = 0;
    for (const std::string& text : engine::Split(command.Text("item"), ',')) {
        uint32_t key = 0;
        if (!engine::ReadInt(text, key) || ++count > ItemRules::MostExtracted) throw Refusal{};
        const Item item = goods.OwnItem(key);
        if (item.isWorn || !ItemRules::IsEquipment(item.code)) throw Refusal{};
        price += Prices::Extract(item.Grade());
        for (int i = 0; i < 4; ++i)
            gathered[i] += Draw(yields[item.Grade() - 1][i].low, yields[item.Grade() - 1][i].high);
        // Rounded down for each piece: two pieces with 7 stones each give 3 + 3 = 6, not 7.
        gathered[0] += ItemRules::StonesForLevels(item.code, 1, item.level) / 2;  // half of what was put in
        goods.Drop(key);
    }
    // Paid in one sum when every piece has been checked; the yields are handed out only after
    // that.
    goods.PayCoins(price);
    // Index 0 is item 1 and so on. The names below follow the same order, so the two must change
    // together.
    for (uint32_t i = 0; i < 4; ++i)
        goods.GiveItem(i + 1, gathered[i]);
    static constexpr const char* names[] = {"es", "ses", "mp", "smp"};
    for (int i = 0; i < 4; ++i)
        command.answer[names[i]] = gathered[i];
    command.answer["extractcnt"] = count;
    command.account.extract += count;
    CountQuest(command, QuestData::ItemExtract, count);
    goods.TellAccount();
    Json& relics = command.answer["relics"] = Json::List();
    for (const Item& item : goods.items)
        relics.Add(item.Tell());
}

static void Craft(Command& command) {
    // Null for a recipe that does not exist.
    const RecipeInfo* recipe = CraftManager::Singleton()->GetRecipe(static_cast<uint32_t>(command.Int("recipe")));
    if (!recipe) throw Refusal{};
    Goods goods(command);
    goods.PayCoins(static_cast<int>(recipe->price));
    std::vector<Item> offered;
    for (const Json& key : command.List("materials")) {
        const Item item = goods.OwnItem(static_cast<uint32_t>(engine::IntOr(key.ToText())));
        // A worn piece is passed over, not refused; the recipe fails only if it then lacks a
        // material.
        if (!item.isWorn) offered.push_back(item);
    }
    for (const RecipeInfo::Material& material : recipe->materials) {
        const auto needed = static_cast<int>(material.count);
        // Low ids are stacks, taken from what the player holds without his having to offer them; 0
        // is an unused place in the recipe. Higher ids are single pieces and must come from those
        // offered.
        if (material.id <= ItemInfo::LastStackable) {
            if (material.id != 0) goods.Use(material.id, needed);
            continue;
        }
        // Takes one fitting piece at a time. If 2 are needed and 3 offered, the first two are used
        // and the third stays with the player.
        for (int i = 0; i < needed; ++i) {
            const auto found = std::find_if(offered.begin(), offered.end(),
                                            [&](const Item& item) { return item.code == material.id; });
            if (found == offered.end()) throw Refusal{};
            goods.Drop(found->id);
            // Copied, because erase_if moves other pieces over the one that `found` points to. It
            // removes every entry with this id, so a piece listed twice counts only once.
            const uint32_t used = found->id;
            std::erase_if(offered, [used](const Item& item) { return item.id == used; });
        }
    }
    goods.GiveItem(recipe->itemId);
    ++command.account.produce;
    goods.TellOne();
}

// Champions ----------------------------------------------------------------------------------------------------------

/// Soul stones call a champion, and raise him star by star.
static void RaiseGrade(Command& command) {
    auto champion = command.database.Find<Champion>(command.account.usn, command.Int("champid"));
    // Grade 0 is a champion who has stones but has not been called yet, so the first rise is what
    // calls him.
    if (!champion || !ChampInfo::CanRise(champion->grade, champion->stones)) throw Refusal{};
    Goods goods(command);
    // Coins and stones are both priced by the grade he has now, so the grade may rise only after
    // them.
    goods.PayCoins(ChampInfo::CoinsForGrade(champion->grade));
    champion->stones -= ChampInfo::StonesForGrade(champion->grade);
    ++champion->grade;
    // Champion and new grade, such as "12:3" for champion 12 at three stars; it replaces the news
    // before it.
    command.account.news = engine::Format("{0}:{1}", champion->id, champion->grade);
    goods.Keep(*champion);
    goods.TellOne();
    command.answer["champstone"] = champion->stones;
}

// Both level commands end here and differ only in the target. With a champion at 7 and an account
// at 12, one goes to 8 and the other to 12, paying for all five levels at once.
static void RaiseLevels(Command& command, bool isMany) {
    Goods goods(command);
    Champion champion = goods.OwnChampion(static_cast<uint32_t>(command.Int("champid")));
    // The player's own level is the ceiling for his champions.
    const int highest = command.account.level;
    if (!ChampInfo::CanLevelUp(champion.level, highest)) throw Refusal{};
    const int level = isMany ? highest : champion.level + 1;
    goods.PayCoins(ChampInfo::CoinsForLevels(champion.level, level));
    champion.level = level;
    goods.Keep(champion);
    // No number of levels is passed, unlike in Enchant: a rise from 7 to 12 makes the same call as
    // one from 7 to 8.
    CountQuest(command, QuestData::ChampLevelUp);
    goods.TellOne();
}

static void RaiseLevel(Command& command) {
    RaiseLevels(command, false);
}
static void RaiseToOwnLevel(Command& command) {
    RaiseLevels(command, true);
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> ItemCommands() {
    // Static for the same reason as in GiftCommands: the caller gets a view of the rows, not a
    // copy.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::item_relic_equip, Equip},
        {WebServerRequest::item_relic_sell, Sell},
        {WebServerRequest::item_relic_enchant, Enchant, OpenSystem::ItemUpgrade},
        {WebServerRequest::item_relic_grantmagic, DrawMagic, OpenSystem::ItemMagic},
        {WebServerRequest::item_relic_grantmagic_undo, UndoMagic},
        {WebServerRequest::item_extract, Extract, OpenSystem::ItemExtract},
        {WebServerRequest::item_craft, Craft, OpenSystem::ItemCraft},
        {WebServerRequest::item_champ_upgrade, RaiseGrade},
        {WebServerRequest::item_champ_lvup, RaiseLevel},
        {WebServerRequest::item_champ_lvup_max, RaiseToOwnLevel},
    };
    return rows;
}
