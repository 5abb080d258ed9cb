/*
 * Checks that the shipped quests, achievements, recipes, stages and products agree with the texts,
 * items and dungeons they refer to. The fixture starts a headless App before it fetches the item
 * singleton; the tests then walk the lists of the managers and look up what an entry names
 * elsewhere. Text checks go through InEveryLanguage, which switches the language for the whole
 * process.
 */
#include <gtest/gtest.h>

#include <set>

#include "RegisterRooms.h"
#include "account/AchieveManager.h"
#include "account/CraftManager.h"
#include "account/ProductManager.h"
#include "account/QuestManager.h"
#include "data/EnumNames.h"
#include "data/ItemManager.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "match/DungeonManager.h"

using engine::ToText;

// Quests, achievements, recipes and products that the game is shipped with.
struct ShippedGoalsTest : testing::Test {
    engine::App app{{.headless = true}};
    const ItemManager& items = *ItemManager::Singleton();

    ShippedGoalsTest() { RegisterRooms(); }

    // The trace adds the language to a failure inside check. The last language stays set
    // afterwards, so code that follows must not count on another one.
    template <class Check>
    static void InEveryLanguage(Check check) {
        for (const auto language : {ZKLocalization::Korean, ZKLocalization::English, ZKLocalization::Chinese,
                                    ZKLocalization::ChineseTW, ZKLocalization::Japanease}) {
            SCOPED_TRACE(NameOf(language));
            ZKLocalization::SetLanguage(language);
            check();
        }
    }
    static void HasText(const std::string& key) { EXPECT_TRUE(ZKLocalization::Contains(key)) << key; }
};

TEST_F(ShippedGoalsTest, QuestsOpenByTheirOwnRules) {
    InEveryLanguage([] {
        for (int id = 1; id <= QuestData::FirstVictory; ++id) {
            HasText("Quest" + ToText(id));
            HasText("QuestInfo" + ToText(id));
        }
    });
    const auto& quests = QuestManager::Singleton()->dailyQuest;
    ASSERT_EQ(quests.size(), 25u);
    const std::set<int> gifts{12, 13, 14, 15, 16, 17, 21, 22};
    int keys = 0;
    for (const QuestData& quest : quests) {
        const bool isGift = gifts.contains(quest.id);
        // Both sides have to agree: the gifts, quest 0 and CampaignElite need an openLv above 60,
        // and no other quest may have one.
        EXPECT_EQ(quest.openLv > 60, isGift || quest.id == 0 || quest.id == QuestData::CampaignElite) << quest.id;
        EXPECT_TRUE(isGift ? quest.goal == 1 : quest.goal >= 1) << quest.id;
        for (const auto type : quest.rtype)
            EXPECT_TRUE(type >= QuestData::RTYPE::Coin && type <= QuestData::RTYPE::Magic) << quest.id;
        keys += quest.keys;
    }
    EXPECT_GE(keys, 110) << "the last chest can be opened";
    // The daily gifts are those of the packages.
    const auto gift = [&quests](int id) { return quests[static_cast<size_t>(id)].reward; };
    const auto pack = [](uint32_t code) {
        const auto& bonus = ProductManager::Singleton()->getProduct(code)->dailyBonus;
        return std::vector<int>(bonus.begin(), bonus.end());
    };
    // The quest ids serve as positions in the list, so entry n has to be quest n. Here only the
    // leading value has to match; the next two gifts must equal the whole bonus.
    EXPECT_EQ(gift(QuestData::DailyRuby1).front(), pack(401).front());
    EXPECT_EQ(gift(QuestData::DailyRuby2), pack(400));
    EXPECT_EQ(gift(QuestData::DailyRuby3), pack(408));
}

TEST_F(ShippedGoalsTest, AchievementsAreChainsThatCanBeReached) {
    InEveryLanguage([] {
        for (int type = AchieveData::BestPlayer; type <= AchieveData::Arena; ++type) {
            HasText("Achieve" + ToText(type));
            HasText("AchieveInfo" + ToText(type));
        }
        for (const AchieveData& achieve : AchieveManager::Singleton()->achieveData) {
            // A brace left over would be a placeholder that wasn't filled in, and the word
            // Achieve, with which the keys begin, would be a key shown in place of its text.
            EXPECT_EQ((achieve.title() + achieve.text()).find_first_of("{}"), std::string::npos) << achieve.text();
            EXPECT_EQ(achieve.text().find("Achieve"), std::string::npos) << achieve.text();
        }
    });
    std::set<int> types;
    AchieveData before;
    DungeonManager& dungeons = *DungeonManager::Singleton();
    for (const AchieveData& achieve : AchieveManager::Singleton()->achieveData) {
        SCOPED_TRACE(achieve.id);
        // insert() tells whether the type is new. A type that comes back after another one is
        // neither first nor equal to before.atype and fails, so each type has to stand in one
        // unbroken run, with ids one apart and sort counting up from 1.
        const bool isFirst = types.insert(achieve.atype).second;
        EXPECT_TRUE(isFirst || (achieve.atype == before.atype && achieve.id == before.id + 1)) << "a broken chain";
        EXPECT_EQ(achieve.sort, isFirst ? 1 : before.sort + 1);
        // Goals have to rise along a chain; ItemUpgrade alone is exempt.
        EXPECT_TRUE(isFirst || achieve.goal > before.goal || achieve.atype == AchieveData::ItemUpgrade);
        EXPECT_TRUE(achieve.atype != AchieveData::ChampionStar || (achieve.goal >= 2 && achieve.goal <= 5));
        EXPECT_TRUE(achieve.atype != AchieveData::CampaignNormal || achieve.goal == 15 * achieve.sort);
        if (achieve.atype == AchieveData::CampaignElite) {
            // Sort 1 to 5 give area 0, sort 6 to 10 area 1. The goal counts stages through areas
            // of 15, so sort 7 with a goal of 20 means area 1 and stage index 20 - 15 - 1 = 4. A
            // goal too small for its area turns negative and wraps to a huge size_t, which the
            // size check refuses.
            const int area = achieve.sort >= 6 ? (achieve.sort - 1) / 5 : 0;
            const size_t stage = static_cast<size_t>(achieve.goal - 15 * area - 1);
            ASSERT_TRUE(dungeons.getDungeon(area) && stage < dungeons.getDungeon(area)->stageList.size());
            EXPECT_TRUE(dungeons.getDungeon(area)->stageList[stage].isBoss);
        }
        // A reward reads kind:code:count. With CS the code runs from 1 to 21; otherwise it must be
        // that of an existing item.
        const std::vector<std::string> reward = engine::Split(achieve.items, ':');
        ASSERT_EQ(reward.size(), 3u);
        const int code = engine::IntOr(reward[1]);
        const bool isStone = reward[0] == "CS";
        EXPECT_TRUE(isStone ? code >= 1 && code <= 21 : items.item(static_cast<uint32_t>(code)) != nullptr);
        EXPECT_GT(engine::IntOr(reward[2]), 0);
        // Comes last, since the checks above need the entry before.
        before = achieve;
    }
    EXPECT_EQ(types.size(), 18u);
    for (int sort = 1; sort <= 5; ++sort) {
        HasText("AchieveColor" + ToText(sort));
        EXPECT_EQ(AchieveManager::Singleton()->GetAchieveData(400 + sort)->sort, sort);
    }
}

TEST_F(ShippedGoalsTest, EveryPieceOfEquipmentCanBeMade) {
    const CraftManager& workshop = *CraftManager::Singleton();
    size_t pieces = 0;
    for (const auto& [code, item] : items.itemDic) {
        const RecipeInfo* recipe = workshop.GetRecipe(code);
        EXPECT_EQ(recipe != nullptr, item.parts != ItemInfo::Material) << code;
        if (!recipe) continue;
        ++pieces;
        // Making a piece has to cost more than its Price, or it would pay to make pieces just to
        // sell them.
        EXPECT_GT(recipe->price, static_cast<uint32_t>(ItemInfo::Price(code, item.grade))) << "made to be sold";
        std::set<uint32_t> materials;
        for (const auto& [material, count] : recipe->materials) {
            EXPECT_TRUE(items.item(material) && material != code) << code << " " << material;
            EXPECT_TRUE(materials.insert(material).second && count > 0) << code << " " << material;
            EXPECT_EQ(recipe->FindMaterialCount(material), count);
        }
    }
    // Each piece counted has its recipe, so equal numbers leave no recipe over for a code outside
    // itemDic.
    EXPECT_EQ(workshop.GetRecipes().size(), pieces);
    EXPECT_EQ(workshop.GetRecipe(1101)->FindMaterialCount(5), 0u);
}

TEST_F(ShippedGoalsTest, StagesGiveTheMaterials) {
    ResourceInfoManager::Singleton()->Initialize();
    ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    std::set<uint32_t> given;
    for (const DungeonData& dungeon : DungeonManager::Singleton()->dungeonList)
        for (const StageData& stage : dungeon.stageList) {
            for (const uint32_t code : stage.getDrops()) {
                EXPECT_TRUE(items.item(code)) << code;
                given.insert(code);
            }
            EXPECT_LE(stage.getChampStone(), static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp));
        }
    // The drops of all stages are gathered by now. Items from 7000 to 10000, both included, must
    // be among them; the others need no stage.
    for (const auto& [code, item] : items.itemDic)
        EXPECT_TRUE(code < 7000 || code > 10000 || given.contains(code)) << code << " cannot be found anywhere";
}

TEST_F(ShippedGoalsTest, ProductsHaveNames) {
    InEveryLanguage([] {
        for (const ProductData* product : ProductManager::Singleton()->getProductList()) {
            // Name and info of a product are text keys, not the texts themselves.
            HasText(product->name);
            HasText(product->info);
        }
    });
}
