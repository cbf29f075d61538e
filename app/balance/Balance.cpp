// Compares the enemies of each zone with a typical hero who enters the zone for the first time:
//
//   1. SimulateCampaign() lets the hero win all zones, and describes each of them.
//   2. PrintZones() prints these descriptions.
//   3. The checks at the end report zones that are too hard, and upgrades that are never worth their price.
#include "app/balance/Balance.h"

#include <algorithm>
#include <iterator>

#include "app/balance/ZoneReport.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
std::set<EnemyGroup> GetGroups(const ZoneEnemyStats& enemies) {
    std::set<EnemyGroup> groups{enemies.BossIds};
    for (int enemyId : enemies.EnemyIds) groups.insert(EnemyGroup{enemyId});
    return groups;
}

// Returns the groups of enemies that are not in `knownGroups`.
std::vector<EnemyGroup> GetNewGroups(const ZoneEnemyStats& enemies, const std::set<EnemyGroup>& knownGroups) {
    std::vector<EnemyGroup> newGroups;
    std::ranges::set_difference(GetGroups(enemies), knownGroups, std::back_inserter(newGroups));
    return newGroups;
}

struct CampaignReport {
    std::vector<ZoneReport> Zones;
    TypicalHero HeroAfterwards;
};

CampaignReport SimulateCampaign() {
    TypicalHero hero = TypicalHero::CreateForZone(0);
    std::vector<ZoneReport> zones;
    std::set<EnemyGroup> knownGroups;
    for (int zone = 0; zone < Constant::MaxZone; zone++) {
        const ZoneEnemyStats enemies(Base::Zone[zone]);
        const std::vector<EnemyGroup> newGroups = GetNewGroups(enemies, knownGroups);
        knownGroups.insert(newGroups.begin(), newGroups.end());
        zones.push_back({.Zone = zone,
                         .Enemies = enemies,
                         .NewEnemies = newGroups,
                         .Hero = hero,
                         .Difficulty = hero.GetDifficulty(enemies)});
        hero.SimulateZoneUntilWon(zone);
    }
    return {.Zones = zones, .HeroAfterwards = hero};
}

void CheckDifficulty(ConsistencyCheck& check, const std::vector<ZoneReport>& zones) {
    constexpr double maxDifficulty = 1.6;  // the enemies become stronger faster than the hero, but not much faster
    constexpr double maxIncrease = 1.25;   // relative to the hardest zone before, so that no zone is a wall
    double highestDifficulty = zones.front().Difficulty;
    for (const ZoneReport& zone : zones) {
        const ErrorLocation location{.Table = "Zone", .Row = {{"IdZone", zone.Zone}}};
        check.Expect(zone.Difficulty <= highestDifficulty * maxIncrease, location,
                     "the zone is much harder than all zones before it");
        check.Expect(zone.Difficulty <= maxDifficulty, location, "the zone is too hard for players who never pay");
        check.Expect(!zone.NewEnemies.empty(), location, "the zone has no new enemies");
        highestDifficulty = std::max(highestDifficulty, zone.Difficulty);
    }
}

void CheckUpgrades(ConsistencyCheck& check, const TypicalHero& heroAfterCampaign) {
    check.Expect(heroAfterCampaign.Stars >= Base::UpgradeHero.size(), {.Table = "UpgradeHero", .Column = "Currency"},
                 "the campaign does not earn enough for the first hero's stars");
    check.Expect(heroAfterCampaign.ArtifactRolls > 0, {.Table = "Artifact"}, "artifacts are never worth their price");
    check.Expect(heroAfterCampaign.PetLevel > 0, {.Table = "UpgradePet", .Column = "Currency"},
                 "pet levels are never worth their price");
}
}  // namespace

void PrintAndCheckZones(ConsistencyCheck& check) {
    const CampaignReport campaign = SimulateCampaign();
    PrintZones(campaign.Zones);
    CheckDifficulty(check, campaign.Zones);
    CheckUpgrades(check, campaign.HeroAfterwards);
}
