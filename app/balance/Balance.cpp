#include "app/balance/Balance.h"

#include <cmath>
#include <cstdio>

#include "app/balance/Crowd.h"
#include "app/balance/Income.h"
#include "app/balance/UsualHero.h"
#include "content/database/Schema.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
constexpr double Steepest = 1.25;   // times the strain of the hardest zone before
constexpr double MostStrain = 1.6;  // cards, sets and practice make up for so much

// How strong the enemies are against the hero.
double StrainOf(const UsualHero& hero, const Crowd& crowd) {
    return std::sqrt(crowd.Hp * crowd.Dmg * hero.Taken() / hero.Hp() / hero.Dmg());
}

// Prints the kinds of enemies, and the company of bosses, that no zone before had.
bool PrintNew(const Crowd& crowd, std::set<std::set<int>>& known) {
    size_t before = known.size();
    for (auto& group : crowd.Groups)
        if (known.insert(group).second)
            for (int kind : group) std::printf("%c%d", kind == *group.begin() ? ' ' : '+', kind);
    std::printf("\n");
    return known.size() > before;
}

void PrintMeeting(int zone, const Crowd& crowd, const UsualHero& hero, double strain) {
    std::string gear = NameOf(RarityEquipment(int(hero.Rarity())));
    std::printf("%4d  %5.0f  %6.0f  %4.0f  %4.0fk |", zone, crowd.Kills, crowd.Hp, crowd.Dmg, crowd.BossHp / 1000);
    std::printf(" %4d  %5d  %-9s %3d", hero.Level, hero.Stars, gear.c_str(), hero.GearLevel);
    std::printf("  %5d  %3d  %6.0f  %4.0f |", hero.Rolls, hero.PetLevel, hero.Hp(), hero.Dmg());
    std::printf(" %4.0fk  %9.0f | %6.2f  %3.0f |", hero.Left().Coins / 1000, hero.Left().Fragments, strain,
                hero.Days());
}

// Prints how each zone meets the usual hero.
void PrintZones(Faults& faults) {
    std::printf(
        "\nzone  kills  health  blow   boss | hero  stars  gear           rolls  pet  health  blow | coins  fragments |"
        " strain  day | new enemies\n");
    UsualHero hero = UsualHero::At(0);
    std::set<std::set<int>> known;
    double first = StrainOf(hero, Crowd(Base::Zone[0])), hardest = 1;
    for (int zone = 0; zone < Constant::MaxZone; zone++) {
        Crowd crowd(Base::Zone[zone]);
        double strain = StrainOf(hero, crowd) / first;
        PrintMeeting(zone, crowd, hero, strain);
        auto refuse = [&](const char* what) {
            faults.push_back({"assets/tables/ZoneB.tsv", 0, "zone " + std::to_string(zone) + " " + what});
        };
        if (strain > hardest * Steepest) refuse("is too hard after those before it");
        if (strain > MostStrain) refuse("is too hard for somebody who never pays");
        if (!PrintNew(crowd, known)) refuse("brings nothing new");
        hardest = std::max(hardest, strain);
        hero.Master(zone);
    }
    if (hero.Stars < Base::UpgradeHero.size())
        faults.push_back({"assets/tables/UpgradeHero.tsv", 0, "the campaign does not pay for the first hero's stars"});
    if (hero.Rolls == 0) faults.push_back({"assets/tables/Artifact.tsv", 0, "no artifact is ever worth its price"});
    if (hero.PetLevel == 0) faults.push_back({"assets/tables/UpgradePet.tsv", 0, "no level is ever worth its price"});
}

void PrintChests(Faults& faults) {
    constexpr int draws = 100000;
    std::printf("\nchest      rarity      weight   drawn\n");
    Chance chance(1);
    for (auto& chest : Base::Chest) {
        std::vector<int> drawn(chest.Rarity.size());
        for (int i = 0; i < draws; i++) drawn[chest.Rarity.Draw(chance)]++;
        for (int rarity = 0; rarity < chest.Rarity.size(); rarity++) {
            double wanted = chest.Rarity[rarity] / chest.Rarity.Sum(), got = double(drawn[rarity]) / draws;
            std::string name = NameOf(chest.Type), what = NameOf(RarityEquipment(rarity));
            std::printf("%-10s %-10s %6.2f%% %6.2f%%\n", name.c_str(), what.c_str(), wanted * 100, got * 100);
            if (std::abs(wanted - got) > 0.01)
                faults.push_back(
                    {"assets/tables/Chest.tsv", 0, name + " gives " + what + " more or less often than it says"});
        }
    }
}
}  // namespace

bool PrintBalance() {
    Faults faults;
    PrintZones(faults);
    PrintChests(faults);
    for (auto& fault : faults) std::printf("%s\n", fault.ToText().c_str());
    return faults.empty();
}
