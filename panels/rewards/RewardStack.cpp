#include "panels/rewards/RewardStack.h"

#include "panels/rewards/HeroBannerEquipment.h"

namespace {
bool IsEquipmentWithSameIcon(const LootData& reward, const LootData& other) {
    const EquipmentData *piece = reward.AsEquipment(), *otherPiece = other.AsEquipment();
    if (!piece || !otherPiece) return false;
    return piece->Id == otherPiece->Id && piece->Rarity == otherPiece->Rarity &&
           IsHeroBannerEquipment(reward) == IsHeroBannerEquipment(other);
}
}  // namespace

std::vector<RewardStack> StackRewards(const std::vector<LootData>& rewards) {
    constexpr size_t maxSingleIcons = 60;
    const bool isLongList = rewards.size() > maxSingleIcons;
    std::vector<RewardStack> stacks;
    for (const LootData& reward : rewards) {
        auto hasSameIcon = [&](const RewardStack& stack) { return IsEquipmentWithSameIcon(stack.Reward, reward); };
        auto matchingStack = std::ranges::find_if(stacks, hasSameIcon);
        const bool sharesStack = isLongList && matchingStack != stacks.end();
        if (sharesStack) matchingStack->Count++;
        else stacks.push_back({reward});
    }
    return stacks;
}
