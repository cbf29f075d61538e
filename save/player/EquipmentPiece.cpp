// The power and the upgrades of a piece of gear. EquipmentStats.cpp contains its stats, and FusionMaterials.cpp the
// materials for its fusion.
#include <cmath>

#include "content/progression/Rarity.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"

// The result is stored, so this must run again after a change of level or rarity. Level + 1 lets a
// piece at level 0 count for something, and a piece without a table row gets power 0.
void EquipmentSave::UpdatePower() {
    const EquipmentEntity* tableRow = FindTableRow();
    const float itemFactor = tableRow ? tableRow->Coefficient : 0;
    const float powerOfLevel = Constant::CofLevelEquipment * float(Level + 1);
    const float powerOfRarity = Constant::CofRatiryEquipment * float(int(Rarity));
    Power = int(std::nearbyint(itemFactor * (powerOfLevel + powerOfRarity)));
}

int EquipmentSave::MaxLevel() const {
    const RarityEntity* rarityRow = Base::Rarity.Find(Rarity);
    // Each entry is the price of one step, so 30 entries allow the levels 0 to 30.
    return rarityRow ? int(rarityRow->Upgrade.size()) : 0;
}

EquipmentSave::Price EquipmentSave::GetUpgradePrice() const { return GetUpgradePriceAt(Level); }

EquipmentSave::Price EquipmentSave::GetUpgradePriceAt(int level) const {
    // Keeps the index inside the price list. The empty price here means that no upgrade exists,
    // not that it is free.
    if (level >= MaxLevel()) return {};
    const RarityEntity& rarityRow = Base::Rarity[Rarity];
    return {.Coins = uint64_t(rarityRow.Upgrade[level]), .Fragments = rarityRow.Fragment[level]};
}

EquipmentSave::Price EquipmentSave::GetTotalUpgradeCost() const {
    Price totalPrice;
    // A piece at level 3 has paid the prices at indices 0, 1 and 2.
    for (int level = 0; level < Level; level++) {
        const Price levelPrice = GetUpgradePriceAt(level);
        totalPrice.Coins += levelPrice.Coins;
        totalPrice.Fragments += levelPrice.Fragments;
    }
    return totalPrice;
}

bool EquipmentSave::CanUpgrade() const {
    const Price price = GetUpgradePrice();
    // The level check is needed because the price at the maximum level is zero, which every player
    // could pay.
    return Level < MaxLevel() && Save::User.HasCurrency(CurrencyType::Coin, price.Coins) &&
           GetValueOrDefault(Save::User.Fragment, Type()) >= price.Fragments;
}

void EquipmentSave::Upgrade() {
    Level++;
    UpdatePower();
}
