// A single piece of gear: fusion, upgrades and stats.
#include <cmath>

#include "content/progression/Rarity.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"

using enum RarityEquipment;

namespace {
// Corrects the position of a stat if the table now contains fewer stats or values.
void ClampToTable(StatSave& bonus, const std::vector<StatEntity>& possibleStats) {
    if (possibleStats.empty()) return;
    bonus.IndexStat = std::clamp(bonus.IndexStat, 0, int(possibleStats.size()) - 1);
    const std::vector<int>& possibleValues = possibleStats.at(bonus.IndexStat).Value;
    bonus.IndexValue = std::min(bonus.IndexValue, int(possibleValues.size()) - 1);
}

// Returns the position of a stat and its value in the table. Returns nullopt if the table does not contain them.
std::optional<StatSave> FindStat(const std::vector<StatEntity>& possibleStats, const StatData& stat) {
    for (int statIndex = 0; statIndex < int(possibleStats.size()); statIndex++) {
        const std::vector<int>& possibleValues = possibleStats[statIndex].Value;
        const auto value = std::ranges::find(possibleValues, int(stat.Value));
        const bool isFound = possibleStats[statIndex].Type == stat.Type && value != possibleValues.end();
        if (isFound) return StatSave{.IndexStat = statIndex, .IndexValue = int(value - possibleValues.begin())};
    }
    return {};
}
}  // namespace

bool EquipmentSave::IsEvolve3() const {
    return Rarity == Common || Rarity == Uncommon || Rarity == Rare || Rarity == Ancient3;
}

bool EquipmentSave::NeedsIdenticalMaterials() const { return IsEvolve3() || Rarity == Epic2; }

RarityEquipment EquipmentSave::GetRequiredMaterialRarity() const { return std::min(Rarity, Ancient); }

// Called for the possible material.
bool EquipmentSave::IsReadyEvolve(const EquipmentSave& equipmentToEvolve) const {
    if (!FindTableRow() || !equipmentToEvolve.FindTableRow()) return false;
    if (equipmentToEvolve.Rarity == Legendary) return false;
    const bool isSuitableItem = !equipmentToEvolve.NeedsIdenticalMaterials() || IsSameIndex(equipmentToEvolve.Index);
    return isSuitableItem && IsSameType(equipmentToEvolve.Type()) &&
           Rarity == equipmentToEvolve.GetRequiredMaterialRarity();
}

int EquipmentSave::MaxLevel() const {
    const RarityEntity* rarityRow = Base::Rarity.Find(Rarity);
    return rarityRow ? int(rarityRow->Upgrade.size()) : 0;
}

EquipmentSave::Price EquipmentSave::GetUpgradePrice() const { return GetUpgradePriceAt(Level); }

EquipmentSave::Price EquipmentSave::GetUpgradePriceAt(int level) const {
    if (level >= MaxLevel()) return {};
    const RarityEntity& rarityRow = Base::Rarity[Rarity];
    return {.Coins = uint64_t(rarityRow.Upgrade[level]), .Fragments = rarityRow.Fragment[level]};
}

EquipmentSave::Price EquipmentSave::GetTotalUpgradeCost() const {
    Price totalPrice;
    for (int level = 0; level < Level; level++) {
        const Price levelPrice = GetUpgradePriceAt(level);
        totalPrice.Coins += levelPrice.Coins;
        totalPrice.Fragments += levelPrice.Fragments;
    }
    return totalPrice;
}

bool EquipmentSave::CanUpgrade() const {
    const Price price = GetUpgradePrice();
    return Level < MaxLevel() && Save::User.HasCurrency(CurrencyType::Coin, price.Coins) &&
           GetValueOrDefault(Save::User.Fragment, Type()) >= price.Fragments;
}

void EquipmentSave::Upgrade() {
    Level++;
    UpdatePower();
}

void EquipmentSave::UpdatePower() {
    const float powerOfLevel = Constant::CofLevelEquipment * float(Level + 1);
    const float powerOfRarity = Constant::CofRatiryEquipment * float(int(Rarity));
    const float itemFactor = FindTableRow() ? FindTableRow()->Coefficient : 0;
    Power = int(std::nearbyint(itemFactor * (powerOfLevel + powerOfRarity)));
}

const StatEntity* EquipmentSave::FindBonusStatRow(int bonusIndex) const {
    const int bonusCount = std::min(int(Bonus.size()), EquipmentEntity::Tiers);
    if (!FindTableRow() || bonusIndex >= bonusCount) return nullptr;
    const std::vector<StatEntity>& possibleStats = FindTableRow()->Bonus(bonusIndex);
    const int statIndex = Bonus[bonusIndex].IndexStat;
    const bool isValidIndex = statIndex >= 0 && statIndex < int(possibleStats.size());
    return isValidIndex ? &possibleStats[statIndex] : nullptr;
}

StatData EquipmentSave::GetMainStat() const {
    if (!FindTableRow()) return {};
    const RarityEntity* rarityRow = Base::Rarity.Find(Rarity);
    StatData mainStat = FindTableRow()->Main;
    mainStat.IncreaseByRatio(rarityRow ? rarityRow->Bonus : 0);
    mainStat.IncreaseByLevel(Level, Constant::CofLevelStat);
    return mainStat;
}

std::optional<StatData> EquipmentSave::GetBonusStat(int bonusIndex) const {
    const StatEntity* stat = FindBonusStatRow(bonusIndex);
    if (!stat) return {};
    const int valueIndex = Bonus[bonusIndex].IndexValue;
    const bool isValidIndex = valueIndex >= 0 && valueIndex < int(stat->Value.size());
    if (!isValidIndex) return {};
    return StatData{stat->Type, float(stat->Value[valueIndex])};
}

void EquipmentSave::SetBonusStat(int bonusIndex, const StatData& stat) {
    const bool hasBonus = FindBonusStatRow(bonusIndex) != nullptr;
    if (!hasBonus) return;
    const std::optional<StatSave> allowedStat = FindStat(FindTableRow()->Bonus(bonusIndex), stat);
    if (allowedStat) Bonus[bonusIndex] = *allowedStat;
}

void EquipmentSave::Fix() {
    Level = std::min(Level, MaxLevel());
    const EquipmentEntity* tableRow = FindTableRow();
    if (!tableRow) return;
    const int bonusCount = std::min(int(Bonus.size()), EquipmentEntity::Tiers);
    for (int i = 0; i < bonusCount; i++) ClampToTable(Bonus[i], tableRow->Bonus(i));
}
