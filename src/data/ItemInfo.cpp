/*
 * Turns server objects and reward texts into items, and works out what screens show of them:
 * names, option lines, prices and sort texts. The two reading overloads of `update` fill the
 * members, and `setOption` keeps the raw options and adds their effect to `status`. That effect
 * depends on the level, so `level` has to be set before the options. Grade, parts, icon and the
 * like are not stored but looked up in `ItemManager` by `code` at each call.
 */
#include "data/ItemInfo.h"

#include <algorithm>

#include "data/ItemManager.h"
#include "data/ItemOptions.h"
#include "data/ServerValues.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Resources.h"

using engine::Format;
using engine::ToText;
using Stats = ZKStatusData;

static std::string Text(const std::string& key) {
    return ZKLocalization::getString(key);
}

// Reading -------------------------------------------------------------------------------------------------------------

bool ItemInfo::update(const engine::Json& item, std::string* fault) {
    RequiredValues values(item);
    // The work is done on a copy, so a fault in a late member leaves this item as it was. The copy
    // also carries over `type`, which the object doesn't give.
    ItemInfo next = *this;
    next.key = values.Uint("itemid");
    next.code = values.Uint("relicid");
    next.level = values.Int("lv");
    next.exp = values.Int("exp");
    next.count = values.Count("cnt");
    next.equiped = values.Int("state") != 0;
    next.bind = values.Uint("belong");
    next.magic = values.Int("gm");
    // `setOption` only adds to the status, so without this the options would count on top of those
    // copied from the old state.
    next.status.Clear();
    static constexpr const char* names[][2] = {{"p1", "p1v"}, {"p2", "p2v"}, {"p3", "p3v"}};
    for (int slot = 0; slot < 3; ++slot) {
        const auto& [stat, amount] = names[slot];
        int number = values.Int(stat);  // from 1; 0 for none
        // The end itself is allowed because the numbers are one above the stats: 3 means stat 2,
        // and 0 becomes -1 for an empty slot.
        if (number < 0 || number > Stats::STATUSTYPEINDEX_END) {
            values.Blame(stat);
            // `setOption` still runs for a blamed slot, so the number is made harmless before it
            // could reach `status` as an index.
            number = 0;
        }
        next.setOption(slot, number - 1, values.Single(amount));
    }
    // `values` collects the faults of all members read above, so one test at the end decides
    // whether the copy is taken over.
    if (values.fault.empty())
        *this = std::move(next);
    else if (fault)
        *fault = values.fault;
    return values.fault.empty();
}

// An empty text is valid and means nothing was won. Otherwise the parts are kind, number and an
// amount that may be left out and is then 1.
bool ItemInfo::update(const std::string& reward) {
    if (reward.empty()) {
        type = Misc, code = NoReward, count = 0;
        return true;
    }
    const std::vector<std::string> parts = engine::Split(reward, ':');
    // Both numbers are parsed into locals, so a text with a bad number returns false before a
    // member has changed.
    uint32_t given = 0;
    int amount = 1;
    if (parts.size() < 2 || !engine::ReadInt(parts[1], given)) return false;
    if (parts.size() > 2 && !engine::ReadInt(parts[2], amount)) return false;

    const std::string& kind = parts[0];
    const auto is = [&kind](const char* upper, const char* lower) { return kind == upper || kind == lower; };
    code = given;
    count = amount;
    if (is("CS", "cs")) type = Stone;
    if (is("I", "i")) type = Equipment;
    // "S:10:3" gives 10010 + 10 = 10020, which is three rubies. The lines for "C", "R", "E" and
    // "ES" ignore the number: "R:0:20" is twenty rubies.
    if (is("S", "s")) type = Misc, code = Coin + given;  // the currencies by their distance
    if (is("C", "c")) type = Misc, code = Coin;
    if (is("R", "r")) type = Misc, code = Ruby;
    if (is("E", "e")) type = Misc, code = Energy;
    if (is("ES", "es")) type = Misc, code = EnchantStone;
    return true;
}

// Key, code and type stay, as they say which item this is. The status can be copied as it stands
// because it comes along with the level and options it was made from.
void ItemInfo::update(const ItemInfo& item) {
    level = item.level;
    exp = item.exp;
    count = item.count;
    equiped = item.equiped;
    bind = item.bind;
    magic = item.magic;
    option = item.option;
    value = item.value;
    status = item.status;
}

// Call it once for each slot after `status` was cleared and `level` set: a second call replaces
// the option but adds to the status again. Stat -1 empties the slot and adds nothing.
void ItemInfo::setOption(int slot, int stat, float base) {
    option[slot] = stat;
    value[slot] = base;
    if (stat == -1) return;
    const bool isPercent = stat == Stats::STATUSTYPEINDEX_ATTACK_SPEED || stat == Stats::STATUSTYPEINDEX_MOVE_SPEED;
    status.AddStatus(stat, isPercent ? Stats::VALUETYPE_PERCENT : Stats::VALUETYPE_CONSTANT, OptionValue(slot));
}

// Each level above the first adds a fiftieth of the base: 100 at level 11 is 100 * (10 / 50 + 1) =
// 120. The cast keeps the division from being one of integers, which would give 0 up to level 50.
float ItemInfo::OptionValue(int slot) const {
    return value[slot] * ((static_cast<float>(level) - 1) / 50 + 1);
}

// The table -----------------------------------------------------------------------------------------------------------

static const ItemData& Row(uint32_t code) {
    // Stands in for codes without a row, so the getters below need no test for null. They then
    // answer with the defaults of `ItemData`, such as grade Normal and icon 0.
    static const ItemData none;
    const ItemData* row = ItemManager::Singleton()->item(code);
    return row ? *row : none;
}

int ItemInfo::icon() const {
    return Row(code).icon;
}
int ItemInfo::reqLv() const {
    return Row(code).reqLv;
}
int ItemInfo::reqChamp() const {
    return Row(code).reqChamp;
}
ItemInfo::Grade ItemInfo::grade() const {
    return Row(code).grade;
}
ItemInfo::Parts ItemInfo::parts() const {
    return Row(code).parts;
}
int ItemInfo::optid() const {
    return Row(code).optid;
}

std::shared_ptr<engine::Texture> ItemInfo::GetItemTexture(int code) {
    return engine::Texture::Load("ItemIcon/" + ToText(code));
}

// Prices --------------------------------------------------------------------------------------------------------------

int ItemInfo::price() const {
    return Price(code, grade());
}
int ItemInfo::magicPrice() const {
    return MagicPrice(magic, grade());
}

// Codes 0 to 4 have a price of their own and the grade is ignored; from 5 on only the grade
// counts. Code 2 brings 6000, a rare piece 1000, and one of grade Piece nothing.
int ItemInfo::Price(uint32_t code, Grade grade) {
    static constexpr int stacks[] = {0, 200, 6000, 2000, 6000};
    static constexpr int grades[] = {0, 200, 1000, 2000};
    return code < std::size(stacks) ? stacks[code] : grades[grade];
}

int ItemInfo::MagicPrice(int magic, Grade grade) {
    // The integer division makes the price rise with every second draw: after 5 draws it is 5 / 2
    // * 10000 = 20000, so 30000 for a rare item and 50000 for other grades. The clamp keeps the
    // product small; the caps are reached at 8 and 14 draws.
    const int raised = std::clamp(magic, 0, 100) / 2 * 10000;
    return grade == Rare ? std::min(raised + 10000, 50000) : std::min(raised + 30000, 100000);
}

// Texts ---------------------------------------------------------------------------------------------------------------

std::string ItemInfo::name() const {
    // For stones and champions `code` is a champion's id, so these two have to be settled before
    // the code is looked up among the items.
    if (type == Stone) return ZKHeroDataDefine::HeroName(code) + " " + Text("Stone");
    if (type == Champ) return ZKHeroDataDefine::HeroName(code);
    const ItemData* row = ItemManager::Singleton()->item(code);
    return row ? row->name() : "";
}

/// From which first option on an epic piece is of the second and the third kind, by stat.
static constexpr float threshold[Stats::STATUSTYPEINDEX_END][2] = {
    {275, 320},    {2.5f, 2.8f}, {65, 74},  {2.5f, 2.8f}, {65, 74},      {65, 74},      {5, 5.6f},
    {75, 84},      {75, 84},     {5, 5.6f}, {2.5f, 2.8f}, {2.5f, 2.8f},  {1.75f, 1.9f}, {0, 0},
    {1.75f, 1.9f}, {0, 0},       {0, 0},    {0, 0},       {1.75f, 1.9f}, {1.75f, 1.9f}, {5, 5.6f},
};

int ItemInfo::EpicTier() const {
    // The test for an empty option has to come before the stat is used as an index below.
    if (grade() != Epic || type == Craft || option[0] < 0) return 0;
    const auto& [second, third] = threshold[option[0]];
    // Compares the base value and not the one at the item's level, so raising an item never
    // changes its tier. For stat 0, 274 is tier 1, 300 is tier 2 and 320 is tier 3.
    return value[0] < second ? 1 : value[0] < third ? 2 : 3;
}

std::string ItemInfo::ToString(int form) const {
    if (form != 0 && form != 1) return "";
    static constexpr const char* colours[] = {"", "[DBDBDB]", "[96C91C]", "[2DD0C8]"};
    // The closing mark is written for every grade, also for Piece, which has no colour. The tier
    // is added behind it and so stays outside the colour.
    std::string text = colours[grade()] + (form == 1 ? "[" + name() + "]" : name()) + "[-]";
    if (const int tier = EpicTier()) text += " " + Text("Epic" + ToText(tier));
    return text;
}

std::string ItemInfo::getOption(int slot) const {
    const int stat = option[slot];
    if (stat < 0) return "";
    const std::string statName = Text("status" + ToText(stat));
    // Items that exist show their value at the present level. What can be crafted has no value
    // yet, so the lines below show a range for the first option and only the grade below for the
    // others.
    if (type != Craft) return Format("{0} +{1}", statName, Stats::GetStringForItem(stat, OptionValue(slot)));
    if (grade() == Piece) return "";
    if (slot > 0) return Format(Text("ItemOption"), grade() - 1);
    return Format("{0} + {1}", statName, ItemOptions::Text(stat, grade()));
}

// Shows the total and, in brackets, its two parts: a base of 100 at level 11 ends in "(100+20)".
// The second part must follow the formula of `OptionValue`, or the sum won't match the total.
std::string ItemInfo::getOptionDetail(int slot) const {
    const int stat = option[slot];
    if (stat < 0) return "";
    return Format("{0} +{1} ({2:0.##}+{3:0.##})", Text("status" + ToText(stat)),
                  Stats::GetStringForItem(stat, OptionValue(slot)), value[slot],
                  value[slot] * (static_cast<float>(level) - 1) / 50);
}

// Made for sorting as text: 120 gives "880.00" and 80 gives "920.00", so the stronger item comes
// first. The padding keeps the order of texts equal to that of numbers while three digits stand
// before the point.
std::string ItemInfo::getSortValue() const {
    return ToText(1000 - OptionValue(0), "000.00");
}
