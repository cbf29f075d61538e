#include "server/ServerSettings.h"

#include "engine/base/Fields.h"
#include "framework/Settings.h"

ServerSettings ServerSettings::Read(const std::string& folder) {
    ServerSettings settings{.Folder = folder, .ApiKey = Setting("ApiKey")};
    ReadValue(Value(Setting("FirstSeason")), settings.FirstSeason);
    ReadValue(Value(Setting("HighestScore")), settings.HighestScore);
    double days = 0;
    if (Value(Setting("SeasonDays")).ToNumber(days) && days > 0) settings.Season = TimeSpan::FromDays(days);
    return settings;
}
