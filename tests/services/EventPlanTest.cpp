/*
 * Checks how EventPlan reads yearly periods and picks the one for a date, and that
 * LocalRemoteConfig accepts the real event file but reports bad lines.
 */
#include "services/remote/LocalRemoteConfig.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/Files.h"

TEST(EventPlanTest, ReturnsTheCurrentOrJustEndedOrNextPeriod) {
    auto plan = EventPlan::Parse("start end 12-15..01-14 03-01..03-10 03-11..03-20");
    ASSERT_TRUE(plan);
    // Each pair holds a date and the first day of the expected period. On January 15 the period
    // that ended the day before still counts, on January 16 the next one is chosen, and on March
    // 11 a period that starts wins over one that just ended.
    const std::pair<DateTime, DateTime> firstDays[] = {
        {{2031, 1, 3}, {2030, 12, 15}},    {{2031, 1, 15, 23}, {2030, 12, 15}}, {{2031, 1, 16}, {2031, 3, 1}},
        {{2032, 3, 10, 23}, {2032, 3, 1}}, {{2032, 3, 11}, {2032, 3, 11}},      {{2140, 7, 1}, {2140, 12, 15}}};
    for (auto& [now, first] : firstDays) EXPECT_EQ(plan->GetOpenOrNextPeriod(now).First, first) << now.ToString();
    for (const char* invalidLine : {"start end", "start end 03-01", "start end 13-01..13-05"})
        EXPECT_FALSE(EventPlan::Parse(invalidLine)) << invalidLine;
}

TEST(EventPlanTest, PeriodsLastAtMostTwoMonths) {
    auto plans = LocalRemoteConfig::LoadEventPlans();
    EXPECT_EQ(plans.size(), 6u);
    // Two months of 31 days make 62.
    for (auto& event : plans)
        for (auto& period : event.Periods) EXPECT_LE(period.GetDayCount(), 62) << event.StartSettingName;
}

TEST(EventPlanTest, ReportsInvalidLines) {
    for (auto& error : LocalRemoteConfig::ValidateConfigFile()) ADD_FAILURE() << error.ToText();
    std::string file = testing::TempDir() + "turns-" + std::to_string(getpid());
    const std::string validStart = "event time_start_wheel_event time_end_wheel_event ";
    // The second and third lines each have two periods that share a day; in the third it is
    // February 1, after the new year.
    for (const std::string& invalidLine :
         {validStart + "13-01..13-05", validStart + "03-01..03-10 03-10..03-20",
          validStart + "02-01..02-09 12-15..02-01", validStart, std::string("enable_gifts 1"),
          std::string("event time_start_wheel_event time_end_whel_event 03-01..03-10")}) {
        WriteFile(file, "# Events\n" + validStart + "12-15..01-14 01-15..02-01\n" + invalidLine + "\n");
        auto errors = LocalRemoteConfig::ValidateConfigFile(file);
        ASSERT_EQ(errors.size(), 1u) << invalidLine;
        EXPECT_EQ(errors[0].Line, 3) << invalidLine;
    }
}
