#pragma once

// Measures how long players need for a level. The duration is the time since GeneralSave::LastTimePlay, or since
// GeneralSave::LastTimePlayBonus for bonus levels.
namespace LevelDuration {

// Called when the game has moved to the background or returned. The time in the background does not count for the
// duration.
void ExcludeTimeInBackground(bool isPaused);

}  // namespace LevelDuration
