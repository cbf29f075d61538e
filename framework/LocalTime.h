#pragma once
#include <ctime>

#include "engine/base/DateTime.h"

// Converts UTC to the device's time zone.
inline DateTime ToLocalTime(DateTime utcTime) {
    std::time_t seconds = utcTime.ToUnixTime();
    std::tm local{};
    localtime_r(&seconds, &local);
    return utcTime.AddSeconds(double(local.tm_gmtoff));
}
// Returns the next midnight in the device's time zone, as UTC.
inline DateTime GetNextLocalMidnight(DateTime utcTime) {
    return utcTime - ToLocalTime(utcTime).TimeOfDay() + TimeSpan::FromDays(1);
}
