#include "engine/base/Time.h"

#include <time.h>

#include <chrono>
#include <optional>

#include "engine/base/Files.h"

namespace {
Reasons stops, interruptions;
long frame = 0;
double now = 0;

std::optional<DateTime> simulated;  // the world's time at frame 0, once a script has set it
double deviceTurned = 0;
double bootedAt = 0;
long boots = 0;

// The world's time, which nobody turns.
DateTime WorldNow() {
    if (simulated) return simulated->AddSeconds(Time::Real());
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime::FromUnixTime(0) +
           TimeSpan{std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100};
}
}  // namespace

namespace Time {
float Delta() { return Stopped() ? 0 : Step; }
double Now() { return now; }
bool HasCome(double moment) { return now + 1e-6 >= moment; }
double Real() { return double(frame) / StepsPerSecond; }
long Frame() { return frame; }
Pace GamePace() { return {Now(), Delta()}; }
Pace RealPace() { return {Real(), Step}; }
Hold Stop() { return stops.Take(); }
bool Stopped() { return stops || interruptions; }
Hold Interrupt() { return interruptions.Take(); }
bool Interrupted() { return bool(interruptions); }
void Advance() {
    frame++;
    now += Delta();
}
}  // namespace Time

namespace Clock {
DateTime Device() { return WorldNow().AddSeconds(deviceTurned); }

double RealUptime() {
    timespec t;
    clock_gettime(CLOCK_BOOTTIME, &t);
    return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}

double Uptime() {
    if (!simulated) return RealUptime();
    return (WorldNow() - DateTime()).TotalSeconds() - bootedAt;
}

std::optional<DateTime> Simulated() {
    if (!simulated) return {};
    return WorldNow();
}

long Boot() {
    if (simulated) return boots;
    // Without it each run of the program counts as a new one: its uptime may have begun anew.
    static const std::string id = ReadFile("/proc/sys/kernel/random/boot_id").value_or(WorldNow().Text());
    return long(std::hash<std::string>()(id));
}

void Simulate(DateTime start) {
    simulated = start.AddSeconds(-Time::Real());
    deviceTurned = 0;
    Reboot();
}

void Pass(double seconds) {
    if (simulated) simulated = simulated->AddSeconds(seconds);
}
void TurnDevice(double seconds) { deviceTurned += seconds; }
void Reboot() {
    bootedAt += Uptime();
    boots++;
}

Reading Read() { return {WorldNow(), deviceTurned, bootedAt, boots}; }
void GoOn(const Reading& from) {
    simulated = from.World.AddSeconds(-Time::Real());
    deviceTurned = from.DeviceTurned;
    bootedAt = from.BootedAt;
    boots = from.Boots;
}
}  // namespace Clock
