/*
 * Puts items into the player's inventory and checks which ones are found, counted, used up or
 * renewed. Items are held by key, while searches go by code and may span several stacks. What a
 * test changes on an item returned by Put is changed in the inventory itself, since both share the
 * object.
 */
#include "account/InvenInfo.h"

#include <gtest/gtest.h>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "engine/scene/App.h"

struct InvenInfoTest : testing::Test {
    // Declared before the inventory so that the app stands when the singleton is first reached.
    engine::App app{{.headless = true}};
    InvenInfo& inventory = *MyInfo::Singleton()->Inven;

    InvenInfo::Item Put(uint32_t key, uint32_t code, int count = 1) {
        auto item = std::make_shared<ItemInfo>();
        item->key = key;
        item->code = code;
        item->count = count;
        item->level = 1;
        inventory.InsertItem(item);
        // Looks the item up again, because for a known key the inventory keeps its older object
        // and not the one just inserted.
        return inventory.GetItem(key);
    }
    std::vector<uint32_t> Found(uint32_t code, int count, bool isDitchable = false) const {
        std::vector<uint32_t> keys;
        for (const auto& item : inventory.FindItems(code, isDitchable, count))
            keys.push_back(item->key);
        return keys;
    }
};

// Stacks are taken in the order of their keys, not of insertion, until the need is met: 25 takes
// key 3 with 10 and then key 7 with 20. Asking for 50 gives what there is, 30, without failing.
TEST_F(InvenInfoTest, FindsNoMoreThanIsNeeded) {
    Put(7, 1, 20);
    Put(3, 1, 10);
    EXPECT_EQ(Found(1, 25), (std::vector<uint32_t>{3, 7}));
    EXPECT_EQ(Found(1, 5), (std::vector<uint32_t>{3}));
    EXPECT_EQ(Found(1, 50), (std::vector<uint32_t>{3, 7}));
    EXPECT_TRUE(Found(1, 0).empty());
    for (uint32_t key : {10, 11, 12})
        Put(key, 7101, 5);  // no stack: each counts once
    EXPECT_EQ(Found(7101, 2), (std::vector<uint32_t>{10, 11}));
    // GetCount stops at the first stack, GetCountAll adds both.
    EXPECT_EQ(inventory.GetCount(1), 10);
    EXPECT_EQ(inventory.GetCountAll(1, false), 30);
}

// A ditchable item must be unworn, at level 1, unbound and without magic, which leaves key 5. An
// ordinary search still passes over the worn one, and Count leaves it out too.
TEST_F(InvenInfoTest, NothingDearIsUsedUp) {
    Put(1, 1101)->equiped = true;
    Put(2, 1101)->level = 2;
    Put(3, 1101)->bind = 4;
    Put(4, 1101)->magic = 1;
    Put(5, 1101);
    EXPECT_EQ(Found(1101, 9, true), (std::vector<uint32_t>{5}));
    EXPECT_EQ(inventory.GetCountAll(1101, true), 1);
    EXPECT_EQ(Found(1101, 9), (std::vector<uint32_t>{2, 3, 4, 5}));
    EXPECT_EQ(inventory.Count(), 4);
}

TEST_F(InvenInfoTest, StacksEnd) {
    const std::pair<int, bool> cases[] = {{4, true}, {5, false}, {6, false}};
    for (const auto& [used, isLeft] : cases) {
        // After the first round the item is still held with one piece, so the count is set anew on
        // the held object.
        Put(1, 5, 5)->count = 5;
        inventory.UseItemByCode(5, used);
        EXPECT_EQ(inventory.GetItem(1) != nullptr, isLeft) << used;
    }
    // A key that isn't held must do no harm.
    inventory.UseItem(99, 1);
}

TEST_F(InvenInfoTest, WhatIsKnownIsRenewedInPlaceAndFelt) {
    MyInfo& me = *MyInfo::Singleton();
    me.champs.assign(3, nullptr);
    auto champ = std::make_shared<ChampInfo>(2);
    champ->grade = 1;
    champ->items[0] = 9;
    me.setChamp(champ);

    const auto held = Put(9, 1101);
    auto raised = std::make_shared<ItemInfo>(*held);
    // A copy, so that the held object changes only through the insertion.
    raised->level = 11;
    raised->equiped = true;
    raised->setOption(0, 0, 50);
    inventory.InsertItem(raised);
    EXPECT_EQ(inventory.GetItem(9), held);
    EXPECT_EQ(held->level, 11);
    // The champion wears key 9 in its first slot. Its life is worked out again by the insertion
    // alone; nothing here asks for it.
    EXPECT_FLOAT_EQ(champ->finalStatus->LifeReal(), 60);
    // An item with code 0 isn't taken in.
    Put(10, 0);
    EXPECT_EQ(inventory.items.size(), 1u);
}

// The price follows the present size: 80 and 90 have their own, then it rises in pairs and stays
// at 200 from 140 on.
TEST_F(InvenInfoTest, RoomCostsMoreAndMore) {
    const std::pair<int, int> cases[] = {{80, 30},   {90, 50},   {100, 100}, {110, 100},
                                         {120, 150}, {130, 150}, {140, 200}, {190, 200}};
    for (const auto& [size, rubies] : cases)
        EXPECT_EQ(InvenInfo::GetExpandPrice(size), rubies) << size;
}
