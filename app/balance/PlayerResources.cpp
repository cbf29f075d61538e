/*
 * Converts loot of different kinds into a few expected totals, scaling each amount by a factor
 * that may be a fraction. Keys take the longest path: AddReward passes the currency to
 * AddCurrency, which opens the matching chest through AddChestContents, which hands the chest's
 * rarity weights to AddEquipment. The equipment ends up in EquipmentPieces as common pieces, while
 * ActionsDone records gained pieces and opened silver and royal chests for the achievements.
 */
#include "app/balance/PlayerResources.h"

namespace {
// Returns the chest that players open with this key, or ChestType::None if the currency is not a key.
ChestType GetChestOfKey(CurrencyType currency) {
    if (currency == CurrencyType::SilverKey) return ChestType::Silver;
    if (currency == CurrencyType::GoldenKey) return ChestType::Royal;
    if (currency == CurrencyType::SuperKey) return ChestType::BannerS;
    return ChestType::None;
}
}  // namespace

void PlayerResources::AddReward(const LootData& reward, double factor) {
    const bool isFirstHero = reward.Type == LootType::Hero && reward.GetIdOrAmount() == 0;
    if (isFirstHero) HeroCopies += factor;
    if (const EquipmentData* piece = reward.AsEquipment())
        EquipmentPieces += factor * CommonPiecesForRarity[size_t(piece->Rarity)];
    if (const FragmentData* fragments = reward.AsFragment()) AddFragments(*fragments, factor);
    if (const CurrencyData* currency = reward.AsCurrency())
        AddCurrency(currency->Type, factor * double(currency->Value));
}

void PlayerResources::AddFragments(const FragmentData& fragments, double factor) {
    const double amount = factor * double(fragments.Amount);
    // Random fragments count as equipment fragments, whatever their Type says.
    const bool isForPet = !fragments.Random && fragments.Type == EquipmentType::Pet;
    if (isForPet) PetFragments += amount;
    else EquipmentFragments += amount;
}

void PlayerResources::AddCurrency(CurrencyType currency, double amount) {
    if (currency == CurrencyType::Coin) Coins += amount;
    if (currency == CurrencyType::Diamond) Diamonds += amount;
    if (currency == CurrencyType::Rune) Runes += amount;
    const ChestType openedChest = GetChestOfKey(currency);
    if (openedChest != ChestType::None) AddChestContents(openedChest, amount);
}

void PlayerResources::AddRewards(const std::vector<LootData>& rewards, double factor) {
    for (const LootData& reward : rewards) AddReward(reward, factor);
}

void PlayerResources::AddEquipment(const Weights& rarityWeights, double expectedCount) {
    ActionsDone[AchievementType::OwnEquipment] += expectedCount;
    // The weights are divided by their sum, so they need not add up to 1. With weights 3 and 1, 2
    // expected pieces become 1.5 of rarity 0 and 0.5 of rarity 1, worth 1.5 * 1 + 0.5 * 3 = 3
    // common pieces.
    for (int rarity = 0; rarity < rarityWeights.size(); rarity++) {
        const double pieceCount = expectedCount * rarityWeights[rarity] / rarityWeights.Sum();
        EquipmentPieces += pieceCount * CommonPiecesForRarity[size_t(rarity)];
    }
}

void PlayerResources::AddChestContents(ChestType chestType, double expectedChestCount) {
    // A BannerS chest advances neither of these counters, but its equipment is still added below.
    if (chestType == ChestType::Silver) ActionsDone[AchievementType::OpenSilverChest] += expectedChestCount;
    if (chestType == ChestType::Royal) ActionsDone[AchievementType::OpenGoldenChest] += expectedChestCount;
    AddEquipment(Base::Chest[chestType].Rarity, expectedChestCount);
}
