// What players may take each day, as client and server both ask.

#include <gtest/gtest.h>

#include "account/Attendance.h"
#include "account/Limits.h"
#include "account/ServerClock.h"
#include "account/VipGifts.h"
#include "account/Wheel.h"
#include "net/Web.h"

using engine::Date;
using engine::TimeSpan;

// A free turn needs either nothing won yet or 1800 seconds since the last turn; a ruby turn or a
// reset needs something won. At 1799 seconds the wait is 1, and a last turn 90 seconds in the
// future waits 1800, not 1890. With AllWon only the reset is left.
TEST(Wheel, TurnsCostNothingRubiesOrAreOver) {
    const Date now(2027, 3, 4, 12);
    const struct {
        int won, seconds;  // since the last turn
        bool isFree, isForRubies, isReset;
        int wait;
    } cases[] = {{0, 5, true, false, false, 0},       {1, 1799, false, true, true, 1},
                 {1, 1800, true, true, true, 0},      {1, -90, false, true, true, 1800},  // a clock was put back
                 {0b101, 0, false, true, true, 1800}, {Wheel::AllWon, 9999, false, false, true, 0}};
    for (const auto& each : cases) {
        // The difference of the addresses is the row's index, which works only because the loop
        // takes the rows by reference.
        SCOPED_TRACE(&each - cases);
        const Wheel wheel{each.won, now - TimeSpan::Of(0, 0, 0, each.seconds)};
        EXPECT_EQ(wheel.Allows(Prices::FreeSpin, now), each.isFree);
        EXPECT_EQ(wheel.Allows(Prices::RubySpin, now), each.isForRubies);
        EXPECT_EQ(wheel.Allows(Prices::SpinReset, now), each.isReset);
        EXPECT_EQ(wheel.Wait(now), TimeSpan::Of(0, 0, 0, each.wait));
    }
}

/// The third gift of the month comes twice from VIP level 2 on, the fourth one never.
TEST(Attendance, ADayIsPaidOnceMadeUpForOrDoubled) {
    const struct {
        Attendance month;
        int vip;
        const char* allowed;
        int missed;
    } cases[] = {
        {{false, 2, 9, false}, 9, "D", 0},  // today comes first
        {{true, 3, 9, false}, 1, "R", 6},  {{true, 3, 9, false}, 2, "VR", 6}, {{true, 3, 9, true}, 2, "R", 6},
        {{true, 4, 4, false}, 9, "", 0},   {{true, 31, 31, true}, 9, "", 0},  {{false, 0, 1, false}, 0, "D", 0},
    };
    // Until today's gift is taken only D is allowed and Missed stays 0, even for {false, 2, 9}.
    // Once it is taken, Missed is the day less the gifts had, 9 - 3 = 6, and R opens. X and the
    // empty type must be refused in each row.
    for (const auto& each : cases) {
        std::string allowed;
        for (const char* type : {"D", "V", "R", "X", ""})
            if (each.month.Allows(type, each.vip)) allowed += type;
        EXPECT_EQ(allowed, each.allowed) << &each - cases;
        EXPECT_EQ(each.month.Missed(), each.missed) << &each - cases;
    }
    EXPECT_TRUE(Attendance::GiftOf(30, 5));
    EXPECT_FALSE(Attendance::GiftOf(31, 5));
}

// The end itself is excluded: the gift is due at 4:59:59 on the 5th and gone at 5:00. DailyTicket
// is due even on the 9th, past the three dates, so it hangs on the VIP level alone.
TEST(VipGifts, LastUntilTheMorningAfterTheirLastDay) {
    const Date end = VipGifts::EndOf(Date(2027, 3, 4));
    const struct {
        int vip, quest;
        Date now;
        bool isDue;
    } cases[] = {{1, QuestData::DailyRuby2, Date(2027, 3, 5, 4, 59, 59), true},
                 {1, QuestData::DailyRuby2, Date(2027, 3, 5, 5), false},
                 {0, QuestData::DailyRuby2, Date(2027, 3, 4), false},
                 {1, QuestData::DailyRuby1, Date(2027, 3, 4), false},
                 {1, QuestData::DailyTicket, Date(2027, 3, 9), true},
                 {0, QuestData::DailyTicket, Date(2027, 3, 4), false},
                 {1, QuestData::Gachar, Date(2027, 3, 4), false}};
    // The extra parentheses keep the commas inside the braces from splitting the macro's
    // arguments.
    for (const auto& each : cases)
        EXPECT_EQ((VipGifts{each.vip, {VipGifts::EndOf(Date()), end, Date()}}.IsDue(each.quest, each.now)), each.isDue)
            << &each - cases;
}

TEST(Limits, RiseWithTheVipLevel) {
    // Level 0 allows 3 and level 1 allows 5, less the one already used. With 7 used the result
    // stops at 0 instead of falling to -4.
    EXPECT_EQ(Limits::LeftToday(Limits::Shop, 0, 1), 2);
    EXPECT_EQ(Limits::LeftToday(Limits::Shop, 1, 1), 4);
    EXPECT_EQ(Limits::LeftToday(Limits::Shop, 0, 7), 0) << "he had a higher level";
}

TEST(ServerClock, TellsItsHoursByThisDevice) {
    const struct {
        TimeSpan ahead;  // the device
        const char* nine;
    } cases[] = {{TimeSpan::Of(0, 0, 0, -1), "9"},
                 {TimeSpan::Of(0, 0, 5, 0), "9"},
                 {TimeSpan::Of(0, 9, 0, 1), "18"},
                 {TimeSpan::Of(0, -10, 0, 0), "23"},
                 {TimeSpan::Of(0, 5, 45, 0), "14:45"}};
    // Nine less ten hours wraps round to 23. A shift of 5 minutes is rounded away, while 45
    // minutes are shown.
    for (const auto& each : cases) {
        Web().deltaTime = each.ahead;
        EXPECT_EQ(ServerClock::HourHere(9), each.nine);
    }
    // The shift is shared state, so it goes back to zero for the tests that follow.
    Web().deltaTime = {};
}
