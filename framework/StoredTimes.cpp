// Corrects times that were stored while the game's clock was wrong.
#include "framework/ClockState.h"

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

// Called at the end of an uncertain period. The player may already have claimed the gifts of all days up to
// `uncorrectedTime`. If no time server had ever responded before, this time can be years in the future. The player must
// not wait that long for the next gift.
void ClockState::PreventRepeatedGifts(DateTime uncorrectedTime) {
    if (WasEverConfirmed()) GiftsGrantedUntil = std::max(uncorrectedTime, GiftsGrantedUntil);
}

bool UnbiasedTime::IsImpossiblyLate(DateTime storedTime) {
    if (IsUncertain()) return false;
    const DateTime latestGift = GetClockState().GiftsGrantedUntil;  // daily gifts keep their time, see the header
    return storedTime > std::max(UtcNow(), latestGift);
}

// For example, a reward was claimed while the clock showed March 5. Later, the clock shows March 1 again, and the
// reward would be blocked until March 5. So the stored time moves to March 1.
void UnbiasedTime::ClampFutureTime(StoredTimeReference storedTime) {
    const DateTime start = storedTime.Time - storedTime.Duration;
    if (IsImpossiblyLate(start)) storedTime.Time = UtcNow() + storedTime.Duration;
}
