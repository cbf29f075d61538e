#include "app/check/TypicalDay.h"

#include <map>

#include "app/balance/ZoneEnemyStats.h"
#include "save/Search.h"

namespace {
constexpr double Battles = 5, Chests = 3, Upgrades = 5, Duels = 3;  // numbers per day
constexpr int FirstEventZone = 3, LastEventZone = 19;
}  // namespace

double TypicalDay::GetKillsPerDay(int firstZone, int lastZone) {
    const int zoneCount = lastZone - firstZone + 1;
    double totalKills = 0;
    for (int zone = firstZone; zone <= lastZone; zone++) totalKills += ZoneEnemyStats(Base::Zone[zone]).Kills;
    return Battles * totalKills / zoneCount;
}

double TypicalDay::GetKillsPerDayDuringFirstEvents() { return GetKillsPerDay(FirstEventZone, LastEventZone); }

double TypicalDay::GetMissionProgressPerDay(const std::string& missionType) {
    const bool countsKills = missionType == "DefeatEnemy" || missionType == "KillEnemy";
    if (countsKills) return GetKillsPerDayDuringFirstEvents();
    // The average number of player actions per day. Players save diamonds and super keys between events and spend them
    // in one event period.
    static const std::map<std::string, double> actionCounts = {
        {"Login", 1},
        {"PlayBattle", Battles},
        {"StartBattle", Battles},
        {"OpenChest", Chests},
        {"GachaChest", Chests},
        {"UpgradeEquipment", Upgrades},
        {"PlayPvp", Duels},
        {"PlayHalloween", Runs},
        {"PlayChristmas", Runs},
        {"PlayDailyBoss", Runs},
        {"PlayTitan", Runs},
        {"KillTitanByPlayer", 1},
        {"KillPlayerByTitan", 2},
        {"BecomeTitan", 1},
        {"TopOne", Runs / 6},  // six heroes take part, so the player wins every sixth run
        {"ConsumeCoin", 12000},
        {"ConsumeDiamond", 1100},
        {"OpenSChest", 4.5},
    };
    return GetValueOrDefault(actionCounts, missionType);
}
