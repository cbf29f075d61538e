#include "app/balance/Purse.h"

void Purse::Add(const LootData& reward, double count) {
    if (auto* piece = reward.Equipment()) Pieces += count * CommonPiecesPerRarity[size_t(piece->Rarity)];
    if (auto* parts = reward.Fragment()) {
        double& heap = !parts->Random && parts->Type == EquipmentType::Pet ? PetFragments : Fragments;
        heap += count * double(parts->Amount);
    }
    if (reward.Type == LootType::Hero && reward.Number() == 0) Copies += count;
    auto* money = reward.Currency();
    if (!money) return;
    double amount = count * double(money->Value);
    if (money->Type == CurrencyType::Coin) Coins += amount;
    if (money->Type == CurrencyType::Diamond) Diamonds += amount;
    if (money->Type == CurrencyType::Rune) Runes += amount;
    if (money->Type == CurrencyType::SilverKey) OpenChests(ChestType::Silver, amount);
    if (money->Type == CurrencyType::GoldenKey) OpenChests(ChestType::Royal, amount);
    if (money->Type == CurrencyType::SuperKey) OpenChests(ChestType::BannerS, amount);
}

void Purse::Add(const std::vector<LootData>& rewards, double count) {
    for (auto& reward : rewards) Add(reward, count);
}

void Purse::AddEquipment(const Weights& rarities, double count) {
    ActionsDone[AchievementType::OwnEquipment] += count;
    for (int rarity = 0; rarity < rarities.size(); rarity++)
        Pieces += count * rarities[rarity] / rarities.Sum() * CommonPiecesPerRarity[size_t(rarity)];
}

void Purse::OpenChests(ChestType chest, double count) {
    if (chest == ChestType::Silver) ActionsDone[AchievementType::OpenSilverChest] += count;
    if (chest == ChestType::Royal) ActionsDone[AchievementType::OpenGoldenChest] += count;
    AddEquipment(Base::Chest[chest].Rarity, count);
}
