/*
 * Checks how a champion's stats follow from its table row, level, grade and equipment, and what
 * its next levels cost in coins.
 */
#include "account/ChampInfo.h"

#include <gtest/gtest.h>

#include "account/MyInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/scene/App.h"

TEST(ChampInfo, StatsGrowWithLevelAndGrade) {
    engine::App app({.headless = true});
    auto row = std::make_shared<ZKResInfo_UnitStatus>();
    row->status.SetLife(0, 500);
    row->status.SetPhysicalDamage(0, 50);
    row->status.SetMoveSpeed(0, 4);
    row->levelHP = 10;
    row->levelAD = 0.5f;
    row->levelAP = 2;
    ResourceInfoManager::Singleton()->infoTable_UnitStatus->Add(ZKUniqueCodeInfo::MakeUniqueCode(3, 7, 0), row);

    // Ten levels at grade 2 add 10 * 10 * 1.2 = 120 life; twenty at grade 5 add 20 * 10 * 2.5 =
    // 500. Damage and magic grow by the same factors, and at grade 0 levels add nothing.
    const struct {
        int level, grade;
        float life, damage, magic;
    } cases[] = {{1, 5, 500, 50, 0}, {11, 0, 500, 50, 0}, {11, 2, 620, 56, 24}, {21, 5, 1000, 75, 100}};
    ChampInfo champ(7);
    // Equipment must show in finalStatus only, on top of the grown value.
    champ.statusItems->SetLife(0, 30);
    for (const auto& each : cases) {
        champ.level = each.level;
        champ.grade = each.grade;
        champ.SetOriginalStatus();
        EXPECT_FLOAT_EQ(champ.originalStatus->LifeReal(), each.life) << each.level;
        EXPECT_FLOAT_EQ(champ.originalStatus->PhysicalDamageReal(), each.damage) << each.level;
        EXPECT_FLOAT_EQ(champ.originalStatus->MagicalDamageReal(), each.magic) << each.level;
        EXPECT_FLOAT_EQ(champ.finalStatus->LifeReal(), each.life + 30) << "with equipment";
        EXPECT_FLOAT_EQ(champ.finalStatus->MoveSpeedReal(), 4);
    }
}

TEST(ChampInfo, LevelsCostMoreAndMore) {
    engine::App app({.headless = true});
    ChampInfo champ(7);
    // The neighbours 20 and 21, 38 and 39, 44 and 45 lie on both sides of a step where the price
    // starts to climb faster.
    const std::pair<int, int> cases[] = {{1, 100},    {20, 2000},  {21, 3000},  {38, 20000},
                                         {39, 25000}, {44, 50000}, {45, 60000}, {59, 200000}};
    for (const auto& [level, coins] : cases) {
        champ.level = level;
        EXPECT_EQ(champ.reqCoinLevelUp(), coins) << level;
    }
    champ.level = 10;
    MyInfo::Singleton()->user->level = 13;
    // The user's level is the limit: from 10 to 13 the levels cost 1000 + 1100 + 1200 = 3300. At
    // the limit itself nothing is left to pay.
    EXPECT_EQ(champ.reqCoinLevelUpMax(), 3300);
    champ.level = 13;
    EXPECT_EQ(champ.reqCoinLevelUpMax(), 0);
}
