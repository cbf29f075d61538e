#include "app/balance/PlayerResources.h"

void PlayerResources::AddReward(const LootData& reward, double count) {
    const bool isFirstHero = reward.Type == LootType::Hero && reward.GetIdOrAmount() == 0;
    if (isFirstHero) HeroCopies += count;
    if (const EquipmentData* piece = reward.AsEquipment())
        EquipmentPieces += count * CommonPiecesPerRarity[size_t(piece->Rarity)];
    if (const FragmentData* fragments = reward.AsFragment()) AddFragments(*fragments, count);
    if (const CurrencyData* currency = reward.AsCurrency())
        AddCurrency(currency->Type, count * double(currency->Value));
}

void PlayerResources::AddFragments(const FragmentData& fragments, double count) {
    const double amount = count * double(fragments.Amount);
    const bool isForPet = !fragments.Random && fragments.Type == EquipmentType::Pet;
    if (isForPet) PetFragments += amount;
    else EquipmentFragments += amount;
}

void PlayerResources::AddCurrency(CurrencyType currency, double amount) {
    switch (currency) {
        case CurrencyType::Coin:
            Coins += amount;
            break;
        case CurrencyType::Diamond:
            Diamonds += amount;
            break;
        case CurrencyType::Rune:
            Runes += amount;
            break;
        case CurrencyType::SilverKey:
            AddChestContents(ChestType::Silver, amount);
            break;
        case CurrencyType::GoldenKey:
            AddChestContents(ChestType::Royal, amount);
            break;
        case CurrencyType::SuperKey:
            AddChestContents(ChestType::BannerS, amount);
            break;
        default:
            break;  // other currencies do not make the hero stronger
    }
}

void PlayerResources::AddRewards(const std::vector<LootData>& rewards, double count) {
    for (const LootData& reward : rewards) AddReward(reward, count);
}

void PlayerResources::AddEquipment(const Weights& rarityWeights, double count) {
    ActionsDone[AchievementType::OwnEquipment] += count;
    for (int rarity = 0; rarity < rarityWeights.size(); rarity++) {
        const double pieceCount = count * rarityWeights[rarity] / rarityWeights.Sum();
        EquipmentPieces += pieceCount * CommonPiecesPerRarity[size_t(rarity)];
    }
}

void PlayerResources::AddChestContents(ChestType chestType, double chestCount) {
    if (chestType == ChestType::Silver) ActionsDone[AchievementType::OpenSilverChest] += chestCount;
    if (chestType == ChestType::Royal) ActionsDone[AchievementType::OpenGoldenChest] += chestCount;
    AddEquipment(Base::Chest[chestType].Rarity, chestCount);
}
