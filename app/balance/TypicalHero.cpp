#include "app/balance/TypicalHero.h"

#include <cmath>
#include <numeric>

#include "app/balance/Income.h"
#include "app/balance/SideIncome.h"
#include "app/balance/ZoneEnemyStats.h"
#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "save/player/Strength.h"

namespace {
constexpr double SlotCount = 6;
constexpr double FusedShare =
    0.6;  // share of the equipment that can be fused; the remaining pieces lack a matching one
constexpr double MaxFirstRarity = 2;  // highest rarity of the equipment from the first days (Rare)
constexpr int LastZone = Constant::MaxZone - 1;
// Increase of health and damage by the additional stats of equipment, for each level of rarity.
constexpr double BonusPerRarity = 0.06;

// Returns the average number of runs that a player needs to win the zone for the first time.
double GetRunsToWin(int zone) { return 1 + zone / 40.; }

const HeroEntity& GetHeroRow() { return Base::Hero[0]; }
const RarityEntity& GetRarityRow(double rarity) { return Base::Rarity[RarityEquipment(int(rarity))]; }

// Returns the sum of the maximum levels of all artifacts. Each roll raises one artifact by one level.
int GetTotalArtifactLevels() {
    int levels = 0;
    for (auto& artifact : Base::Artifact) levels += artifact.MaxLevel;
    return levels;
}

double GetStarBonus(int stars, StarType type) {
    double sum = 0;
    for (size_t i = 0; i < size_t(stars); i++)
        if (GetHeroRow().Stars[i].Type == type) sum += GetHeroRow().Stars[i].Value;
    return sum;
}
}  // namespace

TypicalHero::TypicalHero() : purse{.Coins = Constant::InitCoin, .HeroCopies = 1} {}

TypicalHero TypicalHero::CreateForZone(int zone) {
    TypicalHero hero;
    for (int won = 0; won < zone; won++) hero.SimulateZoneUntilWon(won);
    return hero;
}

TypicalHero TypicalHero::CreateAfterCampaign(double daysSinceLastZone) {
    TypicalHero hero = CreateForZone(Constant::MaxZone);
    const double lastDay = hero.GetDaysPlayed() + daysSinceLastZone;
    while (hero.GetDaysPlayed() < lastDay) hero.SimulateZoneRuns(LastZone, GetRunsToWin(LastZone));
    return hero;
}

TypicalHero TypicalHero::CreateWithStarterGear() {
    TypicalHero hero;
    hero.keepsFirstGear = true;
    return hero;
}

void TypicalHero::SimulateZoneUntilWon(int zone) {
    Income::AddFirstWinRewards(purse, zone);
    SimulateZoneRuns(zone, GetRunsToWin(zone));
}

void TypicalHero::SimulateZoneRuns(int zone, double runCount, double rewardFraction) {
    double firstDay = GetCompletedDays();
    runs += runCount;
    Income::AddRunRewards(purse, Base::Zone[zone], runCount * rewardFraction);
    double today = GetCompletedDays();
    Income::AddDailyIncome(purse, zone, today - firstDay);
    SideIncome::AddDailyIncome(purse, zone, today - firstDay);
    Income::AddBeginnerRewards(purse, firstDay, today);
    Income::AddAchievementRewards(purse, claimedActions);
    purse.ActionsDone[AchievementType::UseDiamond] += purse.Diamonds;
    spent.Diamonds += purse.Diamonds;
    const double chestCount = purse.Diamonds / Base::Chest[ChestType::Royal].Cost;
    purse.Diamonds = 0;
    purse.AddChestContents(ChestType::Royal, chestCount);
    while (BuyBestUpgrade()) {}
}

// Returns the next possible upgrades: a hero level or the star that it requires, one level for all six pieces of
// equipment, an artifact roll, and a pet level.
std::vector<TypicalHero::Upgrade> TypicalHero::GetPossibleUpgrades() const {
    std::vector<Upgrade> upgrades;
    bool needsStar = Level == (Stars + 1) * LevelsPerStar && Stars < Base::UpgradeHero.size();
    if (needsStar) {
        auto& star = Base::UpgradeHero[Stars];
        upgrades.push_back(
            {.Level = &TypicalHero::Stars, .Coins = double(star.Currency.Value), .Copies = double(star.Fragment)});
    } else if (Level < Base::HeroUpgradeCurrency.size()) {
        upgrades.push_back({.Level = &TypicalHero::Level, .Coins = double(Base::HeroUpgradeCurrency[Level].Value)});
    }
    auto& gearCosts = GetRarityRow(GetAverageEquipmentRarity());
    auto gearLevel = size_t(GearLevel);
    if (gearLevel < gearCosts.Upgrade.size())
        upgrades.push_back({.Level = &TypicalHero::GearLevel,
                            .Coins = SlotCount * gearCosts.Upgrade[gearLevel],
                            .Fragments = SlotCount * gearCosts.Fragment[gearLevel]});
    const GameConfig& tuning = Tuning();
    auto getRollPrice = [this](auto& prices) { return prices[std::min(size_t(ArtifactRolls), prices.size() - 1)]; };
    if (ArtifactRolls < GetTotalArtifactLevels())
        upgrades.push_back({.Level = &TypicalHero::ArtifactRolls,
                            .Coins = double(getRollPrice(tuning.CostCoinArtifact).Value),
                            .Runes = double(getRollPrice(tuning.CostRuneArtifact))});
    auto* petUpgrade = FindPet() ? Base::UpgradePet.Find(PetLevel + 1) : nullptr;
    if (petUpgrade)
        upgrades.push_back({.Level = &TypicalHero::PetLevel,
                            .Coins = double(petUpgrade->Currency.Value),
                            .PetFragments = double(petUpgrade->Fragment)});
    return upgrades;
}

// Buys the upgrade that adds the most strength per coin. Returns false if there is no such upgrade, or if the hero has
// too few coins for it.
bool TypicalHero::BuyBestUpgrade() {
    auto upgrades = GetPossibleUpgrades();
    std::erase_if(upgrades, [&](auto& upgrade) {
        return upgrade.Fragments > purse.EquipmentFragments || upgrade.Copies > purse.HeroCopies ||
               upgrade.Runes > purse.Runes || upgrade.PetFragments > purse.PetFragments;
    });
    auto getValue = [&](const Upgrade& upgrade) {
        TypicalHero upgraded = *this;
        (upgraded.*upgrade.Level)++;
        // A star raises the maximum level, so it counts like several levels.
        if (upgrade.Level == &TypicalHero::Stars) upgraded.Level += LevelsPerStar / 2;
        return std::log(upgraded.GetHp() * upgraded.GetDamage() / (GetHp() * GetDamage())) / upgrade.Coins;
    };
    auto best = std::ranges::max_element(upgrades, {}, getValue);
    if (best == upgrades.end() || best->Coins > purse.Coins) return false;
    BuyUpgrade(*best);
    return true;
}

PlayerResources TypicalHero::GetRemainingUpgradeCosts() const {
    TypicalHero upgraded = *this;
    upgraded.spent = {};
    std::vector<Upgrade> upgrades = upgraded.GetPossibleUpgrades();
    while (!upgrades.empty()) {
        for (const Upgrade& upgrade : upgrades) upgraded.BuyUpgrade(upgrade);
        upgrades = upgraded.GetPossibleUpgrades();
    }
    return upgraded.spent;
}

void TypicalHero::BuyUpgrade(const Upgrade& upgrade) {
    spent.Coins += upgrade.Coins;
    spent.Runes += upgrade.Runes;
    purse.Coins -= upgrade.Coins;
    purse.EquipmentFragments -= upgrade.Fragments;
    purse.HeroCopies -= upgrade.Copies;
    purse.Runes -= upgrade.Runes;
    purse.PetFragments -= upgrade.PetFragments;
    purse.ActionsDone[AchievementType::UseCoin] += upgrade.Coins;
    if (upgrade.Level == &TypicalHero::GearLevel) purse.ActionsDone[AchievementType::UpgradeEquipment] += SlotCount;
    (this->*upgrade.Level)++;
}

double TypicalHero::GetDaysPlayed() const { return runs / Income::RunsPerDay; }

double TypicalHero::GetCompletedDays() const { return std::max(GetDaysPlayed() - 1, 0.); }

double TypicalHero::GetBaseHp() const { return GetHeroRow().Hp * (1 + Level * GetHeroRow().PerHp); }
double TypicalHero::GetBaseDamage() const { return GetHeroRow().Dmg * (1 + Level * GetHeroRow().PerDmg); }

double TypicalHero::GetHp() const {
    double bonusFactor =
        GetStarBonus(Stars, StarType::Hp) + GetArtifactBonus(ArtifactBuffType::Hp) + GetPetBonus(Stat::PerHp);
    return GetStatWithBonuses(GetBaseHp(), Stat::Hp, bonusFactor);
}

double TypicalHero::GetDamage() const {
    double bonusFactor =
        GetStarBonus(Stars, StarType::Dmg) + GetArtifactBonus(ArtifactBuffType::Damage) + GetPetBonus(Stat::PerDmg);
    return GetStatWithBonuses(GetBaseDamage(), Stat::Dmg, bonusFactor);
}

double TypicalHero::GetTournamentPower() const {
    double hp = GetBaseHp() + GetHeroRow().Hp * GetArtifactBonus(ArtifactBuffType::Hp) + GetEquipmentBonus(Stat::Hp);
    double damage =
        GetBaseDamage() + GetHeroRow().Dmg * GetArtifactBonus(ArtifactBuffType::Damage) + GetEquipmentBonus(Stat::Dmg);
    return hp + Tuning().Tournament_PlayerPowerMul * damage;
}

double TypicalHero::GetDamageTakenFactor() const { return 1 - GetArtifactBonus(ArtifactBuffType::ReduceTakeDamage); }

int TypicalHero::GetEquippedPieceCount() const { return int(std::min(purse.EquipmentPieces * FusedShare, SlotCount)); }

double TypicalHero::GetZoneDifficulty(const ZoneEnemyStats& enemies) const {
    return std::sqrt(enemies.AverageHp * enemies.AverageDamage * GetDamageTakenFactor() / GetHp() / GetDamage());
}

double TypicalHero::GetPower() const {
    double piece =
        Constant::CofLevelEquipment * (GearLevel + 1) + Constant::CofRatiryEquipment * GetAverageEquipmentRarity();
    double levels = Level + 1 + (FindPet() ? PetLevel + 1 : 0);
    return GetHeroRow().Power + Constant::CofLevelHero * levels + GetEquippedPieceCount() * piece;
}

double TypicalHero::GetAverageEquipmentRarity() const {
    return keepsFirstGear ? std::min(GetAverageRarityOfBestPieces(), MaxFirstRarity) : GetAverageRarityOfBestPieces();
}

double TypicalHero::GetAverageRarityOfBestPieces() const {
    double piecesPerSlot = std::max(purse.EquipmentPieces * FusedShare / SlotCount, 1.);
    auto next = std::ranges::upper_bound(CommonPiecesPerRarity, piecesPerSlot);
    double rarity = double(next - CommonPiecesPerRarity.begin() - 1);
    if (next == CommonPiecesPerRarity.end()) return rarity;
    return rarity + (piecesPerSlot - next[-1]) / (*next - next[-1]);
}

double TypicalHero::GetAverageArtifactLevel(const ArtifactEntity& artifact) const {
    auto& weights = Tuning().ListRateRollArtifact;
    double rarityShare = weights[size_t(artifact.Rarity)] / std::accumulate(weights.begin(), weights.end(), 0.);
    auto artifactsOfRarity = double(std::ranges::count(Base::Artifact, artifact.Rarity, &ArtifactEntity::Rarity));
    return std::min(ArtifactRolls * rarityShare / artifactsOfRarity, double(artifact.MaxLevel));
}

const PetEntity* TypicalHero::FindPet() const {
    for (auto& pet : Base::Pet)
        if (pet.Cost && pet.Cost->Type == ReceiveType::Daily && pet.Cost->Day <= GetDaysPlayed() + 1) return &pet;
    return nullptr;
}

double TypicalHero::GetArtifactBonus(ArtifactBuffType buff) const {
    auto& artifact = Base::GetArtifact(buff);
    double level = GetAverageArtifactLevel(artifact);
    return std::lerp(artifact.GetBonus(int(level)), artifact.GetBonus(int(level) + 1), level - std::floor(level));
}

double TypicalHero::GetPetBonus(Stat stat) const {
    auto* pet = FindPet();
    return pet ? PetUtils::GetStatMul(pet->Id, PetLevel, stat) : 0;
}

double TypicalHero::GetEquipmentBonus(Stat stat) const {
    double baseBonus = 0;
    for (auto slot : GetEnumValues<EquipmentType>()) {
        auto pieces = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
        if (!pieces.empty() && pieces[0]->Main.Type == stat) baseBonus += pieces[0]->Main.Value;
    }
    double rarity = GetAverageEquipmentRarity();
    double lowerBonus = GetRarityRow(std::floor(rarity)).Bonus;
    double higherBonus = GetRarityRow(std::ceil(rarity)).Bonus;
    double rarityFactor = 1 + std::lerp(lowerBonus, higherBonus, rarity - std::floor(rarity));
    return baseBonus * rarityFactor * GetEquippedPieceCount() / SlotCount * (1 + GearLevel * Constant::CofLevelStat);
}

double TypicalHero::GetStatWithBonuses(double baseValue, Stat stat, double bonusFactor) const {
    return (baseValue + GetEquipmentBonus(stat)) * (1 + BonusPerRarity * GetAverageEquipmentRarity() + bonusFactor);
}
