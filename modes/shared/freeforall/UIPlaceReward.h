#pragma once
#include "engine/screen/Image.h"
#include "modes/shared/UIBattleReward.h"

// The player's place, and what it has brought him.
class UIPlaceReward : public UIBattleReward {
public:
    Image* iconRank = nullptr;
    Text *txtRank = nullptr, *txtDes = nullptr;
    Object *effRank1 = nullptr, *effRank2 = nullptr;  // for the first and the second place
    FIELDS_AFTER(UIBattleReward, iconRank, txtRank, txtDes, effRank1, effRank2)

    // The place counts from 0. With the ad he has the rewards so many times in all.
    void ShowRank(int rank, std::vector<LootData> rewards, int adFactor);
};
