/*
 * Checks how entities get their numbers and how three-part codes are packed into 32 bits. A
 * generator counts up within a range chosen by the entity's kind and reuses numbers handed back to
 * it. Three shared generators serve the match, the basis buffs and the presentation, and they
 * differ in their limit and in what StartMatch does to them.
 */
#include <gtest/gtest.h>

#include "data/ZKGameDataDefine.h"
#include "data/ZKIDGenerator.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Ref.h"

using Define = ZKGameDataDefine;

TEST(IDGenerator, BeginsEachKindInItsRange) {
    ZKIDGenerator ids;
    for (int id : {0, 1, 2})
        EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_HERO | Define::ENTITYTYPE_PHYSICAL_ATTACKTYPE), id);
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_MINION), 51);
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_NEUTRAL), 52) << "monsters and minions share their numbers";
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_STRUCTURE), 201);
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_EFFECT), 4'000'001);
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_MISSILE), 8'000'001);
    EXPECT_EQ(ids.GenerateID(0), 10'000'001);
}

TEST(IDGenerator, HandsOutReturnedNumbersFirstTheLatestFirst) {
    ZKIDGenerator ids;
    // Returned numbers form one pile with the latest on top, whatever their range: a structure
    // gets 60 below. The -1 is not kept, or the first minion would receive it.
    for (int id : {60, 52, 53, -1})
        ids.WasteID(id);
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_NEUTRAL), 51) << "a fresh one: monsters take none back";
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_MINION), 53);
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_MINION), 52);
    EXPECT_EQ(ids.GenerateID(Define::ENTITYTYPE_STRUCTURE), 60);
    // Only the fresh 51 counts; reused numbers do not.
    EXPECT_EQ(ids.GeneratedCount(), 1);
}

TEST(IDGenerator, EndsAfterAThousandInAMatchButNotForBuffsAndEffects) {
    ZKIDGenerator::StartMatch();
    auto* match = ZKIDGenerator::Singleton();
    for (int i = 0; i < 1000; ++i)
        ASSERT_NE(match->GenerateID(Define::ENTITYTYPE_MISSILE), -1);
    EXPECT_EQ(match->GenerateID(Define::ENTITYTYPE_MISSILE), -1);
    // The limit concerns fresh numbers, so a returned one can still be handed out after it.
    match->WasteID(8'000'007);
    EXPECT_EQ(match->GenerateID(Define::ENTITYTYPE_MISSILE), 8'000'007);

    for (int i = 1; i <= 1001; ++i) {
        ASSERT_EQ(ZKIDGenerator::BasisBuffs()->GenerateID(Define::ENTITYTYPE_AFFECT), 6'000'000 + i);
        ASSERT_EQ(ZKIDGenerator::Presentation()->GenerateID(Define::ENTITYTYPE_EFFECT), 4'000'000 + i);
    }
    // A new match restarts its own numbers and the buffs'. The presentation counts on, from
    // 4,001,001 to 4,001,002.
    ZKIDGenerator::StartMatch();
    EXPECT_EQ(ZKIDGenerator::Singleton()->GenerateID(Define::ENTITYTYPE_HERO), 0);
    EXPECT_EQ(ZKIDGenerator::BasisBuffs()->GenerateID(Define::ENTITYTYPE_AFFECT), 6'000'001);
    EXPECT_EQ(ZKIDGenerator::Presentation()->GenerateID(Define::ENTITYTYPE_EFFECT), 4'001'002);
    engine::DropSingles();
}

TEST(UniqueCode, PacksAndSplits) {
    // The first part fills the top byte, the second the next byte and the third the lower 16 bits:
    // 3 and 7 give 0x03 and 0x07.
    EXPECT_EQ(ZKUniqueCodeInfo::MakeUniqueCode(3, 7, 0), 0x03070000u);
    EXPECT_EQ(ZKUniqueCodeInfo::GetMiddleCode(0x03070000), 7u);
    EXPECT_EQ(ZKUniqueCodeInfo::MakeUniqueCode(-1, 0, 0), 0xFF000000u);
    EXPECT_EQ(ZKUniqueCodeInfo::GetHighCode(0xFF000000), 255u);
    ZKUniqueCodeInfo code(-2, 200, 65535);
    EXPECT_EQ(code.ToStringSplit(), "-2, 200, 65535");
    code.SetCode(ZKUniqueCodeInfo(11, 2, 5).Code());
    EXPECT_EQ(code.ToStringSplit(), "11, 2, 5");
}
