/*
 * Simulates how the first hero grows when a player never pays. Each call of Play turns runs and
 * elapsed days into income, diamonds into chests, and coins and materials into upgrades until
 * BuyBest finds nothing to buy. Master adds the reward of a first win, and At chains it over the
 * zones won. Stats such as Hp and Dmg are computed afresh from the levels, the purse and the run
 * count, so a purchase needs no cached value updated.
 */
#include "app/balance/UsualHero.h"

#include <cmath>
#include <numeric>

#include "app/balance/Income.h"
#include "app/balance/SideIncome.h"
#include "app/balance/ZoneCrowd.h"
#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "save/player/Strength.h"

namespace {
constexpr double Slots = 6;
constexpr double Fused = 0.6;      // of the pieces that he finds; the others wait for their twins
constexpr double FirstRarity = 2;  // and of those he wears in his first days no rarer ones than Rare
constexpr int LastZone = Constant::MaxZone - 1;
constexpr double BonusLines = 0.06;  // what those of his gear add to health and damage, for each rarity

// The later the zone, the more often it is played before the next.
double RunsOf(int zone) { return 1 + zone / 40.; }

const HeroEntity& Row() { return Base::Hero[0]; }
// A rarity between two values gets the lower row: 1.5 reads row 1.
const RarityEntity& RowOf(double rarity) { return Base::Rarity[RarityEquipment(int(rarity))]; }

// Of all artifacts together: a roll brings one.
int LevelsToRoll() {
    int levels = 0;
    for (auto& artifact : Base::Artifact) levels += artifact.MaxLevel;
    return levels;
}

// Row().Stars needs at least as many entries as Base::UpgradeHero, whose size limits how far Stars
// can grow.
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

// Time advances by a whole batch of runs, so the result can lie past the requested day.
UsualHero UsualHero::After(double days) {
    UsualHero hero = At(Constant::MaxZone);
    for (double end = hero.Days() + days; hero.Days() < end;) hero.Play(LastZone, RunsOf(LastZone));
    return hero;
}

UsualHero UsualHero::WithFirstGear() {
    UsualHero hero;
    hero.keepsFirstGear = true;
    return hero;
}

void UsualHero::Master(int zone) {
    Income::OfFirstWin(purse, zone);
    Play(zone, RunsOf(zone));
}

void UsualHero::Play(int zone, double times, double share) {
    // Taken before the run count grows, because the difference to today is the time for which
    // daily income is due. It is zero while the first day lasts.
    double firstDay = DaysOver();
    runs += times;
    Income::OfRuns(purse, Base::Zone[zone], times * share);
    double today = DaysOver();
    Income::OfDays(purse, zone, today - firstDay);
    SideIncome::OfDays(purse, zone, today - firstDay);
    Income::OfRookie(purse, firstDay, today);
    // The diamonds and coins spent below enter purse.Done after this call, so they can count for
    // achievements in the next Play at the earliest.
    Income::OfAchievements(purse, claimed);
    // Both totals must be updated before std::exchange empties the diamonds.
    purse.Done[AchievementType::UseDiamond] += purse.Diamonds;
    spent.Diamonds += purse.Diamonds;
    purse.Open(ChestType::Royal, std::exchange(purse.Diamonds, 0) / Base::Chest[ChestType::Royal].Cost);
    while (BuyBest()) {}
}

// A level of the hero, with the star that must come before it; a level for all six pieces; a roll; a level of the pet.
std::vector<UsualHero::Upgrade> UsualHero::Upgrades() const {
    std::vector<Upgrade> all;
    // At this level the star takes the place of the next level in the list, so levels wait for it.
    // Once all stars are bought, levels continue without one.
    bool needsStar = Level == (Stars + 1) * LevelsPerStar && Stars < Base::UpgradeHero.size();
    if (needsStar) {
        auto& star = Base::UpgradeHero[Stars];
        all.push_back(
            {.What = &UsualHero::Stars, .Coins = double(star.Currency.Value), .Copies = double(star.Fragment)});
    } else if (Level < Base::HeroUpgradeCurrency.size()) {
        all.push_back({.What = &UsualHero::Level, .Coins = double(Base::HeroUpgradeCurrency[Level].Value)});
    }
    // Prices follow the rarity rounded down, and are multiplied by six because all pieces share
    // GearLevel.
    auto& gear = RowOf(Rarity());
    if (auto next = size_t(GearLevel); next < gear.Upgrade.size())
        all.push_back({&UsualHero::GearLevel, Slots * gear.Upgrade[next], Slots * gear.Fragment[next]});
    const GameConfig& t = Tuning();
    // Rolls beyond the end of a price list cost as much as its last entry.
    auto priceOf = [this](auto& steps) { return steps[std::min(size_t(Rolls), steps.size() - 1)]; };
    if (Rolls < LevelsToRoll())
        all.push_back({.What = &UsualHero::Rolls,
                       .Coins = double(priceOf(t.CostCoinArtifact).Value),
                       .Runes = double(priceOf(t.CostRuneArtifact))});
    if (auto* next = Pet() ? Base::UpgradePet.Find(PetLevel + 1) : nullptr)
        all.push_back({.What = &UsualHero::PetLevel,
                       .Coins = double(next->Currency.Value),
                       .PetFragments = double(next->Fragment)});
    return all;
}

// He saves for the best one rather than buy a worse one. False: nothing was bought.
bool UsualHero::BuyBest() {
    auto all = Upgrades();
    // Coins are not tested here. If the best remaining upgrade costs too much, nothing is bought
    // and the coins carry over, whereas lacking materials only rule out their own upgrade.
    std::erase_if(all, [&](auto& one) {
        return one.Fragments > purse.Fragments || one.Copies > purse.Copies || one.Runes > purse.Runes ||
               one.PetFragments > purse.PetFragments;
    });
    // Rates the growth of health times damage per coin. The logarithm makes steps of different
    // size comparable: 10% more for 10 coins gives 0.0095 and beats a doubling for 100 coins,
    // which gives 0.0069.
    auto worth = [&](const Upgrade& upgrade) {
        UsualHero then = *this;
        (then.*upgrade.What)++;
        if (upgrade.What == &UsualHero::Stars)
            then.Level += LevelsPerStar / 2;  // it is bought for the levels behind it
        return std::log(then.Hp() * then.Dmg() / (Hp() * Dmg())) / upgrade.Coins;
    };
    auto best = std::ranges::max_element(all, {}, worth);
    if (best == all.end() || best->Coins > purse.Coins) return false;
    Buy(*best);
    return true;
}

// Buys on a copy, one step of each kind per pass, until no kind has a next step. The result holds
// only coins and runes, since Buy records no other spending, and leaves out pet levels while there
// is no pet.
Purse UsualHero::ForSale() const {
    UsualHero then = *this;
    then.spent = {};
    for (auto all = then.Upgrades(); !all.empty(); all = then.Upgrades())
        for (auto& upgrade : all) then.Buy(upgrade);
    return then.spent;
}

// Checks no price: BuyBest has done so before, while ForSale lets the purse of its copy become
// negative.
void UsualHero::Buy(const Upgrade& upgrade) {
    spent.Coins += upgrade.Coins;
    spent.Runes += upgrade.Runes;
    purse.Coins -= upgrade.Coins;
    purse.Fragments -= upgrade.Fragments;
    purse.Copies -= upgrade.Copies;
    purse.Runes -= upgrade.Runes;
    purse.PetFragments -= upgrade.PetFragments;
    purse.Done[AchievementType::UseCoin] += upgrade.Coins;
    if (upgrade.What == &UsualHero::GearLevel) purse.Done[AchievementType::UpgradeEquipment] += Slots;
    (this->*upgrade.What)++;
}

double UsualHero::Days() const { return runs / Income::RunsPerDay; }

double UsualHero::DaysOver() const { return std::max(Days() - 1, 0.); }

double UsualHero::OwnHp() const { return Row().Hp * (1 + Level * Row().PerHp); }
double UsualHero::OwnDmg() const { return Row().Dmg * (1 + Level * Row().PerDmg); }

double UsualHero::Hp() const {
    double shares = OfStars(Stars, StarType::Hp) + OfArtifact(ArtifactBuffType::Hp) + OfPet(Stat::PerHp);
    return Total(OwnHp(), Stat::Hp, shares);
}

double UsualHero::Dmg() const {
    double shares = OfStars(Stars, StarType::Dmg) + OfArtifact(ArtifactBuffType::Damage) + OfPet(Stat::PerDmg);
    return Total(OwnDmg(), Stat::Dmg, shares);
}

// Unlike Hp and Dmg, this ignores stars, pet and bonus lines, and artifacts add a share of the
// value at level 0 only.
double UsualHero::Counted() const {
    double hp = OwnHp() + Row().Hp * OfArtifact(ArtifactBuffType::Hp) + OfGear(Stat::Hp);
    double damage = OwnDmg() + Row().Dmg * OfArtifact(ArtifactBuffType::Damage) + OfGear(Stat::Dmg);
    return hp + Tuning().Tournament_PlayerPowerMul * damage;
}

double UsualHero::Taken() const { return 1 - OfArtifact(ArtifactBuffType::ReduceTakeDamage); }

// Rounds down: 4 pieces found give 2.4, so 2 are worn. From 10 on, all slots are filled.
int UsualHero::PiecesWorn() const { return int(std::min(purse.Pieces * Fused, Slots)); }

// The square root keeps the scale linear: enemies with twice the health and twice the damage give
// twice the strain, not four times.
double UsualHero::StrainOf(const ZoneCrowd& crowd) const {
    return std::sqrt(crowd.Hp * crowd.Dmg * Taken() / Hp() / Dmg());
}

// Levels are stored from 0 but count from 1 here, so even an untrained pet adds power.
double UsualHero::Power() const {
    double piece = Constant::CofLevelEquipment * (GearLevel + 1) + Constant::CofRatiryEquipment * Rarity();
    double levels = Level + 1 + (Pet() ? PetLevel + 1 : 0);
    return Row().Power + Constant::CofLevelHero * levels + PiecesWorn() * piece;
}

double UsualHero::Rarity() const { return keepsFirstGear ? std::min(RarityFound(), FirstRarity) : RarityFound(); }

// Finds the last entry of PiecesFor that the pieces per slot reach, and interpolates towards the
// next. If entries 1 and 2 were 3 and 9, 6 pieces per slot would give 1.5. The table must ascend
// and start at 1 or less, or next[-1] would lie before it.
double UsualHero::RarityFound() const {
    double each = std::max(purse.Pieces * Fused / Slots, 1.);
    auto next = std::ranges::upper_bound(PiecesFor, each);
    double rarity = double(next - PiecesFor.begin() - 1);
    if (next == PiecesFor.end()) return rarity;
    return rarity + (each - next[-1]) / (*next - next[-1]);
}

// With 30 rolls, half of the weight on this rarity and 5 artifacts sharing it, the level is 3.
// Rolls above the maximum are not passed on to other artifacts.
double UsualHero::LevelOf(const ArtifactEntity& artifact) const {
    auto& weights = Tuning().ListRateRollArtifact;
    double ofRarity = weights[size_t(artifact.Rarity)] / std::accumulate(weights.begin(), weights.end(), 0.);
    auto alike = double(std::ranges::count(Base::Artifact, artifact.Rarity, &ArtifactEntity::Rarity));
    return std::min(Rolls * ofRarity / alike, double(artifact.MaxLevel));
}

// Calendar days count from 1, so a pet of day 1 is there before the first run.
const PetEntity* UsualHero::Pet() const {
    for (auto& pet : Base::Pet)
        if (pet.Cost && pet.Cost->Type == ReceiveType::Daily && pet.Cost->Day <= Days() + 1) return &pet;
    return nullptr;
}

double UsualHero::OfArtifact(ArtifactBuffType buff) const {
    auto& artifact = Base::GetArtifact(buff);
    double level = LevelOf(artifact);
    // Level 2.25 takes three quarters of the strength at 2 and one quarter of that at 3.
    return std::lerp(artifact.GetStrength(int(level)), artifact.GetStrength(int(level) + 1), level - std::floor(level));
}

double UsualHero::OfPet(Stat stat) const {
    auto* pet = Pet();
    return pet ? PetUtils::GetStatMul(pet->Id, PetLevel, stat) : 0;
}

// The first random piece of each slot stands for all others there. The sum covers every slot and
// is then scaled by the share of slots filled, so 3 pieces count half.
double UsualHero::OfGear(Stat amount) const {
    double gear = 0;
    for (auto slot : GetEnumValues<EquipmentType>())
        if (auto choice = Base::GetEquipmentForSlot(slot, Base::Pieces::Random); !choice.empty())
            if (choice[0]->Main.Type == amount) gear += choice[0]->Main.Value;
    double rarity = Rarity();
    double low = RowOf(std::floor(rarity)).Bonus, high = RowOf(std::ceil(rarity)).Bonus;
    gear *= 1 + std::lerp(low, high, rarity - std::floor(rarity));
    return gear * PiecesWorn() / Slots * (1 + GearLevel * Constant::CofLevelStat);
}

double UsualHero::Total(double own, Stat amount, double shares) const {
    return (own + OfGear(amount)) * (1 + BonusLines * Rarity() + shares);
}
