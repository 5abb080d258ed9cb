/*
 * Checks the feature slots of a hero: a slot is filled in three steps, each choice adds its stat
 * to featureStatus, and a reset takes the stats away and pays back part of the price. The fixture
 * writes a small table of features, in which the first choice decides which tables the second and
 * third steps read.
 */
#include <gtest/gtest.h>

#include "data/FeatureInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKGlobalData.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "support/TestWorld.h"

using Type = FeatureInfo::FeatureType;

namespace {

struct FeatureTest : testing::Test {
    TestWorld world;
    std::shared_ptr<FeatureInfo> info = std::make_shared<FeatureInfo>();
    ZKUnitEntity* hero = nullptr;
    Component_Feature* feature = nullptr;

    void SetUp() override {
        // The tests choose 1, 3 and 0 in turn. The 1 leads to step2[1] and step3[1], and the
        // prices are 100, 200 and 300.
        info->step1.item[1] = {Type::AttackDamage, 20, 100};
        info->step2[1].item[3] = {Type::MovementSpeed, 50, 200};
        info->step3[1].item[0] = {Type::AttackSpeed, 10, 300};
        info->step2[0].item[3] = {Type::HealthPoint, 999, 9999};  // after another first choice
        ResourceInfoManager::Singleton()->featureInfo = info;
        ZKGameDataDefine::Settings settings;
        settings.inPlayMoneyRealMax = 1000;
        ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(settings);
        hero = world.Hero(GameTerms::Blue);
        feature = hero->Feature();
    }
};

}  // namespace

TEST_F(FeatureTest, StepsAddTheirStatsAndGiveThemBack) {
    ZKStatusData& status = feature->featureStatus;
    EXPECT_EQ(feature->GetStep(0), 0);
    feature->SetFeature(0, 0, 1);
    EXPECT_EQ(feature->GetStep(0), 1);
    feature->SetFeature(0, 0, 3);
    feature->SetFeature(0, 0, 0);
    EXPECT_EQ(feature->GetStep(0), 3);
    // A fourth choice in a filled slot must add nothing to the sums below.
    feature->SetFeature(0, 0, 2);  // full
    EXPECT_EQ(feature->GetFeature(0, 3), 0);
    EXPECT_EQ(status.StatusPhysicalDamageReal(0), 20);
    // The table gives movement speed in hundredths: 50 becomes 0.5.
    EXPECT_EQ(status.StatusMoveSpeedReal(0), 0.5f);
    EXPECT_EQ(status.StatusAttackSpeedReal(1), 10);

    feature->ResetFeature(0);
    EXPECT_EQ(feature->GetStep(0), 0);
    EXPECT_EQ(status.StatusPhysicalDamageReal(0), 0);
    EXPECT_EQ(status.StatusMoveSpeedReal(0), 0);
    EXPECT_EQ(status.StatusAttackSpeedReal(1), 0);
    EXPECT_EQ(status.StatusLifeReal(0), 0);
    // The reset pays back 70 percent of 100 + 200 + 300. The limit of 1000 set above leaves room
    // for it.
    EXPECT_FLOAT_EQ(hero->Inventory()->MoneyReal(), 420);
}

TEST_F(FeatureTest, SlotsOutsideAreNone) {
    // The nearest numbers on either side of the valid slots, 0 to 4. Setting and resetting them
    // does nothing, and the getters answer null or -1.
    for (int slot : {-1, 5}) {
        feature->SetFeature(slot, 0, 1);
        feature->ResetFeature(slot);
        EXPECT_EQ(feature->GetSlot(slot), nullptr);
        EXPECT_EQ(feature->GetStep(slot), -1);
        EXPECT_EQ(feature->GetFeature(slot, 1), -1);
    }
    EXPECT_FALSE(feature->HasShoes());
    feature->SetFeature(4, 1, 4);
    EXPECT_TRUE(feature->HasShoes());
}
