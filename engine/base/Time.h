#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/Hold.h"

// The clocks of the frame loop. All of them go by fixed steps, so that a run can be played again.
namespace Time {
constexpr int StepsPerSecond = 60;
constexpr float Step = 1.f / StepsPerSecond;

// Game seconds of this step: 0 while the game stands still.
float Delta();
// Game seconds since the program started.
double Now();
// Whether game time has reached that moment. The sum of the steps may miss it by a hair.
bool HasReached(double time);
// Seconds since the program started, whatever the game does.
double RealNow();
// Steps since the program started.
long StepCount();

// One of these two clocks, as it stands in this step. What somebody lets come by the one must go by it too: while the
// game stands still, all that came by the other would pile up.
struct ClockReading {
    double Now;
    float Delta;
};
ClockReading GetGameClock();
ClockReading GetRealClock();

// Stops game time until the hold is given back.
Hold Pause();
bool IsPaused();
// Stops it because nobody can play: a notice lies over all, or the player is at another window. What he has to answer
// in time waits as well.
Hold PauseForInterruption();
bool IsInterrupted();
// Lets one step pass; the frame loop calls it.
void Advance();
}  // namespace Time

// The clocks outside the game. Play scripts set them.
namespace Clock {
// What the device shows. Players turn it.
DateTime GetDeviceTime();
// Seconds since the device started, standby included. Nobody turns it.
double GetUptime();
// The same, though a script has set the clocks.
double GetRealUptime();
// Names the run of the device since it was last started.
long GetBootId();

// The time of the simulated world, which no player turns; nothing while the clocks are real.
std::optional<DateTime> GetSimulatedTime();
// From now on the clocks go by the steps of the game, and stand at `startTime`.
void StartSimulation(DateTime startTime);
// Lets time pass for the whole world.
void AdvanceSimulation(double seconds);
// Turns the device's clock alone, as a player would.
void ShiftDeviceClock(double seconds);
// Starts the device again: its uptime counts from 0.
void SimulateReboot();

// Where the simulated clocks stand, for another run of the program to go on with them.
struct Snapshot {
    DateTime World;
    double DeviceOffset = 0, BootedAt = 0;
    long BootCount = 0;
};
Snapshot TakeSnapshot();
void RestoreSnapshot(const Snapshot& snapshot);
}  // namespace Clock
