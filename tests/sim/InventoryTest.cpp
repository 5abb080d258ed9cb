/*
 * Checks that a hero's inventory keeps its money between zero and a configured maximum, and that
 * it tells its observers of changes. SetUp sets the limit before it makes the hero. The tests then
 * add and consume money and look at the amount and at what the registered callbacks noted.
 */
#include <gtest/gtest.h>

#include "data/ZKGlobalData.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKComponent_Inventory.h"
#include "support/TestWorld.h"

namespace {

struct InventoryTest : testing::Test {
    TestWorld world;
    ZKUnitEntity* hero = nullptr;
    ZKComponent_Inventory* inventory = nullptr;

    void SetUp() override {
        ZKGameDataDefine::Settings settings;
        settings.inPlayMoneyRealMax = 1000;
        ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(settings);
        hero = world.Hero(GameTerms::Blue);
        hero->typeCode |= ZKGameDataDefine::ENTITYTYPE_MY_CHARACTER;
        inventory = hero->Inventory();
    }
};

}  // namespace

TEST_F(InventoryTest, MoneyStaysInItsLimits) {
    int told = 0;
    inventory->AddObserver([&](ZKComponent_Inventory&) { ++told; });
    EXPECT_TRUE(inventory->AddMoney(12.9f));
    EXPECT_EQ(inventory->Money(), 12);
    EXPECT_TRUE(inventory->AddMoney(0));
    EXPECT_TRUE(inventory->AddMoney(1000));
    // 12 + 1000 is cut to the limit of 1000, yet the call counts as a success.
    EXPECT_EQ(inventory->Money(), 1000);
    EXPECT_EQ(hero->Achievement()->GoldCount, 1012);  // what was asked for
    EXPECT_EQ(told, 3);
    // Refused calls tell nobody: told stands at 3 here and reaches 5 through the two valid calls
    // below.
    for (float wrong : {-1.0f, 1000.1f, std::numeric_limits<float>::quiet_NaN()}) {
        EXPECT_FALSE(inventory->AddMoney(wrong));
        EXPECT_FALSE(inventory->ConsumeMoney(wrong));
    }
    EXPECT_TRUE(inventory->ConsumeMoney(400));
    // Takes the 600 that are left and still succeeds.
    EXPECT_TRUE(inventory->ConsumeMoney(700));
    EXPECT_EQ(inventory->Money(), 0);
    EXPECT_EQ(told, 5);
}

TEST_F(InventoryTest, ObserversMayGoWhileTheyAreTold) {
    std::string told;
    int first = 0, third = 0;
    first = inventory->AddObserver([&](ZKComponent_Inventory& changed) {
        told += '1';
        // Has to come before AddMoney, which tells the observers again and would call this one
        // without end.
        changed.RemoveObserver(first);
        changed.RemoveObserver(third);
        changed.AddMoney(1);
    });
    inventory->AddObserver([&](ZKComponent_Inventory&) { told += '2'; });
    third = inventory->AddObserver([&](ZKComponent_Inventory&) { told += '3'; });
    inventory->AddMoney(1);
    // The nested AddMoney adds the first 2, the outer round the second; the third observer is
    // skipped although it was registered when that round began.
    EXPECT_EQ(told, "122");
    inventory->AddMoney(1);
    EXPECT_EQ(told, "1222");
}
