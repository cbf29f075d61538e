/*
 * Moves the stored start times forward by the time spent in the background: after 5 minutes there,
 * a level started at 10:00 counts as started at 10:05.
 */
#include "services/analytics/LevelDuration.h"

#include "engine/App.h"
#include "save/player/General.h"

void LevelDuration::ExcludeTimeInBackground(bool isPaused) {
    const bool hasReturned = !isPaused;
    if (!hasReturned) return;
    const double secondsInBackground = App::GetSecondsSinceLastUpdate();  // the game does not update in the background
    for (DateTime* startTime : {&Save::General.LastTimePlay, &Save::General.LastTimePlayBonus})
        *startTime = startTime->AddSeconds(secondsInBackground);
}
