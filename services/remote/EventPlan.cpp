#include "services/remote/EventPlan.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/RemoteConfig.h"

namespace {
const std::string PeriodsKeyword = "turns";
constexpr int PlanYear = 2001;  // any year that is not a leap year

std::optional<EventPlan::Period> ParsePeriod(const std::string& text) {
    size_t separator = text.find("..");
    if (separator == std::string::npos) return {};
    std::string year = std::to_string(PlanYear) + "-";
    EventPlan::Period period;
    if (!FromText(year + text.substr(0, separator), period.First) ||
        !FromText(year + text.substr(separator + 2), period.Last))
        return {};
    if (period.Last < period.First) period.Last = DateTime(PlanYear + 1, period.Last.Month(), period.Last.Day());
    return period;
}

DateTime AddYears(DateTime day, int years) { return DateTime(day.Year() + years, day.Month(), day.Day()); }

bool HasOverlappingPeriods(const std::vector<EventPlan::Period>& plan) {
    for (size_t i = 0; i < plan.size(); i++) {
        DateTime next = i + 1 < plan.size() ? plan[i + 1].First : AddYears(plan[0].First, 1);
        if (plan[i].Last >= next) return true;
    }
    return false;
}

// Returns the error in a line of the configuration, or an empty text if the line is valid.
std::string FindLineError(const SettingLine& line) {
    static const RemoteConfigSave defaults;
    std::vector<std::string> names = {line.Name};
    if (line.Name == PeriodsKeyword) {
        auto plan = EventPlan::Parse(line.Value);
        if (!plan) return "these event periods are invalid";
        if (HasOverlappingPeriods(plan->Periods)) return "two of these event periods overlap";
        names = {plan->StartName, plan->EndName};
    }
    for (auto& name : names)
        if (!defaults.Configs.contains(name)) return "there is no value " + name;
    return "";
}
}  // namespace

std::optional<EventPlan> EventPlan::Parse(const std::string& planText) {
    EventPlan plan;
    std::istringstream words(planText);
    words >> plan.StartName >> plan.EndName;
    for (std::string word; words >> word;) {
        std::optional<Period> period = ParsePeriod(word);
        if (!period) return {};
        plan.Periods.push_back(*period);
    }
    if (plan.Periods.empty()) return {};
    std::ranges::sort(plan.Periods, {}, &Period::First);
    return plan;
}

EventPlan::Period EventPlan::GetCurrentOrNextPeriod(DateTime now) const {
    std::vector<Period> candidates;
    for (int year = now.Year() - 1; year <= now.Year() + 1; year++)
        for (const Period& period : Periods)
            candidates.push_back({AddYears(period.First, year - PlanYear), AddYears(period.Last, year - PlanYear)});

    DateTime today = now.Date();
    auto next = std::ranges::lower_bound(candidates, today, {}, &Period::Last);
    bool hasJustEnded = next != candidates.begin() && std::prev(next)->Last == today.AddDays(-1);
    return today < next->First && hasJustEnded ? *std::prev(next) : *next;
}

std::vector<FileError> LocalRemoteConfig::ValidateConfigFile(const std::string& path) {
    auto lines = ReadSettings(path);
    if (!lines) return {{path, 0, "this file cannot be read"}};
    std::vector<FileError> errors;
    for (auto& line : *lines)
        if (std::string error = FindLineError(line); !error.empty()) errors.push_back({path, line.Number, error});
    return errors;
}

std::vector<EventPlan> LocalRemoteConfig::LoadEventPlans() {
    std::vector<EventPlan> plans;
    for (auto& line : ReadSettings(File).value_or(std::vector<SettingLine>())) {
        if (line.Name != PeriodsKeyword) continue;
        if (auto plan = EventPlan::Parse(line.Value)) plans.push_back(*plan);
        else LogError(File + ":" + std::to_string(line.Number) + ": these event periods are invalid");
    }
    return plans;
}

std::optional<std::vector<SettingLine>> LocalRemoteConfig::LoadConfigValues(DateTime now) {
    auto lines = ReadSettings(File);
    if (!lines) return {};
    std::erase_if(*lines, [](const SettingLine& line) { return line.Name == PeriodsKeyword; });
    // Announced values are inserted first, so that later values with the same name override them.
    for (const std::string& key : Preferences::GetKeys(AnnouncedSettingKeyPrefix))
        lines->insert(lines->begin(), {0, key.substr(AnnouncedSettingKeyPrefix.size()), Preferences::GetText(key)});
    for (const EventPlan& event : LoadEventPlans()) {
        EventPlan::Period period = event.GetCurrentOrNextPeriod(now);
        DateTime lastMinute = period.Last.AddDays(1).AddMinutes(-1);
        lines->push_back({0, event.StartName, ToText(period.First)});
        lines->push_back({0, event.EndName, ToText(lastMinute)});
    }
    return lines;
}
