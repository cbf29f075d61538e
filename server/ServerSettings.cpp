#include "server/ServerSettings.h"

#include "engine/base/Fields.h"
#include "framework/Settings.h"

ServerSettings ServerSettings::Load(const std::string& folder) {
    ServerSettings settings{.Folder = folder, .ApiKey = GetSetting("ApiKey")};
    ReadValue(Value(GetSetting("FirstSeason")), settings.FirstSeason);
    ReadValue(Value(GetSetting("HighestScore")), settings.HighestScore);
    double days = 0;
    if (Value(GetSetting("SeasonDays")).ToNumber(days) && days > 0) settings.Season = TimeSpan::FromDays(days);
    return settings;
}
