// A single piece of gear: its power, its upgrades, and the materials for its fusion. EquipmentStats.cpp contains its
// stats.
#include <cmath>

#include "content/progression/Rarity.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"

using enum RarityEquipment;

void EquipmentSave::UpdatePower() {
    const EquipmentEntity* tableRow = FindTableRow();
    const float itemFactor = tableRow ? tableRow->Coefficient : 0;
    const float powerOfLevel = Constant::CofLevelEquipment * float(Level + 1);
    const float powerOfRarity = Constant::CofRatiryEquipment * float(int(Rarity));
    Power = int(std::nearbyint(itemFactor * (powerOfLevel + powerOfRarity)));
}

// Upgrades.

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

// Fusion. The blacksmith fuses a piece with one or two materials into a piece of the next rarity.

bool EquipmentSave::NeedsTwoMaterials() const {
    return Rarity == Common || Rarity == Uncommon || Rarity == Rare || Rarity == Ancient3;
}

bool EquipmentSave::NeedsIdenticalMaterials() const { return NeedsTwoMaterials() || Rarity == Epic2; }

RarityEquipment EquipmentSave::GetRequiredMaterialRarity() const {
    const bool isRarerThanAncient = Rarity > Ancient;  // the enumerators are in rising order
    return isRarerThanAncient ? Ancient : Rarity;
}

bool EquipmentSave::IsMaterialFor(const EquipmentSave& target) const {
    if (!FindTableRow() || !target.FindTableRow()) return false;
    const bool hasHighestRarity = target.Rarity == Legendary;
    if (hasHighestRarity || Rarity != target.GetRequiredMaterialRarity()) return false;
    return target.NeedsIdenticalMaterials() ? Index == target.Index : Type() == target.Type();
}
