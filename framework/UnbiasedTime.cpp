// The game's own clock. It adds the device's uptime to a stored time, so that a change of the device's clock has no
// effect.
#include "framework/UnbiasedTime.h"

#include "engine/base/Time.h"
#include "framework/ClockState.h"

namespace {
constexpr TimeSpan Minute = TimeSpan::FromMinutes(1), Day = TimeSpan::FromDays(1);
constexpr TimeSpan ShortestPause = TimeSpan::FromMinutes(5);

// If a device shows an earlier time, it has lost the time, for example because its battery was empty.
const DateTime EarliestPossible(2020, 1, 1);

void SetTime(ClockState& state, DateTime now) { state.DeviceStart = now.AddSeconds(-Clock::GetDeviceUptime()); }

// Stores the state and the moment `now`, from which the clock continues after a restart.
void StoreAt(DateTime now, ClockState state) {
    state.Saved.Time = now;
    state.Saved.DeviceTime = Clock::GetDeviceTime();
    if (!state.IsUncertain()) state.Confirmed.Time = now;
    StoreClockState(state);
}

// Records that the player was away from the last stored moment until `end`.
void AddPause(ClockState& state, DateTime end) {
    const bool wasBriefVisit = state.Saved.Time - state.Pause.End < Minute;
    if (!wasBriefVisit) state.Pause.Start = state.Saved.Time;
    state.Pause.End = end;
}

// Estimates the time after a restart. The device's clock may have been changed, so at most one day is added to the last
// known time.
DateTime EstimateTimeAfterRestart(const ClockState& state) {
    if (state.Saved.Time < EarliestPossible) return std::max(state.Saved.Time, Clock::GetDeviceTime());
    return state.Saved.Time + std::clamp(Clock::GetDeviceTime() - state.Saved.DeviceTime, TimeSpan(), Day);
}

void ContinueAfterRestart(ClockState state) {
    const DateTime now = EstimateTimeAfterRestart(state);
    const bool isFirstStart = state.Saved.Time == DateTime();
    if (!isFirstStart) AddPause(state, now);
    if (!state.IsUncertain()) state.UncertainSince = now;
    state.Saved.BootId = Clock::GetBootId();
    SetTime(state, now);
    StoreAt(now, state);
}

// Returns the clock's state. If the device has restarted since the last call, estimates the current time first.
const ClockState& UpdateState() {
    const ClockState& state = GetClockState();
    const bool hasRestarted = state.Saved.BootId != Clock::GetBootId();
    if (hasRestarted) ContinueAfterRestart(state);
    return state;
}
}  // namespace

DateTime UnbiasedTime::UtcNow() { return UpdateState().DeviceStart.AddSeconds(Clock::GetDeviceUptime()); }

DateTime UnbiasedTime::GetLastVisitTime() {
    const DateTime now = UtcNow();
    const auto& [pauseStart, pauseEnd] = UpdateState().Pause;
    return now - pauseEnd < ShortestPause ? pauseStart : now;
}

void UnbiasedTime::SaveCurrentTime() {
    const DateTime now = UtcNow();
    ClockState state = UpdateState();
    if (now - state.Saved.Time >= ShortestPause) AddPause(state, now);
    StoreAt(now, state);
}

void UnbiasedTime::SaveCurrentTimeIfMinutePassed() {
    if (UtcNow() - UpdateState().Saved.Time >= Minute) SaveCurrentTime();
}

bool UnbiasedTime::IsUncertain() { return UpdateState().IsUncertain(); }

bool UnbiasedTime::HasPassedOnTrustedClock(DateTime time) {
    const ClockState& state = UpdateState();
    if (!state.IsUncertain()) return time <= UtcNow();
    return state.WasEverConfirmed() && time <= state.Confirmed.Time;
}

bool UnbiasedTime::HasDayPassedSince(DateTime lastGrantTime) { return UtcNow() - lastGrantTime >= Day; }

void UnbiasedTime::SetServerTime(DateTime serverTime) {
    // SaveCurrentTime() also measures how long the game was not running. Call it before the clock is corrected, because
    // the correction would change the measured duration.
    SaveCurrentTime();
    const DateTime uncorrectedTime = UtcNow();
    ClockState state = UpdateState();
    const bool wasUncertain = state.IsUncertain();
    if (wasUncertain) {
        state.NewUncertainPeriod = {.Start = state.UncertainSince,
                                    .End = uncorrectedTime,
                                    .CorrectEnd = serverTime,
                                    .LastConfirmedTime = state.Confirmed.Time};
        // The player may already have claimed the gifts of all days up to `uncorrectedTime`. If no time server had ever
        // responded before, this time can be years in the future. The player must not wait that long for the next gift.
        if (state.WasEverConfirmed()) state.GiftsGrantedUntil = std::max(uncorrectedTime, state.GiftsGrantedUntil);
    }
    SetTime(state, serverTime);
    state.Confirmed.BootId = state.Saved.BootId;
    const bool hadPause = state.Pause.End != DateTime();
    if (hadPause) state.Pause.End = state.Pause.End + (serverTime - uncorrectedTime);
    StoreAt(serverTime, state);
    if (wasUncertain) On::TimeCorrected.Post();
}

std::optional<UncertainPeriod> UnbiasedTime::PopUncertainPeriod() {
    ClockState state = UpdateState();
    const UncertainPeriod period = state.NewUncertainPeriod;
    const bool hasPeriod = period.End != DateTime();
    if (!hasPeriod) return {};
    state.NewUncertainPeriod = {};
    StoreClockState(state);
    return period;
}

// For example, the clock showed March 1 to March 5, but the server then reported March 4. So the clock was one day
// ahead, and a membership that started on March 3 started on March 2 instead.
void UncertainPeriod::CorrectTime(StoredTimeReference storedTime) const {
    if (storedTime.Type != StoredTimeReference::PeriodTime) return;
    const DateTime start = storedTime.Time - storedTime.Duration;
    const bool wasStoredInPeriod = LastConfirmedTime < start && Start <= start && start <= End;
    if (!wasStoredInPeriod) return;
    const TimeSpan correction = CorrectEnd - End;
    storedTime.Time = std::max(start + correction, LastConfirmedTime) + storedTime.Duration;
}

// For example, a reward was claimed while the clock showed March 5. Later, the clock shows March 1 again, and the
// reward would be blocked until March 5. So the stored time moves to March 1.
void UnbiasedTime::ClampFutureTime(StoredTimeReference storedTime) {
    if (IsUncertain()) return;
    const DateTime latest = UtcNow() + storedTime.Duration;
    const DateTime latestGift = UpdateState().GiftsGrantedUntil + storedTime.Duration;
    if (storedTime.Time > std::max(latest, latestGift)) storedTime.Time = latest;
}
