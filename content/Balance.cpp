#include "content/Balance.h"

#include <cmath>
#include <cstdio>

#include "content/battle/Drop.h"
#include "content/battle/Enemy.h"
#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/progression/Chest.h"
#include "content/progression/Equipment.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
// The average enemy of a zone, and its last boss.
struct Crowd {
    double Count = 0, Hp = 0, Dmg = 0, BossHp = 0;

    explicit Crowd(const ZoneEntity& zone) {
        for (auto& level : zone.Level)
            for (auto& wave : level.Wave)
                for (size_t turn = 0; turn < wave.IdEnemy.size(); turn++)
                    Add(wave, wave.IdEnemy[turn], wave.AmountSpawn[turn]);
        Hp /= Count;
        Dmg /= Count;
    }
    void Add(const WaveEntity& wave, int id, int amount) {
        auto& enemy = Base::Enemy[id];
        if (enemy.Rarity == MonsterRarity::Boss) BossHp = enemy.Hp * (1 + wave.HpBounus);
        if (enemy.Rarity != MonsterRarity::Normal) return;
        Count += amount;
        Hp += amount * enemy.Hp * (1 + wave.HpBounus);
        Dmg += amount * enemy.Dmg * (1 + wave.DmgBounus);
    }
};

// The first hero, who wins each zone once, wears the best that dropped and always pays for the cheapest step.
class UsualHero {
public:
    void Earn(const ZoneEntity& zone, double kills) {
        for (auto& level : zone.Level)
            for (auto& reward : level.Reward) {
                auto* money = reward.Currency();
                if (money && money->Type == CurrencyType::Coin) coins += double(money->Value);
                if (auto* piece = reward.Equipment()) pieces += std::pow(PiecesForNext, double(piece->Rarity));
            }
        auto& drop = Base::DropOfZone(zone.Id);
        coins += kills * drop.CoinDropChance * (drop.CoinMin + drop.CoinMax) / 2;
        for (int rarity = 0; rarity < drop.EquipmentRarityChance.size(); rarity++)
            pieces += kills * drop.EquipmentDropChance * drop.EquipmentRarityChance[rarity] /
                      drop.EquipmentRarityChance.Sum() * std::pow(PiecesForNext, rarity);
        while (Spend()) {}
    }
    double Hp() const { return Total(Base::Hero[0].Hp * (1 + level * Base::Hero[0].PerHp), Stat::Hp, Stat::PerHp); }
    double Dmg() const {
        return Total(Base::Hero[0].Dmg * (1 + level * Base::Hero[0].PerDmg), Stat::Dmg, Stat::PerDmg);
    }
    int Level() const { return level; }
    int GearLevel() const { return gearLevel; }
    // What fusing all found pieces gives for each slot.
    RarityEquipment Rarity() const {
        double steps = std::log(std::max(pieces / Slots, 1.)) / std::log(PiecesForNext);
        return RarityEquipment(std::min(int(steps), int(RarityEquipment::Legendary)));
    }

private:
    static constexpr double PiecesForNext = 3, Slots = 6;

    // One level for the hero or for all six pieces.
    bool Spend() {
        auto& gear = Base::Rarity[Rarity()].Upgrade;
        double forHero = level < Base::HeroUpgradeCurrency.size() ? Base::HeroUpgradeCurrency[level].Value : INFINITY;
        double forGear = gearLevel < int(gear.size()) ? Slots * gear[gearLevel] : INFINITY;
        double price = std::min(forHero, forGear);
        if (price > coins) return false;
        coins -= price;
        (price == forHero ? level : gearLevel)++;
        return true;
    }
    double Total(double own, Stat plain, Stat percent) const {
        double factor = 1;
        for (auto slot : AllOf<EquipmentType>()) {
            auto choice = Base::EquipmentOf(slot, Base::Pieces::Random);
            if (choice.empty()) continue;
            auto& main = choice[0]->Main;
            double value = main.Value * (1 + Base::Rarity[Rarity()].Bonus) * (1 + gearLevel * Constant::CofLevelStat);
            if (main.Type == plain) own += value;
            if (main.Type == percent) factor += value / 100;
        }
        return own * factor;
    }

    double coins = Constant::InitCoin, pieces = Slots;
    int level = 0, gearLevel = 0;
};

void PrintZones() {
    std::printf("\nzone  enemies  health  blow | hero  gear             health  blow | blows to kill  boss  to fall\n");
    UsualHero hero;
    for (int id = 0; id < Constant::MaxZone; id++) {
        auto& zone = Base::Zone[id];
        Crowd crowd(zone);
        std::printf("%4d  %7.0f  %6.0f  %4.0f | %4d  %-11s %3d  %6.0f  %4.0f | %13.1f  %4.0f  %7.1f\n", id, crowd.Count,
                    crowd.Hp, crowd.Dmg, hero.Level(), NameOf(hero.Rarity()).c_str(), hero.GearLevel(), hero.Hp(),
                    hero.Dmg(), crowd.Hp / hero.Dmg(), crowd.BossHp / hero.Dmg(), hero.Hp() / crowd.Dmg);
        hero.Earn(zone, crowd.Count);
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
    PrintZones();
    PrintChests(faults);
}
