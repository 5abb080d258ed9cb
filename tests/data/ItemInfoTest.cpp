/*
 * Checks items: reading them from the server's JSON or from short reward texts, the strength of
 * their options, their prices and their displayed names. An update either succeeds as a whole or
 * leaves the item untouched and names the field at fault. Texts are compared in English, which the
 * fixture selects before each test.
 */
#include "data/ItemInfo.h"

#include <gtest/gtest.h>

#include "data/ItemManager.h"
#include "data/ZKLocalization.h"
#include "engine/base/Json.h"
#include "engine/scene/App.h"

using engine::Json;

struct ItemInfoTest : testing::Test {
    engine::App app{{.headless = true}};

    ItemInfoTest() { ZKLocalization::SetLanguage(ZKLocalization::English); }

    // Numbers may also arrive as text, as the level and the second value do here.
    static Json Held() {
        return *Json::Parse(R"({"itemid":77,"relicid":1203,"lv":"26","exp":5,"cnt":1,"state":1,"belong":4,"gm":3,
                               "p1":1,"p2":12,"p3":0,"p1v":100,"p2v":"1.5","p3v":0})");
    }
};

TEST_F(ItemInfoTest, OptionsGrowWithTheLevel) {
    ItemInfo item(Held());
    EXPECT_EQ(item.key, 77u);
    EXPECT_TRUE(item.equiped);
    // Options are numbered from 1 in the message and from 0 in the item, so 12 becomes 11 and 0
    // becomes -1, an empty slot.
    EXPECT_EQ(item.option, (std::array{0, 11, -1}));
    // At level 26 a value is worth half as much again: 100 becomes 150, and 1.5 becomes 2.25
    // further down.
    EXPECT_FLOAT_EQ(item.OptionValue(0), 150);
    EXPECT_FLOAT_EQ(item.status.StatusLifeReal(ZKStatusData::VALUETYPE_CONSTANT), 150);
    EXPECT_FLOAT_EQ(item.status.StatusAttackSpeedReal(ZKStatusData::VALUETYPE_PERCENT), 2.25f);
    EXPECT_FLOAT_EQ(item.status.StatusAttackSpeedReal(ZKStatusData::VALUETYPE_CONSTANT), 0);
    EXPECT_EQ(item.getSortValue(), "850.00");
    EXPECT_EQ(item.getOption(0), "Health +150");
    EXPECT_EQ(item.getOptionDetail(0), "Health +150 (100+50)");
    EXPECT_EQ(item.getOption(2), "");
}

TEST_F(ItemInfoTest, ADamagedObjectChangesNothing) {
    const ItemInfo before(Held());
    for (const char* name : {"itemid", "relicid", "lv", "exp", "cnt", "state", "belong", "gm", "p1", "p3", "p3v"}) {
        for (const Json& wrong : {Json(), Json("x"), Json::List()}) {
            Json damaged = Held();
            // A new but valid key shows whether a failed update has already written something: the
            // item must still have 77 at the end.
            damaged["itemid"] = 5;
            damaged[name] = wrong;
            ItemInfo item = before;
            std::string fault;
            EXPECT_FALSE(item.update(damaged, &fault)) << damaged.Write();
            EXPECT_EQ(fault, name);
            EXPECT_EQ(item.key, 77u);
        }
    }
    Json noStat = Held();
    // This is a proper number, but no stat belongs to it, so the update is refused too.
    noStat["p1"] = 22;
    EXPECT_FALSE(ItemInfo().update(noStat));
}

TEST_F(ItemInfoTest, RewardTexts) {
    // A text reads kind, number and count, and a missing count means 1. The kind may be written
    // small. An unknown letter such as Z is taken for equipment, with the number as its code, and
    // an empty text is valid with a count of 0.
    const struct {
        const char* text;
        ItemInfo::Type type;
        uint32_t code;
        int count;
    } cases[] = {
        {"S:10:500", ItemInfo::Misc, 10020, 500}, {"s:0", ItemInfo::Misc, 10010, 1},
        {"R:99", ItemInfo::Misc, 10020, 1},       {"c:0:7", ItemInfo::Misc, 10010, 7},
        {"E:0:7", ItemInfo::Misc, 10050, 7},      {"cs:7:30", ItemInfo::Stone, 7, 30},
        {"I:1101", ItemInfo::Equipment, 1101, 1}, {"", ItemInfo::Misc, 10030, 0},
        {"Z:8:2", ItemInfo::Equipment, 8, 2},
    };
    for (const auto& each : cases) {
        ItemInfo item;
        EXPECT_TRUE(item.update(std::string(each.text))) << each.text;
        EXPECT_EQ(item.type, each.type) << each.text;
        EXPECT_EQ(item.code, each.code) << each.text;
        EXPECT_EQ(item.count, each.count) << each.text;
    }
    for (const char* wrong : {"R", "R:", "R:x:1", "R:1:x", "R:-1:5"})
        EXPECT_FALSE(ItemInfo().update(std::string(wrong))) << wrong;
}

TEST_F(ItemInfoTest, Prices) {
    // The price rises by 10,000 with every second point of magic and stops at 50,000: 5 gives
    // 10,000 * (1 + 2) = 30,000. For two billion the plain product would not fit into an int.
    const std::pair<int, int> rare[] = {{0, 10000}, {1, 10000}, {2, 20000},
                                        {5, 30000}, {9, 50000}, {2'000'000'000, 50000}};
    for (const auto& [magic, coins] : rare)
        EXPECT_EQ(ItemInfo::MagicPrice(magic, ItemInfo::Rare), coins) << magic;
    EXPECT_EQ(ItemInfo::MagicPrice(0, ItemInfo::Epic), 30000);
    EXPECT_EQ(ItemInfo::MagicPrice(16, ItemInfo::Epic), 100000);
    EXPECT_EQ(ItemInfo::Price(2, ItemInfo::Normal), 6000);
    EXPECT_EQ(ItemInfo::Price(5, ItemInfo::Normal), 200);
    EXPECT_EQ(ItemInfo::Price(1301, ItemInfo::Epic), 2000);
}

TEST_F(ItemInfoTest, NamesSayGradeAndKind) {
    ItemInfo item;
    item.code = 1301;
    item.setOption(0, 4, 70);
    EXPECT_EQ(item.ToString(0), "[2DD0C8]Heavenly Tiger Blade[-] II");
    EXPECT_EQ(item.ToString(1), "[2DD0C8][Heavenly Tiger Blade][-] II");
    EXPECT_EQ(item.ToString(2), "");
    // The numeral follows the value of the option: 70 gives II and 74 gives III.
    item.value[0] = 74;
    EXPECT_EQ(item.ToString(0), "[2DD0C8]Heavenly Tiger Blade[-] III");

    item.type = ItemInfo::Craft;  // what it could be
    item.option[1] = 0;
    // A craft item has no value yet, so the numeral is missing and the option is given as a range.
    EXPECT_EQ(item.ToString(0), "[2DD0C8]Heavenly Tiger Blade[-]");
    EXPECT_EQ(item.getOption(0), "Attack Damage + 50~80");
    EXPECT_EQ(item.getOption(1), "Random options: 2");

    ItemInfo unknown;
    // A code that is in no table still gives usable answers instead of failing.
    unknown.code = 9999;
    EXPECT_EQ(unknown.name(), "");
    EXPECT_EQ(unknown.grade(), ItemInfo::Normal);
    EXPECT_EQ(unknown.optid(), -1);
}
