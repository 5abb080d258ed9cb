/*
 * Checks the helpers of ZKUtility that need no world: clamping, comparing numbers, grouping
 * digits, converting names and directions, and computing a lobbed shot.
 */
#include <gtest/gtest.h>

#include "data/ZKUtility.h"

TEST(Utility, ClampsAndTellsWhere) {
    int limited = 0;
    // With an output argument the result tells the side that was exceeded, 1 above and -1 below,
    // and the clamped number goes to the argument. The shorter form below returns the number
    // itself.
    EXPECT_EQ(ZKUtility::GetLimitedNumber(0, 3, 5, limited), 1);
    EXPECT_EQ(limited, 3);
    EXPECT_EQ(ZKUtility::GetLimitedNumber(0, 3, -2, limited), -1);
    EXPECT_EQ(limited, 0);
    EXPECT_EQ(ZKUtility::GetLimitedNumber(0, 10, 2.5f), 2.5f);
}

TEST(Utility, TellsEqualNumbersAndInfinity) {
    EXPECT_TRUE(ZKUtility::EqualEpsilon(1.0f, 1.0009f));
    EXPECT_FALSE(ZKUtility::EqualEpsilon(1.0f, 1.0011f));
    // Doubles are held to a tighter limit than floats: 0.00001 is too much here, while floats may
    // differ by 0.0009.
    EXPECT_FALSE(ZKUtility::EqualEpsilon(1.0, 1.00001));
    EXPECT_TRUE(ZKUtility::IsInfinity(ZKUtility::INVALID_VECTOR3));
    // Infinite x and z are not enough while y is finite.
    EXPECT_FALSE(ZKUtility::IsInfinity(engine::Vector3{ZKUtility::Infinity, 0, ZKUtility::Infinity}));
}

TEST(Utility, GroupsDigits) {
    for (auto [number, text] : {std::pair("1234567", "1,234,567"),
                                {"1234", "1,234"},
                                {"123", "123"},
                                {"-123456.75", "-123,456.75"},
                                {"", ""}})
        EXPECT_EQ(ZKUtility::BuildDemicalString(number), text);
    // The arguments are the decimal mark, the group mark and the group size.
    EXPECT_EQ(ZKUtility::BuildDemicalString("12345.6", ',', '.', 4), "1.2345,6");
}

TEST(Utility, NamesAndAngles) {
    EXPECT_EQ(ZKUtility::ToRouletteType("LinearReverse_Decrease"), ZKUtility::RouletteType(6));
    EXPECT_EQ(ZKUtility::ToRouletteType("random"), ZKUtility::RouletteType::Invalid);
    EXPECT_EQ(ZKUtility::ToString(ZKUtility::RouletteType::Invalid), "InvalidRoulette");
    // Both axes negative is half a turn plus 45 degrees.
    EXPECT_EQ(ZKUtility::ConvertDirectionToAngleAxisY(ZKUtility::HMinus_VMinus), 225);
    EXPECT_EQ(ZKUtility::ConvertDirectionToAngleAxisY(ZKUtility::Max), 0);
}

TEST(Utility, LobbedShotsArriveAtTheirHeight) {
    float time;
    engine::Vector3 speed;
    ZKUtility::CalculateTwoDParabola({1, 2, 3}, {7, 0, 11}, 9.8f, 5, time, speed);
    // The way on the ground is 6 by 8, so 10 long, and takes 2 at speed 5. To fall from 2 to 0 in
    // that time the shot must start upwards at 8.8.
    EXPECT_FLOAT_EQ(time, 2);
    EXPECT_FLOAT_EQ(speed.x, 3);
    EXPECT_FLOAT_EQ(speed.z, 4);
    EXPECT_NEAR(2 + speed.y * time - 0.5f * 9.8f * time * time, 0, 1e-5f);

    // Without any way on the ground the time is 0, and the speed must not come from dividing by
    // it.
    ZKUtility::CalculateTwoDParabola({1, 2, 3}, {1, 9, 3}, 9.8f, 5, time, speed);
    EXPECT_EQ(time, 0);
    EXPECT_EQ(speed.SqrLength(), 0);
}
