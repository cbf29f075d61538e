// The game's own clock stores when the device was started, and adds the device's uptime. So a change of the device's
// clock has no effect. Only a restart of the device interrupts the clock:
//
//   1. ContinueAfterRestart() estimates the time. From then on, the clock is uncertain.
//   2. A time server responds. Correct() sets the right time, and the clock is certain again.
#include "framework/ClockState.h"

namespace {
// The device's clock may have been changed, so at most one day is added to the last known time.
DateTime EstimateTimeAfterRestart(const ClockState& state) {
    constexpr TimeSpan maxTimeOff = TimeSpan::FromDays(1);
    // A device that shows an earlier time has lost the time, for example because its battery was empty.
    const DateTime earliestPossible(2020, 1, 1);
    if (state.Saved.Time < earliestPossible) return std::max(state.Saved.Time, Clock::GetDeviceTime());
    return state.Saved.Time + std::clamp(Clock::GetDeviceTime() - state.Saved.DeviceTime, TimeSpan(), maxTimeOff);
}
}  // namespace

void ClockState::ContinueAfterRestart() {
    const DateTime now = EstimateTimeAfterRestart(*this);
    const bool isFirstStart = Saved.Time == DateTime();
    if (!isFirstStart) AddPause(now);
    if (!IsUncertain()) UncertainSince = now;
    Saved.BootId = Clock::GetBootId();  // makes the clock uncertain, see IsUncertain()
    SetTime(now);
    SetSavedTime(now);
}

void ClockState::Correct(DateTime serverTime) {
    const DateTime uncorrectedTime = GetTime();
    if (IsUncertain()) EndUncertainPeriod(uncorrectedTime, serverTime);
    // Measure the pause with the uncorrected clock, which also measured its start. Then correct its end.
    AddPauseIfPlayerWasAway(uncorrectedTime);
    MovePauseEnd(serverTime - uncorrectedTime);
    SetTime(serverTime);
    SetSavedTime(serverTime);
}

void ClockState::EndUncertainPeriod(DateTime uncorrectedTime, DateTime serverTime) {
    NewUncertainPeriod = {
        .Start = UncertainSince, .End = uncorrectedTime, .CorrectEnd = serverTime, .LastConfirmedTime = Confirmed.Time};
    PreventRepeatedGifts(uncorrectedTime);
    Confirmed.BootId = Saved.BootId;  // makes the clock certain, see IsUncertain()
}

void ClockState::SetSavedTime(DateTime now) {
    Saved.Time = now;
    Saved.DeviceTime = Clock::GetDeviceTime();
    if (!IsUncertain()) Confirmed.Time = now;
}
