// The clocks of the device. While a test script runs, simulated clocks replace them, and advance with the game's steps.
// The simulated world time is the time since the start of the program, added to an origin. To skip a week, a script
// moves the origin by a week.
//
//   - World time is the correct time. Players cannot change it.
//   - Device time is what the device shows. Players can set it to any time.
//   - Uptime is the time since the device started.
#include <time.h>

#include <chrono>

#include "engine/base/Files.h"
#include "engine/base/Time.h"

namespace {
struct SimulatedClocks {
    DateTime Origin;          // world time at which Time::RealTimeNow() is 0
    double DeviceOffset = 0;  // seconds by which device time differs from world time
    double BootedAt = 0;      // world time of the device's last start, in seconds since the year 1
    long BootCount = 0;       // how often the device has started

    static DateTime GetOrigin(DateTime worldTimeNow) { return worldTimeNow.AddSeconds(-Time::RealTimeNow()); }
    DateTime GetWorldTime() const { return Origin.AddSeconds(Time::RealTimeNow()); }
    double GetSecondsSinceYear1() const { return (GetWorldTime() - DateTime()).TotalSeconds(); }
};
std::optional<SimulatedClocks> simulation;  // nullopt = real clocks

DateTime GetRealTime() {
    constexpr int nanosecondsPerTick = 100;  // the resolution of TimeSpan
    const auto sinceUnixEpoch = std::chrono::system_clock::now().time_since_epoch();
    const auto nanoseconds = std::chrono::duration_cast<std::chrono::nanoseconds>(sinceUnixEpoch).count();
    return DateTime::FromUnixTime(0) + TimeSpan{nanoseconds / nanosecondsPerTick};
}
}  // namespace

DateTime Clock::GetDeviceTime() {
    return simulation ? simulation->GetWorldTime().AddSeconds(simulation->DeviceOffset) : GetRealTime();
}

std::optional<DateTime> Clock::GetSimulatedTime() {
    return simulation ? std::optional(simulation->GetWorldTime()) : std::nullopt;
}

double Clock::GetDeviceUptime() {
    return simulation ? simulation->GetSecondsSinceYear1() - simulation->BootedAt : GetRealDeviceUptime();
}

double Clock::GetRealDeviceUptime() {
    timespec uptime;
    clock_gettime(CLOCK_BOOTTIME, &uptime);
    return double(uptime.tv_sec) + double(uptime.tv_nsec) * 1e-9;
}

long Clock::GetBootId() {
    if (simulation) return simulation->BootCount;
    // Without a boot ID, each start of the program counts as a reboot.
    static const std::string id = ReadFile("/proc/sys/kernel/random/boot_id").value_or(GetRealTime().ToString());
    return long(std::hash<std::string>()(id));  // a number is enough to recognize the same start of the device
}

void Clock::StartSimulatedClocks(DateTime startTime) {
    const long bootCount = simulation ? simulation->BootCount : 0;
    simulation = {.Origin = SimulatedClocks::GetOrigin(startTime), .BootCount = bootCount};
    SimulateReboot();
}

void Clock::AdvanceSimulatedClocks(double seconds) {
    if (simulation) simulation->Origin = simulation->Origin.AddSeconds(seconds);
}

void Clock::ShiftSimulatedDeviceClock(double seconds) {
    if (simulation) simulation->DeviceOffset += seconds;
}

void Clock::SimulateReboot() {
    if (!simulation) return;
    simulation->BootedAt = simulation->GetSecondsSinceYear1();
    simulation->BootCount++;
}

Clock::Snapshot Clock::TakeSnapshot() {
    const SimulatedClocks& clocks = simulation.value();
    return {.SimulatedTime = clocks.GetWorldTime(),
            .DeviceOffset = clocks.DeviceOffset,
            .BootedAt = clocks.BootedAt,
            .BootCount = clocks.BootCount};
}

void Clock::RestoreSnapshot(const Snapshot& snapshot) {
    simulation = {.Origin = SimulatedClocks::GetOrigin(snapshot.SimulatedTime),
                  .DeviceOffset = snapshot.DeviceOffset,
                  .BootedAt = snapshot.BootedAt,
                  .BootCount = snapshot.BootCount};
}
