#include "app/check/TypicalDay.h"

#include <map>

#include "app/balance/ZoneEnemyStats.h"
#include "save/Search.h"

namespace {
// The number of battles, opened chests, equipment upgrades and duels of a typical player per day.
constexpr double Battles = 5, Chests = 3, Upgrades = 5, Duels = 3;
// In the titan battle, per day: how often the player kills the titan, kills a hero as the titan, and becomes the titan.
constexpr double TitanKills = 1, KillsAsTitan = 2, TimesAsTitan = 1;
constexpr double TitanVictories = TypicalDay::Runs / 6;  // six heroes take part, so the player wins every sixth run
// The coins, diamonds and banner chests that a typical player uses per day during an event. These are more than the
// player earns per day, because players save diamonds and keys between events.
constexpr double SpentCoins = 12000, SpentDiamonds = 1100, BannerChests = 4.5;

// The zones that new players reach during their first events.
constexpr int FirstEventZone = 3, LastEventZone = 19;
}  // namespace

double TypicalDay::GetKillsPerDay(int firstZone, int lastZone) {
    const int zoneCount = lastZone - firstZone + 1;
    double totalKills = 0;
    for (int zone = firstZone; zone <= lastZone; zone++) totalKills += ZoneEnemyStats(Base::Zone[zone]).Kills;
    return Battles * totalKills / zoneCount;
}

double TypicalDay::GetKillsPerDayOfNewPlayers() { return GetKillsPerDay(FirstEventZone, LastEventZone); }

double TypicalDay::GetMissionProgressPerDay(const std::string& missionType) {
    const bool countsKills = missionType == "DefeatEnemy" || missionType == "KillEnemy";
    if (countsKills) return GetKillsPerDayOfNewPlayers();
    // Events use different names for the same kind of mission, such as OpenChest and GachaChest.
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
        {"KillTitanByPlayer", TitanKills},
        {"KillPlayerByTitan", KillsAsTitan},
        {"BecomeTitan", TimesAsTitan},
        {"TopOne", TitanVictories},
        {"ConsumeCoin", SpentCoins},
        {"ConsumeDiamond", SpentDiamonds},
        {"OpenSChest", BannerChests},
    };
    return GetValueOrDefault(actionCounts, missionType);
}
