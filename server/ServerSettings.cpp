/*
 * Starts from the struct's defaults and replaces only the API key, the season fields and the
 * highest score.
 */
#include "server/ServerSettings.h"

#include "engine/base/Fields.h"
#include "framework/Settings.h"

ServerSettings ServerSettings::Load(const std::string& folder) {
    ServerSettings settings{.Folder = folder, .ApiKey = GetSetting("ApiKey")};
    ReadValue(Value(GetSetting("FirstSeason")), settings.FirstSeason);
    ReadValue(Value(GetSetting("HighestScore")), settings.HighestScore);
    const double seasonDays = Value(GetSetting("SeasonDays")).ToNumber().value_or(0);
    // Text that is no number counts as 0, and 0 or less keeps the default of 14 days.
    if (seasonDays > 0) settings.SeasonDuration = TimeSpan::FromDays(seasonDays);
    return settings;
}
