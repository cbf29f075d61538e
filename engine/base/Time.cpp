#include "engine/base/Time.h"

#include <time.h>

#include <chrono>
#include <optional>

#include "engine/base/Files.h"

namespace {
HeldFlag stops, interruptions;
long frame = 0;
double now = 0;

std::optional<DateTime> simulated;  // world time at step 0; nullopt = real clocks
double deviceTurned = 0;
double bootedAt = 0;
long boots = 0;

// Returns the true time, which changes to the device's clock do not affect.
DateTime WorldNow() {
    if (simulated) return simulated->AddSeconds(Time::RealNow());
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime::FromUnixTime(0) +
           TimeSpan{std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100};
}
}  // namespace

namespace Time {
float Delta() { return IsPaused() ? 0 : Step; }
double Now() { return now; }
bool HasReached(double time) { return now + 1e-6 >= time; }
double RealNow() { return double(frame) / StepsPerSecond; }
long StepCount() { return frame; }
ClockReading GetGameClock() { return {Now(), Delta()}; }
ClockReading GetRealClock() { return {RealNow(), Step}; }
Hold Pause() { return stops.Acquire(); }
bool IsPaused() { return stops || interruptions; }
Hold PauseForInterruption() { return interruptions.Acquire(); }
bool IsInterrupted() { return bool(interruptions); }
void Advance() {
    frame++;
    now += Delta();
}
}  // namespace Time

namespace Clock {
DateTime GetDeviceTime() { return WorldNow().AddSeconds(deviceTurned); }

double GetRealUptime() {
    timespec t;
    clock_gettime(CLOCK_BOOTTIME, &t);
    return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}

double GetUptime() {
    if (!simulated) return GetRealUptime();
    return (WorldNow() - DateTime()).TotalSeconds() - bootedAt;
}

std::optional<DateTime> GetSimulatedTime() {
    if (!simulated) return {};
    return WorldNow();
}

long GetBootId() {
    if (simulated) return boots;
    // Without a boot ID, each start of the program counts as a reboot.
    static const std::string id = ReadFile("/proc/sys/kernel/random/boot_id").value_or(WorldNow().ToString());
    return long(std::hash<std::string>()(id));
}

void StartSimulation(DateTime startTime) {
    simulated = startTime.AddSeconds(-Time::RealNow());
    deviceTurned = 0;
    SimulateReboot();
}

void AdvanceSimulation(double seconds) {
    if (simulated) simulated = simulated->AddSeconds(seconds);
}
void ShiftDeviceClock(double seconds) { deviceTurned += seconds; }
void SimulateReboot() {
    bootedAt += GetUptime();
    boots++;
}

Snapshot TakeSnapshot() { return {WorldNow(), deviceTurned, bootedAt, boots}; }
void RestoreSnapshot(const Snapshot& snapshot) {
    simulated = snapshot.World.AddSeconds(-Time::RealNow());
    deviceTurned = snapshot.DeviceOffset;
    bootedAt = snapshot.BootedAt;
    boots = snapshot.BootCount;
}
}  // namespace Clock
