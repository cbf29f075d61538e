#include "engine/Time.h"

#include <time.h>

#include <optional>

#include "engine/Files.h"

namespace {
Reasons stops;
long frame = 0;
double now = 0;

std::optional<Moment> simulated;  // the world's time at frame 0, once a script has set it
double deviceTurned = 0;
double bootedAt = 0;
long boots = 0;

double Monotonic() {
    timespec t;
    clock_gettime(CLOCK_BOOTTIME, &t);
    return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}
std::chrono::milliseconds Milliseconds(double seconds) {
    return std::chrono::milliseconds(std::llround(seconds * 1000));
}
}  // namespace

namespace Time {
float Delta() { return Stopped() ? 0 : Step; }
double Now() { return now; }
double Real() { return double(frame) / 60; }
long Frame() { return frame; }
Hold Stop() { return stops.Take(); }
bool Stopped() { return bool(stops); }
void Advance() {
    frame++;
    now += Delta();
}
}  // namespace Time

namespace Clock {
Moment Device() {
    Moment real = simulated ? *simulated + Milliseconds(Time::Real())
                            : std::chrono::time_point_cast<std::chrono::milliseconds>(std::chrono::system_clock::now());
    return real + Milliseconds(deviceTurned);
}

double Uptime() {
    if (!simulated) return Monotonic();
    return double((*simulated + Milliseconds(Time::Real())).time_since_epoch().count()) / 1000 - bootedAt;
}

long Boot() {
    if (simulated) return boots;
    static const long id = long(std::hash<std::string>()(ReadFile("/proc/sys/kernel/random/boot_id").value_or("")));
    return id;
}

void Simulate(Moment start) {
    simulated = start - Milliseconds(Time::Real());
    deviceTurned = 0;
    Reboot();
}

void Pass(double seconds) {
    if (simulated) *simulated += Milliseconds(seconds);
}
void TurnDevice(double seconds) { deviceTurned += seconds; }
void Reboot() {
    bootedAt += Uptime();
    boots++;
}
}  // namespace Clock
