/*
 * Checks that random values keep to their ranges and that a seed makes them repeatable.
 */
#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <climits>
#include <set>

using engine::Random;

TEST(Random, StaysInItsRangeAndReachesAllOfIt) {
    // A fixed seed makes every run draw the same numbers.
    Random::Seed(1);
    std::set<int> seen;
    for (int i = 0; i < 1000; ++i) {
        seen.insert(Random::Range(-2, 3));
        const float fraction = Random::Fraction();
        EXPECT_TRUE(fraction >= 0 && fraction < 1);
        const engine::Vector3 point = Random::InSphere();
        EXPECT_LE(point.x * point.x + point.y * point.y + point.z * point.z, 1);
    }
    // The upper end is left out, so 3 must not appear.
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    EXPECT_EQ(Random::Range(4, 4), 4);
    // An empty or reversed range gives its first value.
    EXPECT_EQ(Random::Range(4, -4), 4);
    // The width of this range does not fit into an int.
    EXPECT_LT(Random::Range(INT_MIN, INT_MAX), INT_MAX);
}

TEST(Random, TheSameSeedGivesTheSameNumbers) {
    Random::Seed(7);
    const int first = Random::Range(0, 1000000);
    Random::Seed(7);
    EXPECT_EQ(Random::Range(0, 1000000), first);
}
