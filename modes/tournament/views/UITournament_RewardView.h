#pragma once
#include "panels/rewards/RewardList.h"

// The strip in which a duel, a new rank and a season's end pay.
class UITournament_RewardView : public Component {
public:
    RewardList* rewardRoot = nullptr;
    FIELDS(rewardRoot)

    // Gives them to the player, and returns what he has got: equal ones as one.
    static std::vector<LootData> Grant(const std::vector<LootData>& rewards);
    // Lets what was given spring up. Without any the strip is not seen.
    void Show(const std::vector<LootData>& rewards);
    // Both at once.
    void SetReward(const std::vector<LootData>& rewards) { Show(Grant(rewards)); }
};
