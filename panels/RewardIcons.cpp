#include "panels/RewardIcons.h"

#include "engine/Pool.h"

void RewardIcons::Set(const std::vector<LootData>& rewards) {
    for (UIRewardItem* icon : icons) Pool::GiveBack(icon->Owner());
    icons.clear();
    for (const LootData& reward : rewards)
        if (auto* icon = UIRewardItem::Spawn(reward, Owner())) icons.push_back(icon);
}

COMPONENT(RewardIcons)
