#pragma once
#include <ctime>

#include "engine/base/DateTime.h"

// What a clock on the device's wall shows then.
inline DateTime LocalTime(DateTime moment) {
    std::time_t seconds = moment.ToUnixTime();
    std::tm local{};
    localtime_r(&seconds, &local);
    return moment.AddSeconds(double(local.tm_gmtoff));
}
// When that clock next shows 00:00.
inline DateTime MidnightAfter(DateTime moment) {
    return moment - LocalTime(moment).TimeOfDay() + TimeSpan::FromDays(1);
}
