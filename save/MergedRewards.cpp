// Adds up the amounts of equal rewards in a list.
#include "save/Loot.h"

namespace {
// Merges two rewards of the same currency, or fragments for the same slot. Returns false if this is not possible.
bool TryMergeReward(LootData& existingReward, const LootData& addedReward) {
    auto* currency = std::get_if<CurrencyData>(&existingReward.Data);
    auto* addedCurrency = addedReward.AsCurrency();
    if (currency && addedCurrency && currency->Type == addedCurrency->Type) {
        currency->Value += addedCurrency->Value;
        return true;
    }
    auto* fragments = std::get_if<FragmentData>(&existingReward.Data);
    auto* addedFragments = addedReward.AsFragment();
    if (fragments && addedFragments && fragments->Type == addedFragments->Type) {
        fragments->Amount += addedFragments->Amount;
        return true;
    }
    return false;
}
}  // namespace

void Utils::AddOrMergeReward(std::vector<LootData>& rewards, const LootData& addedReward) {
    for (LootData& existingReward : rewards)
        if (TryMergeReward(existingReward, addedReward)) return;
    rewards.push_back(addedReward);
}
