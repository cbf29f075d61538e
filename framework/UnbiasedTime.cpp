#include "framework/UnbiasedTime.h"

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
// Which run of the device it was, when that began, and the run in which a time server said so.
constexpr const char *BootKey = "UnbiasedTime.Boot", *StartedKey = "UnbiasedTime.Started",
                     *CertainKey = "UnbiasedTime.Certain";

std::string ThisBoot() { return std::to_string(Clock::Boot()); }

void Keep(DateTime now) {
    Preferences::Set(BootKey, ThisBoot());
    Preferences::Set(StartedKey, ToText(now.AddSeconds(-Clock::Uptime())));
}
}  // namespace

DateTime UnbiasedTime::UtcNow() {
    DateTime started;
    bool isKnown = Preferences::Text(BootKey) == ThisBoot() && FromText(Preferences::Text(StartedKey), started);
    if (!isKnown) {
        Keep(Clock::Device());
        return Clock::Device();
    }
    return started.AddSeconds(Clock::Uptime());
}

bool UnbiasedTime::HasRestarted() { return Preferences::Has(BootKey) && Preferences::Text(BootKey) != ThisBoot(); }

void UnbiasedTime::Correct(DateTime now) {
    Keep(now);
    Preferences::Set(CertainKey, ThisBoot());
}

bool UnbiasedTime::IsCertain() { return Preferences::Text(CertainKey) == ThisBoot(); }

DateTime UnbiasedTime::NotAhead(DateTime moment, TimeSpan most) { return std::min(moment, UtcNow() + most); }
