/*
 * Checks the clocks that the program shares: headless frames move them by the frame's length,
 * otherwise they follow real time until they are set. Ticks have a time of their own.
 */
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/base/Date.h"

using engine::Clock;

// The clocks are static, so each test resets them before and after itself and leaves no set time
// to the next.
struct ClockTest : testing::Test {
    ClockTest() { Clock::Reset(); }
    ~ClockTest() override { Clock::Reset(); }
};

TEST_F(ClockTest, HeadlessFramesMoveEveryClock) {
    Clock::SetMilliseconds(5000);
    // One second before a leap day: 30 frames of 1/30 s must add up to exactly the second that
    // crosses midnight.
    Clock::SetNow(engine::Date(2016, 2, 28, 23, 59, 59).ticks);
    Clock::SetTime(10);
    for (int i = 0; i < 30; ++i)
        Clock::Advance(1 / 30.0f, true);
    EXPECT_EQ(Clock::Milliseconds(), 6000);
    EXPECT_EQ(engine::Date::Now().ToText(), "2016-02-29 00:00:00");
    EXPECT_FLOAT_EQ(Clock::Time(), 11);
    EXPECT_EQ(Clock::FrameCount(), 30);

    const int64_t now = Clock::Now();
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
    EXPECT_EQ(Clock::Now(), now) << "no real time passes between headless frames";
}

TEST_F(ClockTest, ClocksFollowRealTimeUntilTheyAreSet) {
    const int64_t milliseconds = Clock::Milliseconds(), now = Clock::Now();
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
    // One less than was slept, as whole milliseconds may cut off a part at either end.
    EXPECT_GE(Clock::Milliseconds(), milliseconds + 2);
    EXPECT_GT(Clock::Now(), now);
    EXPECT_GT(engine::Date::Now(), engine::Date(2020, 1, 1));
    Clock::SetMilliseconds(7);
    Clock::Advance(0.1f, false);
    EXPECT_EQ(Clock::Milliseconds(), 7);
}

TEST_F(ClockTest, TicksCountOnTheirOwn) {
    // A tick is 0.02 s, and 5000 of them make exactly 100. Adding floats one by one would drift.
    for (int i = 0; i < 5000; ++i)
        Clock::AdvanceTick();
    EXPECT_EQ(Clock::TickTime(), 100.0f) << "no error adds up";
    Clock::SetTickTime(0.5);
    Clock::AdvanceTick();
    EXPECT_EQ(Clock::TickTime(), 0.52f);
    EXPECT_EQ(Clock::Time(), 0);
}
