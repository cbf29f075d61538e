#pragma once
#include "panels/UIRewardItem.h"

// Icons of what could be had. They only stand there; what the player is given springs up in a RewardList.
class RewardIcons : public Component {
public:
    // In place of those before.
    void Set(const std::vector<LootData>& rewards);

private:
    std::vector<UIRewardItem*> icons;
};
