// Reads the remote configuration from a local file, which replaces a server. The file contains two kinds of lines,
// values and the yearly periods of events:
//     enable_giftcode_android 1
//     event time_start_wheel_event time_end_wheel_event 01-25..02-17 03-15..04-09
// The second line lists the yearly periods of the wheel event. It also results in values: time_start_wheel_event and
// time_end_wheel_event contain the dates of the current period, or of the next one.
#include "services/remote/LocalRemoteConfig.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/RemoteConfig.h"

namespace {
using ErrorMessage = std::optional<std::string>;  // nullopt = no error

struct ConfigFile {
    std::vector<SettingLine> Values;
    std::vector<EventPlan> EventPlans;
    std::vector<FileError> Errors;
};

constexpr const char* EventLineName = "event";

// Returns an error if a name is not a value of the remote configuration.
ErrorMessage FindUnknownNameError(const std::vector<std::string>& valueNames) {
    static const RemoteConfigSave defaults;
    for (const std::string& name : valueNames)
        if (!defaults.Configs.contains(name)) return "there is no value " + name;
    return std::nullopt;
}

// The next two functions add a line of the file as far as possible, and return its first error.

ErrorMessage AddEventPlan(const SettingLine& line, ConfigFile& config) {
    const std::optional<EventPlan> plan = EventPlan::Parse(line.Value);
    if (!plan) return "these event periods are invalid";
    config.EventPlans.push_back(*plan);
    if (plan->HasOverlappingPeriods()) return "two of these event periods overlap";
    return FindUnknownNameError({plan->StartSettingName, plan->EndSettingName});
}

ErrorMessage AddLine(const SettingLine& line, ConfigFile& config) {
    if (line.Name == EventLineName) return AddEventPlan(line, config);
    config.Values.push_back(line);
    return FindUnknownNameError({line.Name});
}

// Returns nullopt if the file cannot be read.
std::optional<ConfigFile> ParseConfigFile(const std::string& path) {
    const std::optional<std::vector<SettingLine>> lines = ReadSettings(path);
    if (!lines) return std::nullopt;
    ConfigFile config;
    for (const SettingLine& line : *lines)
        if (const ErrorMessage error = AddLine(line, config)) config.Errors.push_back({path, line.Number, *error});
    return config;
}

// Returns the values that a test script has set. They are stored in the profile, so that they also apply after a
// restart.
std::vector<SettingLine> LoadValuesOfTestScripts() {
    std::vector<SettingLine> values;
    for (const std::string& key : Preferences::GetKeys(AnnouncedSettingKeyPrefix))
        values.push_back({.Name = key.substr(AnnouncedSettingKeyPrefix.size()), .Value = Preferences::GetText(key)});
    return values;
}

// Returns the start and end of the event's current or next period.
std::vector<SettingLine> GetPeriodDates(const EventPlan& event, DateTime now) {
    const EventPlan::Period period = event.GetOpenOrNextPeriod(now);
    const DateTime lastMinute = period.Last.AddDays(1).AddMinutes(-1);
    return {{.Name = event.StartSettingName, .Value = ToText(period.First)},
            {.Name = event.EndSettingName, .Value = ToText(lastMinute)}};
}
}  // namespace

std::vector<FileError> LocalRemoteConfig::ValidateConfigFile(const std::string& path) {
    const std::optional<ConfigFile> config = ParseConfigFile(path);
    return config ? config->Errors : std::vector<FileError>{{path, 0, "this file cannot be read"}};
}

std::vector<EventPlan> LocalRemoteConfig::LoadEventPlans() {
    const std::optional<ConfigFile> config = ParseConfigFile(File);
    return config ? config->EventPlans : std::vector<EventPlan>();
}

std::optional<std::vector<SettingLine>> LocalRemoteConfig::LoadConfigValues(DateTime now) {
    const std::optional<ConfigFile> config = ParseConfigFile(File);
    if (!config) return std::nullopt;
    for (const FileError& error : config->Errors) LogError(error.ToText());
    // Later values override earlier ones, so the file has priority over test scripts. If a script changes a value that
    // is also in the file, such as the date of an event, the change ends with the next request. To keep it, the script
    // can let all requests fail: RemoteConfigService.cpp then does not call this function.
    std::vector<SettingLine> values = LoadValuesOfTestScripts();
    std::ranges::copy(config->Values, std::back_inserter(values));
    for (const EventPlan& event : config->EventPlans)
        std::ranges::copy(GetPeriodDates(event, now), std::back_inserter(values));
    return values;
}
