#include "content/balance/UsualHero.h"

#include <cmath>

#include "content/balance/Income.h"
#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
constexpr double Slots = 6;
constexpr double Fused = 0.6;        // of the pieces that he finds; the others wait for their twins
constexpr double BonusLines = 0.06;  // what those of his gear add to health and damage, for each rarity

// The later the zone, the more often it is played before the next.
double RunsOf(int zone) { return 1 + zone / 20.; }

const HeroEntity& Row() { return Base::Hero[0]; }
const RarityEntity& RowOf(double rarity) { return Base::Rarity[RarityEquipment(int(rarity))]; }

double OfStars(int stars, StarType type) {
    double sum = 0;
    for (size_t i = 0; i < size_t(stars); i++)
        if (Row().Stars[i].Type == type) sum += Row().Stars[i].Value;
    return sum;
}
}  // namespace

UsualHero::UsualHero() : purse{.Coins = Constant::InitCoin, .Copies = 1} {}

UsualHero UsualHero::At(int zone) {
    UsualHero hero;
    for (int won = 0; won < zone; won++) hero.Master(won);
    return hero;
}

void UsualHero::Master(int zone) {
    double runs = RunsOf(zone);
    Runs += runs;
    Income::OfFirstWin(purse, zone);
    Income::OfRuns(purse, Base::Zone[zone], runs);
    Income::OfDays(purse, zone, runs / Income::RunsPerDay);
    purse.Open(ChestType::Royal, std::exchange(purse.Diamonds, 0) / Base::Chest[ChestType::Royal].Cost);
    while (BuyBest()) {}
}

// A level of the hero, with the star that must come before it; a level for all six pieces.
std::vector<UsualHero::Upgrade> UsualHero::Upgrades() const {
    std::vector<Upgrade> all;
    bool needsStar = Level == (Stars + 1) * LevelsPerStar && Stars < Base::UpgradeHero.size();
    if (needsStar) {
        auto& star = Base::UpgradeHero[Stars];
        all.push_back(
            {.What = &UsualHero::Stars, .Coins = double(star.Currency.Value), .Copies = double(star.Fragment)});
    } else if (Level < Base::HeroUpgradeCurrency.size()) {
        all.push_back({.What = &UsualHero::Level, .Coins = double(Base::HeroUpgradeCurrency[Level].Value)});
    }
    auto& gear = RowOf(Rarity());
    if (auto next = size_t(GearLevel); next < gear.Upgrade.size())
        all.push_back({&UsualHero::GearLevel, Slots * gear.Upgrade[next], Slots * gear.Fragment[next]});
    return all;
}

// He saves for the best one rather than buy a worse one. False: nothing was bought.
bool UsualHero::BuyBest() {
    auto all = Upgrades();
    std::erase_if(all, [&](auto& one) { return one.Fragments > purse.Fragments || one.Copies > purse.Copies; });
    auto worth = [&](const Upgrade& upgrade) {
        UsualHero then = *this;
        (then.*upgrade.What)++;
        if (upgrade.What == &UsualHero::Stars)
            then.Level += LevelsPerStar / 2;  // it is bought for the levels behind it
        return std::log(then.Hp() * then.Dmg() / (Hp() * Dmg())) / upgrade.Coins;
    };
    auto best = std::ranges::max_element(all, {}, worth);
    if (best == all.end() || best->Coins > purse.Coins) return false;
    purse.Coins -= best->Coins;
    purse.Fragments -= best->Fragments;
    purse.Copies -= best->Copies;
    (this->*best->What)++;
    return true;
}

double UsualHero::Hp() const {
    return Total(Row().Hp * (1 + Level * Row().PerHp), Stat::Hp, OfStars(Stars, StarType::Hp));
}

double UsualHero::Dmg() const {
    return Total(Row().Dmg * (1 + Level * Row().PerDmg), Stat::Dmg, OfStars(Stars, StarType::Dmg));
}

int UsualHero::PiecesWorn() const { return int(std::min(purse.Pieces * Fused, Slots)); }

double UsualHero::Rarity() const {
    double each = std::max(purse.Pieces * Fused / Slots, 1.);
    auto next = std::ranges::upper_bound(PiecesFor, each);
    double rarity = double(next - PiecesFor.begin() - 1);
    if (next == PiecesFor.end()) return rarity;
    return rarity + (each - next[-1]) / (*next - next[-1]);
}

double UsualHero::Total(double own, Stat amount, double ofStars) const {
    double gear = 0;
    for (auto slot : AllOf<EquipmentType>())
        if (auto choice = Base::EquipmentOf(slot, Base::Pieces::Random); !choice.empty())
            if (choice[0]->Main.Type == amount) gear += choice[0]->Main.Value;
    double rarity = Rarity();
    double low = RowOf(std::floor(rarity)).Bonus, high = RowOf(std::ceil(rarity)).Bonus;
    gear *= 1 + std::lerp(low, high, rarity - std::floor(rarity));
    gear *= PiecesWorn() / Slots * (1 + GearLevel * Constant::CofLevelStat);
    return (own + gear) * (1 + BonusLines * rarity + ofStars);
}
