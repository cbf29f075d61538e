#include "framework/UnbiasedTime.h"

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
// Which run of the device it was, and when that began.
constexpr const char *BootKey = "UnbiasedTime.Boot", *StartedKey = "UnbiasedTime.Started";

std::string ThisBoot() { return std::to_string(Clock::Boot()); }
}  // namespace

DateTime UnbiasedTime::UtcNow() {
    DateTime started;
    bool isKnown = Preferences::Text(BootKey) == ThisBoot() && FromText(Preferences::Text(StartedKey), started);
    if (!isKnown) {
        Correct(Clock::Device());
        return Clock::Device();
    }
    return started.AddSeconds(Clock::Uptime());
}

bool UnbiasedTime::HasRestarted() { return Preferences::Has(BootKey) && Preferences::Text(BootKey) != ThisBoot(); }

void UnbiasedTime::Correct(DateTime now) {
    Preferences::Set(BootKey, ThisBoot());
    Preferences::Set(StartedKey, ToText(now.AddSeconds(-Clock::Uptime())));
}

DateTime UnbiasedTime::NotAhead(DateTime moment, TimeSpan most) { return std::min(moment, UtcNow() + most); }
