#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/ScopedHold.h"

// The clocks of the simulation. They advance in fixed steps, so that a run can be repeated.
namespace Time {
constexpr int StepsPerSecond = 60;
constexpr float Step = 1.f / StepsPerSecond;

// Returns by how many seconds game time advances in this step. Returns 0 while the game is paused.
float Delta();
// Returns the game time since the program started, in seconds.
double Now();
// Whether game time has reached `gameTime`. Tolerates small rounding errors.
bool HasReached(double gameTime);
// Returns the seconds since the program started, including pauses of the game.
double RealTimeNow();
// Returns the number of simulation steps since the program started.
long SimulationStepCount();

// The current time of a clock and the duration of its step, in seconds. Use the same clock to spawn and to remove
// objects. Otherwise, objects accumulate while game time is paused.
struct ClockReading {
    double Now;
    float Delta;
};
ClockReading GetGameClock();
ClockReading GetRealClock();

// Pauses game time until the hold is released.
ScopedHold Pause();
bool IsPaused();
// Pauses game time while the player cannot play, because a message covers the game or another window has the focus.
// Time limits for the player's decisions are paused too.
ScopedHold PauseWhilePlayerUnavailable();
bool IsPlayerUnavailable();
// Advances the clocks by one step. Called by the frame loop.
void AdvanceOneStep();
}  // namespace Time

// The clocks of the device. Test scripts can simulate them.
namespace Clock {
// Returns the device's clock, which players can change.
DateTime GetDeviceTime();
// Returns the seconds since the device started, including standby. Players cannot change this clock.
double GetDeviceUptime();
// Returns the device's real uptime in seconds, even if the clocks are simulated.
double GetRealDeviceUptime();
// Returns a number that changes each time the device starts.
long GetBootId();

// Returns the simulated time, or nullopt if the clocks are real. ShiftSimulatedDeviceClock() does not change this time.
std::optional<DateTime> GetSimulatedTime();
// Replaces the real clocks with simulated ones, which start at `startTime` and advance with each step.
void StartSimulatedClocks(DateTime startTime);
// Advances all simulated clocks.
void AdvanceSimulatedClocks(double seconds);
// Changes only the device's clock, as a player could.
void ShiftSimulatedDeviceClock(double seconds);
// Simulates a restart of the device: its uptime becomes 0.
void SimulateReboot();

// The state of the simulated clocks, so that another process can continue with them. Real clocks have no snapshot.
struct Snapshot {
    DateTime SimulatedTime;
    double DeviceOffset = 0, BootedAt = 0;
    long BootCount = 0;
};
Snapshot TakeSnapshot();
void RestoreSnapshot(const Snapshot& snapshot);
}  // namespace Clock
