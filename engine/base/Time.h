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
bool HasCome(double moment);
// Seconds since the program started, whatever the game does.
double Real();
// Steps since the program started.
long Frame();

// One of these two clocks, as it stands in this step. What somebody lets come by the one must go by it too: while the
// game stands still, all that came by the other would pile up.
struct Pace {
    double Now;
    float Delta;
};
Pace GamePace();
Pace RealPace();

// Stops game time until the hold is given back.
Hold Stop();
bool Stopped();
// Stops it because nobody can play: a notice lies over all, or the player is at another window. What he has to answer
// in time waits as well.
Hold Interrupt();
bool Interrupted();
// Lets one step pass; the frame loop calls it.
void Advance();
}  // namespace Time

// The clocks outside the game. Play scripts set them.
namespace Clock {
// What the device shows. Players turn it.
DateTime Device();
// Seconds since the device started, standby included. Nobody turns it.
double Uptime();
// The same, though a script has set the clocks.
double RealUptime();
// Names the run of the device since it was last started.
long Boot();

// The time of the simulated world, which no player turns; nothing while the clocks are real.
std::optional<DateTime> Simulated();
// From now on the clocks go by the steps of the game, and stand at `start`.
void Simulate(DateTime start);
// Lets time pass for the whole world.
void Pass(double seconds);
// Turns the device's clock alone, as a player would.
void TurnDevice(double seconds);
// Starts the device again: its uptime counts from 0.
void Reboot();

// Where the simulated clocks stand, for another run of the program to go on with them.
struct Reading {
    DateTime World;
    double DeviceTurned = 0, BootedAt = 0;
    long Boots = 0;
};
Reading Read();
void GoOn(const Reading& from);
}  // namespace Clock
