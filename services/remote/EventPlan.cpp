#include "services/remote/EventPlan.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/RemoteConfig.h"

namespace {
const std::string PeriodsKeyword = "turns";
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

// Whether two periods overlap. The periods must be sorted. The last period is followed by the first one of the next
// year.
bool HasOverlappingPeriods(const std::vector<EventPlan::Period>& periods) {
    for (size_t i = 0; i < periods.size(); i++) {
        const bool isLastOfYear = i + 1 == periods.size();
        const DateTime nextStart = isLastOfYear ? AddYears(periods.front().First, 1) : periods[i + 1].First;
        const bool overlapsNextPeriod = periods[i].Last >= nextStart;
        if (overlapsNextPeriod) return true;
    }
    return false;
}

// Returns an error if a name is not a value of the remote configuration. Otherwise returns an empty string.
std::string FindUnknownNameError(const std::vector<std::string>& valueNames) {
    static const RemoteConfigSave defaults;
    for (const std::string& name : valueNames)
        if (!defaults.Configs.contains(name)) return "there is no value " + name;
    return "";
}

bool DefinesEventPeriods(const SettingLine& line) { return line.Name == PeriodsKeyword; }

// Returns the error in a line of the configuration, or an empty string if the line is valid.
std::string FindLineError(const SettingLine& line) {
    if (!DefinesEventPeriods(line)) return FindUnknownNameError({line.Name});
    const std::optional<EventPlan> plan = EventPlan::Parse(line.Value);
    if (!plan) return "these event periods are invalid";
    if (HasOverlappingPeriods(plan->Periods)) return "two of these event periods overlap";
    return FindUnknownNameError({plan->StartSettingName, plan->EndSettingName});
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

// Returns the values that a test script has stored in the profile.
std::vector<SettingLine> LoadValuesOfTestScripts() {
    std::vector<SettingLine> values;
    for (const std::string& key : Preferences::GetKeys(AnnouncedSettingKeyPrefix))
        values.push_back({.Name = key.substr(AnnouncedSettingKeyPrefix.size()), .Value = Preferences::GetText(key)});
    return values;
}

// Returns the start and end of the period of each event that the game announces or that is open.
std::vector<SettingLine> GetPeriodDates(DateTime now) {
    std::vector<SettingLine> dates;
    for (const EventPlan& event : LocalRemoteConfig::LoadEventPlans()) {
        const EventPlan::Period period = event.GetCurrentOrNextPeriod(now);
        const DateTime lastMinute = period.Last.AddDays(1).AddMinutes(-1);
        dates.push_back({.Name = event.StartSettingName, .Value = ToText(period.First)});
        dates.push_back({.Name = event.EndSettingName, .Value = ToText(lastMinute)});
    }
    return dates;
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

EventPlan::Period EventPlan::GetCurrentOrNextPeriod(DateTime now) const {
    const DateTime today = now.Date();
    const std::vector<Period> periodsUntilNextYear = RepeatEachYear(Periods, now.Year() - 1, now.Year() + 1);
    for (const Period& period : periodsUntilNextYear)
        if (period.First <= today && today <= period.Last) return period;
    for (const Period& period : periodsUntilNextYear) {
        const DateTime lastDayOfShops = period.Last.AddDays(1);
        if (today == lastDayOfShops) return period;
    }
    auto isInFuture = [today](const Period& period) { return period.First > today; };
    const auto nextPeriod = std::ranges::find_if(periodsUntilNextYear, isInFuture);
    return *nextPeriod;
}

std::vector<FileError> LocalRemoteConfig::ValidateConfigFile(const std::string& path) {
    const auto lines = ReadSettings(path);
    if (!lines) return {{path, 0, "this file cannot be read"}};
    std::vector<FileError> errors;
    for (const SettingLine& line : *lines) {
        const std::string error = FindLineError(line);
        if (!error.empty()) errors.push_back({path, line.Number, error});
    }
    return errors;
}

std::vector<EventPlan> LocalRemoteConfig::LoadEventPlans() {
    std::vector<SettingLine> lines = ReadSettings(File).value_or(std::vector<SettingLine>());
    std::erase_if(lines, std::not_fn(DefinesEventPeriods));
    std::vector<EventPlan> plans;
    for (const SettingLine& line : lines) {
        const std::optional<EventPlan> plan = EventPlan::Parse(line.Value);
        if (plan) plans.push_back(*plan);
        else LogError(File + ":" + std::to_string(line.Number) + ": these event periods are invalid");
    }
    return plans;
}

std::optional<std::vector<SettingLine>> LocalRemoteConfig::LoadConfigValues(DateTime now) {
    const std::optional<std::vector<SettingLine>> fileLines = ReadSettings(File);
    if (!fileLines) return std::nullopt;
    std::vector<SettingLine> valuesByRisingPriority = LoadValuesOfTestScripts();
    for (const SettingLine& line : *fileLines)
        if (!DefinesEventPeriods(line)) valuesByRisingPriority.push_back(line);
    for (const SettingLine& eventDate : GetPeriodDates(now)) valuesByRisingPriority.push_back(eventDate);
    return valuesByRisingPriority;
}
