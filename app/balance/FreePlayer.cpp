#include "app/balance/FreePlayer.h"

#include "app/balance/ZoneEnemyStats.h"
#include "framework/Constant.h"

namespace {
double GetDifficulty(int zone, const TypicalHero& hero) {
    return hero.GetRelativeEnemyStrength(ZoneEnemyStats(Base::Zone[zone]));
}

// Compares the zone's enemies with those of the first zone, which a new hero can win.
bool IsZoneTooDifficult(int zone, const TypicalHero& hero) {
    constexpr double maxDifficultyFactor = 1.2;
    static const double firstDifficulty = GetDifficulty(0, TypicalHero::CreateForZone(0));
    return GetDifficulty(zone, hero) > maxDifficultyFactor * firstDifficulty;
}
}  // namespace

void FreePlayer::PlayNextRun() {
    constexpr int lastZone = Constant::MaxZone - 1, runCount = 1;
    constexpr double lostRunRewardShare = .25;  // fraction of the rewards that a lost run earns
    const bool hasWonAllZones = WonZoneCount > lastZone;
    if (hasWonAllZones) {
        Hero.SimulateZoneRuns(lastZone, runCount);
    } else if (IsZoneTooDifficult(WonZoneCount, Hero)) {
        Hero.SimulateZoneRuns(WonZoneCount, runCount, lostRunRewardShare);
    } else {
        Hero.SimulateZoneUntilWon(WonZoneCount);
        WonZoneCount++;
    }
}
