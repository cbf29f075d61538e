#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Markup.h"
#include "framework/Settings.h"

// The periods in which an event is open, which repeat every year.
struct EventPlan {
    struct Period {
        DateTime First, Last;  // both days inclusive

        int GetDayCount() const { return MidnightsBetween(First, Last) + 1; }
    };

    std::string StartName, EndName;  // names of the two remote configuration values that contain the current period
    std::vector<Period> Periods;     // in an arbitrary year, sorted by date

    // Parses a text such as "start_name end_name 10-10..11-05 12-15..01-14". Returns nullopt if it is invalid.
    static std::optional<EventPlan> Parse(const std::string& text);

    // Returns the current period. If there is none, returns the period that ended yesterday, because its shops may
    // still be open, or otherwise the next one.
    Period GetPeriodAt(DateTime now) const;
};

// A local file that replaces the server for remote configuration.
namespace LocalRemoteConfig {
inline const std::string File = "assets/remote-config.txt";
// Returns all invalid lines of the file: unknown names, and invalid or overlapping event periods.
std::vector<FileError> FindErrors(const std::string& file = File);
// Returns the plans of all events, without invalid ones.
std::vector<EventPlan> LoadEventPlans();
// Returns all configuration values for the time `now`. Returns nullopt if the file cannot be read.
std::optional<std::vector<SettingLine>> GetValues(DateTime now);
}  // namespace LocalRemoteConfig
