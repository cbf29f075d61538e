// The clocks of the device. While a test script runs, simulated clocks replace them, and advance with the game's steps.
//
//   - World time is the correct time. Players cannot change it.
//   - Device time is what the device shows. Players can set it to any time.
//   - Uptime is the time since the device started.
#include <time.h>

#include <chrono>

#include "engine/base/Files.h"
#include "engine/base/Time.h"

namespace {
// The simulated clocks at the moment when the program started, or nullopt if the clocks are real. The current world
// time is later by Time::RealTimeNow(). To skip a week, a script moves the start of the program by a week.
std::optional<Clock::Snapshot> clocksAtStart;

DateTime GetSimulatedWorldTime() { return clocksAtStart->SimulatedTime.AddSeconds(Time::RealTimeNow()); }

void SetSimulatedWorldTime(DateTime worldTime) {
    clocksAtStart->SimulatedTime = worldTime.AddSeconds(-Time::RealTimeNow());
}

// Returns the simulated world time in seconds since the year 1. `BootedAt` has the same unit.
double GetSimulatedSeconds() { return (GetSimulatedWorldTime() - DateTime()).TotalSeconds(); }

DateTime GetSystemTime() {
    constexpr int nanosecondsPerTick = 100;  // the resolution of TimeSpan
    const auto sinceUnixEpoch = std::chrono::system_clock::now().time_since_epoch();
    const auto nanoseconds = std::chrono::duration_cast<std::chrono::nanoseconds>(sinceUnixEpoch).count();
    return DateTime::FromUnixTime(0) + TimeSpan{nanoseconds / nanosecondsPerTick};
}
}  // namespace

DateTime Clock::GetDeviceTime() {
    return clocksAtStart ? GetSimulatedWorldTime().AddSeconds(clocksAtStart->DeviceOffset) : GetSystemTime();
}

std::optional<DateTime> Clock::GetSimulatedTime() {
    return clocksAtStart ? std::optional(GetSimulatedWorldTime()) : std::nullopt;
}

double Clock::GetDeviceUptime() {
    return clocksAtStart ? GetSimulatedSeconds() - clocksAtStart->BootedAt : GetRealDeviceUptime();
}

double Clock::GetRealDeviceUptime() {
    timespec uptime;
    clock_gettime(CLOCK_BOOTTIME, &uptime);
    return double(uptime.tv_sec) + double(uptime.tv_nsec) * 1e-9;
}

long Clock::GetBootId() {
    if (clocksAtStart) return clocksAtStart->BootCount;
    // Without a boot ID, each start of the program counts as a reboot.
    static const std::string id = ReadFile("/proc/sys/kernel/random/boot_id").value_or(GetSystemTime().ToString());
    return long(std::hash<std::string>()(id));  // a number is enough to recognize the same start of the device
}

void Clock::StartSimulatedClocks(DateTime startTime) {
    const long bootCount = clocksAtStart ? clocksAtStart->BootCount : 0;
    clocksAtStart = Snapshot{.BootCount = bootCount};
    SetSimulatedWorldTime(startTime);
    SimulateReboot();
}

void Clock::AdvanceSimulatedClocks(double seconds) {
    if (clocksAtStart) clocksAtStart->SimulatedTime = clocksAtStart->SimulatedTime.AddSeconds(seconds);
}

void Clock::ShiftSimulatedDeviceClock(double seconds) {
    if (clocksAtStart) clocksAtStart->DeviceOffset += seconds;
}

void Clock::SimulateReboot() {
    if (!clocksAtStart) return;
    clocksAtStart->BootedAt = GetSimulatedSeconds();
    clocksAtStart->BootCount++;
}

Clock::Snapshot Clock::TakeSnapshot() {
    Snapshot clocksNow = clocksAtStart.value();
    clocksNow.SimulatedTime = GetSimulatedWorldTime();
    return clocksNow;
}

void Clock::RestoreSnapshot(const Snapshot& snapshot) {
    clocksAtStart = snapshot;
    SetSimulatedWorldTime(snapshot.SimulatedTime);
}
