#pragma once
#include <ctime>

#include "engine/base/DateTime.h"

// Converts UTC to the device's time zone.
inline DateTime ToLocalTime(DateTime time) {
    std::time_t seconds = time.ToUnixTime();
    std::tm local{};
    localtime_r(&seconds, &local);
    return time.AddSeconds(double(local.tm_gmtoff));
}
// Returns the next midnight in the device's time zone, as UTC.
inline DateTime GetNextMidnight(DateTime time) { return time - ToLocalTime(time).TimeOfDay() + TimeSpan::FromDays(1); }
