#pragma once
#include <optional>
#include <vector>

#include "content/arena/Tournament.h"

// A movement of the progress bar in the rank view.
struct BarMovement {
    static constexpr float Empty = 0, Full = 1;

    RankStarPair Rank;                    // the player's rank before the movement
    float Start = Empty, End = Full;      // fill levels of the bar
    bool HasWonStar = false;              // whether to celebrate the full bar
    std::optional<RankStarPair> NewRank;  // appears after the movement
};

struct RankAndPoints {
    RankStarPair Rank;
    int Points = 0;
};

// Returns how the bar moves after a duel, from the previous to the current progress.
std::vector<BarMovement> GetBarMovements(const RankAndPoints& previous, const RankAndPoints& current);

// Returns the fill level of the bar: the progress from the current star to the next one. The bar is empty without a
// rank, and full if there is no further star.
float GetBarLevel(const RankAndPoints& standing);

// Whether players can reach no higher rank. They can still earn stars.
bool IsLastRank(int rank);
