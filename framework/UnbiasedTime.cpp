// The functions of the game's own clock. Questions read the stored state. Changes are made to a copy of the state,
// which is then stored as a whole. ClockState.cpp explains how the clock works, and StoredTimes.cpp corrects times that
// were stored while the clock was wrong.
#include "framework/UnbiasedTime.h"

#include "framework/ClockState.h"

DateTime UnbiasedTime::UtcNow() { return GetClockState().GetTime(); }

bool UnbiasedTime::IsUncertain() { return GetClockState().IsUncertain(); }

bool UnbiasedTime::HasPassedOnTrustedClock(DateTime time) {
    const ClockState& state = GetClockState();
    if (!state.IsUncertain()) return time <= state.GetTime();
    return state.WasEverConfirmed() && time <= state.Confirmed.Time;
}

bool UnbiasedTime::HasDayPassedSince(DateTime lastGrantTime) {
    return UtcNow() - lastGrantTime >= TimeSpan::FromDays(1);
}

void UnbiasedTime::SaveCurrentTime() {
    ClockState state = GetClockState();
    const DateTime now = state.GetTime();
    state.AddPauseIfPlayerWasAway(now);
    state.SetSavedTime(now);
    StoreClockState(state);
}

void UnbiasedTime::SaveCurrentTimeIfMinutePassed() {
    const ClockState& state = GetClockState();
    if (state.GetTime() - state.Saved.Time >= TimeSpan::FromMinutes(1)) SaveCurrentTime();
}

void UnbiasedTime::SetServerTime(DateTime serverTime) {
    ClockState state = GetClockState();
    const bool wasUncertain = state.IsUncertain();
    state.Correct(serverTime);
    StoreClockState(state);
    if (wasUncertain) On::TimeCorrected.Post();
}

std::optional<UncertainPeriod> UnbiasedTime::PopUncertainPeriod() {
    ClockState state = GetClockState();
    const UncertainPeriod period = std::exchange(state.NewUncertainPeriod, {});
    const bool hasPeriod = period.End != DateTime();
    if (!hasPeriod) return {};
    StoreClockState(state);
    return period;
}
