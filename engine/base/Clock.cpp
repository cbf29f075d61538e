// The clocks of the device. While a test script runs, simulated clocks replace them.
#include "engine/base/Time.h"

#include <time.h>

#include <chrono>

#include "engine/base/Files.h"

namespace {
std::optional<DateTime> simulatedStart;  // world time at step 0; nullopt = real clocks
double deviceClockOffset = 0;            // seconds by which a script has changed the device's clock
double bootedAt = 0;                     // simulated time of the last restart, in seconds since the year 1
long bootCount = 0;                      // simulated restarts

// Returns the simulated time, or the system's time if the clocks are real. Does not include `deviceClockOffset`.
DateTime GetWorldTime() {
    if (simulatedStart) return simulatedStart->AddSeconds(Time::RealTimeNow());
    constexpr int nanosecondsPerTick = 100;  // the resolution of TimeSpan
    const auto sinceUnixEpoch = std::chrono::system_clock::now().time_since_epoch();
    const auto nanoseconds = std::chrono::duration_cast<std::chrono::nanoseconds>(sinceUnixEpoch).count();
    return DateTime::FromUnixTime(0) + TimeSpan{nanoseconds / nanosecondsPerTick};
}

double GetSecondsSinceYear1() { return (GetWorldTime() - DateTime()).TotalSeconds(); }
}  // namespace

namespace Clock {
DateTime GetDeviceTime() { return GetWorldTime().AddSeconds(deviceClockOffset); }

double GetRealDeviceUptime() {
    timespec t;
    clock_gettime(CLOCK_BOOTTIME, &t);
    return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}

double GetDeviceUptime() {
    if (!simulatedStart) return GetRealDeviceUptime();
    return GetSecondsSinceYear1() - bootedAt;
}

std::optional<DateTime> GetSimulatedTime() {
    if (!simulatedStart) return {};
    return GetWorldTime();
}

long GetBootId() {
    if (simulatedStart) return bootCount;
    // Without a boot ID, each start of the program counts as a reboot.
    static const std::string id = ReadFile("/proc/sys/kernel/random/boot_id").value_or(GetWorldTime().ToString());
    return long(std::hash<std::string>()(id));
}

void StartSimulatedClocks(DateTime startTime) {
    simulatedStart = startTime.AddSeconds(-Time::RealTimeNow());
    deviceClockOffset = 0;
    SimulateReboot();
}

void AdvanceSimulatedClocks(double seconds) {
    if (simulatedStart) simulatedStart = simulatedStart->AddSeconds(seconds);
}
void ShiftSimulatedDeviceClock(double seconds) { deviceClockOffset += seconds; }
void SimulateReboot() {
    bootedAt = GetSecondsSinceYear1();
    bootCount++;
}

Snapshot TakeSnapshot() { return {GetWorldTime(), deviceClockOffset, bootedAt, bootCount}; }
void RestoreSnapshot(const Snapshot& snapshot) {
    simulatedStart = snapshot.SimulatedTime.AddSeconds(-Time::RealTimeNow());
    deviceClockOffset = snapshot.DeviceOffset;
    bootedAt = snapshot.BootedAt;
    bootCount = snapshot.BootCount;
}
}  // namespace Clock
