#include "modes/shared/RankedBattle.h"

#include "save/MissionManager.h"
#include "save/run/Zone.h"

void PrepareRankedBattle() {
    constexpr int zoneOfRankedBattles = 20;
    Live::Zone.Clear();
    Live::Zone.SetZone(zoneOfRankedBattles);
    MissionManager::AddPlayPvpMission();
}
