#pragma once
#include "content/seasonal/Pizza.h"

// One run of the pizza battle: how hard it is, and what the player has made of it.
struct ZoneBFData {
    LevelBF Level = LevelBF::Easy;  // chosen in the menu
    int Pizza = 0;

    // The row of its difficulty.
    const LevelBFEntity& GetEntity() const { return Base::LevelBattleFood[Level]; }
    // How many pizzas it takes to light that star, counted from 0.
    int GetPizzasForStar(int starIndex) const;
    // How many milestones the pizzas have reached.
    int GetStarCount() const;
    // What those stars bring to whoever holds out to the end; nothing without any.
    std::vector<LootData> GetReward() const;
    // A new run of the same difficulty.
    void Clear() { *this = {Level}; }
};

namespace Live {
inline ZoneBFData ZoneBF;
}
