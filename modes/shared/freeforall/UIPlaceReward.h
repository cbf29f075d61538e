#pragma once
#include "engine/screen/Image.h"
#include "modes/shared/UIBattleReward.h"

// Shows the player's final rank and its reward.
class UIPlaceReward : public UIBattleReward {
public:
    Image* iconRank = nullptr;
    Text *txtRank = nullptr, *txtDes = nullptr;
    Object *effRank1 = nullptr, *effRank2 = nullptr;  // effects for the first and the second rank
    Object *winner = nullptr, *loser = nullptr;       // the player's hero after a good or a bad result
    FIELDS_AFTER(UIBattleReward, iconRank, txtRank, txtDes, effRank1, effRank2, winner, loser)

    // Opens the panel. `rank` counts from 0. Watching an ad multiplies the rewards by `adMultiplier`.
    void ShowRankReward(int rank, std::vector<LootData> rewards, int adMultiplier);

private:
    void ShowFrameAndDescription(int place);
};
