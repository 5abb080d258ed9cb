/*
 * Checks dates as text, by exact patterns and by a tolerant reader, and the arithmetic of dates
 * and spans. Both count ticks, ten million to the second, and a date counts them from the start of
 * the year 1. That first moment stands for "never": a day that does not exist becomes it, and sums
 * that would leave the range stop at its ends.
 */
#include "engine/base/Date.h"

#include <gtest/gtest.h>

using engine::Date;
using engine::TimeSpan;

TEST(Date, PatternsGoBothWays) {
    const Date date(2016, 2, 29, 7, 5, 9);
    const std::pair<const char*, const char*> cases[] = {
        {"yyyy-MM-dd HH:mm:ss", "2016-02-29 07:05:09"},
        {"yyyyMMdd_HHmmss", "20160229_070509"},
        {"yyyy-MM-dd", "2016-02-29"},
        {"yyyy.MM.dd", "2016.02.29"},
    };
    for (const auto& [pattern, text] : cases) {
        EXPECT_EQ(date.ToText(pattern), text);
        auto read = Date::Read(text, pattern);
        ASSERT_TRUE(read) << text;
        EXPECT_EQ(read->ToText(pattern), text);
        // Only the day is compared, since some patterns carry no time.
        EXPECT_EQ(read->Midnight(), date.Midnight());
    }
    // 1,230,000 ticks are 0.123 s.
    EXPECT_EQ((date + TimeSpan{1230000}).ToText("ss.fff"), "09.123");
}

TEST(Date, OnlyWhatFitsThePatternIsRead) {
    // Digits may not be missing, the day must exist, and the whole text must match, so even a
    // space at the end is refused.
    for (const char* wrong :
         {"", "2016-02-29", "2016-2-29 07:05:09", "2016-02-30 07:05:09", "2015-02-29 07:05:09", "2016-13-01 07:05:09",
          "2016-00-01 07:05:09", "2016-02-29 24:05:09", "2016-02-29 07:60:09", "2016-02-29 07:05:60",
          "2016-02-29 07:05:09 ", "2016/02/29 07:05:09", "0000-01-01 00:00:00", "2016-02-29 07:05:-9"})
        EXPECT_FALSE(Date::Read(wrong)) << wrong;
}

TEST(Date, TheTolerantReaderTakesServersTexts) {
    // Single digits, a T, other separators and spaces around are accepted. A missing time means
    // midnight, and a fraction of a second is dropped.
    const std::pair<const char*, Date> cases[] = {
        {"2015-10-05 13:01:02", Date(2015, 10, 5, 13, 1, 2)},
        {"2015-10-05T13:01:02", Date(2015, 10, 5, 13, 1, 2)},
        {"2015/10/5 3:01", Date(2015, 10, 5, 3, 1)},
        {"2015.10.05", Date(2015, 10, 5)},
        {" 2015-10-05  13:01:02.5 ", Date(2015, 10, 5, 13, 1, 2)},
    };
    for (const auto& [text, date] : cases)
        EXPECT_EQ(Date::ReadAny(text), date) << text;
    // A time that is begun needs its minutes, and something must stand between day and time.
    for (const char* wrong : {"", "soon", "2015", "2015-10", "2015-10-05T", "2015-10-05 13",
                              "2015-10-05 13:01:", "2015-10-0513:01", "2015-02-29", "2015-10-05 13:01:02 x"})
        EXPECT_FALSE(Date::ReadAny(wrong)) << wrong;
}

TEST(Date, PartsOfSpans) {
    // The 9,000,000 ticks are 0.9 s: Seconds() cuts them off, TotalSeconds() keeps them.
    const TimeSpan span = TimeSpan::Of(2, 5, 4, 7) + TimeSpan{9'000'000};
    EXPECT_EQ(span.Days(), 2);
    EXPECT_EQ(span.Hours(), 5);
    EXPECT_EQ(span.Minutes(), 4);
    EXPECT_EQ(span.Seconds(), 7);
    EXPECT_DOUBLE_EQ(span.TotalSeconds(), 2 * 86400 + 5 * 3600 + 4 * 60 + 7.9);
    // Parts are cut towards zero, so this is -5 and not -6.
    EXPECT_EQ((-span).Hours(), -5);
}

TEST(Date, DatesAndSpans) {
    const Date date(2015, 12, 31, 23, 59, 59);
    EXPECT_EQ(date + TimeSpan::Of(0, 0, 0, 1), Date(2016, 1, 1));
    EXPECT_EQ((Date(2016, 3, 1) - Date(2016, 2, 1)).Days(), 29);
    // A Thursday, with Sunday as 0.
    EXPECT_EQ(date.DayOfWeek(), 4);
    EXPECT_EQ(Date(1970, 1, 1).ticks, 621355968000000000);
}

TEST(Date, TheEarliestDateMeansNever) {
    EXPECT_TRUE(Date().Never());
    EXPECT_TRUE(Date(2015, 2, 29).Never()) << "there is no such day";
    EXPECT_TRUE((Date() + TimeSpan::Of(0, 0, 1, 0)).Never()) << "a server's clock offset does not make it a date";
    EXPECT_TRUE((Date() - TimeSpan::Of(0, 0, 1, 0)).Never());
    // Adding these ticks outright would overflow 64 bits.
    EXPECT_EQ((Date(9999, 12, 31) + TimeSpan{INT64_MAX}).Year(), 9999);
    EXPECT_TRUE((Date(1, 1, 2) - TimeSpan{INT64_MAX}).Never());
}
