// Compares the enemies of each zone with a typical hero, prints a table, and reports zones that are too hard.
#include "app/balance/Balance.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneEnemyStats.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
constexpr double MaxIncrease = 1.25;  // maximum difficulty of a zone, relative to the hardest zone before it
// Maximum difficulty of a zone, relative to the first zone.
constexpr double MaxDifficulty = 1.6;

// IDs of enemies: a single kind of enemy, or all bosses that appear together.
using EnemyGroup = std::set<int>;

std::set<EnemyGroup> GetGroups(const ZoneEnemyStats& enemies) {
    std::set<EnemyGroup> groups{enemies.BossIds};
    for (int enemyId : enemies.EnemyIds) groups.insert(EnemyGroup{enemyId});
    return groups;
}

// Returns the groups that first appear in this zone, and adds them to the known groups.
std::vector<EnemyGroup> AddNewGroups(const ZoneEnemyStats& enemies, std::set<EnemyGroup>& knownGroups) {
    std::vector<EnemyGroup> newGroups;
    for (const EnemyGroup& group : GetGroups(enemies)) {
        const bool isNew = knownGroups.insert(group).second;
        if (isNew) newGroups.push_back(group);
    }
    return newGroups;
}

// Prints the groups in one line, such as " 4 7 21+22".
void PrintGroups(const std::vector<EnemyGroup>& groups) {
    for (const EnemyGroup& group : groups) {
        char separator = ' ';
        for (int enemyId : group) {
            std::printf("%c%d", separator, enemyId);
            separator = '+';
        }
    }
    std::printf("\n");
}

void PrintZoneHeader() {
    std::printf(
        "\nzone  kills  health   dmg   boss | hero  stars  gear           rolls  pet  health   dmg | coins  fragments |"
        " danger  day | new enemies\n");
}

void PrintEnemyStats(const ZoneEnemyStats& enemies) {
    std::printf("  %5.0f  %6.0f  %4.0f  %4.0fk |", enemies.Kills, enemies.AverageHp, enemies.AverageDamage,
                enemies.LastBossHp / 1000);
}

void PrintHeroStats(const TypicalHero& hero) {
    const std::string rarityName = GetEnumName(RarityEquipment(int(hero.GetAverageEquipmentRarity())));
    std::printf(" %4d  %5d  %-9s %3d", hero.Level, hero.Stars, rarityName.c_str(), hero.GearLevel);
    std::printf("  %5d  %3d  %6.0f  %4.0f |", hero.ArtifactRolls, hero.PetLevel, hero.GetHp(), hero.GetDamage());
}

void PrintResources(const PlayerResources& resources) {
    std::printf(" %4.0fk  %9.0f |", resources.Coins / 1000, resources.EquipmentFragments);
}

// Prints the columns of PrintZoneHeader(), except for the new enemies.
void PrintZone(int zone, const ZoneEnemyStats& enemies, const TypicalHero& hero, double difficulty) {
    std::printf("%4d", zone + 1);
    PrintEnemyStats(enemies);
    PrintHeroStats(hero);
    PrintResources(hero.GetUnspentResources());
    std::printf(" %6.2f  %3.0f |", difficulty, hero.GetDaysPlayed());
}

void CheckDifficulty(ConsistencyCheck& check, int zone, double difficulty, double highestPreviousDifficulty) {
    const ErrorLocation location{.Table = "Zone", .Row = {{"IdZone", zone}}};
    check.Expect(difficulty <= highestPreviousDifficulty * MaxIncrease, location,
                 "the zone is much harder than all zones before it");
    check.Expect(difficulty <= MaxDifficulty, location, "the zone is too hard for players who never pay");
}

void CheckUpgradesAfterCampaign(ConsistencyCheck& check, const TypicalHero& hero) {
    check.Expect(hero.Stars >= Base::UpgradeHero.size(), {.Table = "UpgradeHero", .Column = "Currency"},
                 "the campaign does not earn enough for the first hero's stars");
    check.Expect(hero.ArtifactRolls > 0, {.Table = "Artifact"}, "artifacts are never worth their price");
    check.Expect(hero.PetLevel > 0, {.Table = "UpgradePet", .Column = "Currency"},
                 "pet levels are never worth their price");
}

void CheckNewEnemies(ConsistencyCheck& check, int zone, const std::vector<EnemyGroup>& newGroups) {
    check.Expect(!newGroups.empty(), {.Table = "Zone", .Column = "IdEnemy", .Row = {{"IdZone", zone}}},
                 "the zone has no new enemies");
}
}  // namespace

void CheckZones(ConsistencyCheck& check) {
    PrintZoneHeader();
    TypicalHero hero = TypicalHero::CreateForZone(0);
    const double firstZoneDifficulty = hero.GetRelativeEnemyStrength(ZoneEnemyStats(Base::Zone[0]));
    double highestRelativeDifficulty = 1;
    std::set<EnemyGroup> knownGroups;
    for (int zone = 0; zone < Constant::MaxZone; zone++) {
        const ZoneEnemyStats enemies(Base::Zone[zone]);
        const double relativeDifficulty = hero.GetRelativeEnemyStrength(enemies) / firstZoneDifficulty;
        const std::vector<EnemyGroup> newGroups = AddNewGroups(enemies, knownGroups);
        PrintZone(zone, enemies, hero, relativeDifficulty);
        PrintGroups(newGroups);
        CheckDifficulty(check, zone, relativeDifficulty, highestRelativeDifficulty);
        CheckNewEnemies(check, zone, newGroups);
        highestRelativeDifficulty = std::max(highestRelativeDifficulty, relativeDifficulty);
        hero.SimulateZoneUntilWon(zone);
    }
    CheckUpgradesAfterCampaign(check, hero);
}
