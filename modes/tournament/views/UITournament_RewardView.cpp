#include "modes/tournament/views/UITournament_RewardView.h"

#include "save/Loot.h"
#include "save/RunLoot.h"

COMPONENT(UITournament_RewardView);

namespace {
// Merges equal rewards. Utils::MergeLootIntoOne() removes heroes and pets, so this function adds them again.
std::vector<LootData> MergeRewards(const std::vector<LootData>& rewards) {
    const std::vector<LootData> mergedRewards = Utils::MergeLootIntoOne(rewards);
    std::vector<LootData> allRewards = mergedRewards;
    for (const LootData& reward : rewards) {
        const bool wasRemovedByMerge = std::ranges::count(mergedRewards, reward.Type, &LootData::Type) == 0;
        if (wasRemovedByMerge) allRewards.push_back(reward);
    }
    return allRewards;
}
}  // namespace

std::vector<LootData> UITournament_RewardView::GrantAndMergeRewards(const std::vector<LootData>& rewards) {
    // Replaces pets that the player already owns by pet food, and heroes that already have all stars by keys.
    const std::vector<LootData> receivedRewards = Utils::ReplaceDuplicatesWithResources(rewards);
    const std::vector<LootData> mergedRewards = MergeRewards(receivedRewards);
    Utils::Loot(mergedRewards);
    return mergedRewards;
}

void UITournament_RewardView::ShowRewards(const std::vector<LootData>& rewards) {
    const bool hasRewards = !rewards.empty();
    Owner().SetActive(hasRewards);
    rewardRoot->FlyCurrenciesToCounters();  // the rewards of the previous duel
    rewardRoot->ClearIcons();
    if (hasRewards) rewardRoot->ShowRewards(rewards);
}
