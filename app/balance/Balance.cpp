#include "app/balance/Balance.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "app/balance/ZoneCrowd.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
constexpr double Steepest = 1.25;  // limit for a zone's difficulty, relative to the hardest zone before it
constexpr double MostStrain =
    1.6;  // limit relative to the first zone; cards, equipment sets and practice compensate for this much

// Prints the enemies and the combination of bosses that appear for the first time in this zone. Returns false if there
// are none.
bool PrintNew(const ZoneCrowd& crowd, std::set<std::set<int>>& known) {
    size_t before = known.size();
    for (auto& group : crowd.Groups)
        if (known.insert(group).second)
            for (int kind : group) std::printf("%c%d", kind == *group.begin() ? ' ' : '+', kind);
    std::printf("\n");
    return known.size() > before;
}

void PrintMeeting(int zone, const ZoneCrowd& crowd, const TypicalHero& hero, double strain) {
    std::string gear = NameOf(RarityEquipment(int(hero.GetAverageRarity())));
    std::printf("%4d  %5.0f  %6.0f  %4.0f  %4.0fk |", zone + 1, crowd.Kills, crowd.Hp, crowd.Dmg, crowd.BossHp / 1000);
    std::printf(" %4d  %5d  %-9s %3d", hero.Level, hero.Stars, gear.c_str(), hero.GearLevel);
    std::printf("  %5d  %3d  %6.0f  %4.0f |", hero.Rolls, hero.PetLevel, hero.GetHp(), hero.GetDamage());
    std::printf(" %4.0fk  %9.0f | %6.2f  %3.0f |", hero.GetRemaining().Coins / 1000, hero.GetRemaining().Fragments,
                strain, hero.GetDays());
}

// Prints the enemies of each zone and the typical hero who reaches it.
void PrintZones(ConsistencyCheck& fit) {
    std::printf(
        "\nzone  kills  health  blow   boss | hero  stars  gear           rolls  pet  health  blow | coins  fragments |"
        " strain  day | new enemies\n");
    TypicalHero hero = TypicalHero::CreateForZone(0);
    std::set<std::set<int>> known;
    double first = hero.GetDifficulty(ZoneCrowd(Base::Zone[0])), hardest = 1;
    for (int zone = 0; zone < Constant::MaxZone; zone++) {
        ZoneCrowd crowd(Base::Zone[zone]);
        double strain = hero.GetDifficulty(crowd) / first;
        PrintMeeting(zone, crowd, hero, strain);
        std::vector<ErrorLocation::Cell> row{{"IdZone", zone}};
        fit.Expect(strain <= hardest * Steepest, {"Zone", "", row}, "the zone is too hard after those before it");
        fit.Expect(strain <= MostStrain, {"Zone", "", row}, "the zone is too hard for somebody who never pays");
        fit.Expect(PrintNew(crowd, known), {"Zone", "IdEnemy", row}, "the zone brings nothing new");
        hardest = std::max(hardest, strain);
        hero.WinZone(zone);
    }
    fit.Expect(hero.Stars >= Base::UpgradeHero.size(), {"UpgradeHero", "Currency"},
               "the campaign does not pay for the first hero's stars");
    fit.Expect(hero.Rolls > 0, "Artifact", "none is ever worth its price");
    fit.Expect(hero.PetLevel > 0, {"UpgradePet", "Currency"}, "no level is ever worth its price");
}

void PrintChests(ConsistencyCheck& fit) {
    constexpr int draws = 100000;
    constexpr double tolerance = .01;
    std::printf("\nchest      rarity      weight   drawn\n");
    RandomStream chance(1);
    for (auto& chest : Base::Chest) {
        std::vector<int> drawn(chest.Rarity.size());
        for (int i = 0; i < draws; i++) drawn[chest.Rarity.DrawIndex(chance)]++;
        for (int rarity = 0; rarity < chest.Rarity.size(); rarity++) {
            double wanted = chest.Rarity[rarity] / chest.Rarity.Sum(), got = double(drawn[rarity]) / draws;
            std::string name = NameOf(chest.Type), what = NameOf(RarityEquipment(rarity));
            std::printf("%-10s %-10s %6.2f%% %6.2f%%\n", name.c_str(), what.c_str(), wanted * 100, got * 100);
            fit.Expect(std::abs(wanted - got) <= tolerance, {"Chest", "Rarity", {{"Type", chest.Type}}},
                       "it gives " + what + " more or less often than it says");
        }
    }
}
}  // namespace

void PrintBalance(ConsistencyCheck& check) {
    PrintZones(check);
    PrintChests(check);
}
