/*
 * Pins down the generator that clients must share: the numbers of a known seed, the bounds of a
 * range and how many draws a call uses up.
 */
#include "match/ZKRandomGenerator.h"

#include <gtest/gtest.h>

#include <limits>

static constexpr int Most = std::numeric_limits<int>::max(), Least = std::numeric_limits<int>::min();

TEST(RandomGenerator, DrawsTheNumbersThatEveryClientDraws) {
    ZKRandomGenerator generator(0);
    for (int number : {1559595546, 1755192844, 1649316166})
        EXPECT_EQ(generator.Next(0, Most), number);
}

TEST(RandomGenerator, StaysInItsRangeForEverySeed) {
    // Least matters because its positive counterpart does not fit an int.
    for (int seed : {0, 1, -1, 161803398, Most, Least}) {
        ZKRandomGenerator generator(seed), same(seed);
        for (int i = 0; i < 1000; ++i) {
            int drawn = generator.Next(-3, 4);
            EXPECT_TRUE(drawn >= -3 && drawn < 4);
            EXPECT_EQ(same.Next(-3, 4), drawn);
            // This range is wider than an int can count, and its upper end stays excluded.
            EXPECT_LT(generator.Next(Least, Most), Most);
            same.Next(Least, Most);
        }
    }
}

TEST(RandomGenerator, AnEmptyRangeTakesADrawToo) {
    ZKRandomGenerator a(7), b(7);
    EXPECT_EQ(a.Next(5, 5), 5);
    EXPECT_EQ(a.Next(6, 5), 6);  // wrong, and none
    // One draw matches both calls above.
    b.Sample();
    EXPECT_EQ(a.Next(0, 1000000), b.Next(0, 1000000));
}
