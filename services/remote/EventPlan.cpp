// The periods of an event, which repeat every year. They are part of the remote configuration, such as
// "12-15..01-14".
#include "services/remote/EventPlan.h"

#include <algorithm>
#include <sstream>

namespace {
constexpr int PlanYear = 2001;  // any year that is not a leap year

DateTime AddYears(DateTime day, int years) { return DateTime(day.Year() + years, day.Month(), day.Day()); }

// Parses a day without a year, such as "12-24".
std::optional<DateTime> ParseDayOfYear(const std::string& monthAndDay) {
    DateTime day;
    if (!FromText(std::to_string(PlanYear) + "-" + monthAndDay, day)) return std::nullopt;
    return day;
}

// Parses a period such as "12-15..01-14".
std::optional<EventPlan::Period> ParsePeriod(const std::string& text) {
    const std::string separator = "..";
    const size_t separatorIndex = text.find(separator);
    if (separatorIndex == std::string::npos) return std::nullopt;
    const std::optional<DateTime> firstDay = ParseDayOfYear(text.substr(0, separatorIndex));
    const std::optional<DateTime> lastDay = ParseDayOfYear(text.substr(separatorIndex + separator.size()));
    if (!firstDay || !lastDay) return std::nullopt;
    const bool endsInNextYear = *lastDay < *firstDay;
    return EventPlan::Period{.First = *firstDay, .Last = endsInNextYear ? AddYears(*lastDay, 1) : *lastDay};
}

// Returns the periods of each year from `firstYear` to `lastYear`, sorted by date.
std::vector<EventPlan::Period> RepeatEachYear(const std::vector<EventPlan::Period>& periods, int firstYear,
                                              int lastYear) {
    std::vector<EventPlan::Period> repeatedPeriods;
    for (int year = firstYear; year <= lastYear; year++) {
        const int yearOffset = year - PlanYear;
        for (const EventPlan::Period& period : periods)
            repeatedPeriods.push_back({AddYears(period.First, yearOffset), AddYears(period.Last, yearOffset)});
    }
    return repeatedPeriods;
}
}  // namespace

std::optional<EventPlan> EventPlan::Parse(const std::string& planText) {
    EventPlan plan;
    std::istringstream settingNamesAndPeriods(planText);
    settingNamesAndPeriods >> plan.StartSettingName >> plan.EndSettingName;
    std::string periodText;
    while (settingNamesAndPeriods >> periodText) {
        const std::optional<Period> period = ParsePeriod(periodText);
        if (!period) return std::nullopt;
        plan.Periods.push_back(*period);
    }
    if (plan.Periods.empty()) return std::nullopt;
    std::ranges::sort(plan.Periods, {}, &Period::First);
    return plan;
}

EventPlan::Period EventPlan::GetOpenOrNextPeriod(DateTime now) const {
    const DateTime today = now.Date();
    const std::vector<Period> periods = RepeatEachYear(Periods, now.Year() - 1, now.Year() + 1);
    // Both iterators are valid, because the list contains all periods of last year and next year.
    const auto nextPeriod =
        std::ranges::find_if(periods, [today](const Period& period) { return period.First > today; });
    const auto latestPeriod = std::prev(nextPeriod);
    const DateTime lastDayOfShops = latestPeriod->Last.AddDays(1);
    return today <= lastDayOfShops ? *latestPeriod : *nextPeriod;
}

bool EventPlan::HasOverlappingPeriods() const {
    for (size_t i = 0; i < Periods.size(); i++) {
        const bool isLastOfYear = i + 1 == Periods.size();
        const DateTime nextStart = isLastOfYear ? AddYears(Periods.front().First, 1) : Periods[i + 1].First;
        const bool overlapsNextPeriod = Periods[i].Last >= nextStart;
        if (overlapsNextPeriod) return true;
    }
    return false;
}
