#include "framework/UnbiasedTime.h"

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

DateTime UnbiasedTime::UtcNow() {
    // When the device was started, as its clock had it, is kept for all runs of the game until it is started again.
    const std::string boot = "UnbiasedTime.Boot", started = "UnbiasedTime.Started", now = std::to_string(Clock::Boot());
    DateTime start;
    if (Preferences::Text(boot) != now || !FromText(Preferences::Text(started), start)) {
        start = Clock::Device().AddSeconds(-Clock::Uptime());
        Preferences::Set(boot, now);
        Preferences::Set(started, ToText(start));
    }
    return start.AddSeconds(Clock::Uptime());
}
