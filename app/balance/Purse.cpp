/*
 * Sums up loot as average amounts, with equipment converted to common pieces and keys to the
 * average content of their chests. Add sorts a reward into the totals and sends keys to
 * OpenChests, which passes the chest's rarity weights on to AddEquipment.
 */
#include "app/balance/Purse.h"

void Purse::Add(const LootData& reward, double count) {
    if (auto* equipment = reward.Equipment()) Pieces += count * CommonPiecesPerRarity[size_t(equipment->Rarity)];
    if (auto* fragments = reward.Fragment()) {
        // Only fragments that are fixed to the pet type go to the pet total; random ones count for
        // equipment.
        double& total = !fragments->Random && fragments->Type == EquipmentType::Pet ? PetFragments : Fragments;
        total += count * double(fragments->Amount);
    }
    if (reward.Type == LootType::Hero && reward.Number() == 0) Copies += count;
    auto* currency = reward.Currency();
    if (!currency) return;
    double amount = count * double(currency->Value);
    if (currency->Type == CurrencyType::Coin) Coins += amount;
    if (currency->Type == CurrencyType::Diamond) Diamonds += amount;
    if (currency->Type == CurrencyType::Rune) Runes += amount;
    if (currency->Type == CurrencyType::SilverKey) OpenChests(ChestType::Silver, amount);
    if (currency->Type == CurrencyType::GoldenKey) OpenChests(ChestType::Royal, amount);
    if (currency->Type == CurrencyType::SuperKey) OpenChests(ChestType::BannerS, amount);
}

void Purse::Add(const std::vector<LootData>& rewards, double count) {
    for (auto& reward : rewards) Add(reward, count);
}

void Purse::AddEquipment(const Weights& rarities, double count) {
    ActionsDone[AchievementType::OwnEquipment] += count;
    // For example, 4 pieces with the weights 1 and 1 add 4 * 0.5 * 1 + 4 * 0.5 * 3 = 8 common
    // pieces.
    for (int rarity = 0; rarity < rarities.size(); rarity++)
        Pieces += count * rarities[rarity] / rarities.Sum() * CommonPiecesPerRarity[size_t(rarity)];
}

void Purse::OpenChests(ChestType chest, double count) {
    if (chest == ChestType::Silver) ActionsDone[AchievementType::OpenSilverChest] += count;
    if (chest == ChestType::Royal) ActionsDone[AchievementType::OpenGoldenChest] += count;
    AddEquipment(Base::Chest[chest].Rarity, count);
}
