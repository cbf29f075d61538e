#include "modes/tournament/views/UITournament_RewardView.h"

#include "save/Loot.h"
#include "save/RunLoot.h"

COMPONENT(UITournament_RewardView)

namespace {
// Merges equal rewards. Utils::MergeLootIntoOne() drops everything that battles do not grant, such as heroes and pets,
// so this function adds them again.
std::vector<LootData> Merged(const std::vector<LootData>& rewards) {
    std::vector<LootData> brought = Utils::ReplaceIfOwned(rewards);
    std::vector<LootData> merged = Utils::MergeLootIntoOne(brought);
    std::vector<LootData> others;
    for (const LootData& reward : brought)
        if (std::ranges::find(merged, reward.Type, &LootData::Type) == merged.end()) others.push_back(reward);
    merged.insert(merged.end(), others.begin(), others.end());
    return merged;
}
}  // namespace

std::vector<LootData> UITournament_RewardView::Grant(const std::vector<LootData>& rewards) {
    std::vector<LootData> merged = Merged(rewards);
    Utils::Loot(merged, "");
    return merged;
}

void UITournament_RewardView::Show(const std::vector<LootData>& rewards) {
    Owner().SetActive(!rewards.empty());
    rewardRoot->Clear();
    if (!rewards.empty()) rewardRoot->Show(rewards);
}
