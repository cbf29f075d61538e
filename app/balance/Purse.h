#pragma once
#include <array>
#include <map>

#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "content/quests/Achievement.h"

// The number of common pieces that have to be fused for one piece of each rarity.
constexpr std::array<double, 11> CommonPiecesPerRarity = {1, 3, 9, 27, 54, 108, 216, 432, 648, 864, 1296};

// How often the player has done what each achievement counts.
using ActionCounts = std::map<AchievementType, double>;

// Everything that makes a hero stronger. The amounts are averages: a 50 % chance of a piece counts as half a piece.
struct Purse {
    double Coins = 0;
    double Diamonds = 0;
    double Runes = 0;
    double Fragments = 0;  // for equipment of any slot
    double PetFragments = 0;
    double Pieces = 0;         // equipment, converted to common pieces
    double Copies = 0;         // copies of the first hero, which are needed for stars
    ActionCounts ActionsDone;  // since the first day

    // Adds a reward `count` times. Keys are converted to the average content of their chest. Rewards that do not make
    // the hero stronger are ignored.
    void Add(const LootData& reward, double count = 1);
    void Add(const std::vector<LootData>& rewards, double count = 1);
    // Adds `count` pieces of equipment whose rarities are distributed by these weights.
    void AddEquipment(const Weights& rarities, double count);
    void OpenChests(ChestType chest, double count);
};
