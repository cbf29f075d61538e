#pragma once
#include <array>

#include "content/Loot.h"
#include "content/progression/Chest.h"

// How many common pieces fuse into one of each rarity.
constexpr std::array<double, 11> PiecesFor = {1, 3, 9, 27, 54, 108, 216, 432, 648, 864, 1296};

// What makes a hero stronger, as averages: half a chance of a piece is half a piece.
struct Purse {
    double Coins = 0;
    double Diamonds = 0;
    double Fragments = 0;  // for all slots together
    double Pieces = 0;     // of gear, as common ones
    double Copies = 0;     // of the first hero

    // Takes a reward so many times. A key opens its chest at once; what does nothing for hero or gear is left.
    void Take(const LootData& reward, double times = 1);
    void Take(const std::vector<LootData>& rewards, double times = 1);
    // Takes so many pieces of gear, whose rarities come by these weights.
    void TakeGear(const Weights& rarities, double count);
    void Open(ChestType chest, double times);
};
