// Reads the remote configuration from a local file, which replaces a server. The file contains two kinds of lines,
// values and the yearly periods of events:
//     enable_giftcode_android 1
//     turns time_start_wheel_event time_end_wheel_event 01-25..02-17 03-15..04-09
// The second line also results in values: time_start_wheel_event and time_end_wheel_event contain the dates of the
// current period, or of the next one.
#include "services/remote/EventPlan.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/RemoteConfig.h"

namespace {
// Returns an error if a name is not a value of the remote configuration. Otherwise returns an empty string.
std::string FindUnknownNameError(const std::vector<std::string>& valueNames) {
    static const RemoteConfigSave defaults;
    for (const std::string& name : valueNames)
        if (!defaults.Configs.contains(name)) return "there is no value " + name;
    return "";
}

bool DefinesEventPeriods(const SettingLine& line) { return line.Name == "turns"; }

// Returns the error in a line of the configuration, or an empty string if the line is valid.
std::string FindLineError(const SettingLine& line) {
    if (!DefinesEventPeriods(line)) return FindUnknownNameError({line.Name});
    const std::optional<EventPlan> plan = EventPlan::Parse(line.Value);
    if (!plan) return "these event periods are invalid";
    if (plan->HasOverlappingPeriods()) return "two of these event periods overlap";
    return FindUnknownNameError({plan->StartSettingName, plan->EndSettingName});
}

// Returns the values that a test script has set. They are stored in the profile, so that they also apply after a
// restart.
std::vector<SettingLine> LoadValuesOfTestScripts() {
    std::vector<SettingLine> values;
    for (const std::string& key : Preferences::GetKeys(AnnouncedSettingKeyPrefix))
        values.push_back({.Name = key.substr(AnnouncedSettingKeyPrefix.size()), .Value = Preferences::GetText(key)});
    return values;
}

std::vector<EventPlan> ParseEventPlans(const std::vector<SettingLine>& fileLines) {
    std::vector<EventPlan> plans;
    for (const SettingLine& line : fileLines) {
        if (!DefinesEventPeriods(line)) continue;
        const std::optional<EventPlan> plan = EventPlan::Parse(line.Value);
        if (plan) plans.push_back(*plan);
        else
            LogError(LocalRemoteConfig::File + ":" + std::to_string(line.Number) + ": these event periods are invalid");
    }
    return plans;
}

// Returns the start and end of the event's current or next period.
std::vector<SettingLine> GetPeriodDates(const EventPlan& event, DateTime now) {
    const EventPlan::Period period = event.GetCurrentOrNextPeriod(now);
    const DateTime lastMinute = period.Last.AddDays(1).AddMinutes(-1);
    return {{.Name = event.StartSettingName, .Value = ToText(period.First)},
            {.Name = event.EndSettingName, .Value = ToText(lastMinute)}};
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
    return ParseEventPlans(ReadSettings(File).value_or(std::vector<SettingLine>()));
}

std::optional<std::vector<SettingLine>> LocalRemoteConfig::LoadConfigValues(DateTime now) {
    const std::optional<std::vector<SettingLine>> fileLines = ReadSettings(File);
    if (!fileLines) return std::nullopt;
    // If a name occurs several times, the last value applies. So test scripts can only set values that the file lacks,
    // and change the others until the next fetch.
    std::vector<SettingLine> values = LoadValuesOfTestScripts();
    for (const SettingLine& line : *fileLines)
        if (!DefinesEventPeriods(line)) values.push_back(line);
    for (const EventPlan& event : ParseEventPlans(*fileLines))
        std::ranges::copy(GetPeriodDates(event, now), std::back_inserter(values));
    return values;
}
