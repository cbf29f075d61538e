#pragma once
#include "panels/rewards/RewardList.h"

// The strip in which a duel, a new rank and a season's end pay.
class UITournament_RewardView : public Component {
public:
    RewardList* rewardRoot = nullptr;
    FIELDS(rewardRoot)

    // Gives them to the player at once, equal ones as one, and lets them spring up. Without any the strip is not seen.
    void SetReward(const std::vector<LootData>& rewards);
};
