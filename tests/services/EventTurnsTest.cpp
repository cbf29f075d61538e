#include "services/remote/EventTurns.h"

#include <gtest/gtest.h>

TEST(EventTurns, TheTurnThatIsOnOrJustOverOrNext) {
    auto turns = EventTurns::Read("start end 12-15..01-14 03-01..03-10 03-11..03-20");
    ASSERT_TRUE(turns);
    const std::pair<DateTime, DateTime> firstDays[] = {
        {{2031, 1, 3}, {2030, 12, 15}},    {{2031, 1, 15, 23}, {2030, 12, 15}}, {{2031, 1, 16}, {2031, 3, 1}},
        {{2032, 3, 10, 23}, {2032, 3, 1}}, {{2032, 3, 11}, {2032, 3, 11}},      {{2140, 7, 1}, {2140, 12, 15}}};
    for (auto& [now, first] : firstDays) EXPECT_EQ(turns->At(now).First, first) << now.Text();
    for (const char* wrong : {"start end", "start end 03-01", "start end 13-01..13-05"})
        EXPECT_FALSE(EventTurns::Read(wrong)) << wrong;
}

TEST(EventTurns, NoTurnIsLongerThanTwoMonths) {
    auto calendar = LocalRemoteConfig::Calendar();
    EXPECT_EQ(calendar.size(), 6u);
    for (auto& event : calendar)
        for (auto& turn : event.Plan) EXPECT_LE(turn.Days(), 62) << event.StartName;
}
