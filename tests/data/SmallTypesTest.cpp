/*
 * Pins down the edge cases of four small helpers: integer points, bit masks, the shared text
 * builder and the fixed-size object pool.
 */
#include <gtest/gtest.h>

#include <limits>

#include "data/ZKBitField.h"
#include "data/ZKObjectManager.h"
#include "data/ZKPointInt2.h"
#include "data/ZKTempString.h"
#include "engine/base/Ref.h"

TEST(PointInt2, SumsWrapAround) {
    constexpr int Most = std::numeric_limits<int>::max(), Least = std::numeric_limits<int>::min();
    // Most + 1 comes out as Least. Overflow of a plain int is undefined in C++, so the operators
    // need some other way to add than int + int.
    EXPECT_EQ((ZKPointInt2{Most, 3} + ZKPointInt2{1, 4}), (ZKPointInt2{Least, 7}));
    EXPECT_EQ((ZKPointInt2{Least, 3} - ZKPointInt2{1, 4}), (ZKPointInt2{Most, -1}));
    EXPECT_EQ((ZKPointInt3{1, 2, 3} - ZKPointInt3{1, 1, 5}), (ZKPointInt3{0, 1, -2}));
}

TEST(BitField, ChecksEveryBitOfTheValue) {
    EXPECT_TRUE(ZKBitField::BitCheck(0x30, 0x10));
    // 0x50 is 0x10 and 0x40. The value has only the first of them, and one shared bit is not
    // enough.
    EXPECT_FALSE(ZKBitField::BitCheck(0x30, 0x50));
    EXPECT_TRUE(ZKBitField::BitCheck(0x30, 0));
    EXPECT_EQ(ZKBitField::Remove(0x31u, 0x11u), 0x20u);
}

TEST(TempString, BuildsOneLineAtATime) {
    ZKTempString::AppendString("left over");
    ZKTempString::EmptyUpString();
    ZKTempString::MakeUpString("\nCurrentCoord : ({0}, {1})", 3, 4);
    EXPECT_EQ(ZKTempString::GetString(), "\nCurrentCoord : (3, 4)");
    EXPECT_EQ(ZKTempString::FastMakeString("{0}", 1.5f), "1.5");
    engine::DropSingles();
}

TEST(ObjectManager, UsesTheLowestFreeSlotAndRefusesStrangers) {
    struct Pooled : ZKInitDestroy {
        void OnInit() override { ++uses; }
        void OnDestroy() override { ++returns; }
        int uses = 0, returns = 0;
    };
    auto pool = std::make_unique<ZKObjectManager<Pooled>>();
    Pooled* first = pool->Get();
    ASSERT_NE(first, pool->Get());
    pool->Dispose(first);
    // The second return of the same object must change neither the count nor returns.
    pool->Dispose(first);
    Pooled stranger;
    pool->Dispose(&stranger);
    pool->Dispose(nullptr);
    EXPECT_EQ(pool->totalUsedCount, 1);
    EXPECT_EQ(first->returns, 1);
    EXPECT_EQ(pool->Get(), first);
    EXPECT_EQ(first->uses, 2);
    // Two slots are taken by now, so the loop starts at 2 and takes the rest; the next Get finds
    // the pool full.
    for (int i = 2; i < pool->MAX_COUNT; ++i)
        ASSERT_NE(pool->Get(), nullptr);
    EXPECT_EQ(pool->Get(), nullptr);
}
