#include "app/balance/TypicalHero.h"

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
constexpr double Fused = 0.6;      // share of the found pieces that can be fused; the others have no match yet
constexpr double FirstRarity = 2;  // rarity limit of equipment from the first days: Rare
constexpr int LastZone = Constant::MaxZone - 1;
// Bonus of the additional equipment stats to health and damage, for each level of rarity.
constexpr double BonusLines = 0.06;

// Returns the average number of runs that a player needs to win the zone. Later zones need more.
double RunsOf(int zone) { return 1 + zone / 40.; }

const HeroEntity& Row() { return Base::Hero[0]; }
const RarityEntity& RowOf(double rarity) { return Base::Rarity[RarityEquipment(int(rarity))]; }

// Returns the sum of all artifacts' highest levels. Each roll raises one artifact by one level.
int LevelsToRoll() {
    int levels = 0;
    for (auto& artifact : Base::Artifact) levels += artifact.MaxLevel;
    return levels;
}

double OfStars(int stars, StarType type) {
    double sum = 0;
    for (size_t i = 0; i < size_t(stars); i++)
        if (Row().Stars[i].Type == type) sum += Row().Stars[i].Value;
    return sum;
}
}  // namespace

TypicalHero::TypicalHero() : purse{.Coins = Constant::InitCoin, .Copies = 1} {}

TypicalHero TypicalHero::CreateForZone(int zone) {
    TypicalHero hero;
    for (int won = 0; won < zone; won++) hero.WinZone(won);
    return hero;
}

TypicalHero TypicalHero::CreateAfterLastZone(double days) {
    TypicalHero hero = CreateForZone(Constant::MaxZone);
    for (double end = hero.GetDays() + days; hero.GetDays() < end;) hero.PlayZone(LastZone, RunsOf(LastZone));
    return hero;
}

TypicalHero TypicalHero::CreateWithFirstGear() {
    TypicalHero hero;
    hero.keepsFirstGear = true;
    return hero;
}

void TypicalHero::WinZone(int zone) {
    Income::AddFirstWin(purse, zone);
    PlayZone(zone, RunsOf(zone));
}

void TypicalHero::PlayZone(int zone, double runCount, double rewardFraction) {
    double firstDay = GetCompletedDays();
    runs += runCount;
    Income::AddRuns(purse, Base::Zone[zone], runCount * rewardFraction);
    double today = GetCompletedDays();
    Income::AddDays(purse, zone, today - firstDay);
    SideIncome::AddDays(purse, zone, today - firstDay);
    Income::AddFirstDays(purse, firstDay, today);
    Income::AddAchievements(purse, claimedActions);
    purse.ActionsDone[AchievementType::UseDiamond] += purse.Diamonds;
    spent.Diamonds += purse.Diamonds;
    purse.OpenChests(ChestType::Royal, std::exchange(purse.Diamonds, 0) / Base::Chest[ChestType::Royal].Cost);
    while (BuyBestUpgrade()) {}
}

// Returns the next possible upgrades: a hero level or the star that it requires, one level for all six pieces of
// equipment, an artifact roll, and a pet level.
std::vector<TypicalHero::Upgrade> TypicalHero::GetUpgrades() const {
    std::vector<Upgrade> all;
    bool needsStar = Level == (Stars + 1) * LevelsPerStar && Stars < Base::UpgradeHero.size();
    if (needsStar) {
        auto& star = Base::UpgradeHero[Stars];
        all.push_back(
            {.Level = &TypicalHero::Stars, .Coins = double(star.Currency.Value), .Copies = double(star.Fragment)});
    } else if (Level < Base::HeroUpgradeCurrency.size()) {
        all.push_back({.Level = &TypicalHero::Level, .Coins = double(Base::HeroUpgradeCurrency[Level].Value)});
    }
    auto& gear = RowOf(GetAverageRarity());
    if (auto next = size_t(GearLevel); next < gear.Upgrade.size())
        all.push_back({&TypicalHero::GearLevel, Slots * gear.Upgrade[next], Slots * gear.Fragment[next]});
    const GameConfig& t = Tuning();
    auto priceOf = [this](auto& steps) { return steps[std::min(size_t(Rolls), steps.size() - 1)]; };
    if (Rolls < LevelsToRoll())
        all.push_back({.Level = &TypicalHero::Rolls,
                       .Coins = double(priceOf(t.CostCoinArtifact).Value),
                       .Runes = double(priceOf(t.CostRuneArtifact))});
    if (auto* next = FindPet() ? Base::UpgradePet.Find(PetLevel + 1) : nullptr)
        all.push_back({.Level = &TypicalHero::PetLevel,
                       .Coins = double(next->Currency.Value),
                       .PetFragments = double(next->Fragment)});
    return all;
}

// Buys the upgrade with the best value for its coins. Returns false if the coins are not sufficient; then the hero
// saves for it instead of buying a worse one.
bool TypicalHero::BuyBestUpgrade() {
    auto all = GetUpgrades();
    std::erase_if(all, [&](auto& one) {
        return one.Fragments > purse.Fragments || one.Copies > purse.Copies || one.Runes > purse.Runes ||
               one.PetFragments > purse.PetFragments;
    });
    auto worth = [&](const Upgrade& upgrade) {
        TypicalHero then = *this;
        (then.*upgrade.Level)++;
        if (upgrade.Level == &TypicalHero::Stars)
            then.Level += LevelsPerStar / 2;  // a star is valuable because it unlocks further levels
        return std::log(then.GetHp() * then.GetDamage() / (GetHp() * GetDamage())) / upgrade.Coins;
    };
    auto best = std::ranges::max_element(all, {}, worth);
    if (best == all.end() || best->Coins > purse.Coins) return false;
    BuyUpgrade(*best);
    return true;
}

Purse TypicalHero::GetRemainingUpgradeCosts() const {
    TypicalHero then = *this;
    then.spent = {};
    for (auto all = then.GetUpgrades(); !all.empty(); all = then.GetUpgrades())
        for (auto& upgrade : all) then.BuyUpgrade(upgrade);
    return then.spent;
}

void TypicalHero::BuyUpgrade(const Upgrade& upgrade) {
    spent.Coins += upgrade.Coins;
    spent.Runes += upgrade.Runes;
    purse.Coins -= upgrade.Coins;
    purse.Fragments -= upgrade.Fragments;
    purse.Copies -= upgrade.Copies;
    purse.Runes -= upgrade.Runes;
    purse.PetFragments -= upgrade.PetFragments;
    purse.ActionsDone[AchievementType::UseCoin] += upgrade.Coins;
    if (upgrade.Level == &TypicalHero::GearLevel) purse.ActionsDone[AchievementType::UpgradeEquipment] += Slots;
    (this->*upgrade.Level)++;
}

double TypicalHero::GetDays() const { return runs / Income::RunsPerDay; }

double TypicalHero::GetCompletedDays() const { return std::max(GetDays() - 1, 0.); }

double TypicalHero::GetBaseHp() const { return Row().Hp * (1 + Level * Row().PerHp); }
double TypicalHero::GetBaseDamage() const { return Row().Dmg * (1 + Level * Row().PerDmg); }

double TypicalHero::GetHp() const {
    double shares = OfStars(Stars, StarType::Hp) + GetArtifactBonus(ArtifactBuffType::Hp) + GetPetBonus(Stat::PerHp);
    return GetTotal(GetBaseHp(), Stat::Hp, shares);
}

double TypicalHero::GetDamage() const {
    double shares =
        OfStars(Stars, StarType::Dmg) + GetArtifactBonus(ArtifactBuffType::Damage) + GetPetBonus(Stat::PerDmg);
    return GetTotal(GetBaseDamage(), Stat::Dmg, shares);
}

double TypicalHero::GetTournamentPower() const {
    double hp = GetBaseHp() + Row().Hp * GetArtifactBonus(ArtifactBuffType::Hp) + GetEquipmentBonus(Stat::Hp);
    double damage =
        GetBaseDamage() + Row().Dmg * GetArtifactBonus(ArtifactBuffType::Damage) + GetEquipmentBonus(Stat::Dmg);
    return hp + Tuning().Tournament_PlayerPowerMul * damage;
}

double TypicalHero::GetDamageTakenFactor() const { return 1 - GetArtifactBonus(ArtifactBuffType::ReduceTakeDamage); }

int TypicalHero::GetWornPieceCount() const { return int(std::min(purse.Pieces * Fused, Slots)); }

double TypicalHero::GetDifficulty(const ZoneCrowd& crowd) const {
    return std::sqrt(crowd.Hp * crowd.Dmg * GetDamageTakenFactor() / GetHp() / GetDamage());
}

double TypicalHero::GetPower() const {
    double piece = Constant::CofLevelEquipment * (GearLevel + 1) + Constant::CofRatiryEquipment * GetAverageRarity();
    double levels = Level + 1 + (FindPet() ? PetLevel + 1 : 0);
    return Row().Power + Constant::CofLevelHero * levels + GetWornPieceCount() * piece;
}

double TypicalHero::GetAverageRarity() const {
    return keepsFirstGear ? std::min(GetAverageFoundRarity(), FirstRarity) : GetAverageFoundRarity();
}

double TypicalHero::GetAverageFoundRarity() const {
    double each = std::max(purse.Pieces * Fused / Slots, 1.);
    auto next = std::ranges::upper_bound(CommonPiecesPerRarity, each);
    double rarity = double(next - CommonPiecesPerRarity.begin() - 1);
    if (next == CommonPiecesPerRarity.end()) return rarity;
    return rarity + (each - next[-1]) / (*next - next[-1]);
}

double TypicalHero::GetArtifactLevel(const ArtifactEntity& artifact) const {
    auto& weights = Tuning().ListRateRollArtifact;
    double ofRarity = weights[size_t(artifact.Rarity)] / std::accumulate(weights.begin(), weights.end(), 0.);
    auto alike = double(std::ranges::count(Base::Artifact, artifact.Rarity, &ArtifactEntity::Rarity));
    return std::min(Rolls * ofRarity / alike, double(artifact.MaxLevel));
}

const PetEntity* TypicalHero::FindPet() const {
    for (auto& pet : Base::Pet)
        if (pet.Cost && pet.Cost->Type == ReceiveType::Daily && pet.Cost->Day <= GetDays() + 1) return &pet;
    return nullptr;
}

double TypicalHero::GetArtifactBonus(ArtifactBuffType buff) const {
    auto& artifact = Base::GetArtifact(buff);
    double level = GetArtifactLevel(artifact);
    return std::lerp(artifact.GetStrength(int(level)), artifact.GetStrength(int(level) + 1), level - std::floor(level));
}

double TypicalHero::GetPetBonus(Stat stat) const {
    auto* pet = FindPet();
    return pet ? PetUtils::GetStatMul(pet->Id, PetLevel, stat) : 0;
}

double TypicalHero::GetEquipmentBonus(Stat stat) const {
    double gear = 0;
    for (auto slot : GetEnumValues<EquipmentType>())
        if (auto choice = Base::GetEquipmentForSlot(slot, Base::Pieces::Random); !choice.empty())
            if (choice[0]->Main.Type == stat) gear += choice[0]->Main.Value;
    double rarity = GetAverageRarity();
    double low = RowOf(std::floor(rarity)).Bonus, high = RowOf(std::ceil(rarity)).Bonus;
    gear *= 1 + std::lerp(low, high, rarity - std::floor(rarity));
    return gear * GetWornPieceCount() / Slots * (1 + GearLevel * Constant::CofLevelStat);
}

double TypicalHero::GetTotal(double baseValue, Stat stat, double bonusFactor) const {
    return (baseValue + GetEquipmentBonus(stat)) * (1 + BonusLines * GetAverageRarity() + bonusFactor);
}
