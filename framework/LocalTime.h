#pragma once
#include <ctime>

#include "engine/base/DateTime.h"

// What a clock on the device's wall shows then.
inline DateTime ToLocalTime(DateTime time) {
    std::time_t seconds = time.ToUnixTime();
    std::tm local{};
    localtime_r(&seconds, &local);
    return time.AddSeconds(double(local.tm_gmtoff));
}
// When that clock next shows 00:00.
inline DateTime GetNextMidnight(DateTime time) { return time - ToLocalTime(time).TimeOfDay() + TimeSpan::FromDays(1); }
