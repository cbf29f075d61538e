#include "app/balance/PlayerResources.h"

void PlayerResources::AddReward(const LootData& reward, double count) {
    if (auto* equipment = reward.AsEquipment())
        EquipmentPieces += count * CommonPiecesPerRarity[size_t(equipment->Rarity)];
    if (auto* fragments = reward.AsFragment()) {
        double& total = !fragments->Random && fragments->Type == EquipmentType::Pet ? PetFragments : EquipmentFragments;
        total += count * double(fragments->Amount);
    }
    if (reward.Type == LootType::Hero && reward.GetIdOrAmount() == 0) HeroCopies += count;
    auto* currency = reward.AsCurrency();
    if (!currency) return;
    double amount = count * double(currency->Value);
    if (currency->Type == CurrencyType::Coin) Coins += amount;
    if (currency->Type == CurrencyType::Diamond) Diamonds += amount;
    if (currency->Type == CurrencyType::Rune) Runes += amount;
    if (currency->Type == CurrencyType::SilverKey) AddChestContents(ChestType::Silver, amount);
    if (currency->Type == CurrencyType::GoldenKey) AddChestContents(ChestType::Royal, amount);
    if (currency->Type == CurrencyType::SuperKey) AddChestContents(ChestType::BannerS, amount);
}

void PlayerResources::AddRewards(const std::vector<LootData>& rewards, double count) {
    for (auto& reward : rewards) AddReward(reward, count);
}

void PlayerResources::AddEquipment(const Weights& rarityWeights, double count) {
    ActionsDone[AchievementType::OwnEquipment] += count;
    for (int rarity = 0; rarity < rarityWeights.size(); rarity++)
        EquipmentPieces += count * rarityWeights[rarity] / rarityWeights.Sum() * CommonPiecesPerRarity[size_t(rarity)];
}

void PlayerResources::AddChestContents(ChestType chestType, double chestCount) {
    if (chestType == ChestType::Silver) ActionsDone[AchievementType::OpenSilverChest] += chestCount;
    if (chestType == ChestType::Royal) ActionsDone[AchievementType::OpenGoldenChest] += chestCount;
    AddEquipment(Base::Chest[chestType].Rarity, chestCount);
}
