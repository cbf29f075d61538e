#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Markup.h"
#include "framework/Settings.h"

// When an event takes its turns, in every year: what its operator has planned.
struct EventPlan {
    struct Period {
        DateTime First, Last;  // both days belong to it

        int GetDayCount() const { return MidnightsBetween(First, Last) + 1; }
    };

    std::string StartName, EndName;  // by which the remote configuration tells of it
    std::vector<Period> Periods;     // of some one year, in their order

    // Reads "start_name end_name 10-10..11-05 12-15..01-14". Nothing if that makes no sense.
    static std::optional<EventPlan> Parse(const std::string& text);

    // The turn that is on. Else the one that ended yesterday, whose shops may still be open; else the next.
    Period GetPeriodAt(DateTime now) const;
};

// What stands in for the operator's server.
namespace LocalRemoteConfig {
inline const std::string File = "assets/remote-config.txt";
// Every line that cannot be meant: a name that nobody asks for, or turns that no calendar has.
std::vector<FileError> FindErrors(const std::string& file = File);
// The turns of all events. Those that make no sense are left out.
std::vector<EventPlan> LoadEventPlans();
// All values as they are at that moment; nothing if their file cannot be read.
std::optional<std::vector<SettingLine>> GetValues(DateTime now);
}  // namespace LocalRemoteConfig
