// Remembers when the player last used the game. Two visits are separated by a pause.
#include "framework/ClockState.h"

void ClockState::AddPause(DateTime end) {
    constexpr TimeSpan briefVisit = TimeSpan::FromMinutes(1);
    // A brief visit between two pauses does not count, so the earlier pause continues.
    const bool wasBriefVisit = Saved.Time - Pause.End < briefVisit;
    if (!wasBriefVisit) Pause.Start = Saved.Time;
    Pause.End = end;
}

void ClockState::AddPauseIfPlayerWasAway(DateTime now) {
    constexpr TimeSpan shortestPause = TimeSpan::FromMinutes(5);
    if (now - Saved.Time >= shortestPause) AddPause(now);
}

void ClockState::MovePauseEnd(TimeSpan correction) {
    const bool hasPause = Pause.End != DateTime();
    if (hasPause) Pause.End = Pause.End + correction;
}

DateTime UnbiasedTime::GetLastVisitTime() {
    constexpr TimeSpan shortVisit = TimeSpan::FromMinutes(5);
    const DateTime now = UtcNow();
    const auto& [pauseStart, pauseEnd] = GetClockState().Pause;
    return now - pauseEnd < shortVisit ? pauseStart : now;
}
