#pragma once
#include <array>
#include <map>

#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "content/quests/Achievement.h"

// How many common pieces fuse into one of each rarity.
constexpr std::array<double, 11> CommonPiecesPerRarity = {1, 3, 9, 27, 54, 108, 216, 432, 648, 864, 1296};

// How often he has done what each achievement counts.
using ActionCounts = std::map<AchievementType, double>;

// What makes a hero stronger, as averages: half a chance of a piece is half a piece.
struct Purse {
    double Coins = 0;
    double Diamonds = 0;
    double Runes = 0;
    double Fragments = 0;  // for all slots of gear together
    double PetFragments = 0;
    double Pieces = 0;         // of gear, as common ones
    double Copies = 0;         // of the first hero
    ActionCounts ActionsDone;  // since the first day

    // Takes a reward so many times. A key opens its chest at once; what does nothing for him is left.
    void Add(const LootData& reward, double count = 1);
    void Add(const std::vector<LootData>& rewards, double count = 1);
    // Takes so many pieces of gear, whose rarities come by these weights.
    void AddEquipment(const Weights& rarities, double count);
    void OpenChests(ChestType chest, double count);
};
