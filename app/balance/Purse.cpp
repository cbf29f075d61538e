#include "app/balance/Purse.h"

void Purse::Take(const LootData& reward, double times) {
    if (auto* piece = reward.Equipment()) Pieces += times * PiecesFor[size_t(piece->Rarity)];
    if (auto* parts = reward.Fragment()) {
        double& heap = !parts->Random && parts->Type == EquipmentType::Pet ? PetFragments : Fragments;
        heap += times * double(parts->Amount);
    }
    if (reward.Type == LootType::Hero && reward.Number() == 0) Copies += times;
    auto* money = reward.Currency();
    if (!money) return;
    double amount = times * double(money->Value);
    if (money->Type == CurrencyType::Coin) Coins += amount;
    if (money->Type == CurrencyType::Diamond) Diamonds += amount;
    if (money->Type == CurrencyType::Rune) Runes += amount;
    if (money->Type == CurrencyType::SilverKey) Open(ChestType::Silver, amount);
    if (money->Type == CurrencyType::GoldenKey) Open(ChestType::Royal, amount);
    if (money->Type == CurrencyType::SuperKey) Open(ChestType::BannerS, amount);
}

void Purse::Take(const std::vector<LootData>& rewards, double times) {
    for (auto& reward : rewards) Take(reward, times);
}

void Purse::TakeGear(const Weights& rarities, double count) {
    Done[AchievementType::OwnEquipment] += count;
    for (int rarity = 0; rarity < rarities.size(); rarity++)
        Pieces += count * rarities[rarity] / rarities.Sum() * PiecesFor[size_t(rarity)];
}

void Purse::Open(ChestType chest, double times) {
    if (chest == ChestType::Silver) Done[AchievementType::OpenSilverChest] += times;
    if (chest == ChestType::Royal) Done[AchievementType::OpenGoldenChest] += times;
    TakeGear(Base::Chest[chest].Rarity, times);
}
