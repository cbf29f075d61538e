#include "modes/tournament/views/UITournament_RewardView.h"

#include "save/Loot.h"
#include "save/RunLoot.h"

COMPONENT(UITournament_RewardView)

namespace {
// Merges equal rewards. Utils::MergeLootIntoOne() removes rewards that battles cannot grant, such as heroes and pets,
// so this function adds them again.
std::vector<LootData> MergeRewards(const std::vector<LootData>& rewards) {
    std::vector<LootData> received = Utils::ConvertDuplicateRewards(rewards);
    std::vector<LootData> merged = Utils::MergeLootIntoOne(received);
    std::vector<LootData> others;
    for (const LootData& reward : received)
        if (std::ranges::find(merged, reward.Type, &LootData::Type) == merged.end()) others.push_back(reward);
    merged.insert(merged.end(), others.begin(), others.end());
    return merged;
}
}  // namespace

std::vector<LootData> UITournament_RewardView::GrantRewards(const std::vector<LootData>& rewards) {
    std::vector<LootData> merged = MergeRewards(rewards);
    Utils::Loot(merged, "");
    return merged;
}

void UITournament_RewardView::ShowRewards(const std::vector<LootData>& rewards) {
    Owner().SetActive(!rewards.empty());
    rewardRoot->Clear();
    if (!rewards.empty()) rewardRoot->ShowRewards(rewards);
}
