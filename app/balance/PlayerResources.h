#pragma once
#include <array>
#include <map>

#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "content/quests/Achievement.h"

// For each rarity, the number of common pieces of equipment that must be fused to get one piece of this rarity.
constexpr std::array<double, 11> CommonPiecesForRarity = {1, 3, 9, 27, 54, 108, 216, 432, 648, 864, 1296};

// The number of player actions that count towards each type of achievement.
using ActionCounts = std::map<AchievementType, double>;

// The resources that make a hero stronger, such as coins and equipment. The amounts are expected averages, so they can
// be fractions.
struct PlayerResources {
    double Coins = 0;
    double Diamonds = 0;
    double Runes = 0;
    double EquipmentFragments = 0;  // fragments for upgrading equipment of any slot
    double PetFragments = 0;
    double EquipmentPieces = 0;  // equipment, counted in common pieces
    double HeroCopies = 0;       // copies of the first hero, which are needed for stars
    ActionCounts ActionsDone;    // player actions since the first day

    // Adds a reward `factor` times. A key counts as the average content of its chest. Ignores rewards that do not make
    // the hero stronger.
    void AddReward(const LootData& reward, double factor = 1);
    void AddRewards(const std::vector<LootData>& rewards, double factor = 1);
    // Adds equipment. `expectedCount` is an expected average, so it can be a fraction. `rarityWeights` contains the
    // probability weight of each rarity.
    void AddEquipment(const Weights& rarityWeights, double expectedCount);
    void AddChestContents(ChestType chestType, double expectedChestCount);

private:
    void AddFragments(const FragmentData& fragments, double factor);
    void AddCurrency(CurrencyType currency, double amount);
};
