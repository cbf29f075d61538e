#pragma once
#include "content/Loot.h"
#include "content/arena/Tournament.h"
#include "modes/tournament/duel/Duel.h"

// The effect of a ranked battle on the player's rank and points, and the rewards.
struct ScoreChange {
    RankStarPair PreviousRank;
    int PreviousPoints = 0;
    int PointChange = 0;  // negative if the player has lost points
    std::vector<LootData> Rewards;

    // Grants the points and the rewards of a battle. Both are saved together.
    static ScoreChange Apply(DuelResult result);
};
