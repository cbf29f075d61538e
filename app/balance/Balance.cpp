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

// Prints the enemies and the combination of bosses that first appear in this zone. Returns false if there are none.
bool PrintNewEnemies(const ZoneEnemyStats& crowd, std::set<std::set<int>>& knownGroups) {
    size_t before = knownGroups.size();
    for (auto& group : crowd.Groups)
        if (knownGroups.insert(group).second)
            for (int enemyId : group) std::printf("%c%d", enemyId == *group.begin() ? ' ' : '+', enemyId);
    std::printf("\n");
    return knownGroups.size() > before;
}

void PrintZone(int zone, const ZoneEnemyStats& crowd, const TypicalHero& hero, double difficulty) {
    std::string gear = GetEnumName(RarityEquipment(int(hero.GetAverageEquipmentRarity())));
    std::printf("%4d  %5.0f  %6.0f  %4.0f  %4.0fk |", zone + 1, crowd.Kills, crowd.AverageHp, crowd.AverageDamage,
                crowd.BossHp / 1000);
    std::printf(" %4d  %5d  %-9s %3d", hero.Level, hero.Stars, gear.c_str(), hero.GearLevel);
    std::printf("  %5d  %3d  %6.0f  %4.0f |", hero.ArtifactRolls, hero.PetLevel, hero.GetHp(), hero.GetDamage());
    std::printf(" %4.0fk  %9.0f | %6.2f  %3.0f |", hero.GetUnspentResources().Coins / 1000,
                hero.GetUnspentResources().EquipmentFragments, difficulty, hero.GetDaysPlayed());
}

// Prints the strength of the enemies in each zone, and of the typical hero who enters the zone for the first time.
void PrintZones(ConsistencyCheck& check) {
    std::printf(
        "\nzone  kills  health   dmg   boss | hero  stars  gear           rolls  pet  health   dmg | coins  fragments |"
        " danger  day | new enemies\n");
    TypicalHero hero = TypicalHero::CreateForZone(0);
    std::set<std::set<int>> knownGroups;
    double firstDifficulty = hero.GetZoneDifficulty(ZoneEnemyStats(Base::Zone[0])), hardest = 1;
    for (int zone = 0; zone < Constant::MaxZone; zone++) {
        ZoneEnemyStats crowd(Base::Zone[zone]);
        double difficulty = hero.GetZoneDifficulty(crowd) / firstDifficulty;
        PrintZone(zone, crowd, hero, difficulty);
        std::vector<ErrorLocation::Cell> location{{"IdZone", zone}};
        check.Expect(difficulty <= hardest * MaxIncrease, {"Zone", "", location},
                     "the zone is much harder than all zones before it");
        check.Expect(difficulty <= MaxDifficulty, {"Zone", "", location},
                     "the zone is too hard for players who never pay");
        check.Expect(PrintNewEnemies(crowd, knownGroups), {"Zone", "IdEnemy", location}, "the zone has no new enemies");
        hardest = std::max(hardest, difficulty);
        hero.SimulateZoneUntilWon(zone);
    }
    check.Expect(hero.Stars >= Base::UpgradeHero.size(), {"UpgradeHero", "Currency"},
                 "the campaign does not earn enough for the first hero's stars");
    check.Expect(hero.ArtifactRolls > 0, "Artifact", "artifacts are never worth their price");
    check.Expect(hero.PetLevel > 0, {"UpgradePet", "Currency"}, "pet levels are never worth their price");
}

void PrintChests(ConsistencyCheck& check) {
    constexpr int draws = 100000;
    constexpr double tolerance = .01;
    std::printf("\nchest      rarity      weight   drawn\n");
    RandomStream random(1);
    for (auto& chest : Base::Chest) {
        std::vector<int> drawn(chest.Rarity.size());
        for (int i = 0; i < draws; i++) drawn[chest.Rarity.PickRandomIndex(random)]++;
        for (int rarity = 0; rarity < chest.Rarity.size(); rarity++) {
            double expectedShare = chest.Rarity[rarity] / chest.Rarity.Sum(),
                   drawnShare = double(drawn[rarity]) / draws;
            std::string chestName = GetEnumName(chest.Type), rarityName = GetEnumName(RarityEquipment(rarity));
            std::printf("%-10s %-10s %6.2f%% %6.2f%%\n", chestName.c_str(), rarityName.c_str(), expectedShare * 100,
                        drawnShare * 100);
            check.Expect(std::abs(expectedShare - drawnShare) <= tolerance, {"Chest", "Rarity", {{"Type", chest.Type}}},
                         "the share of " + rarityName + " draws differs from the weight");
        }
    }
}
}  // namespace

void PrintBalanceReport(ConsistencyCheck& check) {
    PrintZones(check);
    PrintChests(check);
}
