/*
 * Checks which period of a yearly event applies on a date, how long the configured periods are,
 * and which line number LocalRemoteConfig reports for a bad line.
 */
#include "services/remote/EventPlan.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/Files.h"

TEST(EventTurns, TheTurnThatIsOnOrJustOverOrNext) {
    auto turns = EventPlan::Parse("start end 12-15..01-14 03-01..03-10 03-11..03-20");
    ASSERT_TRUE(turns);
    // The plan names no years, so they follow from the date: January 3, 2031 lies in the period
    // that began on December 15, 2030, while July 1, 2140 leads to December 15 of the same year. A
    // last day counts until its end, as March 10 at 23:00 shows.
    const std::pair<DateTime, DateTime> firstDays[] = {
        {{2031, 1, 3}, {2030, 12, 15}},    {{2031, 1, 15, 23}, {2030, 12, 15}}, {{2031, 1, 16}, {2031, 3, 1}},
        {{2032, 3, 10, 23}, {2032, 3, 1}}, {{2032, 3, 11}, {2032, 3, 11}},      {{2140, 7, 1}, {2140, 12, 15}}};
    for (auto& [now, first] : firstDays) EXPECT_EQ(turns->GetPeriodAt(now).First, first) << now.ToString();
    for (const char* wrong : {"start end", "start end 03-01", "start end 13-01..13-05"})
        EXPECT_FALSE(EventPlan::Parse(wrong)) << wrong;
}

TEST(EventTurns, NoTurnIsLongerThanTwoMonths) {
    auto calendar = LocalRemoteConfig::LoadEventPlans();
    EXPECT_EQ(calendar.size(), 6u);
    for (auto& event : calendar)
        for (auto& turn : event.Periods) EXPECT_LE(turn.GetDayCount(), 62) << event.StartName;
}

TEST(EventTurns, EachLineThatCannotBeMeantIsNamed) {
    for (auto& fault : LocalRemoteConfig::FindErrors()) ADD_FAILURE() << fault.ToText();
    std::string file = testing::TempDir() + "turns-" + std::to_string(getpid());
    const std::string names = "turns time_start_wheel_event time_end_wheel_event ";
    for (const std::string& wrong : {names + "13-01..13-05", names + "03-01..03-10 03-10..03-20",
                                     names + "02-01..02-09 12-15..02-01", names, std::string("enable_gifts 1"),
                                     std::string("turns time_start_wheel_event time_end_whel_event 03-01..03-10")}) {
        WriteFile(file, "# Events\n" + names + "12-15..01-14 01-15..02-01\n" + wrong + "\n");
        auto faults = LocalRemoteConfig::FindErrors(file);
        ASSERT_EQ(faults.size(), 1u) << wrong;
        EXPECT_EQ(faults[0].Line, 3) << wrong;
    }
}
