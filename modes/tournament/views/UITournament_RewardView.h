#pragma once
#include "panels/rewards/RewardList.h"

// A row with the rewards for a duel, a new rank or a season.
class UITournament_RewardView : public Component {
public:
    RewardList* rewardRoot = nullptr;
    FIELDS(rewardRoot)

    // Grants the rewards and returns them, with equal rewards merged.
    static std::vector<LootData> GrantAndMergeRewards(const std::vector<LootData>& rewards);
    // Shows rewards that have already been granted. Hides the row if there are none.
    void ShowRewards(const std::vector<LootData>& rewards);
    // Grants and shows the rewards.
    void SetReward(const std::vector<LootData>& rewards) { ShowRewards(GrantAndMergeRewards(rewards)); }
};
