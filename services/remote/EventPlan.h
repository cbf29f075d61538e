#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Markup.h"
#include "framework/Settings.h"

// The periods in which an event is open, which repeat every year.
struct EventPlan {
    struct Period {
        DateTime First, Last;  // first and last day, both included

        int GetDayCount() const { return MidnightsBetween(First, Last) + 1; }
    };

    // Names of the remote configuration settings that contain the start and end of the current period.
    std::string StartSettingName, EndSettingName;
    std::vector<Period> Periods;  // sorted by date; the year has no meaning

    // Parses the names of both settings, followed by the first and last day of each period as month and day. For
    // example, "wheel_start wheel_end 10-25..11-05" means October 25 to November 5. Returns nullopt if the text is
    // invalid.
    static std::optional<EventPlan> Parse(const std::string& planText);

    // Returns the current period of the event. If the event is closed, returns the next period. On the first day after
    // a period, returns that period instead, because the event's shops may still be open.
    Period GetCurrentOrNextPeriod(DateTime now) const;
    // Whether two periods overlap. The last period of a year is followed by the first one of the next year.
    bool HasOverlappingPeriods() const;
};

// A local file that replaces the server for remote configuration.
namespace LocalRemoteConfig {
inline const std::string File = "assets/remote-config.txt";
// Returns all invalid lines of the file: unknown names, and invalid or overlapping event periods.
std::vector<FileError> ValidateConfigFile(const std::string& path = File);
// Returns the plans of all events. Skips invalid plans.
std::vector<EventPlan> LoadEventPlans();
// Returns all configuration values for the time `now`. If a name occurs several times, the last value applies. Returns
// nullopt if the file cannot be read.
std::optional<std::vector<SettingLine>> LoadConfigValues(DateTime now);
}  // namespace LocalRemoteConfig
