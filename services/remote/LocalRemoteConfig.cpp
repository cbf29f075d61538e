// Reads the remote configuration from a local file, which replaces a server.
#include "services/remote/EventPlan.h"

#include <algorithm>
#include <functional>

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/RemoteConfig.h"

namespace {
const std::string PeriodsKeyword = "turns";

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
    if (plan->HasOverlappingPeriods()) return "two of these event periods overlap";
    return FindUnknownNameError({plan->StartSettingName, plan->EndSettingName});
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
    // The values of the file come after those of test scripts. So a script can change them only until the next fetch.
    std::vector<SettingLine> valuesByRisingPriority = LoadValuesOfTestScripts();
    for (const SettingLine& line : *fileLines)
        if (!DefinesEventPeriods(line)) valuesByRisingPriority.push_back(line);
    for (const SettingLine& eventDate : GetPeriodDates(now)) valuesByRisingPriority.push_back(eventDate);
    return valuesByRisingPriority;
}
