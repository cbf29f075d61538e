#include "services/web/ServerClock.h"

#include <atomic>

#include "engine/base/Time.h"
#include "framework/UnbiasedTime.h"

namespace {
std::atomic<DateTime> bootTime;  // when the device started
}

void ServerClock::Synchronize() { bootTime = UnbiasedTime::UtcNow().AddSeconds(-Clock::GetDeviceUptime()); }

DateTime ServerClock::GetTime() {
    const DateTime timeByUptime = bootTime.load().AddSeconds(Clock::GetDeviceUptime());
    return Clock::GetSimulatedTime().value_or(timeByUptime);
}
