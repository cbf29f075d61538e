// The game's own clock. It stores when the device was started, and adds the device's uptime. So a change of the
// device's clock has no effect. Only a restart of the device interrupts the clock:
// 1. ContinueAfterRestart() estimates the time. From then on, the clock is uncertain.
// 2. A time server responds. SetServerTime() corrects the clock, which is now certain.
// 3. PopUncertainPeriod() returns the period in between. StoredTimes.cpp corrects the times that were stored in it.
// ClockState.h describes everything that the clock stores.
#include "framework/UnbiasedTime.h"

#include "framework/ClockState.h"

namespace {
constexpr TimeSpan Day = TimeSpan::FromDays(1);

// Stores the state and the moment `now`, from which the clock continues after the next restart.
void StoreAt(DateTime now, ClockState state) {
    state.Saved.Time = now;
    state.Saved.DeviceTime = Clock::GetDeviceTime();
    if (!state.IsUncertain()) state.Confirmed.Time = now;
    StoreClockState(state);
}

// The device's clock may have been changed, so at most one day is added to the last known time.
DateTime EstimateTimeAfterRestart(const ClockState& state) {
    // A device that shows an earlier time has lost the time, for example because its battery was empty.
    const DateTime earliestPossible(2020, 1, 1);
    if (state.Saved.Time < earliestPossible) return std::max(state.Saved.Time, Clock::GetDeviceTime());
    return state.Saved.Time + std::clamp(Clock::GetDeviceTime() - state.Saved.DeviceTime, TimeSpan(), Day);
}

void ContinueAfterRestart(ClockState state) {
    const DateTime now = EstimateTimeAfterRestart(state);
    const bool isFirstStart = state.Saved.Time == DateTime();
    if (!isFirstStart) state.AddPause(now);
    if (!state.IsUncertain()) state.UncertainSince = now;
    state.Saved.BootId = Clock::GetBootId();
    state.SetTime(now);
    StoreAt(now, state);
}

// Returns the clock's state. Nothing tells the game that the device was restarted, so each function below calls this
// one first. After a restart, it continues the clock and stores the new state.
const ClockState& ContinueClock() {
    const ClockState& state = GetClockState();
    const bool hasRestarted = state.Saved.BootId != Clock::GetBootId();
    if (hasRestarted) ContinueAfterRestart(state);
    return state;
}

// Remembers the uncertain period that ends with a response of a time server, for PopUncertainPeriod().
void RememberUncertainPeriod(ClockState& state, DateTime uncorrectedTime, DateTime serverTime) {
    state.NewUncertainPeriod = {.Start = state.UncertainSince,
                                .End = uncorrectedTime,
                                .CorrectEnd = serverTime,
                                .LastConfirmedTime = state.Confirmed.Time};
    // The player may already have claimed the gifts of all days up to `uncorrectedTime`. If no time server had ever
    // responded before, this time can be years in the future. The player must not wait that long for the next gift.
    if (state.WasEverConfirmed()) state.GiftsGrantedUntil = std::max(uncorrectedTime, state.GiftsGrantedUntil);
}
}  // namespace

DateTime UnbiasedTime::UtcNow() { return ContinueClock().GetTime(); }

bool UnbiasedTime::IsUncertain() { return ContinueClock().IsUncertain(); }

bool UnbiasedTime::HasPassedOnTrustedClock(DateTime time) {
    const ClockState& state = ContinueClock();
    if (!state.IsUncertain()) return time <= state.GetTime();
    return state.WasEverConfirmed() && time <= state.Confirmed.Time;
}

bool UnbiasedTime::HasDayPassedSince(DateTime lastGrantTime) { return UtcNow() - lastGrantTime >= Day; }

void UnbiasedTime::SaveCurrentTime() {
    constexpr TimeSpan shortestPause = TimeSpan::FromMinutes(5);
    ClockState state = ContinueClock();
    const DateTime now = state.GetTime();
    const bool wasPlayerAway = now - state.Saved.Time >= shortestPause;  // otherwise, the game saves every minute
    if (wasPlayerAway) state.AddPause(now);
    StoreAt(now, state);
}

void UnbiasedTime::SaveCurrentTimeIfMinutePassed() {
    const ClockState& state = ContinueClock();
    if (state.GetTime() - state.Saved.Time >= TimeSpan::FromMinutes(1)) SaveCurrentTime();
}

void UnbiasedTime::SetServerTime(DateTime serverTime) {
    // Also records how long the player was away. After the correction, this would be unknown.
    SaveCurrentTime();
    ClockState state = ContinueClock();
    const DateTime uncorrectedTime = state.GetTime();
    const bool wasUncertain = state.IsUncertain();
    if (wasUncertain) RememberUncertainPeriod(state, uncorrectedTime, serverTime);
    state.Confirmed.BootId = state.Saved.BootId;  // makes the clock certain, see ClockState::IsUncertain()
    state.MovePauseEnd(serverTime - uncorrectedTime);
    state.SetTime(serverTime);
    StoreAt(serverTime, state);
    if (wasUncertain) On::TimeCorrected.Post();
}

std::optional<UncertainPeriod> UnbiasedTime::PopUncertainPeriod() {
    ClockState state = ContinueClock();
    const UncertainPeriod period = std::exchange(state.NewUncertainPeriod, {});
    const bool hasPeriod = period.End != DateTime();
    if (!hasPeriod) return {};
    StoreClockState(state);
    return period;
}
