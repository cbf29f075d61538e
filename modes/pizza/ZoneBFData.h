#pragma once
#include "content/seasonal/Pizza.h"

// The difficulty and the result of a pizza battle.
struct ZoneBFData {
    LevelBF Level = LevelBF::Easy;  // chosen in the menu
    int Pizza = 0;

    // Returns the configuration of the difficulty.
    const LevelBFEntity& GetDifficultyConfig() const { return Base::LevelBattleFood[Level]; }
    // Returns the number of pizzas that a star requires. `starIndex` counts from 0.
    int GetPizzasRequiredForStar(int starIndex) const;
    // Returns how many stars the player has earned.
    int GetEarnedStarCount() const;
    // Returns the reward for the earned stars, or an empty list if there are no stars.
    std::vector<LootData> GetReward() const;
    // Resets the result and keeps the difficulty.
    void Clear() { *this = {Level}; }
};

namespace Live {
inline ZoneBFData ZoneBF;
}
