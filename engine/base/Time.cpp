/*
 * Keeps game time and real time in fixed steps. AdvanceOneStep() moves both, but game time stands
 * still while either flag is held.
 */
#include "engine/base/Time.h"

namespace {
// Each flag counts its holds, so overlapping pauses end with the last release.
HeldFlag pauses, interruptions;
long stepCount = 0;
double now = 0;
}  // namespace

namespace Time {
float Delta() { return IsPaused() ? 0 : Step; }
double Now() { return now; }
bool HasReached(double gameTime) { return now + 1e-6 >= gameTime; }
// Dividing the count avoids the rounding errors that a running sum collects.
double RealTimeNow() { return double(stepCount) / StepsPerSecond; }
long SimulationStepCount() { return stepCount; }
ClockReading GetGameClock() { return {Now(), Delta()}; }
ClockReading GetRealClock() { return {RealTimeNow(), Step}; }
ScopedHold Pause() { return pauses.SetTemporarily(); }
bool IsPaused() { return pauses || interruptions; }
ScopedHold PauseWhilePlayerUnavailable() { return interruptions.SetTemporarily(); }
bool IsPlayerUnavailable() { return bool(interruptions); }
void AdvanceOneStep() {
    stepCount++;
    now += Delta();
}
}  // namespace Time
