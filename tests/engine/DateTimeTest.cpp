/*
 * Checks reading, writing and calculating with dates, including the limits of the calendar.
 */
#include "engine/base/DateTime.h"

#include <gtest/gtest.h>

TEST(DateTime, ParsesAllSupportedFormats) {
    DateTime moment(2026, 3, 1, 20, 5);
    // A text without a zone counts as UTC, 3/1 is March 1, and 03:05 at +07:00 is 20:05 on the
    // previous day.
    for (const char* text : {"2026-03-01T20:05:00.0000000Z", "2026-03-02T03:05:00+07:00", "2026-03-01 20:05",
                             "3/1/2026 20:05:00", "2026/3/1 20:05"}) {
        DateTime read;
        ASSERT_TRUE(FromText(text, read)) << text;
        EXPECT_EQ(read, moment) << text;
    }
    // A tick is 100 ns, so 1234567 ticks are .1234567 s.
    EXPECT_EQ(ToText(moment + TimeSpan{1234567}), "2026-03-01T20:05:00.1234567Z");
    EXPECT_EQ(moment.ToString("dd/MM/yyyy, HH:mm"), "01/03/2026, 20:05");
    EXPECT_EQ(ToText(DateTime()), "0001-01-01T00:00:00.0000000Z");
}

TEST(DateTime, RejectsInvalidTexts) {
    // The last text is seven hours before the earliest possible DateTime.
    for (const char* text :
         {"", "soon", "2026-02-30", "2026-03-01 25:00", "2026-03-01x", "0001-01-01T00:00:00+07:00"}) {
        DateTime kept(2020, 1, 1);
        EXPECT_FALSE(FromText(text, kept)) << text;
        EXPECT_EQ(kept, DateTime(2020, 1, 1)) << text;
    }
}

TEST(DateTime, HandlesLeapYearsAndUnixTime) {
    DateTime leap(2024, 2, 29, 23, 59, 59);
    EXPECT_EQ(leap.AddSeconds(1), DateTime(2024, 3, 1));
    EXPECT_EQ(leap.Date().AddDays(366), DateTime(2025, 3, 1));
    EXPECT_EQ(leap.TimeOfDay().Hours(), 23);
    EXPECT_EQ((DateTime::FromUnixTime(1) + TimeSpan::FromSeconds(.9)).ToUnixTime(), 1);
    // Fractions are cut towards zero; rounding down would give -1 here.
    EXPECT_EQ((DateTime::FromUnixTime(0) - TimeSpan::FromSeconds(.5)).ToUnixTime(), 0);
    EXPECT_EQ(DateTime::FromUnixTime(1709251199), leap);
}
