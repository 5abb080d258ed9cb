/*
 * Checks that the shipped items have their texts, pictures and options, and that the monthly,
 * weekly and spin rewards and the drop table name items that exist. The tests read the ItemManager
 * singleton, and the last one follows its reward lists back to its items.
 */
#include <gtest/gtest.h>

#include <set>

#include "data/EnumNames.h"
#include "data/ItemManager.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"

using engine::ToText;

// The items that the game is shipped with.
struct ShippedItemsTest : testing::Test {
    // Must stand before manager: members are built in this order, so the App exists when the
    // singleton is fetched.
    engine::App app{{.headless = true}};
    const ItemManager& manager = *ItemManager::Singleton();

    static bool IsEquipment(const ItemData& item) { return item.parts != ItemInfo::Material; }
};

TEST_F(ShippedItemsTest, HaveNamesAndPictures) {
    EXPECT_GE(manager.itemDic.size(), 80u);
    EXPECT_LE(manager.itemDic.size(), 120u);
    for (const auto language : {ZKLocalization::Korean, ZKLocalization::English, ZKLocalization::Chinese,
                                ZKLocalization::ChineseTW, ZKLocalization::Japanease}) {
        ZKLocalization::SetLanguage(language);
        // A fresh set per language: two items may not share a name within one language, but may
        // across languages.
        std::set<std::string> names;
        for (const auto& [code, item] : manager.itemDic) {
            EXPECT_TRUE(ZKLocalization::Contains("item" + ToText(code))) << NameOf(language) << code;
            EXPECT_TRUE(names.insert(item.name()).second) << item.name() << " is there twice";
            // Equipment and codes above 10000 need only a name.
            if (IsEquipment(item) || code > 10000) continue;
            for (const char* key : {"ItemDesc", "ItemUse", "ItemGet"})
                EXPECT_TRUE(ZKLocalization::Contains(key + ToText(code))) << NameOf(language) << key << code;
        }
    }
    // These icons must exist whether or not an item uses them.
    std::set<int> icons{0, 10000, 10001, 10002, 10003, 10004, 10005, ItemInfo::NoReward};
    for (const auto& [code, item] : manager.itemDic)
        icons.insert(item.icon);
    for (const int icon : icons)
        EXPECT_TRUE(engine::Resources::Has("ItemIcon/" + ToText(icon), {"svg"})) << icon;
}

TEST_F(ShippedItemsTest, ServeWorkshopAndWearers) {
    std::set<std::pair<int, int>> kinds;
    for (const auto& [code, item] : manager.itemDic) {
        if (!IsEquipment(item)) continue;
        EXPECT_LT(code, 10000u);
        kinds.insert({item.parts, item.grade});
        EXPECT_TRUE(item.optid >= 0 && item.optid <= 6) << code;
        ItemInfo made;
        made.code = code;
        made.type = ItemInfo::Craft;
        // statid is put in less one, so statid 3 becomes 2. A '~' in the resulting text shows that
        // the option has a range.
        made.setOption(0, item.statid - 1, 0);
        EXPECT_NE(made.getOption(0).find('~'), std::string::npos) << code << " has no range: " << made.getOption(0);
    }
    // The set drops repeated pairs of part and grade, so 18 means that all 6 * 3 combinations
    // occur.
    EXPECT_EQ(kinds.size(), 18u) << "six parts in three grades";
}

TEST_F(ShippedItemsTest, EveryRewardExists) {
    // ASSERT_TRUE leaves only this lambda, so one missing reward doesn't hide the others. The
    // codes of Champ and Stone rewards aren't looked up among the items.
    const auto check = [this](const ItemInfo* item, const char* where, int place) {
        ASSERT_TRUE(item) << where << place;
        EXPECT_GT(item->count, 0) << where << place;
        const bool isChampion = item->type == ItemInfo::Champ || item->type == ItemInfo::Stone;
        EXPECT_TRUE(isChampion || manager.item(item->code)) << where << place << ": " << item->code;
    };
    for (int i = 0; i < 31; ++i)
        check(manager.getMonthlyItem(i), "month ", i);
    for (int i = 0; i < 7; ++i)
        check(manager.GetSevenDaysItem(i), "week ", i);
    for (int i = 0; i < 9; ++i)
        check(manager.GetSpinItem(i), "spin ", i);
    EXPECT_FALSE(manager.getMonthlyItem(31) || manager.GetSpinItem(-1));
    ASSERT_EQ(manager.dropTable.size(), 10u);
    // Table 0 is left out, so it may be empty.
    for (size_t id = 1; id < manager.dropTable.size(); ++id) {
        EXPECT_FALSE(manager.dropTable[id].empty()) << id;
        for (const uint32_t code : manager.dropTable[id])
            EXPECT_TRUE(manager.item(code)) << id << ": " << code;
    }
}
