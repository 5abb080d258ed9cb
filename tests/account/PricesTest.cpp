/*
 * Checks that champion codes can be turned back into champion and grade, and that prices which
 * rise with each purchase stop at their limits.
 */
#include "account/Prices.h"

#include <gtest/gtest.h>

#include "data/ZKGlobalData.h"

TEST(Prices, ChampionsAndTheirCodes) {
    EXPECT_EQ(Prices::ChampionCode(7, 2), 443u);
    EXPECT_EQ(Prices::ChampionCode(21, 3), 503u);
    // Going there and back for each pair also proves that no two of them share a code.
    constexpr uint32_t many = 50;  // more will come
    ZKGlobalData::Singleton()->maxChamp = many;
    for (uint32_t champ = 1; champ <= many; ++champ)
        for (int grade = 1; grade <= 3; ++grade) {
            uint32_t sold = 0;
            int stars = 0;
            // Stops at the first failure, since champion and stars mean nothing without a match.
            ASSERT_TRUE(Prices::IsChampion(Prices::ChampionCode(champ, grade), sold, stars));
            EXPECT_EQ(sold, champ);
            EXPECT_EQ(stars, grade);
        }
    uint32_t champ = 0;
    int grade = 0;
    // 601 is sold too, as room for items, and must not pass for a champion.
    EXPECT_FALSE(Prices::IsChampion(601, champ, grade));
}

TEST(Prices, RiseToTheirLimits) {
    // The last price repeats in both rows to show the limit: 200 from the fourth on, 700 from the
    // fifth.
    const int missed[] = {50, 100, 150, 200, 200}, goblin[] = {300, 400, 500, 600, 700, 700};
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Prices::MissedCheckin(i), missed[i]);
    for (int i = 0; i < 6; ++i)
        EXPECT_EQ(Prices::ShopRefresh(true, i), goblin[i]);
    EXPECT_EQ(Prices::ShopRefresh(false, 10), 200);
}
