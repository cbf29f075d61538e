#include "content/Balance.h"

#include <cmath>
#include <cstdio>
#include <set>

#include "content/battle/Drop.h"
#include "content/battle/Enemy.h"
#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/progression/Chest.h"
#include "content/progression/Equipment.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "content/store/IdleReward.h"
#include "framework/Constant.h"

namespace {
constexpr double RunsPerDay = 8, HoursAway = 16, KillsPerSecond = 1.3;

// How much stronger than in the first zone the enemies may be against the hero: cards, sets and practice grow too.
double Bearable(int zone) { return 1 + 0.012 * zone; }

// The usual enemy of a zone's timed levels, and its last boss.
struct Crowd {
    double Hp = 0;  // of the enemies that take the room of one
    double Dmg = 0;
    double BossHp = 0;
    double Seconds = 0;
    std::set<std::set<int>> Groups;  // each kind alone, and the bosses together

    explicit Crowd(const ZoneEntity& zone) {
        for (auto& level : zone.Level) {
            bool timed = level.Mission.Type == MissionType::Time;
            Seconds += timed ? level.Mission.Data : 40;
            for (auto& wave : level.Wave)
                for (size_t turn = 0; turn < wave.IdEnemy.size(); turn++)
                    Add(wave, Base::Enemy[wave.IdEnemy[turn]], timed ? wave.MaxAmount[turn] : 0);
        }
        Hp /= room;
        Dmg /= count;
        Groups.insert(bosses);
    }

private:
    void Add(const WaveEntity& wave, const EnemyEntity& enemy, double space) {
        Groups.insert({enemy.Id});
        if (enemy.Rarity == MonsterRarity::Boss) {
            bosses.insert(enemy.Id);
            BossHp = enemy.Hp * (1 + wave.HpBounus);
        }
        double enemies = space / enemy.Capacity;
        room += space;
        count += enemies;
        Hp += enemies * enemy.Hp * (1 + wave.HpBounus);
        Dmg += enemies * enemy.Dmg * (1 + wave.DmgBounus);
    }
    double room = 0, count = 0;
    std::set<int> bosses;
};

// The first hero, who wears what drops, and raises what gives most for its price.
class UsualHero {
public:
    void Play(const ZoneEntity& zone, double seconds) {
        for (auto& level : zone.Level) Take(level.Reward);
        Take(Base::IdleReward[zone.Id].After(int(60 * HoursAway / RunsPerDay)));
        auto& drop = Base::DropOfZone(zone.Id);
        double kills = seconds * KillsPerSecond;
        coins += kills * drop.CoinDropChance * (drop.CoinMin + drop.CoinMax) / 2;
        for (int rarity = 0; rarity < drop.EquipmentRarityChance.size(); rarity++)
            pieces += kills * drop.EquipmentDropChance * drop.EquipmentRarityChance[rarity] /
                      drop.EquipmentRarityChance.Sum() * Pieces[rarity];
        runs++;
        while (Spend()) {}
    }
    double Hp() const { return Total(Base::Hero[0].Hp * (1 + level * Base::Hero[0].PerHp), Stat::Hp); }
    double Dmg() const { return Total(Base::Hero[0].Dmg * (1 + level * Base::Hero[0].PerDmg), Stat::Dmg); }
    // How strong the enemies are against the hero.
    double Strain(const Crowd& crowd) const { return std::sqrt(crowd.Hp * crowd.Dmg / Hp() / Dmg()); }
    int Runs() const { return runs; }
    int Level() const { return level; }
    int GearLevel() const { return gearLevel; }
    int PiecesWorn() const { return int(std::min(pieces, Slots)); }
    // Of all six pieces on average, after fusing what was found: 1.5 is between Uncommon and Rare.
    double Rarity() const {
        double each = std::max(pieces / Slots, 1.);
        int rarity = 0;
        while (rarity < int(RarityEquipment::Legendary) && each >= Pieces[rarity + 1]) rarity++;
        if (rarity == int(RarityEquipment::Legendary)) return rarity;
        return rarity + (each - Pieces[rarity]) / (Pieces[rarity + 1] - Pieces[rarity]);
    }

private:
    static constexpr double Slots = 6;
    // How many common pieces fuse into one of each rarity.
    static constexpr double Pieces[] = {1, 3, 9, 27, 54, 108, 216, 432, 648, 864, 1296};

    void Take(const std::vector<LootData>& rewards) {
        for (auto& reward : rewards) {
            auto* money = reward.Currency();
            if (money && money->Type == CurrencyType::Coin) coins += double(money->Value);
            if (auto* piece = reward.Equipment()) pieces += Pieces[int(piece->Rarity)];
        }
    }
    // One level for the hero or for all six pieces.
    bool Spend() {
        auto& gear = RowOf(Rarity()).Upgrade;
        double before = std::log(Hp() * Dmg()), best = 0, price = 0;
        int* choice = nullptr;
        auto offer = [&](int& what, double cost) {
            what++;
            double worth = (std::log(Hp() * Dmg()) - before) / cost;
            what--;
            if (cost <= coins && worth > best) {
                best = worth;
                price = cost;
                choice = &what;
            }
        };
        if (level < Base::HeroUpgradeCurrency.size()) offer(level, Base::HeroUpgradeCurrency[level].Value);
        if (gearLevel < int(gear.size())) offer(gearLevel, Slots * gear[gearLevel]);
        if (!choice) return false;
        coins -= price;
        ++*choice;
        return true;
    }
    double Total(double own, Stat stat) const {
        double gear = 0;
        for (auto slot : AllOf<EquipmentType>())
            if (auto choice = Base::EquipmentOf(slot, Base::Pieces::Random); !choice.empty())
                if (choice[0]->Main.Type == stat) gear += choice[0]->Main.Value;
        double low = RowOf(std::floor(Rarity())).Bonus, high = RowOf(std::ceil(Rarity())).Bonus;
        gear *= 1 + std::lerp(low, high, Rarity() - std::floor(Rarity()));
        gear *= std::min(pieces / Slots, 1.) * (1 + gearLevel * Constant::CofLevelStat);
        double bonusLines = 1 + 0.06 * Rarity();
        return (own + gear) * bonusLines;
    }
    static const RarityEntity& RowOf(double rarity) { return Base::Rarity[RarityEquipment(int(rarity))]; }

    double coins = Constant::InitCoin, pieces = 0;
    int level = 0, gearLevel = 0, runs = 0;
};

constexpr int MostRuns = 8;  // of one zone

// How much harder a zone is for him than the first one was for a new player.
double StrainOf(const UsualHero& hero, const ZoneEntity& zone) {
    return hero.Strain(Crowd(zone)) / UsualHero().Strain(Crowd(Base::Zone[0]));
}

// Lets him play a zone until he is strong enough for it, or gives up. Returns how often that was.
int Master(UsualHero& hero, const ZoneEntity& zone) {
    int before = hero.Runs();
    do hero.Play(zone, Crowd(zone).Seconds);
    while (StrainOf(hero, zone) > Bearable(zone.Id) && hero.Runs() - before <= MostRuns);
    return hero.Runs() - before;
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

// Prints how each zone meets the hero, who repeats it until strong enough for it.
void PrintZones(Faults& faults) {
    constexpr double steepest = 1.15;
    std::printf("\nzone  health  blow  boss | hero  gear           health  blow | strain  runs  day | new enemies\n");
    UsualHero hero;
    std::set<std::set<int>> known;
    double before = 1;
    for (int id = 0; id < Constant::MaxZone; id++) {
        auto& zone = Base::Zone[id];
        Crowd crowd(zone);
        double strain = StrainOf(hero, zone);
        std::string gear = NameOf(RarityEquipment(int(hero.Rarity())));
        std::printf("%4d  %6.0f  %4.0f  %4.0fk | %4d  %-9s %3d  %6.0f  %4.0f | %6.2f", id, crowd.Hp, crowd.Dmg,
                    crowd.BossHp / 1000, hero.Level(), gear.c_str(), hero.GearLevel(), hero.Hp(), hero.Dmg(), strain);
        int runs = Master(hero, zone);
        std::printf("  %4d  %3.0f |", runs, hero.Runs() / RunsPerDay);
        auto refuse = [&](const char* what) {
            faults.push_back({"assets/tables/ZoneB.tsv", 0, "zone " + std::to_string(id) + " " + what});
        };
        if (strain > before * steepest) refuse("is too hard after the one before it");
        if (runs > MostRuns) refuse("must be repeated too often");
        if (!PrintNew(crowd, known)) refuse("brings nothing new");
        before = strain;
    }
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

void PrintBalance(Faults& faults) {
    PrintZones(faults);
    PrintChests(faults);
}

UsualStrength UsualStrengthAt(int zone) {
    UsualHero hero;
    for (int id = 0; id < zone; id++) Master(hero, Base::Zone[id]);
    if (StrainOf(hero, Base::Zone[zone]) > Bearable(zone)) Master(hero, Base::Zone[zone]);
    return {.Level = hero.Level(), .Pieces = hero.PiecesWorn(), .GearLevel = hero.GearLevel(), .Rarity = hero.Rarity()};
}
