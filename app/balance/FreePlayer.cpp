/*
 * Advances a simulated player by one step per call, carrying the hero's progress and the number of
 * won zones from call to call.
 */
#include "app/balance/FreePlayer.h"

#include "app/balance/ZoneEnemyStats.h"
#include "framework/Constant.h"

namespace {
bool IsZoneTooDifficult(int zone, const TypicalHero& hero) {
    constexpr double maxDifficulty = 1.2;
    return hero.GetDifficulty(ZoneEnemyStats(Base::Zone[zone])) > maxDifficulty;
}
}  // namespace

void FreePlayer::PlayNextRun() {
    constexpr int lastZone = Constant::MaxZone - 1, runCount = 1;
    constexpr double lostRunRewardShare = .25;  // fraction of the rewards that a lost run earns
    // WonZoneCount is also the index of the next zone: after zones 0 to 2, it is 3. This case
    // comes first so that the difficulty check never looks up a zone past the last one.
    const bool hasWonAllZones = WonZoneCount > lastZone;
    if (hasWonAllZones) {
        Hero.SimulateZoneRuns(lastZone, runCount);
    } else if (IsZoneTooDifficult(WonZoneCount, Hero)) {
        // The count stays the same, so the next call tries this zone again with the hero's new
        // rewards.
        Hero.SimulateZoneRuns(WonZoneCount, runCount, lostRunRewardShare);
    } else {
        Hero.SimulateZoneUntilWon(WonZoneCount);
        WonZoneCount++;
    }
}
