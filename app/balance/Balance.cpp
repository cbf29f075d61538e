// Compares the enemies of each zone with a typical hero who enters the zone for the first time. Prints a table, and
// reports zones that are too hard.
#include "app/balance/Balance.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneEnemyStats.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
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

// A zone, and the hero who enters it.
struct ZoneReport {
    int Zone;
    ZoneEnemyStats Enemies;
    std::vector<EnemyGroup> NewEnemies;
    TypicalHero Hero;
    double Difficulty;  // strength of the enemies relative to the hero, as a multiple of the first zone's difficulty
};

// Simulates the campaign until the last zone is won. `hero` is new, and has all upgrades at the end.
std::vector<ZoneReport> SimulateCampaign(TypicalHero& hero) {
    std::vector<ZoneReport> reports;
    std::set<EnemyGroup> knownGroups;
    const double firstDifficulty = hero.GetRelativeEnemyStrength(ZoneEnemyStats(Base::Zone[0]));
    for (int zone = 0; zone < Constant::MaxZone; zone++) {
        const ZoneEnemyStats enemies(Base::Zone[zone]);
        reports.push_back({.Zone = zone,
                           .Enemies = enemies,
                           .NewEnemies = AddNewGroups(enemies, knownGroups),
                           .Hero = hero,
                           .Difficulty = hero.GetRelativeEnemyStrength(enemies) / firstDifficulty});
        hero.SimulateZoneUntilWon(zone);
    }
    return reports;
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

void PrintTable(const std::vector<ZoneReport>& reports) {
    std::printf(
        "\nzone  kills  health   dmg   boss | hero  stars  gear           rolls  pet  health   dmg | coins  fragments |"
        " danger  day | new enemies\n");
    for (const auto& [zone, enemies, newEnemies, hero, difficulty] : reports) {
        const std::string rarity = GetEnumName(RarityEquipment(int(hero.GetAverageEquipmentRarity())));
        const PlayerResources& resources = hero.GetUnspentResources();
        std::printf("%4d  %5.0f  %6.0f  %4.0f  %4.0fk |", zone + 1, enemies.Kills, enemies.AverageHp,
                    enemies.AverageDamage, enemies.LastBossHp / 1000);
        std::printf(" %4d  %5d  %-9s %3d", hero.Level, hero.Stars, rarity.c_str(), hero.GearLevel);
        std::printf("  %5d  %3d  %6.0f  %4.0f |", hero.ArtifactRolls, hero.PetLevel, hero.GetHp(), hero.GetDamage());
        std::printf(" %4.0fk  %9.0f |", resources.Coins / 1000, resources.EquipmentFragments);
        std::printf(" %6.2f  %3.0f |", difficulty, hero.GetDaysPlayed());
        PrintGroups(newEnemies);
    }
}

void CheckZoneReports(ConsistencyCheck& check, const std::vector<ZoneReport>& reports) {
    constexpr double maxDifficulty = 1.6;
    constexpr double maxIncrease = 1.25;  // relative to the hardest zone before
    double highestDifficulty = 1;
    for (const ZoneReport& report : reports) {
        const ErrorLocation location{.Table = "Zone", .Row = {{"IdZone", report.Zone}}};
        check.Expect(report.Difficulty <= highestDifficulty * maxIncrease, location,
                     "the zone is much harder than all zones before it");
        check.Expect(report.Difficulty <= maxDifficulty, location, "the zone is too hard for players who never pay");
        check.Expect(!report.NewEnemies.empty(),
                     {.Table = "Zone", .Column = "IdEnemy", .Row = {{"IdZone", report.Zone}}},
                     "the zone has no new enemies");
        highestDifficulty = std::max(highestDifficulty, report.Difficulty);
    }
}

void CheckUpgradesAfterCampaign(ConsistencyCheck& check, const TypicalHero& hero) {
    check.Expect(hero.Stars >= Base::UpgradeHero.size(), {.Table = "UpgradeHero", .Column = "Currency"},
                 "the campaign does not earn enough for the first hero's stars");
    check.Expect(hero.ArtifactRolls > 0, {.Table = "Artifact"}, "artifacts are never worth their price");
    check.Expect(hero.PetLevel > 0, {.Table = "UpgradePet", .Column = "Currency"},
                 "pet levels are never worth their price");
}
}  // namespace

void CheckZones(ConsistencyCheck& check) {
    TypicalHero hero = TypicalHero::CreateForZone(0);
    const std::vector<ZoneReport> reports = SimulateCampaign(hero);
    PrintTable(reports);
    CheckZoneReports(check, reports);
    CheckUpgradesAfterCampaign(check, hero);
}
